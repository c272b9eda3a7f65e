#pragma once
#include "net/messages/city.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_MainCityLock s_mainCityLock;
inline int32_t build_id = 0;
inline int32_t collectionRewards[4] = {};  // two rewards, each with a type and a value
inline Protocol::Packet_S2C_CityBuildTime buildTime;
inline uint8_t buyBuildTeamRes = 0;
inline Protocol::Packet_S2C_MoveinRes moveInRes;
inline int32_t freeDraftTimes = 1;
inline Protocol::Packet_S2C_LoadCollectionInfo collectionInfo;

}  // namespace GlobelValue
