#pragma once
#include <map>
#include <vector>

#include "net/messages/formations.h"
#include "net/messages/medals.h"

namespace GlobelValue {

// Ids of medals that the player has got, but whose notice he hasn't closed yet.
inline std::vector<uint32_t> newMedals;
inline Protocol::Packet_S2C_GetMedal s_getMedal;            // the medal that the player has got last
inline Protocol::Packet_S2C_MedalCombine medalCombine;      // never read
inline Protocol::Packet_S2C_MedalIntensify medalIntensify;  // never read
inline uint8_t medalPos[20] = {};                           // never read
inline Protocol::Packet_S2C_BuyMedal s_buyMedal;  // reply when the player buys a medal: 1 in `result` if he has got it
// All medals of the game with the player's progress towards them, also those that he doesn't have yet.
inline std::vector<Protocol::MedalInfo> medalList;
// All medals of the game with the player's progress, by id; points into `medalList`.
inline std::map<int16_t, Protocol::MedalInfo*> medalMap;
inline int32_t s_totalMedalNum = 0;  // number of slots in which the player can wear a medal
// The medals that the player wears: the id of the medal in each slot, or 0 if the slot is empty.
inline uint32_t newMedalPos[7] = {};

inline bool medalComp(const Protocol::MedalInfo& a, const Protocol::MedalInfo& b) {
    const auto rank = [](const Protocol::MedalInfo& medal) {
        return std::pair(medal.level == 0, medal.slot == Protocol::MedalInfo::NotOwned);
    };
    return rank(a) < rank(b);
}

}  // namespace GlobelValue
