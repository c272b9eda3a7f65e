// The player's horses.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct HorseInfo {
    uint32_t horseId{};
    uint64_t exp{};
    uint8_t isTraining{};
};
static_assert(wireSize<HorseInfo> == 13);
struct Packet_S2C_HorseInfo {
    uint32_t trainNum{}, rushNum{}, buyTrainNum{}, achieveNum{};
    List<HorseInfo, int16_t> horses;
};

}  // namespace Protocol
