// Two rankings of the players by their score: this week's and the total.
#pragma once
#include "ui/Widgets.h"

class CityBattleRankPanel : public CCLayer, public Widgets {
public:
    CityBattleRankPanel();
    static void openCityBattleRankPanel();
    static void closeCityBattleRankPanel();

private:
    enum Tab { Week, Total };
    void OnClick(int tab) override;
    void list(const auto& ranking);

    CCSprite* m_back;
    CCMenuItem* m_tabs[2];
};
