// Runs callbacks when replies of the server have arrived, or when another condition is true. Screens normally use the
// functions of `Widgets` instead. A callback runs only while its screen is part of the running scene.
//
// The server answers requests in their order. So a reply normally belongs to the oldest request that still needs it,
// even if the screen of this request has closed. The callback normally runs before the next reply of the same kind is
// handled, so it can read the data of its own reply.
//
// If a screen repeats its last request for a reply while the answer is still expected, the message isn't sent again.
// The callback of the repeated request then replaces the earlier one. After a refusal, or after half a minute, the
// answer is no longer expected. A refusal is a reply that leaves its mark in `G::s2c_msg` unset.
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
    WithIndicator,  // shows the wait indicator (ui/CCProgress.h), for at most half a minute
    Quietly,
    // Without the wait indicator. The callback runs each time the replies arrive, but at most once per frame. If the
    // screen waits for a condition, the callback runs in each frame in which the condition is true. When a new day
    // begins, a request is sent again.
    EachTime,
};

// The replies to wait for: all of them or, with `oneOf`, any one. The mark of a message shows that it has
// arrived (net/Mark.h). With `oneOf`, the marks stay set, so that the callback can check which reply has arrived.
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
// Runs `lost` instead of `done` if the answer doesn't arrive within half a minute. Call it right after `request` or
// `await`, with one of their replies.
void whenLost(const CCNode* screen, uint32_t reply, Callback<> lost);
// True while this screen expects the answer to a request, and `id` is one of the replies that the request waits for.
bool isRequested(const CCNode* screen, uint32_t id);
// True while the game expects the answer to a request. The first function looks for a request that waits for `reply`,
// the second for one with the same bytes as `message`. Any screen may have sent it, even one that has closed.
bool isUnderWay(uint32_t reply);
bool isUnderWay(const Rorize::Buffer& message);
// Runs `done` when these replies arrive the next time. A second `await` of the same screen for the same replies
// replaces the first.
void await(CCNode* screen, Awaited awaited, Callback<> done, Waiting how);
// Runs `done` as soon as the condition `isSo` is true. If the screen calls this function again with the same lambdas,
// the new wait replaces the earlier one, even if the lambdas have captured other values.
void await(CCNode* screen, std::function<bool()> isSo, Callback<> done, Waiting how);
void forget(const CCNode* screen);
}  // namespace Replies
