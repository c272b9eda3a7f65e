// Patrols. The server chooses an area, a location and a person, which decide the reward.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_C2S_LoadPatrolInfo {
    static constexpr uint32_t cmdId = C_2_S_PATROL_INFO;
};
struct Packet_C2S_PatorlOK {
    static constexpr uint32_t cmdId = C_2_S_PATROL_OK;
};
struct Packet_S2C_PatrolInfo {
    uint32_t areaId{}, locationId{}, personId{}, reserved{};
    uint32_t paidCost{};  // gold for the next patrol if no free one is left
    int32_t freeLeft{};
};

struct Packet_C2S_PatrolRefresh {
    static constexpr uint32_t cmdId = C_2_S_PATROL_REFRESH;
    uint32_t position{};  // what the server must choose again: 0 for the area, 1 for the location, 2 for the person
};
struct Packet_S2C_PatrolRefresh {
    uint32_t position{}, newId{}, reserved{};
};

}  // namespace Protocol
