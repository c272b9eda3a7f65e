#pragma once
#include "engine/geometry.h"
#include "net/messages/towers_floors.h"

namespace GlobelValue {

inline bool isTowerNextLayer = false;
inline Protocol::Packet_S2C_AttackTrialsTowerNpc attackTrialsTowerNpc;
inline Protocol::Packet_S2C_LoadTrialsTowerInfo loadTrialsTowerInfo;
inline Protocol::Packet_S2C_TowerInspire towerInspire;
inline int32_t curTowerLayerId = -1;
inline CCPoint curTowerPoint{-1, -1};

}  // namespace GlobelValue
