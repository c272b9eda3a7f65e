#pragma once
#include "net/messages/nation.h"

namespace GlobelValue {

// The last gift of the king to the players of his country. 0 in `amount` if the player has none to claim.
inline Protocol::Packet_S2C_KingLargess kingLargess;
// Reply when the player chooses his country: 0 in `result` if accepted.
inline Protocol::Packet_S2C_SelectCountryRes selectCountryRes;
// State of the king's cup, a tournament for the throne. While this is 0 or 1, an icon on the screen opens the cup.
inline uint8_t kingCupStatus = 3;
// What the player has received with the king's last gift: silver, gold, food and merit.
inline Protocol::Packet_S2C_LargessBenifit largessBenifit;
// The players who hold an office in the player's country, and the player's own office.
inline Protocol::Packet_S2C_LoadMainInfo loadmainInfo;

}  // namespace GlobelValue
