// The card of the opponent that was found: who he is, his generals, and whether he is ready.
#pragma once
#include "ui/Widgets.h"

class NewCityBattleOpponent : public CCNode, public Widgets {
public:
    NewCityBattleOpponent();
    void updateOpponet();  // after another match notice
    void setReadyState();

private:
    void addLineUp(CCNode* board);
    void updateReady(float);

    CCLabel* m_readyLabel = nullptr;
    size_t m_dotsHidden = 2;
};
