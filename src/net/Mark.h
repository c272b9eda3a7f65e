// What `CCCmdManager` records when a message arrives: the mark of the message's kind, and the server's time.
#pragma once
#include <cstdint>
#include <map>
#include <utility>

// True after a message of one kind has arrived. A screen clears the mark after it has used the message. The second
// flag, "news", stays set, so that `ui/Replies.cpp` also notices the message.
class Mark {
public:
    Mark() = default;
    Mark(const Mark&) = default;
    Mark& operator=(const Mark& other) { return *this = other.m_isSet; }
    Mark& operator=(bool set) {
        m_isSet = set;
        m_isNews |= set;
        return *this;
    }
    operator bool() const { return m_isSet; }

    bool isNews() const { return m_isNews; }
    bool takeNews() { return std::exchange(m_isNews, false); }

private:
    bool m_isSet = false, m_isNews = false;
};

namespace Protocol {
struct Packet_S2C_KeepActive;
}
namespace GlobelValue {

// One mark for each kind of message from the server, by message id. A mark is true from the arrival of such a message
// until a screen has reacted to it. See `net/Handlers.h`.
inline std::map<uint32_t, Mark> s2c_msg;
extern Protocol::Packet_S2C_KeepActive s_keepActive;  // the last keep-alive message, which tells the server's time
inline int32_t s_serverTimeDeltaT = 0;                // server time minus local time in seconds

}  // namespace GlobelValue
namespace G = GlobelValue;

// Clears the mark of a message, and returns true if it was set.
inline bool takeMark(uint32_t id) { return std::exchange(G::s2c_msg[id], false); }
