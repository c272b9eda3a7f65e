#pragma once
#include <map>
#include <set>
#include <vector>

#include "net/messages/hub_events.h"

namespace GlobelValue {

// Event `Exchange`: the items with which the player pays, by offer. They stay in his storage until the server has
// accepted them.
inline std::map<uint8_t, std::vector<uint32_t>> s_handedInItems;
// Event `Smelting`: the player gets a reward when his progress reaches one of these numbers.
inline std::set<int32_t> s_smeltingSteps;

// Bonuses of the festival, by kind. The bool is true if the bonus is active. The number is the changed amount in
// percent of the normal one.
inline std::map<int32_t, std::pair<bool, int32_t>> s_acitivityFestivalAdd;
// The reward that the player has just claimed in the events' menu.
inline Protocol::Packet_S2C_ActivityRewardInfo activityRewardInfo;
// The gift that the player has just got from the festival.
inline Protocol::Packet_S2C_DrawFestivalGift drawFestivalGift;
inline Protocol::Packet_S2C_FestivalStat festivalStat;  // 0 in `isOver` while the festival takes place
// Reply when the player claims a reward of the event `OrdersSpent`.
inline Protocol::Packet_S2C_ActivityConsumeOrderReward g_activityConsumeOrderReward;
// The event `ContinuousRecharge`: today's recharges, and the days on which there were enough.
inline Protocol::Packet_S2C_ActivityDailyRechargeInfo g_activityDailyRechargeInfo;
inline Protocol::Packet_S2C_LoadFestivalInfo loadFestivalInfo;  // points, gifts and bonuses of the festival
inline Protocol::Packet_S2C_ActivityDailyRechargeRewardDraw s_activityDailyRechargeRewardDraw;  // unused
// Reply when the player claims a reward of the event `Epiphany`.
inline Protocol::Packet_S2C_GetEpiphanyReward s_getEpiphanyReward;
// Reply when the player accepts an offer of the event `Exchange`.
inline Protocol::Packet_S2C_SeaFestExchangeGift s_seaFestExchangeGift;
inline Protocol::Packet_S2C_ActivityPayReward chargeRewardLoadByOne;  // rewards for single recharges
// Rewards for spending gold, and how much the player has spent.
inline Protocol::Packet_S2C_LoadConsumeReward g_activityLoadConsumeReward;
// Rewards of the event `Legion` that the player has claimed.
inline Protocol::Packet_S2C_CropsRewardStatus g_cropsReardStatus;
// Reply when the player claims a reward for the total of his recharges: 0 if accepted.
inline Protocol::Packet_S2C_PayActivityDrawReward payDrawReward;
// The recharge whose reward the player has just claimed.
inline Protocol::Packet_S2C_ActivityPayRewardReceive payRewardByOne;
// The player's progress in the event `Smelting`, and the rewards that he has claimed.
inline Protocol::Packet_S2C_SmeltInfo s_smeltInfo1;
inline Protocol::Packet_S2C_PayActivityLoad chargeRewardLoad;  // rewards for the total of recharges
// The reward of the event `Legion` that the player has just claimed.
inline Protocol::Packet_S2C_CropsRewardGet g_cropsRewardGet;
// Reply when the player claims a reward for spending gold.
inline Protocol::Packet_S2C_GetConsumeRewardReply g_getConsumeRewardReply;
// Rewards of the event `Epiphany`, with one for each of certain generals.
inline Protocol::Packet_S2C_LoadEpiphanyInfo s_loadEpiphanyInfo;
// The reward of the event `Smelting` that the player has just claimed.
inline Protocol::Packet_S2C_SmeltDrawReward s_smeltDrawReward;

}  // namespace GlobelValue
