/*
 * Handles the messages of the activity hub: claimed rewards, recharges, smelting, item exchanges
 * and festivals. A claim is usually written back into the info that was loaded earlier, as a bit
 * in a mask or as a new state, so that info stays current without another request. A change of
 * festival is the exception: it requests the bonuses again, and the reply is turned into a table
 * of percentages. Two replies are read from raw bytes to detect one that is cut off.
 */
#include "state/hub_events.h"

#include <cmath>

#include "app/DebugLog.h"
#include "app/wholePercent.h"
#include "net/Handlers.h"
#include "net/send.h"
#include "state/activities.h"
#include "state/Activity.h"
#include "state/events.h"
#include "state/ItemStore.h"

using namespace Protocol;

namespace {

void activity_reward_info(const Packet_S2C_ActivityRewardInfo& claimed) {
    G::activityRewardInfo = claimed;
    const bool startsAtOne = claimed.type == Activity::LoginDays;
    // Login days count from 1 and the other types from 0. An index of 0 for a login day wraps to
    // the largest number, which the check below rejects.
    const uint32_t step = startsAtOne ? claimed.index - 1 : claimed.index;
    const G::Event& event = G::eventOf(claimed.type);
    // Claimed steps fill bits 8 to 31 of the value, so step 2 sets bit 10. Step 24 would need a
    // shift by 32, which is undefined. Events without such a mask have a null `steps`.
    if (event.steps && step < 24) event.steps->value |= 1u << (8 + step);
    if (claimed.type == Activity::CityRanking || claimed.type == Activity::TowerRanking) event.day->status = 0;
}
void activity_consume_order_reward(const Packet_S2C_ActivityConsumeOrderReward& claimed) {
    G::g_activityOrderConsume.status = claimed.status;
}
void load_consume_reward(const Packet_S2C_LoadConsumeReward& message) {
    debugLog("index:%d", message.index);
    debugLog("cost_coins:%d", int(message.cost_coins));
    // The loop only writes to the log. The table's `keep` entry stores the message.
    for (int i = 0; const ConsumeRewardInfo& reward : message.rewards) {
        debugLog("reward%d golden_coins:%d", i, int(reward.golden_coins));
        debugLog("reward%d get_state:%d", i++, reward.get_state);
    }
}
void get_consume_reward_reply(const Packet_S2C_GetConsumeRewardReply& reply) {
    // The reply names the reward by its price in coins, not by its place in the list. A reply that
    // isn't `Granted` changes nothing.
    for (ConsumeRewardInfo& reward : G::g_activityLoadConsumeReward.rewards)
        if (reply.result == reply.Granted && reward.golden_coins == reply.threshold) reward.get_state = 1;
}
void smelt_draw_reward(const Packet_S2C_SmeltDrawReward& claimed) {
    const auto step = G::s_smeltingSteps.find(int32_t(claimed.threshold));
    // A threshold's place in `s_smeltingSteps` is the number of its bit. With thresholds 100, 300
    // and 500, claiming 300 gives place 1 and sets the value 2.
    const auto place = std::distance(G::s_smeltingSteps.begin(), step);
    // `claimed` has 16 bits, so places from 16 on are left out, as is a threshold that isn't in
    // the list.
    if (step != G::s_smeltingSteps.end() && place < 16) G::s_smeltInfo1.claimed |= uint16_t(1 << place);
}
void pay_Activity_Load(const Packet_S2C_PayActivityLoad& message) {
    debugLog("MAX_PAY_ACTIVITY_COUNT=%d,startTime=%d,endTime=%d,totalGold=%d,paCount=%d", MAX_PAY_ACTIVITY_COUNT,
             message.startTime, message.endTime, message.totalGold, message.tiers.count);
}
// 0 means success, and missing bytes also read as 0. So a reply that is cut off must count as a failure.
void pay_Activity_DrawReward(uint32_t, Rorize::Buffer& in) {
    // Measured before the read, which uses up the bytes.
    const bool isWhole = in.left() >= wireSize<Packet_S2C_PayActivityDrawReward>;
    G::payDrawReward << in;
    // Any value but 0 marks a failure here, and 1 overwrites whatever the incomplete bytes gave.
    if (!isWhole) G::payDrawReward.result = 1;
    debugLog("ret=%d", G::payDrawReward.result);
}
// As in `pay_Activity_DrawReward`, a reply that is cut off must count as a failure.
void draw_festival_gift(uint32_t, Rorize::Buffer& in) {
    const bool isWhole = in.left() >= wireSize<Packet_S2C_DrawFestivalGift>;
    G::drawFestivalGift << in;
    if (!isWhole) G::drawFestivalGift.result = 1;
}

// 2 means claimed. The `NewDay` reset at the end looks for this value.
void get_recharge_reward(uint32_t, Rorize::Buffer&) { G::g_activityEveryDayRechargeStatusInfo.value = 2; }
void activityDailyRechargeInfo(const Packet_S2C_ActivityDailyRechargeInfo& message) {
    G::g_activityContunityPay.status = message.activityValue;
    auto& firstPay = G::s_supperFirstPay;
    // Raises the status only from 0 or below. The cast makes a stored -1 count as below 0, and a
    // status that is already positive stays, so a later recharge can't undo progress.
    if (firstPay.type == Activity::SuperFirstRecharge && message.rechargeAmount > 0 && int32_t(firstPay.status) <= 0)
        firstPay.status = 1;
}

void sea_fest_exchange_gift(const Packet_S2C_SeaFestExchangeGift& message) {
    // Removes the items that were handed in for this offer. The list is emptied in the same step,
    // so a second reply for the offer finds nothing to remove.
    for (uint32_t id : std::exchange(G::s_handedInItems[message.offer], {})) ItemStore::remove(id);
}
void activityDailyRechargeRewardDraw(const Packet_S2C_ActivityDailyRechargeRewardDraw& message) {
    // The value is held in two globals, and both must change together or they would disagree about
    // the reward.
    G::g_activityContunityPay.status = G::g_activityDailyRechargeInfo.activityValue = message.activityValue;
}

void festival_stat(const Packet_S2C_FestivalStat& message) {
    // The bonuses of a finished festival are dropped at once, without waiting for the reply to the
    // request below.
    if (message.isOver) forget(G::s_acitivityFestivalAdd);
    debugLog("FEST LEN=%d,FEST NAME=%s", message.name.length, message.name.str().c_str());
    // Lowered before the request goes out, so that the flag stands for the new reply and not for
    // an earlier one.
    G::s2c_msg[S_2_C_LOAD_FESTIVAL_INFO] = false;
    send(Packet_C2S_LoadFestivalInfo());
}
void load_festival_info(const Packet_S2C_LoadFestivalInfo& message) {
    for (int32_t kind = 0; const double bonus : message.bonuses) {
        // `kind` is the bonus's place in the message and selects the formula. Kinds 4 and 5 count
        // down from 200, so a bonus of 150 gives 50. If `wholePercent` returns 20, kinds 8 and 9
        // give 80 and the rest give 120.
        const double percent = kind == 4 || kind == 5   ? 200 - std::trunc(bonus)
                               : kind == 8 || kind == 9 ? 100 - wholePercent(bonus)
                                                        : wholePercent(bonus) + 100;
        // A bonus of 0 or less is stored as inactive with 0 percent. The clamp comes before the
        // cast, because converting a double that doesn't fit into an int is undefined.
        G::s_acitivityFestivalAdd[kind++] = {bonus > 0, bonus > 0 ? int32_t(std::clamp(percent, -1e9, 1e9)) : 0};
    }
}

const Handlers NAMELESS{
    take<activity_reward_info>(S_2_C_ACTIVITY_REWAERD_INFO),
    keep<&G::g_activityLoadConsumeReward, load_consume_reward>(S_2_C_LOAD_CONSUME_REWARD),
    keep<&G::g_getConsumeRewardReply, get_consume_reward_reply>(S_2_C_GET_CONSUME_REWARD_REPLY),
    keep<&G::g_activityConsumeOrderReward, activity_consume_order_reward>(S_2_C_ACTIVITY_CONSUME_ORDER_REWARD),
    keep<&G::s_smeltInfo1>(S_2_C_SMELT_INFO),
    keep<&G::s_smeltDrawReward, smelt_draw_reward>(S_2_C_SMELT_DRAW_REWARD),
    keep<&G::g_cropsReardStatus>(S_2_C_CROPS_REWARD_STATUS),
    keep<&G::g_cropsRewardGet>(S_2_C_CROPS_REWARD_GET),
    keep<&G::s_loadEpiphanyInfo>(S_2_C_LOAD_EPIPHANY_INFO),
    keep<&G::s_getEpiphanyReward>(S_2_C_GET_EPIPHANY_REWARD),
    keep<&G::s_seaFestExchangeGift, sea_fest_exchange_gift>(S_2_C_SEA_FEST_EXCHANGE_GIFT),
    keep<&G::chargeRewardLoadByOne>(S_2_C_ACTIVITY_PAY_REWARD),
    keep<&G::payRewardByOne>(S_2_C_ACTIVITY_PAY_REWARD_RECEIVE),
    keep<&G::chargeRewardLoad, pay_Activity_Load>(S_2_C_PAY_ACTIVITY_LOAD),
    takeBytes<pay_Activity_DrawReward>(S_2_C_PAY_ACTIVITY_DRAW_REWARD),
    takeBytes<get_recharge_reward>(S_2_C_GET_RECHARGE_REWARD),
    keep<&G::g_activityDailyRechargeInfo, activityDailyRechargeInfo>(S_2_C_ACTIVITY_DAILY_RECHARGE_INFO),
    keep<&G::s_activityDailyRechargeRewardDraw, activityDailyRechargeRewardDraw>(
        S_2_C_ACTIVITY_DAILY_RECHARGE_DRAW_REWARD),
    unmarked(keep<&G::festivalStat, festival_stat>(S_2_C_FESTIVAL_STAT)),
    keep<&G::loadFestivalInfo, load_festival_info>(S_2_C_LOAD_FESTIVAL_INFO),
    takeBytes<draw_festival_gift>(S_2_C_DRAW_FESTIVAL_GIFT),
};
const Until NAMELESS(EachLogin, G::festivalStat, G::s_acitivityFestivalAdd);
const Until NAMELESS(AnotherRole, G::s_handedInItems, G::s_smeltingSteps);
const Until NAMELESS(NewDay, [] {
    // Reset only a claimed reward. The server may have counted a recharge of the new day already.
    uint32_t& state = G::g_activityEveryDayRechargeStatusInfo.value;
    // Only the low two bits hold the state. A 2 is reset to 0, while a 1 stays as it is.
    if ((state & 3) == 2) state = 0;
});

}  // namespace
