// Reads the details of events. The server sends them as JSON, which some screens read by themselves.
#include "state/event_details.h"

#include "app/DebugLog.h"
#include "engine/Json.h"
#include "net/Handlers.h"
#include "net/messages/events.h"
#include "net/send.h"
#include "state/Activity.h"
#include "state/events.h"
#include "state/hub_events.h"
#include "state/Reward.h"
#include "state/serverSettings.h"

using namespace Protocol;

namespace {

// Calls `use` for each field of an object. The names of the fields are numbers.
void eachNumbered(const Json::Value& object, auto use) {
    if (!object.isObject()) return;
    for (const std::string& name : object.getMemberNames()) use(std::atoi(name.c_str()), object[name]);
}
void eachObject(const Json::Value& list, auto use) {
    for (const Json::Value& entry : list)
        if (entry.isObject()) use(entry);
}

void readDecomposeRates(const Json::Value& generals) {
    eachObject(generals, [](const Json::Value& entry) {
        eachNumbered(entry, [](int32_t general, const Json::Value& rate) {
            if (rate.isInt()) G::s_demoteHeroInfo[general] = rate.asInt();
        });
    });
}
void readDecomposeCosts(const Json::Value& costs) {
    G::s_demoteNeedPayNum = jsonNumber(jsonField(costs, "paygold"));
    G::s_demoteNeedCostNum = jsonNumber(jsonField(costs, "costgold"));
    G::s_totalGenerals.clear();
    eachObject(jsonField(costs, "generallist"), [](const Json::Value& entry) {
        eachNumbered(entry, [](int32_t general, const Json::Value&) { G::s_totalGenerals.push_back(general); });
    });
}

// For an item, `parts` is [{"id": 5, "level": 7}]. For other rewards, it is [5, 7] or [[7, 5]]. In all three examples,
// `first` becomes 5, and `second` becomes 7.
G::activityMoreLoginRewardBase loginReward(int32_t type, const Json::Value& parts) {
    G::activityMoreLoginRewardBase reward{type};
    for (Json::ArrayIndex i = 0; i < parts.size(); ++i) {
        const Json::Value& part = parts[i];
        if (type == Reward::Item) {
            if (part.isObject())
                reward.first = jsonNumber(jsonField(part, "id")), reward.second = jsonNumber(jsonField(part, "level"));
        } else if (part.isArray()) {
            reward.first = jsonNumber(part.get(1, 0)), reward.second = jsonNumber(part.get(0u, 0));
        } else {
            (i == 0 ? reward.first : reward.second) = jsonNumber(part);
        }
    }
    return reward;
}
void readLoginRewards(const Json::Value& days) {
    auto& all = G::s_activityMoreDayLoginRewardConfigInfo;
    all.clear();
    eachNumbered(days, [&](int32_t day, const Json::Value& rewards) {
        eachNumbered(rewards, [&](int32_t type, const Json::Value& parts) {
            auto& ofDay = all[day];
            if (parts.isArray()) ofDay.push_back(loginReward(type, parts));
        });
    });
}

void readRedEnvelopes(const Json::Value& rounds) {
    G::s_redPacketsConfigInfo.clear();
    eachNumbered(rounds, [](int32_t key, const Json::Value& numbers) {
        auto& row = G::s_redPacketsConfigInfo[key];
        if (!numbers.isArray()) return;
        for (const Json::Value& number : numbers) row.push_back(jsonNumber(number));
    });
    // Request how many envelopes of each round are already taken. Otherwise the game could use the numbers of previous
    // rounds for the new ones.
    send(Packet_C2S_RedPacketsInfo());
}

void readAuctionLots(const Json::Value& lots) {
    G::s_activitycrossServerShopAuctionRwardInfo.clear();
    eachNumbered(lots, [](int32_t id, const Json::Value& lot) {
        if (!lot.isObject()) return;
        G::s_activitycrossServerShopAuctionRwardInfo[id] = {
            jsonNumber(jsonField(lot, "startTime")), jsonNumber(jsonField(lot, "endTime")),
            jsonNumber(jsonField(lot, "cost")), jsonText(jsonField(lot, "reward"))};
    });
}

void readDiscountGoods(const Json::Value& goods) {
    G::s_activityDiscountShopItems.clear();
    eachObject(goods, [](const Json::Value& entry) {
        const auto number = [&](const char* name) { return jsonNumber(jsonField(entry, name)); };
        auto& item = G::s_activityDiscountShopItems.emplace_back(G::DiscountShopItem{number("limitNum"),
                                                                                     number("count"),
                                                                                     number("level"),
                                                                                     number("viplevel"),
                                                                                     number("price"),
                                                                                     number("discount"),
                                                                                     jsonText(jsonField(entry, "name")),
                                                                                     number("bag"),
                                                                                     {}});
        for (const Json::Value& reward : jsonField(entry, "reward")) item.reward.push_back(jsonText(reward));
    });
}

// Prices of single features during the event, in percent of the normal price: {"3": 50}.
void readDiscounts(const Json::Value& percents) {
    eachNumbered(percents, [](int32_t feature, const Json::Value& percent) {
        if (percent.isInt()) G::s_activityIdAndDiscount[feature] = {true, percent.asInt()};
    });
}

void readSmeltingSteps(const Json::Value& rewards) {
    G::s_smeltingSteps.clear();
    eachNumbered(rewards, [](int32_t step, const Json::Value&) { G::s_smeltingSteps.insert(step); });
}

const std::map<uint32_t, void (*)(const Json::Value&)> readers{
    {Activity::Discounts, readDiscounts},     {Activity::Demotion, readDecomposeRates},
    {Activity::Smelting, readSmeltingSteps},  {Activity::MoreLogin, readLoginRewards},
    {Activity::Rebuild, readDecomposeCosts},  {Activity::RedEnvelopes, readRedEnvelopes},
    {Activity::ShopAuction, readAuctionLots}, {Activity::DiscountShop, readDiscountGoods},
};

void activity_info(const Packet_S2C_ActivityInfo& info) {
    const std::string text = info.text.str();
    debugLog("json===%s", text.c_str());
    if (info.type == Activity::SignIn) return CCDataTools::setSignInActivityReawrdInfo(text);
    if (info.type == Activity::PointsShop) return CCDataTools::setIntegateExchangeList(text.c_str());
    G::detailsOf(int(info.type)) = info;
    if (const auto reader = readers.find(info.type); reader != readers.end()) reader->second(readJson(text));
}

const Handlers NAMELESS{take<activity_info>(S_2_C_ACTIVITY_INFO)};

const Until NAMELESS(AnotherRole, G::activityInfo, G::s_demoteHeroInfo, G::s_totalGenerals,
                     G::s_activityMoreDayLoginRewardConfigInfo, G::s_redPacketsConfigInfo,
                     G::s_activitycrossServerShopAuctionRwardInfo, G::s_activityDiscountShopItems,
                     G::g_signInActivityRewardInfo, G::s_integateExchangeList);

}  // namespace
