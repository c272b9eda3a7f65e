// What screens wait for: replies of the server, known by their marks in `GlobelValue::s2c_msg`, or anything else that
// will be so one day. Screens use the calls of `Widgets`; the callbacks run once a frame, while the screen is on stage,
// and never after it has gone.
#pragma once
#include <cstdint>
#include <functional>
#include <vector>

#include "engine/Callback.h"

class CCNode;

enum Waiting {
    WithIndicator,  // which takes all touches; after its half minute nothing is waited for any more
    Quietly,        // for as long as the screen is open
    EachTime,       // quietly, and again after every call
};

namespace Replies {
// Clears the marks and calls `done` when all are set again. The same wait of the same screen replaces its earlier one.
void await(CCNode* screen, std::vector<uint32_t> ids, Callback<> done, Waiting how);
void await(CCNode* screen, std::function<bool()> isSo, Callback<> done, Waiting how);
void forget(const CCNode* screen);
}  // namespace Replies
