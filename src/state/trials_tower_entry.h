#pragma once
#include "net/messages/trials_tower_entry.h"

namespace GlobelValue {

// Reply when the player enters a floor of the tower: 0 in `result` if accepted.
inline Protocol::Packet_S2C_EnterTrialsTower enterTrialsTower;
// The floor that the player has just passed, and his rewards.
inline Protocol::Packet_S2C_PassTrialsTowerLayer passTrialsTowerLayer;
// Reply when the player fights on to the next floor: 0 if accepted.
inline Protocol::Packet_S2C_ContinueRushTower continueRushTower;

}  // namespace GlobelValue
