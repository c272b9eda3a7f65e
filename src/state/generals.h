#pragma once
#include <map>

#include "net/messages/generals.h"

namespace GlobelValue {

// The player's fight force as the server has calculated it.
inline Protocol::Packet_S2C_RankPowerSelfInfo selfRankPowerInfo;
inline int32_t updateGeneralTag = 0;                      // never read
inline Protocol::Packet_S2C_AddGeneralRes s_addTrainRes;  // the general whose training has begun last
inline int32_t transferRes = 0;  // reply when a general's soldiers advance to a better type: 0 if accepted
// True if the stored list of generals that the player can hire is up to date.
inline bool isloadRecruitGenerals = false;
// The general who has reinforced a type of soldiers last, and the type.
inline Protocol::Packet_S2C_ReinforcedSoldier reinforcedSolider;
inline Protocol::Packet_S2C_GeneralSkillLevelUp s_generalSkillLevelUp;  // never read
// A link is a bond between certain generals that makes them stronger, if they fulfil its conditions. These are the
// conditions that each general fulfils, by general id.
inline std::map<uint32_t, Protocol::Packet_S2C_SwornConditionInfo> s_sAllGeneralLinkData;
// A link is a bond between certain generals that makes them stronger, if they fulfil its conditions. These are the
// conditions that one general fulfils: the one whose data the game has requested last.
inline Protocol::Packet_S2C_SwornConditionInfo s_swornConditionInfo;

}  // namespace GlobelValue

namespace CCDataTools {
double getGeneralEquipAddition(int effectType);         // sum over the drums, horns and banners that the player wears
int judegeIsHaveGeneral(const std::string& generalId);  // returns the id, or -1 if the player doesn't have this general
const Protocol::Formation_Info* getFormationInUse();    // null if there is none
bool isGeneralIdOnFormation(uint32_t generalId);        // true if the general is in the formation that the player uses
int getEquipmenNumByGeneralId(int generalId);
const Protocol::SwornCondition* getSwornCondition(int rowId);  // null if the server's latest reply lacks this row
}  // namespace CCDataTools
