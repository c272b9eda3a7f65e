#pragma once
#include <map>

#include "net/messages/events.h"

namespace GlobelValue {

// 1 in `isOpen` while the plunder war between servers takes place.
inline Protocol::Packet_S2C_CrossServerPlunderWarState s_crossServerPlunderWarState;
// The campaign that belongs to an event, and the stages that the player has passed in it.
inline Protocol::Packet_S2C_ActivityInsPass activity_cam_info;
// Number of gifts that the player has earned with team battles, and of those that he has claimed.
inline Protocol::Packet_S2C_MutiNpcAttackInfo m_mutiNpcAttackInfo;
// The event `OnlineRewards`: time until the next reward.
inline Protocol::Packet_S2C_OnlineRewardStatus onlineRewardStatus;
// Tasks for players who return after a long time.
inline Protocol::Packet_S2C_BackActivityEventInfo s_backActivityEventInfo;
// Draws and points that the player has in a seven-day draw or special battle.
inline Protocol::Packet_S2C_ActivityRotaryDrawThirdLoad g_activityRotaryDrawThirdLoad;
// Draws that the player has left in the event `LuckyBox` or `LuckyWheel`.
inline Protocol::Packet_S2C_ActivityRotaryDrawLoad spinRotaryDrawLoad;
// The player's daily activities, his score for them, and his check-ins.
inline Protocol::Packet_S2C_VitalityInfo vitalityInfo;
// Progress of each daily activity, by id; points into `vitalityInfo`.
inline std::map<int32_t, Protocol::VitalityItem*> vitalityOnDo;
inline Protocol::Packet_S2C_LoadNewTask targetTask;  // goals for new players
// Status of the two cup tournaments. The first is the one on the player's own server, the second the one across
// servers.
inline Protocol::Packet_S2C_CompetitionStatus s_competitionStatus[2];
inline int32_t s_competitionFixServerTimeDelta = 0;  // server time minus local time in seconds, for the tournament
// The last war in which the player's own country plunders another one: the other country, and the war's times.
inline Protocol::Packet_S2C_PlunderWarStart pluderwarStart;
inline int32_t multiBattleIndex = 0;  // unused
// The announced group battles, with one entry for each city.
inline std::vector<Protocol::Packet_S2C_MutiBattleMsg> mutiBattleMsgs;
// Plunder wars, in which one country attacks another; one entry for each attacker.
inline std::vector<Protocol::Packet_S2C_PlunderWarStart> plunderWars;
// Server time in seconds, as last sent for the tournament; 0 until the first such message arrives.
inline Protocol::Packet_S2C_CompetitionServerTime s_competitionServerTime;
inline Protocol::Packet_S2C_DrawOnlineReward s_drawOnlineReward;  // unused

}  // namespace GlobelValue
