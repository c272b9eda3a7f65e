/*
 * Answers the request with a toast; the callback isn't called here.
 */
#include "features/war_fight/WarFightCreateArmy.h"

#include "pending/StillToCome.h"

void WarFightCreateArmy::open(uint32_t, bool, Callback<>) { sayStillToCome(); }
