#pragma once
#include <map>

#include "config/lookups/city.h"
#include "net/messages/patrol.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_PatrolInfo patrolInfo;
inline std::vector<std::string> g_patrolAllAreas;
inline std::vector<std::string> g_patrolAlllocations;
inline std::vector<std::string> g_patrolAllpersons;
inline int32_t g_patrolAutoCount = 0;
inline std::vector<std::string> g_patrolAutoTypes;
inline std::vector<PatrolCombie> g_patrolCombInfos;
inline int32_t refreshPos = 0;
inline std::map<std::string, int32_t> s_autoPatrolConfig;

}  // namespace GlobelValue
