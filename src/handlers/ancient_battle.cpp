#include "state/ancient_battle.h"

#include "net/Handlers.h"
#include "state/daily_missions.h"

using namespace Protocol;

static void cross_instance_buy_times(const Packet_S2C_CrossInstanceBuyTimes& message) {
    G::s_crossInstancePlayerInfo.boughtTimes = message.boughtTimes;
}

static const Handlers NAMELESS{
    keep<&G::s_crossInstanceMatching>(S_2_C_CROSS_INSTANCE_MATCHING),
    mark(S_2_C_CROSS_INSTANCE_ENTER_ERROR),
    keep<&G::s_crossInstanceLookup>(S_2_C_CROSS_INSTANCE_LOOKUP),
    keep<&G::s_crossInstanceBattleResult>(S_2_C_CROSS_INSTANCE_BATTLE_RESULT),
    keep<&G::s_crossInstanceBattleResultNotice>(S_2_C_CROSS_INSTANCE_BATTLE_RESULT_NOTICE),
    keep<&G::s_crossInstanceBattleReward>(S_2_C_CROSS_INSTANCE_BATTLE_REWARD),
    keep<&G::s_crossInstanceBuyTimes, cross_instance_buy_times>(S_2_C_CROSS_INSTANCE_BUY_TIMES),
    mark(S_2_C_CROSS_INSTANCE_BUY_TIMES + 1, S_2_C_CROSS_INSTANCE_LAST),
    keep<&G::s_crossInstanceInfo>(S_2_C_CROSS_INSTANCE_INFO),
};
static const Until NAMELESS(EachLogin, G::s_crossInstanceInfo);

static const Until NAMELESS(AnotherRole, G::s_crossInstancePersonalReward, G::s_crossInstanceTeamReward,
                            G::s_crossInstanceSpecialReward);
