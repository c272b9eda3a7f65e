// Breaks the connection between the game and the game server, for tests. The number in a command says how many more
// bytes reach the game before the command takes effect.
//
//     close 0      the server closes all connections
//     reset 340    all connections are reset after 340 more bytes
//     refuse 0     the server closes all connections and accepts no new ones, until `mend`
//     hang 5       connections stay open, but the server neither reads nor sends, until `mend`
//     silence 0    the network loses everything in both directions, until `mend`
//     mend         the connection works again
#pragma once
#include <cstdint>
#include <string>

class Line {
public:
    bool order(const std::string& words);  // false if the command is unknown

    // The functions below are for `Sockets`. `adjust` applies the current fault to a socket.
    void adjust(int socket) const;
    bool refuses() const { return fault() == Refuse; }
    bool endsAll() const { return fault() == Close || fault() == Reset || refuses(); }
    void endBriefFault();
    size_t room() const { return m_fault ? m_room : SIZE_MAX; }  // bytes that may still reach the game
    void passed(size_t length) { m_room -= m_fault ? length : 0; }

private:
    enum Fault { None, Close, Reset, Refuse, Hang, Silence };
    Fault fault() const { return m_room ? None : m_fault; }

    Fault m_fault = None;
    size_t m_room = 0;
};
