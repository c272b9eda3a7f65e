#pragma once
#include "net/messages/trials_tower_entry.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_EnterTrialsTower enterTrialsTower;
inline Protocol::Packet_S2C_PassTrialsTowerLayer passTrialsTowerLayer;
inline Protocol::Packet_S2C_ContinueRushTower continueRushTower;

}  // namespace GlobelValue
