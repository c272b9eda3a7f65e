#include "state/world_boss.h"

#include "net/Handlers.h"

using namespace Protocol;

static void bossFought(const Packet_S2C_CrossServerWorldBossBattle& battle) {
    G::s_crossServerWorldBossPlayerInfo.attacksUsed = battle.attacksUsed;
}
static void bossAttacksBought(const Packet_S2C_CrossServerWorldBossBuyTimes& bought) {
    G::s_crossServerWorldBossPlayerInfo.attacksUsed = bought.attacksUsed;
    G::s_crossServerWorldBossPlayerInfo.timesBought = bought.timesBought;
}
static void bossFoughtAutomatically(const Packet_S2C_CrossServerWorldBossAutoAttack& result) {
    G::s_crossServerWorldBossPlayerInfo.damage = result.damage;
    G::s_crossServerWorldBossPlayerInfo.autoAttackDone = result.autoAttackDone;
}
// Mark the reward as claimed. Otherwise the game would offer it again.
static void bossRewardClaimed(const Packet_S2C_CrossServerWorldBossAchieveReward& claim) {
    G::s_crossServerWorldBossPlayerInfo.takenIdents.push_back(claim.ident);
}

static void cross_server_world_boss_status(const Packet_S2C_CrossServerWorldBossStatus& status) {
    // When the boss comes back, the overlay must ask the player again whether he wants to fight it.
    if (!status.canBeFought()) G::s_crossServerWorldBossNeedShowTip = true;
}

static const Handlers NAMELESS{
    keep<&G::s_crossServerWorldBossPlayerInfo>(S_2_C_CROSS_SERVER_WORLD_BOSS_PLAYER_INFO),
    keep<&G::s_crossServerWorldBossBattle, bossFought>(S_2_C_CROSS_SERVER_WORLD_BOSS_BATTLE),
    keep<&G::s_crossServerWorldBossInfo>(S_2_C_CROSS_SERVER_WORLD_BOSS_INFO),
    keep<&G::s_crossServerWorldBossBuyTimes, bossAttacksBought>(S_2_C_CROSS_SERVER_WORLD_BOSS_BUY_TIMES),
    keep<&G::s_crossServerWorldBossAutoAttack, bossFoughtAutomatically>(S_2_C_CROSS_SERVER_WORLD_BOSS_AUTO_ATTACK),
    keep<&G::s_crossServerWorldBossAchieveReward, bossRewardClaimed>(S_2_C_CROSS_SERVER_WORLD_BOSS_ACHIEVE_REWARD),
    keep<&G::s_crossServerWorldBossRankInfo>(S_2_C_CROSS_SERVER_WORLD_BOSS_RANK_INFO),
    mark(S_2_C_CROSS_SERVER_WORLD_BOSS_SAVE, S_2_C_CROSS_SERVER_WORLD_BOSS_TOP),
    keep<&G::s_crossServerWorldBossStatus, cross_server_world_boss_status>(S_2_C_CROSS_SERVER_WORLD_BOSS_STATUS),
};
static const Until NAMELESS(AnotherRole, G::s_crossServerWorldBossNeedShowTip);
// Asks again on the next day, even if the connection was lost at night. Then the status of the sleeping boss never
// arrived.
static const Until NAMELESS(NewDay, G::s_crossServerWorldBossNeedShowTip);
