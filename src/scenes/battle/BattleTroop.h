// One general's troop on the field of a replayed battle: where it stands, and what the replay has made of it so far.
#pragma once
#include <map>

#include "engine/geometry.h"

class CCSprite;
struct GeneralInfo;

struct BattleTroop {
    static constexpr int Badge = 880325;  // its tag in the block

    const GeneralInfo* general{};    // null where nobody stands
    CCPoint place;                   // of the block
    CCSprite* block{};               // nine figures with the tags 0 to 8, and the badge
    std::map<int, CCSprite*> buffs;  // their markers, by type; 0 is full morale
    int64_t soldiers{};
    int mostSoldiers{};
    int morale{};      // full at 100, and may pass it
    CCRect touchArea;  // in points of the window

    CCPoint middle() const { return place + CCPoint{80, -31}; }
    bool showsBuff(int type) const;
    // Shows as many figures as there are soldiers for; without any the block goes, with all markers.
    void updateFigures() const;
};
