#pragma once
#include "net/messages/decompose.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_RebuildGeneral s_rebuildGeneral;  // never read
// Event `Rebuild`: how much gold the player has bought and spent since the event began.
inline Protocol::Packet_S2C_RebuildGeneralInfo s_rebuildGeneralInfo;
// The types of soldiers that one general has reinforced: the general whose data the game has requested last.
inline Protocol::Packet_S2C_ReinforcedSoldierInfo allReinforcedSoliderInfo;
// The player's gifts raise the level of a general. This is the level of the general whose data the game has requested
// last.
inline Protocol::Packet_S2C_LoadRewardGeneralInfo g_RewardGeneralInfo;
inline Protocol::Packet_S2C_RebuildGeneralByItem s_rebuildGeneralByItem;  // never read

}  // namespace GlobelValue
