#pragma once
#include "net/messages/equipment_draw.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_LoadAppointInfo appointInfo;
extern Protocol::Packet_S2C_AppointItem_Result appointItemsInfo;

}  // namespace GlobelValue
