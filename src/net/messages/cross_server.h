// The battle between servers.
#pragma once
#include "net/CoolDown.h"

namespace Protocol {

// Describes the traffic of the battle between servers as plain data, without logic of its own.
// Requests carry a `cmdId`, while the server's messages hold only fields. Joining returns the
// player's tile, levels and skills; the field and cell messages describe the maps, and smaller
// updates then report moves, city defense and credit. The order and width of the members form the
// wire layout, so reordering or widening one shifts all that follows it. Numbers start at zero.
struct Packet_C2S_CrossServerBattleAttend {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_BATTLE_ATTEND;
};
struct Packet_S2C_CrossServerBattleAttendResponse {
    // 1 has no name here, and the field is a plain byte, so it can hold values outside the enum. A
    // default-constructed message reads as `Accepted`.
    enum Result : uint8_t { Accepted, Refused = 2 };
    uint8_t result{};
    uint8_t mapId{}, x{}, y{};
    uint32_t credit{}, countryCredit{}, coolTime{};
    uint8_t attackLevel{}, defenceLevel{}, buffLevel{};
    List<uint8_t, uint8_t> skills;  // ids of the skills that the player has, 1 to 5
};
struct Packet_C2S_CrossServerBattleLeave {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_BATTLE_LEAVE;
};

struct Packet_C2S_CrossServerBattleMove {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_BATTLE_MOVE;
    uint8_t fromMapId{}, fromX{}, fromY{}, toMapId{}, toX{}, toY{};
};
// Holds no coordinates; the tiles of a move are in
// Packet_S2C_CrossServerBattleUpdatePlayerResponse.
struct Packet_S2C_CrossServerBattleMoveResponse {
    uint8_t ret{}, fightStatus{}, fightResult{};
    Text<36> name;
};
// The player's army has moved. The game ignores `isSelf`.
struct Packet_S2C_CrossServerBattleUpdatePlayerResponse {
    uint8_t fromMapId{}, fromX{}, fromY{};
    uint32_t fromSize{};
    uint8_t toMapId{}, toX{}, toY{};
    uint32_t toSize{};  // number of armies on the new tile
    uint8_t countryId{}, isSelf{};
};

struct Packet_S2C_CrossServerBattleFieldBegin {
    struct Map {
        uint8_t mapId{}, countryId{};
        uint32_t defenseVolumn{};
    };
    CoolDown battleLeftTime;
    // No count is sent, so all seven entries are present: 7 maps of 6 bytes make 42 bytes after
    // the cool-down.
    std::array<Map, 7> maps;
};
// Takes 7 bytes on the wire (4 + 2 + 1), but usually 8 in memory because of alignment, so it can't
// be copied as one block.
struct Cell {
    uint8_t mapId{}, x{}, y{}, countryId{};
    uint16_t armyCount{};
    uint8_t unknown{};
};
struct Packet_S2C_CrossServerBattleFieldCell {
    List<Cell> cells;
};
struct Packet_S2C_CrossServerBattleUpdateCity {
    uint8_t mapId{};
    uint32_t defenseVolumn{};
    uint8_t costSoldier{};
    Text<36> updaterName;
    uint8_t updaterCountryId{};  // the country that owns the map now
};
struct Packet_S2C_CrossServerBattleCountryCredit {
    uint8_t countryId{};
    uint32_t credit{};
};

struct Packet_S2C_CrossServerBattleFightNotice {
    // Numbered from 0, unlike the outcomes of the city battle, which start at 3. The two enums
    // can't be exchanged.
    enum Result : uint8_t { AttackerWon, DefenderWon, Drawn };
    Text<30> attackerServerID;
    Text<36> attackerName;
    Text<30> defenserServerId;
    Text<36> defenserName;
    uint8_t fightResult{};
    uint64_t reportId{};
};
struct Packet_S2C_CrossServerBattleContinuousBeat {
    uint16_t number{};
    Text<36> accountName;
};
struct Packet_S2C_CrossServerBattleTerminateContinuousBeat {
    uint16_t number{};
    Text<36> terminatorName, terminateeName;
};
struct Packet_S2C_CrossServerBattleBurnNotice {
    Text<36> accountName;
};

struct Packet_C2S_CrossServerBattlePurchaseSkill {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_BATTLE_PURCHASE_SKILL;
    uint8_t skillId{};
};
struct Packet_S2C_CrossServerBattlePurchaseSkillResponse {
    uint8_t ret{}, skillId{};
};
struct Packet_C2S_CrossServerBattleUseSkill {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_BATTLE_USE_SKILL;
    uint8_t skillId{};
    // Even the longest text for three byte values, "255;255;255", needs just 11 of the 20
    // characters.
    Text<20> skillParam;  // "map", or "map;x;y" if the player chooses a tile for the skill
};
struct Packet_S2C_CrossServerBattleUseSkillResponse {
    uint8_t ret{}, skillId{};
    Text<20> skillParam;
};
struct Packet_S2C_CrossServerBattleSkillReward {
    uint8_t skillId{};
};

struct Packet_C2S_CrossServerBattleInspire {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_BATTLE_INSPIRE;
    uint8_t inspireType{};  // what the player pays: 0 for prestige, 1 for gold
};
struct Packet_S2C_CrossServerBattleInspireResponse {
    uint8_t res{}, attackLevel{}, defenseLevel{};
};

struct Packet_C2S_CrossServerBattleRank {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_BATTLE_RANK;
};
struct Packet_S2C_CrossServerBattleRankResponse {
    struct Place {
        int32_t value{};
        Text<36> accountName;
        uint8_t countryId{};
    };
    struct Ranking {
        uint8_t count{};  // how many of the ten places are filled
        // All ten places are sent even if `count` is lower. With `count` at 3, only indexes 0 to 2
        // are filled, but `beatRank` still starts after the tenth.
        std::array<Place, 10> places;
    };
    Ranking creditRank, beatRank;
    int32_t credit{}, myCreditRank{}, beatNumber{}, myBeatRank{};
};

struct Packet_C2S_CrossServerBattleLoadTask {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_BATTLE_LOAD_TASK;
};
struct WarTaskInfo {
    uint8_t taskId{}, percent{}, rewardTaken{};
};
struct Packet_S2C_CrossServerBattleTasks {
    List<WarTaskInfo> tasks;
};
struct Packet_C2S_CrossServerBattleTakeTaskReward {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_BATTLE_TAKE_TASK_REWARD;
    uint8_t taskId{};
};
struct Packet_S2C_CrossServerBattleTakeTaskRewardResponse {
    // The id comes before the result here, the reverse of the skill replies. Swapping them would
    // compile and keep the size, but mix up the values.
    uint8_t taskId{}, ret{};
};

// Shared by the two reward messages below, so a change here alters the layout of both.
struct CrossServerBattleGains {
    int32_t countryCredit{}, playerCredit{}, creditRank{}, winningNumber{}, beatRank{}, soul{}, politicalAchievement{},
        bonus{};
};
struct Packet_S2C_CrossServerBattleReward {
    CrossServerBattleGains gains;
};
struct Packet_S2C_CrossServerBattleFinalReward {
    CrossServerBattleGains gains;
};
struct CountryResult {
    uint8_t countryId{}, result{};  // the game shows `result` as a victory (1), a draw (2) or a defeat (3)
};
struct Packet_S2C_CrossServerBattleResult {
    uint8_t isFinal{};
    List<CountryResult, uint8_t> results;
};

}  // namespace Protocol
