#pragma once
#include <map>

#include "net/messages/plunder.h"

namespace GlobelValue {

// Reply when the player pays for a higher reward.
inline Protocol::Packet_S2C_CrossServerPlunderWarChangeReward s_crossServerPlunderWarChangeReward;
inline Protocol::Packet_S2C_CrossServerPlunderWarFrozenPlayer s_crossServerPlunderWarFrozenPlayer;          // unused
inline Protocol::Packet_S2C_CrossServerPlunderWarLoadPlunderTimes s_crossServerPlunderWarLoadPlunderTimes;  // unused
// Armies that have just reached the end of their road. The game removes them from the battlefield.
inline Protocol::Packet_S2C_CrossServerPlunderWarReachEndPlayers s_crossServerPlunderWarReachEndPlayers;
inline Protocol::Packet_S2C_CrossServerPlunderWarResourceAttention s_crossServerPlunderWarResourceAttention;  // unused
inline Protocol::Packet_S2C_CrossServerPlunderWarUpdateName s_crossServerPlunderWarUpdateName;                // unused
// Reply when the player signs up: 1 in `result` if accepted.
inline Protocol::Packet_S2C_CrossServerPlunderWarApplyRes s_crossServerPlunderWarApplyRes;
// Results of the last fights.
inline Protocol::Packet_S2C_CrossServerPlunderWarBattleRes s_crossServerPlunderWarBattleRes;
// Reply when the player withdraws: 1 in `result` if accepted.
inline Protocol::Packet_S2C_CrossServerPlunderWarCancelApply s_crossServerPlunderWarCancelApply;
// Result of the whole battle, and the player's reward.
inline Protocol::Packet_S2C_CrossServerPlunderWarFightResult s_crossServerPlunderWarFightResult;
// Reply when the player sends his army onto a road: 0 if refused.
inline Protocol::Packet_S2C_CrossServerPlunderWarJoinBattle s_crossServerPlunderWarJoinBattle;
// Ranking of the current battle.
inline Protocol::Packet_S2C_CrossServerPlunderWarLoadBattleRank s_crossServerPlunderWarLoadBattleRank;
// Number of players who have signed up for each of the two groups.
inline Protocol::Packet_S2C_CrossServerPlunderWarLoadChallengeNum s_crossServerPlunderWarLoadChallengeNum;
// The last fights and plunders of the current battle.
inline Protocol::Packet_S2C_CrossServerPlunderWarLoadWarHistory s_crossServerPlunderWarLoadWarHistory;
// A player who has just entered the battlefield.
inline Protocol::Packet_S2C_CrossServerPlunderWarNewJoinPlayer s_crossServerPlunderWarNewJoinPlayer;
// The last plunders of resource points.
inline Protocol::Packet_S2C_CrossServerPlunderWarPlunderRes s_crossServerPlunderWarPlunderRes;
// Reply when the player uses a skill.
inline Protocol::Packet_S2C_CrossServerPlunderWarReleaseSkill s_crossServerPlunderWarReleaseSkill;
// Resource points that can be plundered, and when the others will have recovered.
inline Protocol::Packet_S2C_CrossServerPlunderWarResState s_crossServerPlunderWarResState;
// Resource points that have just recovered.
inline Protocol::Packet_S2C_CrossServerPlunderWarResUpdate s_crossServerPlunderWarResUpdate;
// All players of the current battle.
inline Protocol::Packet_S2C_CrossServerPlunderWarSendAllPlayer s_crossServerPlunderWarSendAllPlayer;
// Players who are on a road when the player enters the battlefield.
inline Protocol::Packet_S2C_CrossServerPlunderWarSendMoveList s_crossServerPlunderWarSendMoveList;
// A player whom a skill has just strengthened.
inline Protocol::Packet_S2C_CrossServerPlunderWarSendSkillPlayer s_crossServerPlunderWarSendSkillPlayer;
// Players who wait for their turn when the player enters the battlefield.
inline Protocol::Packet_S2C_CrossServerPlunderWarSendWaitList s_crossServerPlunderWarSendWaitList;
// Resources and winning streaks of both sides, and the player's own points.
inline Protocol::Packet_S2C_CrossServerPlunderWarSynCredit s_crossServerPlunderWarSynCredit;
// Ranking of this week.
inline Protocol::Packet_S2C_CrossServerPlunderWarLoadWeekCreditRank s_crossServerPlunderWarWeekCreditRank;
inline Protocol::Packet_S2C_PlunderWarBattle plunderWarBattle;  // unused
inline Protocol::Packet_S2C_PlunderWarRes plunderWarRes;        // the last plunder in the war between two countries
// Result of the war between two countries, and the player's reward.
inline Protocol::Packet_S2C_PlunderWarResult plunderWarResult;
// Reply when the player sends his army into the war between two countries.
inline Protocol::Packet_S2C_JoinPlunderWar plunderJoinPlunderWar;
// Players of both countries on the battlefield, by road.
inline Protocol::Packet_S2C_LoadPlunderWarInfo plunderLoadPlunderWarInfo;
// News about fights in the war between two countries; true until the screen has shown them.
inline std::map<std::vector<std::string>, bool> plunderBattleMap;
// Names of players who have plundered the enemy; true until the screen has shown them.
inline std::map<std::string, bool> plunderResMap;
inline Protocol::Packet_S2C_UpdatePlunderWarIntegal plunderUpdatePlunderWarIntrger;  // unused
inline Protocol::Packet_S2C_PlunderWarEnd plunderWarEnd;                             // unused
// True if the game must still ask the player to join the plunder war between servers.
inline bool s_crossServerPlunderNeedShowTip = true;
// The player's reward for the last week; 0 for none.
inline Protocol::Packet_S2C_CrossServerPlunderWarSendWeekReward s_crossServerPlunderWarSendWeekReward;
// State of the plunder war: fighting, open for sign-ups, or closed.
inline Protocol::Packet_S2C_CrossServerPlunderWarStatus s_crossServerPlunderWarStatus;
// Server time at which the current battle ends.
inline Protocol::Packet_S2C_CrossServerPlunderWarGetServerTimer s_crossServerPlunderWarGetServerTimer;

}  // namespace GlobelValue
