// The ranking of the war, which unfolds from the upper right corner of its map.
#pragma once
#include "features/war_fight/WarFight.h"

class WarFightRankPanel : public CCNode, public Widgets {
public:
    WarFightRankPanel();

private:
    void toggle();
    void selectTab(size_t tab);
    void turnPage(int step);
    void requestPage(int page, Waiting how = WithIndicator);
    void showPage();
    void addRank(const std::string& place, const Protocol::WorldCityRank& rank, float y, ccColor3B color);

    CCMenuItem *m_header, *m_panel;
    std::array<CCMenuItem*, 2> m_tabs;  // one for the player's lord and one for all lords; the selected tab is disabled
    CCNode *m_title, *m_tabMenu, *m_rows;
    CCSprite* m_arrow;
    CCLabelBMFont* m_pageLabel;
};
