#pragma once
#include "net/messages/decompose.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_RebuildGeneral s_rebuildGeneral;  // unused
// Gold that the player has bought and spent during the event `Rebuild`.
inline Protocol::Packet_S2C_RebuildGeneralInfo s_rebuildGeneralInfo;
// Reply about one general: the types of soldiers that he has reinforced.
inline Protocol::Packet_S2C_ReinforcedSoldierInfo allReinforcedSoliderInfo;
// Reply about one general: the level and experience that he has reached through the player's gifts.
inline Protocol::Packet_S2C_LoadRewardGeneralInfo g_RewardGeneralInfo;
inline Protocol::Packet_S2C_RebuildGeneralByItem s_rebuildGeneralByItem;  // unused

}  // namespace GlobelValue
