#pragma once
#include <map>

#include "net/messages/activities.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_RedPacketsInfo s_redPacketsInfo;  // number of red envelopes that are taken in each round
// The player's gain in each round of red envelopes.
inline Protocol::Packet_S2C_RedPacketsRewardInfo s_redPacketsRewardInfo;
inline Protocol::Packet_S2C_OnlineRewardIndex loginReward;    // unused
inline Protocol::Packet_S2C_OnlineRewardOK s_onlineRewardOK;  // the reward that the player has claimed last
inline uint8_t activityIsOpen = 0;                            // unused
// Progress and claimed rewards in the event `Prestige`.
inline Protocol::Packet_S2C_ActivityStatusInfo activityAdvancementStatusInfo;
// Progress and claimed rewards in the event `LoginDays`.
inline Protocol::Packet_S2C_ActivityStatusInfo activityLoadRewardStatusInfo;
// Progress and claimed rewards in the event `CityLevel`.
inline Protocol::Packet_S2C_ActivityStatusInfo activityUpLevelStatusInfo;
// State of today's reward in the event `DailyRecharge`.
inline Protocol::Packet_S2C_ActivityStatusInfo g_activityEveryDayRechargeStatusInfo;
// Progress and claimed rewards in the event `MasterLevel`.
inline Protocol::Packet_S2C_ActivityStatusInfo g_activityMasterUpLvlInfo;
inline Protocol::Packet_S2C_ActivityDay g_activityOrderConsume;  // end and status of the event `OrdersSpent`
// Progress and claimed rewards in the event `VipLevel`.
inline Protocol::Packet_S2C_ActivityStatusInfo g_activityVipLevelStatusInfo;
inline std::map<int32_t, std::vector<std::string>> activityLable;  // unused
// The rewards of the event `Legion`, by the legion's level. Each map has the amounts of one reward, by reward type.
inline std::map<int32_t, std::vector<std::map<std::string, int32_t>>> g_cropsRewardInfo;
inline std::vector<int32_t> g_cropsRewardInfoQueue;  // the levels in `g_cropsRewardInfo`, in ascending order
inline uint8_t pay_activityState = 0;                // 1 while the event that rewards the total of recharges is open
// The event that `CCActivityDialog` shows, and the rewards that the player has claimed in it.
inline Protocol::Packet_S2C_LoadPlayerActivityInfo ActInfo;
// Name, dates and pictures of the festival in `CCFestivalReward`.
inline Protocol::Packet_S2C_FestivalActivityState festivalActivityState;
// The event `FirstRecharge`; `status` is 3 after the player has claimed its reward.
inline Protocol::Packet_S2C_ActivityDay s_firstPay;
inline Protocol::Packet_S2C_ActivityDay s_supperFirstPay;  // end and status of the event `SuperFirstRecharge`
// The reward for the time since the player was last online.
inline Protocol::Packet_S2C_OnlineRewardIndex offlineReward;
inline Protocol::Packet_S2C_OnlineRewardIndex onceReward;    // the next gift on a date of the game's calendar
inline Protocol::Packet_S2C_OnlineRewardIndex onlineReward;  // the next reward for time online
// True if the player has made progress in an event since he last opened the events' menu.
inline bool activityIsCanGet = true;
inline bool isShowActivityInfo = true;  // unused
inline bool s_isRequestReward = true;   // unused
// Red dots on buttons, by key; a dot is visible if its `value` is 1.
inline std::map<uint32_t, Protocol::Packet_S2C_RedPointTip> s_redpointtips;

}  // namespace GlobelValue
