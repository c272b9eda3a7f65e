#pragma once
#include "net/messages/login_rewards.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_SevenDaysLoginRewardInfo g_sevenDaysLoginRewardInfo;
inline Protocol::Packet_S2C_ActivitySignIn g_activitySignIn;
inline Protocol::Packet_S2C_LoadActivitySignInfo g_loadActivitySignInfo;
inline int32_t g_activitySignInNeedGold = 0;
inline int32_t g_activitySignInNeedLvl = 0;
inline int32_t g_activitySignInSginDay = 0;
inline Protocol::Packet_S2C_GetSevenDaysLoginReward g_getSevenDaysLoginReward;

}  // namespace GlobelValue
