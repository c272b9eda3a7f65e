// Over the map of a campaign: the way to the one before it, to those after it, and to its hard twin.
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
    CCMenuItemSprite *m_previous, *m_next;  // their tags are campaigns
    std::vector<int> m_nextCampaigns;
};
