#include <algorithm>

#include "app/DebugLog.h"
#include "config/CCDataTools.h"
#include "engine/Clock.h"
#include "net/messages/ancient_city.h"
#include "net/messages/city.h"
#include "net/messages/daily_tasks.h"
#include "net/messages/family.h"
#include "net/messages/mini_games.h"
#include "net/messages/sea_trade.h"
#include "state/activities.h"
#include "state/ancient_city.h"
#include "state/campaign.h"
#include "state/character.h"
#include "state/chat.h"
#include "state/city.h"
#include "state/city_battle.h"
#include "state/daily_tasks.h"
#include "state/economy.h"
#include "state/elite_campaign.h"
#include "state/events.h"
#include "state/family.h"
#include "state/fields.h"
#include "state/GlobelValue.h"
#include "state/hub_events.h"
#include "state/income_finder.h"
#include "state/mini_games.h"
#include "state/sea_trade.h"
#include "state/war_fight.h"

int32_t G::buildingLevel(uint32_t building) {
    return building < std::size(buildings) && buildings[building] ? buildings[building]->level : 0;
}
int32_t G::mainLevel() { return buildingLevel(Building::Main); }

// Prices and bonuses

// True if the player can buy another military order today. The limit doesn't include the first one, which is free. VIP
// level 10 allows more than the levels 11 to 13.
bool G::isCanBuyOrder() {
    const int allowed = charInfo.vipLevel == 10 ? 30 : 2 * (charInfo.vipLevel + 1);
    return allowed >= int32_t(charInfo.ordersBought);
}
int32_t G::getBuyOrderCost() {
    const int64_t bought = charInfo.ordersBought;
    return bought == 0 ? 0 : int32_t(std::min<int64_t>(500, 50 + 50 * ((bought - 1) / 3)));
}

static int64_t percentOf(const std::map<int32_t, std::pair<bool, int32_t>>& percents, int32_t key, int64_t amount) {
    const auto found = percents.find(key);
    if (found == percents.end() || !found->second.first) return amount;
    return amount * found->second.second / 100;
}
int64_t G::s_getDiscountedValue(Discount of, int64_t price) {
    return s_isDiscountActivity ? percentOf(s_activityIdAndDiscount, int32_t(of), price) : price;
}
int32_t G::s_getFestivalAddValue(int32_t kind, int32_t amount) {
    return int32_t(percentOf(s_acitivityFestivalAdd, kind, amount));
}

// Resource fields, the war for the world, and campaigns

static int32_t entry(const std::map<int32_t, int32_t>& entries, int32_t id) {
    const auto found = entries.find(id);
    return found == entries.end() ? 0 : found->second;
}
int32_t G::getResType(int32_t id) { return entry(resTypes, id); }
int32_t G::getResYield(int32_t id) { return entry(resYields, id); }

void G::deletePlotById(int32_t id) {
    for (Protocol::WorldCityPlotInfo& plot : s_worldCityPlotlist.plots)
        if (int32_t(plot.plotId) == id) {
            plot.endTime = plot.targetCityId = 0;
            return;
        }
}

int32_t G::getMaxResPage(int32_t ident) {
    return CCDataTools::getEntry(XML_NAME::WorldMap, "Object", ident).number("resourcePage", -1);
}

// An open campaign counts as passed after enough won battles, or as soon as the next campaign or its own hard version
// is open. Campaigns behind portals don't matter for this. An open hard campaign always counts as passed.
bool G::isPassInstance(int32_t campaignId) {
    const auto row = [](int32_t id) { return CCDataTools::getEntry(XML_NAME::CampaignCfg, "Campaign", id); };
    const auto& reached = charInfo.campaigns;
    const auto follows = [&](uint16_t id) {
        const CCXMLData campaign = row(id);
        return campaign && campaign.number("parentId") == campaignId && campaign.number("bindObjectId") == 0;
    };
    const auto said = isPassCampagin.find(campaignId);
    const bool passed = std::find(reached.begin(), reached.end(), campaignId) != reached.end() &&
                        ((said != isPassCampagin.end() && said->second) || row(campaignId).number("type") == 4 ||
                         std::any_of(reached.begin(), reached.end(), follows));
    debugLog(passed ? "Campagin Id %d is Passed" : "Campagin Id %d is Not Passed", campaignId);
    return passed;
}

// The income finder sells extra uses of activities with a daily limit, like the harvest. It offers each activity once a
// day. `entry` is the activity's number. `getInComeFindState` returns true if the finder is on, and the player hasn't
// used this offer today.

bool G::getInComeFindState(int32_t entry) {
    return entry >= 0 && entry < 32 && s_incomeFind.seen & 1 && !(s_incomeFind.seen >> entry & 1);
}
void G::setInComeFindState(int32_t entry) {
    if (entry >= 0 && entry < 32) s_incomeFind.seen |= 1u << entry;
}

bool G::getInComeFindNeedShow() {
    const bool secondEliteMapCounts = mainLevel() >= 175;
    // in the order of `Findable`
    const bool usedUp[] = {
        collectionInfo.leviesAllowed == collectionInfo.leviesUsed,
        charInfo.harvestCount == 0,
        workShopInfo.productionsLeft == 0,
        charInfo.tavernCount > 5,
        jarInfo.freeHits == 0,
        tradeLoadSelfInfo.voyagesLeft == 0,
        bosomFriendInfo.talkCount > 9,
        s_enterAncientCity.used > 2,
        s_cityBattleChallengeNum.count != 0,
        s_worldCityPlayerInfo.plotUses == 3,
        dayTask.remainingTimes == 0,
        s_eliteInstaceInfo_id1.attackLeft == 0 &&
            (!secondEliteMapCounts ||
             (s_findInfoState[Findable::SecondEliteMap] == 1 && s_eliteInstaceInfo_id2.attackLeft == 0)),
    };
    static_assert(std::size(usedUp) == std::size(s_findInfoShowState));
    bool any = false;
    for (size_t entry = 0; entry < std::size(usedUp); ++entry) {
        s_findInfoShowState[entry] =
            s_findInfoState[entry] == 1 && usedUp[entry] && getInComeFindState(int32_t(entry) + 1);
        any |= s_findInfoShowState[entry];
    }
    return any;
}

// Call this function each time the player wants to show something in the chat, like a general. If it returns true, he
// must wait.
bool G::g_isShowCd() {
    constexpr int window = 90, most = 10, pause = 180;
    const double now = Clock::steady(), passed = now - g_showFirstTime;
    if (g_showCdTime > 0) {
        if (passed < g_showCdTime) return true;
        g_showCdTime = g_showTimes = 0;
    }
    if (g_showTimes > 0 && passed <= window) {
        if (++g_showTimes <= most) return false;
        g_showTimes = 0;
        g_showCdTime = pause;
        g_showFirstTime = now;
        return true;
    }
    g_showTimes = 1;
    g_showFirstTime = now;
    return false;
}
