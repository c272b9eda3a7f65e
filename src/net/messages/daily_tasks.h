// Main and daily tasks.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct TaskInfo {
    uint16_t taskId{};
    uint8_t finished{};
    uint8_t state{};  // 1 if the player can accept the task, 2 if he has accepted it
};
static_assert(wireSize<TaskInfo> == 4);

// The main tasks
struct Packet_C2S_LoadMainTask {
    static constexpr uint32_t cmdId = C_2_S_LOAD_MAIN_TASK;
};
struct Packet_C2S_DrawMainTaskReward {
    static constexpr uint32_t cmdId = C_2_S_DRAW_MAIN_TASK_REWARD;
    uint16_t taskId{};
};
struct Packet_C2S_AcceptMainTask {
    static constexpr uint32_t cmdId = C_2_S_ACCEPT_MAIN_TASK;
    uint16_t taskId{};
};
struct Packet_C2S_CancelMainTask {
    static constexpr uint32_t cmdId = C_2_S_CANCEL_MAIN_TASK;
    uint16_t taskId{};
};
struct Packet_S2C_LoadMainTask {
    List<TaskInfo, uint8_t> tasks;
};
struct Packet_S2C_DrawMainTaskReward {
    uint16_t taskId{};
    List<TaskInfo, uint8_t> next;  // new tasks, which follow the rewarded one
};

// The daily tasks
struct NewDayTask {
    uint32_t taskType{}, progress{};
};
struct Packet_C2S_LoadNewDayTask {
    static constexpr uint32_t cmdId = C_2_S_LOAD_NEW_DAY_TASK;
};
struct Packet_C2S_DrawNewDayTaskReward {
    static constexpr uint32_t cmdId = C_2_S_DRAW_NEW_DAY_TASK_REWARD;
    uint32_t taskType{};
};
// Switches the double reward for daily tasks on or off.
struct Packet_C2S_TaskSelectDoubleReward {
    static constexpr uint32_t cmdId = C_2_S_TASK_SELECT_DOUBLE_REWARD;
};
struct Packet_S2C_LoadNewDayTask {
    uint8_t doubleReward{};
    List<NewDayTask, int16_t> tasks;
};
struct Packet_S2C_DrawNewDayTaskReward {
    uint32_t taskType{};
    uint8_t result{};  // 1 if the player has got the reward
};
struct Packet_S2C_SelectTaskDoubleReward {
    uint8_t doubleReward{};
};
struct Packet_S2C_NewDayTaskNotice {
    uint32_t unknown0{};
    uint16_t unknown4{};
};

// The older daily tasks, which come one after the other

struct Packet_S2C_LoadDayTask {
    uint8_t starLevel{};
    uint16_t taskId{};
    uint8_t targetCount{}, progress{};
    uint8_t remainingTimes{}, freeRefreshes{};  // tasks left today, and how often the player can replace one for free
};
static_assert(wireSize<Packet_S2C_LoadDayTask> == 7);

struct Packet_C2S_LoadDayTask {
    static constexpr uint32_t cmdId = C_2_S_LOAD_DAY_TASK;
};
struct Packet_C2S_DrawDayTaskReward {
    static constexpr uint32_t cmdId = C_2_S_DRAW_DAY_TASK_REWARD;
};
struct Packet_C2S_CompleteTaskImmediately {
    static constexpr uint32_t cmdId = C_2_S_COMPLETE_TASK_IMMEDIATELY;
};
struct Packet_C2S_RefreshDayTask {
    static constexpr uint32_t cmdId = C_2_S_REFRESH_DAY_TASK;
};
struct Packet_S2C_DrawDayTaskReward {
    uint8_t rewardCostType{};  // not 0 if the player also got an item
    uint32_t rewardValue{};
    uint8_t etchedRewardCostType{};
    uint32_t etchedRewardValue{};
    uint16_t taskId{};  // the next task
    uint8_t targetCount{}, starLevel{};
};
static_assert(wireSize<Packet_S2C_DrawDayTaskReward> == 14);
struct Packet_S2C_CompleteTaskImmediately {
    uint8_t result{};  // 0 for success
    uint8_t starLevel{};
};
struct Packet_S2C_RefreshDayTask {
    uint16_t taskId{};
    uint8_t targetCount{};
};

// Requests the player's check-ins, and his points for daily activities.
struct Packet_C2S_LoadVitality {
    static constexpr uint32_t cmdId = C_2_S_VITALITY_LOAD;
};

}  // namespace Protocol
