#pragma once
#include "net/messages/goal_rewards.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_ActivityDrawReward s_activityDrawReward;
// True if the player's last draw was in the event `NewEveryStep`, false if it was in `EveryStep`. The server's reply
// doesn't name the event.
inline bool s_drawsNewSteps = false;
inline int32_t achievementIndex = 0;
inline Protocol::Packet_S2C_BuyInvestment s_buyInvestment;
inline Protocol::Packet_S2C_FestivalActivityLoad festivalActivityInfo;
inline Protocol::Packet_S2C_BuyInvestment s_buySilverIInvestment;
inline Protocol::Packet_S2C_ActivityPayRewardAppStoreInfo s_NewLoginInfo;
inline Protocol::Packet_S2C_RedPacketsGrab s_redPacketsGrab;
inline uint8_t achieveBool = 1;
inline Protocol::Packet_S2C_LoadAchievement achievementInfo;
inline Protocol::Packet_S2C_BackActivityDaysInfo s_backActivityDaysInfo;
inline Protocol::Packet_S2C_BackActivityDrawDaysReward s_backActivityDrawDaysReward;
inline Protocol::Packet_S2C_BackActivityDrawEventReward s_backActivityDrawEventReward;
inline Protocol::Packet_S2C_InvestmentInfo s_investInfoStatus;
inline Protocol::Packet_S2C_InvestmentInfo s_silverInvestInfoStatus;

}  // namespace GlobelValue
