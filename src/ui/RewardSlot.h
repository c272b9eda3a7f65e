// Adds the name of a reward to a row, and its picture at the left if there is one. If the tables don't contain the
// reward, nothing is added.
#pragma once
#include "ui/Widgets.h"

namespace RewardSlot {
CCLabel* showItem(CCNode* slot, int itemId);  // returns the label with the name, or null
void showAmount(CCNode* slot, int type, int64_t amount);
}  // namespace RewardSlot
