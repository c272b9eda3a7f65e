/*
 * Turns the event's description into shared lists of rewards, boxes and prices, and works out from
 * these prices what further orders cost and how many the player's gold covers. `readDescription`
 * has to run before the other functions give useful results. Both calculations step through the
 * orders one by one, and finish with a single multiplication or division as soon as the price
 * stops changing.
 */
#include "features/battle_activities/special_battle/SpecialBattle.h"

#include <algorithm>
#include <climits>

#include "app/DebugLog.h"
#include "engine/Json.h"
#include "net/messages/activities.h"
#include "net/messages/character.h"
#include "net/messages/events.h"
#include "state/event_details.h"
#include "state/event_states.h"
#include "state/lucky_draws.h"
#include "state/presentation.h"
#include "state/serverSettings.h"

namespace SpecialBattle {

using Texts = std::vector<std::string>;

// Flattens the triples of all members of the slot into one list, so an option's index counts
// across the members. A slot that isn't an object gives an empty list. The caller still stores it,
// so that later slots keep their index.
static std::vector<Reward> readOptions(const Json::Value& slot) {
    std::vector<Reward> options;
    if (!slot.isObject()) return options;
    for (const Json::Value& triples : slot) {
        if (!triples.isArray()) continue;
        for (const Json::Value& one : triples)
            if (one.isArray())
                options.push_back(CCDataTools::getRewardIconPathAndNameAndCount1(jsonNumber(one[0]), jsonNumber(one[1]),
                                                                                 jsonNumber(one[2])));
    }
    return options;
}

void readDescription() {
    G::spinStartTime = G::activityInfo.startTime;
    G::spinEndTime = G::activityInfo.endTime;
    const std::string text = G::activityInfo.text.str();
    debugLog("drawInfo : %s", text.c_str());

    // The lists below are filled by appending, so a second call would double them without this.
    G::spinReward.clear();
    G::s_sevenSpinReward.clear();
    const Json::Value description = readJson(text);
    if (const Json::Value& slots = jsonField(description, "reward"); slots.isArray())
        for (const Json::Value& slot : slots) G::s_sevenSpinReward.push_back(readOptions(slot));

    auto members = CCDataTools::parseJson(text);
    const auto groups = [&](const char* name) {
        std::vector<Texts> all;
        for (const std::string& group : members[name]) all.push_back(CCDataTools::mySplitStr(group, ","));
        return all;
    };
    G::spinExpendNum = groups("expend_num");
    G::spinPayNum = groups("pay_num");
    G::s_getRewardExt.clear();
    for (const Texts& triple : groups("fixedaward"))
        if (triple.size() >= 3)
            G::s_getRewardExt.push_back(CCDataTools::getRewardIconPathAndNameAndCount1(
                atoi(triple[0].c_str()), atoi(triple[1].c_str()), atoi(triple[2].c_str())));
    // A price that the text doesn't contain keeps its earlier value.
    const auto readPrice = [&](const char* name, int32_t& price) {
        if (!members[name].empty()) price = atoi(members[name][0].c_str());
    };
    readPrice("costlimit", G::costlimit);
    readPrice("cost_golden", G::costgolden);
    readPrice("cost_golden_increase", G::costgoldenincrease);
}

std::string fixedRewards() {
    std::string all;
    for (const Reward& reward : G::s_getRewardExt) all += (all.empty() ? "" : ",") + reward.caption();
    return all;
}

// Returns the price of the n-th battle order that the player buys in this purchase.
static int64_t getCostNum(int n) {
    // Orders bought earlier raise the price too. With a base of 10, an increase of 5, a limit of
    // 40 and 3 orders bought, the first order costs 10 + 3 * 5 = 25 and the fifth 40 instead of
    // 45.
    const int64_t before = int64_t(n) - 1 + int32_t(G::g_activityRotaryDrawThirdLoad.bought);
    return std::min<int64_t>(G::costgolden + before * G::costgoldenincrease, G::costlimit);
}
// Tells whether all orders after one at this price cost the same: there is no increase, or the
// price has reached the limit. A falling price never counts as settled.
static bool staysAt(int64_t price) {
    return G::costgoldenincrease == 0 || (G::costgoldenincrease > 0 && price == G::costlimit);
}

// With a base of 10, an increase of 5, a limit of 20 and nothing bought, five orders cost 10 + 15,
// and then 20 * 3 from the third on, which makes 85.
int64_t getCostGoldByTotalNum(int total) {
    int64_t sum = 0;
    for (int n = 1; n <= total; ++n) {
        const int64_t price = getCostNum(n);
        if (staysAt(price)) return sum + price * (total - n + 1);
        sum += price;
    }
    return sum;
}

int getMaxOrders() {
    constexpr int ifFree = 9999;
    int64_t gold = G::charInfo.gold;
    // With those prices and 100 gold, the first two orders leave 75. The third price is settled,
    // so the result is 2 + 75 / 20 = 5.
    for (int count = 0;; ++count) {
        const int64_t price = getCostNum(count + 1);
        if (price > gold) return count;
        // Must come before the division, which a settled price of 0 would break. A negative price
        // would add gold in each round, so the loop ends here too.
        if (price < 0 || (price == 0 && staysAt(price))) return std::max(count, ifFree);
        if (staysAt(price)) return int(std::min<int64_t>(count + gold / price, INT_MAX));
        gold -= price;
    }
}

}  // namespace SpecialBattle
