/*
 * Turns the server's word on each event's day into stored state, open flags and follow-up
 * requests. The table ties an event type to its variables and traits, so that activity_day can
 * handle most types with the same few steps and needs special cases for a handful. A message first
 * settles whether the event is open, then clears leftovers of a previous event of that type, then
 * is stored, and last may send requests for details. The Until blocks at the end empty the same
 * variables on a login or a change of role.
 */
#include "net/messages/events.h"

#include "app/CCDataUitls.h"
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

using enum G::Event::Trait;
// A row gives the type, the variable for the day, the open flag and the traits, followed by
// further variables. A null pointer means that the event has no such variable, as for 22, which
// has a flag but no day. eventOf takes the first row that matches, so a type must have one row.
// Two rows may point to the same variable: 6 and 62 share both day and flag, 7 and 26 share the
// day.
constexpr G::Event events[] = {
    {2, &G::camActivity},
    {3, &G::pariteBusiness},
    {5, &G::s_firstPay},
    {6, &G::rewardByOne, &G::pay_activityStateByOne, InHub},
    {7, &G::g_activitySpinWin, nullptr, AsksWheel},
    {10, &G::activityUpLevel, &G::upLevel, InHub, nullptr, &G::activityUpLevelStatusInfo},
    {11, &G::activityadvancement, &G::advancement, InHub, nullptr, &G::activityAdvancementStatusInfo},
    {12, &G::activitybubugaosheng, &G::bubugaosheng, InHub},
    {14, &G::activityshilianta, &G::shilianta, InHub},
    {15, &G::activityloadreward, &G::loadreward, InHub, nullptr, &G::activityLoadRewardStatusInfo},
    {17, &G::g_activityCrop, &G::g_cropActivityFlag, InHub},
    {18, &G::s_activityDiscount, &G::s_isDiscountActivity, InHub},
    {19, &G::g_activityCost, &G::g_costactivity, InHub},
    {20, &G::g_activityCostThenGive, &G::g_costActivityThenGive, InHub},
    {21, &G::g_activityVipLevel, &G::g_vipLevelRecharge, InHub, nullptr, &G::g_activityVipLevelStatusInfo},
    {22, nullptr, &G::s_RiderState},
    {23, &G::s_supperFirstPay, nullptr, AsksDetails, &G::s_supperFirstPayInfo},
    {25, &G::s_onlineRewardActivity, &G::s_bOnlineRewardStatus, AsksDetails, &G::s_onlineRewardActivityInfo},
    {26, &G::g_activitySpinWin, nullptr, AsksWheel},
    {27, &G::s_investment, &G::s_investmentState, AsksDetails | IfOpen | KeepsOpenDay, &G::s_investmentInfo},
    {28, &G::s_everyStep, &G::s_everyStepState, AsksDetails | IfOpen | KeepsOpenDay, &G::s_everyStepInfo},
    {29, &G::s_cityShapeActivity, &G::s_cityShapeActivityState, AsksDetails | IfOpen | KeepsOpenDay,
     &G::s_cityShapeActivityInfo},
    {30, &G::g_activityExchange, &G::g_activityExchangeFlag, InHub},
    {31, nullptr, &G::g_tavernActivityState, AsksDetails | IfOpen, &G::s_travelActivityInfo},
    {32, &G::s_demote, &G::s_demoteState, InHub | AsksDetails | IfOpen | KeepsOpenDay, &G::s_demoteInfo},
    {33, &G::g_activitySmelting, &G::g_smeltingActivity, InHub},
    {34, &G::s_silverInvestment, &G::s_silverInvestmentState, AsksDetails | IfOpen | KeepsOpenDay,
     &G::s_silverInvestmentInfo},
    {35, &G::g_activitySevenSpinWin, &G::g_sevenSpinWinState, AsksWheel | IfOpen},
    {36, &G::s_epiphqny, &G::s_epiphqnyState, InHub | AsksDetails | IfOpen | KeepsOpenDay, &G::s_epiphqnyInfo},
    {37, &G::g_activityEveryDayRechargeInfo, &G::g_everyDayRechargeState, 0, nullptr,
     &G::g_activityEveryDayRechargeStatusInfo},
    {38, nullptr, &G::g_signInActivityState, AsksDetails | IfOpen},
    {39, nullptr, &G::g_sevenSpinWinExchangeState, AsksDetails | IfOpen},
    {40, &G::s_activityMoreDayLoginRewardDay, nullptr, AsksDetails, &G::s_activityMoreDayLoginRewardInfo},
    {42, nullptr, &G::g_NewLoginActivityState, AsksDetails, &G::s_NewLoginActivityInfo},
    {43, &G::g_activityNewSevenSpinWin, &G::g_newSevenSpinWinState, AsksWheel | IfOpen},
    {44, &G::s_crossServerCorpsOpenStu, nullptr, AsksDetails, &G::s_crossServerCorpsInfoStu},
    {45, &G::s_demoteExt, &G::s_demoteStateExt, InHub | AsksDetails | IfOpen | KeepsOpenDay, &G::s_demoteInfoExt},
    {46, &G::skillBookCamActivity},
    {47, &G::g_activityMasterUpLvl, &G::g_masterUpLvl, InHub, &G::s_activityMasterUpLvlInfo,
     &G::g_activityMasterUpLvlInfo},
    {48, nullptr, &G::g_newSevenSpinWinState1, AsksWheel | IfOpen},
    {49, &G::s_newEveryStep, &G::s_newEveryStepState, AsksDetails | IfOpen | KeepsOpenDay, &G::s_newEveryStepInfo},
    {50, &G::g_activityRedEnvelope, nullptr, AsksDetails, &G::s_activityRedEnvelopeInfo},
    {51, &G::g_activityCostExt, &G::g_costactivityExt, InHub},
    {52, &G::g_activityMonthCard, nullptr, AsksDetails, &G::s_activityMonthCardInfo},
    {53, &G::g_activityOrderConsume, &G::g_activityContunityStatus, InHub},
    {54, &G::g_activityContunityPay, nullptr, AsksDetails, &G::s_activityContunityPayInfo},
    {56, &G::g_activitycrossServerShopAuction, nullptr, AsksDetails, &G::s_activitycrossServerShopAuctionInfo},
    {57, &G::s_activityCountriesJudegeBattleInfo},
    {61, &G::s_activityDiscountShop, nullptr, AsksDetails, &G::s_activityDiscountShopInfo},
    {62, &G::rewardByOne, &G::pay_activityStateByOne, InHub},
    {65, &G::s_activityOtherBroadCast, nullptr, InHub | AsksDetails, &G::s_activityOtherBroadCastInfo},
};

