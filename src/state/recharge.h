#pragma once
#include "net/messages/recharge.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_BuyVipRewardGift s_buyVipRewardGift;
inline Protocol::Packet_S2C_MonthCardDrawReward s_monthCardDrawReward;
inline Protocol::Packet_S2C_MonthCardInfo s_monthCardInfo;

}  // namespace GlobelValue
