#pragma once
#include <map>

#include "net/messages/character.h"
#include "net/messages/legion.h"
#include "state/GlobelValue.h"

namespace GlobelValue {

inline int32_t giveUpFollowerId = 0;  // unused
// News that the player isn't a member of his legion any more: `kind` is 0 if he has left it, 1 if he was expelled.
inline Protocol::Packet_S2C_ExitCrops exitCrops;
// The player's legion can accept new members automatically. This is the level and the contribution that they need.
inline Protocol::Packet_S2C_CropsAutoJionSetting g_cropsAutoJionSetting;
// Ids of the players who have applied to join the player's legion.
inline Protocol::Packet_S2C_LoadAllCropsApplyMemberId loadAllCropsApplyMemberId;
// Details of players who have applied to join the player's legion, for one page of the list.
inline Protocol::Packet_S2C_LoadCropsApplyMemberInfoPerPage loadCropsApplyMemberInfoPerPage;
// The player's post in his legion, and the legion's level.
inline Protocol::Packet_S2C_LoadCropsPersonInfo loadCropsPersonInfo;
// Time until the player's legion is dissolved, if its leader has ordered this.
inline Protocol::Packet_S2C_UpdateDisbandInfo updateDisbandInfo;
inline Protocol::Packet_S2C_LoadAllCropsMemberId cropsMemberIds;  // ids of the members of the player's legion
// Members of the player's legion who have signed up for the battle over a city that he has selected.
inline Protocol::Packet_S2C_LoadMemberInfoFromMutilBattle g_loadMemberInfoFromMuilBattle;
inline std::map<uint32_t, Protocol::CropsIdName> cropsIdNamesMap;  // names of all legions, by id
// All legions in the order of the list on the screen. The pointers lead into `cropsIdNamesMap`.
inline std::vector<Protocol::CropsIdName*> cropsIdNamesVector;
// Leader, level and other details of the legions that the game has loaded so far, by legion id.
inline std::map<uint32_t, Protocol::CropsInfo> cropsInfos;
// Details of the members of the player's legion, by member id.
inline std::map<uint32_t, Protocol::CropsMemberInfo> cropsMemberInfoMap;
// Details of the legion member who is selected in the list of those who have signed up for a battle over a city.
inline Protocol::CropsMemberInfo g_cropsMemberInfo;
// True if the player himself has founded the newest legion, false if somebody else has.
inline bool isCreateCrops = false;
inline bool isLoadCrops = false;           // true after the names of all legions have arrived
inline bool isLoadCropsMemberIds = false;  // true after the ids of the members of the player's legion have arrived
inline Protocol::Packet_S2C_LoadCropsTechnology cropsTech;  // technologies of the player's legion
// Silver and gold that the player has donated to his legion today.
inline Protocol::Packet_S2C_PerDayContribute perDatContribute;
inline int32_t cropsMemberPage = 1;  // the page of the list of legion members that is on the screen, from 1
inline int32_t cropsWorldPage = 1;   // the page of the list of legions that is on the screen, from 1
// The member of the player's legion who has last signed up for a battle over a city.
inline Protocol::Packet_S2C_AddMemberMutilBattle g_addMemberMutilBattle;
// The member of the player's legion whose sign-up for a battle over a city was cancelled last, by himself or by an
// officer.
inline Protocol::Packet_S2C_DelMemberMutiBattle g_delMemberMutiBattle;
inline std::string g_getCropsName;  // never read
// The level and the post that members of the player's legion need to sign up for a battle over a city.
inline Protocol::Packet_S2C_GetMutiBattleLimit g_getMutiBattleLimit;
// Reply when the player signs up for his legion's battle over a city, or withdraws: 0 in `result` if accepted.
inline Protocol::Packet_S2C_HandleJoinOrQuitRes g_handleJoinOrQuitRes;
inline uint32_t g_hasApplyedMutiBattle = 0;  // never read

}  // namespace GlobelValue

// True if the player himself is a member of a legion, or its leader.
inline bool isInLegion() { return G::charInfo.legionState == Protocol::Packet_S2C_LoadCropsPersonInfo::Member; }
inline bool leadsLegion() { return isInLegion() && G::loadCropsPersonInfo.post == 0; }
