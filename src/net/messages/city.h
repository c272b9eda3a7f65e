// The player's city and its buildings.
#pragma once
#include "net/CoolDown.h"

struct BuildingInfo {
    uint32_t type{};
    uint16_t value{}, level{};
};

namespace Protocol {

struct Packet_S2C_CitysInfo {
    uint16_t value{};
    List<BuildingInfo, uint8_t> buildings;
};

struct Packet_S2C_CityBuildTime {
    uint8_t count{};  // number of builders
    std::array<MarkedCoolDown, 8> builders;
};
static_assert(wireSize<Packet_S2C_CityBuildTime> == 33);

struct Packet_C2S_BuyBuildList {
    static constexpr uint32_t cmdId = C_2_S_BUY_BUILD_LIST;
};
struct Packet_S2C_BuyBuildListNumsRes {
    uint8_t result{};
    uint8_t builders{};
};

struct Packet_S2C_CityLvlUp {
    uint8_t unknown0{};
    uint16_t level{}, unknown3{};
    uint32_t type{};
    uint8_t result{};  // 0 if the building was upgraded
};
struct Packet_S2C_MainCityLock {
    uint32_t isLocked{};
    uint32_t switchTime{};  // server time at which the lock changes; 0 if no change is pending
};
struct Packet_S2C_MoveinRes {
    uint8_t unknown0{};
    uint32_t worldId{}, page{};  // new location of the city; `worldId` is 0 if the server has refused the move
    uint8_t unknown9{};
    uint32_t coolDown{};  // seconds until the player can move the city again
};

struct Packet_S2C_LoadCollectionInfo {
    uint8_t trust{};
    int16_t order{}, taxes{}, guard{};
    int16_t leviesAllowed{}, leviesUsed{};  // today's limit, and how much of it is used; forced levies don't count
    int32_t yield{};
    uint32_t forcedPrice{};
    uint32_t trade{};
    double land{}, unknown11{}, factor1{}, factor2{}, unknown14{};
    List<uint32_t, int16_t> events;  // events that the player hasn't answered yet
};
static_assert(wireSize<Packet_S2C_LoadCollectionInfo> == 65);

struct Packet_C2S_LoadCollectionInfo {
    static constexpr uint32_t cmdId = C_2_S_LOAD_COLLECTION_INFO;
};

}  // namespace Protocol
