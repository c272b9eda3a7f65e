/*
 * Takes the answers of the cross instance battle. Most replies replace the stored copy of their
 * kind and some are merely marked, while the bought times also go into the player info that
 * daily_missions.cpp fills. The reward tallies are not written here, only emptied when another
 * role enters.
 */
#include "state/ancient_battle.h"

#include "app/AnotherRole.h"
#include "net/Handlers.h"
#include "state/daily_missions.h"

using namespace Protocol;

static void cross_instance_buy_times(const Packet_S2C_CrossInstanceBuyTimes& message) {
    GlobelValue::s_crossInstanceBuyTimes = message;
    // The player info arrives as a message of its own, so without this copy it would show the old
    // count until the next one.
    GlobelValue::s_crossInstancePlayerInfo.boughtTimes = message.boughtTimes;
}

static const Handlers NAMELESS{
    keep<&GlobelValue::s_crossInstanceMatching>(S_2_C_CROSS_INSTANCE_MATCHING),
    mark(S_2_C_CROSS_INSTANCE_ENTER_ERROR),
    keep<&GlobelValue::s_crossInstanceLookup>(S_2_C_CROSS_INSTANCE_LOOKUP),
    keep<&GlobelValue::s_crossInstanceBattleResult>(S_2_C_CROSS_INSTANCE_BATTLE_RESULT),
    keep<&GlobelValue::s_crossInstanceBattleResultNotice>(S_2_C_CROSS_INSTANCE_BATTLE_RESULT_NOTICE),
    keep<&GlobelValue::s_crossInstanceBattleReward>(S_2_C_CROSS_INSTANCE_BATTLE_REWARD),
    take<cross_instance_buy_times>(S_2_C_CROSS_INSTANCE_BUY_TIMES),
    mark(S_2_C_CROSS_INSTANCE_BUY_TIMES + 1, S_2_C_CROSS_INSTANCE_LAST),
};

static const AnotherRole forgetTallies{[] {
    forget(GlobelValue::s_crossInstancePersonalReward, GlobelValue::s_crossInstanceTeamReward,
           GlobelValue::s_crossInstanceSpecialReward);
}};
