#pragma once
#include "net/messages/trials_tower_entry.h"

namespace GlobelValue {

// Reply when the player enters a floor of the trials tower: 0 in `result` if accepted.
inline Protocol::Packet_S2C_EnterTrialsTower enterTrialsTower;
// The floor of the trials tower that the player has passed last, and his rewards.
inline Protocol::Packet_S2C_PassTrialsTowerLayer passTrialsTowerLayer;
// Reply when the player wants to go on after a defeat in the trials tower: 0 if accepted.
inline Protocol::Packet_S2C_ContinueRushTower continueRushTower;

}  // namespace GlobelValue
