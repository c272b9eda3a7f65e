#pragma once
#include "net/messages/epiphany.h"

namespace GlobelValue {

// Food for generals: the player's stock, and how much one general has eaten.
inline Protocol::Packet_S2C_GeneralEpiphanyInfo epiphanyInfo;
inline int32_t curEpiphqnyQualityType = 1;  // quality of the general for whom the player has opened `EpiphanyDialog`

}  // namespace GlobelValue
