#include "net/messages/area.h"

#include "net/Handlers.h"

Protocol::Packet_S2C_AreaPartInfo GlobelValue::areaPartInfo;
Protocol::Packet_S2C_AreaZoneInfo GlobelValue::areaZoneInfo;
Protocol::Packet_S2C_UpdateResNums GlobelValue::updateResNums;

static const Handlers area{
    keep<&GlobelValue::areaZoneInfo>(2149),
    unmarked(keep<&GlobelValue::updateResNums>(2166)),
};
