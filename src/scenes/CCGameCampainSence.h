// The map of a campaign, with its opponents and the portals to other campaigns.
//
//     CCGameCampainSence::enter(3, CCGameCampainSence::Normal);
#pragma once
#include "engine/CCLayer.h"

class CCGameCampainSence : public CCScene {
public:
    enum Kind { Normal = 1, Event, Harbour, Hard, Elite = 100 };

    // Elite campaigns have the numbers 1 to 6, hard ones start at 10001. `openedArmy` is the opponent whose dialog
    // opens when the map is ready, -1 for none.
    CCGameCampainSence(int campaignId, int kind, int openedArmy = -1);
    ~CCGameCampainSence() override;
    // Replaces the running scene.
    static void enter(int campaignId, int kind, int openedArmy = -1);
    static void enterCurrent();         // the player's current campaign on land
    static int kindOf(int campaignId);  // returns Normal, Harbour or Hard
    static bool isAtSea();              // true if the scene on the screen is the harbour or one of its campaigns

    static inline bool isInActivity = false;  // true in an event's campaign; the travel board resets it

    const int m_campaignId, m_kind;
};
