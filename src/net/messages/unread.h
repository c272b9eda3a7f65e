// Messages whose content no screen reads. Some screens only wait until such a message has arrived.
#pragma once
#include "net/messages/ancient_city.h"

namespace Protocol {

struct Packet_S2C_InstanceRefreshTime {
    uint32_t unknown1{};
    uint8_t unknown2{}, unknown3{}, unknown4{};
};
struct Packet_S2C_ExchangeSuperSkillReward {
    uint32_t unknown1{}, unknown2{};
};
struct Packet_S2C_AncientCityMove {
    uint8_t unknown1{};
};
struct Packet_S2C_DetourAncientCity {
    uint32_t unknown1{};
};
struct Packet_S2C_AncientCityQuestTimes {
    uint32_t unknown1{}, unknown2{};
};
struct Packet_S2C_SendBuyMilitoryOrderTimes {
    uint16_t bought{};
};

}  // namespace Protocol
