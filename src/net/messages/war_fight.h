// The war for the world, in which lords conquer cities. A player can fight for one of the lords.
#pragma once
#include <map>

#include "net/Capped.h"
#include "net/CoolDown.h"

namespace Protocol {

// The fields stand in the order in which they lie in the message, without gaps. In memory the
// compiler aligns the 32-bit times, so `sizeof` gives 24 on the usual platforms, but the message
// has only 20 bytes. Code that measures or copies raw bytes must therefore use `wireSize`, not
// `sizeof`.
struct WorldCityInfo {
    uint16_t cityId{}, defence{};
    uint8_t ownerLord{}, inBattle{};
    uint32_t plot8EndTime{}, plot9EndTime{}, plot10EndTime{};
    uint8_t plot5Count{}, plot2Count{};
};
// 2 + 2 for the id and the defence, 1 + 1 for the two flags, 3 * 4 for the end times and 1 + 1 for
// the counts make 20. The assertion notices a changed width, but not two swapped fields of the
// same width.
static_assert(wireSize<WorldCityInfo> == 20);
// City ids have 16 bits in the entries of this list but 32 bits in most other messages of the war.
// The widths belong to the message format, so making them equal would shift the fields that
// follow.
struct Packet_S2C_WorldCityList {
    uint16_t listTag{};
    List<WorldCityInfo> cities;
};

// Lord ids must be above 0, because 0 has a meaning of its own: no lord here, a neutral force in
// `Packet_S2C_WorldCityBattlePlayer`, and all lords in a request for the ranking.
struct Packet_S2C_WorldCityPlayerInfo {
    uint32_t lordId{};  // the lord for whom the player fights; 0 for none
    int32_t food{}, contribution{};
    int32_t freeApplications{}, paidApplications{};
    int32_t plotUses{}, resourcePointTimes{}, betrayalCount{};
    uint8_t flag1{}, flag2{};
    List<uint32_t, uint16_t, 5> armies, others;
};

struct WorldCityPlotInfo {
    uint32_t plotId{}, endTime{}, targetCityId{};
};
static_assert(wireSize<WorldCityPlotInfo> == 12);
// `cmdId` is static, so it belongs to the type and isn't a field of the message. This request has
// no other member and thus an empty body.
struct Packet_C2S_WorldCityPlotList {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_PLOT_LIST;
};
struct Packet_S2C_WorldCityPlotList {
    List<WorldCityPlotInfo, int16_t> plots;
};

struct WorldCityResInfo {
    uint16_t pointId{};
    CoolDown guard, second;
    Text<36> holderName;
    Text<30> holderServer;
};
// A `Text<N>` takes N + 2 bytes and a `CoolDown` takes 4, so the sum is 2 + 2 * 4 + 38 + 32 = 80.
// The same two sizes explain the other assertions below.
static_assert(wireSize<WorldCityResInfo> == 80);
struct Packet_C2S_WorldCityEnter {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_ENTER;
    uint32_t cityId{};
};
// A resource point without an entry in `points` is free. Whoever shows the city must take the free
// points from elsewhere, since the message doesn't list them.
struct Packet_S2C_WorldCityEnter {
    uint32_t cityId{}, lordId{};
    uint32_t ownPointId{};  // the resource point with the player's base; 0 if he has no base in this city
    uint32_t armyCount{}, baseCount{};
    List<WorldCityResInfo> points;  // only points that belong to somebody
};
struct Packet_S2C_WorldCityUpdateRes {
    uint32_t lordId{};
    WorldCityResInfo point;
};
// Unlike `WorldCityResInfo`, this message gives the guard time as a plain number of seconds and
// not as a `CoolDown`, and its `pointId` has 32 bits instead of 16. The two can't share one
// struct.
struct Packet_S2C_WorldCityResGuardTime {
    uint32_t lordId{}, cityId{}, pointId{};
    uint32_t guardSeconds{};
    Text<36> holderName;
    Text<30> holderServer;
};

struct Packet_C2S_WorldCityInfo {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_INFO;
    uint32_t cityId{};
};
struct Packet_S2C_WorldCityInfo {
    uint32_t cityId{}, ownerLord{};
    uint32_t defence{};
    uint32_t state{};  // 1 if there is a battle
    uint32_t armyCount{}, baseCount{};
    List<uint32_t, int16_t, 5> values;
};
struct Packet_S2C_WorldCityCommonBaseNumNotify {
    uint32_t lordId{}, cityId{}, baseCount{};
};

struct Packet_S2C_WorldCityPrepare {
    CoolDown start;
    uint32_t warType{};
};
struct Packet_S2C_WorldCityIsStart {
    CoolDown start;
};
// `kind` starts at -1 so that an object which no message has filled yet differs from one with the
// valid-looking value 0.
struct Packet_S2C_WorldCityRewardIndex {
    int32_t kind = -1;
    uint32_t rank{}, warType{}, value{};
};
// Both lords are named, so a receiver can update the winner and the loser from this one message.
struct Packet_S2C_WorldCityMasterLost {
    uint32_t winnerLord{}, lostLord{};
};
struct Packet_S2C_WorldCityBetrayalMaster {
    uint32_t unknown1{}, leftLord{};
    Text<36> name;
    Text<30> serverId;
};
// 4 + 4 for the two numbers, 38 for the name and 32 for the server make 78.
static_assert(wireSize<Packet_S2C_WorldCityBetrayalMaster> == 78);
struct Packet_S2C_WorldCityOver {
    uint32_t winnerLord{};  // 0 if no lord has won
    uint32_t unknown2{}, unknown3{};
    uint32_t rewardValue{};
};

struct Packet_C2S_WorldCityRewardGain {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_REWARD_GAIN;
    uint32_t kind{};
};
struct Packet_S2C_WorldCityRewardGain {  // the answer when the player claims a reward
    uint32_t value1{}, value2{}, value3{}, value4{};
};
struct Packet_C2S_WorldCityRewardRquest {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_REWARD_REQUEST;
};

// The map, the lords, the ranking, messages on cities, and the player's food and war orders
struct Packet_C2S_WorldMapEnter {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_MAP_ENTER;
};
struct Packet_C2S_WorldCityMapExit {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_MAP_EXIT;
};
struct Packet_C2S_WorldCityBattleCellSave {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_BATTLE_CELL_SAVE;
};
struct Packet_C2S_WorldCityAliveMaster {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_ALIVE_MASTER;
};
struct Packet_S2C_WorldCityAliveMaster {
    uint8_t unknown1{};
    uint16_t preMasterId{};
    List<uint32_t, int16_t> chooseIds;
};
struct Packet_C2S_WorldCityMasterChoose {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_MASTER_CHOOSE;
    uint32_t lordId{};
};
struct Packet_S2C_WorldCityMasterChoose {
    uint32_t result{}, lordId{}, cityId{};
};
// The sign of `deviation` decides between weaker and stronger, so code that shows it must test for
// both directions and treat 0 as no change.
struct WorldCityPowerInfo {
    double deviation{};  // above 0 weakens the lord's followers, below 0 strengthens them
    uint32_t unknown2{};
    int32_t count{};
};
struct Packet_S2C_WorldCityUpdateMasterPower {
    List<WorldCityPowerInfo, int16_t, 6> lords;
};
struct Packet_S2C_WorldCityChangeMaster {
    uint32_t cityId{}, lordId{}, unknown3{}, defence{}, inBattle{};
};
struct Packet_C2S_WorldCityBetrayalMaster {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_BETRAYAL_MASTER;
};
struct Packet_C2S_WorldCityCountDown {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_COUNT_DOWN;
};
struct Packet_S2C_WorldCityCountDown {
    CoolDown time;
};
struct Packet_C2S_WorldCityRankList {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_RANK_LIST;
    uint32_t lordId{};  // ranks only the players who serve this lord; 0 ranks all players
    uint32_t page{};
};
struct WorldCityRank {
    Text<36> playerName;
    Text<30> playerName2;
    uint32_t lordId{};
    int32_t score{};
};
static_assert(wireSize<WorldCityRank> == 78);
// `myRecord` is a plain field, so it is in the message even if `myRank` is 0; check the rank
// before showing the record. With ten entries in `ranks` the message has 4 * 4 + 78 + 2 + 10 * 78
// = 876 bytes.
struct Packet_S2C_WorldCityRankList {
    uint32_t unknown1{};
    int32_t page{}, pageCount{};
    int32_t myRank{};  // 0 if the player has no rank
    WorldCityRank myRecord;
    List<WorldCityRank, int16_t, 10> ranks;
};
struct WorldCityMsgInfo {
    uint32_t cityId{}, msgValue{};
    Text<36> senderName;
    Text<30> senderServer;
    Text<135> msgText;
};
// 4 + 4 for the numbers, 38 and 32 for the sender and 137 for the text make 215.
// `Packet_C2S_WorldCityLeaveMsgAdd` has the same limit for its text, so change both together.
static_assert(wireSize<WorldCityMsgInfo> == 215);
struct Packet_C2S_WorldCityLeaveMsgInfo {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_LEAVE_MSG_INFO;
};
struct Packet_C2S_WorldCityLeaveMsgAdd {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_LEAVE_MSG_ADD;
    uint32_t cityId{};
    Text<135> msgText;
};
struct Packet_S2C_WorldCityLeaveMsgInfo {
    uint32_t lordId{};
    List<WorldCityMsgInfo, int16_t, 3> messages;
};
struct Packet_C2S_WorldCityExchangeFood {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_EXCHANGE_FOOD;
    uint32_t orders{};
};
struct Packet_S2C_WorldCityUpdateBattleRes {
    int32_t food{}, unknown2{};
};
struct Packet_C2S_WorldCityBattleOrderBuy {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_BATTLE_ORDER_BUY;
};
struct Packet_S2C_WorldCityBattleOrderBuy {
    int32_t orderCount{}, buyCount{};
};

// Bases and resource points
struct WorldCityBaseInfo {
    uint32_t cityId{};
    int32_t baseCount{}, armyCount{};  // bases and armies of the player's lord in this city
    int32_t defence{}, unknown5{};
    uint32_t pointId{};
};
struct Packet_C2S_WorldCityBaseInfo {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_BASE_INFO;
};
struct Packet_S2C_WorldCityBaseInfo {
    List<WorldCityBaseInfo, int16_t, 5> bases;
};
struct Packet_C2S_WorldCityExit {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_EXIT;
    uint32_t cityId{};
};
struct Packet_C2S_WorldCityBaseCreate {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_BASE_CREATE;
    uint32_t cityId{};
};
struct Packet_S2C_WorldCityCommonBaseCreate {
    uint32_t lordId{}, cityId{}, pointId{};
    int32_t food{};
};
struct Packet_C2S_WorldCityBaseOccupy {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_BASE_OCCUPY;
    uint32_t cityId{}, pointId{};
};
struct Packet_S2C_WorldCityOccupyBaseNotify {
    uint32_t lordId{}, cityId{}, pointId{};
    CoolDown guard, second;
    uint32_t fromPointId{}, unknown7{};
    Text<36> holderName;
    Text<30> holderServer;
};
struct Packet_C2S_WorldCityBaseDrop {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_BASE_DROP;
    uint32_t cityId{};
};
struct Packet_S2C_WorldCityDropBaseNotify {
    uint32_t lordId{}, cityId{}, pointId{};
    Text<36> holderName;
    Text<30> holderServer;
};
struct Packet_C2S_WorldCityMsgGet {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_MSG_GET;
    uint32_t cityId{}, pointId{};
};
struct Packet_C2S_WorldCityMsg {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_MSG;
    uint32_t cityId{}, pointId{};
    Text<90> msg;
};
// `shownValue` is signed because 0 is a number that can be shown; only -1 hides it.
struct Packet_S2C_WorldCityMsg {  // the message that the holder of a resource point has written
    uint32_t cityId{};
    int32_t shownValue{};  // -1 if no number is shown
    uint32_t pointId{};
    TextLine msg;
};

// Armies and their battle reports. An army has the id of the general who leads it.
enum ArmyStatusKind : uint8_t { WinLevel, FirstBoost, SecondBoost };
// The numbers of the enumerators are sent, so their order must stay: `Gold` is 0 and `Food` is 1.
// This is a scoped enum and needs a cast before it fits into a `payment` field, while an
// `ArmyStatusKind` converts to `kind` by itself.
enum class PayType : uint32_t { Gold, Food };
struct WorldCityArmyInfo {
    // `state` below is a plain `uint32_t` that holds these numbers, from 0 for `Idle` to 3 for
    // `Fighting`. New states belong at the end, or the numbers in the messages would change their
    // meaning.
    enum State : uint32_t { Idle, Marching, Returning, Fighting };
    Text<36> armyName;
    uint32_t armyId{}, cityId{};
    uint32_t targetCityId{};  // 0 if the army has no destination
    uint32_t unknown5{};
    std::array<int32_t, 3> attributes{};
    uint32_t injury{};  // the general's injury, a `WorldFightStatusType` in the tables; 0 if he is well
    uint32_t state{};
    CoolDown march;
    int32_t winLevel{}, winBonus{}, statusLevel1{}, statusLevel2{};

