#pragma once
#include <map>

#include "net/messages/formations.h"
#include "net/messages/generals.h"
#include "net/messages/items.h"

namespace GlobelValue {

inline std::vector<uint32_t> techIdList;
inline uint8_t isloadTech = 0;
inline std::map<uint32_t, Protocol::TechnologyInfo> techMap;
inline int32_t formationOpType = 0;
inline std::map<uint32_t, Protocol::Formation_Info*> formations;  // points into allFormationInfo
inline bool s_isAthleticsNeedSave = false;
inline Protocol::Packet_S2C_TechnologyIntersify techLvlUp;

}  // namespace GlobelValue
