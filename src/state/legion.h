#pragma once
#include <map>

#include "net/messages/legion.h"

namespace GlobelValue {

inline int32_t giveUpFollowerId = 0;
inline Protocol::Packet_S2C_ExitCrops exitCrops;
inline Protocol::Packet_S2C_CropsAutoJionSetting g_cropsAutoJionSetting;
inline Protocol::Packet_S2C_LoadAllCropsApplyMemberId loadAllCropsApplyMemberId;
inline Protocol::Packet_S2C_LoadCropsApplyMemberInfoPerPage loadCropsApplyMemberInfoPerPage;
inline Protocol::Packet_S2C_LoadCropsPersonInfo loadCropsPersonInfo;
inline Protocol::Packet_S2C_UpdateDisbandInfo updateDisbandInfo;
inline Protocol::Packet_S2C_LoadAllCropsMemberId cropsMemberIds;
inline Protocol::Packet_S2C_LoadMemberInfoFromMutilBattle g_loadMemberInfoFromMuilBattle;
inline std::map<uint32_t, Protocol::CropsIdName> cropsIdNamesMap;
inline std::vector<Protocol::CropsIdName*> cropsIdNamesVector;  // points into cropsIdNamesMap
inline std::map<uint32_t, Protocol::CropsInfo> cropsInfos;
inline std::map<uint32_t, Protocol::CropsMemberInfo> cropsMemberInfoMap;
inline Protocol::CropsMemberInfo g_cropsMemberInfo;
inline bool isCreateCrops = false;
inline bool isLoadCrops = false;
inline bool isLoadCropsMemberIds = false;
inline Protocol::Packet_S2C_LoadCropsTechnology cropsTech;
inline Protocol::Packet_S2C_PerDayContribute perDatContribute;
inline int32_t cropsMemberPage = 1;
inline int32_t cropsWorldPage = 1;
inline Protocol::Packet_S2C_AddMemberMutilBattle g_addMemberMutilBattle;
inline Protocol::Packet_S2C_DelMemberMutiBattle g_delMemberMutiBattle;
inline std::string g_getCropsName;
inline Protocol::Packet_S2C_GetMutiBattleLimit g_getMutiBattleLimit;
inline Protocol::Packet_S2C_HandleJoinOrQuitRes g_handleJoinOrQuitRes;
inline uint32_t g_hasApplyedMutiBattle = 0;

}  // namespace GlobelValue
