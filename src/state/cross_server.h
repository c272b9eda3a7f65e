#pragma once
#include <array>
#include <list>
#include <map>

#include "net/messages/cross_server.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_CrossServerBattleMoveResponse cs_battleMoveResponse;  // unused
inline Protocol::Packet_S2C_CrossServerBattleBurnNotice s_csBurnNotice;  // the player who has just set fire to a tile
// Reply to the purchase of a skill.
inline Protocol::Packet_S2C_CrossServerBattlePurchaseSkillResponse s_csPurchaseSkillResponse;
inline Protocol::Packet_S2C_CrossServerBattleUpdateCity s_csUpdateCity;  // the city that was attacked or conquered last
inline uint8_t s_csIsCityChangeMaster = 0;  // 1 if the game must still announce that a city has been conquered
inline bool s_isCrossServerBattle = false;  // true while the battle between servers is open
// A player who has just won several fights in a row.
inline Protocol::Packet_S2C_CrossServerBattleContinuousBeat s_csContinuousBeat;
// Battle between servers: how long it still lasts, and who owned each map when it began.
inline Protocol::Packet_S2C_CrossServerBattleFieldBegin s_csFieldBegin;
inline Protocol::Packet_S2C_CrossServerBattleFightNotice s_csFightNotice;  // the last fight of the player
// The player's reward at the end of the battle.
inline Protocol::Packet_S2C_CrossServerBattleFinalReward s_csFinalReward;
inline Protocol::Packet_S2C_CrossServerBattleRankResponse s_csRankResponse;  // rankings by credit and by victories
inline Protocol::Packet_S2C_CrossServerBattleTasks s_csTask;  // progress of the player's tasks in the battle
// The winning streak that has just ended, and who has ended it.
inline Protocol::Packet_S2C_CrossServerBattleTerminateContinuousBeat s_csTerminateContinuousBeat;
// The last move of the player's army.
inline Protocol::Packet_S2C_CrossServerBattleUpdatePlayerResponse s_csUpdatePlayerResponse;
inline Protocol::Packet_S2C_CrossServerBattleUseSkillResponse s_csUseSkillResponse;  // reply to the use of a skill
// Reply when the player claims the reward of a task.
inline Protocol::Packet_S2C_CrossServerBattleTakeTaskRewardResponse taskRewardResponse;
inline CoolDown cs_battleMoveCDTimes;   // time until the player's army can move again
inline std::vector<bool> cs_curSkills;  // true for the skills that the player has; the first is for skill 1
inline std::map<int32_t, int32_t> s_csCityLifeNumMap;  // health of the city on each map, by map number
inline int32_t s_csCurInfoTaskAniCountryId = 0;  // country whose goods the player's army carries for a task; 0 for none
inline uint8_t s_csIsSelfAttackCityCamp = 0;     // 1 if the game must still announce that the player has damaged a city
inline Protocol::Cell s_csMapCells[8][12][12];   // tiles of the battle between servers; by map, x and y
inline std::map<int32_t, int32_t> s_csMapIdAndBelongToCountryId;  // the country that owns each map, by map number
// The player's last six fights in the current battle between servers.
inline std::list<Protocol::Packet_S2C_CrossServerBattleFightNotice> s_csMyBattlesReport;
inline int32_t s_csResult = 0;  // result for the player's country: 1 for a victory, 2 for a draw, 3 for a defeat
inline int32_t s_csSelfCountryCredit = 0;  // credit of the player's country
inline bool s_isChangeMap = false;         // true while the next map loads
inline bool s_isInCSBattle = false;        // true while the battlefield is on the screen
// True if the player has finished the task of delivering goods of another country.
inline bool s_isInfoTaskComplete = false;
inline bool s_isLeave = false;          // true after the player has left the battle, until its pictures are unloaded
inline bool s_isNeedChangeMap = false;  // automatic battle: true if the army must leave this map through a gate
inline bool s_isStartCSBattleHangUp = false;  // true while the battle between servers is played automatically
inline bool s_selectBuySkill[5] = {};         // automatic battle: true for each skill that it may buy and use
inline Protocol::Packet_S2C_CrossServerBattleReward s_csBattleReward;  // the player's reward for his last fight
inline uint8_t s_csInspireRet = 1;  // reply when the player inspires his soldiers: 0 if accepted
inline Protocol::Packet_S2C_CrossServerBattleSkillReward s_csSkillReward;  // unused
inline bool s_isFirstLoadTask = true;  // true if the map must still request tasks and rankings
// Automatic battle: which capital the army attacks, as the position in the list of choices. -1 before the first choice.
inline int32_t s_selectCountry = -1;
// Automatic battle: through which city the army marches, as the position in the list of choices. -1 before the first
// choice.
inline int32_t s_selectMidCountry = -1;
// Reply when the player enters the battle: his position, skills and credit.
inline Protocol::Packet_S2C_CrossServerBattleAttendResponse s_csAttendResponse;

}  // namespace GlobelValue
