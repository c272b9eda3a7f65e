#pragma once
#include <list>
#include <map>

#include "net/messages/sea_trade.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_ShipLoadInfo shipLoadInfo;  // never read
// Trading ships in the port that the player looks at. The server sends them in several messages, and they are collected
// here until the list is complete.
inline std::vector<Protocol::SeaShip> m_gShipVector;
inline std::vector<uint32_t> shipTechIdList;  // ids of the player's ship technologies, in the server's order
// Pirates attack the coast from time to time: `state` is 1 during an attack, 2 while the player can prepare for it.
inline Protocol::Packet_S2C_SeaAggressionState seaAggressionState;
inline bool s_isPirate = false;       // true while pirates attack the coast
inline uint8_t getTradeStartRet = 0;  // reply when the player sends his ship overseas to trade: 0 if accepted
// Reply when the player gives one of the generals in his fleet another ship.
inline Protocol::Packet_S2C_ShipFormationChooseShip shipFormationChooseShip;
// Reply when the player speeds up the trading ship of another player: 0 in `result` if accepted.
inline Protocol::Packet_S2C_SeaTradeAccelerate addShipSpeedInfo;
// The owner of the trading ship that the player has touched.
inline Protocol::Packet_S2C_SeaTradeOtherInfo otherShipInfo;
// The last robbery of a trading ship in which the player was the robber or the victim.
inline Protocol::Packet_S2C_SeaTradeRob robShipInfo;
// The port in which the player has a trading ship; -1 if he has none.
inline Protocol::Packet_S2C_SeaTradeEnter s_tradeEnter;
// The player's part in the defence against pirates: his score, rank and bonuses, and the wait before his next attack.
inline Protocol::Packet_S2C_SeaAggressionLoadMainInfo seaMainInfo;
// Ranking of the players who fight against the pirates.
inline Protocol::Packet_S2C_SeaAggressionLoadPlayerGradeRank seaPlayerRank;
// Result of the last defence of the coast against pirates, and the player's reward.
inline Protocol::Packet_S2C_SeaAggressionResult seaResult;
inline Protocol::Packet_S2C_SeaAggressionWareInfo seaWareInfo;  // the pirate ships that attack the coast now
// Reply when the player moves a general to another place in his fleet: 0 in `result` if accepted.
inline Protocol::Packet_S2C_ShipFormationExchangeGeneral shipExchangeGeneral;
// The player's fleet as the server has sent it. 1 in `isSyncOff` if it doesn't copy the line-up of his army on land.
inline Protocol::Packet_S2C_ShipFormationLoadInfo shipFormationLoadinfo;
// All trading ships that are on their way in the port that the player looks at.
inline Protocol::Packet_S2C_SeaTradeLoadShips tradeLoadShips;
inline uint8_t bLoadShipTech = 0;  // 1 after the player's ship technologies have arrived
// Trading ships that have just set sail or become faster. The value is true until the screen has shown this.
inline std::map<Protocol::SeaShip, bool> m_gAddShipMap;
// The last robberies of trading ships by any players. The value is true until the screen has shown the robbery.
inline std::map<Protocol::Packet_S2C_SeaTradeRobBattle, bool> m_gRobBattleMap;
inline int16_t portId = 0;        // the port for sea trade that the player looks at; 0 is his home port
inline uint8_t repairRet = 0;     // reply when the player repairs one of his ships: 0 if accepted
inline int32_t repairShipId = 0;  // id of the ship that the player has repaired last
// The last six fights of any players against pirate ships, the newest last.
inline std::list<Protocol::Packet_S2C_SeaAggressionAttackBattleResult> seaBattles;
// Reply when the player inspires his sailors to fight better against pirates: 1 if accepted.
inline uint8_t seaInspireRes = 0;
inline uint8_t seaIsInAggression = 0;  // 1 while the screen shows the defence of the coast against pirates
// Pirate ships attack in rows of five. These are the kinds of the ships in each row, by the row's number.
inline std::map<int32_t, std::vector<int32_t>> seaShipIds;
// The general and the ship in each place of the player's fleet.
inline std::vector<Protocol::ShipFormationPosInfo> shipFormationItemInfos;
inline std::vector<Protocol::ShipInfo> shipInfos;  // the ships that the player owns, and the durability of each
// Levels of the player's ship technologies. `ShipTech::keyOf` turns a technology's id into the key.
inline std::map<uint32_t, Protocol::ShipTech> shipTechMap;
inline uint32_t buildShipId = 0;  // never read
inline uint8_t buildShipRet = 0;  // reply when the player builds a ship: 0 if accepted
// How well the coast of the player's country has been defended against pirates, from 0 to 1.
inline double seaAggressionDefRank = 0;
// The game can defend the coast against pirates automatically. This is the option that the player has chosen for it,
// and whether the attack is over.
inline Protocol::Packet_S2C_SeaAggressionHangUpInfo hangUpInfo;
// The player's own trading ship, and how many voyages and robberies he has left today.
inline Protocol::Packet_S2C_SeaTradeLoadSelfInfo tradeLoadSelfInfo;

}  // namespace GlobelValue
