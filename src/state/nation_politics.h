#pragma once
#include "net/messages/events.h"
#include "net/messages/nation.h"
#include "net/messages/world.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_LoadMilitaryBegin loadMilitaryInfo;  // never read
// Reply when the player gives silver to improve his country's public order, canals, mint or rites: 0 if accepted.
inline uint8_t politicsDevoteRet = 0;
inline int32_t resourceVal = 0;  // never read
// The plunder war between two countries that the player looks at: the points of both sides, and the loot.
inline Protocol::Packet_S2C_OpenWarWindow plunderOpenWarWindow;
// Reply when the player signs up his legion for a battle over a city: 0 if accepted, 2 if the legion's level is too
// low, 4 if it had already signed up.
inline Protocol::Packet_S2C_BattleApplyRes battleApplyRes;
// Reply when the player pays silver to double the yield of his farmland or silver mine: 0 if accepted, 1 if refused.
inline Protocol::Packet_S2C_DoubleResProduct doubleResProduct;
// The member who was dismissed last from the army of the player's country. If it was the player himself, `rejoin` is
// the time until he can join again.
inline Protocol::Packet_S2C_FireSuperMember fireSuperMember;
// The treasury of the player's country: how full it is, and what each player gets when it is given out.
inline Protocol::Packet_S2C_LoadTreasury loadTreasury;
// Reply when the player sends a patrol that protects his farmland or silver mine from plunderers: 0 if accepted.
inline Protocol::Packet_S2C_PatrolRes patrolRes;
// The player can be the vassal of another player, his lord. This is the lord, with the rewards that the player gets
// from him.
inline Protocol::Packet_S2C_MajestyInfo s_majestyInfo;
// Reply when the player claims a reward from his lord, the player whose vassal he is.
inline Protocol::Packet_S2C_MajestyRewardDraw s_majestyRewardDraw;
// Reply when the player leaves the army of his country: 0 in `result` if accepted, and the time until he can rejoin.
inline Protocol::Packet_S2C_LeaveSuperMember leaveSuperMenber;
// The reason why the server has refused the plunder war that the player has declared as an officer, and the time until
// he can declare one.
inline Protocol::Packet_S2C_PlunderWarStartRet pluderWarStartRet;
// The plunder war between two countries that the player has joined last.
inline Protocol::Packet_S2C_PlunderWarStart plunderCurrent;
// The player's vassals, who are other players, and the silver that he can collect from them.
inline Protocol::Packet_S2C_LoadFollowerInfoById s_followerInfo;
// Silver that the player has just collected from his vassals.
inline Protocol::Packet_S2C_SubCityRewardDraw s_subcityRwardDraw;
// The selected member of the army of the player's country: his index in `superMemberVec`. Never read.
inline int32_t fireSuperMenberTag = 0;
// Reply when the player claims the salary for his office in his country: 0 if accepted.
inline uint8_t getSalaryRet = 0;
inline uint8_t giveUpFollowerRet = 0;   // reply when the player releases one of his vassals: 0 if accepted
inline bool isDrawSalary = false;       // true if the player has claimed the salary for his office in his country today
inline uint8_t joinSuperMenberRet = 0;  // reply when the player joins the army of his country: 0 if accepted
// Reply when the player, as an officer, gives his country's treasury to all its players: 0 if accepted.
inline uint8_t largerssRet = 0;
// There are three countries, so the player's country has two possible enemies. This is the first of them.
inline uint8_t militaryCountry = 0;
// There are three countries, so the player's country has two possible enemies. This is the second of them.
inline uint8_t militaryCountry1 = 0;
// If this isn't 0, a plunder war against `militaryCountry1`, one of the two enemy countries, brings only half the loot.
inline uint8_t militaryCountry1Status = 0;
// If this isn't 0, a plunder war against `militaryCountry`, one of the two enemy countries, brings only half the loot.
inline uint8_t militaryCountryStatus = 0;
inline int32_t multiBattleId = 0;  // never read
// Reply when the player uses the power of his office to help his whole country: 0 if accepted.
inline uint8_t officerIssueRet = 0;
inline std::vector<Protocol::OfficerInfo> officerVec;  // players who hold an office in the player's country
// How far the country's mint is developed, in points. Players raise it by giving silver.
inline int64_t politicsCast = 0;
// Players can give silver to four affairs of their country. This is the one for which the silver counts twice now: 0
// public order, 1 canals, 2 mint, 3 rites.
inline uint8_t politicsDoubleId = 0;
// How far the country's rites are developed, in points. Players raise them by giving silver.
inline int64_t politicsFete = 0;
// Feats, the points for serving one's country, that the player has earned with his last gift of silver to it.
inline int32_t politicsGainFeat = 0;
// How full the country's treasury is after the player has paid into it; 1000 if it is full.
inline int32_t politicsResourceVal = 0;
// How good the public order in the country is, in points. Players raise it by giving silver.
inline int64_t politicsSecurity = 0;
inline int32_t politicsSelfFeat = 0;  // feats, the points for serving one's country, that the player has earned so far
// How far the country's canals are developed, in points. Players raise them by giving silver.
inline int64_t politicsWater = 0;
// The farmland or silver mine that the player has touched: the index of its place on the open page of the map.
inline int32_t resIndex = 0;
inline int32_t selfFeatRank = 0;  // the player's rank in his country by feats, the points for serving it
// Players who have joined the army of the player's country, sorted by post.
inline std::vector<Protocol::SuperMember> superMemberVec;
inline int32_t worldIndex = 0;  // id of the city that the player has selected on the world map
// 1 in `isDrawn` if the player has claimed the salary for his rank today. His rank depends on his prestige.
inline Protocol::Packet_S2C_LoadOfficialPosition officialPosition;
// How the player pays when he invests in the city where he lives: 0 with silver, 1 with gold.
inline int32_t currWorldDevStrength = 0;
// What the player invests in to develop the city where he lives: 0 trade, 1 crafts, 2 the military.
inline int32_t currWorldDevType = 0;
// Reply when the player claims the salary for his rank, which depends on his prestige: 0 if accepted.
inline uint8_t drawSalaryRet = 0;
// True after the assistant, who does daily chores for the player, has learnt from the server which office the player
// holds. The assistant needs this to claim the salary for the office.
inline bool s_isSendPoliticsMessage = false;
// Reply when the player, as an officer, pays gold into his country's treasury: 0 if accepted.
inline uint8_t politicsRet = 0xFF;

inline bool supmerMenberComp(const Protocol::SuperMember& a, const Protocol::SuperMember& b) {
    return a.officer < b.officer;
}

}  // namespace GlobelValue
