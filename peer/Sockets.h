// Connections of one program that waits for all of them at once. Everything is bound to this machine alone.
#pragma once
#include <functional>
#include <list>
#include <memory>
#include <string>

#include "peer/Line.h"

class Connection {
public:
    virtual ~Connection() = default;
    // Takes what it can use off the front of `in`. False ends the connection once `out` is written.
    virtual bool arrived() = 0;

    std::string in, out;
};

class Sockets {
public:
    ~Sockets();
    using Greeter = std::function<std::unique_ptr<Connection>()>;
    // At 127.0.0.1, or another address that begins so. What happens to the line happens to all connections there.
    bool listen(const std::string& address, int port, Greeter greeter, Line* line = nullptr);
    void wait(int milliseconds);

private:
    struct Open {
        int socket;
        std::unique_ptr<Connection> connection;
        Line* line;
        bool ending = false;
    };
    struct Door {
        std::string address;
        int port;
        Greeter greeter;
        Line* line;
        int socket = -1;
    };
    static bool open(Door& door);
    static void shut(Door& door);
    static bool serve(Open& open, short events);
    std::list<Open> m_open;
    std::list<Door> m_doors;
};
