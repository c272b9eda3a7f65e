#pragma once
#include "net/messages/decompose.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_RebuildGeneral s_rebuildGeneral;  // unused
// The event `Rebuild`: gold that the player has bought and spent in it.
inline Protocol::Packet_S2C_RebuildGeneralInfo s_rebuildGeneralInfo;
// The types of soldiers that one general has reinforced.
inline Protocol::Packet_S2C_ReinforcedSoldierInfo allReinforcedSoliderInfo;
// Reply about one general: the level and experience that he has gained from the player's rewards.
inline Protocol::Packet_S2C_LoadRewardGeneralInfo g_RewardGeneralInfo;
inline Protocol::Packet_S2C_RebuildGeneralByItem s_rebuildGeneralByItem;  // unused

}  // namespace GlobelValue
