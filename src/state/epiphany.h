#pragma once
#include "net/messages/epiphany.h"

namespace GlobelValue {

// The player can feed his generals. This is his stock of food, and how much one general has eaten: the one whose data
// the game has requested last.
inline Protocol::Packet_S2C_GeneralEpiphanyInfo epiphanyInfo;
// The player has opened `EpiphanyDialog` for a general. This is the general's `qualityType` from the table of generals.
inline int32_t curEpiphqnyQualityType = 1;

}  // namespace GlobelValue
