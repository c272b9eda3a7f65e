#pragma once
#include <map>

#include "net/messages/generals.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_RankPowerSelfInfo selfRankPowerInfo;
inline int32_t updateGeneralTag = 0;
inline Protocol::Packet_S2C_AddGeneralRes s_addTrainRes;
inline int32_t transferRes = 0;
inline bool isloadRecruitGenerals = false;  // false if `recruitGeneralList` must be loaded
inline Protocol::Packet_S2C_ReinforcedSoldier reinforcedSolider;
inline Protocol::Packet_S2C_GeneralSkillLevelUp s_generalSkillLevelUp;
inline std::map<uint32_t, Protocol::Packet_S2C_SwornConditionInfo> s_sAllGeneralLinkData;
inline Protocol::Packet_S2C_SwornConditionInfo s_swornConditionInfo;

}  // namespace GlobelValue
