// What screens wait for: replies of the server, known by their marks in `GlobelValue::s2c_msg`, or anything else that
// will be so one day. Screens use the calls of `Widgets`; the callbacks run once a frame, while the screen is on stage,
// and never after it has gone. However late an answer is, it counts.
#pragma once
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <vector>

#include "engine/Callback.h"
#include "net/Buffer.h"

class CCNode;

enum Waiting {
    WithIndicator,  // which takes all touches for half a minute at most
    Quietly,
    EachTime,  // quietly, and again after every call
};

// The replies that are waited for: all of them or, with `oneOf`, whichever comes first. That one keeps its mark, so
// that the callback can take it (`net/takeMark.h`).
struct Awaited {
    Awaited(std::initializer_list<uint32_t> all) : ids(all) {}
    Awaited(std::vector<uint32_t> all) : ids(std::move(all)) {}

    std::vector<uint32_t> ids;
    bool isOneEnough = false;
};
inline Awaited oneOf(std::initializer_list<uint32_t> ids) {
    Awaited awaited(ids);
    awaited.isOneEnough = true;
    return awaited;
}

namespace Replies {
// Sends the message and calls `done` when all replies to it are in. The server answers in the order of the requests, so
// each reply ends the oldest request of a screen that lacks it, and `done` runs before the next of its kind is read. As
// long as a request has no answer the screen does not send the same again: a second press costs nothing. After half a
// minute it counts as lost: it may be sent again, and younger ones come first.
void request(CCNode* screen, Rorize::Buffer message, Awaited awaited, Callback<> done, Waiting how);
// Whether a request of this screen for that reply has no answer yet.
bool isRequested(const CCNode* screen, uint32_t id);
// Clears the marks and calls `done` when all are set again. The same wait of the same screen replaces its earlier one.
void await(CCNode* screen, Awaited awaited, Callback<> done, Waiting how);
void await(CCNode* screen, std::function<bool()> isSo, Callback<> done, Waiting how);
void forget(const CCNode* screen);
}  // namespace Replies
