/*
 * Shows the notice instead of entering the scene.
 */
#include "scenes/CCSeaCityScene.h"

#include "pending/StillToCome.h"

void CCSeaCityScene::enter() { sayStillToCome(); }
