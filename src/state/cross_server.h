#pragma once
#include <array>
#include <list>
#include <map>

#include "net/messages/cross_server.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_CrossServerBattleMoveResponse cs_battleMoveResponse;  // never read
// Battle between servers: the player who has just set fire to a tile.
inline Protocol::Packet_S2C_CrossServerBattleBurnNotice s_csBurnNotice;
// Reply when the player buys a skill in the battle between servers: 0 in `ret` if accepted.
inline Protocol::Packet_S2C_CrossServerBattlePurchaseSkillResponse s_csPurchaseSkillResponse;
// Battle between servers: the city that was attacked or conquered last, and its owner.
inline Protocol::Packet_S2C_CrossServerBattleUpdateCity s_csUpdateCity;
// Battle between servers: 1 if the screen must still announce that a country has conquered a city.
inline uint8_t s_csIsCityChangeMaster = 0;
inline bool s_isCrossServerBattle = false;  // true while the battle between servers is open
// Battle between servers: a player who has just won several fights in a row.
inline Protocol::Packet_S2C_CrossServerBattleContinuousBeat s_csContinuousBeat;
// Battle between servers: how long it still lasts, and which country owned each map when it began.
inline Protocol::Packet_S2C_CrossServerBattleFieldBegin s_csFieldBegin;
// The player's last fight in the battle between servers.
inline Protocol::Packet_S2C_CrossServerBattleFightNotice s_csFightNotice;
// The player's reward at the end of the battle between servers.
inline Protocol::Packet_S2C_CrossServerBattleFinalReward s_csFinalReward;
// Battle between servers: players ranked by credit and by victories.
inline Protocol::Packet_S2C_CrossServerBattleRankResponse s_csRankResponse;
// Battle between servers: the player's tasks, and his progress.
inline Protocol::Packet_S2C_CrossServerBattleTasks s_csTask;
// Battle between servers: a player has lost after several victories in a row. This says who has beaten him.
inline Protocol::Packet_S2C_CrossServerBattleTerminateContinuousBeat s_csTerminateContinuousBeat;
// Battle between servers: the last move of the player's army.
inline Protocol::Packet_S2C_CrossServerBattleUpdatePlayerResponse s_csUpdatePlayerResponse;
// Reply when the player uses a skill in the battle between servers: 0 in `ret` if accepted.
inline Protocol::Packet_S2C_CrossServerBattleUseSkillResponse s_csUseSkillResponse;
// Reply when the player claims the reward of a task in the battle between servers: 0 in `ret` if accepted.
inline Protocol::Packet_S2C_CrossServerBattleTakeTaskRewardResponse taskRewardResponse;
inline CoolDown cs_battleMoveCDTimes;  // battle between servers: time until the player's army can move again
// Battle between servers: true for each skill that the player has. The first entry is for skill 1.
inline std::vector<bool> cs_curSkills;
// Battle between servers: health of the city on each map, by map number.
inline std::map<int32_t, int32_t> s_csCityLifeNumMap;
// Battle between servers: the kind of goods that the player's army carries for a task, 1 to 3. 0 if it carries none.
inline int32_t s_csCurInfoTaskAniCountryId = 0;
// Battle between servers: 1 if the screen must still tell the player that he has damaged a city.
inline uint8_t s_csIsSelfAttackCityCamp = 0;
// Battle between servers: the armies on each tile, with their country and number. The indices are the map, x and y.
inline Protocol::Cell s_csMapCells[8][12][12];
// Battle between servers: the country that owns each map, by map number.
inline std::map<int32_t, int32_t> s_csMapIdAndBelongToCountryId;
// The player's last six fights in the current battle between servers.
inline std::list<Protocol::Packet_S2C_CrossServerBattleFightNotice> s_csMyBattlesReport;
// Result of the battle between servers for the player's country: 1 for a victory, 2 for a draw, 3 for a defeat.
inline int32_t s_csResult = 0;
inline int32_t s_csSelfCountryCredit = 0;  // battle between servers: the credit that the player's country has won
// Battle between servers: true while the screen changes to another map of the battle.
inline bool s_isChangeMap = false;
inline bool s_isInCSBattle = false;  // true while the battlefield of the battle between servers is on the screen
// Battle between servers: true if the player has finished the task of bringing home goods of another country.
inline bool s_isInfoTaskComplete = false;
// True after the player has left the battle between servers, until the game has unloaded the battle's pictures.
inline bool s_isLeave = false;
// When the game plays the battle between servers for the player: true if his army must leave the map through a gate.
inline bool s_isNeedChangeMap = false;
inline bool s_isStartCSBattleHangUp = false;  // true while the game plays the battle between servers for the player
// When the game plays the battle between servers for the player: true for each skill that it may buy and use.
inline bool s_selectBuySkill[5] = {};
// The player's reward for his last fight in the battle between servers.
inline Protocol::Packet_S2C_CrossServerBattleReward s_csBattleReward;
// Reply when the player inspires his soldiers in the battle between servers: 0 if accepted.
inline uint8_t s_csInspireRet = 1;
inline Protocol::Packet_S2C_CrossServerBattleSkillReward s_csSkillReward;  // never read
// Battle between servers: true if the screen must still request the player's tasks and the rankings.
inline bool s_isFirstLoadTask = true;
// When the game plays the battle between servers for the player, his army marches on the capital of this country: 1 for
// country 1, 2 for country 2, 0 for country 3. -1 before the player has seen the options.
inline int32_t s_selectCountry = -1;
// When the game plays the battle between servers for the player, his army marches through this map: 0 to 3 stand for
// the maps 4 to 7. -1 before the player has seen the options.
inline int32_t s_selectMidCountry = -1;
// Reply when the player enters the battle between servers: his position, his skills and his credit.
inline Protocol::Packet_S2C_CrossServerBattleAttendResponse s_csAttendResponse;

}  // namespace GlobelValue
