// The connections of the sample servers. Only programs on this machine can connect.
#pragma once
#include <functional>
#include <list>
#include <memory>
#include <string>

#include "peer/Line.h"

class Connection {
public:
    virtual ~Connection() = default;
    // Called when bytes have arrived. `in` also contains earlier bytes that this function hasn't removed. Append the
    // answers to `out`, at once or later. Return false to close the connection as soon as `out` is sent.
    virtual bool arrived() = 0;

    std::string in, out;
};

class Sockets {
public:
    ~Sockets();
    using Greeter = std::function<std::unique_ptr<Connection>()>;
    // Accepts connections at an address that begins with 127, like 127.0.0.1. If there is a `line`, tests can use it to
    // break these connections. Returns false if it fails.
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
