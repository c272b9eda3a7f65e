// Functions and constants that the dialogs of the special battle share.
#pragma once
#include "ui/Widgets.h"

namespace SpecialBattle {

inline constexpr ccColor3B Pale{255, 249, 162};

// Reads the times, rewards, boxes and prices from `G::activityInfo`.
void readDescription();
std::string fixedRewards();  // the rewards that each battle gives, joined by commas

// The price of the next `total` orders, in gold.
int64_t getCostGoldByTotalNum(int total);
int getMaxOrders();  // how many orders the player can pay for. 9999 if they are free

}  // namespace SpecialBattle
