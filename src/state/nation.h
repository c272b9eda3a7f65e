#pragma once
#include "net/messages/nation.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_KingLargess kingLargess;
inline Protocol::Packet_S2C_SelectCountryRes selectCountryRes;
inline uint8_t kingCupStatus = 3;

}  // namespace GlobelValue
