#pragma once
#include <list>
#include <map>

#include "net/messages/city_battle.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_CityDefenseBattleMoveToRobberResponse s_cityBattleFightRobberRes;  // never read
inline Protocol::Packet_S2C_CityDefenseBattleMoveResponse s_cityBattleMoveResponse;            // never read
inline Protocol::Packet_S2C_CityDefenseBattleMoveToGateResponse s_cityBattleMoveToGateRes;     // never read
inline Protocol::Packet_S2C_CityDefenseBattleRobberStatus s_cityBattleRobberStatus;            // never read
// City battle: 1 if the player's army must rest for 5 seconds because of its last fight.
inline uint8_t s_cityBattleFightNeedCoolDown5S = 0;
// State of the city battles, and the time until they open or close. `state` is 0 while the player is in a battle, 1
// while he can sign up for one, and 2 while they are closed.
inline Protocol::Packet_S2C_CityDefenseBattleStatus s_cityDefenseBattleStatus;
// The player can pay to skip a city battle and get its reward at once. This is the reward.
inline Protocol::Packet_S2C_CityDefenseBattleDrawRewardOnce s_cityDefenseBattleDrawRewardOnce;
// City battle: how many players have signed up for each of the three battlefields.
inline Protocol::Packet_S2C_CityDefenseBattleSignupStatus s_cityDefenseBattleSignupStatus;
// Address of the server that stores the replays of city battles. The game uses nothing else from this message.
inline Protocol::Packet_S2C_CityDefenseBattleState s_cityDefenseBattleState;
// How many city battles the player has fought today.
inline Protocol::Packet_S2C_CityDefenseBattleChallengeNum s_cityBattleChallengeNum;
// Reply when the player exchanges his score from city battles for an etching: 0 in `result` if accepted.
inline Protocol::Packet_S2C_CityDefenseBattleExchangeEtchedRes s_cityBattleExEtchSuc;
// The current city battle: its gates, robbers and camps, and the player's coins and items.
inline Protocol::Packet_S2C_CityDefenseBattleField s_cityBattleField;
// The player's last fight in the current city battle.
inline Protocol::Packet_S2C_CityDefenseBattleFightResult s_cityBattleFightRes;
// The current city battle: its players, and the tiles on which their armies stand.
inline Protocol::Packet_S2C_CityDefenseBattleFormation s_cityBattleFormation;
// City battle: the gate that was attacked last, and its health.
inline Protocol::Packet_S2C_CityDefenseBattleGateUpdated s_cityBattleGateUpdate;
// Reply when the player attacks the enemy's camp in a city battle: 0 in `result` if accepted.
inline Protocol::Packet_S2C_CityDefenseBattleMoveToEnemyCampResponse s_cityBattleMoveCampRes;
// Reply when the player exchanges his score from city battles for a resource: 0 in `result` if accepted.
inline Protocol::Packet_S2C_CityDefenseBattleExchangeResourceRes s_cityBattleResourceRes;
// Result of the player's last city battle, and his reward.
inline Protocol::Packet_S2C_CityDefenseBattleFinalResult s_cityBattleResult;
// The player's score from city battles, which he can exchange for goods.
inline Protocol::Packet_S2C_CityDefenseBattleShowCredit s_cityBattleShowCredit;
// The current city battle: items, coins and victories of each player.
inline Protocol::Packet_S2C_CityDefenseBattleSituation s_cityBattleSituationInfo;
// Players ranked by their score from all city battles.
inline Protocol::Packet_S2C_CityDefenseBattleTotalCreditRank s_cityBattleTotalRank;
// Players who have signed up for the same city battle as the player, and wait for it to begin.
inline Protocol::Packet_S2C_CityDefenseBattleWaitList s_cityBattleWaitPlayerList;
// Players ranked by their score from this week's city battles.
inline Protocol::Packet_S2C_CityDefenseBattleWeekCreditRank s_cityBattleWeekRank;
// City battle: the coins that the player has just won.
inline Protocol::Packet_S2C_CityDefenseBattleCreditCoinUpdated s_cityCoinUpdated;
// City battle: a player has lost after several victories in a row. This says who has beaten him.
inline Protocol::Packet_S2C_CityDefenseBattleEndWinningStreak s_endWinningStreak;
// City battle: a player who has just won several fights in a row.
inline Protocol::Packet_S2C_CityDefenseBattleWinningStreak s_winningStreak;
// Number of the battlefield for which the player has signed up in the city battle, 1 to 3.
inline int32_t m_cityBattleSceneEnterLvl = 0;
inline std::map<int32_t, int32_t> s_cityBattleHealth;  // city battle: health of each gate, by gate id
inline uint8_t s_cityBattleIsIn = 0;                   // 1 while the battlefield of a city battle is on the screen
// City battle: true for each robber who is still alive. The key names the tile on which he stands.
inline std::map<std::string, bool> s_cityBattleIsRobberAlive;
// City battle: time until the player's army can move again, and until the next battle begins.
inline Protocol::CityBattleCoolDowns s_cityBattleMoveCDTimes;
// The player's last six fights in the current city battle.
inline std::list<Protocol::Packet_S2C_CityDefenseBattleFightResult> s_cityBattleMyBattles;
inline bool s_isAutoCityBattle = false;  // never read
// True if the player wants to enter the next city battle without being asked.
inline bool s_isAutoEnterCityBattle = false;
inline bool s_isAutoStartCityBattleHangUp = false;  // true if the game will play the next city battle for the player
inline bool s_isStartCityBattleHangUp = false;      // true while the game plays the current city battle for the player
// When the game plays a city battle for the player, his army takes this road: 0 north, 1 middle, 2 south.
inline int32_t s_selectWay = 0;
// Reply when the player pays to multiply his reward for a city battle: the new factor and the new amount. If the amount
// is 0, the game calculates it.
inline Protocol::Packet_S2C_CityDefenseBattleChangeRewardRes s_cityBattleChangeRewardRes;
inline Protocol::Packet_S2C_CityDefenseBattleChangeShapeRes s_cityBattleChangeShapeRes;     // never read
inline Protocol::Packet_S2C_CityDefenseBattleReturnCampResponse s_cityBattleReturnCampRes;  // never read
inline Protocol::Packet_S2C_CityDefenseBattleNameChange s_cityDefenseBattleNameChange;      // never read
// What the game buys when it plays a city battle for the player: 0 soldiers, 1 to 6 a kind of equipment, -1 nothing.
inline int32_t s_firstBuy = -1;
// Reply when the player claims his reward for the city battle: 0 in `result` if accepted.
inline Protocol::Packet_S2C_CityDefenseBattleTakeRewardRes s_cityBattleTakeRewardRes;

}  // namespace GlobelValue

// The tile beside the camp of the first or the second side, as a text like "0,5".
constexpr const char* tileBesideCamp(bool isFirstSide) { return isFirstSide ? "0,5" : "27,10"; }
// True if the player stands on a tile where he can draft soldiers.
bool canDraftInCityBattle();
