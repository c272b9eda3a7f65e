// Lists the battle reports of the player's armies.
#pragma once
#include "features/war_fight/WarFight.h"

class WarFightReportInfoPanel : public CCLayer, public Widgets {
public:
    explicit WarFightReportInfoPanel(CCPoint corner);
    void registerWithTouchDispatcher() override { TouchDispatcher::shared().addTargeted(this, 0, true); }
    bool ccTouchBegan(CCTouch* touch) override;

private:
    void showReports();
    void loadMsg(float);
    void onHrefClick(const std::string& link);

    CCSprite* m_back;
    WarFight::ScrollList* m_list = nullptr;
    CCNode* m_top = nullptr;
    std::vector<Protocol::WorldCityBattleReport> m_waiting;  // reports without a row yet; each frame builds one row
    int m_rows = 0;
};
