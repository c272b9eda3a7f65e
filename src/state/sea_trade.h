#pragma once
#include <list>
#include <map>

#include "net/messages/sea_trade.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_ShipLoadInfo shipLoadInfo;  // unused
// Ships in a port, collected from several messages until the list is complete.
inline std::vector<Protocol::SeaShip> m_gShipVector;
inline std::vector<uint32_t> shipTechIdList;  // ids of the player's ship technologies, in the server's order
// 1 in `state` while pirates attack, 2 while the player can prepare his defence.
inline Protocol::Packet_S2C_SeaAggressionState seaAggressionState;
inline bool s_isPirate = false;       // true while pirates attack
inline uint8_t getTradeStartRet = 0;  // reply when the player sends a ship to trade: 0 if accepted
// Reply when the player gives a general another ship.
inline Protocol::Packet_S2C_ShipFormationChooseShip shipFormationChooseShip;
inline Protocol::Packet_S2C_SeaTradeAccelerate addShipSpeedInfo;  // reply when the player makes a ship faster
inline Protocol::Packet_S2C_SeaTradeOtherInfo otherShipInfo;      // owner of the ship that the player has touched
// The last robbery at sea that the player has committed or suffered.
inline Protocol::Packet_S2C_SeaTradeRob robShipInfo;
inline Protocol::Packet_S2C_SeaTradeEnter s_tradeEnter;  // the port in which the player trades; -1 for none
// The player's fight against pirates: his score, bonuses and cool-downs.
inline Protocol::Packet_S2C_SeaAggressionLoadMainInfo seaMainInfo;
// Ranking of the players who fight against pirates.
inline Protocol::Packet_S2C_SeaAggressionLoadPlayerGradeRank seaPlayerRank;
// Result of the fight against pirates, and the player's reward.
inline Protocol::Packet_S2C_SeaAggressionResult seaResult;
inline Protocol::Packet_S2C_SeaAggressionWareInfo seaWareInfo;  // the pirate ships that attack now
// Reply when the player moves generals to other places in his fleet: 0 if accepted.
inline Protocol::Packet_S2C_ShipFormationExchangeGeneral shipExchangeGeneral;
inline Protocol::Packet_S2C_ShipFormationLoadInfo shipFormationLoadinfo;  // the player's fleet
// Ships that are on their way in the port that the player looks at.
inline Protocol::Packet_S2C_SeaTradeLoadShips tradeLoadShips;
inline uint8_t bLoadShipTech = 0;  // 1 after the player's ship technologies have arrived
// Ships that have just set sail; true until the screen has shown them.
inline std::map<Protocol::SeaShip, bool> m_gAddShipMap;
// Robberies at sea; true until the screen has shown them.
inline std::map<Protocol::Packet_S2C_SeaTradeRobBattle, bool> m_gRobBattleMap;
inline int16_t portId = 0;        // the port that the player looks at; 0 is the home port
inline uint8_t repairRet = 0;     // reply to the repair of a ship: 0 if accepted
inline int32_t repairShipId = 0;  // the ship that was repaired last
// The last six fights against pirates.
inline std::list<Protocol::Packet_S2C_SeaAggressionAttackBattleResult> seaBattles;
inline uint8_t seaInspireRes = 0;                           // 1 if the player could inspire his sailors
inline uint8_t seaIsInAggression = 0;                       // 1 while the screen shows the fight against pirates
inline std::map<int32_t, std::vector<int32_t>> seaShipIds;  // kinds of the pirate ships in each row, by row
// General and ship in each place of the player's fleet.
inline std::vector<Protocol::ShipFormationPosInfo> shipFormationItemInfos;
inline std::vector<Protocol::ShipInfo> shipInfos;  // the player's ships, and their durability
// Levels of the player's ship technologies, by `ShipTech::keyOf`.
inline std::map<uint32_t, Protocol::ShipTech> shipTechMap;
inline uint32_t buildShipId = 0;  // unused
inline uint8_t buildShipRet = 0;  // reply when the player builds a ship: 0 if accepted
// Strength of the coast that the player's country defends against pirates, 0 to 1.
inline double seaAggressionDefRank = 0;
// Automatic defence against pirates: if it is on, which option the player has chosen, and if the battle is over.
inline Protocol::Packet_S2C_SeaAggressionHangUpInfo hangUpInfo;
// The player's own ship, and his voyages and robberies that are left today.
inline Protocol::Packet_S2C_SeaTradeLoadSelfInfo tradeLoadSelfInfo;

}  // namespace GlobelValue
