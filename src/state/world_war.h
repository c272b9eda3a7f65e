/*
 * Holds the shared state of the world war as global variables: mostly one object for each kind of
 * message from `net/messages/world_war.h`, with a few flags, numbers and collections beside them.
 * The `extern` variables are only declared here, and each needs exactly one definition in a source
 * file. The `inline` ones are defined here with their starting value, and all source files share
 * the same variable. Nothing in this header resets a value, so it stays until some code overwrites
 * it.
 */
#pragma once
#include <map>

#include "net/messages/world_war.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_WorldCityArmyDismiss s_worldCityArmyDismiss;
extern Protocol::Packet_S2C_WorldCityBattleOver s_worldCityBattleOver;
// The next three variables have the same type, so the compiler can't notice if one is used in
// place of another.
extern Protocol::Packet_S2C_WorldCityRewardIndex s_worldCityLHReward;
extern Protocol::Packet_S2C_WorldCityRewardIndex s_worldCitySLReward;
extern Protocol::Packet_S2C_WorldCityRewardIndex s_worldCityTYReward;
extern Protocol::Packet_S2C_WorldCityPrepare s_worldCityPrepare;
extern Protocol::Packet_S2C_WorldCityIsStart s_worldCityIsStart;
extern Protocol::Packet_S2C_WorldCityBattleAttackWall s_worldCityBattleAttackWall;
extern Protocol::Packet_S2C_WorldCityBattleResult s_worldCityBattleResult;
extern Protocol::Packet_S2C_WorldCityBattleStartCurTime s_worldCityBattleStartCurTime;
extern Protocol::Packet_S2C_WorldCityMasterLost s_worldCityMasterLost;
extern Protocol::Packet_S2C_WorldCityOver s_worldCityOver;
extern Protocol::Packet_S2C_WorldCityRankList s_zozuDariRankList;
extern Protocol::Packet_S2C_WorldCityList s_worldCityList;
extern Protocol::WorldCityInfo s_cityInfo;
inline bool s_isMasterLost = false;
inline bool s_isMyChangeLeaveMsg = false;
extern Protocol::Packet_S2C_WorldCityArmyCreate s_worldCityArmyCreate;
inline uint32_t s_armiesRaisedAt = 0;  // the city that the player has last chosen for new ones
extern Protocol::Packet_S2C_WorldCityArmyInfo s_worldCityArmyInfo;
extern Protocol::Packet_S2C_WorldCityAssizesCritical s_worldCityAssizesCritical;
extern Protocol::Packet_S2C_WorldCityBaseInfo s_worldCityBaseInfo;
// Reading a city with `[]` adds an empty entry if there is none. Use `find` to ask whether a city
// has one.
extern std::map<uint32_t, Protocol::Packet_S2C_WorldCityBattleApplyInfo> s_worldCityBattleApplyInfo;  // by city
extern Protocol::Packet_S2C_WorldCityBattleOrderBuy s_worldCityBattleOrderBuy;
extern Protocol::Packet_S2C_WorldCityBattleScourge s_worldCityBattleScourge;
extern Protocol::Packet_S2C_WorldCityBetrayalMaster s_worldCityBetrayalMaster;
extern Protocol::Packet_S2C_WorldCityCountDown s_worldCityCountDown;
extern Protocol::Packet_S2C_WorldCityDispatchKillCD s_worldCityDispatchKillCD;
extern Protocol::Packet_S2C_WorldCityEnter s_worldCityEnter;
extern Protocol::Packet_S2C_WorldCityErrInfo s_worldCityErrInfo;
extern Protocol::Packet_S2C_WorldCityInfo s_worldCityInfo;
extern Protocol::Packet_S2C_WorldCityMasterChoose s_worldCityMasterChoose;
extern Protocol::Packet_S2C_WorldCityMsg s_worldCityMsg;
extern Protocol::Packet_S2C_WorldCityReserveArmyCreate s_worldCityReserveArmyCreate;
extern Protocol::Packet_S2C_WorldCityScourgeInfo s_worldCityScourgeInfo;
extern Protocol::Packet_S2C_WorldCityUpdateMasterPower s_worldCityUpdateMasterPower;
extern Protocol::Packet_S2C_WorldCityUsePlot s_worldCityUsePlot;
extern Protocol::Packet_S2C_WorldCityBattleApply s_worldBattleApplyRes;
extern Protocol::Packet_S2C_WorldCityAliveMaster s_worldCityAliveMater;
extern Protocol::Packet_S2C_WorldCityBattleFieldInfo s_worldCityFightBattleFieldInfo;
extern Protocol::Packet_S2C_WorldCityPlotList s_worldCityPlotlist;
extern Protocol::Packet_S2C_WorldCityReserveArmyList s_worldCityReserveArmyInfo;
inline bool s_isHasBattle = false;
extern std::vector<Protocol::WorldCityBattleReport> s_worldCityBattleReports;
// The key is signed here, unlike the key of `s_worldCityBattleApplyInfo`, and each key holds a
// whole list of messages.
extern std::map<int32_t, std::vector<Protocol::WorldCityMsgInfo>> s_worldCityLeaveMsg;
// Unsigned, so subtracting 1 from 0 gives 4294967295 and not -1.
inline uint32_t s_worldBattlePlayerStep = 0;
extern Protocol::Packet_S2C_WorldCityBattlePlayerAlternate s_worldCityBattlePlayerAlternate;
// Starts as true, unlike the other flags here.
inline bool s_worldCityIsShowMsg = true;
extern Protocol::Packet_S2C_WorldCityRewardGain s_worldCityRewardGain;

void deletePlotById(int32_t id);

}  // namespace GlobelValue
