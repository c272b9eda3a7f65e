// The city battle: two sides fight for a city on a field of tiles.
#pragma once
#include "net/CoolDown.h"
#include "net/ReportHost.h"

namespace Protocol {

struct Packet_S2C_CityDefenseBattleChallengeNum {
    uint8_t count{};
};
struct Packet_C2S_CityDefenseBattleLoadChallengeNum {
    static constexpr uint32_t cmdId = C_2_S_CITY_DEFENSE_BATTLE_LOAD_CHALLENGE_NUM;
};

struct Packet_S2C_CityDefenseBattleStatus {
    static constexpr uint8_t InBattle = 0, Open = 1, Closed = 2, Unknown = 255;
    enum Time { UntilOpen, UntilClosed, UntilNextBooking };
    uint8_t state{};
    std::array<CoolDown, 3> times;

    int32_t left(Time time) const { return int32_t(times[time].left()); }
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

struct CityBattleCoolDowns {
    CoolDown rest;       // until the player's army can move again
    CoolDown beginning;  // until the next battle begins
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
    Arrived coinsCounted;  // when `coins` was counted; since then, the player has got one more coin per second
    uint8_t coinInspireLevel{}, goldInspireLevel{};
    std::array<uint32_t, 2> campHealth{}, allianceCredit{};  // one value for each side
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
    int16_t coinGain{};  // coins that the player has just won; 0 after the screen has shown them
};
struct Packet_S2C_CityDefenseBattleAllianceCreditUpdated {
    uint8_t side{};  // 1 for the first side, otherwise the second
    uint32_t credit{};
};

// A player in the battle, and the tile on which his army stands.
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

