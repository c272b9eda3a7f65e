/*
 * Stores the latest guides for instances, the ancient city and the tower.
 */
#include "state/walkthroughs.h"

#include "net/Handlers.h"

static const Handlers NAMELESS{
    keep<&G::instanceNpcGuide>(S_2_C_INSTANCE_NPC_GUIDE),
    keep<&G::s_lookUpAncientCityGuide>(S_2_C_ANCIENT_CITY_LOOKUP_GUIDE),
    keep<&G::towerNpcGuide>(S_2_C_TOWER_NPC_GUIDE),
};
