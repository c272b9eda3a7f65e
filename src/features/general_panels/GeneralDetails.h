// The data that panels show about a general.
#pragma once
#include <cstdint>
#include <string>

#include "config/CCXMLData.h"
#include "engine/geometry.h"

namespace Protocol {
struct SGeneralInfo;
}

struct GeneralDetails {
    // Reads the table of generals. If the server has sent a record of this general, the level, the soldiers and so on
    // come from there.
    explicit GeneralDetails(uint32_t generalId);

    // Calculates the attributes after `times` reincarnations. If `byTenths` is true, the growth of one reincarnation is
    // first rounded down to one decimal place. Set it for the player's own generals.
    void grow(int times, bool byTenths);

    int quality() const { return row.number("qualityType"); }
    ccColor3B nameColor() const;
    std::string nameAndLevel() const;
    CCXMLData occupation() const;
    std::string soldierTypes() const;  // names of the two types of soldiers that belong to his occupation
    std::string skillName() const;
    std::string skillText() const;  // describes the effect at the skill's level

    uint32_t generalId;
    CCXMLData row;                                // empty if the table doesn't contain the id
    const Protocol::SGeneralInfo* own = nullptr;  // the record from the server; can be null
    std::string name;
    int level = 1, leader, strength, intellect, soldiers = 0, maxSoldiers;
    int occupationId, skillId, skillLevel = 0;
};
