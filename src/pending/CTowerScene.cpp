/*
 * Leaves the scene through an action, once the constructor is done.
 */
#include "features/trials_tower/CTowerScene.h"

#include "engine/CCAction.h"
#include "engine/CCDirector.h"

CTowerScene::CTowerScene(unsigned) {
    runAction(Do::call([] { CCDirector::shared().popScene(); }));
}
