// A reward on the plate of a gift window: its picture at the left, its name beside it. What the tables do not know
// leaves the plate empty.
#pragma once
#include "ui/Widgets.h"

namespace RewardSlot {
CCLabel* showItem(CCNode* slot, int itemId);  // answers its name, if it has one
void showAmount(CCNode* slot, int type, int64_t amount);
}  // namespace RewardSlot
