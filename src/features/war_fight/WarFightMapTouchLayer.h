// Shows a city's data on the war map when the player touches the city and moves his finger.
#pragma once
#include "features/war_fight/WarFight.h"

class WarFightMapTouchLayer : public CCLayer, public Widgets {
public:
    explicit WarFightMapTouchLayer(MyMenu* cityMenu);
    void registerWithTouchDispatcher() override { TouchDispatcher::shared().addTargeted(this, 0, false); }
    bool ccTouchBegan(CCTouch* touch) override;
    void ccTouchMoved(CCTouch* touch) override;
    void ccTouchEnded(CCTouch*) override;
    void ccTouchCancelled(CCTouch* touch) override { ccTouchEnded(touch); }

private:
    void addFacts(const CCXMLData& row, const Protocol::WorldCityInfo& city);
    void timer(float = 0);

    MyMenu* const m_cityMenu;
    CCSprite* m_tipPanel = nullptr;
    std::vector<std::pair<CCLabelBMFont*, int64_t>> m_countdowns;  // each label with its end time
};
