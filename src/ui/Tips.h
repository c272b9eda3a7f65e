// Hints that many screens give in the same way.
#pragma once
#include "engine/CCNode.h"

namespace CCDataTools {
// The red dot on a button: there while the server says that something new waits behind it.
void CheckRedpointTip(CCNode* button, uint32_t key, CCPoint at);
// A notice that something needs this VIP level.
void showVipLvlRequire(int vipLevel);
}  // namespace CCDataTools
