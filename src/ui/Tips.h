// Hints that several screens show.
#pragma once
#include "engine/CCNode.h"

namespace CCDataTools {
// Shows a red dot on a button if the server has switched on the dot for this key, and hides it otherwise.
void CheckRedpointTip(CCNode* button, uint32_t key, CCPoint at);
// Shows a message that something requires this VIP level.
void showVipLvlRequire(int vipLevel);
}  // namespace CCDataTools
