// What screens wait for: replies of the server, known by their marks in `G::s2c_msg`, or anything else that
// will be so one day. Screens use the calls of `Widgets`; the callbacks run once a frame, while the screen is on stage,
// and never after it has gone.
//
// The server answers requests in their order, so all that it owes stands in one line:
// - A reply ends the oldest request that lacks it, whose callback runs before the next reply of its kind is read.
// - The same press once more sends nothing until then; only its callback takes the place of the earlier one.
// - A request counts as lost after half a minute of silence, after a reply that leaves no mark, which is a refusal, and
//   at a new login. It may be sent again then. However late its answer is, it counts, but younger requests come first.
// - The requests of a screen that has closed stay in the line and take their own answers, so that the screen which is
//   opened next gets those to its own. If one was refused in silence, it has taken the next one's: where no other
//   follows within a second, that one goes on as well. No request takes the answer of one made five seconds later.
// Who listens without a request hears every reply.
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
    EachTime,  // quietly, and again after every call; a request is also made again when a day begins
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
// Sends the message and calls `done` when all replies to it are in.
void request(CCNode* screen, Rorize::Buffer message, Awaited awaited, Callback<> done, Waiting how);
// The latest of its requests, or waits, for this reply ends after half a minute of silence, and calls `lost`.
void whenLost(const CCNode* screen, uint32_t reply, Callback<> lost);
// Whether a request of this screen for that reply has no answer yet.
bool isRequested(const CCNode* screen, uint32_t id);
// Whether anybody waits for that reply, or for the answer to this very message, also on a screen that has closed since.
bool isUnderWay(uint32_t reply);
bool isUnderWay(const Rorize::Buffer& message);
// Clears the marks and calls `done` when all are set again, in place of the screen's earlier wait for the same.
void await(CCNode* screen, Awaited awaited, Callback<> done, Waiting how);
// Where the same lines of a screen wait once more for the same to follow, that replaces the earlier wait.
void await(CCNode* screen, std::function<bool()> isSo, Callback<> done, Waiting how);
void forget(const CCNode* screen);
}  // namespace Replies
