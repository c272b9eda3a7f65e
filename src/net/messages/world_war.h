// The war for the cities of the world.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct WorldCityInfo {
    uint16_t cityId{}, defence{};
    uint8_t ownerLord{}, inBattle{};
    uint32_t plot8EndTime{}, plot9EndTime{}, plot10EndTime{};
    uint8_t plot5Count{}, plot2Count{};
};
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
struct Packet_S2C_WorldCityPlotList {
    List<WorldCityPlotInfo, int16_t> plots;
};

}  // namespace Protocol
