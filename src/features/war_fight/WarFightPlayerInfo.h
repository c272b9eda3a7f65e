// The player's standing in the war, with the ways to its tabs, its rules and more food.
#pragma once
#include "features/war_fight/WarFight.h"

class WarFightPlayerInfo : public Dialog {
public:
    WarFightPlayerInfo();

private:
    void addRows();
    void OnClick(int tag) override;
    void exchangeFood(int orders);
};
