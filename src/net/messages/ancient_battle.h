// The ancient battle, in which a team of three players fights through six stages. `Packet_S2C_CrossInstancePlayerInfo`
// in daily_missions.h describes the team.
#pragma once
#include "net/messages/daily_missions.h"

namespace Protocol {

struct Packet_C2S_CrossInstanceEnter {
    static constexpr uint32_t cmdId = C_2_S_CROSS_INSTANCE_ENTER;
};
struct Packet_S2C_CrossInstanceInfo {
    int32_t isReady{};
    int32_t endTime = -1;  // server time at which the player's battle ends; can be -1 if he has none
};
struct Packet_C2S_CrossInstanceMatching {
    static constexpr uint32_t cmdId = C_2_S_CROSS_INSTANCE_MATCHING;
};
struct Packet_S2C_CrossInstanceMatching {
    uint32_t unknown1{};
    int32_t matchedCount{}, startTime{};  // `startTime` is the server time at which the battle starts
};
struct Packet_C2S_CrossInstanceLeave {
    static constexpr uint32_t cmdId = C_2_S_CROSS_INSTANCE_LEAVE;
};

struct Packet_C2S_CrossInstanceLookUp {
    static constexpr uint32_t cmdId = C_2_S_CROSS_INSTANCE_LOOKUP;
    int32_t stageIndex{};  // 0 to 5
};
struct CrossInsEnemy {
    struct General {
        uint8_t position{};  // place in the formation, 1 to 9
        uint32_t generalId{};
    };
    uint64_t playerId{};
    Text<30> serverId;
    int32_t detailValue1{}, detailValue2{};
    int32_t enemyState{};                  // 0 before the fight, 1 if this enemy was beaten, 2 if he has won
    int32_t portraitKind{}, portraitId{};  // up to kind 2, the id is a general's; otherwise it is a lord's portrait
    int32_t formationId{};
    Text<36> playerName;
    Text<48> unknown102;
    List<General, int16_t, 5> generals;
};
struct Packet_S2C_CrossInstanceLookup {
    int32_t stageIndex{};
    List<CrossInsEnemy, int16_t> enemies;
};

struct Packet_C2S_CrossInstanceAttack {
    static constexpr uint32_t cmdId = C_2_S_CROSS_INSTANCE_ATTACK;
    uint32_t attackMode{};  // 0 if the player pressed the first attack button, 1 for the second
};
struct Packet_S2C_CrossInstanceBattleResult {
    uint32_t unknown1{};
    int32_t clearedStages{};  // number of stages that the team has cleared
    uint64_t reportId{};
    Text<30> reportServerId;
};
static_assert(wireSize<Packet_S2C_CrossInstanceBattleResult> == 48);
// A member of the team, maybe the player himself, has fought a battle.
struct Packet_S2C_CrossInstanceBattleResultNotice {
    int32_t clearKind{};  // 3 if the stage counts as cleared although `outcome` isn't 1
    int32_t stageIndex{};
    int32_t outcome{};                   // 1 if the member has won
    int32_t personalFlag{}, teamFlag{};  // above 0 if the player gets his personal reward or the team's reward
    int32_t specialIndex{};
    int32_t animationKind{};
    uint32_t unknown28{};
    uint64_t playerId{};
    Text<30> serverId;
};
static_assert(wireSize<Packet_S2C_CrossInstanceBattleResultNotice> == 72);
struct Packet_S2C_CrossInstanceBattleReward {
    uint32_t clearedMask{}, unknown2{};  // `clearedMask` has one bit for each stage
};

struct Packet_C2S_CrossInstanceBuyTimes {
    static constexpr uint32_t cmdId = C_2_S_CROSS_INSTANCE_BUY_TIMES;
};
struct Packet_S2C_CrossInstanceBuyTimes {
    uint32_t unknown1{}, boughtTimes{};
};

}  // namespace Protocol
