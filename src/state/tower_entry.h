/*
 * Lets code use three replies about the trials tower that `state/trials_tower_entry.h` defines.
 */
#pragma once
#include "net/messages/tower_entry.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_EnterTrialsTower enterTrialsTower;
extern Protocol::Packet_S2C_PassTrialsTowerLayer passTrialsTowerLayer;
extern Protocol::Packet_S2C_ContinueRushTower continueRushTower;

}  // namespace GlobelValue
