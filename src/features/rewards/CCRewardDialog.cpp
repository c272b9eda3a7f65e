#include "features/rewards/CCRewardDialog.h"

#include <cmath>

#include "config/lookups/entries.h"
#include "net/messages/goal_rewards.h"
#include "state/activities.h"
#include "state/Reward.h"
#include "ui/CCProgress.h"
#include "ui/RewardSlot.h"

using namespace Protocol;

static const Opens<CCRewardDialog> NAMELESS{[] { addToScene(make<CCRewardDialog>(CCRewardDialog::Once)); }};

static constexpr struct {
    const char* title;
    Packet_S2C_OnlineRewardIndex* announced;
    CCXMLData (*find)(int id);
} timeRewards[] = {{"dialog.reward.title3", &G::onceReward, CCDataTools::getOnceReward},
                   {"dialog.reward.title2", &G::onlineReward, CCDataTools::getOnlineReward},
                   {"dialog.reward.title1", &G::offlineReward, CCDataTools::getOfflineReward}};

CCRewardDialog::CCRewardDialog(Kind kind) : m_kind(kind) {
    CCProgress::openProgress();
    addSprite(this, "UI/a/a340.png", {400, 240});
    addLabel(this, game_str(timeRewards[kind].title), {400, 370}, Straw, 21);
    CCMenu* menu = add(this, make<MyMenuNotPass>(), {}, 10000);
    addTextBtn(menu, {0, "c52", "", {659, 389}}, {this, &CCRewardDialog::menuCloseCallback});
    m_claimButton = addTextBtn(menu, {0, {"c48_1.png", "c48_2.png", "c47_3.png"}, "dialog.reward.text1", {400, 130}});
    if (kind == Online) {
        updateTimer();
        schedule(&CCRewardDialog::updateTimer, 1);
    }
    scheduleOnce(&CCRewardDialog::loadRewardInfo, 0.5f);
}
void CCRewardDialog::updateTimer(float) { m_claimButton->setEnabled(G::onlineReward.wait().surelyLeft() == 0); }

void CCRewardDialog::loadRewardInfo(float) {
    CCProgress::closeProgress();
    const CCXMLData gift = timeRewards[m_kind].find(int(timeRewards[m_kind].announced->rewardId));
    if (!gift) return removeFromParent();
    const int level = G::mainLevel();
    int filled = 0;
    for (const CCXMLData& reward : gift.children("Reward")) {
        const int type = reward.number("costType");
        if ((type == Reward::PurpleJade && (level < 100 || level > 119)) || (type == Reward::OrangeJade && level < 120))
            continue;
        CCSprite* slot =
            addSprite(this, "UI/a/a341.png", {280 + 245 * float(filled % 2), 310 - 63 * float(filled / 2)});
        slot->setScale(0.8f);
        showReward(slot, reward);
        if (++filled == 6) break;
    }
}
void CCRewardDialog::showReward(CCNode* slot, const CCXMLData& reward) {
    if (reward.number("costType") != Reward::Item) {
        const double factor = m_kind == Offline ? G::mainLevel() / 200.0 * G::offlineReward.value : 1;
        return RewardSlot::showAmount(slot, reward.number("costType"), std::llrint(reward.decimal("value") * factor));
    }
    const CCLabel* name = RewardSlot::showItem(slot, reward.number("value"));
    if (!name) return;
    addLabel(slot, to_str(reward.number("level")) + game_str("dialog.reward.text3"),
             {80 + name->getContentSize().width, 60}, White, AlignLeft);
    addMultiLineLabel(slot, reward.child("Content").text("TextValue"), {150, 0}, {80, 45}, White, AlignLeft, 16,
                      TopLeft);
}

void CCRewardDialog::OnClick(int) {
    send(Packet_C2S_OnlineReward{uint32_t(m_kind)});
    timeRewards[m_kind].announced->rewardId = 0;
    removeFromParent();
}
