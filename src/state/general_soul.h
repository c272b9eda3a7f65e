#pragma once
#include "net/messages/general_soul.h"

namespace GlobelValue {

// The last reply about soul beasts. If the player has fed or reset his own beasts, it has the experience that each
// beast has gained. If the game has asked about a general, it has the level and experience of that general's beasts.
inline Protocol::Packet_S2C_GeneralSoulEquipInfo generalSoulEquipInfo;
inline Protocol::Packet_S2C_GeneralSoulInfo generalSoulInfo;  // the experience of each of the player's soul beasts
// The player's last battle for a soul beast: his opponent, and whether he won.
inline Protocol::Packet_S2C_GeneralSoulBattle generalsoulBattle;
// A copy of the player's soul beasts from before his last battle for one. It shows what the battle has changed.
inline Protocol::Packet_S2C_GeneralSoulInfo preGeneralSoulInfo;

}  // namespace GlobelValue
