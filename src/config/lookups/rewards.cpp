/*
 * Sorts rewards and costs by their type numbers, scales and merges them, and compares costs with
 * what the player owns. Stocks, the main building's level and the current event are read from the
 * globals in G, which must be filled before the results mean anything; nothing here changes them.
 * Several functions keep their own list of type numbers, so a new type has to be considered in
 * each of them.
 */
#include "config/lookups/rewards.h"

#include <algorithm>
#include <cstdlib>

#include "app/GlobelValue.h"
#include "config/CCDataTools.h"
#include "config/lookups/entries.h"
#include "net/messages/character.h"
#include "state/activities.h"
#include "state/items.h"
#include "state/smithy.h"

namespace CCDataTools {

CCXMLData getRewardInfo(int type) { return getType("Cost", type); }
std::string getRewardInfoName(int type) { return getRewardInfo(type).text("name"); }
std::vector<CCXMLData> getDropRates() { return getTypes("Rate"); }
// One filled picture attribute out of the three is enough, which is why the texts are joined
// before the test.
bool getRewardCanXLvl(int type) {
    const CCXMLData cost = getRewardInfo(type);
    return !(cost.text("icon") + cost.text("icon1") + cost.text("icon96")).empty();
}
// At main level 30, a count of "20" gives 600 for a type with a picture and 20 for any other. Text
// that is not a number counts as 0.
int getRewardCanXLvlExt(const std::string& type, const std::string& count) {
    return std::atoi(count.c_str()) * (getRewardCanXLvl(std::atoi(type.c_str())) ? G::mainLevel() : 1);
}

template <size_t N>
static bool isOneOf(const int (&types)[N], int type) {
    return std::ranges::find(types, type) != std::end(types);
}

// The result has growth already worked in but keeps the flag, so don't pass it through again: at
// level 30, "3x1x20" becomes "3x1x600", and a second pass would multiply it once more.
std::vector<std::string> spliteRepeatReward(const std::vector<std::string>& rewards) {
    static constexpr int things[] = {6, 22, 24, 25, 29, 30, 31, 34, 42, 50, 53};
    struct Sum {
        std::string type, id;
        int count;
    };
    std::vector<Sum> sums;
    for (const std::string& reward : rewards) {
        auto parts = mySplit(reward, 'x');
        // Guarantees that parts[1] exists even for a malformed reward, and drops whatever follows
        // the third part.
        parts.resize(std::clamp<size_t>(parts.size(), 2, 3));
        const bool isThing = isOneOf(things, std::atoi(parts[0].c_str()));
        // The middle part is a flag only for goods with three parts. For things it is an id, and
        // in the short form it is the count itself.
        const bool grows = !isThing && parts.size() == 3 && std::atoi(parts[1].c_str());
        const int count = std::atoi(parts.back().c_str()) * (grows ? G::mainLevel() : 1);
        // Things merge only if the id matches too: "6x101x2" and "6x101x3" give "6x101x5". Goods
        // merge by type alone and keep the middle part of the first one.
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

bool isNeedMultiply(int rewardType) {
    static constexpr int growing[] = {1,  2,  3,  4,  10, 12, 13, 14, 15, 16, 18, 19, 20, 21, 26, 27, 28,
                                      33, 36, 37, 38, 39, 40, 41, 43, 44, 45, 46, 47, 49, 55, 56, 57};
    return isOneOf(growing, rewardType);
}
int getBuildRewardValue(int rewardType, int value) {
    const int event = G::ActInfo.kind;
    const bool isDoubled = (event == 3 && (rewardType == 3 || rewardType == 24)) || (event == 2 && rewardType == 15);
    return isDoubled ? value * 2 : value;
}

// The material counts are laid out as 0 to 2 for types 26 to 28, 3 for type 36, and 4 to 6 for
// types 39 to 41. The item id matters only for type 6.
int64_t stockOf(int costType, int itemId) {
    const auto& player = G::charInfo;
    const auto& materials = G::g_RewardGeneralResourceInfo.counts;
    switch (costType) {
        case 1: return player.silver;
        case 2: return player.gold;
        case 3: return player.merit;
        case 4: return player.prestige;
        case 6: return G::getStorageItemsNumById(itemId);
        case 10: return player.food;
        case 12: return player.souls;
        case 13: return player.towerOrders;
        case 14: return player.orders;
        case 15: return G::clientPurpleNum;
        case 16: return G::clientOrangeNum;
        case 26:
        case 27:
        case 28: return materials[size_t(costType - 26)];
        case 33: return player.stock33;
        case 36: return materials[3];
        case 37: return player.feats;
        case 39:
        case 40:
        case 41: return materials[size_t(costType - 39 + 4)];
        default: return -1;
    }
}
std::string getCostInfoEnough(int costType, int amount, int itemId) {
    // A type unknown to stockOf yields -1 and so counts as lacking, even for an amount of 0. The
    // type number stands in for a missing name, because an empty text would mean that the player
    // has enough.
    if (stockOf(costType, itemId) >= amount) return "";
    const std::string name = getRewardInfoName(costType);
    return name.empty() ? std::to_string(costType) : name;
}
// The unsigned result has no room for -1, so an unlisted type looks the same as an empty stock.
uint32_t getCostValueByCostType(int costType) {
    const Protocol::CharStocks& stocks = G::charInfo;
    switch (costType) {
        case 1: return stocks.silver;
        case 2: return stocks.gold;
        case 3: return stocks.merit;
        case 4: return stocks.prestige;
        case 10: return stocks.food;
        default: return 0;
    }
}
int64_t getEpiphanyMaterialNumById(int materialId) {
    // The place in this list is the index into the counts. The 0 fills index 3, which stockOf uses
    // for type 36, so that 39 lands on 4; the check below keeps a material id of 0 from matching
    // it.
    static constexpr int materials[] = {26, 27, 28, 0, 39, 40, 41, 55, 56, 57};
    const auto place = std::ranges::find(materials, materialId) - materials;
    if (!materialId || place == std::ssize(materials)) return -1;
    return G::g_RewardGeneralResourceInfo.counts[size_t(place)];
}
int CalCityDevelopMoney(int kind) {
    if (kind) return kind == 1 ? 100 : 0;
    const int level = G::mainLevel();
    // The limits belong to the cheaper step: level 80 pays 50000 and level 81 pays 100000.
    return level <= 80 ? 50000 : level <= 150 ? 100000 : level <= 180 ? 200000 : 500000;
}

}  // namespace CCDataTools
