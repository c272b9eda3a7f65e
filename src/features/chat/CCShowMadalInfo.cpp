/*
 * Shows a medal's icon, name and effects in one frame. The id decides which table find() reads and
 * how effectsOf() collects the lines: a senior medal has exactly two, and an ordinary one has a
 * line for each entry of its list. The constructor then places the lines without regard to the
 * kind.
 */
#include "features/chat/CCShowMadalInfo.h"

#include <cmath>

#include "config/lookups/entries.h"
#include "config/lookups/types.h"
#include "state/EffectType.h"
#include "web/CCReourceManager.h"

static constexpr int lastOrdinary = 999;

// A rate of 0.15 is shown as "+15%". Rounding matters, because 0.29 * 100 is slightly below 29 and
// would be cut to 28.
static std::string effectLine(int type, double value) {
    const CCXMLData effect = CCDataTools::getEffectType(type);
    const bool isPercentage = EffectType::isRateOfMedal(type);
    const std::string number = to_str(std::lround(isPercentage ? value * 100 : value));
    return effect.text(isPercentage ? "display" : "name") + "+" + number + (isPercentage ? "%" : "");
}

// Returns the effect that grows with the level of a senior medal, including a bonus for every ten levels.
static int getEffectValByLvlAndId(const CCXMLData& medal, int level) {
    const std::vector<int> values = CCDataTools::splitNumbers(medal.text("effectValue2"), '|'),
                           bonuses = CCDataTools::splitNumbers(medal.text("actAttr"), '|');
    // Levels count from 1, so with "10|20|30" level 2 gives 20. A level outside the list gives 0.
    int value = level >= 1 && size_t(level) <= values.size() ? values[size_t(level) - 1] : 0;
    // Level 25 adds the first two bonuses, and level 9 adds none.
    for (size_t i = 0; i < bonuses.size() && int(i) < level / 10; ++i) value += bonuses[i];
    return value;
}

static std::vector<std::string> effectsOf(const CCXMLData& medal, bool isSenior, int level) {
    // The effect that grows with the level comes first, then the constant one.
    if (isSenior)
        return {effectLine(medal.number("attrType2"), getEffectValByLvlAndId(medal, level)),
                effectLine(medal.number("attrType"), medal.decimal("effectValue"))};
    std::vector<std::string> lines;
    for (const CCXMLData& effect : medal.child("Effects").children("Effect")) {
        // An effect with techId 0 gets no name in brackets before it.
        const int tech = effect.number("techId");
        lines.push_back((tech ? "(" + CCDataTools::getGameTech(tech).text("name") + ")" : "") +
                        effectLine(effect.number("effectType"), effect.decimal("value")));
    }
    return lines;
}

CCXMLData CCShowMadalInfo::find(int medalId) {
    return medalId > lastOrdinary ? CCDataTools::getSeniorMedalById(medalId) : CCDataTools::getMedalInfo(medalId);
}

CCShowMadalInfo::CCShowMadalInfo(int medalId, int level) {
    const CCXMLData medal = find(medalId);
    // An unknown id leaves the layer empty and without touches, so a tap wouldn't close it. Check
    // the id with find() before creating the layer.
    if (!medal) return;
    const bool isSenior = medalId > lastOrdinary;
    setTouchEnabled(true);

    CCSprite* frame = addSprite(this, "UI/a/a219.png", {315, 70}, BottomLeft);
    const std::string icon = medal.text("icon");  // the table writes "Medal/md_01.png", but the folder is Image/medal
    // Without a slash, find() returns npos, and adding 1 gives 0, so the whole name is kept.
    add(frame, CCReourceManager::spriteWithFile("Image/medal/" + icon.substr(icon.find('/') + 1)),
        {45, middle(frame).y});
    CCLabel* title = addLabel(frame, game_str("dialog.medal.text1"), {110, 65}, White, 14);
    // The title is centred at 110, so half its width leads to its right edge, where the name
    // begins.
    addLabel(frame, medal.text("name") + (isSenior ? " Lv" + to_str(level) : ""),
             {110 + title->getContentSize().width / 2, 65}, White, AlignLeft, 14);
    float y = 45;
    for (const std::string& line : effectsOf(medal, isSenior, level)) {
        addMultiLineLabel(frame, line, {200, 20}, {193, y}, {255, 102, 0}, AlignLeft, 18);
        y -= 20;
    }
}
// ccTouchBegan() accepts every touch, so a tap beside the frame closes the layer, too.
void CCShowMadalInfo::registerWithTouchDispatcher() { TouchDispatcher::shared().addTargeted(this, 0, true); }
