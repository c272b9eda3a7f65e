#pragma once
#include <map>
#include <vector>

#include "net/messages/formations.h"
#include "net/messages/medals.h"

namespace GlobelValue {

inline std::vector<uint32_t> newMedals;  // medals that the map's overlay hasn't shown to the player yet
inline Protocol::Packet_S2C_GetMedal s_getMedal;
inline Protocol::Packet_S2C_MedalCombine medalCombine;
inline Protocol::Packet_S2C_MedalIntensify medalIntensify;
inline uint8_t medalPos[20] = {};
inline Protocol::Packet_S2C_BuyMedal s_buyMedal;
inline std::vector<Protocol::MedalInfo> medalList;
inline std::map<int16_t, Protocol::MedalInfo*> medalMap;  // points into medalList
inline int32_t s_totalMedalNum = 0;
// Id of the medal in each slot; 0 if the slot is empty.
inline uint32_t newMedalPos[7] = {};

bool medalComp(const Protocol::MedalInfo& a, const Protocol::MedalInfo& b);

}  // namespace GlobelValue
