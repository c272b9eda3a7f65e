#pragma once
#include <map>
#include <set>
#include <vector>

#include "net/messages/hub_events.h"

namespace GlobelValue {

// Event `Exchange`: ids of the items that the player has handed in for each offer. They stay in his storage until the
// server confirms the exchange.
inline std::map<uint8_t, std::vector<uint32_t>> s_handedInItems;
// Event `Smelting`: the player gets a reward when his progress reaches one of these numbers.
inline std::set<int32_t> s_smeltingSteps;

// The festival changes some gains and prices. For each kind of gain or price: true if it is changed now, and the new
// amount in percent of the normal one.
inline std::map<int32_t, std::pair<bool, int32_t>> s_acitivityFestivalAdd;
// The reward that the player has just claimed in the events' menu.
inline Protocol::Packet_S2C_ActivityRewardInfo activityRewardInfo;
// The gift that the player has just drawn at the festival.
inline Protocol::Packet_S2C_DrawFestivalGift drawFestivalGift;
inline Protocol::Packet_S2C_FestivalStat festivalStat;  // 0 in `isOver` while the festival takes place
// Event `OrdersSpent`: reply when the player claims a reward for the military orders that he has spent.
inline Protocol::Packet_S2C_ActivityConsumeOrderReward g_activityConsumeOrderReward;
// Event `ContinuousRecharge`, which rewards the player for buying gold on several days: how much he has bought today,
// and on how many days he has bought enough.
inline Protocol::Packet_S2C_ActivityDailyRechargeInfo g_activityDailyRechargeInfo;
// The festival: the player's points and the gifts that he can still draw, and the bonuses for everybody.
inline Protocol::Packet_S2C_LoadFestivalInfo loadFestivalInfo;
inline Protocol::Packet_S2C_ActivityDailyRechargeRewardDraw s_activityDailyRechargeRewardDraw;  // never read
// Event `Epiphany`: reply when the player claims the reward for one of his generals.
inline Protocol::Packet_S2C_GetEpiphanyReward s_getEpiphanyReward;
// Event `Exchange`: the number of the offer that the player has just accepted; 0 if the server has refused.
inline Protocol::Packet_S2C_SeaFestExchangeGift s_seaFestExchangeGift;
// Event that rewards each single purchase of gold: the rewards, and how often the player can still claim them.
inline Protocol::Packet_S2C_ActivityPayReward chargeRewardLoadByOne;
// Event with rewards for spending gold: how much the player has spent, and which rewards he has claimed.
inline Protocol::Packet_S2C_LoadConsumeReward g_activityLoadConsumeReward;
// Event `Legion`, which rewards the members of legions that have reached a certain level: the level for which the
// player's legion has been rewarded, and the reward that he can claim now.
inline Protocol::Packet_S2C_CropsRewardStatus g_cropsReardStatus;
// Reply when the player claims a reward for all the gold that he has bought during an event: 0 in `result` if accepted.
inline Protocol::Packet_S2C_PayActivityDrawReward payDrawReward;
// Reply when the player claims a reward for a single purchase of gold: the size of the purchase; 0 if refused.
inline Protocol::Packet_S2C_ActivityPayRewardReceive payRewardByOne;
// The player's progress in the event `Smelting`, and the rewards that he has claimed.
inline Protocol::Packet_S2C_SmeltInfo s_smeltInfo1;
// Event that rewards the total of the player's purchases of gold: this total, and the rewards.
inline Protocol::Packet_S2C_PayActivityLoad chargeRewardLoad;
// The reward of the event `Legion` that the player has just claimed.
inline Protocol::Packet_S2C_CropsRewardGet g_cropsRewardGet;
// Reply when the player claims a reward for spending gold: 1 in `result` if accepted.
inline Protocol::Packet_S2C_GetConsumeRewardReply g_getConsumeRewardReply;
// Event `Epiphany`: the player gets a reward for each general on the event's list whom he owns or can hire. `state` is
// 1 until he has claimed the reward for this general.
inline Protocol::Packet_S2C_LoadEpiphanyInfo s_loadEpiphanyInfo;
// The reward of the event `Smelting` that the player has just claimed.
inline Protocol::Packet_S2C_SmeltDrawReward s_smeltDrawReward;

}  // namespace GlobelValue
