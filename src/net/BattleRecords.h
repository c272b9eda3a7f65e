// Records of battles, as the viewers and boxes read them once they are downloaded.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

struct TeamInfo {
    std::string name;  // of its player, and perhaps more after a comma
    uint8_t valueA{}, valueB{}, valueC{};
};

struct BattleReport {
    uint8_t valueA{}, valueB{};
    uint64_t reportId{};
    std::string reportIdText;
};

// What a team has won.
struct BattleReward {
    struct Gain {
        uint8_t type{};
        int32_t amount{};
    };
    uint8_t first{};
    std::vector<Gain> gains;
    uint16_t itemId{}, extraAmount{};  // 0 for none
};

struct GroupBattleData {
    std::string idText;  // by which it was asked for
    uint8_t fightCount{}, kind{};
    std::string attackerName;
    std::vector<TeamInfo> attackerTeams;
    std::string defenderName;
    std::vector<TeamInfo> defenderTeams;
    std::vector<BattleReport> fights;
    uint8_t result{};
    std::vector<BattleReward> rewards;  // of the attackers' teams, then of the defenders'
};
