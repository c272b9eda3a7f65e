/*
 * Takes the server's messages about activity rewards, achievements, red packets and investments
 * and keeps them in the globals of `G`. The `Handlers` table links a message number to the global
 * it fills, to the function that reacts to it, or to both. Two replies are read from raw bytes,
 * because their handlers must know how many bytes arrived before they can accept a 0. The two
 * `Until` objects limit how long the listed globals keep their values.
 */
#include "state/goal_rewards.h"

#include "net/Handlers.h"
#include "state/activities.h"
#include "state/events.h"

using namespace Protocol;

namespace {

void backActivityDrawEventReward(const Packet_S2C_BackActivityDrawEventReward&) {
    // Raises the flag of a different message, so this reward is signalled as if the player's
    // activity info had been loaded.
    G::s2c_msg[S_2_C_LOAD_PLAYER_ACTIVITY_INFO] = true;
}

// 0 means success, and missing bytes also read as 0. So a reply that is cut off must count as a failure.
void draw_achieve_reward(uint32_t, Rorize::Buffer& in) {
    // Measured before the read, because reading uses up the bytes.
    const bool isWhole = in.left() >= sizeof G::achieveBool;
    G::achieveBool << in;
    if (!isWhole) G::achieveBool = 1;
}
// 0 is the first step, and missing bytes also read as 0. So a reply that is cut off must count as a failure.
void get_Activity_Draw_Reward(uint32_t, Rorize::Buffer& in) {
    const bool isWhole = in.left() >= wireSize<Packet_S2C_ActivityDrawReward>;
    uint32_t& step = G::s_activityDrawReward.index;
    G::s_activityDrawReward << in;
    // The largest value fails the range check below, so a reply that is cut off marks no step as
    // won.
    if (!isWhole) step = UINT32_MAX;
    // Steps run from 0 to 11, so `allWon` is 4095. Winning step 3 sets bit 3, which adds 8 to
    // `status`. Once all twelve bits are set, the state of that event becomes 0.
    constexpr uint32_t steps = 12, allWon = (1 << steps) - 1;
    if (step >= steps) return;
    uint32_t& won = (G::s_drawsNewSteps ? G::s_newEveryStep : G::s_everyStep).status;
    won |= 1u << step;
    if (won >= allWon) (G::s_drawsNewSteps ? G::s_newEveryStepState : G::s_everyStepState) = 0;
}

void draw_activity_reward(const uint32_t& ident) {
    auto& taken = G::ActInfo.taken;
    // The list has one row for each ident. The first reward adds a row with a count of 1, and a
    // later one raises that count.
    const auto row = std::ranges::find(taken, ident, &Packet_S2C_LoadPlayerActivityInfo::Taken::ident);
    if (row == taken.end())
        taken.push_back({ident, 1});
    else
        ++row->times;
}

void buy_Investment(const Packet_S2C_BuyInvestment& answer) {
    if (answer.kind == Packet_C2S_Investment_Info::Gold) G::s_buyInvestment = answer;
    if (answer.kind == Packet_C2S_Investment_Info::Silver) G::s_buySilverIInvestment = answer;
}

// Hides the gift's icon once the player has claimed the gift.
void login_gift(const Packet_S2C_ActivityPayRewardAppStoreInfo& taken) {
    // The value is read as signed, so 0xFFFFFFFF counts as -1 and leaves the icon in place.
    if (int32_t(taken.multiplier) > 0) G::g_NewLoginActivityState = 0;
}

void load_Investment_Info(const Packet_S2C_InvestmentInfo& info) {
    if (info.kind == Packet_C2S_Investment_Info::Gold) G::s_investInfoStatus = info;
    if (info.kind == Packet_C2S_Investment_Info::Silver) G::s_silverInvestInfoStatus = info;
}

const Handlers NAMELESS{
    keep<&G::s_backActivityDaysInfo>(S_2_C_BACK_ACTIVITY_DAYS_INFO),
    keep<&G::s_backActivityDrawDaysReward>(S_2_C_BACK_ACTIVITY_DRAW_DAYS_REWARD),
    unmarked(
        keep<&G::s_backActivityDrawEventReward, backActivityDrawEventReward>(S_2_C_BACK_ACTIVITY_DRAW_EVENT_REWARD)),
    keep<&G::achievementInfo>(S_2_C_LOAD_ACHIEVEMENT),
    takeBytes<draw_achieve_reward>(S_2_C_DRAW_ACHIEVE_REWARD),
    takeBytes<get_Activity_Draw_Reward>(S_2_C_ACTIVITY_DRAW_REWARD),
    take<draw_activity_reward>(S_2_C_DRAW_ACTIVITY_REWARD),
    take<buy_Investment>(S_2_C_BUY_INVESTMENT),
    keep<&G::s_NewLoginInfo, login_gift>(S_2_C_ACTIVITY_PAY_REWARD_APPSTORE_INFO),
    keep<&G::festivalActivityInfo>(S_2_C_FESTIVAL_ACTIVITY_LOAD),
    keep<&G::s_redPacketsGrab>(S_2_C_RED_PACKETS_GRAB),
    mark(S_2_C_RED_PACKETS_REWARD_INFO + 1, 3836),
    take<load_Investment_Info>(S_2_C_INVESTMENT_INFO),
};
const Until NAMELESS(AnotherRole, G::s_investInfoStatus, G::s_silverInvestInfoStatus);
const Until NAMELESS(EachLogin, G::achievementIndex);

}  // namespace
