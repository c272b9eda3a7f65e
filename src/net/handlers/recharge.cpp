/*
 * Keeps the state of the two month cards and the answer to buying a VIP gift. A claim is written
 * into the stored card info, so it needs no fresh info message.
 */
#include "state/recharge.h"

#include "app/AnotherRole.h"
#include "app/CCDataUitls.h"
#include "net/Handlers.h"

Protocol::Packet_S2C_MonthCardInfo GlobelValue::s_monthCardInfo;
Protocol::Packet_S2C_MonthCardDrawReward GlobelValue::s_monthCardDrawReward;
Protocol::Packet_S2C_BuyVipRewardGift GlobelValue::s_buyVipRewardGift;
// Server time in whole hours, for card 1 and then card 2, of the last info or claim.
int64_t GlobelValue::monthCardsDrawnIn[2];

static void month_Card_Info(const Protocol::Packet_S2C_MonthCardInfo& info) {
    GlobelValue::s_monthCardInfo = info;
    // Fresh info covers both cards, so both get the current hour: 9000 seconds give 2.
    for (int64_t& hour : GlobelValue::monthCardsDrawnIn) hour = CCDataUitls::serverTime() / 3600;
}
// The claim counts also where its dialog has been closed meanwhile.
static void month_Card_Draw_Reward(const Protocol::Packet_S2C_MonthCardDrawReward& granted) {
    GlobelValue::s_monthCardDrawReward = granted;
    // Other types would index outside the two entries below.
    if (granted.cardType != 1 && granted.cardType != 2) return;
    auto& info = GlobelValue::s_monthCardInfo;
    (granted.cardType == 1 ? info.drawState1 : info.drawState2) = 1;
    GlobelValue::monthCardsDrawnIn[granted.cardType - 1] = CCDataUitls::serverTime() / 3600;
}

static const Handlers NAMELESS{
    take<month_Card_Info>(S_2_C_MONTH_CARD_INFO),
    take<month_Card_Draw_Reward>(S_2_C_MONTH_CARD_DRAW_REWARD),
    keep<&GlobelValue::s_buyVipRewardGift>(S_2_C_BUY_VIP_REWARD_GIFT),
};
static const AnotherRole forgetRecharges{[] { forget(GlobelValue::s_monthCardInfo, GlobelValue::s_buyVipRewardGift); }};
