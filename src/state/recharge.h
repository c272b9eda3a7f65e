#pragma once
#include "net/messages/recharge.h"

namespace GlobelValue {

// Gifts for VIP levels that the player has bought, with one bit for each level.
inline Protocol::Packet_S2C_BuyVipRewardGift s_buyVipRewardGift;
// Reply when the player claims today's reward of a month card.
inline Protocol::Packet_S2C_MonthCardDrawReward s_monthCardDrawReward;
// End of the player's two month cards; and if he has claimed today's rewards for them.
inline Protocol::Packet_S2C_MonthCardInfo s_monthCardInfo;

}  // namespace GlobelValue
