// Connections of one program that waits for all of them at once. Everything is bound to this machine alone.
#pragma once
#include <functional>
#include <list>
#include <memory>
#include <string>

class Connection {
public:
    virtual ~Connection() = default;
    // Takes what it can use off the front of `in`. False ends the connection once `out` is written.
    virtual bool arrived() = 0;

    std::string in, out;
};

class Sockets {
public:
    using Greeter = std::function<std::unique_ptr<Connection>()>;
    bool listen(const std::string& address, int port, Greeter greeter);  // 127.0.0.1, or another that begins so
    void wait(int milliseconds);

private:
    struct Open {
        int socket;
        std::unique_ptr<Connection> connection;
        bool ending = false;
    };
    struct Door {
        int socket;
        Greeter greeter;
    };
    static bool serve(Open& open, short events);
    std::list<Open> m_open;
    std::list<Door> m_doors;
};
