// Guides for new players, and the rewards for their goals.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_C2S_DrawNewTaskReward {
    static constexpr uint32_t cmdId = C_2_S_DRAW_NEW_TASK_REWARD;
    uint16_t taskId{};
};

struct Packet_C2S_UpdateTutorialStep {  // stores an entry of `tutorialMap` on the server; 255 means -1
    static constexpr uint32_t cmdId = C_2_S_UPDATE_TUTORIAL_STEP;
    uint8_t tutorialKey{}, tutorialValue{};
};

}  // namespace Protocol
