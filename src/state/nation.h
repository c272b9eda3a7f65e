#pragma once
#include "net/messages/nation.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_KingLargess kingLargess;
extern Protocol::Packet_S2C_SelectCountryRes selectCountryRes;
inline uint8_t kingCupStatus = 3;

}  // namespace GlobelValue
