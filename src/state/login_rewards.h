#pragma once
#include "net/messages/login_rewards.h"

namespace GlobelValue {

// The player gets a reward on each of his first seven login days. These are the days that he has reached, and whether
// he has claimed their rewards.
inline Protocol::Packet_S2C_SevenDaysLoginRewardInfo g_sevenDaysLoginRewardInfo;
// Event `SignIn`: reply when the player signs in for today, or late for missed days: 1 in `result` if refused.
inline Protocol::Packet_S2C_ActivitySignIn g_activitySignIn;
// Event `SignIn`, which rewards the player for each day on which he signs in: today's date, and the days of this month
// on which he has signed in.
inline Protocol::Packet_S2C_LoadActivitySignInfo g_loadActivitySignInfo;
inline int32_t g_activitySignInNeedGold = 0;  // event `SignIn`: price in gold for signing in late for one missed day
// Event `SignIn`: VIP level from which the player can sign in late for missed days.
inline int32_t g_activitySignInNeedLvl = 0;
// Event `SignIn`: highest number of missed days for which the player can sign in late at once.
inline int32_t g_activitySignInSginDay = 0;
// The player gets a reward on each of his first seven login days. This is the day whose reward he has claimed last.
inline Protocol::Packet_S2C_GetSevenDaysLoginReward g_getSevenDaysLoginReward;

}  // namespace GlobelValue
