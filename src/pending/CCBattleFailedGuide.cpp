/*
 * Shows no guide, but leaves the current scene as soon as it is built.
 */
#include "features/area/CCBattleFailedGuide.h"

#include "engine/CCDirector.h"

CCBattleFailedGuide::CCBattleFailedGuide(int) { CCDirector::shared().popScene(); }
