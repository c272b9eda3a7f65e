#include "net/messages/events.h"

#include "app/CCDataUitls.h"
#include "app/DebugLog.h"
#include "net/Handlers.h"
#include "net/messages/generals.h"
#include "net/send.h"
#include "state/activities.h"
#include "state/Activity.h"
#include "state/event_details.h"
#include "state/events.h"
#include "state/overlay.h"

using namespace Protocol;

namespace {

using enum G::Event::Trait;
constexpr G::Event events[] = {
    {Activity::Campaign, &G::camActivity},
    {Activity::PirateTrader, &G::pariteBusiness},
    {Activity::FirstRecharge, &G::s_firstPay},
    {Activity::SingleRecharge, &G::rewardByOne, &G::pay_activityStateByOne, InHub},
    {Activity::LuckyBox, &G::g_activitySpinWin, &G::spinWinState, AsksWheel},
    {Activity::CityLevel, &G::activityUpLevel, &G::upLevel, InHub, nullptr, &G::activityUpLevelStatusInfo},
    {Activity::Prestige, &G::activityadvancement, &G::advancement, InHub, nullptr, &G::activityAdvancementStatusInfo},
    {Activity::CityRanking, &G::activitybubugaosheng, &G::bubugaosheng, InHub},
    {Activity::TowerRanking, &G::activityshilianta, &G::shilianta, InHub},
    {Activity::LoginDays, &G::activityloadreward, &G::loadreward, InHub, nullptr, &G::activityLoadRewardStatusInfo},
    {Activity::Legion, &G::g_activityCrop, &G::g_cropActivityFlag, InHub},
    {Activity::Discounts, &G::s_activityDiscount, &G::s_isDiscountActivity, InHub},
    {Activity::Spending, &G::g_activityCost, &G::g_costactivity, InHub},
    {Activity::SpendingWithGift, &G::g_activityCostThenGive, &G::g_costActivityThenGive, InHub},
    {Activity::VipLevel, &G::g_activityVipLevel, &G::g_vipLevelRecharge, InHub, nullptr,
     &G::g_activityVipLevelStatusInfo},
    {Activity::Rider, nullptr, &G::s_RiderState},
    {Activity::SuperFirstRecharge, &G::s_supperFirstPay, nullptr, AsksDetails, &G::s_supperFirstPayInfo},
    {Activity::OnlineRewards, &G::s_onlineRewardActivity, &G::s_bOnlineRewardStatus, AsksDetails,
     &G::s_onlineRewardActivityInfo},
    {Activity::LuckyWheel, &G::g_activitySpinWin, &G::spinWinState, AsksWheel},
    {Activity::Investment, &G::s_investment, &G::s_investmentState, AsksDetails | IfOpen | KeepsOpenDay,
     &G::s_investmentInfo},
    {Activity::EveryStep, &G::s_everyStep, &G::s_everyStepState, AsksDetails | IfOpen | KeepsOpenDay,
     &G::s_everyStepInfo},
    {Activity::CityShapes, &G::s_cityShapeActivity, &G::s_cityShapeActivityState, AsksDetails | IfOpen | KeepsOpenDay,
     &G::s_cityShapeActivityInfo},
    {Activity::Exchange, &G::g_activityExchange, &G::g_activityExchangeFlag, InHub},
    {Activity::TavernFeast, nullptr, &G::g_tavernActivityState, AsksDetails | IfOpen, &G::s_travelActivityInfo},
    {Activity::Demotion, &G::s_demote, &G::s_demoteState, InHub | AsksDetails | IfOpen | KeepsOpenDay,
     &G::s_demoteInfo},
    {Activity::Smelting, &G::g_activitySmelting, &G::g_smeltingActivity, InHub},
    {Activity::SilverInvestment, &G::s_silverInvestment, &G::s_silverInvestmentState,
     AsksDetails | IfOpen | KeepsOpenDay, &G::s_silverInvestmentInfo},
    {Activity::SevenDayWheel, &G::g_activitySevenSpinWin, &G::g_sevenSpinWinState, AsksWheel | IfOpen},
    {Activity::Epiphany, &G::s_epiphqny, &G::s_epiphqnyState, InHub | AsksDetails | IfOpen | KeepsOpenDay,
     &G::s_epiphqnyInfo},
    {Activity::DailyRecharge, &G::g_activityEveryDayRechargeInfo, &G::g_everyDayRechargeState, 0, nullptr,
     &G::g_activityEveryDayRechargeStatusInfo},
    {Activity::SignIn, nullptr, &G::g_signInActivityState, AsksDetails | IfOpen},
    {Activity::PointsShop, nullptr, &G::g_sevenSpinWinExchangeState, AsksDetails | IfOpen},
    {Activity::MoreLogin, &G::s_activityMoreDayLoginRewardDay, nullptr, AsksDetails,
     &G::s_activityMoreDayLoginRewardInfo},
    {Activity::NewLogin, nullptr, &G::g_NewLoginActivityState, AsksDetails, &G::s_NewLoginActivityInfo},
    {Activity::NewSevenDayWheel, &G::g_activityNewSevenSpinWin, &G::g_newSevenSpinWinState, AsksWheel | IfOpen},
    {Activity::TeamBattle, &G::s_crossServerCorpsOpenStu, nullptr, AsksDetails, &G::s_crossServerCorpsInfoStu},
    {Activity::Rebuild, &G::s_demoteExt, &G::s_demoteStateExt, InHub | AsksDetails | IfOpen | KeepsOpenDay,
     &G::s_demoteInfoExt},
    {Activity::SkillBooks, &G::skillBookCamActivity},
    {Activity::MasterLevel, &G::g_activityMasterUpLvl, &G::g_masterUpLvl, InHub, &G::s_activityMasterUpLvlInfo,
     &G::g_activityMasterUpLvlInfo},
    {Activity::SpecialBattle, nullptr, &G::g_newSevenSpinWinState1, AsksWheel | IfOpen},
    {Activity::NewEveryStep, &G::s_newEveryStep, &G::s_newEveryStepState, AsksDetails | IfOpen | KeepsOpenDay,
     &G::s_newEveryStepInfo},
    {Activity::RedEnvelopes, &G::g_activityRedEnvelope, nullptr, AsksDetails, &G::s_activityRedEnvelopeInfo},
    {Activity::GreatSpending, &G::g_activityCostExt, &G::g_costactivityExt, InHub},
    {Activity::MonthCards, &G::g_activityMonthCard, nullptr, AsksDetails, &G::s_activityMonthCardInfo},
    {Activity::OrdersSpent, &G::g_activityOrderConsume, &G::g_activityContunityStatus, InHub},
    {Activity::ContinuousRecharge, &G::g_activityContunityPay, nullptr, AsksDetails, &G::s_activityContunityPayInfo},
    {Activity::ShopAuction, &G::g_activitycrossServerShopAuction, nullptr, AsksDetails,
     &G::s_activitycrossServerShopAuctionInfo},
    {Activity::CountryBattle, &G::s_activityCountriesJudegeBattleInfo},
    {Activity::DiscountShop, &G::s_activityDiscountShop, nullptr, AsksDetails, &G::s_activityDiscountShopInfo},
    {Activity::SecondSingleRecharge, &G::rewardByOne, &G::pay_activityStateByOne, InHub},
    {Activity::Announced, &G::s_activityOtherBroadCast, nullptr, InHub | AsksDetails, &G::s_activityOtherBroadCastInfo},
};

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
                     G::s_investmentState, G::s_silverInvestmentState, G::s_everyStepState);
const Until NAMELESS(AnotherRole, [] {
    for (const G::Event& event : events) {
        if (event.day) forget(*event.day);
        if (event.isOpen) forget(*event.isOpen);
        if (event.details) forget(*event.details);
        if (event.steps) forget(*event.steps);
    }
});
const Until NAMELESS(AnotherRole, G::s_activityIdAndDiscount, G::g_HardArmyDoubleReward, G::g_map_activity);

}  // namespace

std::span<const G::Event> G::allEvents() { return events; }
const G::Event& G::eventOf(int type) {
    static constexpr Event unknown{};
    const Event* event = std::ranges::find(events, type, &Event::type);
    return event == std::end(events) ? unknown : *event;
}
