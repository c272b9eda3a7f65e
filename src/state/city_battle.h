#pragma once
#include <list>
#include <map>

#include "net/messages/city_battle.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_CityDefenseBattleMoveToRobberResponse s_cityBattleFightRobberRes;  // unused
inline Protocol::Packet_S2C_CityDefenseBattleMoveResponse s_cityBattleMoveResponse;            // unused
inline Protocol::Packet_S2C_CityDefenseBattleMoveToGateResponse s_cityBattleMoveToGateRes;     // unused
inline Protocol::Packet_S2C_CityDefenseBattleRobberStatus s_cityBattleRobberStatus;            // unused
// 1 if the player's army must rest for 5 seconds because of its last fight.
inline uint8_t s_cityBattleFightNeedCoolDown5S = 0;
// State of the city battles, and the time until they open or close.
inline Protocol::Packet_S2C_CityDefenseBattleStatus s_cityDefenseBattleStatus;
// The reward for a battle that the player has skipped by paying.
inline Protocol::Packet_S2C_CityDefenseBattleDrawRewardOnce s_cityDefenseBattleDrawRewardOnce;
// Number of players who have signed up for each of the three battlefields.
inline Protocol::Packet_S2C_CityDefenseBattleSignupStatus s_cityDefenseBattleSignupStatus;
// Address of the server that stores the replays of city battles. The game uses nothing else from this message.
inline Protocol::Packet_S2C_CityDefenseBattleState s_cityDefenseBattleState;
// Number of city battles that the player has fought today.
inline Protocol::Packet_S2C_CityDefenseBattleChallengeNum s_cityBattleChallengeNum;
// Reply when the player exchanges his score for an etching.
inline Protocol::Packet_S2C_CityDefenseBattleExchangeEtchedRes s_cityBattleExEtchSuc;
// Gates, robbers and camps of the current battle, and the player's coins.
inline Protocol::Packet_S2C_CityDefenseBattleField s_cityBattleField;
inline Protocol::Packet_S2C_CityDefenseBattleFightResult s_cityBattleFightRes;  // the player's last fight in the battle
// The players in the current battle, with their tiles.
inline Protocol::Packet_S2C_CityDefenseBattleFormation s_cityBattleFormation;
inline Protocol::Packet_S2C_CityDefenseBattleGateUpdated s_cityBattleGateUpdate;  // the gate that was attacked last
// Reply when the player attacks the enemy's camp: 0 if accepted.
inline Protocol::Packet_S2C_CityDefenseBattleMoveToEnemyCampResponse s_cityBattleMoveCampRes;
// Reply when the player exchanges his score for a resource.
inline Protocol::Packet_S2C_CityDefenseBattleExchangeResourceRes s_cityBattleResourceRes;
// Result of the last battle, and the player's reward.
inline Protocol::Packet_S2C_CityDefenseBattleFinalResult s_cityBattleResult;
// The score that the player can exchange for goods.
inline Protocol::Packet_S2C_CityDefenseBattleShowCredit s_cityBattleShowCredit;
// Items, coins and victories of all players in the battle.
inline Protocol::Packet_S2C_CityDefenseBattleSituation s_cityBattleSituationInfo;
// Players ranked by their score in all city battles.
inline Protocol::Packet_S2C_CityDefenseBattleTotalCreditRank s_cityBattleTotalRank;
// Players who wait for the next battle.
inline Protocol::Packet_S2C_CityDefenseBattleWaitList s_cityBattleWaitPlayerList;
// Players ranked by their score in this week's city battles.
inline Protocol::Packet_S2C_CityDefenseBattleWeekCreditRank s_cityBattleWeekRank;
inline Protocol::Packet_S2C_CityDefenseBattleCreditCoinUpdated s_cityCoinUpdated;  // coins that the player has just won
// The winning streak that has just ended, and who has ended it.
inline Protocol::Packet_S2C_CityDefenseBattleEndWinningStreak s_endWinningStreak;
// A player who has just won several fights in a row.
inline Protocol::Packet_S2C_CityDefenseBattleWinningStreak s_winningStreak;
inline int32_t m_cityBattleSceneEnterLvl = 0;          // the battlefield that the player has booked, 1 to 3
inline std::map<int32_t, int32_t> s_cityBattleHealth;  // health of each gate, by gate id
inline uint8_t s_cityBattleIsIn = 0;                   // 1 while the battlefield is on the screen
// Robbers on the battlefield: true if the robber is still alive, by the tile on which he stands.
inline std::map<std::string, bool> s_cityBattleIsRobberAlive;
// Time until the player's army can move again, and until the next battle begins.
inline Protocol::CityBattleCoolDowns s_cityBattleMoveCDTimes;
// The player's last six fights in the current city battle.
inline std::list<Protocol::Packet_S2C_CityDefenseBattleFightResult> s_cityBattleMyBattles;
inline bool s_isAutoCityBattle = false;  // unused
// True if the game may enter the next city battle for the player without asking him.
inline bool s_isAutoEnterCityBattle = false;
inline bool s_isAutoStartCityBattleHangUp = false;  // true if the next city battle will be played automatically
inline bool s_isStartCityBattleHangUp = false;      // true while the current city battle is played automatically
inline int32_t s_selectWay = 0;  // automatic city battle: the road to take; 0 north, 1 middle, 2 south
// Reply when the player pays to raise his reward for a battle: the new factor or amount.
inline Protocol::Packet_S2C_CityDefenseBattleChangeRewardRes s_cityBattleChangeRewardRes;
inline Protocol::Packet_S2C_CityDefenseBattleChangeShapeRes s_cityBattleChangeShapeRes;     // unused
inline Protocol::Packet_S2C_CityDefenseBattleReturnCampResponse s_cityBattleReturnCampRes;  // unused
inline Protocol::Packet_S2C_CityDefenseBattleNameChange s_cityDefenseBattleNameChange;      // unused
// Automatic city battle: what to buy; 0 soldiers, 1 to 6 a kind of equipment, -1 nothing.
inline int32_t s_firstBuy = -1;
// Reply when the player claims his reward for the battle.
inline Protocol::Packet_S2C_CityDefenseBattleTakeRewardRes s_cityBattleTakeRewardRes;

}  // namespace GlobelValue
