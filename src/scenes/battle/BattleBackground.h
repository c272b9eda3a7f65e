// The background of a replay: a picture of the place where the battle was fought.
#pragma once
#include "scenes/MapPicture.h"

struct PersonalBattleData;

class BattleBackground : public MapPicture {
public:
    BattleBackground(const PersonalBattleData& record, CCScene* scene, Callback<> ready);
};
