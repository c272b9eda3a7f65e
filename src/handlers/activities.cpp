#include "state/activities.h"

#include "app/DebugLog.h"
#include "net/CCCmdManager.h"
#include "net/Handlers.h"
#include "state/Activity.h"
#include "state/events.h"

using namespace Protocol;

namespace {

void pay_Activity_State(const uint8_t& state) { G::pay_activityState = state == 0; }

void activity_status_info(const Packet_S2C_ActivityStatusInfo& status) {
    if (auto* steps = G::eventOf(status.type).steps) *steps = status;
    if (status.type == Activity::OrdersSpent) G::g_activityOrderConsume.status = status.value;
    G::activityIsCanGet = true;
}

void festival_Activity_State(const Packet_S2C_FestivalActivityState& message) {
    // The server sends the name of the event's picture. Replace it by the names of two frames of a sprite sheet.
    const std::pair<std::string_view, std::string_view> buttons[] = {
        {"c168.png", "f147,f148"}, {"c169.png", "f153,f154"}, {"c174.png", "f158,f157"}, {"c175.png", "f160,f164"}};
    auto& festival = G::festivalActivityState = message;
    if (festival.isOpen <= 1) festival.isOpen ^= 1;
    festival.images = "f147,f146";
    for (const auto& [picture, frames] : buttons)
        if (message.images.str() == picture) festival.images = frames;
    debugLog("festivalActivityName=%s", festival.name.str().c_str());
}

void online_reward_index(const Packet_S2C_OnlineRewardIndex& reward) {
    debugLog("rewardIndex.type=%u,ident=%u", reward.kind, reward.rewardId);
    Packet_S2C_OnlineRewardIndex* const members[] = {&G::onceReward, &G::onlineReward, &G::offlineReward,
                                                     &G::loginReward};
    if (reward.kind < std::size(members)) *members[reward.kind] = reward;
}

// The player has claimed a reward. For the kinds `Once` and `Online`, requests the next reward of the same kind.
void online_reward_ok(const Packet_S2C_OnlineRewardOK& taken) {
    constexpr uint32_t lastOnce = 58, lastOnline = 19;
    G::s_onlineRewardOK = taken;
    switch (taken.kind) {
        case Packet_S2C_OnlineRewardOK::Once:
            if (taken.value <= lastOnce) send(Packet_C2S_OnlineRewardBetaIndex());
            break;
        case Packet_S2C_OnlineRewardOK::Online:
            if (taken.value <= lastOnline) send(Packet_C2S_OnlineRewardIndex());
            break;
        case Packet_S2C_OnlineRewardOK::Offline: G::offlineReward.rewardId = 0; break;
        case Packet_S2C_OnlineRewardOK::Login: G::loginReward.rewardId = 0; break;
        case Packet_S2C_OnlineRewardOK::FirstPay: G::s_firstPay.status = 3; break;
        case Packet_S2C_OnlineRewardOK::SuperFirstPay: G::s_supperFirstPay.status = taken.value; break;
    }
}

void red_point_tip(const Packet_S2C_RedPointTip& message) { G::s_redpointtips[message.key] = message; }

const Handlers NAMELESS{
    keep<&G::ActInfo>(S_2_C_LOAD_PLAYER_ACTIVITY_INFO),
    take<red_point_tip>(S_2_C_RED_POINT_TIP),
    unmarked(take<online_reward_index>(S_2_C_ONLINE_REWARD_INDEX)),
    take<online_reward_ok>(S_2_C_ONLINE_REWARD_OK),
    unmarked(take<activity_status_info>(S_2_C_ACTIVITY_STATUS_INFO)),
    unmarked(take<pay_Activity_State>(S_2_C_PAY_ACTIVITY_STATE)),
    unmarked(take<festival_Activity_State>(S_2_C_FESTIVAL_ACTIVITY_STATE)),
    keep<&G::s_redPacketsInfo>(S_2_C_RED_PACKETS_INFO),
    keep<&G::s_redPacketsRewardInfo>(S_2_C_RED_PACKETS_REWARD_INFO),
};
const Until NAMELESS(EachLogin, G::offlineReward, G::onlineReward, G::onceReward, G::loginReward,
                     G::festivalActivityState, G::s_firstPay, G::s_supperFirstPay, G::pay_activityState);
const Until NAMELESS(AnotherRole, G::s_redpointtips, G::activityIsCanGet);

}  // namespace
