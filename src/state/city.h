#pragma once
#include "net/messages/city.h"

namespace GlobelValue {

// True if the player has locked the level of his main building. `switchTime` is when the lock will change.
inline Protocol::Packet_S2C_MainCityLock s_mainCityLock;
inline int32_t build_id = 0;  // the `Building` that the player has upgraded last
// Rewards for the player's last answer to an event of the levy: two pairs of a type and a value.
inline int32_t collectionRewards[4] = {};
inline Protocol::Packet_S2C_CityBuildTime buildTime;  // the player's builders, and when each of them is free again
inline uint8_t buyBuildTeamRes = 0;                   // reply to the purchase of another builder: 0 if accepted
inline Protocol::Packet_S2C_MoveinRes moveInRes;      // reply when the player moves his city on the map: the new place
inline int32_t freeDraftTimes = 1;  // number of free drafts of soldiers that the player has left today
// Number of times that the player has levied taxes today, and the events of the levy that he hasn't answered yet.
inline Protocol::Packet_S2C_LoadCollectionInfo collectionInfo;

}  // namespace GlobelValue
