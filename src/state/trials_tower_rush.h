#pragma once
#include "net/messages/trials_tower_rush.h"

namespace GlobelValue {

// The player's rewards when the game clears a floor of the trials tower for him automatically.
inline Protocol::Packet_S2C_AutoRushTowerExchange autoRushTowerExchange;

}  // namespace GlobelValue
