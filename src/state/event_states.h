#pragma once
#include <map>

#include "net/messages/events.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_CrossServerPlunderWarState s_crossServerPlunderWarState;
inline Protocol::Packet_S2C_ActivityInsPass activity_cam_info;
inline Protocol::Packet_S2C_MutiNpcAttackInfo m_mutiNpcAttackInfo;
inline Protocol::Packet_S2C_OnlineRewardStatus onlineRewardStatus;
inline Protocol::Packet_S2C_BackActivityEventInfo s_backActivityEventInfo;
inline Protocol::Packet_S2C_ActivityRotaryDrawThirdLoad g_activityRotaryDrawThirdLoad;
inline Protocol::Packet_S2C_ActivityRotaryDrawLoad spinRotaryDrawLoad;
inline Protocol::Packet_S2C_VitalityInfo vitalityInfo;
inline std::map<int32_t, Protocol::VitalityItem*> vitalityOnDo;  // points into vitalityInfo
inline Protocol::Packet_S2C_LoadNewTask targetTask;
// The tournament's status: first on the player's own server, then across servers.
inline Protocol::Packet_S2C_CompetitionStatus s_competitionStatus[2];
inline int32_t s_competitionFixServerTimeDelta = 0;
inline Protocol::Packet_S2C_PlunderWarStart pluderwarStart;
inline int32_t multiBattleIndex = 0;
// The announced group battles, with one entry for each city.
inline std::vector<Protocol::Packet_S2C_MutiBattleMsg> mutiBattleMsgs;
inline std::vector<Protocol::Packet_S2C_PlunderWarStart> plunderWars;
inline Protocol::Packet_S2C_CompetitionServerTime s_competitionServerTime;
inline Protocol::Packet_S2C_DrawOnlineReward s_drawOnlineReward;

}  // namespace GlobelValue
