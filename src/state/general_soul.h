#pragma once
#include "net/messages/general_soul.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_GeneralSoulEquipInfo generalSoulEquipInfo;
extern Protocol::Packet_S2C_GeneralSoulInfo generalSoulInfo;
extern Protocol::Packet_S2C_GeneralSoulBattle generalsoulBattle;
extern Protocol::Packet_S2C_GeneralSoulInfo preGeneralSoulInfo;

}  // namespace GlobelValue
