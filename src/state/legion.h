#pragma once
#include <map>

#include "net/messages/legion.h"

namespace GlobelValue {

inline int32_t giveUpFollowerId = 0;  // unused
// Reply when the player leaves his legion, or news that he was expelled.
inline Protocol::Packet_S2C_ExitCrops exitCrops;
// Conditions under which the legion accepts applicants automatically.
inline Protocol::Packet_S2C_CropsAutoJionSetting g_cropsAutoJionSetting;
// Ids of the players who want to join the legion.
inline Protocol::Packet_S2C_LoadAllCropsApplyMemberId loadAllCropsApplyMemberId;
// Details of applicants, for one page of the list.
inline Protocol::Packet_S2C_LoadCropsApplyMemberInfoPerPage loadCropsApplyMemberInfoPerPage;
// The player's post in his legion, and the legion's level.
inline Protocol::Packet_S2C_LoadCropsPersonInfo loadCropsPersonInfo;
// Countdown to the end of the player's legion, if he has disbanded it.
inline Protocol::Packet_S2C_UpdateDisbandInfo updateDisbandInfo;
inline Protocol::Packet_S2C_LoadAllCropsMemberId cropsMemberIds;  // ids of the legion's members
// Members of the legion who have signed up for the chosen group battle.
inline Protocol::Packet_S2C_LoadMemberInfoFromMutilBattle g_loadMemberInfoFromMuilBattle;
inline std::map<uint32_t, Protocol::CropsIdName> cropsIdNamesMap;  // names of all legions, by id
// The legions in the order of the list; points into `cropsIdNamesMap`.
inline std::vector<Protocol::CropsIdName*> cropsIdNamesVector;
inline std::map<uint32_t, Protocol::CropsInfo> cropsInfos;  // details of legions, by id
// Details of the legion's members, by member id.
inline std::map<uint32_t, Protocol::CropsMemberInfo> cropsMemberInfoMap;
inline Protocol::CropsMemberInfo g_cropsMemberInfo;  // the member that is selected in the list for a group battle
inline bool isCreateCrops = false;                   // true if the last legion that was founded is the player's own
inline bool isLoadCrops = false;                     // true after the names of all legions have arrived
inline bool isLoadCropsMemberIds = false;            // true after the ids of the legion's members have arrived
inline Protocol::Packet_S2C_LoadCropsTechnology cropsTech;  // technologies of the player's legion
// Silver and gold that the player has donated to his legion today.
inline Protocol::Packet_S2C_PerDayContribute perDatContribute;
inline int32_t cropsMemberPage = 1;  // the page of the list of members that is on the screen, from 1
inline int32_t cropsWorldPage = 1;   // the page of the list of legions that is on the screen, from 1
// A member who has just signed up for a group battle.
inline Protocol::Packet_S2C_AddMemberMutilBattle g_addMemberMutilBattle;
// A member who has just withdrawn from a group battle.
inline Protocol::Packet_S2C_DelMemberMutiBattle g_delMemberMutiBattle;
inline std::string g_getCropsName;  // unused
// The level and the post that members need for group battles.
inline Protocol::Packet_S2C_GetMutiBattleLimit g_getMutiBattleLimit;
// Reply when the player signs up for a group battle, or withdraws.
inline Protocol::Packet_S2C_HandleJoinOrQuitRes g_handleJoinOrQuitRes;
inline uint32_t g_hasApplyedMutiBattle = 0;  // unused

}  // namespace GlobelValue
