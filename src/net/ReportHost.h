// The host that stores a recorded battle, as a field of a message. A link in the chat can name any host. The game uses
// the link's host only if the same host has also arrived in such a field or in the list of servers.
#pragma once
#include "net/Message.h"

// Each server answers web requests at this port, also those for battle reports.
constexpr const char* WebPort = ":5280";

struct ReportHost : Text<60, int16_t> {
    using Text::Text;
    std::string str() const { return length > 0 ? Text::str() : ""; }
    template <class IO>
    constexpr void walk(IO& io) {
        Text::walk(io);
        if constexpr (reads<IO>) name(str());
    }

    static void name(const std::string& host);
    static bool isNamed(const std::string& host);  // true if `name` was called with this host; ignores `WebPort`
};
