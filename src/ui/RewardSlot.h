// Shows a reward in a row of a gift window: the picture at the left, and the name beside it. If the tables don't
// contain the reward, the row stays empty.
#pragma once
#include "ui/Widgets.h"

namespace RewardSlot {
CCLabel* showItem(CCNode* slot, int itemId);  // returns the label with the name, or null
void showAmount(CCNode* slot, int type, int64_t amount);
}  // namespace RewardSlot
