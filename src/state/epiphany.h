#pragma once
#include "net/messages/epiphany.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_GeneralEpiphanyInfo epiphanyInfo;
inline int32_t curEpiphqnyQualityType = 1;

}  // namespace GlobelValue
