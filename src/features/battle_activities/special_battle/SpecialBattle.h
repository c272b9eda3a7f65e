// What the dialogs of the special battle share.
#pragma once
#include "ui/Widgets.h"

namespace SpecialBattle {

inline constexpr uint32_t Activity = 48;
inline constexpr ccColor3B Pale{255, 249, 162};

// Takes the times, rewards, boxes and prices from `G::activityInfo`.
void readDescription();
std::string fixedRewards();  // of every battle, joined by commas

// Each order costs more than the one before it, up to a limit.
int64_t getCostGoldByTotalNum(int total);
int getMaxOrders();  // that the player can pay for

}  // namespace SpecialBattle
