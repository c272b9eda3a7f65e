/*
 * Answers questions about rewards and costs: their names, how counts grow with the level of the
 * main building or with an event, how much the player owns, and what he can buy. Descriptions come
 * from the XML tables and are looked up by the number of the type, while amounts come from the
 * player's global state. Nothing here changes that state, so results are only as fresh as the last
 * data stored there.
 */
#include "state/rewards.h"

#include <algorithm>
#include <cstdlib>

#include "config/CCDataTools.h"
#include "net/messages/character.h"
#include "state/activities.h"
#include "state/GlobelValue.h"
#include "state/items.h"
#include "state/smithy.h"

namespace CCDataTools {

CCXMLData getRewardInfo(int type) { return getType("Cost", type); }
std::string getRewardInfoName(int type) { return getRewardInfo(type).text("name"); }
// An empty name gets no blank. The cast matters because `char` can be signed, and then bytes from
// 0x80 on would be negative and count as smaller than the limit. Accented Latin letters begin with
// bytes below 0xe0, so such names do get a blank.
std::string counted(int64_t amount, const std::string& name) {
    constexpr uint8_t firstOfEastAsia = 0xe0;  // in UTF-8, all Chinese characters begin with a byte from here on
    const bool isSeparate = !name.empty() && uint8_t(name[0]) < firstOfEastAsia;
    return std::to_string(amount) + (isSeparate ? " " : "") + name;
}
std::vector<CCXMLData> getDropRates() { return getTypes("Rate"); }
bool getRewardCanXLvl(int type) {
    const CCXMLData cost = getRewardInfo(type);
    // The three texts are joined, so one picture of any kind is enough.
    return !(cost.text("icon") + cost.text("icon1") + cost.text("icon96")).empty();
}
// At level 50, a count of "100" gives 5000 if the type has a picture, otherwise 100.
int getRewardCanXLvlExt(const std::string& type, const std::string& count) {
    return std::atoi(count.c_str()) * (getRewardCanXLvl(std::atoi(type.c_str())) ? G::mainLevel() : 1);
}

// "6x1001x2" and "6x1001x3" become "6x1001x5", while "6x1002x1" stays separate. The merged rewards
// keep the order in which they first appeared.
std::vector<std::string> spliteRepeatReward(const std::vector<std::string>& rewards) {
    constexpr int olderItem = 22;
    struct Sum {
        std::string type, id;
        int count;
    };
    std::vector<Sum> sums;
    for (const std::string& reward : rewards) {
        auto parts = mySplit(reward, 'x');
        // Guarantees that `parts[1]` exists even for a malformed reward, and drops whatever
        // follows the third part.
        parts.resize(std::clamp<size_t>(parts.size(), 2, 3));
        const int type = std::atoi(parts[0].c_str());
        const bool isThing = Reward::isThing(type) || type == olderItem;
        // Only an amount with all three parts can grow. At level 20, "3x1x100" counts as 2000 and
        // "3x0x100" as 100.
        const bool grows = !isThing && parts.size() == 3 && std::atoi(parts[1].c_str());
        const int count = std::atoi(parts.back().c_str()) * (grows ? G::mainLevel() : 1);
        // Things must agree in type and id. For amounts the second part is no id, so the type
        // alone decides.
        const auto same = std::ranges::find_if(
            sums, [&](const Sum& sum) { return sum.type == parts[0] && (!isThing || sum.id == parts[1]); });
        if (same == sums.end())
            sums.push_back({parts[0], parts[1], count});
        else
            same->count += count;
    }
    std::vector<std::string> merged;
    for (const Sum& sum : sums) merged.push_back(sum.type + 'x' + sum.id + 'x' + std::to_string(sum.count));
    return merged;
}

bool isNeedMultiply(int rewardType) { return Reward::isAmount(rewardType, Reward::DailyRecharge); }
int getBuildRewardValue(int rewardType, int value) {
    const int event = G::ActInfo.kind;
    // Each kind of event doubles its own types: during event 2, 50 purple jades become 100, but
    // merit stays as it is.
    const bool isDoubled = (event == 3 && (rewardType == Reward::Merit || rewardType == Reward::Material)) ||
                           (event == 2 && rewardType == Reward::PurpleJade);
    return isDoubled ? value * 2 : value;
}

int64_t stockOf(int costType, int itemId) {
    const auto& player = G::charInfo;
    const auto& materials = G::g_RewardGeneralResourceInfo.counts;
    constexpr int Unknown = -1;
    switch (costType) {
// Each entry of the included list becomes one case that returns its `stock` expression. The
// expression is compiled inside this function and can use its local names, so check the list
// before renaming them. Two entries with the same number don't compile.
#define REWARD(number, name, content, category, screens, stock) \
    case number:                                                \
        return stock;
#include "state/RewardTypes.inc"
#undef REWARD
        default: return Unknown;
    }
}
std::string getCostInfoEnough(int costType, int amount, int itemId) {
    // A type with an unknown stock counts as -1, so it is reported as lacking even for an amount
    // of 0.
    if (stockOf(costType, itemId) >= amount) return "";
    const std::string name = getRewardInfoName(costType);
    // The number replaces a missing name because an empty result would mean that the player has
    // enough.
    return name.empty() ? std::to_string(costType) : name;
}
uint32_t getCostValueByCostType(int costType) {
    const Protocol::CharStocks& stocks = G::charInfo;
    switch (costType) {
        case Reward::Silver: return stocks.silver;
        case Reward::Gold: return stocks.gold;
        case Reward::Merit: return stocks.merit;
        case Reward::Prestige: return stocks.prestige;
        case Reward::Food: return stocks.food;
        default: return 0;
    }
}
int64_t getEpiphanyMaterialNumById(int materialId) {
    // The place in this array is the index into `counts`: 26 is at 0, 39 at 4 and 57 at 9. Keep
    // the order, and keep the 0, which holds place 3 without being a valid id.
    static constexpr int materials[] = {26, 27, 28, 0, 39, 40, 41, 55, 56, 57};
    const auto place = std::ranges::find(materials, materialId) - materials;
    if (!materialId || place == std::ssize(materials)) return -1;
    return G::g_RewardGeneralResourceInfo.counts[size_t(place)];
}
int CalCityDevelopMoney(int kind) {
    if (kind) return kind == 1 ? 100 : 0;
    const int level = G::mainLevel();
    // The upper limits are inclusive: level 80 still pays 50000, level 81 pays 100000.
    return level <= 80 ? 50000 : level <= 150 ? 100000 : level <= 180 ? 200000 : 500000;
}

static std::vector<CCXMLData> itemsOfCostType(int type) {
    return getXMLRootData(XML_NAME::Items).children("Item", "costType", type);
}
std::vector<CCXMLData> getPurpleCostItems() { return itemsOfCostType(Reward::PurpleJade); }
std::vector<CCXMLData> getOrangeCostItems() { return itemsOfCostType(Reward::OrangeJade); }
std::vector<CCXMLData> getCityWarCostItems() { return itemsOfCostType(Reward::DefencePoints); }
std::vector<CCXMLData> getCityBattleExItems(int type) {
    const CCXMLData goods = getXMLRootData(XML_NAME::CityFightExchange);
    if (type == 1) return getCityWarCostItems();
    if (type == 2) return goods.child("Resource").children("Item");
    if (type == 3) return goods.child("Etched").children("Item");
    if (type != 4) return {};
    auto people = getXMLRootData(XML_NAME::Famous).children("Famous");
    // People without a positive price in score are not for sale, so they are left out.
    std::erase_if(people, [](const CCXMLData& one) { return one.number("needScore") <= 0; });
    return people;
}
}  // namespace CCDataTools
