#pragma once
#include <map>

#include "net/messages/daily_tasks.h"

namespace GlobelValue {

// Reply when the player claims the reward of a daily task: 1 in `result` if accepted.
inline Protocol::Packet_S2C_DrawNewDayTaskReward s_DrawNewDayTaskReward;
inline Protocol::Packet_S2C_LoadNewDayTask s_LoadNewDayTask;  // today's tasks for the player, and his progress
// The kind of etching that the player has got for his last daily task, a `Reward::Type`. 0 for none.
inline uint8_t daylyTaskEtchedRewardCostType = 0;
inline int32_t daylyTaskEtchedRewardValue = 0;  // number of etchings that the player has got for his last daily task
inline uint8_t daylyTaskRewardCostType = 0;     // not 0 if the player has also got an item for his last daily task
inline int32_t daylyTaskRewardValue = 0;        // id of the item that the player has got for his last daily task
inline bool s_isLoadTaskXml = false;            // unused
inline std::map<uint16_t, Protocol::TaskInfo> taskInfoMap;        // the player's main tasks, by id
inline std::vector<Protocol::TaskInfo> taskInfos;                 // the player's main tasks, sorted for the list
inline Protocol::Packet_S2C_NewDayTaskNotice s_NewDayTaskNotice;  // never read
inline Protocol::Packet_S2C_SelectTaskDoubleReward s_SelectTaskDoubleReward;  // never read
inline Protocol::Packet_S2C_LoadDayTask dayTask;  // the daily task that `CCDaylyTaskDialog` shows

bool taskCmp(const Protocol::TaskInfo& a, const Protocol::TaskInfo& b);

}  // namespace GlobelValue
