// Shows the rules of the city battle.
#pragma once
#include "ui/Dialog.h"

class CityBattleIntroduce : public Dialog {
public:
    CityBattleIntroduce();

private:
    void build();
};
