#pragma once
#include <map>

#include "net/messages/events.h"

namespace GlobelValue {

// 1 in `isOpen` while the plunder war between servers takes place.
inline Protocol::Packet_S2C_CrossServerPlunderWarState s_crossServerPlunderWarState;
// Some events have a campaign of their own. This is the one that the player has entered last, and the stages that he
// has passed in it.
inline Protocol::Packet_S2C_ActivityInsPass activity_cam_info;
// The player earns gifts when he beats armies in a team. `allowed` is how many he has earned, `used` how many of them
// he has claimed.
inline Protocol::Packet_S2C_MutiNpcAttackInfo m_mutiNpcAttackInfo;
// Event `OnlineRewards`: how long the player must wait for his next reward.
inline Protocol::Packet_S2C_OnlineRewardStatus onlineRewardStatus;
// Tasks for a player who has returned after a long time, and his progress.
inline Protocol::Packet_S2C_BackActivityEventInfo s_backActivityEventInfo;
// The events `SevenDayWheel`, `NewSevenDayWheel` and `SpecialBattle` share this variable. It has the player's points,
// and how many draws or battles he has left, in the event whose data the game has requested last.
inline Protocol::Packet_S2C_ActivityRotaryDrawThirdLoad g_activityRotaryDrawThirdLoad;
// Lucky draws of the event `LuckyBox` or `LuckyWheel`, whichever is open: how many draws the player has left, and how
// much gold he has spent and recharged.
inline Protocol::Packet_S2C_ActivityRotaryDrawLoad spinRotaryDrawLoad;
// The player gets points for daily activities and rewards for check-ins. This is what he has done and claimed.
inline Protocol::Packet_S2C_VitalityInfo vitalityInfo;
// How often the player has done each daily activity today, by the activity's id. Points into `vitalityInfo`.
inline std::map<int32_t, Protocol::VitalityItem*> vitalityOnDo;
// Goals that new players should reach, and whether the player has reached them.
inline Protocol::Packet_S2C_LoadNewTask targetTask;
// When the tournaments take place, and whether the player has signed up. The first entry is for the tournament on his
// own server, the second for the one between servers.
inline Protocol::Packet_S2C_CompetitionStatus s_competitionStatus[2];
// Clock of the tournament's server: its time minus the local time, in seconds.
inline int32_t s_competitionFixServerTimeDelta = 0;
// In a plunder war, one country attacks another to rob it. This is the last war that the player's country has begun:
// its target, and its times.
inline Protocol::Packet_S2C_PlunderWarStart pluderwarStart;
inline int32_t multiBattleIndex = 0;  // only read by the handler that sets it to -1
// Battles between legions for a city, which the server has announced. There is one entry for each city.
inline std::vector<Protocol::Packet_S2C_MutiBattleMsg> mutiBattleMsgs;
// In a plunder war, one country attacks another to rob it. There is one entry for each attacking country.
inline std::vector<Protocol::Packet_S2C_PlunderWarStart> plunderWars;
// Time that the tournament's server has sent last. 0 if it hasn't sent any yet.
inline Protocol::Packet_S2C_CompetitionServerTime s_competitionServerTime;
inline Protocol::Packet_S2C_DrawOnlineReward s_drawOnlineReward;  // never read

}  // namespace GlobelValue
