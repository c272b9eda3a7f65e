#pragma once
#include <map>

#include "net/messages/plunder.h"

namespace GlobelValue {

// Plunder war between servers: reply when the player pays gold to raise his reward.
inline Protocol::Packet_S2C_CrossServerPlunderWarChangeReward s_crossServerPlunderWarChangeReward;
// The next two variables are never read.
inline Protocol::Packet_S2C_CrossServerPlunderWarFrozenPlayer s_crossServerPlunderWarFrozenPlayer;
inline Protocol::Packet_S2C_CrossServerPlunderWarLoadPlunderTimes s_crossServerPlunderWarLoadPlunderTimes;
// Plunder war between servers: armies that have just reached the end of their road, and leave the battlefield.
inline Protocol::Packet_S2C_CrossServerPlunderWarReachEndPlayers s_crossServerPlunderWarReachEndPlayers;
// The next two variables are never read.
inline Protocol::Packet_S2C_CrossServerPlunderWarResourceAttention s_crossServerPlunderWarResourceAttention;
inline Protocol::Packet_S2C_CrossServerPlunderWarUpdateName s_crossServerPlunderWarUpdateName;
// Reply when the player signs up for the plunder war between servers: 1 in `result` if accepted.
inline Protocol::Packet_S2C_CrossServerPlunderWarApplyRes s_crossServerPlunderWarApplyRes;
// Plunder war between servers: the last fights of all players, with winners and losers.
inline Protocol::Packet_S2C_CrossServerPlunderWarBattleRes s_crossServerPlunderWarBattleRes;
// Reply when the player withdraws from the plunder war between servers: 1 in `result` if accepted.
inline Protocol::Packet_S2C_CrossServerPlunderWarCancelApply s_crossServerPlunderWarCancelApply;
// Result of the last plunder war between servers, and the player's points and reward.
inline Protocol::Packet_S2C_CrossServerPlunderWarFightResult s_crossServerPlunderWarFightResult;
// Plunder war between servers: reply when the player sends his army onto a road: 0 if refused.
inline Protocol::Packet_S2C_CrossServerPlunderWarJoinBattle s_crossServerPlunderWarJoinBattle;
// Ranking of all players in the current plunder war between servers.
inline Protocol::Packet_S2C_CrossServerPlunderWarLoadBattleRank s_crossServerPlunderWarLoadBattleRank;
// Number of sign-ups for the plunder war between servers, in each of its two groups: up to level 160, and above.
inline Protocol::Packet_S2C_CrossServerPlunderWarLoadChallengeNum s_crossServerPlunderWarLoadChallengeNum;
// Plunder war between servers: the last fights and plunders of all players before the player entered the battlefield.
inline Protocol::Packet_S2C_CrossServerPlunderWarLoadWarHistory s_crossServerPlunderWarLoadWarHistory;
// Plunder war between servers: the player whose army has last joined the queue for a road.
inline Protocol::Packet_S2C_CrossServerPlunderWarNewJoinPlayer s_crossServerPlunderWarNewJoinPlayer;
// Plunder war between servers: armies of all players that have just plundered a store of the other camp.
inline Protocol::Packet_S2C_CrossServerPlunderWarPlunderRes s_crossServerPlunderWarPlunderRes;
// Plunder war between servers: reply when the player uses a skill: 1 in `result` if accepted.
inline Protocol::Packet_S2C_CrossServerPlunderWarReleaseSkill s_crossServerPlunderWarReleaseSkill;
// Plunder war between servers: both camps' stores, which can be plundered, and when the empty ones will be full again.
inline Protocol::Packet_S2C_CrossServerPlunderWarResState s_crossServerPlunderWarResState;
// Plunder war between servers: the stores that have just become full again after a plunder.
inline Protocol::Packet_S2C_CrossServerPlunderWarResUpdate s_crossServerPlunderWarResUpdate;
// All players who take part in the current plunder war between servers.
inline Protocol::Packet_S2C_CrossServerPlunderWarSendAllPlayer s_crossServerPlunderWarSendAllPlayer;
// Plunder war between servers: the armies that are already marching when the player enters the battlefield.
inline Protocol::Packet_S2C_CrossServerPlunderWarSendMoveList s_crossServerPlunderWarSendMoveList;
// Plunder war between servers: the player whose army a skill has just strengthened.
inline Protocol::Packet_S2C_CrossServerPlunderWarSendSkillPlayer s_crossServerPlunderWarSendSkillPlayer;
// Plunder war between servers: the armies that wait for their turn to march when the player enters the battlefield.
inline Protocol::Packet_S2C_CrossServerPlunderWarSendWaitList s_crossServerPlunderWarSendWaitList;
// Plunder war between servers: the food and the winning streak of each camp, and the player's own points.
inline Protocol::Packet_S2C_CrossServerPlunderWarSynCredit s_crossServerPlunderWarSynCredit;
// Ranking of all players in this week's plunder wars between servers, and the player's own rank.
inline Protocol::Packet_S2C_CrossServerPlunderWarLoadWeekCreditRank s_crossServerPlunderWarWeekCreditRank;
inline Protocol::Packet_S2C_PlunderWarBattle plunderWarBattle;  // never read
// Plunder war between two countries: the last army that has plundered the enemy.
inline Protocol::Packet_S2C_PlunderWarRes plunderWarRes;
// Result of the last plunder war between two countries, and the player's reward.
inline Protocol::Packet_S2C_PlunderWarResult plunderWarResult;
// Reply when the player sends his army into a plunder war between two countries: 0 in `ret` if accepted.
inline Protocol::Packet_S2C_JoinPlunderWar plunderJoinPlunderWar;
// Plunder war between two countries: the players of both sides on the battlefield, by road.
inline Protocol::Packet_S2C_LoadPlunderWarInfo plunderLoadPlunderWarInfo;
// Plunder war between two countries: the last fights, each with the winner, the loser and the battle report. The value
// is true until the screen has shown the fight.
inline std::map<std::vector<std::string>, bool> plunderBattleMap;
// Plunder war between two countries: names of players who have plundered the enemy. The value is true until the screen
// has shown the plunder.
inline std::map<std::string, bool> plunderResMap;
inline Protocol::Packet_S2C_UpdatePlunderWarIntegal plunderUpdatePlunderWarIntrger;  // never read
inline Protocol::Packet_S2C_PlunderWarEnd plunderWarEnd;                             // never read
// True if the game must still ask the player whether he wants to join the current plunder war between servers.
inline bool s_crossServerPlunderNeedShowTip = true;
// The player's reward for last week's plunder wars between servers; 0 if there is none to claim.
inline Protocol::Packet_S2C_CrossServerPlunderWarSendWeekReward s_crossServerPlunderWarSendWeekReward;
// State of the plunder war between servers: 0 running, 1 open for sign-ups, 2 the player has signed up, 3 closed.
inline Protocol::Packet_S2C_CrossServerPlunderWarStatus s_crossServerPlunderWarStatus;
// Server time at which the current plunder war between servers ends.
inline Protocol::Packet_S2C_CrossServerPlunderWarGetServerTimer s_crossServerPlunderWarGetServerTimer;

}  // namespace GlobelValue
