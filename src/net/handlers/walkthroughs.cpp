/*
 * Stores the guides for instance NPCs, the ancient city and tower NPCs.
 */
#include "state/walkthroughs.h"

#include "net/Handlers.h"

static const Handlers walkthroughs{
    keep<&GlobelValue::instanceNpcGuide>(S_2_C_INSTANCE_NPC_GUIDE),
    keep<&GlobelValue::s_lookUpAncientCityGuide>(S_2_C_ANCIENT_CITY_LOOKUP_GUIDE),
    keep<&GlobelValue::towerNpcGuide>(S_2_C_TOWER_NPC_GUIDE),
};
