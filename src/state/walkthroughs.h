#pragma once
#include "net/messages/walkthroughs.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_InstanceNpcGuide instanceNpcGuide;
extern Protocol::Packet_S2C_LookUpAncientCityGuide s_lookUpAncientCityGuide;
extern Protocol::Packet_S2C_TowerNpcGuide towerNpcGuide;
inline bool isFromTowerScene = false;

}  // namespace GlobelValue
