// Shows the rewards for the next stage of a festival. The player claims them when he has reached it.
#include "app/DebugLog.h"
#include "state/activities.h"
#include "state/goal_rewards.h"
#include "state/Reward.h"
#include "ui/Dialog.h"
#include "ui/RewardSlot.h"

using namespace Protocol;

// The constructor builds the frame and asks for the current stage. The reply fills in the slots
// and decides whether the claim button works.
class CCFestivalReward : public Dialog {
public:
    CCFestivalReward() {
        addSprite(this, "UI/a/a340.png", {400, 240});
        CCMenu* menu = add(this, make<MyMenuNotPass>(), {}, 10000);
        addTextBtn(menu, {0, "c52", "", {659, 389}}, {this, &CCFestivalReward::menuCloseCallback});
        m_claimButton =
            addTextBtn(menu, {0, {"c48_1.png", "c48_2.png", "c47_3.png"}, "dialog.reward.text1", {400, 130}});
        // Stays disabled until the reply tells whether the target is reached.
        m_claimButton->setEnabled(false);
        addLabel(this, G::festivalActivityState.name.str(), {400, 370}, Straw, 21);
        request(Packet_C2S_FestivalActivityLoad(), {S_2_C_FESTIVAL_ACTIVITY_LOAD}, &CCFestivalReward::loadRewardInfo);
    }

private:
    void loadRewardInfo() {
        const auto& stage = G::festivalActivityInfo;
        m_claimButton->setEnabled(stage.target <= stage.progress);
        debugLog("rewardThings=%s", stage.rewards.str().c_str());
        const auto rewards = CCDataTools::mySplit(stage.rewards.str(), ',');
        // The background has room for four slots in two rows. Index 3 goes to the right column and
        // the lower row, at (525, 200).
        for (size_t i = 0; i < std::min<size_t>(rewards.size(), 4); ++i) {
            CCSprite* slot = addSprite(this, "UI/a/a341.png", {i % 2 ? 525.f : 280.f, i < 2 ? 290.f : 200.f});
            const std::vector<int> fields = CCDataTools::splitNumbers(rewards[i], 'x');
            // The slot's frame is already added at this point, so a malformed entry shows as an
            // empty slot.
            if (fields.size() != 2) continue;
            const int type = fields[0];
            // These amounts are given per level of the main building: 200 at level 30 shows as
            // 6000. The product is computed in 64 bits to avoid an overflow. An item's second
            // field is its id, so it's never multiplied.
            const bool grows = Reward::grows(type) || type == Reward::Food;
            if (type == Reward::Item)
                RewardSlot::showItem(slot, fields[1]);
            else
                RewardSlot::showAmount(slot, type, int64_t(fields[1]) * (grows ? G::mainLevel() : 1));
        }
    }
    // Claims the rewards. The overlay on the map tells the player when he has received them.
    void OnClick(int) override {
        // Clears the mark of an earlier reply before sending. Otherwise that old mark could pass
        // for the answer to this claim.
        G::s2c_msg[S_2_C_FESTIVAL_ACTIVITY_DRAW_REWARD] = false;
        // The target identifies the stage that is claimed.
        send(Packet_C2S_FestivalActivityDrawReward{G::festivalActivityInfo.target});
        removeFromParent();
    }

    CCMenuItem* m_claimButton;
};

static const Opens<CCFestivalReward> NAMELESS;
