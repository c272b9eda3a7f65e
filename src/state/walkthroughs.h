#pragma once
#include "net/messages/walkthroughs.h"

namespace GlobelValue {

// Battles of other players who have beaten the chosen army.
inline Protocol::Packet_S2C_InstanceNpcGuide instanceNpcGuide;
// Battles of other players who have passed the chosen stage of the ancient city.
inline Protocol::Packet_S2C_LookUpAncientCityGuide s_lookUpAncientCityGuide;
// Battles of other players who have passed the chosen floor of the tower.
inline Protocol::Packet_S2C_TowerNpcGuide towerNpcGuide;
inline bool isFromTowerScene = false;  // unused

}  // namespace GlobelValue
