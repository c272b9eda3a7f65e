/*
 * Turns the type and value of a reward into picture path, name and count, ready for the screen.
 * Most functions first call show, which picks the table by type and notes in isThing whether the
 * value is an id or an amount. They then derive the count from that flag, each by its own rule.
 * Knight tower rewards choose by kind instead, and event rewards are joined into one line of text.
 */
#include "config/lookups/presentation.h"

#include <algorithm>

#include "app/GlobelValue.h"
#include "config/game_str.h"
#include "config/lookups/battleMaps.h"
#include "config/lookups/campaigns.h"
#include "config/lookups/entries.h"
#include "config/lookups/equipment.h"
#include "config/lookups/harem.h"
#include "config/lookups/rewards.h"
#include "config/lookups/ships.h"
#include "config/lookups/skills.h"

namespace CCDataTools {

namespace {
// If isThing is true, the value was an id and the count must come from elsewhere. If it is false,
// the value itself is an amount. The default lets initialisers with only two members describe
// things.
struct Shown {
    std::string icon, name;
    bool isThing = true;
};
}  // namespace

// An unknown thing has neither name nor picture.
static Shown show(const CCXMLData& thing) { return {thing ? "Image/" + thing.text("icon") : "", thing.text("name")}; }
static Shown showEtching(int type, int id) { return {"Image/Item/" + getEtchIcon(type, id), getEtchName(type, id)}; }

// The cases listed here are the types whose value is an id. A type that falls to the default has
// its value treated as an amount, so a new kind of thing needs its own case, or its id would
// appear as the count.
static Shown show(int type, int value) {
    switch (type) {
        case 6: return show(getItemInfo(value));
        case 24:
        case 25:
        case 34: return {getShipImagePath(value), getMaterialName(value)};
        case 29:
        case 30:
        case 31: return showEtching(type, value);
        case 32: return show(getFamousProperty(value));
        case 42: return show(getMaterialInfo(value));
        case 50: return show(getAttStoneInfoById(value));
        case 53: return show(getSkillCardInfoById(value));
        default: return {getRewardInfo(type).text("icon1"), getRewardInfoName(type), false};
    }
}

// With a value of 500, type 6 gives the count "1" because 500 is an item's id, while type 1 gives
// "500".
std::vector<std::string> getRewardIconPathAndNameAndCount(int type, int value, bool withKind) {
    const Shown shown = show(type, value);
    std::vector<std::string> texts{shown.icon, shown.name, to_str(shown.isThing ? 1 : value)};
    if (withKind) texts.push_back(shown.isThing ? "1" : "0");
    return texts;
}
std::vector<std::string> getRewardIconPathAndNameAndCount1(int type, int value, int count) {
    const Shown shown = show(type, value);
    if (shown.isThing && count == 0) count = 1;
    // For an amount, the value is only a flag here: a count of 20 with value 1 at main level 30
    // becomes 600.
    if (!shown.isThing && value == 1) count *= G::mainLevel();
    return {shown.icon, shown.name, to_str(count)};
}
std::vector<std::string> getRewardIconPathAndNameAndCount2(int type, int value) {
    // Type 7 is caught here because show would take the general's id for an amount. The result has
    // four texts for every type, and the last is empty except for type 32.
    const Shown shown = type == 7 ? show(getGeneralInfo(value)) : show(type, value);
    return {shown.icon, shown.name, to_str(shown.isThing ? 1 : value),
            type == 32 ? getFamousProperty(value).text("effect") : ""};
}

int64_t growthOfReward(const CCXMLData& reward) {
    const int times = reward.number("multiplyLv");
    // A multiplier of 0 or less counts as 1, so such a reward keeps its plain amount; 5 multiplies
    // by 5.
    return times == 1 ? G::mainLevel() : std::max(times, 1);
}
static int64_t amountOf(const CCXMLData& reward, const Shown& shown) {
    // A thing's value is its id, so its number comes from "num" and is at least 1. An amount may
    // be a fraction, and the product is cut off only at the end: 2.5 at growth 3 gives 7.
    const double one = shown.isThing ? std::max(reward.number("num"), 1) : reward.decimal("value");
    return int64_t(one * double(growthOfReward(reward)));
}
static Shown shownBy(const CCXMLData& reward) { return show(reward.number("costType"), reward.number("value")); }
int64_t amountOfReward(const CCXMLData& reward) { return amountOf(reward, shownBy(reward)); }
std::string getRewardCaption(const CCXMLData& reward) {
    const Shown shown = shownBy(reward);
    return shown.name + "*" + to_str(amountOf(reward, shown));
}

static Shown showOfKnightTower(int type, int kind, int value) {
    // The type must be known even for items and etchings, otherwise picture and name stay empty.
    // For amounts the name already contains the number.
    if (!getRewardInfo(type)) return {};
    if (kind == 1) return show(getItemInfo(value));
    if (kind == 2) return showEtching(type, value);
    return {getRewardInfo(type).text("icon1"), getRewardInfoName(type) + " * " + to_str(value)};
}
std::string getKnightTowerRewardImagePath(int type, int kind, int value) {
    return showOfKnightTower(type, kind, value).icon;
}
std::string getKnightTowerRewardString(int type, int kind, int value) {
    return showOfKnightTower(type, kind, value).name;
}

std::string getTowerDropGood(int floor) {
    // A guard without a drop, or whose drop is not a known item, is skipped and the search goes on
    // with the next guard.
    for (const CCXMLData& guard : getTowerGuardInfos(floor))
        if (const CCXMLData drop = guard.child("DropItem"))
            if (const CCXMLData item = getItemInfo(drop.number("itemId"))) return item.text("name");
    return "";
}

static std::string rewardLine(const CCXMLData& event) {
    std::string line;
    for (const CCXMLData& reward : event.children("Reward")) {
        // The fraction is lost before the lookup: level 11 times 1.5 gives 16. In the texts below,
        // index 2 is the count and index 1 the name.
        const int amount = int(float(G::mainLevel()) * float(reward.decimal("value")));
        const auto texts = getRewardIconPathAndNameAndCount(reward.number("costType"), amount, false);
        line += (line.empty() ? "" : " ") + texts[2] + texts[1];
    }
    return line;
}
std::vector<std::string> getScourgeRewardInfoById(int eventId) {
    const CCXMLData event = getScourgeEventInfoById(eventId);
    if (!event) return {};
    return {rewardLine(event), rewardLine(event.child("GoldReward"))};
}

}  // namespace CCDataTools
