#pragma once
#include <map>

#include "net/messages/events.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_CrossServerPlunderWarState s_crossServerPlunderWarState;
extern Protocol::Packet_S2C_ActivityInsPass activity_cam_info;
extern Protocol::Packet_S2C_MutiNpcAttackInfo m_mutiNpcAttackInfo;
extern Protocol::Packet_S2C_OnlineRewardStatus onlineRewardStatus;
extern Protocol::Packet_S2C_BackActivityEventInfo s_backActivityEventInfo;
extern Protocol::Packet_S2C_ActivityRotaryDrawThirdLoad g_activityRotaryDrawThirdLoad;
extern Protocol::Packet_S2C_ActivityRotaryDrawLoad spinRotaryDrawLoad;
extern Protocol::Packet_S2C_VitalityInfo vitalityInfo;
inline std::map<int32_t, Protocol::VitalityItem*> vitalityOnDo;  // into vitalityInfo
extern Protocol::Packet_S2C_LoadNewTask targetTask;
extern Protocol::Packet_S2C_CompetitionStatus s_competitionStatus[2];  // of the own server, then across servers
inline int32_t s_competitionFixServerTimeDelta = 0;
extern Protocol::Packet_S2C_PlunderWarStart pluderwarStart;
inline int32_t multiBattleIndex = 0;
extern std::vector<Protocol::Packet_S2C_MutiBattleMsg> mutiBattleMsgs;  // pending group-battle notices
extern std::vector<Protocol::Packet_S2C_PlunderWarStart> plunderWars;
extern Protocol::Packet_S2C_CompetitionServerTime s_competitionServerTime;
extern Protocol::Packet_S2C_DrawOnlineReward s_drawOnlineReward;

}  // namespace GlobelValue
