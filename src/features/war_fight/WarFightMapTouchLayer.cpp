/*
 * Shows a panel with a city's facts while the player drags on the war map. A touch begins by
 * closing the old panel, the first move over a city of the map's menu builds a new one, and the
 * end of the touch closes it. The facts come from the config row and the world state of the city.
 * Effects with an end time become countdown labels, which a timer refreshes once a second.
 */
#include "features/war_fight/WarFightMapTouchLayer.h"

#include "config/lookups/battleMaps.h"
#include "features/war_fight/WarFightMapLayer.h"
#include "state/WorldWar.h"
#include "ui/Countdown.h"
#include "ui/FetchedPictures.h"
#include "ui/Numbers.h"

using namespace WarFight;

static constexpr CCSize TipSize{237, 366};

WarFightMapTouchLayer::WarFightMapTouchLayer(MyMenu* cityMenu) : m_cityMenu(cityMenu) {
    setTouchEnabled(true);
    schedule(&WarFightMapTouchLayer::timer, 1);
}
// Clears what an earlier touch may have left. Returning true claims the touch, without which
// cocos2d would send no moves and no end for it.
bool WarFightMapTouchLayer::ccTouchBegan(CCTouch* touch) {
    ccTouchEnded(touch);
    return true;
}
// The countdown labels hang in the panel, so the list must be emptied with it, or the next timer
// would write to labels that are gone.
void WarFightMapTouchLayer::ccTouchEnded(CCTouch*) {
    discard(m_tipPanel);
    m_countdowns.clear();
}
// Builds the panel once per touch, as later moves find m_tipPanel set and return.
void WarFightMapTouchLayer::ccTouchMoved(CCTouch* touch) {
    const CCMenuItem* item = m_cityMenu->getOnSelectItem();
    if (m_tipPanel || !item) return;
    CCPoint at = convertToNodeSpace(touch->getLocation());
    // The panel goes left of the finger if it fits there. At x = 200, 200 - 237 - 50 is below 0,
    // so it opens to the right with its left edge at 250.
    const bool opensRight = at.x - TipSize.width - 50 < 0;
    at.x += opensRight ? 50 : -50;
    if (at.y + TipSize.height / 2 > WarFightMapLayer::Size.height)
        at.y = WarFightMapLayer::Size.height - TipSize.height;
    at.y = std::max(at.y, TipSize.height / 2);
    m_tipPanel = addSized(this, "UI/a/a546.png", TipSize, at, opensRight ? LeftMiddle : RightMiddle);
    if (const CCXMLData row = CCDataTools::getWorldFightCityInfoById(item->getTag()))
        addFacts(row, CCDataTools::getWorldCityInfo(item->getTag()));
    timer();
}

void WarFightMapTouchLayer::addFacts(const CCXMLData& row, const Protocol::WorldCityInfo& city) {
    // Three uses of ten give a green 7; ten or more give a red 0.
    const auto usesLeft = [](int used) { return Piece{to_str(std::max(10 - used, 0)), used >= 10 ? Red : Green}; };
    const std::pair<const char*, Piece> facts[] = {
        {"worldfight.label.text305", {lordName(city.ownerLord), Cream}},
        {"worldfight.label.text306", defenceOf(int16_t(city.defence), row.number("defend"))},
        {"worldfight.label.text307", {row.text("repair"), White}},
        {"worldfight.label.text308", stateOf(city.inBattle == 1)},
        {"worldfight.label.text309", {Power().ration(row), Cream}},
        {"worldfight.label.text310", usesLeft(city.plot5Count)},
        {"worldfight.label.text311", usesLeft(city.plot2Count)}};
    std::vector<std::pair<const char*, int64_t>> effects{{"worldfight.label.text353", city.plot8EndTime},
                                                         {"worldfight.label.text354", city.plot10EndTime},
                                                         {"worldfight.label.text355", city.plot9EndTime}};
    // Ended effects must go before the first line is laid out, because the number left picks the
    // spacing.
    std::erase_if(effects, [](const auto& effect) { return effect.second <= CCDataUitls::serverTime(); });

    addLabel(m_tipPanel, row.text("name"), {TipSize.width / 2, 320}, White, 18);
    // Indexed by the count of running effects, 0 to 3, so that the lines fit the panel. Three
    // effects make ten lines, the last at 290 - 9 * 30 = 20. A further effect would need another
    // entry here.
    constexpr float spacings[] = {44, 37, 33, 30};
    constexpr CCPoint valueAt{158, 13.5f};
    float y = 290;
    const auto addLine = [&](const char* key) {
        CCSprite* line = addSized(m_tipPanel, "UI/a/a542_01.png", {217, 27}, {TipSize.width / 2, y});
        y -= spacings[effects.size()];
        addLabel(line, game_str(key), {50, 13.5f}, Straw);
        return line;
    };
    for (const auto& [key, value] : facts) addLabel(addLine(key), value.first, valueAt, value.second);
    for (const auto& [key, end] : effects)
        m_countdowns.emplace_back(addNumber(addLine(key), valueAt, Middle, Green), end);
}
void WarFightMapTouchLayer::timer(float) {
    for (const auto& [label, end] : m_countdowns) {
        showCountdown(label, end - CCDataUitls::serverTime());
    }
}
