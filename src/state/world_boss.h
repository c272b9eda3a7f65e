#pragma once
#include "net/messages/world_boss.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_CrossServerWorldBossAutoAttack s_crossServerWorldBossAutoAttack;  // never read
inline Protocol::Packet_S2C_CrossServerWorldBossBuyTimes s_crossServerWorldBossBuyTimes;      // never read
// Reply when the player claims a reward for the damage that he has done to the world boss.
inline Protocol::Packet_S2C_CrossServerWorldBossAchieveReward s_crossServerWorldBossAchieveReward;
// Report of the player's last attack on the world boss.
inline Protocol::Packet_S2C_CrossServerWorldBossBattle s_crossServerWorldBossBattle;
// The world boss, whom all players attack together, and his level.
inline Protocol::Packet_S2C_CrossServerWorldBossInfo s_crossServerWorldBossInfo;
// The player's damage to the world boss, his attacks today, and the rewards that he has claimed.
inline Protocol::Packet_S2C_CrossServerWorldBossPlayerInfo s_crossServerWorldBossPlayerInfo;
// Ranking of all players by their damage to the world boss.
inline Protocol::Packet_S2C_CrossServerWorldBossRankInfo s_crossServerWorldBossRankInfo;
inline int32_t s_WorldBossIsAotuBattle = 0;  // unused
// True if the game must still ask the player whether he wants to fight the world boss.
inline bool s_crossServerWorldBossNeedShowTip = true;
// Tells whether the world boss can be fought.
inline Protocol::Packet_S2C_CrossServerWorldBossStatus s_crossServerWorldBossStatus;

}  // namespace GlobelValue

namespace CCDataTools {
int getWorldBossState();                      // 0 closed, 1 open, 3 in the last five minutes before midnight
bool judgeIsGetAchieveRewardByIdent(int id);  // true if the player has taken this reward
}  // namespace CCDataTools
