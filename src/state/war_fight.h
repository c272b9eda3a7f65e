#pragma once
#include <map>

#include "net/messages/war_fight.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_WorldCityArmyDismiss s_worldCityArmyDismiss;
inline Protocol::Packet_S2C_WorldCityBattleOver s_worldCityBattleOver;
inline Protocol::Packet_S2C_WorldCityRewardIndex s_worldCityLHReward;
inline Protocol::Packet_S2C_WorldCityRewardIndex s_worldCitySLReward;
inline Protocol::Packet_S2C_WorldCityRewardIndex s_worldCityTYReward;
inline Protocol::Packet_S2C_WorldCityPrepare s_worldCityPrepare;
inline Protocol::Packet_S2C_WorldCityIsStart s_worldCityIsStart;
inline Protocol::Packet_S2C_WorldCityBattleAttackWall s_worldCityBattleAttackWall;
inline Protocol::Packet_S2C_WorldCityBattleResult s_worldCityBattleResult;
inline Protocol::Packet_S2C_WorldCityBattleStartCurTime s_worldCityBattleStartCurTime;
inline Protocol::Packet_S2C_WorldCityMasterLost s_worldCityMasterLost;
inline Protocol::Packet_S2C_WorldCityOver s_worldCityOver;
inline Protocol::Packet_S2C_WorldCityRankList s_zozuDariRankList;
inline Protocol::Packet_S2C_WorldCityList s_worldCityList;
inline Protocol::WorldCityInfo s_cityInfo;
inline bool s_isMasterLost = false;
inline bool s_isMyChangeLeaveMsg = false;
inline Protocol::Packet_S2C_WorldCityArmyCreate s_worldCityArmyCreate;
inline uint32_t s_armiesRaisedAt = 0;  // the city in which the player last tried to create armies
inline Protocol::Packet_S2C_WorldCityArmyInfo s_worldCityArmyInfo;
inline Protocol::Packet_S2C_WorldCityAssizesCritical s_worldCityAssizesCritical;
inline Protocol::Packet_S2C_WorldCityBaseInfo s_worldCityBaseInfo;
inline std::map<uint32_t, Protocol::Packet_S2C_WorldCityBattleApplyInfo> s_worldCityBattleApplyInfo;  // by city id
inline Protocol::Packet_S2C_WorldCityBattleOrderBuy s_worldCityBattleOrderBuy;
inline Protocol::Packet_S2C_WorldCityBattleScourge s_worldCityBattleScourge;
inline Protocol::Packet_S2C_WorldCityBetrayalMaster s_worldCityBetrayalMaster;
inline Protocol::Packet_S2C_WorldCityCountDown s_worldCityCountDown;
inline Protocol::Packet_S2C_WorldCityDispatchKillCD s_worldCityDispatchKillCD;
inline Protocol::Packet_S2C_WorldCityEnter s_worldCityEnter;
inline Protocol::Packet_S2C_WorldCityErrInfo s_worldCityErrInfo;
inline Protocol::Packet_S2C_WorldCityInfo s_worldCityInfo;
inline Protocol::Packet_S2C_WorldCityMasterChoose s_worldCityMasterChoose;
inline Protocol::Packet_S2C_WorldCityMsg s_worldCityMsg;
inline Protocol::Packet_S2C_WorldCityReserveArmyCreate s_worldCityReserveArmyCreate;
inline Protocol::Packet_S2C_WorldCityScourgeInfo s_worldCityScourgeInfo;
inline Protocol::Packet_S2C_WorldCityUpdateMasterPower s_worldCityUpdateMasterPower;
inline Protocol::Packet_S2C_WorldCityUsePlot s_worldCityUsePlot;
inline Protocol::Packet_S2C_WorldCityBattleApply s_worldBattleApplyRes;
inline Protocol::Packet_S2C_WorldCityAliveMaster s_worldCityAliveMater;
inline Protocol::Packet_S2C_WorldCityBattleFieldInfo s_worldCityFightBattleFieldInfo;
inline Protocol::Packet_S2C_WorldCityPlotList s_worldCityPlotlist;
inline Protocol::Packet_S2C_WorldCityReserveArmyList s_worldCityReserveArmyInfo;
inline bool s_isHasBattle = false;
inline std::vector<Protocol::WorldCityBattleReport> s_worldCityBattleReports;
inline std::map<int32_t, std::vector<Protocol::WorldCityMsgInfo>> s_worldCityLeaveMsg;
inline uint32_t s_worldBattlePlayerStep = 0;
inline Protocol::Packet_S2C_WorldCityBattlePlayerAlternate s_worldCityBattlePlayerAlternate;
inline bool s_worldCityIsShowMsg = true;
inline Protocol::Packet_S2C_WorldCityRewardGain s_worldCityRewardGain;
inline Protocol::Packet_S2C_WorldCityPlayerInfo s_worldCityPlayerInfo;

void deletePlotById(int32_t id);

}  // namespace GlobelValue
