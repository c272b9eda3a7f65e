#pragma once
#include "net/messages/recharge.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_BuyVipRewardGift s_buyVipRewardGift;
extern Protocol::Packet_S2C_MonthCardDrawReward s_monthCardDrawReward;
extern Protocol::Packet_S2C_MonthCardInfo s_monthCardInfo;
// The hours of the server's clock in which it last told that the rewards of a card have been taken. With a later one a
// new day may have begun, which it need not tell.
extern int64_t monthCardsDrawnIn[2];

}  // namespace GlobelValue
