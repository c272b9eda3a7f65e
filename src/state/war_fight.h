#pragma once
#include <map>

#include "net/messages/war_fight.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_WorldCityArmyDismiss s_worldCityArmyDismiss;  // never read
// War for the world: result of the last battle over a city.
inline Protocol::Packet_S2C_WorldCityBattleOver s_worldCityBattleOver;
// The player's reward for the last war for the world, in contribution and silver; -1 in `kind` if there is none.
inline Protocol::Packet_S2C_WorldCityRewardIndex s_worldCityLHReward;
// The player's reward for the last war for the world, in merit and silver; -1 in `kind` if there is none.
inline Protocol::Packet_S2C_WorldCityRewardIndex s_worldCitySLReward;
// The player's reward for the last war for the world, in merit for his rank in it; -1 in `kind` if there is none.
inline Protocol::Packet_S2C_WorldCityRewardIndex s_worldCityTYReward;
// War for the world: the time until its armies have gathered, and in `warType` the lord for whom the player fights.
inline Protocol::Packet_S2C_WorldCityPrepare s_worldCityPrepare;
// War for the world: time until it begins, after its armies have gathered.
inline Protocol::Packet_S2C_WorldCityIsStart s_worldCityIsStart;
// War for the world: the last strike at the city's wall in the battle that is on the screen.
inline Protocol::Packet_S2C_WorldCityBattleAttackWall s_worldCityBattleAttackWall;
// War for the world: the last duel between two armies in the battle that is on the screen.
inline Protocol::Packet_S2C_WorldCityBattleResult s_worldCityBattleResult;
// War for the world: the city whose battle is on the screen, and the time until the fighting begins or ends.
inline Protocol::Packet_S2C_WorldCityBattleStartCurTime s_worldCityBattleStartCurTime;
// War for the world: the lord who was defeated last, and the lord who has defeated him.
inline Protocol::Packet_S2C_WorldCityMasterLost s_worldCityMasterLost;
// Result of the last war for the world: the lord who has won, and the player's reward.
inline Protocol::Packet_S2C_WorldCityOver s_worldCityOver;
// One page of the ranking of players in the war for the world, and the player's own rank.
inline Protocol::Packet_S2C_WorldCityRankList s_zozuDariRankList;
// War for the world: all cities, with the lords who own them and the strength of their walls.
inline Protocol::Packet_S2C_WorldCityList s_worldCityList;
inline Protocol::WorldCityInfo s_cityInfo;  // war for the world: the city whose battle is on the screen
// War for the world: true if the player must still be told that a lord was defeated.
inline bool s_isMasterLost = false;
// War for the world: players can leave a message on a city for others who serve the same lord. True if the player has
// just done so.
inline bool s_isMyChangeLeaveMsg = false;
// War for the world: reply when the player creates an army: the general who leads it.
inline Protocol::Packet_S2C_WorldCityArmyCreate s_worldCityArmyCreate;
inline uint32_t s_armiesRaisedAt = 0;  // war for the world: the city in which the player last tried to create armies
inline Protocol::Packet_S2C_WorldCityArmyInfo s_worldCityArmyInfo;  // war for the world: the player's armies
// War for the world: players gain contribution with plots, which are special actions. This factor multiplies the gain.
inline Protocol::Packet_S2C_WorldCityAssizesCritical s_worldCityAssizesCritical;
// War for the world: the cities in which the player has a base.
inline Protocol::Packet_S2C_WorldCityBaseInfo s_worldCityBaseInfo;
// War for the world: battles that lords have declared over each city, by city id: who attacks, and when.
inline std::map<uint32_t, Protocol::Packet_S2C_WorldCityBattleApplyInfo> s_worldCityBattleApplyInfo;
// War for the world: number of war orders that the player has. He spends them on fights against hordes, for example
// bandits.
inline Protocol::Packet_S2C_WorldCityBattleOrderBuy s_worldCityBattleOrderBuy;
// War for the world: the city at which the player has last fought a horde, for example bandits.
inline Protocol::Packet_S2C_WorldCityBattleScourge s_worldCityBattleScourge;
// War for the world: the lord whom the player has deserted. He can't choose this lord again in the current war.
inline Protocol::Packet_S2C_WorldCityBetrayalMaster s_worldCityBetrayalMaster;
// War for the world: the time that is left until it ends.
inline Protocol::Packet_S2C_WorldCityCountDown s_worldCityCountDown;
// War for the world: the player's army that has just reached its destination at once because he has paid for it.
inline Protocol::Packet_S2C_WorldCityDispatchKillCD s_worldCityDispatchKillCD;
// War for the world: the city that the player has entered, and the players who hold its resource points, places for
// bases that yield goods.
inline Protocol::Packet_S2C_WorldCityEnter s_worldCityEnter;
// War for the world: number of the reason why the server has refused the player's last request.
inline Protocol::Packet_S2C_WorldCityErrInfo s_worldCityErrInfo;
// War for the world: details of the city that the player has touched.
inline Protocol::Packet_S2C_WorldCityInfo s_worldCityInfo;
// War for the world: reply when the player chooses a lord to fight for: 0 in `result` if accepted.
inline Protocol::Packet_S2C_WorldCityMasterChoose s_worldCityMasterChoose;
// War for the world: the message that the holder of a resource point, a place in a city, has written there.
inline Protocol::Packet_S2C_WorldCityMsg s_worldCityMsg;
// War for the world: reply when the player creates a reserve army: the general who leads it.
inline Protocol::Packet_S2C_WorldCityReserveArmyCreate s_worldCityReserveArmyCreate;
// War for the world: hordes, for example bandits, that the player has found at his bases.
inline Protocol::Packet_S2C_WorldCityScourgeInfo s_worldCityScourgeInfo;
// War for the world: number of players who serve each lord, and how much this strengthens or weakens them.
inline Protocol::Packet_S2C_WorldCityUpdateMasterPower s_worldCityUpdateMasterPower;
// War for the world: reply when the player uses a plot, a special action: 0 in `result` if accepted.
inline Protocol::Packet_S2C_WorldCityUsePlot s_worldCityUsePlot;
// War for the world: reply when the player declares a battle over a city in the name of his lord.
inline Protocol::Packet_S2C_WorldCityBattleApply s_worldBattleApplyRes;
// War for the world: the lords whom the player can still choose to fight for.
inline Protocol::Packet_S2C_WorldCityAliveMaster s_worldCityAliveMater;
// War for the world: all cities in which there is a battle now.
inline Protocol::Packet_S2C_WorldCityBattleFieldInfo s_worldCityFightBattleFieldInfo;
// War for the world: the player's plots, which are special actions, that are still in effect.
inline Protocol::Packet_S2C_WorldCityPlotList s_worldCityPlotlist;
// War for the world: the player's reserve armies.
inline Protocol::Packet_S2C_WorldCityReserveArmyList s_worldCityReserveArmyInfo;
// War for the world: true if there is a new battle report that the player hasn't read yet.
inline bool s_isHasBattle = false;
// War for the world: reports of the player's battles.
inline std::vector<Protocol::WorldCityBattleReport> s_worldCityBattleReports;
// War for the world: messages that players have left on cities for others who serve the same lord, by this lord's id.
inline std::map<int32_t, std::vector<Protocol::WorldCityMsgInfo>> s_worldCityLeaveMsg;
// War for the world: number of the current step in the battle that is on the screen. In each step, armies advance by
// one cell.
inline uint32_t s_worldBattlePlayerStep = 0;
// War for the world: armies that have just joined the battle that is on the screen.
inline Protocol::Packet_S2C_WorldCityBattlePlayerAlternate s_worldCityBattlePlayerAlternate;
// War for the world: true until the game has told the player how strong his lord is. It does so once after each start
// of the program.
inline bool s_worldCityIsShowMsg = true;
inline Protocol::Packet_S2C_WorldCityRewardGain s_worldCityRewardGain;  // never read
// War for the world: the lord for whom the player fights, and the player's food and contribution.
inline Protocol::Packet_S2C_WorldCityPlayerInfo s_worldCityPlayerInfo;

}  // namespace GlobelValue
