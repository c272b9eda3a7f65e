// Shows a reward in a row: its name, and on the left its picture if it has one. `showAmount` also shows the amount. If
// the tables don't contain the reward, nothing is added.
#pragma once
#include "ui/Widgets.h"

namespace RewardSlot {
CCLabel* showItem(CCNode* slot, int itemId);  // returns the label with the name, or null
void showAmount(CCNode* slot, int type, int64_t amount);
}  // namespace RewardSlot
