// A server that keeps recorded battles, as a message names it. What players share leads only to hosts that have been
// named, here or in the list of servers: anybody could write down another.
#pragma once
#include "net/Message.h"

struct ReportHost : Text<60, int16_t> {
    using Text::Text;
    std::string str() const { return length > 0 ? Text::str() : ""; }
    template <class IO>
    constexpr void walk(IO& io) {
        Text::walk(io);
        if constexpr (reads<IO>) name(str());
    }

    static void name(const std::string& host);
    static bool isNamed(const std::string& host);  // with the port of reports or without it
};
