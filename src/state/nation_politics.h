#pragma once
#include "net/messages/events.h"
#include "net/messages/nation.h"
#include "net/messages/world.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_LoadMilitaryBegin loadMilitaryInfo;
inline uint8_t politicsDevoteRet = 0;
inline int32_t resourceVal = 0;
inline Protocol::Packet_S2C_OpenWarWindow plunderOpenWarWindow;
inline Protocol::Packet_S2C_BattleApplyRes battleApplyRes;
inline Protocol::Packet_S2C_DoubleResProduct doubleResProduct;
inline Protocol::Packet_S2C_FireSuperMember fireSuperMember;
inline Protocol::Packet_S2C_LoadTreasury loadTreasury;
inline Protocol::Packet_S2C_PatrolRes patrolRes;
inline Protocol::Packet_S2C_MajestyInfo s_majestyInfo;
inline Protocol::Packet_S2C_MajestyRewardDraw s_majestyRewardDraw;
inline Protocol::Packet_S2C_LeaveSuperMember leaveSuperMenber;
inline Protocol::Packet_S2C_PlunderWarStartRet pluderWarStartRet;
inline Protocol::Packet_S2C_PlunderWarStart plunderCurrent;
inline Protocol::Packet_S2C_LoadFollowerInfoById s_followerInfo;
inline Protocol::Packet_S2C_SubCityRewardDraw s_subcityRwardDraw;
inline int32_t fireSuperMenberTag = 0;
inline uint8_t getSalaryRet = 0;
inline uint8_t giveUpFollowerRet = 0;
inline bool isDrawSalary = false;
inline uint8_t joinSuperMenberRet = 0;
inline uint8_t largerssRet = 0;
inline uint8_t militaryCountry = 0;
inline uint8_t militaryCountry1 = 0;
inline uint8_t militaryCountry1Status = 0;
inline uint8_t militaryCountryStatus = 0;
inline int32_t multiBattleId = 0;
inline uint8_t officerIssueRet = 0;
inline std::vector<Protocol::OfficerInfo> officerVec;
inline int64_t politicsCast = 0;
inline uint8_t politicsDoubleId = 0;
inline int64_t politicsFete = 0;
inline int32_t politicsGainFeat = 0;
inline int32_t politicsResourceVal = 0;
inline int64_t politicsSecurity = 0;
inline int32_t politicsSelfFeat = 0;
inline int64_t politicsWater = 0;
inline int32_t resIndex = 0;
inline int32_t selfFeatRank = 0;
inline std::vector<Protocol::SuperMember> superMemberVec;
inline int32_t worldIndex = 0;
inline Protocol::Packet_S2C_LoadOfficialPosition officialPosition;
inline int32_t currWorldDevStrength = 0;
inline int32_t currWorldDevType = 0;
inline uint8_t drawSalaryRet = 0;
inline bool s_isSendPoliticsMessage = false;
inline uint8_t politicsRet = 0xFF;

bool supmerMenberComp(const Protocol::SuperMember& a, const Protocol::SuperMember& b);

}  // namespace GlobelValue
