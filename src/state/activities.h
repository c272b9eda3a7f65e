#pragma once
#include <map>

#include "net/messages/activities.h"

namespace GlobelValue {

// Event `RedEnvelopes`: number of envelopes that players have already taken, by round.
inline Protocol::Packet_S2C_RedPacketsInfo s_redPacketsInfo;
// Event `RedEnvelopes`: what the player has won in each round.
inline Protocol::Packet_S2C_RedPacketsRewardInfo s_redPacketsRewardInfo;
inline Protocol::Packet_S2C_OnlineRewardIndex loginReward;  // unused
// The reward that the player has claimed last: for time online or offline, for a date, or for his first recharge.
inline Protocol::Packet_S2C_OnlineRewardOK s_onlineRewardOK;
inline uint8_t activityIsOpen = 0;  // unused
// Progress and claimed rewards in the event `Prestige`.
inline Protocol::Packet_S2C_ActivityStatusInfo activityAdvancementStatusInfo;
// Progress and claimed rewards in the event `LoginDays`.
inline Protocol::Packet_S2C_ActivityStatusInfo activityLoadRewardStatusInfo;
// Progress and claimed rewards in the event `CityLevel`.
inline Protocol::Packet_S2C_ActivityStatusInfo activityUpLevelStatusInfo;
// Event `DailyRecharge`, reward for today: 0 if the player hasn't recharged yet, 1 if he can claim it, 2 if he has
// claimed it.
inline Protocol::Packet_S2C_ActivityStatusInfo g_activityEveryDayRechargeStatusInfo;
// Progress and claimed rewards in the event `MasterLevel`.
inline Protocol::Packet_S2C_ActivityStatusInfo g_activityMasterUpLvlInfo;
// Event `OrdersSpent`: when it ends, how many military orders the player has spent, and the rewards that he has
// claimed.
inline Protocol::Packet_S2C_ActivityDay g_activityOrderConsume;
// Progress and claimed rewards in the event `VipLevel`.
inline Protocol::Packet_S2C_ActivityStatusInfo g_activityVipLevelStatusInfo;
inline std::map<int32_t, std::vector<std::string>> activityLable;  // unused
// Rewards of the event `Legion`, by the legion's level. A reward can have several parts: amounts by reward type.
inline std::map<int32_t, std::vector<std::map<std::string, int32_t>>> g_cropsRewardInfo;
// The levels of a legion for which the event `Legion` has rewards, in ascending order.
inline std::vector<int32_t> g_cropsRewardInfoQueue;
inline uint8_t pay_activityState = 0;  // 1 while the event that rewards the total of recharges is open
// The event that `CCActivityDialog` shows, and the rewards that the player has claimed in it.
inline Protocol::Packet_S2C_LoadPlayerActivityInfo ActInfo;
// Name, dates and pictures of the festival in `CCFestivalReward`.
inline Protocol::Packet_S2C_FestivalActivityState festivalActivityState;
// The event `FirstRecharge`; `status` is 3 after the player has claimed its reward.
inline Protocol::Packet_S2C_ActivityDay s_firstPay;
// Event `SuperFirstRecharge`: when it ends, the level that the player has reached with recharges, and the rewards
// that he has claimed.
inline Protocol::Packet_S2C_ActivityDay s_supperFirstPay;
// The reward for the time since the player was last online.
inline Protocol::Packet_S2C_OnlineRewardIndex offlineReward;
// The next gift that the player gets on a date of the game's own calendar.
inline Protocol::Packet_S2C_OnlineRewardIndex onceReward;
inline Protocol::Packet_S2C_OnlineRewardIndex onlineReward;  // the next reward for time online
// True if the player has made progress in an event since he last opened the events' menu.
inline bool activityIsCanGet = true;
inline bool isShowActivityInfo = true;  // unused
inline bool s_isRequestReward = true;   // unused
// Red dots on buttons, by key; a dot is visible if its `value` is 1.
inline std::map<uint32_t, Protocol::Packet_S2C_RedPointTip> s_redpointtips;

}  // namespace GlobelValue
