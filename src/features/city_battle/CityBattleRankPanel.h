// Who has earned most in the defence of the city, this week and ever. It shows what the lobby has asked for.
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
    void addPlace(float y, const std::string& rank, int64_t credit, const std::string& name, int country,
                  ccColor3B color);

    CCSprite* m_back;
    CCMenuItem* m_tabs[2];
};
