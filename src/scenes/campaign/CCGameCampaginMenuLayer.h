// Buttons on a campaign's map for the previous and the next campaign, and for its hard or normal version.
#pragma once
#include <vector>

#include "ui/Widgets.h"

class CCGameCampainLayer;

class CCGameCampaginMenuLayer : public CCLayer, Widgets {
public:
    explicit CCGameCampaginMenuLayer(const CCGameCampainLayer* map);

private:
    void addHardSwitch(CCMenu* menu);
    void checkCampagin(float);
    void menuPreCallback(CCObject* button);
    void menuNextCallback(CCObject* button);
    void gotoHardCampaginCallback(CCObject* button);

    const CCGameCampainLayer* const m_map;
    CCMenuItemSprite *m_previous, *m_next;  // each has the number of its campaign as its tag
    std::vector<int> m_nextCampaigns;
};
