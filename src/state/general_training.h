#pragma once
#include <map>

#include "config/CCXMLData.h"
#include "net/messages/general_training.h"

namespace GlobelValue {

// Reply when the player gives a general a gift: the level that the general has reached through gifts.
inline Protocol::Packet_S2C_RewardGeneral g_RewardGeneral;
// The player can order a series of battles. This is the result of the latest one.
inline Protocol::Packet_S2C_Battle_Droped_State battleDropedState;
// The types of soldiers that each general has reinforced, by general id.
inline std::map<int32_t, std::vector<int32_t>> generalReinforcedSoliderInfo;
inline std::vector<int32_t> reinforcedSoliderInfo;  // unused
// Id of the general for whom the player wants other types of soldiers. 0 for none.
inline int32_t rebuildGeneralId = 0;
// False while the panel for reinforcing a general's soldiers is open. Other buttons for the general then ignore taps.
inline bool g_reinforcedMenu = true;
// The player's skill cards, which improve the skills of generals.
inline Protocol::Packet_S2C_SkillCardInfo s_skillCardInfo;

}  // namespace GlobelValue

namespace CCDataTools {
// The settings for a general's training: the intensity and the time. For players with a high VIP level, some of them
// are free.
CCXMLData getTrainTypeInfo(int intensity);
CCXMLData getTrainTimeTypeInfo(int timeType);
}  // namespace CCDataTools
