#pragma once
#include "net/messages/character.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_UpdateBenefit benefit;  // never read
// The income finder sells extra harvests and the like. In `seen`, bit 0 is set if it is on, and bit n if the player has
// bought its offer n today.
inline Protocol::Packet_S2C_IncomeFind s_incomeFind;
inline int32_t prePrestige = 0;  // the player's prestige before the last change of his resources
// People who walk through the player's city, and how he has answered them.
inline std::vector<Protocol::PatrolNpcInfo> patrolNpcInfos;
inline int32_t s_curFindInfoId = 0;  // the offer of the income finder that the player has bought last
// True if the player is an instructor. The limits for writing in the chat don't apply to him.
inline bool s_isInstructor = false;
// Reply when the player buys a military order: 0 in `result` if accepted.
inline Protocol::Packet_S2C_BuyMilityOrderRes buyOrderRes;
inline int32_t s_lastVipLvl = 0;  // the player's VIP level before it rose last

}  // namespace GlobelValue
