// Trade at sea, the player's ships, and pirates.
#pragma once
#include "net/CoolDown.h"

namespace Protocol {

struct Packet_S2C_SeaTradeLoadSelfInfo {
    uint64_t ownPlayerId{};
    CoolDown secondsToArrival;
    uint32_t accelerationsLeft{}, robsLeft{}, voyagesLeft{};
    uint32_t protectionSeconds{};
};
static_assert(wireSize<Packet_S2C_SeaTradeLoadSelfInfo> == 28);

struct Packet_C2S_SeaTradeEnterPort {
    static constexpr uint32_t cmdId = C_2_S_SEA_TRADE_ENTER_PORT;
    uint16_t port{};
};
// Requests the player's own trade data and the list of ships.
struct Packet_C2S_SeaTradeLoadSelfInfo {
    static constexpr uint32_t cmdId = C_2_S_SEA_TRADE_LOAD_SELF_INFO;
    uint16_t port{};
};

struct Packet_C2S_SeaTradeEnter {
    static constexpr uint32_t cmdId = C_2_S_SEA_TRADE_ENTER;
};
struct Packet_S2C_SeaTradeEnter {
    int16_t port = -1;  // the port in which the player is trading; -1 for none
};
struct Packet_C2S_SeaTradeLeavePort {
    static constexpr uint32_t cmdId = C_2_S_SEA_TRADE_LEAVE_PORT;
    uint16_t port{};
};

struct GoodsInfo {
    uint32_t goodId{}, goodNums{};
};
struct Packet_C2S_SeaTradeStart {
    static constexpr uint32_t cmdId = C_2_S_SEA_TRADE_START;
    uint16_t port{};
    uint8_t withWind{};
    List<GoodsInfo> goods;  // the cargo of each hold
};

// Numbers the ships and battles in the order in which they arrive. The messages don't contain this number.
struct SeaNewsNumber {
    uint32_t value = 0;
    static inline uint32_t s_last = 0;
    template <class IO>
    constexpr void walk(IO&) {
        if constexpr (reads<IO>) value = ++s_last;
    }
};
struct SeaShip {
    uint64_t playerId{};
    CoolDown secondsToArrival;
    uint32_t progress{};  // 820 at the destination
    uint8_t model{}, lane{}, accelerated{};
    SeaNewsNumber number;
    bool operator<(const SeaShip& other) const { return number.value < other.number.value; }
};
static_assert(wireSize<SeaShip> == 19);
struct Packet_S2C_SeaTradeLoadShips {
    Block<SeaShip, 1920> ships;
};

struct Packet_C2S_SeaTradeOtherInfo {
    static constexpr uint32_t cmdId = C_2_S_SEA_TRADE_OTHER_INFO;
    uint64_t playerId{};
};
struct Packet_S2C_SeaTradeOtherInfo {
    Text<36> name;
    uint32_t level{};
    CoolDown protectionSeconds;
};
struct Packet_C2S_SeaTradeAccelerate {
    static constexpr uint32_t cmdId = C_2_S_SEA_TRADE_ACCELERATE;
    uint16_t port{};
    uint64_t playerId{};
};
struct Packet_S2C_SeaTradeAccelerate {
    uint8_t result{};
    uint32_t cooldownSeconds{};
};
struct Packet_C2S_SeaTradeRob {
    static constexpr uint32_t cmdId = C_2_S_SEA_TRADE_ROB;
    uint16_t port{};
    uint64_t playerId{};
};
struct Packet_S2C_SeaTradeRob {
    enum Kind : uint8_t { HasRobbed, WasRobbed };
    uint8_t result{}, kind{};
    uint32_t cooldownSeconds{};
    Text<36> name;
    uint64_t unused{};
    int32_t goods{};  // negative if the ship was empty
    uint32_t rewardType{}, amount{};
};
struct Packet_S2C_SeaTradeRobBattle {
    uint8_t result{};
    Text<36> attackerName, defenderName;
    uint64_t unused{};
    SeaNewsNumber number;
    bool operator<(const Packet_S2C_SeaTradeRobBattle& other) const { return number.value < other.number.value; }
};

// The shipyard
struct ShipInfo {
    uint32_t shipId{}, durability{};
};
struct Packet_C2S_ShipLoadInfo {
    static constexpr uint32_t cmdId = C_2_S_SHIP_LOAD_INFO;
};
struct Packet_S2C_ShipLoadInfo {
    List<ShipInfo> ships;
};
struct Packet_C2S_ShipManufacture {
    static constexpr uint32_t cmdId = C_2_S_SHIP_MANUFACTURE;
    enum Way : uint32_t { FromMaterials = 1, WithGold };
    uint32_t shipId{}, way{};
};
struct Packet_S2C_ShipManufacture {
    uint8_t result{};
    uint32_t shipId{}, unused{};
};
struct Packet_C2S_ShipRepair {
    static constexpr uint32_t cmdId = C_2_S_SHIP_REPAIR;
    uint32_t shipId{};
};
struct Packet_S2C_ShipRepair {
    uint8_t result{};
    uint32_t shipId{};
};

// The fleet
struct ShipFormationPosInfo {
    uint8_t position{};  // place in the fleet, 1 to 9
    uint32_t generalId{}, shipId{};
};
struct Packet_C2S_ShipFormationLoadInfo {
    static constexpr uint32_t cmdId = C_2_S_SHIP_FORMATION_LOAD_INFO;
};
struct Packet_S2C_ShipFormationLoadInfo {
    uint8_t isSyncOff{};
    List<ShipFormationPosInfo> positions;
};
struct Packet_C2S_ShipFormationChooseShip {
    static constexpr uint32_t cmdId = C_2_S_SHIP_FORMATION_CHOOSE_SHIP;
    uint8_t position{};
    uint32_t shipId{};
};
struct Packet_S2C_ShipFormationChooseShip {
    uint8_t unused{}, position{};
    uint32_t shipId{};
};
struct Packet_C2S_ShipFormationExchangeGeneral {
    static constexpr uint32_t cmdId = C_2_S_SHIP_FORMATION_EXCHANGE_GENERAL;
    uint8_t from{}, to{};
};
struct Packet_S2C_ShipFormationExchangeGeneral {
    uint8_t result{};
};
struct Packet_C2S_ShipFormationSync {
    static constexpr uint32_t cmdId = C_2_S_SHIP_FORMATION_SYNC;
    uint8_t isOff{};
};

// Technology
struct ShipTech {
    uint16_t techId{};
    uint32_t level{};
    static constexpr uint32_t keyOf(uint32_t techId) { return techId - 25; }  // the key in G::shipTechMap
};
struct Packet_C2S_ShipTechLoadInfo {
    static constexpr uint32_t cmdId = C_2_S_SHIP_TECH_LOAD_INFO;
};
struct Packet_S2C_ShipTechLoadInfo {
    List<ShipTech> techs;
};
struct Packet_C2S_ShipTechLevelUp {
    static constexpr uint32_t cmdId = C_2_S_SHIP_TECH_LEVELUP;
    uint16_t techId{};
};

// Pirates who attack the harbour
struct Packet_C2S_SeaAggressionLoadMainInfo {
    static constexpr uint32_t cmdId = C_2_S_SEA_AGGRESSION_LOAD_MAIN_INFO;
};
struct Packet_C2S_SeaAggressionLoadPlayerGradeRank {
    static constexpr uint32_t cmdId = C_2_S_SEA_AGGRESSION_LOAD_PLAYER_GRADE_RANK;
};
struct Packet_C2S_SeaAggressionLoadCountryDefRank {
    static constexpr uint32_t cmdId = C_2_S_SEA_AGGRESSION_LOAD_COUNTRY_DEF_RANK;
};
struct Packet_C2S_SeaAggressionAttackPirate {
    static constexpr uint32_t cmdId = C_2_S_SEA_AGGRESSION_ATTACK_PIRATE;
    uint32_t row{}, index{};
};
struct Packet_C2S_SeaAggressionInspire {
    static constexpr uint32_t cmdId = C_2_S_SEA_AGGRESSION_INSPIRE;
    uint8_t isForGold{};
};
struct Packet_C2S_SeaAggressionCloseMainInfo {
    static constexpr uint32_t cmdId = C_2_S_SEA_AGGRESSION_CLOSE_MAIN_INFO;
};

// A countdown. `left` returns 0 when it is over. In the second in which the message arrives, it returns 0 too, as if
// the countdown were over.
struct PirateCountdown {
    uint32_t seconds{};
    Arrived stamp;
    int32_t left() const {
        const int64_t elapsed = Arrived::now() - stamp.at;
        return elapsed > 0 && elapsed <= seconds ? int32_t(seconds - elapsed) : 0;
    }
};
struct Packet_S2C_SeaAggressionLoadMainInfo {
    PirateCountdown phase, cooldown, lock;
    uint32_t ownScore{}, ownRank{};  // `ownRank` is 0 if the player has no rank
    uint32_t inspire1{}, inspire2{};
};
struct PlayerGrade {
    Text<36> name;
    uint32_t score{};
};
struct Packet_S2C_SeaAggressionLoadPlayerGradeRank {
    List<PlayerGrade, uint16_t, 10> grades;
};
struct Packet_S2C_SeaAggressionLoadCountryDefRank {
    std::array<double, 3> ofCountry{};
};
struct Packet_S2C_SeaAggressionAttackBattleResult {
    uint8_t status{};
    uint32_t row{}, index{};
    uint8_t outcome{};  // 0 if the pirate was sunk
    PirateCountdown cooldown, lock;
    Text<36> attacker;
    uint64_t reportId{};
};
struct Packet_S2C_SeaAggressionInspire {
    uint8_t status{};
    uint32_t inspire1{}, inspire2{};
};
struct WareInfo {
    uint32_t row{}, travelSeconds{};
    std::array<int32_t, 5> kinds{};
};
struct Packet_S2C_SeaAggressionWareInfo {
    List<WareInfo> waves;
};
struct Packet_S2C_SeaAggressionResult {
    double outcome{};
    std::array<uint32_t, 6> values{};
    struct Reward {
        uint16_t itemId{}, count{};
    };
    std::array<Reward, 2> rewards{};
};
struct Packet_S2C_SeaAggressionUpdateGrade {
    uint32_t ownScore{}, ownRank{};
};
struct Packet_S2C_SeaAggressionState {
    uint8_t state{};  // 1 while pirates attack, 2 while the player can prepare his defence
};

// Pirates attack the harbour. The player may let his defence run by itself.
struct Packet_C2S_SeaAggressionHangUp {
    static constexpr uint32_t cmdId = C_2_S_SEA_AGGRESSION_HANG_UP;
    uint32_t option{};  // the chosen automatic defence, 1 to 3; 0 for none
};
struct Packet_C2S_SeaAggressionHangUpInfo {
    static constexpr uint32_t cmdId = C_2_S_SEA_AGGRESSION_HANG_UP_INFO;
};
struct Packet_S2C_SeaAggressionHangUpInfo {
    static constexpr uint8_t IsOver = 1, RunsByItself = 2;
    // The flags `IsOver` and `RunsByItself`. The upper four bits show the chosen automatic defence: 2, 4 or 8 for
    // option 1, 2 or 3.
    uint8_t pirate_aggression_state{};
    uint32_t hours{}, minutes{};
};

}  // namespace Protocol
