#pragma once
#include <map>

#include "net/messages/general_training.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_RewardGeneral g_RewardGeneral;
inline Protocol::Packet_S2C_Battle_Droped_State battleDropedState;
inline std::map<int32_t, std::vector<int32_t>> generalReinforcedSoliderInfo;
inline std::vector<int32_t> reinforcedSoliderInfo;
inline int32_t rebuildGeneralId = 0;
inline bool g_reinforcedMenu = true;
inline Protocol::Packet_S2C_SkillCardInfo s_skillCardInfo;

}  // namespace GlobelValue
