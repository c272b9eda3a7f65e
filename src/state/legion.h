#pragma once
#include <map>

#include "net/messages/legion.h"

namespace GlobelValue {

inline int32_t giveUpFollowerId = 0;
extern Protocol::Packet_S2C_ExitCrops exitCrops;
extern Protocol::Packet_S2C_CropsAutoJionSetting g_cropsAutoJionSetting;
extern Protocol::Packet_S2C_LoadAllCropsApplyMemberId loadAllCropsApplyMemberId;
extern Protocol::Packet_S2C_LoadCropsApplyMemberInfoPerPage loadCropsApplyMemberInfoPerPage;
extern Protocol::Packet_S2C_LoadCropsPersonInfo loadCropsPersonInfo;
extern Protocol::Packet_S2C_UpdateDisbandInfo updateDisbandInfo;
extern Protocol::Packet_S2C_LoadAllCropsMemberId cropsMemberIds;
extern Protocol::Packet_S2C_LoadMemberInfoFromMutilBattle g_loadMemberInfoFromMuilBattle;
extern std::map<uint32_t, Protocol::CropsIdName> cropsIdNamesMap;
inline std::vector<Protocol::CropsIdName*> cropsIdNamesVector;  // into cropsIdNamesMap
extern std::map<uint32_t, Protocol::CropsInfo> cropsInfos;
extern std::map<uint32_t, Protocol::CropsMemberInfo> cropsMemberInfoMap;
extern Protocol::CropsMemberInfo g_cropsMemberInfo;
inline bool isCreateCrops = false;
inline bool isLoadCrops = false;
inline bool isLoadCropsMemberIds = false;
extern Protocol::Packet_S2C_LoadCropsTechnology cropsTech;
extern Protocol::Packet_S2C_PerDayContribute perDatContribute;
inline int32_t cropsMemberPage = 1;
inline int32_t cropsWorldPage = 1;
extern Protocol::Packet_S2C_AddMemberMutilBattle g_addMemberMutilBattle;
extern Protocol::Packet_S2C_DelMemberMutiBattle g_delMemberMutiBattle;
inline std::string g_getCropsName;
extern Protocol::Packet_S2C_GetMutiBattleLimit g_getMutiBattleLimit;
extern Protocol::Packet_S2C_HandleJoinOrQuitRes g_handleJoinOrQuitRes;
inline uint32_t g_hasApplyedMutiBattle = 0;

}  // namespace GlobelValue
