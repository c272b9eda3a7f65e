#pragma once
#include <map>
#include <set>
#include <vector>

#include "net/messages/activity_hub.h"

namespace GlobelValue {

// What the player hands in for an offer of the exchange, until the server has taken it.
inline std::map<uint8_t, std::vector<uint32_t>> s_handedInItems;
// How much must be smelted for each of its rewards.
inline std::set<int32_t> s_smeltingSteps;
// Of an event with steps or days: those that are reached in its low byte, and above it a bit for each that is claimed.
uint32_t* stepStatusOf(int type);
// Of a ranking: the row that the player's rank lets him claim, from 1.
uint32_t* claimableRowOf(int type);

inline std::map<int32_t, std::pair<bool, int32_t>> s_acitivityFestivalAdd;
extern Protocol::Packet_S2C_ActivityRewardInfo activityRewardInfo;
extern Protocol::Packet_S2C_DrawFestivalGift drawFestivalGift;
extern Protocol::Packet_S2C_FestivalStat festivalStat;
extern Protocol::Packet_S2C_ActivityConsumeOrderReward g_activityConsumeOrderReward;
extern Protocol::Packet_S2C_ActivityDailyRechargeInfo g_activityDailyRechargeInfo;
extern Protocol::Packet_S2C_LoadFestivalInfo loadFestivalInfo;
extern Protocol::Packet_S2C_ActivityDailyRechargeRewardDraw s_activityDailyRechargeRewardDraw;
extern Protocol::Packet_S2C_GetEpiphanyReward s_getEpiphanyReward;
extern Protocol::Packet_S2C_SeaFestExchangeGift s_seaFestExchangeGift;
extern Protocol::Packet_S2C_ActivityPayReward chargeRewardLoadByOne;
extern Protocol::Packet_S2C_LoadConsumeReward g_activityLoadConsumeReward;
extern Protocol::Packet_S2C_CropsRewardStatus g_cropsReardStatus;
extern Protocol::Packet_S2C_PayActivityDrawReward payDrawReward;
extern Protocol::Packet_S2C_ActivityPayRewardReceive payRewardByOne;
extern Protocol::Packet_S2C_SmeltInfo s_smeltInfo1;
extern Protocol::Packet_S2C_PayActivityLoad chargeRewardLoad;
extern Protocol::Packet_S2C_CropsRewardGet g_cropsRewardGet;
extern Protocol::Packet_S2C_GetConsumeRewardReply g_getConsumeRewardReply;
extern Protocol::Packet_S2C_LoadEpiphanyInfo s_loadEpiphanyInfo;
extern Protocol::Packet_S2C_SmeltDrawReward s_smeltDrawReward;

}  // namespace GlobelValue
