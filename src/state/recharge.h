#pragma once
#include "net/messages/recharge.h"

namespace GlobelValue {

// The player can buy one gift for each VIP level. This tells which gifts he has bought, with one bit for each level.
inline Protocol::Packet_S2C_BuyVipRewardGift s_buyVipRewardGift;
// Reply when the player claims today's reward of a month card: the card's type, 1 or 2; other values if refused.
inline Protocol::Packet_S2C_MonthCardDrawReward s_monthCardDrawReward;
// The player's two month cards, which bring him a reward every day: when they end, and whether he has claimed today's
// rewards.
inline Protocol::Packet_S2C_MonthCardInfo s_monthCardInfo;

}  // namespace GlobelValue

// Payments. The Java application receives the player's account and his server.
namespace CCGameSysTools {
void toPayYuenan();
void payFromSdk(const std::string& payType, const std::string& amount);
void payTamselSdk();
void paySDKPassInfo(const std::string& info);
}  // namespace CCGameSysTools
