// The ancient city.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct PassCityInfo {
    uint32_t cityId{};
    uint8_t stage{};        // the highest that was cleared
    uint8_t firstReward{};  // 1 while it waits for the player
};
static_assert(wireSize<PassCityInfo> == 6);
struct Packet_S2C_EnterAncientCity {
    uint32_t used{}, bought{};  // entries today
    List<PassCityInfo, int16_t> cities;
};

struct Packet_C2S_AncientCityEnter {
    static constexpr uint32_t cmdId = C_2_S_ANCIENT_CITY_ENTER;
};
struct Packet_C2S_Show_jades_num {
    static constexpr uint32_t cmdId = C_2_S_SHOW_JADES_NUM;
};

}  // namespace Protocol
