// The map of a campaign: its opponents, who are beaten one after the other, and the portals to other campaigns.
//
//     CCGameCampainSence::enter(3, CCGameCampainSence::Normal);
#pragma once
#include "engine/CCLayer.h"

class CCGameCampainSence : public CCScene {
public:
    enum Kind { Normal = 1, Event, Harbour, Hard, Elite = 100 };

    // Elite campaigns are numbered 1 to 6, hard ones from 10001. The dialog of one army may open by itself.
    CCGameCampainSence(int campaignId, int kind, int openedArmy = -1);
    ~CCGameCampainSence() override;
    // In place of the running scene.
    static void enter(int campaignId, int kind, int openedArmy = -1);
    static void enterCurrent();         // the one that the player was in last
    static int kindOf(int campaignId);  // of one of the player's own
    static bool isAtSea();              // whether the harbour's city or one of its campaigns is shown

    static inline bool isInActivity = false;  // the campaign of an event is shown

    const int m_campaignId, m_kind;
};
