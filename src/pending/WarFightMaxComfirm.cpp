/*
 * Shows only the toast, and doesn't call the callback here.
 */
#include "features/war_fight/WarFightMaxComfirm.h"

#include "pending/StillToCome.h"

void WarFightMaxComfirm::open(bool, int, Callback<>) { sayStillToCome(); }
