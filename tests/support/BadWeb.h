// A web service that answers badly while this lives:
//
//     { const BadWeb service("/restnew/server?", BadWeb::HotelPage); … }    // part of the URL of its requests
#pragma once
#include <functional>
#include <string>
#include <utility>

#include "engine/Clock.h"
#include "web/Transfer.h"

class BadWeb {
public:
    enum Kind { Silence, Error, Empty, Half, HotelPage, Late };  // late, but not too late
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
        }
        return reply;
    }

    std::function<WebReply(const WebRequest&)> m_good;
};
