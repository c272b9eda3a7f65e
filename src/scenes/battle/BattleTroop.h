// The troop of one general in a replay.
#pragma once
#include <map>

#include "engine/geometry.h"

class CCSprite;
struct GeneralInfo;

struct BattleTroop {
    static constexpr int Badge = 880325;  // the tag of the badge among the children of `block`

    const GeneralInfo* general{};    // null if this position of the formation is empty
    CCPoint place;                   // the top left corner of `block`
    CCSprite* block{};               // nine soldiers with the tags 0 to 8, and the badge
    std::map<int, CCSprite*> buffs;  // the animations of the buffs, by type; type 0 is full morale
    int64_t soldiers{};
    int mostSoldiers{};
    int morale{};      // full at 100, but can be higher
    CCRect touchArea;  // in pixels of the window

    CCPoint middle() const { return place + CCPoint{80, -31}; }
    bool showsBuff(int type) const;
    // Updates how many of the nine soldiers are visible. A fallen troop is hidden.
    void updateFigures() const;
};
