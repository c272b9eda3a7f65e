#pragma once
#include "net/messages/events.h"
#include "net/messages/nation.h"
#include "net/messages/world.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_LoadMilitaryBegin loadMilitaryInfo;  // unused
// Reply when the player contributes silver to the country's mint, canals and the like: 0 if accepted.
inline uint8_t politicsDevoteRet = 0;
inline int32_t resourceVal = 0;  // unused
// Points and loot of the plunder war that the player has selected.
inline Protocol::Packet_S2C_OpenWarWindow plunderOpenWarWindow;
// Reply when the player signs up his legion for a battle over a city.
inline Protocol::Packet_S2C_BattleApplyRes battleApplyRes;
// Reply when the player pays to double the yield of a field: 1 if refused.
inline Protocol::Packet_S2C_DoubleResProduct doubleResProduct;
// The member who was dismissed last from the country's army. If it was the player, `rejoin` is his waiting time.
inline Protocol::Packet_S2C_FireSuperMember fireSuperMember;
// The country's treasury, and whether its content can be given to the players.
inline Protocol::Packet_S2C_LoadTreasury loadTreasury;
inline Protocol::Packet_S2C_PatrolRes patrolRes;        // reply when the player has a field patrolled: 0 if accepted
inline Protocol::Packet_S2C_MajestyInfo s_majestyInfo;  // the lord whose vassal the player is
// Reply when the player claims a reward from his lord.
inline Protocol::Packet_S2C_MajestyRewardDraw s_majestyRewardDraw;
inline Protocol::Packet_S2C_LeaveSuperMember leaveSuperMenber;     // reply when the player leaves the country's army
inline Protocol::Packet_S2C_PlunderWarStartRet pluderWarStartRet;  // reply when an officer declares a plunder war
inline Protocol::Packet_S2C_PlunderWarStart plunderCurrent;        // the plunder war that the player takes part in
inline Protocol::Packet_S2C_LoadFollowerInfoById s_followerInfo;   // the player's vassals
// Silver that the player has just collected from his vassals.
inline Protocol::Packet_S2C_SubCityRewardDraw s_subcityRwardDraw;
inline int32_t fireSuperMenberTag = 0;  // the member who is selected in the list `superMemberVec`, by index
inline uint8_t getSalaryRet = 0;        // reply when the player claims the salary of his office: 0 if accepted
inline uint8_t giveUpFollowerRet = 0;   // reply when the player releases a vassal: 0 if accepted
inline bool isDrawSalary = false;       // true if the player has claimed the salary of his office today
inline uint8_t joinSuperMenberRet = 0;  // reply when the player joins the country's army: 0 if accepted
inline uint8_t largerssRet = 0;         // reply when an officer gives the treasury to the players: 0 if accepted
inline uint8_t militaryCountry = 0;     // the first of the two countries that the player's country can attack
inline uint8_t militaryCountry1 = 0;    // the second of the two countries that the player's country can attack
// Not 0 if a war against `militaryCountry1`, the second country that can be attacked, yields only half the loot.
inline uint8_t militaryCountry1Status = 0;
// Not 0 if a war against `militaryCountry`, the first country that can be attacked, yields only half the loot.
inline uint8_t militaryCountryStatus = 0;
inline int32_t multiBattleId = 0;                      // unused
inline uint8_t officerIssueRet = 0;                    // reply when an officer issues an order: 0 if accepted
inline std::vector<Protocol::OfficerInfo> officerVec;  // players who hold an office in the country
inline int64_t politicsCast = 0;  // value of the country's mint, to which players contribute silver
// The field of politics for which contributions count twice: 0 public order, 1 canals, 2 mint, 3 rites.
inline uint8_t politicsDoubleId = 0;
inline int64_t politicsFete = 0;         // value of the country's rites, to which players contribute silver
inline int32_t politicsGainFeat = 0;     // feats that the player has earned with his last contribution to the country
inline int32_t politicsResourceVal = 0;  // value of the treasury after the player has paid into it
inline int64_t politicsSecurity = 0;     // value of the country's public order, to which players contribute silver
inline int32_t politicsSelfFeat = 0;     // feats that the player has earned for his country
inline int64_t politicsWater = 0;        // value of the country's canals, to which players contribute silver
inline int32_t resIndex = 0;             // the field that the player has touched on the map, by its position
inline int32_t selfFeatRank = 0;         // the player's rank by feats
inline std::vector<Protocol::SuperMember> superMemberVec;  // players who have joined the country's army, sorted by post
inline int32_t worldIndex = 0;                             // the city that the player has touched on the world map
// 1 in `isDrawn` if the player has claimed the salary of his rank today.
inline Protocol::Packet_S2C_LoadOfficialPosition officialPosition;
inline int32_t currWorldDevStrength = 0;  // the player's payment for the development of a city: 0 silver, 1 gold
// The part of a city that the player develops: 0 business, 1 production, 2 military.
inline int32_t currWorldDevType = 0;
inline uint8_t drawSalaryRet = 0;  // reply when the player claims the salary of his rank: 0 if accepted
// True after the assistant has requested the player's post, which decides about his salary.
inline bool s_isSendPoliticsMessage = false;
inline uint8_t politicsRet = 0xFF;  // reply when the player pays into the country's treasury: 0 if accepted

bool supmerMenberComp(const Protocol::SuperMember& a, const Protocol::SuperMember& b);

}  // namespace GlobelValue
