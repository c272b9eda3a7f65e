#pragma once
#include "net/messages/trials_tower_rush.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_AutoRushTowerExchange autoRushTowerExchange;

}  // namespace GlobelValue