    // The two states are tested one by one. An army that fights isn't on the way, and neither is
    // one with a number that the enum doesn't know.
    bool isOnTheWay() const { return state == Marching || state == Returning; }
    // The army has `winLevel` + `winBonus` fights left. The win level changes only if `fights` is below it.
    void setFightsLeft(int32_t fights) {
        // The bonus takes what exceeds the win level. With `winLevel` 5, 7 fights give a bonus of
        // 2, and 3 fights give 3 - 5 = -2, which `std::max` raises to 0.
        winBonus = std::max(0, fights - winLevel);
        // In the example with 3 fights the win level falls from 5 to 3, so the sum is 3 + 0. With
        // 7 fights it stays at 5, and the sum is 5 + 2. The sum of both fields thus equals
        // `fights` in either case.
        winLevel = std::min(winLevel, fights);
    }
};
// 38 for the name, 4 * 4 for the ids and `unknown5`, 3 * 4 for the attributes, 4 + 4 for injury
// and state, 4 for the march and 4 * 4 for the levels make 94.
static_assert(wireSize<WorldCityArmyInfo> == 94);
struct Packet_C2S_WorldCityArmyInfo {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_ARMY_INFO;
};
struct Packet_S2C_WorldCityArmyInfo {
    uint64_t playerId{};
    Text<36> playerName;
    List<WorldCityArmyInfo, int16_t, 5> armies;
};
// A reserve army has no state, no march and no win bonus, which accounts for the 12 bytes that it
// is shorter than `WorldCityArmyInfo`. The order differs too: the injury comes before the
// attributes and the target city comes last. Convert between the two field by field.
struct WorldCityReserveArmyInfo {
    Text<36> armyName;
    uint32_t armyId{}, cityId{}, injury{}, unknown4{};
    std::array<int32_t, 3> attributes{};
    int32_t winLevel{}, statusLevel1{}, statusLevel2{};
    uint32_t targetCityId{};
};
static_assert(wireSize<WorldCityReserveArmyInfo> == 82);
struct Packet_C2S_WorldCityReserveArmyList {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_RESERVE_ARMY_LIST;
};
struct Packet_S2C_WorldCityReserveArmyList {
    List<WorldCityReserveArmyInfo, int16_t, 10> armies;
};
struct Packet_C2S_WorldCityArmyCreate {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_ARMY_CREATE;
    uint32_t cityId{}, generalId{};
};
// There is no separate army id in this answer. The new army is known by `generalId`, which is the
// `armyId` that later requests need.
struct Packet_S2C_WorldCityArmyCreate {
    uint32_t unknown1{};
    uint64_t unknown2{};
    uint32_t unknown3{}, unknown4{}, generalId{};
    int32_t food{}, winLevel{}, statusLevel1{}, statusLevel2{};
};
struct Packet_C2S_WorldCityReserveArmyCreate {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_RESERVE_ARMY_CREATE;
    uint32_t cityId{}, generalId{};
};
struct Packet_S2C_WorldCityReserveArmyCreate {
    uint32_t unknown1{}, unknown2{}, generalId{};
    int32_t food{}, winLevel{}, statusLevel1{}, statusLevel2{};
};
// `count` says how many entries of the array are valid; the rest are 0 and mean nothing. The
// destination is `cities[count - 1]`, which exists only if `count` isn't 0.
struct WorldCityRoute {  // all cities on the way, with the first and the last one
    uint16_t count{};
    std::array<uint16_t, 256> cities{};

