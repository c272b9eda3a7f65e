#include "net/messages/events.h"

#include "app/DebugLog.h"
#include "net/Handlers.h"
#include "net/messages/generals.h"
#include "net/send.h"
#include "state/Activity.h"
#include "state/CCDataUitls.h"
#include "state/event_details.h"
#include "state/events.h"
#include "state/overlay.h"

using namespace Protocol;

namespace {

using enum G::Event::Trait;

void activity_day(const Packet_S2C_ActivityDay& day) {
    debugLog("CurActivityType=%d", day.type);
    debugLog("ActivityName=%s", day.name.str().c_str());
    debugLog("Activity value=%d", int(day.status));
    bool isOpen = int32_t(day.status) >= 0;
    // The status of `EveryStep` and `NewEveryStep` has one bit for each of the 12 steps. If all are set, the player has
    // won every reward, and the event is over for him.
    constexpr uint32_t lastStep = 4094;
    if (day.type == Activity::EveryStep || day.type == Activity::NewEveryStep) isOpen = day.status <= lastStep;
    // `OrdersSpent` is over only if its status is -1. Its other values contain flags, so they can be negative, too.
    if (day.type == Activity::OrdersSpent) isOpen = int32_t(day.status) != -1;

    switch (day.type) {
        case Activity::Discounts:
            G::s_activityIdAndDiscount.clear();  // the previous event may have lowered other prices
            G::s_isGetDiscountInfo = false;
            break;
        // Delete the details if they are from a previous event. Otherwise the new event would end at once.
        case Activity::TavernFeast:
            if (G::s_travelActivityInfo.endTime <= CCDataUitls::serverTime()) G::s_travelActivityInfo = {};
            break;
        // Delete the details of the previous sale, because the new one can offer other packs.
        case Activity::DiscountShop:
            if (day.endTime != G::s_activityDiscountShop.endTime) G::s_activityDiscountShopInfo = {};
            break;
        case Activity::DoubleSpoils: G::g_HardArmyDoubleReward = day.endTime > CCDataUitls::serverTime(); break;
        case Activity::ShopAuction: G::s_activitycrossServerShopAuctionInfo = {UINT32_MAX, 0, 0, {}}; break;
    }

    const G::Event& event = G::eventOf(day.type);
    // Some events store this message in the same variable, for example `SingleRecharge` and `SecondSingleRecharge`. The
    // end of one of them must not overwrite the other.
    const auto* shown = event.day;
    if (!isOpen && shown && shown->type && shown->type != day.type && int32_t(shown->status) >= 0) return;
    if (event.day && (isOpen || !(event.traits & KeepsOpenDay))) *event.day = day;
    if (event.isOpen) *event.isOpen = isOpen;
    if (isOpen || !(event.traits & IfOpen)) {
        if (event.traits & AsksDetails) send(Packet_C2S_ActivityInfo{day.type});
        if (event.traits & AsksWheel) send(Packet_C2S_ActivityRotaryDrawLoad{day.type});
    }
    if (isOpen && (day.type == Activity::Demotion || day.type == Activity::Rebuild))
        send(Packet_C2S_RebuildGeneralInfo());
    if (day.type == Activity::ContinuousRecharge) send(Packet_C2S_ActivityDailyRechargeInfo());
    debugLog("GlobelValue::g_everyDayRechargeState %s", G::g_everyDayRechargeState ? "true" : "false");
}

const Handlers NAMELESS{unmarked(take<activity_day>(S_2_C_ACTIVITY_DAY))};

// These events may end while the player is offline, and the server may not report it later. So clear their variables.
const Until NAMELESS(EachLogin, G::camActivity, G::upLevel, G::advancement, G::bubugaosheng, G::shilianta,
                     G::loadreward, G::spinWinState, G::g_sevenSpinWinState, G::g_sevenSpinWinExchangeState,
                     G::g_NewLoginActivityState, G::g_signInActivityState, G::g_everyDayRechargeState, G::s_RiderState,
                     G::s_investmentState, G::s_silverInvestmentState, G::s_everyStepState, G::g_HardArmyDoubleReward);
// The other events stay open until their own end. An end time of 0 means that the event has none.
const Until NAMELESS(EachLogin, [] {
    for (const G::Event& event : G::allEvents()) {
        if (!event.day || !event.day->endTime || event.day->endTime > CCDataUitls::serverTime()) continue;
        event.isOpen ? void(*event.isOpen = 0) : forget(*event.day);
    }
});
const Until NAMELESS(AnotherRole, [] {
    for (const G::Event& event : G::allEvents()) {
        if (event.day) forget(*event.day);
        if (event.isOpen) forget(*event.isOpen);
        if (event.details) forget(*event.details);
        if (event.steps) forget(*event.steps);
    }
});
const Until NAMELESS(AnotherRole, G::s_activityIdAndDiscount, G::g_HardArmyDoubleReward, G::g_map_activity);

}  // namespace
