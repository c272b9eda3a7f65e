#pragma once
#include "net/messages/city.h"

namespace GlobelValue {

// `isLocked` is 1 if the player has locked his main building, so that it keeps its level. `switchTime` is when the lock
// will change, or 0.
inline Protocol::Packet_S2C_MainCityLock s_mainCityLock;
inline int32_t build_id = 0;  // the building that the player has upgraded last, a `Building`
// When the player levies taxes, an event can ask him for a decision. These are the rewards for his last decision: two
// pairs of a reward type and a value.
inline int32_t collectionRewards[4] = {};
inline Protocol::Packet_S2C_CityBuildTime buildTime;  // the player's builders, and when each of them is free again
inline uint8_t buyBuildTeamRes = 0;                   // reply when the player hires another builder: 0 if accepted
// Reply when the player moves his city to another place on the map. It contains the new place; `worldId` is 0 if
// refused.
inline Protocol::Packet_S2C_MoveinRes moveInRes;
inline int32_t freeDraftTimes = 1;  // how often the player can still draft soldiers for free today
// How often the player has levied taxes today, and the events that still ask him for a decision.
inline Protocol::Packet_S2C_LoadCollectionInfo collectionInfo;

}  // namespace GlobelValue
