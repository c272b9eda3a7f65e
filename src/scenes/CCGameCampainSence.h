// The map of a campaign.
#pragma once
#include "engine/CCLayer.h"

class CCGameCampainSence : public CCScene {
public:
    enum Kind { Event = 2, Harbour = 3, Elite = 100 };

    CCGameCampainSence(int campaignId, int kind, int layerValue = -1);
    // In place of the running scene.
    static void enter(int campaignId, int kind);

    static inline bool isInActivity = false;  // the campaign of an event is shown

    const int m_kind;
};
