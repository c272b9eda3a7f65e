// What a replayed battle is seen on: the picture of the place where it was fought.
#pragma once
#include "scenes/MapPicture.h"

struct PersonalBattleData;

class BattleBackground : public MapPicture {
public:
    BattleBackground(const PersonalBattleData& record, CCScene* scene, Callback<> ready);
};
