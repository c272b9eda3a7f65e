#include "state/lucky_draws.h"

#include "net/Handlers.h"

using namespace Protocol;

// Stores the reward that the player has won, and the angle of its slot on the wheel.
static void turnWheel(uint32_t slot, const std::vector<Reward>& rewards, size_t won) {
    if (won < rewards.size()) G::spinRewardTextVector.push_back(rewards[won]);
    G::spinWinRotate = int32_t(slot % 10 * 36);
}
static void activity_rotary_draw(const Packet_S2C_ActivityRotaryDraw& draw) {
    turnWheel(draw.slot, G::saveReword, draw.slot);
}
static void activity_rotary_draw_third(const Packet_S2C_ActivityRotaryDrawThird& draw) {
    const auto& slots = G::s_sevenSpinReward;
    // `NewSevenSpinWinDialog` lists the extra rewards first, so store them in this order.
    G::spinRewardTextVector.insert(G::spinRewardTextVector.end(), G::s_getRewardExt.begin(), G::s_getRewardExt.end());
    turnWheel(draw.slot, draw.slot < slots.size() ? slots[draw.slot] : std::vector<Reward>(), draw.row);
}

static const Handlers NAMELESS{
    keep<&G::spinRotaryDraw, activity_rotary_draw>(S_2_C_ACTIVITY_ROTARY_DRAW),
    keep<&G::g_activityRotaryDrawThird, activity_rotary_draw_third>(S_2_C_ACTIVITY_ROTARY_DRAW_THIRD),
};
static const Until NAMELESS(EachLogin, G::spinRewardTextVector);
static const Until NAMELESS(AnotherRole, G::isHaveRewardSpinBox, G::s_sevenSpinReward, G::saveReword, G::s_getRewardExt,
                            G::s_autoOpenBoxTimes);
