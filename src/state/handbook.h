#pragma once
#include "net/messages/generals.h"
#include "net/messages/handbook.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_GeneralEvaluate s_generalEvaluate;        // generals whom the player has already rated
inline Protocol::Packet_S2C_GeneralEvaluateAdd s_generalEvaluateAdd;  // the rating that was added last
// Ratings that all players have given to the general whose ratings were requested last.
inline Protocol::Packet_S2C_GeneralEvaluateInfo s_generalEvaluateInfo;
inline Protocol::Packet_S2C_GeneralUsedInfo s_generalUsedInfo;  // unused
// Statistics of the generals in use: number of players who were counted.
inline Protocol::Packet_S2C_GeneralUserNum s_generalUserNum;
// Statistics of the generals in use: number of players who use each general.
inline std::vector<Protocol::GeneralUsedInfo> s_allGeneralUsedInfo;
inline uint32_t s_generalInHandBook = 0;  // the general whose ratings were requested last
inline Protocol::Packet_S2C_EpiphanyMaterialExchange s_epiphanyMaterialExchange;  // unused

bool generalCmpExt(const Protocol::GeneralUsedInfo& a, const Protocol::GeneralUsedInfo& b);
bool generalEvaluateCmp(const Protocol::GeneralEvaluateInfo& a, const Protocol::GeneralEvaluateInfo& b);

}  // namespace GlobelValue
