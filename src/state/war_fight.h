#pragma once
#include <map>

#include "net/messages/war_fight.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_WorldCityArmyDismiss s_worldCityArmyDismiss;  // unused
inline Protocol::Packet_S2C_WorldCityBattleOver s_worldCityBattleOver;    // result of the last battle over a city
// A reward for the last war: contribution and silver; -1 in `kind` if there is none.
inline Protocol::Packet_S2C_WorldCityRewardIndex s_worldCityLHReward;
// A reward for the last war: merit and silver; -1 in `kind` if there is none.
inline Protocol::Packet_S2C_WorldCityRewardIndex s_worldCitySLReward;
// A reward for the last war: merit for the player's rank; -1 in `kind` if there is none.
inline Protocol::Packet_S2C_WorldCityRewardIndex s_worldCityTYReward;
// Type of the next war, and the time until its armies have gathered.
inline Protocol::Packet_S2C_WorldCityPrepare s_worldCityPrepare;
inline Protocol::Packet_S2C_WorldCityIsStart s_worldCityIsStart;                    // time until the war begins
inline Protocol::Packet_S2C_WorldCityBattleAttackWall s_worldCityBattleAttackWall;  // the last strike at a city's wall
// The last duel on the battlefield that is on the screen.
inline Protocol::Packet_S2C_WorldCityBattleResult s_worldCityBattleResult;
// The battle that is on the screen: its city, and the time until its next phase.
inline Protocol::Packet_S2C_WorldCityBattleStartCurTime s_worldCityBattleStartCurTime;
inline Protocol::Packet_S2C_WorldCityMasterLost s_worldCityMasterLost;  // the lord who has fallen last, and the winner
inline Protocol::Packet_S2C_WorldCityOver s_worldCityOver;              // result of the whole war
inline Protocol::Packet_S2C_WorldCityRankList s_zozuDariRankList;       // one page of the ranking of players in the war
inline Protocol::Packet_S2C_WorldCityList s_worldCityList;              // all cities, with their owners and defence
inline Protocol::WorldCityInfo s_cityInfo;                              // the city whose battlefield is on the screen
inline bool s_isMasterLost = false;        // true if the player must still be told that a lord has fallen
inline bool s_isMyChangeLeaveMsg = false;  // true if the player has just written a message on a city
// Reply when the player creates an army: the general who leads it.
inline Protocol::Packet_S2C_WorldCityArmyCreate s_worldCityArmyCreate;
inline uint32_t s_armiesRaisedAt = 0;  // the city in which the player last tried to create armies
inline Protocol::Packet_S2C_WorldCityArmyInfo s_worldCityArmyInfo;  // the player's armies
// Factor for the contribution that the player gains with plots, the war's special actions.
inline Protocol::Packet_S2C_WorldCityAssizesCritical s_worldCityAssizesCritical;
inline Protocol::Packet_S2C_WorldCityBaseInfo s_worldCityBaseInfo;  // cities in which the player has a base
// Applications for battles over a city, by city id.
inline std::map<uint32_t, Protocol::Packet_S2C_WorldCityBattleApplyInfo> s_worldCityBattleApplyInfo;
inline Protocol::Packet_S2C_WorldCityBattleOrderBuy s_worldCityBattleOrderBuy;  // how many war orders the player has
// The scourge, like bandits, that the player has just fought.
inline Protocol::Packet_S2C_WorldCityBattleScourge s_worldCityBattleScourge;
// The lord whom the player has deserted. He can't choose this lord again in the current war.
inline Protocol::Packet_S2C_WorldCityBetrayalMaster s_worldCityBetrayalMaster;
inline Protocol::Packet_S2C_WorldCityCountDown s_worldCityCountDown;  // time until the next war
// The army that has just reached its destination because the player has paid for it.
inline Protocol::Packet_S2C_WorldCityDispatchKillCD s_worldCityDispatchKillCD;
// The city that the player has entered, and the owners of its resource points.
inline Protocol::Packet_S2C_WorldCityEnter s_worldCityEnter;
// The reason why the server has refused the last request.
inline Protocol::Packet_S2C_WorldCityErrInfo s_worldCityErrInfo;
inline Protocol::Packet_S2C_WorldCityInfo s_worldCityInfo;  // details of the city that the player has touched
// Reply when the player chooses a lord to fight for.
inline Protocol::Packet_S2C_WorldCityMasterChoose s_worldCityMasterChoose;
inline Protocol::Packet_S2C_WorldCityMsg s_worldCityMsg;  // the message that the holder of a resource point has written
// Reply when the player creates a reserve army: the general who leads it.
inline Protocol::Packet_S2C_WorldCityReserveArmyCreate s_worldCityReserveArmyCreate;
// Scourges, like bandits, that the player has found.
inline Protocol::Packet_S2C_WorldCityScourgeInfo s_worldCityScourgeInfo;
// Strength of each lord's followers.
inline Protocol::Packet_S2C_WorldCityUpdateMasterPower s_worldCityUpdateMasterPower;
// Reply when the player uses a plot, one of the war's special actions.
inline Protocol::Packet_S2C_WorldCityUsePlot s_worldCityUsePlot;
// Reply when the player applies for a battle over a city.
inline Protocol::Packet_S2C_WorldCityBattleApply s_worldBattleApplyRes;
inline Protocol::Packet_S2C_WorldCityAliveMaster s_worldCityAliveMater;  // lords for whom the player can still fight
inline Protocol::Packet_S2C_WorldCityBattleFieldInfo s_worldCityFightBattleFieldInfo;  // all cities with a battle
// Plots, the war's special actions, that are in effect.
inline Protocol::Packet_S2C_WorldCityPlotList s_worldCityPlotlist;
inline Protocol::Packet_S2C_WorldCityReserveArmyList s_worldCityReserveArmyInfo;  // the player's reserve armies
inline bool s_isHasBattle = false;  // true if the player has a battle report that he hasn't seen yet
inline std::vector<Protocol::WorldCityBattleReport> s_worldCityBattleReports;  // reports of the player's battles
// Messages that players have written on cities, by the lord for whom they fight.
inline std::map<int32_t, std::vector<Protocol::WorldCityMsgInfo>> s_worldCityLeaveMsg;
// Number of the current step in the battle that is on the screen. Armies advance by one cell in each step.
inline uint32_t s_worldBattlePlayerStep = 0;
// Armies that have just joined the battle that is on the screen.
inline Protocol::Packet_S2C_WorldCityBattlePlayerAlternate s_worldCityBattlePlayerAlternate;
// True until the game has explained the strength of the lords, once for each start of the program.
inline bool s_worldCityIsShowMsg = true;
inline Protocol::Packet_S2C_WorldCityRewardGain s_worldCityRewardGain;  // unused
// The lord for whom the player fights, and the player's food and contribution.
inline Protocol::Packet_S2C_WorldCityPlayerInfo s_worldCityPlayerInfo;

void deletePlotById(int32_t id);

}  // namespace GlobelValue
