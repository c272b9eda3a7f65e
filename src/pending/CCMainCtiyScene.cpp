/*
 * Builds a scene whose constructor adds only the layer for connection errors.
 */
#include "scenes/CCMainCtiyScene.h"

#include "login/CCSocketErrorLayer.h"

CCMainCtiyScene::CCMainCtiyScene() { addChild(make<CCSocketErrorLayer>()); }
