/*
 * Answers with a toast, and leaves army and callback unused.
 */
#include "features/war_fight/WarFightSingleArmyOperation.h"

#include "pending/StillToCome.h"

void WarFightSingleArmyOperation::open(const Protocol::WorldCityArmyInfo&, int, Callback<>) { sayStillToCome(); }
