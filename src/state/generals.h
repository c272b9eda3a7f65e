#pragma once
#include <map>

#include "net/messages/generals.h"

namespace GlobelValue {

// The player's fight force as the server has calculated it.
inline Protocol::Packet_S2C_RankPowerSelfInfo selfRankPowerInfo;
inline int32_t updateGeneralTag = 0;                      // unused
inline Protocol::Packet_S2C_AddGeneralRes s_addTrainRes;  // the general whose training has just begun
inline int32_t transferRes = 0;             // reply when a general's soldiers advance to a better type: 0 if accepted
inline bool isloadRecruitGenerals = false;  // true if the list of generals for hire is up to date
// The type of soldiers that a general has reinforced last.
inline Protocol::Packet_S2C_ReinforcedSoldier reinforcedSolider;
inline Protocol::Packet_S2C_GeneralSkillLevelUp s_generalSkillLevelUp;  // unused
// Links are bonds between generals that make them stronger. These are the conditions that each general fulfils, by
// general id.
inline std::map<uint32_t, Protocol::Packet_S2C_SwornConditionInfo> s_sAllGeneralLinkData;
// Reply about one general: the conditions that he fulfils for his links to other generals.
inline Protocol::Packet_S2C_SwornConditionInfo s_swornConditionInfo;

}  // namespace GlobelValue
