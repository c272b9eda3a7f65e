// The stand-in for the game's servers: answers come from the scripts in answers/. It is written apart from the game's
// own messages, so that the two check each other.
#pragma once
#include <deque>
#include <functional>
#include <map>
#include <random>
#include <string>
#include <string_view>

struct lua_State;

class Peer {
public:
    // `complain` gets the errors of the scripts, what they have to say, and the ids of messages that none answers.
    explicit Peer(std::function<double()> now, std::function<void(const std::string&)> complain);
    ~Peer();
    Peer(const Peer&) = delete;

    // With the game's files: those that it may fetch.
    std::string folder;

    // How many seconds a message is on its way to the player, at least and at most. They stay in order, and one arrives
    // at each tick. From a server that is near all arrive at once.
    struct Distance {
        double least = 0, most = 0;
    } distance;
    bool isAnyOnItsWay() const { return !m_onTheirWay.empty(); }

    void run(std::string_view script, const std::string& name = "script");
    std::string value(const std::string& expression);  // "player.gold", and "books()" for all that outlasts the servers

    // Connections have numbers of the caller's choice. Payloads are plain: a command id, then the fields.
    void connect(int link, std::function<void(std::string payload)> send) { m_links[link] = std::move(send); }
    void disconnect(int link);
    void receive(int link, std::string_view payload);
    void tick();          // what the scripts wanted to do by now, and what arrives
    size_t bytesInUse();  // by the scripts, without their garbage

    struct Page {
        int status = 0;  // 0 where no script answers, less where one hangs up
        std::string headers, body;
    };
    // What no script answers may be a file of the game below /android. `headers` are whole lines.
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
