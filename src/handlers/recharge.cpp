#include "state/recharge.h"

#include "net/Handlers.h"

// Stores the claim even if the player has closed the dialog meanwhile.
static void month_Card_Draw_Reward(const Protocol::Packet_S2C_MonthCardDrawReward& granted) {
    if (granted.cardType != 1 && granted.cardType != 2) return;
    auto& info = G::s_monthCardInfo;
    (granted.cardType == 1 ? info.drawState1 : info.drawState2) = 1;
}

static const Handlers NAMELESS{
    keep<&G::s_monthCardInfo>(S_2_C_MONTH_CARD_INFO),
    keep<&G::s_monthCardDrawReward, month_Card_Draw_Reward>(S_2_C_MONTH_CARD_DRAW_REWARD),
    keep<&G::s_buyVipRewardGift>(S_2_C_BUY_VIP_REWARD_GIFT),
};
static const Until NAMELESS(NewDay, G::s_monthCardInfo.drawState1, G::s_monthCardInfo.drawState2);
