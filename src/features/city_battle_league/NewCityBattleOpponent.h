// The card of the player's opponent in the league.
#pragma once
#include "ui/Widgets.h"

class NewCityBattleOpponent : public CCNode, public Widgets {
public:
    NewCityBattleOpponent();
    void updateOpponet();  // call it after each new match notice
    void setReadyState();

private:
    void addLineUp(CCNode* board);
    void updateReady(float);

    CCLabel* m_readyLabel = nullptr;
    size_t m_dotsHidden = 2;
};
