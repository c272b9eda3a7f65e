/*
 * Holds the shared state of sea trade, the player's fleet and the defence against pirates. The
 * inline variables are defined here with their starting values, and files that include this header
 * share one object of each. The extern ones are only declared and need a definition outside this
 * header.
 */
#pragma once
#include <list>
#include <map>

#include "net/messages/sea.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_ShipLoadInfo shipLoadInfo;
extern std::vector<Protocol::SeaShip> m_gShipVector;
inline std::vector<uint32_t> shipTechIdList;
extern Protocol::Packet_S2C_SeaAggressionState seaAggressionState;
inline bool s_isPirate = false;
// It is 0 before the first reply too, so it has a meaning only after a reply has arrived.
inline uint8_t getTradeStartRet = 0;
extern Protocol::Packet_S2C_ShipFormationChooseShip shipFormationChooseShip;
extern Protocol::Packet_S2C_SeaTradeAccelerate addShipSpeedInfo;
extern Protocol::Packet_S2C_SeaTradeOtherInfo otherShipInfo;
extern Protocol::Packet_S2C_SeaTradeRob robShipInfo;
extern Protocol::Packet_S2C_SeaTradeEnter s_tradeEnter;
extern Protocol::Packet_S2C_SeaAggressionLoadMainInfo seaMainInfo;
extern Protocol::Packet_S2C_SeaAggressionLoadPlayerGradeRank seaPlayerRank;
extern Protocol::Packet_S2C_SeaAggressionResult seaResult;
extern Protocol::Packet_S2C_SeaAggressionWareInfo seaWareInfo;
extern Protocol::Packet_S2C_ShipFormationExchangeGeneral shipExchangeGeneral;
extern Protocol::Packet_S2C_ShipFormationLoadInfo shipFormationLoadinfo;
extern Protocol::Packet_S2C_SeaTradeLoadShips tradeLoadShips;
inline uint8_t bLoadShipTech = 0;
// The key's order decides which ships are the same. Keys can't be changed in place: erase the
// entry and insert it again.
extern std::map<Protocol::SeaShip, bool> m_gAddShipMap;
extern std::map<Protocol::Packet_S2C_SeaTradeRobBattle, bool> m_gRobBattleMap;
inline int16_t portId = 0;
inline uint8_t repairRet = 0;
inline int32_t repairShipId = 0;
extern std::list<Protocol::Packet_S2C_SeaAggressionAttackBattleResult> seaBattles;
inline uint8_t seaInspireRes = 0;
inline uint8_t seaIsInAggression = 0;
// Reading a missing row with `[]` would add an empty one; `find` doesn't.
inline std::map<int32_t, std::vector<int32_t>> seaShipIds;
extern std::vector<Protocol::ShipFormationPosInfo> shipFormationItemInfos;
extern std::vector<Protocol::ShipInfo> shipInfos;
extern std::map<uint32_t, Protocol::ShipTech> shipTechMap;
inline uint32_t buildShipId = 0;
inline uint8_t buildShipRet = 0;
inline double seaAggressionDefRank = 0;

}  // namespace GlobelValue