// The order matters here. The cases in the switch compare with or clear old data, so they run
// before the new day is stored and before any request goes out. They also run when the message is
// dropped further down because another event holds the shared variable.
void activity_day(const Packet_S2C_ActivityDay& day) {
    debugLog("CurActivityType=%d", day.type);
    debugLog("ActivityName=%s", day.name.str().c_str());
    debugLog("Activity value=%d", int(day.status));
    // The status is read as a signed number: 0 and above mean open, negative ones mean over. The
    // two tests below replace this answer for types 28, 49 and 53.
    bool isOpen = int32_t(day.status) >= 0;
    // The status of these two events has one bit for each step. If all are set, the player has claimed every reward,
    // and the event is over for him.
    constexpr uint32_t lastStep = 4094;
    // The comparison is unsigned, so 4095, with its twelve low bits set, closes the event, and so
    // does -1, which reads as 4294967295. A status of 0 or 4094 leaves it open.
    if (day.type == 28 || day.type == 49) isOpen = day.status <= lastStep;
    // This event is over only at -1. Other negative numbers are normal, because the highest bit stands for a reward.
    if (day.type == 53) isOpen = int32_t(day.status) != -1;

    // Most types need nothing here.
    switch (day.type) {
        case 7:
        case 26: G::spinWinState = true; break;
        case 18:
            G::s_activityIdAndDiscount.clear();  // the previous event may have lowered other prices
            G::s_isGetDiscountInfo = false;
            break;
        // Delete the details if they are from a previous event. Otherwise the new event would end at once.
        case 31:
            // An end time equal to the server's time already counts as over. Details that are
            // still running stay, so that a repeated message doesn't blank them.
            if (G::s_travelActivityInfo.endTime <= CCDataUitls::serverTime()) G::s_travelActivityInfo = {};
            break;
        // Delete the details of the previous sale, because the new one offers other packs.
        case 61:
            // The stored day still belongs to the earlier message at this point, since it is
            // overwritten only further down. A repeated message with the same end time therefore
            // keeps the packs that are already loaded.
            if (day.endTime != G::s_activityDiscountShop.endTime) G::s_activityDiscountShopInfo = {};
            break;
        // This type has no row in the table, so the flag is the one thing kept of it. It depends
        // on the end time and not on the status.
        case 55: G::g_HardArmyDoubleReward = day.endTime > CCDataUitls::serverTime(); break;
        // The row of 56 has AsksDetails without IfOpen, so the request below goes out whenever
        // this reset is done, and the answer can fill the details again.
        case 56: G::s_activitycrossServerShopAuctionInfo = {UINT32_MAX, 0, 0, {}}; break;
    }

    // A type without a row gives an empty event with null pointers and no traits, so the steps
    // that use the event do nothing for it.
    const G::Event& event = G::eventOf(day.type);
    // Some events share the variable `day`, for example 6 and 62. The end of one of them must not overwrite the other.
    const auto* shown = event.day;
    // Say the variable holds type 62 with status 3 and the server reports 6 with -1. The message
    // ends here, so the day and the shared flag of 62 stay as they are and no request is sent. A
    // stored type of 0 means that nothing has been stored yet, and a stored negative status means
    // that there is no open event to protect.
    if (!isOpen && shown && shown->type && shown->type != day.type && int32_t(shown->status) >= 0) return;
    // With KeepsOpenDay, a closing message leaves the last open day in place, and just the flag
    // below tells that the event is over. Without the trait, the closing day replaces the stored
    // one.
    if (event.day && (isOpen || !(event.traits & KeepsOpenDay))) *event.day = day;
    if (event.isOpen) *event.isOpen = isOpen;
    if (event.traits & InHub) G::activityIsOpen = true;
    // Without IfOpen, the request goes out for a closed event too. Both requests carry the type,
    // so one kind of message serves many events.
    if (isOpen || !(event.traits & IfOpen)) {
        if (event.traits & AsksDetails) send(Packet_C2S_ActivityInfo{day.type});
        if (event.traits & AsksWheel) send(Packet_C2S_ActivityRotaryDrawLoad{day.type});
    }
    // These two types need the rebuild data of generals as well as their own details, which were
    // requested above.
    if (isOpen && (day.type == 32 || day.type == 45)) send(Packet_C2S_RebuildGeneralInfo());
    if (day.type == 54) send(Packet_C2S_ActivityDailyRechargeInfo());
    debugLog("GlobelValue::g_everyDayRechargeState %s", G::g_everyDayRechargeState ? "true" : "false");
}

