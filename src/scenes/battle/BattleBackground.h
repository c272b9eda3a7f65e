// The background of a replay. It depends on the kind and the place of the battle.
#pragma once
#include "scenes/MapPicture.h"

struct PersonalBattleData;

class BattleBackground : public MapPicture {
public:
    BattleBackground(const PersonalBattleData& record, CCScene* scene, Callback<> ready);
};
