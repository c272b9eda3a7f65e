#pragma once
#include "net/messages/general_soul.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_GeneralSoulEquipInfo generalSoulEquipInfo;
inline Protocol::Packet_S2C_GeneralSoulInfo generalSoulInfo;
inline Protocol::Packet_S2C_GeneralSoulBattle generalsoulBattle;
inline Protocol::Packet_S2C_GeneralSoulInfo preGeneralSoulInfo;

}  // namespace GlobelValue
