// What the panels of the activity hub share: the kinds of events, and the rewards that their texts describe.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "config/Reward.h"
#include "engine/Json.h"
#include "ui/Widgets.h"

namespace Activity {

// The server's numbers, but for the festival and the total recharge.
enum Type {
    SingleRecharge = 6,
    CityLevel = 10,
    Prestige = 11,
    CityRanking = 12,
    TowerRanking = 14,
    LoginDays = 15,
    Legion = 17,
    Discount = 18,
    Spending = 19,
    SpendingWithGift = 20,
    VipLevel = 21,
    Exchange = 30,
    Demotion = 32,
    Smelting = 33,
    Epiphany = 36,
    MoreLogin = 40,
    Rebuild = 45,
    MasterLevel = 47,
    Festival = 50,
    GreatSpending = 51,
    OrdersSpent = 53,
    SecondSingleRecharge = 62,
    Announced = 65,
    TotalRecharge = 9015,
};

struct RewardEntry {
    int type = 0, value = 0;
    std::optional<int> count;
};
// By what a row asks for: a level, a day, an amount.
using RewardTable = std::map<int, std::vector<RewardEntry>>;
// Of {"30": ["1x5000", "6x1201x2"]}. A plain number in place of the list is one reward of that value.
RewardTable readTable(const std::string& text);
// Keeps the legion's rewards in `g_cropsRewardInfo`, and their levels in `g_cropsRewardInfoQueue`.
void readLegionRewards(const std::string& text);
// The highest of those levels that the player's legion has.
std::optional<int> reachedLegionLevel();
// Counts off the gift that the server has just answered for, and tells what was in it. Nothing where it was refused.
std::optional<std::string> openFestivalGift();
CCLabel* addFestivalValue(CCNode* panel, const char* key, CCPoint at);

int64_t timesLevel(int amount);
inline bool hasBit(uint32_t bits, int64_t place) { return place >= 0 && place < 32 && (bits >> place & 1); }

// The members of an object, whose names are numbers, in the order of their names as texts.
void eachMember(const Json::Value& object, auto use) {
    if (!object.isObject()) return;
    for (const std::string& name : object.getMemberNames()) use(std::atoi(name.c_str()), object[name]);
}
// 0 where the list has no such number.
inline int numberAt(const Json::Value& list, unsigned place) {
    return list.isArray() && place < list.size() ? jsonNumber(list[place]) : 0;
}
// Of {"6": [{"id": 16}], "1": [500, 1], "24": [[7, 3], [8, 1]]}: items, and pairs of numbers that `ofPair` knows.
using PairReader = Reward (*)(int type, int first, int second, bool isAlone);
std::vector<Reward> readRewards(const Json::Value& byType, PairReader ofPair);

}  // namespace Activity
