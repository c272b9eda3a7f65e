// The cup tournament. Its status and the server's time are in events.h.
#pragma once
#include "net/Message.h"

namespace Protocol {

// The tournament across servers has the same requests, but their ids are higher by 40. Only
// Packet_C2S_CompetitionGetServerTime has one id for both tournaments.
template <class Local>
struct CrossServerCompetition {
    static constexpr uint32_t cmdId = Local::cmdId + 40;
    Local fields;
    constexpr void walk(auto& io) { io(fields); }
};

struct Packet_C2S_CompetitionSignup {
    static constexpr uint32_t cmdId = C_2_S_COMPETITION_SIGNUP;
};
struct Packet_C2S_CompetitionInspire {
    static constexpr uint32_t cmdId = C_2_S_COMPETITION_INSPIRE;
    uint8_t lvlRangeType{};
};
struct Packet_C2S_CompetitionSave {
    static constexpr uint32_t cmdId = C_2_S_COMPETITION_SAVE;
    uint8_t lvlRangeType{};
};
struct Packet_C2S_CompetitionRobAttackSide {
    static constexpr uint32_t cmdId = C_2_S_COMPETITION_ROB_ATTACK_SIDE;
    uint8_t lvlRangeType{};
};
struct Packet_C2S_CompetitionCheer {
    static constexpr uint32_t cmdId = C_2_S_COMPETITION_CHEER;
    uint8_t lvlRangeType{};
    Text<48> serverId;
    PlayerName name;
};
struct Packet_C2S_CompetitionGetFightPair {
    static constexpr uint32_t cmdId = C_2_S_COMPETITION_GET_FIGHT_PAIR;
    uint8_t lvlRangeType{};
};
struct Packet_C2S_CompetitionChangeFightPair {
    static constexpr uint32_t cmdId = C_2_S_COMPETITION_CHANGE_FIGHT_PAIR;
    uint8_t lvlRangeType{};
};
struct Packet_C2S_CompetitionGetFightHistory {
    static constexpr uint32_t cmdId = C_2_S_COMPETITION_GET_FIGHT_HISTORY;
    Text<48> serverId;
    PlayerName name;
};
struct Packet_C2S_CompetitionGetCheerHistory {
    static constexpr uint32_t cmdId = C_2_S_COMPETITION_GET_CHEER_HISTORY;
};
struct Packet_C2S_CompetitionGetSignupNum {
    static constexpr uint32_t cmdId = C_2_S_COMPETITION_GET_SIGNUP_NUM;
    uint8_t lvlRangeType{};
};
struct Packet_C2S_CompetitionGetServerTime {
    static constexpr uint32_t cmdId = C_2_S_COMPETITION_GET_SERVER_TIME;
};
struct Packet_C2S_CompetitionGetCheerPair {
    static constexpr uint32_t cmdId = C_2_S_COMPETITION_GET_CHEER_PAIR;
    uint8_t lvlRangeType{};
    int32_t serialNo{};
};
struct Packet_C2S_CompetitionGetConfig {
    static constexpr uint32_t cmdId = C_2_S_COMPETITION_GET_CONFIG;
};
struct Packet_C2S_CompetitionGetBattleRecord {
    static constexpr uint32_t cmdId = C_2_S_COMPETITION_GET_BATTLE_RECORD;
    uint8_t lvlRangeType{};
};
struct Packet_C2S_CompetitionGetSelfFightHistory {
    static constexpr uint32_t cmdId = C_2_S_COMPETITION_GET_SELF_FIGHT_HISTORY;
};

struct Packet_S2C_CompetitionOpenSignup {
    uint8_t kind{};
};
struct Packet_S2C_CompetitionCloseSignup {
    uint8_t kind{};
};
struct Packet_S2C_CompetitionSignupNum {
    uint32_t signupNum{};
};
// `result` is 1 for a success, in this message and in the two after it.
struct Packet_S2C_CompetitionSignupRes {
    uint8_t result{};
};
struct Packet_S2C_CompetitionSaveRes {
    uint8_t result{};
};
struct Packet_S2C_CompetitionCheerRes {
    uint8_t result{};
};
struct Packet_S2C_CompetitionInspireRes {
    uint8_t result{};  // 0 or 1: which of the two `inspireCounts` has grown; other values are a failure
};
struct Packet_S2C_CompetitionOpponentNotice {
    Text<36> name;
    uint8_t unknown{};
};
struct Packet_S2C_CompetitionRobAttackSideNotice {
    Text<36> name;  // the player who now has the right to attack first
};
struct Packet_S2C_CompetitionFightRes {
    Text<36> name;
    uint8_t result{};
};
struct Packet_S2C_CompetitionConfig {
    uint8_t unknown{};
    List<char, int16_t, 2000> json;
};

// Rounds are numbered from 1. `roundCount` is the number of the last round, the final.
struct Packet_S2C_CompetitionFightPair {
    struct PlayerDetail {
        Text<36> name;
        Text<48> serverId;
        int16_t rowValue1{};
        uint8_t country{};
        uint32_t rowValue2{};
        int16_t greenCount{}, redCount{};
        // One bit for each game of the fight, 1 for a victory; the last game has the lowest bit.
        uint8_t resultBits{}, resultCount{};
        std::array<uint8_t, 2> inspireCounts{};
        // The player's bid for the right to attack first, in percent of his army.
        uint8_t robValue{};
        uint8_t isAttackSide{};
        int16_t cheerCount{};
    };
    uint8_t round{}, roundCount{};
    std::array<PlayerDetail, 2> players;
    uint8_t cheered{};
};
struct Packet_S2C_CompetitionFightPlayers {
    struct SimplePlayerData {
        Text<36> name;
        Text<48> serverId;
        int32_t serialNo = -1;  // place in the bracket, 1 to 32
        uint8_t round{};        // the last round that the player has reached
        uint8_t pairFlag{};     // 1 if the player has lost
    };
    uint8_t round{}, roundCount{};
    List<SimplePlayerData, int16_t> players;
};
struct Packet_S2C_CompetitionFightHistory {
    struct Battle {
        enum { Won = 3, Lost };
        uint8_t result{};
        int64_t reportId = -1;  // above 0 if this game of the fight took place
    };
    struct FightRecord {
        uint8_t round{};
        Text<36> name;  // the opponent's name
        Text<48> serverId;
        uint32_t unknown{};
        std::array<Battle, 5> battles;
    };
    uint8_t roundCount{};
    List<FightRecord, uint8_t> records;
};
struct Packet_S2C_CompetitionCheerHistory {
    struct CheerRecord {
        uint8_t round{}, roundCount{};
        Text<36> name;
        Text<48> serverId;
        // How the player's list shows this cheer. 0: not at all; 1: with `name`; 2: also with what he has won.
        uint8_t visible{};
    };
    List<CheerRecord, uint8_t> records;
};
struct Packet_S2C_CompetitionBattleRecord {
    struct BattleRecord {
        uint8_t round{}, fightNo{};
        uint8_t isWin{};  // 1 if this game has decided the whole fight for the first player
        TextLine name1;
        std::string serverId1;
        TextLine name2;
        std::string serverId2;
        uint64_t reportNo{};  // 0 if the first player had no opponent
    };
    uint8_t roundCount{};
    Block<BattleRecord> records;
};

}  // namespace Protocol
