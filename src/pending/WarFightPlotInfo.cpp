/*
 * Hands out null as the shared instance, so callers must test it.
 */
#include "features/war_fight/WarFightPlotInfo.h"

WarFightPlotInfo* WarFightPlotInfo::sharedWarFightPlotInfo() { return nullptr; }
