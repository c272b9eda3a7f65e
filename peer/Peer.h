// The sample servers. The scripts in answers/ answer the messages. They don't use the game's own message structs.
// Otherwise a mistake in a struct would also be in the answer, and could stay unnoticed.
#pragma once
#include <deque>
#include <functional>
#include <map>
#include <random>
#include <string>
#include <string_view>
#include <vector>

struct lua_State;

class Peer {
public:
    // `now` returns seconds. `complain` gets the text of each error and warning.
    explicit Peer(std::function<double()> now, std::function<void(const std::string&)> complain);
    ~Peer();
    Peer(const Peer&) = delete;

    // The folder of the files that the game can download, with a slash at its end.
    std::string folder;

    // Each message reaches the game after `least` to `most` seconds, or later: messages keep their order, and each tick
    // delivers at most one. If `most` is 0, new messages aren't delayed, but they still wait for older ones.
    struct Distance {
        double least = 0, most = 0;
    } distance;
    bool isAnyOnItsWay() const { return !m_onTheirWay.empty(); }

    // The scripts in a folder, sorted by name. Leaves out what editors put beside an open file, like .arena.lua.swp.
    static std::vector<std::string> scriptsIn(const std::string& folder);
    // False if a script in answers/ contains an error, like a message name that doesn't exist.
    bool isSound = true;

    // Returns false if the script fails.
    bool run(std::string_view script, const std::string& name = "script");
    // Returns the value of a Lua expression like `player.gold`, as text. If the expression fails, returns "".
    std::string value(const std::string& expression);

    // `link` is a positive number that the caller chooses for a connection. Payloads are not encrypted: a message id,
    // then the fields.
    void connect(int link, std::function<void(std::string payload)> send) { m_links[link] = std::move(send); }
    void disconnect(int link);
    void receive(int link, std::string_view payload);
    void tick();          // runs what the scripts have scheduled, and delivers at most one delayed message
    size_t bytesInUse();  // memory that the scripts use after a garbage collection

    struct Page {
        int status = 0;  // 0 if nothing answers, below 0 if the connection closes without an answer
        std::string headers, body;
    };
    // Answers an HTTP request. If no script answers it, returns a file from `folder`: "/android/a.txt" is the file
    // a.txt. `headers` contains whole lines, like "Host: 127.0.0.1".
    Page browse(const std::string& method, const std::string& target, const std::string& headers,
                const std::string& body);

private:
    Page file(const std::string& path) const;
    static int now(lua_State* lua);
    static int transmit(lua_State* lua);
    static int complain(lua_State* lua);
    bool call(int arguments, int results, const std::string& during = "");
    void deliver(int link, std::string payload);

    std::function<double()> m_now;
    std::function<void(const std::string&)> m_complain;
    std::map<int, std::function<void(std::string)>> m_links;
    struct OnItsWay {
        double due;
        int link;
        std::string payload;
    };
    std::deque<OnItsWay> m_onTheirWay;
    std::minstd_rand m_chance;
    lua_State* m_lua;
};
