#include "state/events.h"

#include <algorithm>

#include "state/activities.h"
#include "state/Activity.h"
#include "state/event_details.h"
#include "state/GlobelValue.h"

using enum GlobelValue::Event::Trait;
static constexpr G::Event events[] = {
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
    {Activity::SpecialBattle, &G::g_activitySpecialBattle, &G::g_newSevenSpinWinState1, AsksWheel | IfOpen},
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

std::span<const G::Event> G::allEvents() { return events; }
const G::Event& G::eventOf(int type) {
    static constexpr Event unknown{};
    const Event* event = std::ranges::find(events, type, &Event::type);
    return event == std::end(events) ? unknown : *event;
}
Protocol::Packet_S2C_ActivityInfo& G::detailsOf(int type) {
    auto* own = eventOf(type).details;
    return own ? *own : activityInfo;
}
