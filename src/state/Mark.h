// True after a message of one kind has arrived. A screen clears the mark after it has used the message. The second
// flag, "news", stays set, so that `ui/Replies.cpp` also notices the message.
#pragma once
#include <utility>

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
