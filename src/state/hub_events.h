#pragma once
#include <map>
#include <set>
#include <vector>

#include "net/messages/hub_events.h"

namespace GlobelValue {

// The items with which the player pays for an offer of the exchange event. They stay in his storage until the server
// has accepted them.
inline std::map<uint8_t, std::vector<uint32_t>> s_handedInItems;
// The player can claim a reward of the smelting event when `s_smeltInfo1.progress` reaches one of these numbers.
inline std::set<int32_t> s_smeltingSteps;

inline std::map<int32_t, std::pair<bool, int32_t>> s_acitivityFestivalAdd;
inline Protocol::Packet_S2C_ActivityRewardInfo activityRewardInfo;
inline Protocol::Packet_S2C_DrawFestivalGift drawFestivalGift;
inline Protocol::Packet_S2C_FestivalStat festivalStat;
inline Protocol::Packet_S2C_ActivityConsumeOrderReward g_activityConsumeOrderReward;
inline Protocol::Packet_S2C_ActivityDailyRechargeInfo g_activityDailyRechargeInfo;
inline Protocol::Packet_S2C_LoadFestivalInfo loadFestivalInfo;
inline Protocol::Packet_S2C_ActivityDailyRechargeRewardDraw s_activityDailyRechargeRewardDraw;
inline Protocol::Packet_S2C_GetEpiphanyReward s_getEpiphanyReward;
inline Protocol::Packet_S2C_SeaFestExchangeGift s_seaFestExchangeGift;
inline Protocol::Packet_S2C_ActivityPayReward chargeRewardLoadByOne;
inline Protocol::Packet_S2C_LoadConsumeReward g_activityLoadConsumeReward;
inline Protocol::Packet_S2C_CropsRewardStatus g_cropsReardStatus;
inline Protocol::Packet_S2C_PayActivityDrawReward payDrawReward;
inline Protocol::Packet_S2C_ActivityPayRewardReceive payRewardByOne;
inline Protocol::Packet_S2C_SmeltInfo s_smeltInfo1;
inline Protocol::Packet_S2C_PayActivityLoad chargeRewardLoad;
inline Protocol::Packet_S2C_CropsRewardGet g_cropsRewardGet;
inline Protocol::Packet_S2C_GetConsumeRewardReply g_getConsumeRewardReply;
inline Protocol::Packet_S2C_LoadEpiphanyInfo s_loadEpiphanyInfo;
inline Protocol::Packet_S2C_SmeltDrawReward s_smeltDrawReward;

}  // namespace GlobelValue