const Handlers NAMELESS{unmarked(take<activity_day>(S_2_C_ACTIVITY_DAY))};

// The next server may have other events. It doesn't announce that the old ones are over, so clear them here.
const Until NAMELESS(EachLogin, G::camActivity, G::upLevel, G::advancement, G::bubugaosheng, G::shilianta,
                     G::loadreward, G::spinWinState, G::g_sevenSpinWinState, G::g_sevenSpinWinExchangeState,
                     G::g_NewLoginActivityState, G::g_signInActivityState, G::g_everyDayRechargeState, G::s_RiderState,
                     G::s_investmentState, G::s_silverInvestmentState, G::s_everyStepState);
// Walking through the table means that a new row is cleared for another role without a change
// here. A variable shared by two rows is merely cleared twice.
const Until NAMELESS(AnotherRole, [] {
    for (const G::Event& event : events) {
        if (event.day) forget(*event.day);
        if (event.isOpen) forget(*event.isOpen);
        if (event.details) forget(*event.details);
        if (event.steps) forget(*event.steps);
    }
});
// No row of the table points to these, so the loop above doesn't reach them and they have to be
// named.
const Until NAMELESS(AnotherRole, G::s_activityIdAndDiscount, G::g_HardArmyDoubleReward, G::g_map_activity);

}  // namespace

// The span looks into a constant table that lives as long as the program, so callers may keep it.
std::span<const G::Event> G::allEvents() { return events; }
// Never fails: a type without a row gives a reference to one shared empty event. Callers need no
// check for a missing event, but they must test its pointers before using them.
const G::Event& G::eventOf(int type) {
    static constexpr Event unknown{};
    const Event* event = std::ranges::find(events, type, &Event::type);
    return event == std::end(events) ? unknown : *event;
}