    std::string nameOf(uint64_t id, const std::string& server) const;  // empty if the player isn't in the battle
    const Player* own() const;  // the player's own entry; null if he isn't in the battle
};
struct Packet_S2C_CityDefenseBattlePlayerMoved {
    uint64_t playerId{};
    Text<48> serverId;
    uint32_t x{}, y{};
};

// The players who wait for the next battle.
struct Packet_S2C_CityDefenseBattleWaitList {
    struct Waiting {
        uint64_t id{};
        Text<48> serverId;
        Text<36> name;
        bool isOwn() const;
    };
    List<Waiting, uint32_t> players;
};
// Clears the waiting list after the player has left it, and starts the minute in which he can't sign up again.
void leaveCityBattleWaitList();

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

// Around the battle: the ranking, signing up, and the reward that a player can get without a battle
struct Packet_C2S_CityDefenseBattleLoadTotalCreditRank {
    static constexpr uint32_t cmdId = C_2_S_CITY_DEFENSE_BATTLE_LOAD_TOTAL_CREDIT_RANK;
};
struct Packet_C2S_CityDefenseBattleLoadSignupStatus {
    static constexpr uint32_t cmdId = C_2_S_CITY_DEFENSE_BATTLE_LOAD_SIGNUP_STATUS;
};
struct Packet_S2C_CityDefenseBattleSignupStatus {
    std::array<uint8_t, 3> players{};  // number of players who have signed up for each of the three fields
};
struct Packet_C2S_CityDefenseBattleAttend {
    static constexpr uint32_t cmdId = C_2_S_CITY_DEFENSE_BATTLE_ATTEND;
    uint8_t entryLevel{};  // number of the battlefield for which the player signs up, 1 to 3
};
struct Packet_C2S_CityDefenseBattleQuit {
    static constexpr uint32_t cmdId = C_2_S_CITY_DEFENSE_BATTLE_QUIT;
};
struct Packet_S2C_CityDefenseBattlePlayerAttendNotice {
    uint16_t unknown1{};
    uint8_t unknown2{};
    uint64_t playerId{};
    Text<36> name;
    Text<48> serverId;
};
struct Packet_S2C_CityDefenseBattlePlayerQuitNotice {
    uint64_t playerId{};
    Text<48> serverId;
};
struct Packet_C2S_CityDefenseBattleDrawRewardOnce {
    static constexpr uint32_t cmdId = C_2_S_CITY_DEFENSE_BATTLE_DRAW_REWARD_ONCE;
};
struct Packet_S2C_CityDefenseBattleDrawRewardOnce {
    uint32_t battleId{}, rewardBase{};
};
struct Packet_S2C_CityDefenseBattleState {
    uint8_t unknown1{};
    ReportHost reportHost;
};
struct Packet_S2C_CityDefenseBattleNameChange {
    uint64_t playerId{};
    Text<30> serverId;
    Text<36> name;
};

// During the battle. In all responses, a result of 0 means success.
struct Packet_C2S_CityDefenseBattleMove {
    static constexpr uint32_t cmdId = C_2_S_CITY_DEFENSE_BATTLE_MOVE;
    uint8_t x{}, y{};
};
struct Packet_S2C_CityDefenseBattleMoveResponse {
    uint8_t result{};
};
struct Packet_C2S_CityDefenseBattleMoveToGate {
    static constexpr uint32_t cmdId = C_2_S_CITY_DEFENSE_BATTLE_MOVE_TO_GATE;
    uint8_t gateId{};
};
struct Packet_S2C_CityDefenseBattleMoveToGateResponse {
    uint8_t result{};
};
struct Packet_C2S_CityDefenseBattleMoveToEnemyCamp {
    static constexpr uint32_t cmdId = C_2_S_CITY_DEFENSE_BATTLE_MOVE_TO_ENEMY_CAMP;
    uint8_t x{}, y{};
};
struct Packet_S2C_CityDefenseBattleMoveToEnemyCampResponse {
    uint8_t result{};
};
struct Packet_C2S_CityDefenseBattleMoveToRobber {
    static constexpr uint32_t cmdId = C_2_S_CITY_DEFENSE_BATTLE_MOVE_TO_ROBBER;
    uint8_t robberId{};
};
struct Packet_S2C_CityDefenseBattleMoveToRobberResponse {
    uint8_t result{};
};
struct Packet_C2S_CityDefenseBattleReturnCamp {
    static constexpr uint32_t cmdId = C_2_S_CITY_DEFENSE_BATTLE_RETURN_CAMP;
};
struct Packet_S2C_CityDefenseBattleReturnCampResponse {
    uint8_t result{};
};
struct Packet_S2C_CityDefenseBattleFightResult {
    enum Outcome : uint8_t { AttackerWon = 3, AttackerLost, Drawn };
    uint64_t opponentId{};
    Text<48> opponentServer;  // empty if the opponent isn't a player
    uint8_t outcome{}, isAttacker{};
    uint64_t reportKey{};
};
struct Packet_S2C_CityDefenseBattleCampUpdated {
    uint8_t side{};
    uint32_t health{};
    uint64_t attackerId{};
    Text<48> attackerServer;
};
struct Packet_S2C_CityDefenseBattleRobberStatus {
    uint32_t robberId{};
    uint8_t isAlive{};
};
struct Packet_S2C_CityDefenseBattleWinningStreak {
    uint16_t wins{};
    uint64_t playerId{};
    Text<30> serverId;
};
struct Packet_S2C_CityDefenseBattleEndWinningStreak {
    uint16_t wins{};
    uint64_t enderId{};
    Text<30> enderServerId;
    uint64_t playerId{};
    Text<30> serverId;
};
struct Packet_C2S_CityDefenseBattleLoadSituation {
    static constexpr uint32_t cmdId = C_2_S_CITY_DEFENSE_BATTLE_LOAD_SITUATION;
};
struct Packet_S2C_CityDefenseBattleSituation {
    struct PlayerData {
        uint64_t id{};
        Text<48> serverId;
        List<uint8_t, uint8_t, 7> items;
        uint32_t credit{}, coins{};
        int16_t wins{}, losses{};
        uint8_t soldierLevel{};
    };
    List<PlayerData, uint8_t> players;
};

// Items, soldiers and inspiration, which the player buys during the battle
struct Packet_C2S_CityDefenseBattleBuyEquip {
    static constexpr uint32_t cmdId = C_2_S_CITY_DEFENSE_BATTLE_BUY_EQUIP;
    uint8_t itemId{};
};
struct Packet_S2C_CityDefenseBattleBuyEquipRes {
    uint8_t result{}, itemId{};
};
struct Packet_C2S_CityDefenseBattleUpgradeEquip {
    static constexpr uint32_t cmdId = C_2_S_CITY_DEFENSE_BATTLE_UPGRADE_EQUIP;
    uint8_t itemId{};  // the item that the player has, not the better one
};
struct Packet_S2C_CityDefenseBattleUpgradeEquipRes {
    uint8_t result{}, itemId{};
};
struct Packet_C2S_CityDefenseBattleSellEquip {
    static constexpr uint32_t cmdId = C_2_S_CITY_DEFENSE_BATTLE_SELL_EQUIP;
    uint8_t itemId{};
};
struct Packet_S2C_CityDefenseBattleSellEquipRes {
    uint8_t result{}, itemId{};
};
struct Packet_C2S_CityDefenseBattleChangeShape {
    static constexpr uint32_t cmdId = C_2_S_CITY_DEFENSE_BATTLE_CHANGE_SHAPE;
};
struct Packet_S2C_CityDefenseBattleChangeShapeRes {
    uint8_t result{};
};
struct Packet_S2C_CityDefenseBattleShapeChanged {
    uint64_t playerId{};
    Text<48> serverId;
    uint8_t soldierLevel{};
};
struct Packet_C2S_CityDefenseBattleInspire {
    static constexpr uint32_t cmdId = C_2_S_CITY_DEFENSE_BATTLE_INSPIRE;
    uint8_t isByGold{};
};
struct Packet_S2C_CityDefenseBattleInspireResponse {
    uint8_t result{}, coinLevel{}, goldLevel{};
};
inline Packet_S2C_CityDefenseBattleInspireResponse cityBattleInspired;

// End of the battle
struct Packet_S2C_CityDefenseBattleFinalResult {
    std::array<uint32_t, 2> sideCredit{};
    uint8_t winner{};  // 0 for the first side, 1 for a draw, 2 for the second side
    uint32_t credit{};
    uint8_t rank{};
    int16_t rewardBase{};
    uint32_t wins{}, damage{};
};
struct Packet_C2S_CityDefenseBattleChangeReward {
    static constexpr uint32_t cmdId = C_2_S_CITY_DEFENSE_BATTLE_CHANGE_REWARD;
    uint32_t battleId{};
    uint8_t kind{};  // 1 for the more expensive of two ways to change the reward
};
struct Packet_S2C_CityDefenseBattleChangeRewardRes {
    double multiplier{};
    uint32_t amount{};  // if this is 0, the reward is the base reward times `multiplier`
};

// Exchange of the player's score for goods
struct Packet_S2C_CityDefenseBattleShowCredit {
    int32_t score{};
};
struct Packet_C2S_CityDefenseBattleExchangeResource {
    static constexpr uint32_t cmdId = C_2_S_CITY_DEFENSE_BATTLE_EXCHANGE_RESOURCE;
    uint32_t score{};
    uint8_t goodsType{};
    uint32_t goodsId{};  // 0 if the goods are a resource, like silver
};
struct Packet_S2C_CityDefenseBattleExchangeResourceRes {
    uint8_t result{}, goodsType{};
    uint32_t score{};
};
struct Packet_C2S_CityDefenseBattleExchangeEtched {
    static constexpr uint32_t cmdId = C_2_S_CITY_DEFENSE_BATTLE_EXCHANGE_ETCHED;
    uint32_t score{};
    uint8_t etchRefId{}, etchQuality{};
};
struct Packet_S2C_CityDefenseBattleExchangeEtchedRes {
    uint8_t result{}, etchRefId{}, etchQuality{};
    uint32_t score{};
};

// Claims the reward for the city battle.
struct Packet_C2S_CityDefenseBattleTakeReward {
    static constexpr uint32_t cmdId = C_2_S_CITY_DEFENSE_BATTLE_TAKE_REWARD;
};
struct Packet_S2C_CityDefenseBattleTakeRewardRes {
    uint8_t result{};  // 0 if the player has got the reward
    uint32_t value1{}, value2{};
};

}  // namespace Protocol
