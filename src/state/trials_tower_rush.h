#pragma once
#include "net/messages/trials_tower_rush.h"

namespace GlobelValue {

// Rewards for floors that the player has passed automatically.
inline Protocol::Packet_S2C_AutoRushTowerExchange autoRushTowerExchange;

}  // namespace GlobelValue
