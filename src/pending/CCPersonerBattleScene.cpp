/*
 * Shows the notice and then leaves again.
 */
#include "scenes/battle/CCPersonerBattleScene.h"

#include "engine/CCAction.h"
#include "engine/CCDirector.h"
#include "pending/StillToCome.h"

CCPersonerBattleScene::CCPersonerBattleScene() {
    sayStillToCome();
    // The pop waits in an action, because the caller can't show the scene until this constructor
    // has returned. A pop right here would hit the scene before it.
    runAction(Do::call([] { CCDirector::shared().popScene(); }));
}
