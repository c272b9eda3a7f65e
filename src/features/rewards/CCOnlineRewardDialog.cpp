#include "features/rewards/CCOnlineRewardDialog.h"

#include <algorithm>

#include "engine/Json.h"
#include "net/messages/events.h"
#include "net/messages/login_rewards.h"
#include "state/Activity.h"
#include "state/event_details.h"
#include "state/event_states.h"
#include "state/presentation.h"
#include "ui/RewardIcon.h"

static const Opens<CCOnlineRewardDialog> NAMELESS{[] { CCOnlineRewardDialog::addDialogToScene(); }};

enum { CloseButton = 1, ClaimButton };

// The game loads the rewards when the server announces the event. Request them again if they are still missing.
CCOnlineRewardDialog::CCOnlineRewardDialog() {
    if (G::s_onlineRewardActivityInfo.type != Activity::OnlineRewards)
        send(Protocol::Packet_C2S_ActivityInfo{Activity::OnlineRewards});
}
void CCOnlineRewardDialog::readRewards() {
    m_rewards.clear();
    const Json::Value stages = readJson(G::s_onlineRewardActivityInfo.text.str());
    const Json::Value& stage = jsonField(stages, to_str(G::onlineRewardStatus.minutes).c_str());
    if (!stage.isObject()) return;
    for (const std::string& type : stage.getMemberNames()) addRewards(std::atoi(type.c_str()), stage[type]);
}
// Returns the reward that two numbers of the server's list describe.
// For a thing, `first` is its id and `second` the count. A count of 0 means 1, and items always have the count 1.
// For an amount like silver, `first` is the amount. If `second` isn't 0, the amount is multiplied by the level of the
// main building.
static Reward onlineReward(int type, int first, int second = 0) {
    const int64_t amount = int64_t(first) * (second == 0 ? 1 : G::mainLevel());
    const int things = type == Reward::Item ? 1 : std::max(second, 1);
    return CCDataTools::getRewardIconPathAndNameAndCount(type, first, Reward::isThing(type) ? things : amount);
}
// The server writes a reward as a list of two numbers, or as an object with an "id". Several rewards of one type are in
// a list.
void CCOnlineRewardDialog::addRewards(int32_t type, const Json::Value& value) {
    if (value.isObject() && value.isMember("id")) m_rewards.push_back(onlineReward(type, jsonNumber(value["id"])));
    if (!value.isArray() || value.empty()) return;
    if (!value[0].isArray() && !value[0].isObject())
        return m_rewards.push_back(onlineReward(type, jsonNumber(value[0]), jsonNumber(value.get(1, 0))));
    for (const Json::Value& one : value) addRewards(type, one);
}

void CCOnlineRewardDialog::OnInit() {
    AddCmdIdObserver({S_2_C_DRAW_ONLINE_REWARD, S_2_C_ONLINE_REWARD_STATUS, S_2_C_ACTIVITY_INFO});
    CCSprite* panel = addSprite(this, "UI/a/a340.png", {400, 240});
    const CCSize size = panel->getContentSize();
    addLabel(panel, game_str("dialog.reward.title2"), {size.width / 2, size.height - 25}, Straw, 20);
    CCMenu* menu = add(panel, make<MyMenuNotPass>(), {}, 8);
    addTextBtn(menu, {CloseButton, "c52", "", {size.width - 20, size.height - 20}});
    m_claimButton = addTextBtn(
        menu,
        {ClaimButton, {"c48_1.png", "c48_2.png", "c47_3.png"}, "dialog.reward.text1", {size.width / 2, 50}, Straw, 16});
    m_claimButton->setEnabled(false);

    readRewards();
    for (size_t i = 0; i < m_rewards.size(); ++i) {
        const Reward& reward = m_rewards[i];
        const CCPoint at{100 + 220 * float(i % 2), 220 - 65 * float(i / 2)};
        if (!reward.icon.empty()) addRewardIcon(panel, reward.icon, at, 60);
        addLabel(panel, reward.caption(), at + CCPoint{390, 0}, White, AlignLeft, 18);
    }
}

void CCOnlineRewardDialog::OnTick() {
    if (G::onlineRewardStatus.left() == 0) m_claimButton->setEnabled(true);
}
void CCOnlineRewardDialog::OnClick(int tag) {
    if (tag == CloseButton) Close();
    // The server ignores the claim until its own countdown ends, maybe a moment after the game's. So send the claim at
    // each tap.
    if (tag == ClaimButton) send(Protocol::Packet_C2S_DrawOnlineReward());
}
bool CCOnlineRewardDialog::OnCmdIdObserver(int id) {
    if (id != S_2_C_DRAW_ONLINE_REWARD) return Refresh(), true;
    toast(game_str("worldfight.label.text351"));
    Close();
    return true;
}
