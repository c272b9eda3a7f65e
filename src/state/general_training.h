#pragma once
#include <map>

#include "net/messages/general_training.h"

namespace GlobelValue {

// Reply to a gift for a general: the level that he has reached through gifts.
inline Protocol::Packet_S2C_RewardGeneral g_RewardGeneral;
// Result of the last battle in a series that the player has ordered.
inline Protocol::Packet_S2C_Battle_Droped_State battleDropedState;
// Types of soldiers that each general has reinforced, by general id.
inline std::map<int32_t, std::vector<int32_t>> generalReinforcedSoliderInfo;
inline std::vector<int32_t> reinforcedSoliderInfo;  // unused
inline int32_t rebuildGeneralId = 0;  // the general for whom the player wants other types of soldiers; 0 for none
// True if the buttons for a general react. While the panel for reinforcing soldiers is open, it is false.
inline bool g_reinforcedMenu = true;
inline Protocol::Packet_S2C_SkillCardInfo s_skillCardInfo;  // the player's skill cards

}  // namespace GlobelValue
