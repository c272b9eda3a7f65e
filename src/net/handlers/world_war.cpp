#include "net/messages/world_war.h"

#include "net/Handlers.h"

Protocol::Packet_S2C_WorldCityPlotList GlobelValue::s_worldCityPlotlist;
Protocol::Packet_S2C_WorldCityList GlobelValue::s_worldCityList;
Protocol::WorldCityInfo GlobelValue::s_cityInfo;

static const Handlers worldWar{keep<&GlobelValue::s_worldCityPlotlist>(3340)};
