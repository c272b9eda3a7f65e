#pragma once
#include "net/messages/nation.h"

namespace GlobelValue {

// The king's gift that the player can claim; 0 in `amount` if there is none.
inline Protocol::Packet_S2C_KingLargess kingLargess;
inline Protocol::Packet_S2C_SelectCountryRes selectCountryRes;  // reply when the player chooses his country
inline uint8_t kingCupStatus = 3;  // state of the king's cup: open if this is 0 or 1, otherwise closed
inline Protocol::Packet_S2C_LargessBenifit largessBenifit;  // contents of the king's last gift
inline Protocol::Packet_S2C_LoadMainInfo loadmainInfo;      // officers of the player's country, and his own post

}  // namespace GlobelValue
