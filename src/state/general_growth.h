#pragma once
#include "net/messages/general_growth.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_AllocMasterSkill s_allocMasterSkill;
inline Protocol::Packet_S2C_RankPowerProgress rankPowerProress;
inline Protocol::Packet_S2C_MasterSelectTaolueSkill s_allocTaolvSkill;
inline bool s_isSelectBosmReset = false;
inline bool s_isSelectChildIdReset = false;
inline int32_t upForceFlag = 0;
inline Protocol::Packet_S2C_LoadMasterOtherSkill s_loadMasterOtherSkill;
inline Protocol::Packet_S2C_ResetSkill s_resetSkill;
inline Protocol::Packet_S2C_LoadMasterExp s_loadMasterExp;
inline Protocol::Packet_S2C_LoadMasterInfo s_loadMasterInfo;
inline bool s_isFirstGetInfo = true;
inline bool s_isNeedShowTip = false;
inline bool s_isNeedUpdateExp = false;

}  // namespace GlobelValue
