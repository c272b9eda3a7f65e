#pragma once
#include <list>
#include <map>

#include "net/messages/sea_trade.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_ShipLoadInfo shipLoadInfo;
inline std::vector<Protocol::SeaShip> m_gShipVector;
inline std::vector<uint32_t> shipTechIdList;
inline Protocol::Packet_S2C_SeaAggressionState seaAggressionState;
inline bool s_isPirate = false;
inline uint8_t getTradeStartRet = 0;
inline Protocol::Packet_S2C_ShipFormationChooseShip shipFormationChooseShip;
inline Protocol::Packet_S2C_SeaTradeAccelerate addShipSpeedInfo;
inline Protocol::Packet_S2C_SeaTradeOtherInfo otherShipInfo;
inline Protocol::Packet_S2C_SeaTradeRob robShipInfo;
inline Protocol::Packet_S2C_SeaTradeEnter s_tradeEnter;
inline Protocol::Packet_S2C_SeaAggressionLoadMainInfo seaMainInfo;
inline Protocol::Packet_S2C_SeaAggressionLoadPlayerGradeRank seaPlayerRank;
inline Protocol::Packet_S2C_SeaAggressionResult seaResult;
inline Protocol::Packet_S2C_SeaAggressionWareInfo seaWareInfo;
inline Protocol::Packet_S2C_ShipFormationExchangeGeneral shipExchangeGeneral;
inline Protocol::Packet_S2C_ShipFormationLoadInfo shipFormationLoadinfo;
inline Protocol::Packet_S2C_SeaTradeLoadShips tradeLoadShips;
inline uint8_t bLoadShipTech = 0;
inline std::map<Protocol::SeaShip, bool> m_gAddShipMap;
inline std::map<Protocol::Packet_S2C_SeaTradeRobBattle, bool> m_gRobBattleMap;
inline int16_t portId = 0;
inline uint8_t repairRet = 0;
inline int32_t repairShipId = 0;
inline std::list<Protocol::Packet_S2C_SeaAggressionAttackBattleResult> seaBattles;
inline uint8_t seaInspireRes = 0;
inline uint8_t seaIsInAggression = 0;
inline std::map<int32_t, std::vector<int32_t>> seaShipIds;
inline std::vector<Protocol::ShipFormationPosInfo> shipFormationItemInfos;
inline std::vector<Protocol::ShipInfo> shipInfos;
inline std::map<uint32_t, Protocol::ShipTech> shipTechMap;
inline uint32_t buildShipId = 0;
inline uint8_t buildShipRet = 0;
inline double seaAggressionDefRank = 0;
inline Protocol::Packet_S2C_SeaAggressionHangUpInfo hangUpInfo;
inline Protocol::Packet_S2C_SeaTradeLoadSelfInfo tradeLoadSelfInfo;

}  // namespace GlobelValue
