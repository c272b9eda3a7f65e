/*
 * Finds the picture and name of a reward through the look() functions, which choose the
 * configuration table by reward type. getRewardIconPathAndNameAndCount() adds the count, and its
 * two variants and scourgeRewards() build on it. The knight tower chooses by kind instead. Amounts
 * that grow with the main building use its level at the time of the call, so a finished Reward
 * doesn't follow a later upgrade.
 */
#include "state/presentation.h"

#include <algorithm>
#include <tuple>

#include "config/game_str.h"
#include "config/lookups/battleMaps.h"
#include "config/lookups/campaigns.h"
#include "config/lookups/entries.h"
#include "config/lookups/equipment.h"
#include "config/lookups/harem.h"
#include "config/lookups/sea_trade.h"
#include "config/lookups/skills.h"
#include "state/GlobelValue.h"
#include "state/rewards.h"

namespace CCDataTools {

// A picture and a name. The name is empty if the tables don't contain the thing.
using Look = std::pair<std::string, std::string>;
static Look look(const CCXMLData& thing) { return {thing ? "Image/" + thing.text("icon") : "", thing.text("name")}; }
static Look lookOfEtching(int type, int id) { return {"Image/Item/" + getEtchIcon(type, id), getEtchName(type, id)}; }
// Types without a branch of their own, such as silver, get the general picture and name of their
// type, and `value` plays no part.
static Look look(int type, int value) {
    if (type == Reward::Item) return look(getItemInfo(value));
    if (Reward::isMaterial(type)) return {getShipImagePath(value), getMaterialName(value)};
    if (Reward::isEtching(type)) return lookOfEtching(type, value);
    if (type == Reward::FamousPerson) return look(getFamousProperty(value));
    if (type == Reward::AttributeStone) return look(getAttStoneInfoById(value));
    if (type == Reward::SkillCard) return look(getSkillCardInfoById(value));
    return {getRewardInfo(type).text("icon1"), getRewardInfoName(type)};
}

Reward getRewardIconPathAndNameAndCount(int type, int value, std::optional<int64_t> count) {
    const auto [icon, name] = look(type, value);
    // Only an absent count is replaced. An explicit 0 stays 0.
    return {type, value, icon, name, count.value_or(Reward::isThing(type) ? 1 : value)};
}
Reward getRewardIconPathAndNameAndCount1(int type, int value, int count) {
    const bool isThing = Reward::isThing(type);
    // Silver with value 1 and count 500 gives 15000 at level 30, but 500 with any other value. A
    // thing is never multiplied, because its value is an id that may happen to be 1.
    const int64_t times = !isThing && value == 1 ? G::mainLevel() : 1;
    return getRewardIconPathAndNameAndCount(type, value, isThing && !count ? 1 : count * times);
}
Reward getRewardIconPathAndNameAndCount2(int type, int value) {
    Reward reward = getRewardIconPathAndNameAndCount(type, value);
    if (type == Reward::FamousPerson) reward.effect = getFamousProperty(value).text("effect");
    // look() has no branch for generals, so the picture, name and count from the first call are
    // replaced here.
    if (type == Reward::General) std::tie(reward.icon, reward.name) = look(getGeneralInfo(value)), reward.count = 1;
    return reward;
}

int64_t growthOfReward(const CCXMLData& reward) {
    const int times = reward.number("multiplyLv");
    // 1 gives the level, 3 gives 3, and 0 or less gives 1, so that the amount is never wiped out.
    return times == 1 ? G::mainLevel() : std::max(times, 1);
}

static Look lookOfKnightTower(int type, int kind, int value) {
    // An unknown type yields two empty texts, whatever the kind.
    if (!getRewardInfo(type)) return {};
    if (kind == 1) return look(getItemInfo(value));
    if (kind == 2) return lookOfEtching(type, value);
    return {getRewardInfo(type).text("icon1"), getRewardInfoName(type) + " * " + to_str(value)};
}
std::string getKnightTowerRewardImagePath(int type, int kind, int value) {
    return lookOfKnightTower(type, kind, value).first;
}
std::string getKnightTowerRewardString(int type, int kind, int value) {
    return lookOfKnightTower(type, kind, value).second;
}

std::string getTowerDropGood(int floor) {
    // Guards without a drop, or with an item that the tables don't contain, are passed over.
    for (const CCXMLData& guard : getTowerGuardInfos(floor))
        if (const CCXMLData drop = guard.child("DropItem"))
            if (const CCXMLData item = getItemInfo(drop.number("itemId"))) return item.text("name");
    return "";
}

std::vector<Reward> scourgeRewards(const CCXMLData& event) {
    std::vector<Reward> rewards;
    for (const CCXMLData& reward : event.children("Reward")) {
        const int type = reward.number("costType"), value = reward.number("value");
        // The value may have a fraction: 2.5 at level 31 gives 77, because the cast cuts off the
        // rest. For a thing the result is ignored, as its value is an id.
        const int amount = int(float(G::mainLevel()) * float(reward.decimal("value")));
        rewards.push_back(getRewardIconPathAndNameAndCount(type, Reward::isThing(type) ? value : amount));
    }
    return rewards;
}
static std::string rewardLine(const CCXMLData& event) {
    std::string line;
    for (const Reward& reward : scourgeRewards(event))
        line += (line.empty() ? "" : " ") + counted(reward.count, reward.name);
    return line;
}
std::vector<std::string> getScourgeRewardInfoById(int eventId) {
    const CCXMLData event = getScourgeEventInfoById(eventId);
    // An unknown event gives an empty list, not two empty texts, so check the size before using an
    // index.
    if (!event) return {};
    return {rewardLine(event), rewardLine(event.child("GoldReward"))};
}

}  // namespace CCDataTools
