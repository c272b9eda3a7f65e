#pragma once
#include "net/messages/world_boss.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_CrossServerWorldBossAutoAttack s_crossServerWorldBossAutoAttack;  // unused
inline Protocol::Packet_S2C_CrossServerWorldBossBuyTimes s_crossServerWorldBossBuyTimes;      // unused
// Reply when the player claims a reward for his damage to the boss.
inline Protocol::Packet_S2C_CrossServerWorldBossAchieveReward s_crossServerWorldBossAchieveReward;
// Report of the player's last attack on the boss.
inline Protocol::Packet_S2C_CrossServerWorldBossBattle s_crossServerWorldBossBattle;
inline Protocol::Packet_S2C_CrossServerWorldBossInfo s_crossServerWorldBossInfo;  // the boss and his level
// The player's damage to the boss, his attacks today, and the rewards that he has claimed.
inline Protocol::Packet_S2C_CrossServerWorldBossPlayerInfo s_crossServerWorldBossPlayerInfo;
// Ranking by damage to the boss.
inline Protocol::Packet_S2C_CrossServerWorldBossRankInfo s_crossServerWorldBossRankInfo;
inline int32_t s_WorldBossIsAotuBattle = 0;            // unused
inline bool s_crossServerWorldBossNeedShowTip = true;  // true if the game must still ask the player to fight the boss
// The boss can be fought while `state` is 1 or 2.
inline Protocol::Packet_S2C_CrossServerWorldBossStatus s_crossServerWorldBossStatus;

}  // namespace GlobelValue
