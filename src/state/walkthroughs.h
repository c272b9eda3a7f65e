#pragma once
#include "net/messages/walkthroughs.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_InstanceNpcGuide instanceNpcGuide;
inline Protocol::Packet_S2C_LookUpAncientCityGuide s_lookUpAncientCityGuide;
inline Protocol::Packet_S2C_TowerNpcGuide towerNpcGuide;
inline bool isFromTowerScene = false;

}  // namespace GlobelValue
