// Messages of the lucky draws. More of them are in events.h and special_battle.h.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_S2C_ActivityRotaryInfo {
    int64_t startTime{}, endTime{};
    std::string text;  // the event's rewards and prices as JSON
};
struct Packet_C2S_ActivityRotaryDraw {
    static constexpr uint32_t cmdId = C_2_S_ACTIVITY_ROTARY_DRAW;
    uint32_t activityType{};
};
struct Packet_S2C_ActivityRotaryDraw {
    uint32_t unknown1{}, slot{};
};
struct Packet_C2S_activity_rotary_draw_info {
    static constexpr uint32_t cmdId = C_2_S_ACTIVITY_ROTARY_DRAW_INFO;
};
struct Packet_S2C_ActivityRotaryDrawThird {
    uint32_t slot{}, row{}, points{};
};

}  // namespace Protocol
