#pragma once
#include "net/messages/recharge.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_BuyVipRewardGift s_buyVipRewardGift;
extern Protocol::Packet_S2C_MonthCardDrawReward s_monthCardDrawReward;
extern Protocol::Packet_S2C_MonthCardInfo s_monthCardInfo;

}  // namespace GlobelValue
