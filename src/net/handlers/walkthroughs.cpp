#include "state/walkthroughs.h"

#include "net/Handlers.h"

Protocol::Packet_S2C_InstanceNpcGuide GlobelValue::instanceNpcGuide;
Protocol::Packet_S2C_LookUpAncientCityGuide GlobelValue::s_lookUpAncientCityGuide;
Protocol::Packet_S2C_TowerNpcGuide GlobelValue::towerNpcGuide;

static const Handlers walkthroughs{
    keep<&GlobelValue::instanceNpcGuide>(S_2_C_INSTANCE_NPC_GUIDE),
    keep<&GlobelValue::s_lookUpAncientCityGuide>(S_2_C_ANCIENT_CITY_LOOKUP_GUIDE),
    keep<&GlobelValue::towerNpcGuide>(S_2_C_TOWER_NPC_GUIDE),
};
