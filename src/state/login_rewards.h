#pragma once
#include "net/messages/login_rewards.h"

namespace GlobelValue {

// Rewards for the first seven login days.
inline Protocol::Packet_S2C_SevenDaysLoginRewardInfo g_sevenDaysLoginRewardInfo;
inline Protocol::Packet_S2C_ActivitySignIn g_activitySignIn;  // reply when the player signs in for a day
// The event `SignIn`: today's date, and the days on which the player has signed in.
inline Protocol::Packet_S2C_LoadActivitySignInfo g_loadActivitySignInfo;
inline int32_t g_activitySignInNeedGold = 0;  // event `SignIn`: gold for each missed day that the player makes up for
// Event `SignIn`: VIP level from which the player can make up for missed days.
inline int32_t g_activitySignInNeedLvl = 0;
// Event `SignIn`: number of missed days that the player can make up for at most.
inline int32_t g_activitySignInSginDay = 0;
// The login day whose reward the player has just claimed.
inline Protocol::Packet_S2C_GetSevenDaysLoginReward g_getSevenDaysLoginReward;

}  // namespace GlobelValue
