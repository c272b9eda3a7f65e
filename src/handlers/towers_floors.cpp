/*
 * Stores the replies about the tower's floors, and resets the chosen floor and point for another
 * role.
 */
#include "state/towers_floors.h"

#include "net/Handlers.h"

static const Handlers NAMELESS{
    keep<&G::loadTrialsTowerInfo>(S_2_C_LOAD_TRIALS_TOWER_INFO),
    keep<&G::attackTrialsTowerNpc>(S_2_C_ATTACK_TRIALS_TOWER_NPC),
    keep<&G::towerInspire>(S_2_C_TOWER_INSPIRE),
};
static const Until NAMELESS(AnotherRole, G::curTowerLayerId, G::curTowerPoint);
