#pragma once
#include "engine/geometry.h"
#include "net/messages/towers_floors.h"

namespace GlobelValue {

inline bool isTowerNextLayer = false;  // true after the player has passed a floor of the tower
// Result of the last battle in the tower: 0 if the player has won.
inline Protocol::Packet_S2C_AttackTrialsTowerNpc attackTrialsTowerNpc;
// The highest floor that the player has passed, and the ranking.
inline Protocol::Packet_S2C_LoadTrialsTowerInfo loadTrialsTowerInfo;
inline Protocol::Packet_S2C_TowerInspire towerInspire;  // reply when the player inspires his soldiers
inline int32_t curTowerLayerId = -1;                    // the floor that is selected in the list; -1 for none
inline CCPoint curTowerPoint{-1, -1};  // scroll position of the list of floors; {-1, -1} before it was scrolled

}  // namespace GlobelValue
