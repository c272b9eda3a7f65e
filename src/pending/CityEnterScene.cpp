/*
 * Has no battle menu, so callers must be ready for null.
 */
#include "features/city_battle/CityEnterScene.h"

CCNode* CityEnterScene::getBattleMenu() { return nullptr; }
