#include "net/messages/events.h"

#include "app/DebugLog.h"
#include "net/Handlers.h"
#include "net/messages/generals.h"
#include "net/send.h"
#include "state/activities.h"
#include "state/event_details.h"
#include "state/events.h"
#include "state/overlay.h"

using namespace Protocol;

namespace {

// What is asked for when an event is told of: its details, or its wheel.
enum Ask : uint8_t { Nothing, Details, DetailsIfOpen, Wheel, WheelIfOpen };
enum Place : uint8_t { OwnIcon, InHub };
struct Event {
    uint8_t type;
    Packet_S2C_ActivityDay* record;
    uint8_t* isOpen = nullptr;
    Ask ask = Nothing;
    Place place = OwnIcon;
    bool keepsClosed = true;  // otherwise the record stays as it was while the event was open
};
const Event events[] = {
    {2, &G::camActivity},
    {3, &G::pariteBusiness},
    {5, &G::s_firstPay},
    {6, &G::rewardByOne, &G::pay_activityStateByOne, Nothing, InHub},
    {7, &G::g_activitySpinWin, nullptr, Wheel},
    {10, &G::activityUpLevel, &G::upLevel, Nothing, InHub},
    {11, &G::activityadvancement, &G::advancement, Nothing, InHub},
    {12, &G::activitybubugaosheng, &G::bubugaosheng, Nothing, InHub},
    {14, &G::activityshilianta, &G::shilianta, Nothing, InHub},
    {15, &G::activityloadreward, &G::loadreward, Nothing, InHub},
    {17, &G::g_activityCrop, &G::g_cropActivityFlag, Nothing, InHub},
    {18, &G::s_activityDiscount, nullptr, Nothing, InHub},
    {19, &G::g_activityCost, &G::g_costactivity, Nothing, InHub},
    {20, &G::g_activityCostThenGive, &G::g_costActivityThenGive, Nothing, InHub},
    {21, &G::g_activityVipLevel, &G::g_vipLevelRecharge, Nothing, InHub},
    {22, nullptr, &G::s_RiderState},
    {23, &G::s_supperFirstPay, nullptr, Details},
    {25, &G::s_onlineRewardActivity, &G::s_bOnlineRewardStatus, Details},
    {26, &G::g_activitySpinWin, nullptr, Wheel},
    {27, &G::s_investment, &G::s_investmentState, DetailsIfOpen, OwnIcon, false},
    {28, &G::s_everyStep, &G::s_everyStepState, DetailsIfOpen, OwnIcon, false},
    {29, &G::s_cityShapeActivity, &G::s_cityShapeActivityState, DetailsIfOpen, OwnIcon, false},
    {30, &G::g_activityExchange, &G::g_activityExchangeFlag, Nothing, InHub},
    {31, nullptr, &G::g_tavernActivityState, DetailsIfOpen},
    {32, &G::s_demote, &G::s_demoteState, DetailsIfOpen, InHub, false},
    {33, &G::g_activitySmelting, &G::g_smeltingActivity, Nothing, InHub},
    {34, &G::s_silverInvestment, &G::s_silverInvestmentState, DetailsIfOpen, OwnIcon, false},
    {35, &G::g_activitySevenSpinWin, &G::g_sevenSpinWinState, WheelIfOpen},
    {36, &G::s_epiphqny, &G::s_epiphqnyState, DetailsIfOpen, InHub, false},
    {37, &G::g_activityEveryDayRechargeInfo, &G::g_everyDayRechargeState},
    {38, nullptr, &G::g_signInActivityState, DetailsIfOpen},
    {39, nullptr, &G::g_sevenSpinWinExchangeState, DetailsIfOpen},
    {40, &G::s_activityMoreDayLoginRewardDay, nullptr, Details},
    {42, nullptr, &G::g_NewLoginActivityState, Details},
    {43, &G::g_activityNewSevenSpinWin, &G::g_newSevenSpinWinState, WheelIfOpen},
    {44, &G::s_crossServerCorpsOpenStu, nullptr, Details},
    {45, &G::s_demoteExt, &G::s_demoteStateExt, DetailsIfOpen, InHub, false},
    {46, &G::skillBookCamActivity},
    {47, &G::g_activityMasterUpLvl, &G::g_masterUpLvl, Nothing, InHub},
    {48, nullptr, &G::g_newSevenSpinWinState1, WheelIfOpen},
    {49, &G::s_newEveryStep, &G::s_newEveryStepState, DetailsIfOpen, OwnIcon, false},
    {50, &G::g_activityRedEnvelope, nullptr, Details},
    {51, &G::g_activityCostExt, &G::g_costactivityExt, Nothing, InHub},
    {52, &G::g_activityMonthCard, nullptr, Details},
    {53, &G::g_activityOrderConsume, nullptr, Nothing, InHub},
    {54, &G::g_activityContunityPay, nullptr, Details},
    {56, &G::g_activitycrossServerShopAuction, nullptr, Details},
    {57, &G::s_activityCountriesJudegeBattleInfo},
    {61, &G::s_activityDiscountShop, nullptr, Details},
    {62, &G::rewardByOne, &G::pay_activityStateByOne, Nothing, InHub},
    {65, &G::s_activityOtherBroadCast, nullptr, Details, InHub},
};

void activity_day(const Packet_S2C_ActivityDay& day) {
    debugLog("CurActivityType=%d", day.type);
    debugLog("ActivityName=%s", day.name.str().c_str());
    debugLog("Activity value=%d", int(day.status));
    bool isOpen = int32_t(day.status) >= 0;
    if (!isOpen) G::activityClose = true;
    // The steps of these two are the bits of a number; all of them set means that nothing is left.
    constexpr uint32_t lastStep = 4094;
    if (day.type == 28 || day.type == 49) isOpen = day.status <= lastStep;

    switch (day.type) {
        case 7:
        case 26: G::spinWinState = true; break;
        case 18:
            G::s_isDiscountActivity = isOpen;
            G::s_activityIdAndDiscount.clear();  // the last event may have lowered other prices
            G::s_isGetDiscountInfo = false;
            break;
        // With those of a feast that is over the new one would end at once.
        case 31:
            if (int64_t(G::s_travelActivityInfo.endTime) <= Arrived::now()) G::s_travelActivityInfo = {};
            break;
        // The next sale has other packs.
        case 61:
            if (day.endTime != G::s_activityDiscountShop.endTime) G::s_activityDiscountShopInfo = {};
            break;
        case 53: G::g_activityContunityStatus = int32_t(day.status) != -1; break;
        case 55: G::g_HardArmyDoubleReward = day.endTime > Arrived::now(); break;
        case 56: G::s_activitycrossServerShopAuctionInfo = {UINT32_MAX, 0, 0, {}}; break;
    }

    const Event* event = std::ranges::find(events, day.type, &Event::type);
    if (event == std::end(events)) return;
    // The two events for single recharges share a place, and so do the two dials: the end of one leaves it to the
    // other.
    const auto* shown = event->record;
    if (!isOpen && shown && shown->type && shown->type != day.type && int32_t(shown->status) >= 0) return;
    if (event->record && (isOpen || event->keepsClosed)) *event->record = day;
    if (event->isOpen) *event->isOpen = isOpen;
    if (event->place == InHub) G::activityIsOpen = true;
    if (event->ask == Details || (event->ask == DetailsIfOpen && isOpen)) send(Packet_C2S_ActivityInfo{day.type});
    if (event->ask == Wheel || (event->ask == WheelIfOpen && isOpen)) send(Packet_C2S_ActivityRotaryDrawLoad{day.type});
    if (isOpen && (day.type == 32 || day.type == 45)) send(Packet_C2S_RebuildGeneralInfo());
    if (day.type == 54) send(Packet_C2S_ActivityDailyRechargeInfo());
    debugLog("GlobelValue::g_everyDayRechargeState %s", G::g_everyDayRechargeState ? "true" : "false");
}

const Handlers NAMELESS{unmarked(take<activity_day>(S_2_C_ACTIVITY_DAY))};

// The next server may hold other events, and does not tell of those that it has not.
const Until NAMELESS(EachLogin, G::camActivity, G::upLevel, G::advancement, G::bubugaosheng, G::shilianta,
                     G::loadreward, G::spinWinState, G::g_sevenSpinWinState, G::g_sevenSpinWinExchangeState,
                     G::g_NewLoginActivityState, G::g_signInActivityState, G::g_everyDayRechargeState, G::s_RiderState,
                     G::s_investmentState, G::s_silverInvestmentState, G::s_everyStepState);
const Until NAMELESS(AnotherRole, [] {
    for (const Event& event : events) {
        if (event.record) forget(*event.record);
        if (event.isOpen) forget(*event.isOpen);
    }
});
const Until NAMELESS(AnotherRole, G::s_isDiscountActivity, G::s_activityIdAndDiscount, G::g_activityContunityStatus,
                     G::g_HardArmyDoubleReward, G::g_map_activity);

}  // namespace
