// The defence of the city.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_S2C_CityDefenseBattleChallengeNum {
    uint8_t count{};
};

}  // namespace Protocol
