/*
 * Stores the latest reply about exchanges for the automatic tower rush.
 */
#include "state/trials_tower_rush.h"

#include "net/Handlers.h"

static const Handlers NAMELESS{keep<&G::autoRushTowerExchange>(S_2_C_AUTORUSH_TOWER_EXCHANGE)};
