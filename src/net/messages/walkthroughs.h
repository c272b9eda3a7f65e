// Players who have beaten an opponent, and the reports of their battles.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct AncientCityGuide {  // also used for campaigns and for the trials tower
    Text<36> name;
    uint16_t level{};
    uint64_t reportKey{};
};
static_assert(wireSize<AncientCityGuide> == 48);

struct Packet_C2S_LookUpInstanceNpcGuide {
    static constexpr uint32_t cmdId = C_2_S_LOOKUP_INSTANCE_NPC_GUIDE;
    uint32_t campaignId{}, armyId{}, country{};
};
struct Packet_C2S_EliteInstanceGuide {
    static constexpr uint32_t cmdId = C_2_S_ELITE_INSTANCE_GUIDE;
    uint32_t campaignId{}, country{};
};
struct Packet_S2C_InstanceNpcGuide {
    uint32_t unknown1{}, unknown2{};
    List<AncientCityGuide, uint8_t> guides;
};

struct Packet_C2S_AncientCityLookUpGuide {
    static constexpr uint32_t cmdId = C_2_S_ANCIENT_CITY_LOOKUP_GUIDE;
    uint8_t country{};
};
struct Packet_S2C_LookUpAncientCityGuide {
    List<AncientCityGuide, int16_t> guides;
};

struct Packet_C2S_TowerNpcGuide {
    static constexpr uint32_t cmdId = C_2_S_TOWER_NPC_GUIDE;
    uint32_t floor{}, country{};
};
struct Packet_S2C_TowerNpcGuide {
    uint32_t unknown1{};
    List<AncientCityGuide, uint8_t, 5> guides;
};

}  // namespace Protocol
