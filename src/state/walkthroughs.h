#pragma once
#include "net/messages/walkthroughs.h"

namespace GlobelValue {

// Battles that the player can watch as an example: other players have beaten the campaign's army that he has selected.
inline Protocol::Packet_S2C_InstanceNpcGuide instanceNpcGuide;
// Battles that the player can watch as an example: other players have passed the stage of the ancient city that he has
// selected.
inline Protocol::Packet_S2C_LookUpAncientCityGuide s_lookUpAncientCityGuide;
// Battles that the player can watch as an example: other players have passed the floor of the trials tower that he has
// selected.
inline Protocol::Packet_S2C_TowerNpcGuide towerNpcGuide;
inline bool isFromTowerScene = false;  // never read

}  // namespace GlobelValue
