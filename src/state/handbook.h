#pragma once
#include "net/messages/generals.h"
#include "net/messages/handbook.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_GeneralEvaluate s_generalEvaluate;  // ids of the generals whom the player has already rated
inline Protocol::Packet_S2C_GeneralEvaluateAdd s_generalEvaluateAdd;  // the player's last rating of a general
// How all players have rated the general whose page in the handbook was opened last: the number of votes for each tag.
inline Protocol::Packet_S2C_GeneralEvaluateInfo s_generalEvaluateInfo;
inline Protocol::Packet_S2C_GeneralUsedInfo s_generalUsedInfo;  // never read
// Total number of players. The handbook needs it to show how many percent of them use each general.
inline Protocol::Packet_S2C_GeneralUserNum s_generalUserNum;
// Number of players who use each general, the most popular general first.
inline std::vector<Protocol::GeneralUsedInfo> s_allGeneralUsedInfo;
inline uint32_t s_generalInHandBook = 0;  // id of the general whose page in the handbook was opened last
inline Protocol::Packet_S2C_EpiphanyMaterialExchange s_epiphanyMaterialExchange;  // never read

inline bool generalCmpExt(const Protocol::GeneralUsedInfo& a, const Protocol::GeneralUsedInfo& b) {
    return a.usedCount > b.usedCount;
}
inline bool generalEvaluateCmp(const Protocol::GeneralEvaluateInfo& a, const Protocol::GeneralEvaluateInfo& b) {
    return a.count > b.count;
}

}  // namespace GlobelValue
