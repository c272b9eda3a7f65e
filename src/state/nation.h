#pragma once
#include "net/messages/nation.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_KingLargess kingLargess;
inline Protocol::Packet_S2C_SelectCountryRes selectCountryRes;
inline uint8_t kingCupStatus = 3;
inline Protocol::Packet_S2C_LargessBenifit largessBenifit;
inline Protocol::Packet_S2C_LoadMainInfo loadmainInfo;

}  // namespace GlobelValue
