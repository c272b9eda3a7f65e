#pragma once
#include "net/messages/general_soul.h"

namespace GlobelValue {

// Experience of the soul beasts. After a request about a general: his own. After an injection or a reset: the amounts
// that were gained.
inline Protocol::Packet_S2C_GeneralSoulEquipInfo generalSoulEquipInfo;
inline Protocol::Packet_S2C_GeneralSoulInfo generalSoulInfo;      // the player's soul beasts
inline Protocol::Packet_S2C_GeneralSoulBattle generalsoulBattle;  // the last battle for a soul beast
// `generalSoulInfo` before the last battle, for a comparison.
inline Protocol::Packet_S2C_GeneralSoulInfo preGeneralSoulInfo;

}  // namespace GlobelValue
