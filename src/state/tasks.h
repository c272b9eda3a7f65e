/*
 * Holds the shared state of the player's tasks and daily tasks, and declares a comparison of two
 * tasks.
 */
#pragma once
#include <map>

#include "net/messages/tasks.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_DrawNewDayTaskReward s_DrawNewDayTaskReward;
extern Protocol::Packet_S2C_LoadNewDayTask s_LoadNewDayTask;
inline uint8_t daylyTaskEtchedRewardCostType = 0;
inline int32_t daylyTaskEtchedRewardValue = 0;
inline uint8_t daylyTaskRewardCostType = 0;
inline int32_t daylyTaskRewardValue = 0;
inline bool s_isLoadTaskXml = false;
// Holds one task for each key, sorted by key, whereas `taskInfos` keeps its own order.
extern std::map<uint16_t, Protocol::TaskInfo> taskInfoMap;
extern std::vector<Protocol::TaskInfo> taskInfos;
extern Protocol::Packet_S2C_NewDayTaskNotice s_NewDayTaskNotice;
extern Protocol::Packet_S2C_SelectTaskDoubleReward s_SelectTaskDoubleReward;

// If used for sorting, it must return false for equal tasks.
bool taskCmp(const Protocol::TaskInfo& a, const Protocol::TaskInfo& b);

}  // namespace GlobelValue
