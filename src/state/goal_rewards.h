#pragma once
#include "net/messages/goal_rewards.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_ActivityDrawReward s_activityDrawReward;
inline bool s_drawsNewSteps = false;  // which of the two challenges the last draw was for: the answer does not tell
inline int32_t achievementIndex = 0;
extern Protocol::Packet_S2C_BuyInvestment s_buyInvestment;
extern Protocol::Packet_S2C_FestivalActivityLoad festivalActivityInfo;
extern Protocol::Packet_S2C_BuyInvestment s_buySilverIInvestment;
extern Protocol::Packet_S2C_ActivityPayRewardAppStoreInfo s_NewLoginInfo;
extern Protocol::Packet_S2C_RedPacketsGrab s_redPacketsGrab;
inline uint8_t achieveBool = 1;
extern Protocol::Packet_S2C_LoadAchievement achievementInfo;
extern Protocol::Packet_S2C_BackActivityDaysInfo s_backActivityDaysInfo;
extern Protocol::Packet_S2C_BackActivityDrawDaysReward s_backActivityDrawDaysReward;
extern Protocol::Packet_S2C_BackActivityDrawEventReward s_backActivityDrawEventReward;

}  // namespace GlobelValue
