#pragma once
#include "net/messages/decompose.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_RebuildGeneral s_rebuildGeneral;
extern Protocol::Packet_S2C_RebuildGeneralInfo s_rebuildGeneralInfo;
extern Protocol::Packet_S2C_ReinforcedSoldierInfo allReinforcedSoliderInfo;
extern Protocol::Packet_S2C_LoadRewardGeneralInfo g_RewardGeneralInfo;
extern Protocol::Packet_S2C_RebuildGeneralByItem s_rebuildGeneralByItem;

}  // namespace GlobelValue
