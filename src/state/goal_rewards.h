#pragma once
#include "net/messages/goal_rewards.h"

namespace GlobelValue {

// The player has drawn a reward in the event `EveryStep` or `NewEveryStep`. This is its number in the event's list,
// from 0.
inline Protocol::Packet_S2C_ActivityDrawReward s_activityDrawReward;
// True if the player's last draw was in the event `NewEveryStep`, false if it was in `EveryStep`. The server's reply to
// the draw doesn't name the event.
inline bool s_drawsNewSteps = false;
inline int32_t achievementIndex = 0;  // position of the campaign that is selected in the list of achievements
// Reply when the player invests gold: 1 in `isBought` if accepted.
inline Protocol::Packet_S2C_BuyInvestment s_buyInvestment;
// The current stage of the festival: the player's progress, his target, and the rewards for reaching it.
inline Protocol::Packet_S2C_FestivalActivityLoad festivalActivityInfo;
// Reply when the player invests silver: 1 in `isBought` if accepted.
inline Protocol::Packet_S2C_BuyInvestment s_buySilverIInvestment;
// Event `NewLogin`: the player can pay to multiply his gift. This is the factor, or 0 if he hasn't claimed the gift
// yet.
inline Protocol::Packet_S2C_ActivityPayRewardAppStoreInfo s_NewLoginInfo;
// What the player has got from the red envelope that he has taken last. `amount` is 0 if he has got nothing.
inline Protocol::Packet_S2C_RedPacketsGrab s_redPacketsGrab;
inline uint8_t achieveBool = 1;  // reply when the player claims the reward for an achievement: 0 if accepted
// The player's achievements in the campaign that is selected in the list, and the rewards that he has claimed for them.
inline Protocol::Packet_S2C_LoadAchievement achievementInfo;
// On how many days a player has logged in since he returned after a long time, and which rewards he has claimed for it.
inline Protocol::Packet_S2C_BackActivityDaysInfo s_backActivityDaysInfo;
// The player has returned after a long time, and gets rewards for his login days. This is the reward that he has
// claimed last.
inline Protocol::Packet_S2C_BackActivityDrawDaysReward s_backActivityDrawDaysReward;
// The player has returned after a long time, and gets rewards for special tasks. This is the reward that he has claimed
// last.
inline Protocol::Packet_S2C_BackActivityDrawEventReward s_backActivityDrawEventReward;
// Which of the offered investments of gold the player has bought, with one bit for each.
inline Protocol::Packet_S2C_InvestmentInfo s_investInfoStatus;
// Which of the offered investments of silver the player has bought, with one bit for each.
inline Protocol::Packet_S2C_InvestmentInfo s_silverInvestInfoStatus;

}  // namespace GlobelValue
