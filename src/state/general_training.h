#pragma once
#include <map>

#include "net/messages/general_training.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_RewardGeneral g_RewardGeneral;  // reply to a gift for a general: his new reward level
// State of the series of battles that the player has ordered.
inline Protocol::Packet_S2C_Battle_Droped_State battleDropedState;
// Types of soldiers that each general has reinforced, by general id.
inline std::map<int32_t, std::vector<int32_t>> generalReinforcedSoliderInfo;
inline std::vector<int32_t> reinforcedSoliderInfo;  // unused
inline int32_t rebuildGeneralId = 0;                // the general whose soldiers the player exchanges; 0 for none
// False while the panel for reinforcing soldiers is open, which blocks other buttons.
inline bool g_reinforcedMenu = true;
inline Protocol::Packet_S2C_SkillCardInfo s_skillCardInfo;  // the player's skill cards

}  // namespace GlobelValue
