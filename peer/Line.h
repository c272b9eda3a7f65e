// The line to the game, which breaks when it is told to: at once, or after so many more bytes to the game.
//
//     close 0      the server hangs up
//     reset 340    it is gone without a word
//     refuse 0     it hangs up and takes nobody, until `mend`
//     hang 5       it lives and says no more, until `mend`
//     silence 0    nothing arrives any more, either way, until `mend`
#pragma once
#include <cstdint>
#include <string>

class Line {
public:
    bool order(const std::string& words);  // false where they make no sense
    bool isWhole() const { return !m_fault; }

    // For its sockets. Each has to be adjusted before it is used.
    void adjust(int socket) const;
    bool refuses() const { return fault() == Refuse; }
    bool endsAll() const { return fault() == Close || fault() == Reset || refuses(); }
    void haveEnded();
    size_t room() const { return m_fault ? m_room : SIZE_MAX; }  // bytes that still get through
    void passed(size_t length) { m_room -= m_fault ? length : 0; }

private:
    enum Fault { None, Close, Reset, Refuse, Hang, Silence };
    Fault fault() const { return m_room ? None : m_fault; }

    Fault m_fault = None;
    size_t m_room = 0;
};
