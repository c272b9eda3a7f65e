#pragma once
#include "engine/geometry.h"
#include "net/messages/towers_floors.h"

namespace GlobelValue {

// True after the player has passed a floor of the trials tower, until the list of floors is built again.
inline bool isTowerNextLayer = false;
// Result of the player's last fight in the trials tower: 0 in `result` if he has won.
inline Protocol::Packet_S2C_AttackTrialsTowerNpc attackTrialsTowerNpc;
// The highest floor of the trials tower that the player has passed, and the ranking of the best players.
inline Protocol::Packet_S2C_LoadTrialsTowerInfo loadTrialsTowerInfo;
// Reply when the player inspires his soldiers in the trials tower: 0 in `result` if accepted.
inline Protocol::Packet_S2C_TowerInspire towerInspire;
inline int32_t curTowerLayerId = -1;  // the floor of the trials tower that is selected in the list; -1 for none
// Scroll position of the list with the floors of the trials tower; {-1, -1} until the list has been closed once.
inline CCPoint curTowerPoint{-1, -1};

}  // namespace GlobelValue
