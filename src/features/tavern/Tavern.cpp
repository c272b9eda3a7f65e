/*
 * Holds the rules for prices and limits of the tavern, and builds the titles and rows of its lists
 * of generals. The limit comes from mostOf, and both a single lesson and the list of generals are
 * checked against it. Titles and rows take their x positions from a Columns value, so each screen
 * can place them differently.
 */
#include "features/tavern/Tavern.h"

#include <algorithm>

#include "config/lookups/entries.h"
#include "config/lookups/types.h"
#include "net/messages/generals.h"
#include "net/messages/tavern.h"

using namespace Protocol;

int64_t Tavern::talkCost(int32_t talksUsed) {
    // The first six talks are free. With 6 used, the price before the discount is 5 * 6 - 25 = 5,
    // with 7 it is 10, and from 15 on it stays at 50. The inner limit of 100 keeps the
    // multiplication from overflowing.
    return talksUsed < 6 ? 0
                         : G::s_getDiscountedValue(Discount::Tavern, std::min(5 * std::min(talksUsed, 100) - 25, 50));
}

std::string Tavern::attributeName(int attribute) { return CCDataTools::getEffectType(attribute).text("name"); }
std::string Tavern::Lesson::text() const { return attributeName(attribute) + "+" + to_str(amount); }
Tavern::Lesson Tavern::lessonOf(int npcId) {
    const CCXMLData lesson = CCDataTools::getGameNPCDialog(npcId).child("Effect").child("Attr");
    return {lesson.number("effectType"), lesson.number("effectValue")};
}
int32_t Tavern::mostOf(const SGeneralInfo& general, int attribute) {
    // Three reincarnations allow 12000 soldiers or 6 points of another attribute. Without a
    // reincarnation the limit is 0.
    return general.reincarnationCount * (attribute == TavernSoldiers ? 4000 : 2);
}
bool Tavern::Lesson::suits(const SGeneralInfo& general) const {
    const auto bonus = tavernBonus(attribute);
    // Stricter than a test for free room: with a bonus of 5 and a limit of 6, a lesson of 2
    // doesn't suit, although one point would still fit.
    return bonus && general.*bonus + amount <= mostOf(general, attribute);
}

CCXMLData Tavern::rowOf(const TavernNpcInfo& guest) {
    // Generals and other guests have separate tables, so an id means nothing without the kind.
    return guest.kind == TavernNpcInfo::General ? CCDataTools::getGeneralInfo(int(guest.id))
                                                : CCDataTools::getGameNPCDialog(int(guest.id));
}

void Tavern::addTitles(Widgets& screen, CCNode* bar, const Columns& columns) {
    const std::pair<const char*, float> titles[] = {
        {"dialog.tavern.Hero", columns.name},           {"dialog.tavern.captain", columns.leader},
        {"dialog.tavern.force", columns.strength},      {"dialog.tavern.Intelligence", columns.intellect},
        {"dialog.tavern.soliderNum", columns.soldiers}, {"dialog.tavern.rebornNum", columns.reincarnations}};
    for (const auto& [key, x] : titles) screen.addLabel(bar, game_str(key), {x, middle(bar).y}, Sand);
}
std::array<CCLabel*, 4> Tavern::addGeneral(Widgets& screen, CCNode* row, const SGeneralInfo& general,
                                           const Columns& columns) {
    const auto addCell = [&](const std::string& text, float x) {
        return screen.addLabel(row, text, {x, middle(row).y});
    };
    screen.addMultiLineLabel(row, general.name.str(), {70, 49}, {columns.name, middle(row).y}, White, AlignCentre);
    addCell(to_str(general.reincarnationCount), columns.reincarnations);
    // Callers write the values by index, so this order is fixed. The reincarnations aren't
    // returned, as a lesson doesn't change them.
    return {addCell("", columns.leader), addCell("", columns.strength), addCell("", columns.intellect),
            addCell("", columns.soldiers)};
}