    // Builds a route from a list of city ids, which must fit into 16 bits. The ids {12, 7, 30}
    // give a `count` of 3 and leave the other 253 entries at 0; an empty list gives a route with
    // `count` 0.
    static WorldCityRoute through(const std::vector<int>& ids) {
        WorldCityRoute route;
        // The smaller of both sizes keeps the copy below within the 256 entries of the array, and
        // it always fits into `uint16_t`.
        route.count = uint16_t(std::min(ids.size(), route.cities.size()));
        std::copy_n(ids.begin(), route.count, route.cities.begin());
        return route;
    }
};
// No field names the destination, since the route contains it as its last city. `reserved` keeps
// its default of 0 and holds eight bytes in front of `armyId`; without it the later fields would
// move.
struct Packet_C2S_WorldCityDispatchArmy {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_DISPATCH_ARMY;
    uint64_t reserved{};
    uint32_t armyId{};
    WorldCityRoute route;
};
struct Packet_C2S_WorldCityDispatchCancel {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_DISPATCH_CANCEL;
    uint64_t reserved{};
    uint32_t armyId{};
};
struct Packet_S2C_WorldCityArmyMove {
    uint64_t playerId{};
    uint32_t state{}, armyId{}, cityId{}, targetCityId{};
    CoolDown march;
};
struct Packet_C2S_WorldCityDispatchKillCD {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_DISPATCH_KILL_CD;
    uint32_t armyId{};
};
struct Packet_S2C_WorldCityDispatchKillCD {
    uint64_t playerId{};
    uint32_t armyId{};
};
struct Packet_S2C_WorldCityArmyNumNotify {
    uint32_t lordId{}, cityId{}, armyCount{};
};
struct Packet_C2S_WorldCityBuyArmyStatus {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_BUY_ARMY_STATUS;
    uint8_t kind{};      // an `ArmyStatusKind`
    uint32_t payment{};  // a `PayType`
    uint32_t armyId{}, count{};
};
// The fields have the same order and sizes as those of `Packet_C2S_WorldCityBuyArmyStatus`. Only
// `cmdId` tells whether an army or a reserve army gets the status, so a mix-up of the two types
// would not show in the body.
struct Packet_C2S_WorldCityBuyReserveArmyStatus {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_BUY_RESERVE_ARMY_STATUS;
    uint8_t kind{};
    uint32_t payment{}, armyId{}, count{};
};
struct Packet_S2C_WorldCityBuyReserveArmyStatus {
    uint8_t kind{};
    uint32_t unknown2{}, armyId{};
    int32_t count{};
};
struct Packet_S2C_WorldCityBuyArmyStatus {
    uint32_t result{};
    uint64_t playerId{};
    Packet_S2C_WorldCityBuyReserveArmyStatus bought;
};
// 4 for the result, 8 for the player and 1 + 3 * 4 for the nested answer make 25. A new field in
// the answer for reserve armies would change this message too, and this assertion would then fail.
static_assert(wireSize<Packet_S2C_WorldCityBuyArmyStatus> == 25);
struct Packet_C2S_WorldCityCureGeneral {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_CURE_GENERAL;
    uint32_t armyId{};
};
struct Packet_S2C_WorldCityCureGeneral {
    uint32_t armyId{};
};
struct Packet_C2S_WorldCityArmyDismiss {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_ARMY_DISMISS;
    uint32_t armyId{};
};
// `reserve` is in the message even if `promotes` is 0, so test the flag before using it. Test
// `injury` for -1 as well before storing it: an army's `injury` is unsigned, where -1 would become
// 4294967295, and 0 can't stand for no change because it means a healthy general.
struct Packet_S2C_WorldCityArmyDismiss {
    uint64_t playerId{};
    Text<36> generalName;
    int32_t injury{};    // the general's new injury; -1 if it hasn't changed
    uint8_t promotes{};  // 1 if `reserve` replaces the army
    WorldCityReserveArmyInfo reserve;
};
// The two cities are sent beside the route, which has its own first and last city. A caller should
// fill both from the same path so that they agree.
struct Packet_C2S_WorldCityReserveArmyEdit {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_RESERVE_ARMY_EDIT;
    uint32_t armyId{}, fromCityId{}, toCityId{};
    WorldCityRoute route;
};
struct Packet_S2C_WorldCityReserveArmyEdit {
    uint32_t armyId{}, cityId{}, targetCityId{};
};
struct Packet_C2S_WorldCityReserveArmyDismiss {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_RESERVE_ARMY_DISMISS;
    uint32_t armyId{};
};
struct Packet_S2C_WorldCityReserveArmyDismiss {
    uint32_t armyId{};
    int32_t food{};
};
struct Packet_S2C_WorldCityBattleNumSync {
    uint64_t playerId{};
    uint32_t armyId{};
    int32_t fights{}, unknown4{};
};
// The text has no fixed length, so the entries differ in size. A report can be found only by
// reading those before it.
struct WorldCityBattleReport {
    uint32_t reportTime{};
    uint16_t gameYear{}, gameSeason{};
    std::string reportText;
};
struct Packet_C2S_WorldCityBattleReportList {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_BATTLE_REPORT_LIST;
};
// The list can come in several parts. Only a `lastMark` of -1 shows that it is complete, so a
// receiver has to add the reports of one part to the earlier ones.
struct Packet_S2C_WorldCityBattleReportList {
    int32_t lastMark{};  // -1 in the last part of the list
    List<WorldCityBattleReport> reports;
};

// Battles. Side 0 attacks, side 1 defends.
constexpr int64_t WorldCityBattleSeconds = 5400;
struct Packet_C2S_WorldCityBattleApply {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_BATTLE_APPLY;
    uint32_t cityId{}, paid{};
};
struct Packet_S2C_WorldCityBattleApply {
    uint32_t lordId{}, cityId{}, paid{}, startTime{};
};
struct Packet_S2C_WorldCityBattleApplyNotify {
    uint32_t lordId{}, cityId{}, startTime{};
};
struct WorldCityBattleApplyInfo {
    uint32_t lordId{}, startTime{};
};
struct Packet_C2S_WorldCityBattleApplyInfo {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_BATTLE_APPLY_INFO;
    uint32_t cityId{};
};
struct Packet_S2C_WorldCityBattleApplyInfo {
    uint32_t cityId{};
    List<WorldCityBattleApplyInfo, int16_t> applications;
};
// The three 16-bit fields and `unknown4` take 10 bytes in the message.
struct WorldCityBattleFieldInfo {
    uint16_t cityId{}, attackerLord{}, count{};
    uint32_t unknown4{};
};
struct Packet_C2S_WorldCityFieldInfo {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_BATTLE_FIELD_INFO;
};
struct Packet_S2C_WorldCityBattleFieldInfo {
    List<WorldCityBattleFieldInfo> fields;
};
struct WorldCityDefense {
    uint16_t cityId{}, added{};
    uint16_t state{};  // 1 if there is a battle in this city
};
struct Packet_S2C_WorldCityBattleStart {
    uint8_t begins{};
    uint32_t startTime{};
    List<WorldCityDefense> cities;
};
struct Packet_C2S_WorldCityBattleEnter {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_BATTLE_ENTER;
    uint32_t cityId{};
};
struct Packet_C2S_WorldCityBattleExit {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_BATTLE_EXIT;
    uint32_t cityId{};
};
struct WorldCityPlayer {  // a player who waits beside the battlefield
    Text<36> name;
    Text<30> serverId;
    uint32_t unknown3{};
    uint8_t unknown4{}, unknown5{};
};
static_assert(wireSize<WorldCityPlayer> == 76);
// `step` is counted from the army's own side. Two armies of different sides that both have step 1
// therefore stand at opposite ends of the path, so drawing them needs the side as well as the
// step.
struct WorldCityBattlePlayer {
    Text<36> name;
    Text<30> serverId;
    Text<36> displayName;
    uint32_t generalId{};
    int32_t power{};
    uint32_t formationId{};
    uint8_t step{};  // cell on the path between the sides; 1 is where the army's own side starts
    uint8_t atkAdd{}, defAdd{};
    uint8_t battleNum{};  // fights that the army has left
};
// 38 + 32 + 38 for the texts, 3 * 4 for general, power and formation, and 4 single bytes make 124.
static_assert(wireSize<WorldCityBattlePlayer> == 124);
// One message describes one side, so a full picture of the battlefield needs one for side 0 and
// one for side 1.
struct Packet_S2C_WorldCityBattlePlayer {
    uint32_t unknown1{};
    uint8_t side{};
    uint32_t lordId{};  // 0 for a neutral force
    int32_t current{}, total{};
    Capped<WorldCityPlayer, int16_t, 9> audience;
    Capped<WorldCityBattlePlayer, int16_t, 10> line;

