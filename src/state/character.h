#pragma once
#include "net/messages/character.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_UpdateBenefit benefit;  // unused
// The income finder sells extra harvests and the like. Bit 0 is set if it is on. Bit n is set if the player has
// bought its offer n today.
inline Protocol::Packet_S2C_IncomeFind s_incomeFind;
inline int32_t prePrestige = 0;  // the player's prestige before his resources changed last
// Persons who walk through the player's city, and his answers to them.
inline std::vector<Protocol::PatrolNpcInfo> patrolNpcInfos;
inline int32_t s_curFindInfoId = 0;  // the offer of the income finder that the player has bought last
inline bool s_isInstructor = false;  // true if the player is an instructor: the limits of the chat don't apply to him
inline Protocol::Packet_S2C_BuyMilityOrderRes buyOrderRes;  // reply to the purchase of a military order: 0 if accepted
inline int32_t s_lastVipLvl = 0;  // the VIP level from which the player has risen to his current one

}  // namespace GlobelValue
