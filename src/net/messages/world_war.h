// The war for the cities of the world.
#pragma once
#include "net/CoolDown.h"

namespace Protocol {

struct WorldCityInfo {
    uint16_t cityId{}, defence{};
    // One byte for the lord here, but four in the other messages, so widen it before comparing.
    uint8_t ownerLord{}, inBattle{};
    uint32_t plot8EndTime{}, plot9EndTime{}, plot10EndTime{};
    uint8_t plot5Count{}, plot2Count{};
};
// 2 + 2 + 1 + 1 + 12 + 1 + 1 = 20, without padding. Two fields of equal size could swap places
// without failing this check.
static_assert(wireSize<WorldCityInfo> == 20);
struct Packet_S2C_WorldCityList {
    uint16_t listTag{};
    List<WorldCityInfo> cities;
};

struct Packet_S2C_WorldCityPlayerInfo {
    uint32_t lordId{};  // 0 for none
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
struct Packet_S2C_WorldCityPlotList {
    List<WorldCityPlotInfo, int16_t> plots;
};

struct WorldCityResInfo {
    uint16_t pointId{};
    CoolDown guard, second;
    Text<36> holderName;
    Text<30> holderServer;
};
// 2 + 4 + 4 + 38 + 32 = 80. Each text counts for two bytes more than its parameter, and each
// `CoolDown` for four.
static_assert(wireSize<WorldCityResInfo> == 80);
struct Packet_S2C_WorldCityEnter {
    uint32_t cityId{}, lordId{};
    uint32_t ownPointId{};  // of the player's base, 0 for none
    uint32_t armyCount{}, baseCount{};
    List<WorldCityResInfo> points;  // that are held
};
// Brings one whole record of the kind that `Packet_S2C_WorldCityEnter` lists. Its `pointId` tells
// which entry it concerns.
struct Packet_S2C_WorldCityUpdateRes {
    uint32_t lordId{};
    WorldCityResInfo point;
};
struct Packet_S2C_WorldCityResGuardTime {
    // `pointId` has four bytes here, but two in `WorldCityResInfo`.
    uint32_t lordId{}, cityId{}, pointId{};
    // A plain number of seconds, where `WorldCityResInfo` has a `CoolDown`.
    uint32_t guardSeconds{};
    Text<36> holderName;
    Text<30> holderServer;
};

struct Packet_S2C_WorldCityInfo {
    uint32_t cityId{}, ownerLord{};
    uint32_t defence{};
    uint32_t state{};  // 1 at war
    uint32_t armyCount{}, baseCount{};
    List<uint32_t, int16_t, 5> values;
};
// Brings `baseCount` alone. An `armyCount` received earlier with `Packet_S2C_WorldCityInfo` isn't
// renewed by it.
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
struct Packet_S2C_WorldCityRewardIndex {
    // Starts at -1, not at 0 like the other fields, so a message that was never filled differs
    // from one with kind 0.
    int32_t kind = -1;
    uint32_t rank{}, warType{}, value{};
};
struct Packet_S2C_WorldCityMasterLost {
    uint32_t winnerLord{}, lostLord{};
};
struct Packet_S2C_WorldCityBetrayalMaster {
    uint32_t unknown1{}, leftLord{};
    Text<36> name;
    Text<30> serverId;
};
// 4 + 4 + 38 + 32 = 78.
static_assert(wireSize<Packet_S2C_WorldCityBetrayalMaster> == 78);
struct Packet_S2C_WorldCityOver {
    uint32_t winnerLord{};  // 0 for none
    uint32_t unknown2{}, unknown3{};
    uint32_t rewardValue{};
};

struct Packet_S2C_WorldCityRewardGain {  // the player has taken one
    uint32_t value1{}, value2{}, value3{}, value4{};
};
struct Packet_C2S_WorldCityRewardRquest {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_REWARD_REQUEST;
};

}  // namespace Protocol
