// The rules of the city's defence.
#pragma once
#include "ui/Dialog.h"

class CityBattleIntroduce : public Dialog {
public:
    CityBattleIntroduce();

private:
    void build();
};
