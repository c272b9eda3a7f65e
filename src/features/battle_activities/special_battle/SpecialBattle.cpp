#include "features/battle_activities/special_battle/SpecialBattle.h"

#include <algorithm>
#include <climits>

#include "app/DebugLog.h"
#include "config/lookups/presentation.h"
#include "config/lookups/serverSettings.h"
#include "engine/Json.h"
#include "net/messages/activities.h"
#include "net/messages/character.h"
#include "net/messages/events.h"
#include "state/event_details.h"
#include "state/event_states.h"
#include "state/lucky_draws.h"
#include "state/overlay.h"

namespace SpecialBattle {

using Texts = std::vector<std::string>;

// Its picture, name and count.
static Texts shownReward(int type, int value, int count) {
    static constexpr int things[] = {6, 24, 25, 29, 30, 31, 32, 34, 42, 50, 53};
    if (!std::ranges::count(things, type)) {
        const int64_t amount = int64_t(count) * (value == 1 ? G::mainLevel() : 1);
        return CCDataTools::getRewardIconPathAndNameAndCount(type, int(std::min<int64_t>(amount, INT_MAX)), false);
    }
    Texts reward = CCDataTools::getRewardIconPathAndNameAndCount(type, value, false);
    if (count != 1 && reward.size() > 2) reward[2] = to_str(count);
    return reward;
}

static std::vector<Texts> readOptions(const Json::Value& slot) {
    std::vector<Texts> options;
    if (!slot.isObject()) return options;
    for (const Json::Value& triples : slot) {
        if (!triples.isArray()) continue;
        for (const Json::Value& one : triples)
            if (one.isArray())
                options.push_back(shownReward(jsonNumber(one[0]), jsonNumber(one[1]), jsonNumber(one[2])));
    }
    return options;
}

void readDescription() {
    G::spinStartTime = G::activityInfo.startTime;
    G::spinEndTime = G::activityInfo.endTime;
    const std::string text = G::activityInfo.text.str();
    debugLog("drawInfo : %s", text.c_str());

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
    for (const Texts& triple : groups("fixedaward")) {
        if (triple.size() < 3) continue;
        const Texts reward = shownReward(atoi(triple[0].c_str()), atoi(triple[1].c_str()), atoi(triple[2].c_str()));
        if (reward.size() > 2) G::s_getRewardExt.push_back(reward[1] + "*" + reward[2]);
    }
    const auto readPrice = [&](const char* name, int32_t& price) {
        if (!members[name].empty()) price = atoi(members[name][0].c_str());
    };
    readPrice("costlimit", G::costlimit);
    readPrice("cost_golden", G::costgolden);
    readPrice("cost_golden_increase", G::costgoldenincrease);
}

std::string fixedRewards() {
    std::string all;
    for (const std::string& reward : G::s_getRewardExt) all += (all.empty() ? "" : ",") + reward;
    return all;
}

// Of the n-th order of this purchase.
static int64_t getCostNum(int n) {
    const int64_t before = int64_t(n) - 1 + int32_t(G::g_activityRotaryDrawThirdLoad.bought);
    return std::min<int64_t>(G::costgolden + before * G::costgoldenincrease, G::costlimit);
}
static bool staysAt(int64_t price) {
    return G::costgoldenincrease == 0 || (G::costgoldenincrease > 0 && price == G::costlimit);
}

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
    for (int count = 0;; ++count) {
        const int64_t price = getCostNum(count + 1);
        if (price > gold) return count;
        if (price < 0 || (price == 0 && staysAt(price))) return std::max(count, ifFree);
        if (staysAt(price)) return int(std::min<int64_t>(count + gold / price, INT_MAX));
        gold -= price;
    }
}

}  // namespace SpecialBattle
