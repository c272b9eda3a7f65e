/*
 * Shows the notice instead of entering, for any argument.
 */
#include "features/cross_server/CSBattleEnterScene.h"

#include "pending/StillToCome.h"

void CSBattleEnterScene::enter(int) { sayStillToCome(); }
