/*
 * Two scheduled checks start once the scene has finished its transition, one for the draws and
 * battles and one for the rider. They share flags and counters in `G` with the dialogs: a check
 * acts only while its dialog is closed, its run is switched on and some runs are left. It then
 * sends one request and sets its busy flag. The answer's callback clears that flag and shows the
 * reward, and a later check sends the next request.
 */
#include "hud/AutoRuns.h"

#include "net/Mark.h"
#include "net/messages/activities.h"
#include "state/event_states.h"
#include "state/events.h"
#include "state/lucky_draws.h"
#include "state/presentation.h"
#include "state/towers_rider.h"

using namespace Protocol;

void AutoRuns::onEnterTransitionDidFinish() {
    CCNode::onEnterTransitionDidFinish();
    schedule(&AutoRuns::showOpenBoxReward);
    schedule(&AutoRuns::joystickSendCmd);
}

// Requests the next automatic lucky draw or special battle.
void AutoRuns::showOpenBoxReward(float) {
    const bool isOn = (G::s_isAutoOpenBox || G::s_isAutoOpenSevenBox) && G::s_autoOpenBoxTimes > 0;
    // An open dialog or an ended run also drops the busy flag. A later run is therefore not
    // blocked by an answer that never came.
    if (G::s_isInLucyDialog || !isOn) m_autoOpenBoxBusy = false;
    if (m_autoOpenBoxBusy || G::s_isInLucyDialog || !isOn) return;
    // A request that was sent elsewhere may still be waiting for one of these answers. This check
    // then does nothing, and the next one tries again.
    if (isAsking(S_2_C_ACTIVITY_ROTARY_DRAW, S_2_C_ACTIVITY_ROTARY_DRAW_THIRD)) return;
    m_autoOpenBoxBusy = true;
    // Subtract the draw when it is requested, not when its answer arrives. Otherwise a dialog or map that opens in
    // between could make this draw again.
    --G::s_autoOpenBoxTimes;
    int32_t& boxes = G::s_isAutoOpenBox ? G::spinRotaryDrawLoad.unopened : G::g_activityRotaryDrawThirdLoad.unopened;
    boxes = std::max(boxes - 1, 0);
    if (G::s_isAutoOpenBox)
        request(
            Packet_C2S_ActivityRotaryDraw{G::g_activitySpinWin.type}, {S_2_C_ACTIVITY_ROTARY_DRAW},
            [this] { boxOpened(true); }, Quietly);
    else
        request(
            Packet_C2S_activity_rotary_draw_info(), {S_2_C_ACTIVITY_ROTARY_DRAW_THIRD}, [this] { boxOpened(false); },
            Quietly);
}
// Shows the rewards of this draw or battle. They are the last entries of `spinRewardTextVector`.
void AutoRuns::boxOpened(bool isDial) {
    m_autoOpenBoxBusy = false;
    if (G::s_isInLucyDialog) return;
    const auto& lines = G::spinRewardTextVector;
    // A draw on the dial adds one line, the other kind one line plus the extra rewards. With two
    // extras the loop reads the last three lines, newest first. If the vector holds only two
    // lines, `min` makes it two, so the index can't run below zero.
    const size_t count = std::min(isDial ? 1 : G::s_getRewardExt.size() + 1, lines.size());
    for (size_t i = 1; i <= count; ++i)
        if (const Reward& won = lines[lines.size() - i]; !won.name.empty())
            toast(game_str("lucydial.getreward") + won.name + " * " + to_str(won.count));
}

void AutoRuns::joystickSendCmd(float) {
    if (G::s_isInRiderDialog) m_autoRiderBusy = false;
    if (m_autoRiderBusy || G::s_isInRiderDialog || !G::s_isAutoRider || G::s_autoRiderTimes <= 0) return;
    if (isAsking(S_2_C_ACTIVITY_SHAKE)) return;
    m_autoRiderBusy = true;
    --G::s_autoRiderTimes;
    // Either answer ends the request, so `shaken` has to find out by the mark which of them came.
    request(Packet_C2S_ACTIVITY_SHAKE(), oneOf({S_2_C_ACTIVITY_SHAKE, S_2_C_SHAKE_FAILED}), &AutoRuns::shaken, Quietly);
}
void AutoRuns::shaken() {
    m_autoRiderBusy = false;
    // This is checked before the dialog, so that a failure ends the run even if the dialog has
    // been opened in the meantime.
    if (takeMark(S_2_C_SHAKE_FAILED)) {  // normally for lack of gold
        G::s_isAutoRider = false;
        G::s_autoRiderTimes = 0;
        return;
    }
    if (G::s_isInRiderDialog) return;
    const Packet_S2C_ActivityShake& won = G::activeShakeReward;
    for (const auto& [type, value] : {std::pair<int, int>(won.type1, won.value1), {won.type2, won.value2}}) {
        Reward reward = CCDataTools::getRewardIconPathAndNameAndCount(type, value);
        // The server sends the multiplier separately. A reward of 500 with a multiplier of 3 is
        // shown as 1500.
        reward.count *= won.multiple;
        toast(game_str("rider.label.rewardInfo", reward.caption()));
    }
}
