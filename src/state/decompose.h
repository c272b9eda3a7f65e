#pragma once
#include "net/messages/decompose.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_RebuildGeneral s_rebuildGeneral;
inline Protocol::Packet_S2C_RebuildGeneralInfo s_rebuildGeneralInfo;
inline Protocol::Packet_S2C_ReinforcedSoldierInfo allReinforcedSoliderInfo;
inline Protocol::Packet_S2C_LoadRewardGeneralInfo g_RewardGeneralInfo;
inline Protocol::Packet_S2C_RebuildGeneralByItem s_rebuildGeneralByItem;

}  // namespace GlobelValue
