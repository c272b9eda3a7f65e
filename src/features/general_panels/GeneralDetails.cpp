/*
 * Collects what panels show about one general. The constructor reads the row of the table first
 * and then, if there is a record from the server, replaces the level, soldiers and attributes with
 * the values of that record. The other methods look up names and texts from the ids stored here,
 * so a caller that changes `occupationId`, `skillId` or `skillLevel` afterwards also changes their
 * results.
 */
#include "features/general_panels/GeneralDetails.h"

#include "config/CCDataTools.h"
#include "config/game_str.h"
#include "config/lookups/entries.h"
#include "config/lookups/skills.h"
#include "config/lookups/types.h"
#include "net/messages/generals.h"
#include "state/ownGeneral.h"
#include "ui/colorOfQuality.h"

GeneralDetails::GeneralDetails(uint32_t id)
    : generalId(id),
      row(CCDataTools::getGeneralInfo(int(id))),
      name(row.text("name")),
      leader(row.number("leader")),
      strength(row.number("strength")),
      intellect(row.number("intellect")),
      maxSoldiers(row.number("soldierNum")),
      occupationId(row.number("occupationType")),
      skillId(row.number("skillId")) {
    own = ownGeneral(id);
    if (!own) return;
    level = own->level;
    soldiers = own->curSoldiers;
    maxSoldiers = own->maxSoldiers;
    skillLevel = own->skillLevel;
    // `grow` assigns the attributes from the table's values and would overwrite the bonuses, so it
    // has to run before they are added.
    grow(own->reincarnationCount, true);
    leader += own->addLeader;
    strength += own->addStrength;
    intellect += own->addIntellect;
}

void GeneralDetails::grow(int times, bool byTenths) {
    const auto grown = [&](const char* base, const char* growth) {
        const double step = row.decimal(growth);
        // With a growth of 1.25, a base of 50 and 4 times, tenths give 12 * 4 / 10 = 4 in whole
        // numbers, so the result is 54. Without them, 4 * 1.25 = 5 leads to 55.
        const float grown = byTenths ? float(int(step * 10) * times / 10) : float(times) * float(step);
        return int(grown + float(row.decimal(base)));
    };
    leader = grown("leader", "leaderIncrease");
    strength = grown("strength", "strengthIncrease");
    intellect = grown("intellect", "intellectIncrease");
}

ccColor3B GeneralDetails::nameColor() const { return colorOfQuality(quality()); }
std::string GeneralDetails::nameAndLevel() const { return name + std::to_string(level) + game_str("eq.lvl"); }
CCXMLData GeneralDetails::occupation() const { return CCDataTools::getOccupationInfo(occupationId); }
std::string GeneralDetails::soldierTypes() const {
    // Goes from the occupation to the soldier's row, and from that row's type to the name.
    const auto kind = [&](const char* attribute) {
        const CCXMLData soldier = CCDataTools::getSoldierInfo(occupation().number(attribute));
        return CCDataTools::getSoldierType(soldier.number("type")).text("name");
    };
    return kind("soldierId1") + "," + kind("soldierId2");
}
std::string GeneralDetails::skillName() const { return CCDataTools::getSkillInfo(skillId).text("name"); }
std::string GeneralDetails::skillText() const {
    return CCDataTools::getSkillTotalDesByIdAndLvl(skillId, skillLevel,
                                                   CCDataTools::getSkillInfo(skillId).text("tooltip"));
}
