/*
 * Stores the latest replies about recruiting generals in the tower.
 */
#include "state/trials_tower.h"

#include "net/Handlers.h"

static const Handlers NAMELESS{
    keep<&G::loadTowerRecruitInfo>(S_2_C_LOAD_TOWER_RECRUIT_INFO),
    keep<&G::recruitTowerGeneral>(S_2_C_RECRUIT_TOWER_GENERAL),
};
