// The player hires and dismisses generals.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_C2S_GetRecruitGeneral_Ids {
    static constexpr uint32_t cmdId = C_2_S_GETRECRUIT_GENERAL_IDS;
};
struct Packet_C2S_RecruitGeneral {
    static constexpr uint32_t cmdId = C_2_S_RECRUIT_GENRAL;
    uint32_t generalId{};
};
struct Packet_C2S_DismissGeneral {
    static constexpr uint32_t cmdId = C_2_S_DISMISSGENERAL;
    uint32_t generalId{};
};
struct Packet_S2C_DismissGeneralRes {
    uint8_t result{};
    uint32_t generalId{};
};
// Requests the data of a general whom the player doesn't have.
struct Packet_C2S_GeneralInfos {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_INFOS;
    uint32_t generalId{};
};

struct Packet_S2C_AddCruitedGenaral {
    uint32_t generalId{};
};

}  // namespace Protocol
