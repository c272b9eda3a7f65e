/*
 * Works from the server's clock and the player's claimed rewards.
 */
#include "state/world_boss.h"

#include <algorithm>

#include "state/CCDataUitls.h"

// Tests for 23:55 first, because that time would also pass the 8:00 test and give 1.
int CCDataTools::getWorldBossState() {
    const tm now = CCDataUitls::localDate(CCDataUitls::serverTime());
    if (now.tm_hour == 23 && now.tm_min >= 55) return 3;
    return now.tm_hour >= 8;
}
bool CCDataTools::judgeIsGetAchieveRewardByIdent(int id) {
    const auto& taken = GlobelValue::s_crossServerWorldBossPlayerInfo.takenIdents;
    return std::ranges::find(taken, uint32_t(id)) != taken.end();
}
