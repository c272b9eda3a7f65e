#pragma once
#include "net/messages/general_soul.h"

namespace GlobelValue {

// Reply about the soul beasts. After a request about a general, it has the level and experience of his beasts. After
// the player has fed or reset his own beasts, it has the experience that each has gained.
inline Protocol::Packet_S2C_GeneralSoulEquipInfo generalSoulEquipInfo;
inline Protocol::Packet_S2C_GeneralSoulInfo generalSoulInfo;      // the player's soul beasts
inline Protocol::Packet_S2C_GeneralSoulBattle generalsoulBattle;  // the last battle for a soul beast
// The player's soul beasts before his last battle for one, to see what the battle has changed.
inline Protocol::Packet_S2C_GeneralSoulInfo preGeneralSoulInfo;

}  // namespace GlobelValue
