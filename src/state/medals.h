#pragma once
#include <map>
#include <vector>

#include "net/messages/formations.h"
#include "net/messages/medals.h"

namespace GlobelValue {

inline std::vector<uint32_t> newMedals;                 // medals that the map's overlay hasn't shown to the player yet
inline Protocol::Packet_S2C_GetMedal s_getMedal;        // the medal that the player has got last
inline Protocol::Packet_S2C_MedalCombine medalCombine;  // unused
inline Protocol::Packet_S2C_MedalIntensify medalIntensify;  // unused
inline uint8_t medalPos[20] = {};                           // unused
inline Protocol::Packet_S2C_BuyMedal s_buyMedal;            // reply to the purchase of a medal
// All medals with the player's progress, also those that he doesn't have yet.
inline std::vector<Protocol::MedalInfo> medalList;
inline std::map<int16_t, Protocol::MedalInfo*> medalMap;  // the medals by id; points into `medalList`
inline int32_t s_totalMedalNum = 0;                       // number of slots for medals that the player has opened
// Id of the medal in each slot; 0 if the slot is empty.
inline uint32_t newMedalPos[7] = {};

bool medalComp(const Protocol::MedalInfo& a, const Protocol::MedalInfo& b);

}  // namespace GlobelValue
