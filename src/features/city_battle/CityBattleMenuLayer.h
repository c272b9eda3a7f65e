// The menu over the map of a running city battle.
#pragma once
#include "app/CityBattleDraft.h"

class CityBattleMenuLayer {
public:
    static bool isCanZB() { return canDraftInCityBattle(); }
};
