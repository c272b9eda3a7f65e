#pragma once
#include "net/messages/goal_rewards.h"

namespace GlobelValue {

// The step whose reward the player has won last in the event `EveryStep` or `NewEveryStep`.
inline Protocol::Packet_S2C_ActivityDrawReward s_activityDrawReward;
// True if the player's last draw was in the event `NewEveryStep`, false if it was in `EveryStep`. The server's reply
// doesn't name the event.
inline bool s_drawsNewSteps = false;
inline int32_t achievementIndex = 0;                        // the campaign that is selected in the list of achievements
inline Protocol::Packet_S2C_BuyInvestment s_buyInvestment;  // reply to an investment of gold
// Progress and rewards of the current stage of the festival.
inline Protocol::Packet_S2C_FestivalActivityLoad festivalActivityInfo;
inline Protocol::Packet_S2C_BuyInvestment s_buySilverIInvestment;  // reply to an investment of silver
// Event `NewLogin`: factor by which the player has multiplied his gift; 0 before he claims it.
inline Protocol::Packet_S2C_ActivityPayRewardAppStoreInfo s_NewLoginInfo;
// Contents of the red envelope that the player has taken last.
inline Protocol::Packet_S2C_RedPacketsGrab s_redPacketsGrab;
inline uint8_t achieveBool = 1;  // reply when the player claims the reward for an achievement: 0 if accepted
// Results of the player in one campaign, and the rewards that he has claimed.
inline Protocol::Packet_S2C_LoadAchievement achievementInfo;
// Login days of a player who has returned after a long time, and the rewards that he has claimed.
inline Protocol::Packet_S2C_BackActivityDaysInfo s_backActivityDaysInfo;
// Reply when a returned player claims a reward for login days.
inline Protocol::Packet_S2C_BackActivityDrawDaysReward s_backActivityDrawDaysReward;
// Reply when a returned player claims the reward of a task.
inline Protocol::Packet_S2C_BackActivityDrawEventReward s_backActivityDrawEventReward;
// Investments of gold that the player has bought, with one bit for each.
inline Protocol::Packet_S2C_InvestmentInfo s_investInfoStatus;
// Investments of silver that the player has bought, with one bit for each.
inline Protocol::Packet_S2C_InvestmentInfo s_silverInvestInfoStatus;

}  // namespace GlobelValue
