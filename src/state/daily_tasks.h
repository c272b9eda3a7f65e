#pragma once
#include <map>

#include "net/messages/daily_tasks.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_DrawNewDayTaskReward s_DrawNewDayTaskReward;
inline Protocol::Packet_S2C_LoadNewDayTask s_LoadNewDayTask;
inline uint8_t daylyTaskEtchedRewardCostType = 0;
inline int32_t daylyTaskEtchedRewardValue = 0;
inline uint8_t daylyTaskRewardCostType = 0;
inline int32_t daylyTaskRewardValue = 0;
inline bool s_isLoadTaskXml = false;
inline std::map<uint16_t, Protocol::TaskInfo> taskInfoMap;
inline std::vector<Protocol::TaskInfo> taskInfos;
inline Protocol::Packet_S2C_NewDayTaskNotice s_NewDayTaskNotice;
inline Protocol::Packet_S2C_SelectTaskDoubleReward s_SelectTaskDoubleReward;
inline Protocol::Packet_S2C_LoadDayTask dayTask;

bool taskCmp(const Protocol::TaskInfo& a, const Protocol::TaskInfo& b);

}  // namespace GlobelValue
