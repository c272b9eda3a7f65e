// The defence of the city.
#pragma once
#include "net/CoolDown.h"

constexpr uint32_t C_2_S_CITY_DEFENSE_BATTLE_LOAD_STATUS = 934;

namespace Protocol {

struct Packet_S2C_CityDefenseBattleChallengeNum {
    uint8_t count{};
};
struct Packet_C2S_CityDefenseBattleLoadChallengeNum {
    static constexpr uint32_t cmdId = C_2_S_CITY_DEFENSE_BATTLE_LOAD_CHALLENGE_NUM;
};

struct Packet_S2C_CityDefenseBattleStatus {
    static constexpr uint8_t InBattle = 0, Unknown = 255;
    uint8_t state{};
    std::array<uint32_t, 3> seconds{};
    Arrived arrived;
};
struct Packet_C2S_CityDefenseBattleLoadStatus {
    static constexpr uint32_t cmdId = C_2_S_CITY_DEFENSE_BATTLE_LOAD_STATUS;
};
struct Packet_C2S_CityDefenseBattleReEnter {
    static constexpr uint32_t cmdId = C_2_S_CITY_DEFENSE_BATTLE_RE_ENTER;
};
struct Packet_C2S_CityDefenseBattleDraftNotice {
    static constexpr uint32_t cmdId = C_2_S_CITY_DEFENSE_BATTLE_DRAFT_NOTICE;
};

struct Packet_S2C_CityDefenseBattleField {
    struct Gate {
        uint8_t id{};
        uint32_t health{};
    };
    struct Robber {
        uint8_t id{}, isAlive{};
    };
    uint32_t credit{}, coins{};
    uint8_t coinInspireLevel{}, goldInspireLevel{};
    std::array<uint32_t, 2> campHealth{}, allianceCredit{};  // of the two sides
    List<Gate, uint8_t, 12> gates;
    List<Robber, uint8_t, 12> robbers;
    List<uint8_t, uint8_t, 6> items;
    CoolDown end;
};
static_assert(wireSize<Packet_S2C_CityDefenseBattleField> == 33);
struct Packet_S2C_CityDefenseBattleGateUpdated {
    uint32_t gateId{}, health{};
    uint64_t attackerId{};
    Text<48> attackerServer;
};
struct Packet_S2C_CityDefenseBattleCreditCoinUpdated {
    uint32_t credit{}, coins{};
    uint16_t unknown3{};
};
struct Packet_S2C_CityDefenseBattleAllianceCreditUpdated {
    uint8_t side{};  // 1 for the first
    uint32_t credit{};
};

// Who fights, and on which tile of the map he stands.
struct Player {
    uint64_t id{};
    Text<36> name;
    uint8_t x{}, y{};
    Text<48> serverId;
    uint8_t side{};          // 1 or 2
    uint8_t soldierLevel{};  // 1 to 5
};
static_assert(wireSize<Player> == 100);
struct Packet_S2C_CityDefenseBattleFormation {
    uint8_t unknown1{};
    uint32_t battleId{};
    List<Player, uint8_t, 20> players;

    const Player* own() const;  // the entry of the player himself; null where he does not fight
};
struct Packet_S2C_CityDefenseBattlePlayerMoved {
    uint64_t playerId{};
    Text<48> serverId;
    uint32_t x{}, y{};
};

// Who waits for the next battle.
struct Packet_S2C_CityDefenseBattleWaitList {
    struct Waiting {
        uint64_t id{};
        Text<48> serverId;
        Text<36> name;
    };
    List<Waiting, uint32_t> players;
};

struct Packet_S2C_CityDefenseBattleTotalCreditRank {
    struct Place {
        uint64_t credit{};
        Text<36> name;
        uint8_t country{};
    };
    List<Place, uint8_t, 20> places;
    uint64_t ownCredit{};
    uint32_t ownRank{};
};
struct Packet_S2C_CityDefenseBattleWeekCreditRank {
    struct Place {
        uint32_t credit{};
        Text<36> name;
        uint8_t country{};
    };
    List<Place, uint8_t, 20> places;
    uint32_t ownCredit{}, ownRank{};
};

}  // namespace Protocol
