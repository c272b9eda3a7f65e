#include "net/messages/generals.h"

#include "net/Handlers.h"

Protocol::Packet_S2C_AllGeneralInfo GlobelValue::allGeneralInfo;
Protocol::Packet_S2C_AllFormationInfo GlobelValue::allFormationInfo;
Protocol::Packet_S2C_RankPowerAttriInfo GlobelValue::rankPowerAtriInfo;
