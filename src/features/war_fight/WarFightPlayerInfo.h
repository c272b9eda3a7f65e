// The player's status in the war, with buttons that lead to the tabs and the rules. He can also exchange war orders, a
// currency of the war, for food here.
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
