#pragma once
#include <map>

#include "net/messages/activities.h"

namespace GlobelValue {

// Event `RedEnvelopes`: number of envelopes that players have already taken, by round.
inline Protocol::Packet_S2C_RedPacketsInfo s_redPacketsInfo;
// Event `RedEnvelopes`: what the player has won in each round.
inline Protocol::Packet_S2C_RedPacketsRewardInfo s_redPacketsRewardInfo;
inline Protocol::Packet_S2C_OnlineRewardIndex loginReward;  // never read
// The reward that the player has claimed last. It was for his time online or offline, for a date, or for his first
// recharge.
inline Protocol::Packet_S2C_OnlineRewardOK s_onlineRewardOK;
inline uint8_t activityIsOpen = 0;  // unused
// Event `Prestige`: how far the player has got, and which rewards he has claimed.
inline Protocol::Packet_S2C_ActivityStatusInfo activityAdvancementStatusInfo;
// Event `LoginDays`: on how many days the player has logged in, and which rewards he has claimed.
inline Protocol::Packet_S2C_ActivityStatusInfo activityLoadRewardStatusInfo;
// Event `CityLevel`: how far the player has got, and which rewards he has claimed.
inline Protocol::Packet_S2C_ActivityStatusInfo activityUpLevelStatusInfo;
// Event `DailyRecharge`, today's reward: 0 in `value` if the player hasn't recharged yet, 1 if he can claim the reward,
// 2 if he has claimed it.
inline Protocol::Packet_S2C_ActivityStatusInfo g_activityEveryDayRechargeStatusInfo;
// Event `MasterLevel`: how far the player has got, and which rewards he has claimed.
inline Protocol::Packet_S2C_ActivityStatusInfo g_activityMasterUpLvlInfo;
// Event `OrdersSpent`: when it ends, how many military orders the player has spent, and which rewards he has claimed.
inline Protocol::Packet_S2C_ActivityDay g_activityOrderConsume;
// Event `VipLevel`: how far the player has got, and which rewards he has claimed.
inline Protocol::Packet_S2C_ActivityStatusInfo g_activityVipLevelStatusInfo;
inline std::map<int32_t, std::vector<std::string>> activityLable;  // unused
// Event `Legion`: rewards for each level that a legion can reach. A level has several rewards, and each member can
// claim one of them. A reward lists amounts by reward type.
inline std::map<int32_t, std::vector<std::map<std::string, int32_t>>> g_cropsRewardInfo;
// Event `Legion`: the levels for which legions get rewards, in ascending order.
inline std::vector<int32_t> g_cropsRewardInfoQueue;
// 1 while the event is open in which players get rewards for the sum of their recharges.
inline uint8_t pay_activityState = 0;
// The event that `CCActivityDialog` shows: the time left, and which rewards the player has claimed.
inline Protocol::Packet_S2C_LoadPlayerActivityInfo ActInfo;
// Name, dates and pictures of the festival that `CCFestivalReward` shows.
inline Protocol::Packet_S2C_FestivalActivityState festivalActivityState;
// Event `FirstRecharge`. `status` is 1 if the player can claim the reward once he has recharged 100 gold, 2 if he can
// claim it now, and 3 if he has claimed it.
inline Protocol::Packet_S2C_ActivityDay s_firstPay;
// Event `SuperFirstRecharge`: when it ends, which of its two levels the player has reached with recharges, and which
// rewards he has claimed.
inline Protocol::Packet_S2C_ActivityDay s_supperFirstPay;
// The reward for the time that the player has spent offline.
inline Protocol::Packet_S2C_OnlineRewardIndex offlineReward;
// The player gets gifts on certain dates of the game's own calendar. This is the next one.
inline Protocol::Packet_S2C_OnlineRewardIndex onceReward;
// The next reward for the player's time online, and how long he must wait for it.
inline Protocol::Packet_S2C_OnlineRewardIndex onlineReward;
// True if the player has made progress in an event since he last opened the menu of events.
inline bool activityIsCanGet = true;
inline bool isShowActivityInfo = true;  // unused
inline bool s_isRequestReward = true;   // unused
// Red dots that point out news on buttons. The key is the number of the button. The dot is visible if `value` is 1.
inline std::map<uint32_t, Protocol::Packet_S2C_RedPointTip> s_redpointtips;

}  // namespace GlobelValue

namespace CCDataTools {
// Red envelopes are handed out in rounds. The first round is 0.
int getRedEnvelopeRewardInfoByIndex(int round);  // how much the player has received in this round
int getRedEnvelopeInfoNumByIndex(int round);     // how many envelopes of this round have been taken
// Returns the type and the total amount of the reward, the number of envelopes, and the seconds until the round begins.
std::vector<int> getRedEnvelopeConfigByIndex(int round);
enum class RedEnvelopeState { NoRounds, Coming, Open, Received, Over };
// Returns the state of the rounds. Sets `round` to the round that this state refers to, or to -1 for `Over`. `NoRounds`
// doesn't change `round`.
RedEnvelopeState getRedEnvelopeState(int& round);
}  // namespace CCDataTools
