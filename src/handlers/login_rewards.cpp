/*
 * Keeps the server's answers about the seven days' login rewards and the sign-in activity. When a
 * reward has been taken, its day is also marked in the stored list, so the list needn't be
 * requested again.
 */
#include "state/login_rewards.h"

#include <algorithm>

#include "net/Handlers.h"

using namespace Protocol;

static void get_seven_days_login_reward(const Packet_S2C_GetSevenDaysLoginReward& taken) {
    auto& days = G::g_sevenDaysLoginRewardInfo.days;
    // Searches by the day's number, not by its position. A day that isn't in the list, or an empty
    // list, changes nothing.
    const auto day = std::ranges::find(days, taken.day, &SevenDaysLoginRewardInfo::day);
    if (day != days.end()) day->isTaken = 1;
}

static const Handlers NAMELESS{
    keep<&G::g_sevenDaysLoginRewardInfo>(S_2_C_SEVEN_DAYS_LOGIN_REWARD_INFO),
    keep<&G::g_getSevenDaysLoginReward, get_seven_days_login_reward>(S_2_C_GET_SEVEN_DAYS_LOGIN_REWARD),
    keep<&G::g_loadActivitySignInfo>(S_2_C_LOAD_ACTIVITY_SIGN_INFO),
    keep<&G::g_activitySignIn>(S_2_C_ACTIVITY_SIGN_IN),
};
static const Until NAMELESS(EachLogin, [] { G::s2c_msg[S_2_C_SEVEN_DAYS_LOGIN_REWARD_INFO] = false; });
