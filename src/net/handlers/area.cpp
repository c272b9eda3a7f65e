/*
 * Keeps the latest area messages, each arrival replacing the one before. The resource numbers are
 * registered as unmarked, unlike the other three.
 */
#include "net/messages/area.h"

#include "net/Handlers.h"

Protocol::Packet_S2C_AreaPartInfo GlobelValue::areaPartInfo;
Protocol::Packet_S2C_AreaZoneInfo GlobelValue::areaZoneInfo;
Protocol::Packet_S2C_FollowerInfo GlobelValue::followerInfo;
Protocol::Packet_S2C_KickPlayer GlobelValue::kickPlayer;
Protocol::Packet_S2C_UpdateResNums GlobelValue::updateResNums;

static const Handlers area{
    keep<&GlobelValue::areaZoneInfo>(2149),
    keep<&GlobelValue::followerInfo>(2150),
    unmarked(keep<&GlobelValue::updateResNums>(2166)),
    keep<&GlobelValue::kickPlayer>(2181),
};
