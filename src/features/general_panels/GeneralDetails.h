// What information panels tell of a general: one of the player's own, one whom he could have, or one that somebody else
// has shown him.
#pragma once
#include <cstdint>
#include <string>

#include "config/CCXMLData.h"
#include "engine/geometry.h"

namespace Protocol {
struct SGeneralInfo;
}

struct GeneralDetails {
    // The player's own where he has him, otherwise as the table describes him.
    explicit GeneralDetails(uint32_t generalId);

    // With every reincarnation his attributes grow. The player's own count whole tenths of a point.
    void grow(int times, bool byTenths);

    int quality() const { return row.number("qualityType"); }
    ccColor3B nameColor() const;
    std::string nameAndLevel() const;
    CCXMLData occupation() const;
    std::string soldierTypes() const;  // the two that his occupation leads
    std::string skillName() const;
    std::string skillText() const;  // with what the skill does at its level

    uint32_t generalId;
    CCXMLData row;                                // empty where nobody has this number
    const Protocol::SGeneralInfo* own = nullptr;  // null for all but the player's own
    std::string name;
    int level = 1, leader, strength, intellect, soldiers = 0, maxSoldiers;
    int occupationId, skillId, skillLevel = 0;
};
