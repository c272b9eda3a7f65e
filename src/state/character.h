#pragma once
#include "net/messages/character.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_UpdateBenefit benefit;
inline Protocol::Packet_S2C_IncomeFind s_incomeFind;
inline int32_t prePrestige = 0;
inline std::vector<Protocol::PatrolNpcInfo> patrolNpcInfos;
inline int32_t s_curFindInfoId = 0;
inline bool s_isInstructor = false;
inline Protocol::Packet_S2C_BuyMilityOrderRes buyOrderRes;
inline int32_t s_lastVipLvl = 0;

}  // namespace GlobelValue