    // Static, so all code shares this map and it is no part of a message. It is only declared
    // here, because the struct isn't complete until its closing brace; a source file must define
    // it. A side without a message has no entry, and looking it up with `[]` would add an empty
    // one.
    static std::map<uint8_t, Packet_S2C_WorldCityBattlePlayer> s_bySide;  // the last message for each side
};
// Brings new entries for the sides without repeating the whole queues. An entry whose bit isn't
// set isn't in the message and keeps its default values, so a receiver must test the masks before
// it uses `line` or `audience`.
struct Packet_S2C_WorldCityBattlePlayerAlternate {
    uint8_t lineMask{}, audienceMask{};         // bit n is set if side n has a new entry
    std::array<WorldCityBattlePlayer, 2> line;  // the index is the side
    std::array<WorldCityPlayer, 2> audience;

    // The message needs its own `walk` because its length depends on the masks. If `lineMask` is 2
    // and `audienceMask` is 1, it contains `line[1]` and then `audience[0]`, which makes 2 + 124 +
    // 76 = 202 bytes.
    constexpr void walk(auto& io) {
        // The masks must come first: when a message is read, the conditions below depend on them.
        io(lineMask, audienceMask);
        // The shift binds more tightly than `&`, so the condition tests bit `side`. A mask of 2
        // gives 0 for side 0 and 1 for side 1.
        for (size_t side : {0, 1})
            if (lineMask >> side & 1) io(line[side]);
        // The lines of both sides come before the first audience entry. Joining the two loops
        // would read the entries in the wrong order whenever side 0 has an audience entry and side
        // 1 has a line entry.
        for (size_t side : {0, 1})
            if (audienceMask >> side & 1) io(audience[side]);
    }
};
struct Packet_S2C_WorldCityBattleStepSync {
    uint32_t step{};
};
struct WorldCityDuellist {
    Text<36> name;
    Text<30> serverId;
    uint32_t generalId{};
    int32_t fightsLeft{};
};
struct Packet_S2C_WorldCityBattleResult {
    uint16_t attackerWon{};
    std::array<int32_t, 2> counts{};
    uint64_t reportId{};
    Text<30> reportServer;
    std::array<WorldCityDuellist, 2> sides;
    std::array<int32_t, 2> losses{};
};
struct Packet_S2C_WorldCityBattleAttackWall {
    uint32_t unknown1{};
    Text<36> name;
    Text<30> serverId;
    uint32_t generalId{};
    int16_t damage{};
};
struct Packet_S2C_WorldCityBattleStartCurTime {
    uint32_t cityId{};
    CoolDown time;
    uint32_t phase{}, started{};
};
struct Packet_S2C_WorldCityBattleOver {
    // These numbers aren't sides: the attackers are side 0 but win with outcome 1, and the
    // defenders are side 1 but win with outcome 2. `Peace` is 0 and therefore also the value of an
    // unfilled message.
    enum Outcome : uint32_t { Peace, AttackersWon, DefendersWon };
    uint32_t outcome{}, cityId{}, defence{};
};

// Plots, which are actions that the player buys, and scourges, like bandits
struct Packet_C2S_WorldCityUsePlot {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_USE_PLOT;
    uint32_t plotId{}, useFood{}, targetCityId{};
};
struct Packet_S2C_WorldCityUsePlot {
    uint32_t result{}, aux1{}, plotId{}, aux2{}, targetCityId{};
};
struct Packet_S2C_WorldCityUsePlotSync {
    uint32_t unknown1{}, plotId{}, unknown3{}, cityId{};
};
struct Packet_S2C_WorldCityErrInfo {
    uint32_t errorCode{};
};
// The default of 1 leaves a contribution as it is, where 0 would erase it. With a factor of 3, a
// contribution of 20 becomes 60.
struct Packet_S2C_WorldCityAssizesCritical {
    int32_t factor = 1;  // multiplies the contribution that the player gains with plots, the special actions of the war
};
struct WorldCityScourgeInfo {
    uint32_t cityId{}, eventId{}, isNew{};
};
struct Packet_C2S_WorldCitySearchScourge {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_SEARCH_SCOURGE;
};
// Both numbers count upwards. How many searches remain follows only from limits that this message
// doesn't contain.
struct Packet_S2C_WorldCityScourgeInfo {
    int32_t freeSearches{}, vipSearches{};  // searches that the player has used
    List<WorldCityScourgeInfo, int16_t, 5> scourges;
};
struct Packet_C2S_WorldCityBattleScourge {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_BATTLE_SCOURGE;
    uint32_t cityId{}, withGold{};
};
struct Packet_S2C_WorldCityBattleScourge {
    uint32_t cityId{}, withGold{};
};

}  // namespace Protocol
