// Runs callbacks when replies of the server have arrived, or when another condition is true. Screens normally use the
// functions of `Widgets`, which call the functions below. A callback runs only while its screen is part of the running
// scene, and never after the screen has closed.
//
// The server answers requests in their order, so each reply belongs to the oldest request that still needs it:
// - If that request needs no other reply, its callback runs before the next reply of the same kind is handled.
// - If a screen repeats its last request before the answer, nothing is sent. The new callback replaces the earlier one.
// - If the player taps while the answer arrives, the answer waits until his finger lifts, but not longer than a second.
//   Otherwise that tap could repeat the request, and he would pay twice.
// - A request is lost after half a minute without an answer, after a refusal, and after a new login. A refusal is a
//   reply that leaves its mark in `G::s2c_msg` unset. A lost request can be sent again. If its answer arrives after
//   all, newer requests for the same reply get it first.
// - After a screen has closed, its requests still receive their own answers. Otherwise the next screen would take them
//   for the answers to its own requests.
// - The server ignores some requests. An ignored request takes the reply of the next one. If the ignored one was sent
//   by a screen that has closed, the next one ends even without another reply: after one second, plus the time that lay
//   between the two requests.
// - A request doesn't take the reply of one that was sent five or more seconds later, because the server has probably
//   ignored the earlier one.
//
// Waits without a request, like `await`, react to a reply whichever request it belongs to.
#pragma once
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <vector>

#include "engine/Callback.h"
#include "net/Buffer.h"

class CCNode;

enum Waiting {
    WithIndicator,  // the wait indicator (ui/CCProgress.h) is open until the answer arrives, for at most half a minute
    Quietly,
    // Without the wait indicator. The callback runs in each frame in which the replies have arrived or the condition is
    // true. When a new day begins, a request is sent again.
    EachTime,
};

// The replies to wait for: all of them or, with `oneOf`, any one. With `oneOf` the marks stay set, so that the callback
// can check which reply has arrived (`net/takeMark.h`).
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
// Sends the message and runs `done` when its replies have arrived.
void request(CCNode* screen, Rorize::Buffer message, Awaited awaited, Callback<> done, Waiting how);
// Runs `lost` instead of `done` if the answer doesn't arrive within half a minute. This applies to the screen's latest
// call of `request` or `await` that still needs this reply.
void whenLost(const CCNode* screen, uint32_t reply, Callback<> lost);
// True if this screen has an unanswered request for that reply.
bool isRequested(const CCNode* screen, uint32_t id);
// True if there is an unanswered request for this reply, or one with the same bytes as this message. It may come from
// any screen, even from a closed one.
bool isUnderWay(uint32_t reply);
bool isUnderWay(const Rorize::Buffer& message);
// Runs `done` when these replies arrive the next time. So it first clears their marks in `G::s2c_msg`. If this screen
// already waits for the same replies, the new wait replaces the earlier one.
void await(CCNode* screen, Awaited awaited, Callback<> done, Waiting how);
// Runs `done` once the condition is true. If the same line of code waits again for the same screen, the new wait
// replaces the earlier one.
void await(CCNode* screen, std::function<bool()> isSo, Callback<> done, Waiting how);
void forget(const CCNode* screen);
}  // namespace Replies
