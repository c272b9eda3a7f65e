/*
 * Creates a new scene on each call, and keeps no reference to it.
 */
#include "login/CCreateCharacterScene.h"

CCScene* CCreateCharacterScene::node() { return make<CCreateCharacterScene>(); }
