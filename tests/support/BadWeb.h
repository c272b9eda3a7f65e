// Makes a web service answer badly until the end of the block:
//
//     const BadWeb service("/restnew/server?", BadWeb::HotelPage);  // for each request whose URL contains this text
#pragma once
#include <functional>
#include <string>
#include <utility>

#include "engine/Clock.h"
#include "web/Transfer.h"

class BadWeb {
public:
    // Late: a good answer, just before the game gives up. BrokenOff: the connection is lost during the answer.
    enum Kind { Silence, Error, Empty, Half, HotelPage, Late, BrokenOff };
    static constexpr std::pair<Kind, const char*> kinds[] = {{Silence, "no answer"},
                                                             {Error, "error 500"},
                                                             {Empty, "an empty body"},
                                                             {Half, "half a body"},
                                                             {HotelPage, "the login page of a hotel's Wi-Fi"}};

    BadWeb(const std::string& url, Kind kind) : m_good(Transfer::standIn) {
        Transfer::standIn = [good = m_good, url, kind](const WebRequest& request) {
            const WebReply reply = good(request);
            if (request.url.find(url) == std::string::npos) return reply;
            if (kind == Silence || kind == Late) Clock::advance(kind == Late ? 14 : 15);
            return spoilt(reply, kind);
        };
    }
    ~BadWeb() { Transfer::standIn = m_good; }
    BadWeb(const BadWeb&) = delete;

private:
    static WebReply spoilt(const WebReply& reply, Kind kind) {
        switch (kind) {
            case Silence: return {};
            case Error: return {500, {}, "Internal Server Error"};
            case Empty: return {200, reply.headers, ""};
            case Half: return {200, reply.headers, reply.body.substr(0, reply.body.size() / 2)};
            case HotelPage: return {200, {}, "<html><body>Welcome! Please log in.</body></html>"};
            case Late: return reply;
            case BrokenOff: return {0, {}, "", true};
        }
        return reply;
    }

    std::function<WebReply(const WebRequest&)> m_good;
};
