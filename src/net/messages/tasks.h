// Main and daily tasks.
#pragma once
#include "net/Message.h"

namespace Protocol {

// Plain records for task states and the current daily task, plus two requests that have no fields,
// only a command number.
struct TaskInfo {
    uint16_t taskId{};
    uint8_t finished{};
    uint8_t state{};  // 1 open, 2 accepted
};
static_assert(wireSize<TaskInfo> == 4);

struct Packet_S2C_LoadDayTask {
    uint8_t starLevel{};
    uint16_t taskId{};
    uint8_t targetCount{}, progress{};
    uint8_t remainingTimes{}, freeRefreshes{};  // today
};
// The fields add up to 1 + 2 + 1 + 1 + 1 + 1 = 7 bytes without padding, whereas `sizeof` typically
// gives 8 because `taskId` is aligned.
static_assert(wireSize<Packet_S2C_LoadDayTask> == 7);

struct Packet_C2S_LoadDayTask {
    static constexpr uint32_t cmdId = 380;
};
struct Packet_C2S_LoadVitality {
    static constexpr uint32_t cmdId = 689;
};

}  // namespace Protocol
