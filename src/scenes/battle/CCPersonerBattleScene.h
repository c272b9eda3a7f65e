// Plays the battle of two armies, whose record `GlobelValue::reportId` names. Pushed over the running scene; it pops
// itself.
#pragma once
#include "engine/CCLayer.h"

class CCPersonerBattleScene : public CCScene {
public:
    CCPersonerBattleScene();
};
