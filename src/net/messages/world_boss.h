// The bosses that all servers fight together.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_C2S_CrossServerWorldBossLoad {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_WORLD_BOSS_LOAD;
};
struct Packet_S2C_CrossServerWorldBossPlayerInfo {
    int32_t damage{}, autoAttackAllowed{}, attacksUsed{}, timesBought{}, autoAttackDone{};
    List<uint32_t, int16_t> takenIdents;  // ids of the rewards that the player has claimed
};
struct Packet_S2C_CrossServerWorldBossInfo {
    int32_t bossId{}, bossLevel{};
};
struct WorldBossRankInfo {
    uint32_t entryId{};
    int32_t damage{};
    Text<36> name;
    Text<48> prefix;  // the player's server, shown in brackets before his name
};
struct Packet_S2C_CrossServerWorldBossRankInfo {
    int32_t myRank{};  // 0 or less if the player has no rank
    int32_t myDamage{};
    List<WorldBossRankInfo, int32_t> rows;
};

struct Packet_C2S_CrossServerWorldBossAttack {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_WORLD_BOSS_ATTACK;
};
struct Packet_S2C_CrossServerWorldBossBattle {
    int32_t attacksUsed{};
    uint64_t reportId{};
};

struct Packet_C2S_CrossServerWorldBossBuyTimes {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_WORLD_BOSS_BUY_TIMES;
};
struct Packet_S2C_CrossServerWorldBossBuyTimes {
    int32_t attacksUsed{}, timesBought{};
};

struct Packet_C2S_CrossServerWorldBossAutoAttack {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_WORLD_BOSS_AUTO_ATTACK;
};
struct Packet_S2C_CrossServerWorldBossAutoAttack {
    int32_t damage{}, autoAttackDone{};
};

// Asks the server to use the player's current formation in his fights against the boss.
struct Packet_C2S_CrossServerWorldBossSava {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_WORLD_BOSS_SAVE;
};

struct Packet_C2S_WorldBossAchieveReward {
    static constexpr uint32_t cmdId = C_2_S_WORLD_BOSS_ACHIEVE_REWARD;
    uint32_t ident{}, doubled{};
};
struct Packet_S2C_CrossServerWorldBossAchieveReward {
    uint32_t ident{}, doubled{};
};

struct Packet_S2C_CrossServerWorldBossStatus {
    uint32_t state{}, unknown2{};
    bool canBeFought() const { return state == 1 || state == 2; }
};

}  // namespace Protocol
