// Generals whom the player can recruit in the trials tower, one after the other.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_C2S_LoadTowerRecruitInfo {
    static constexpr uint32_t cmdId = C_2_S_LOAD_TOWER_RECRUIT_INFO;
};
struct Packet_S2C_LoadTowerRecruitInfo {
    uint32_t soul{}, layerId{};
    uint32_t lastGeneralId{};  // the general whom the player has recruited last
};

struct Packet_C2S_RecruitTowerGeneral {
    static constexpr uint32_t cmdId = C_2_S_RECRUIT_TOWER_GENERAL;
    uint32_t generalId{};
};
struct Packet_S2C_RecruitTowerGeneral {
    uint8_t result{};  // 0 for success
};

}  // namespace Protocol
