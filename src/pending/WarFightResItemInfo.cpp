/*
 * Opening shows only a toast, so closing has nothing to do.
 */
#include "features/war_fight/WarFightResItemInfo.h"

#include "pending/StillToCome.h"

void WarFightResItemInfo::open(uint32_t, uint32_t) { sayStillToCome(); }
void WarFightResItemInfo::closeItemInfoDialog() {}
