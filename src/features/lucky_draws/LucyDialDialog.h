// A lucky draw whose rewards the player can't choose. In the event `Activity::LuckyBox`, it shows a box, otherwise a
// wheel.
#pragma once
#include "features/lucky_draws/DrawDialog.h"
#include "state/Activity.h"

class LucyDialDialog : public DrawDialog {
public:
    LucyDialDialog();

private:
    void build();
    bool isDescribed() const override;
    void readDescription() override;
    void showReward(size_t slot, const Reward& reward);
    void showCounters() override;
    void requestDraw() override;
    void announce() override;

    bool ccTouchBegan(CCTouch* touch) override;
    void ccTouchEnded(CCTouch*) override;
    void ccTouchCancelled(CCTouch* touch) override { ccTouchEnded(touch); }
    bool isBox() const { return m_draw.activity == Activity::LuckyBox; }

    CCSprite *m_wheel = nullptr, *m_rewardPanel = nullptr;
    std::vector<Reward> m_rewards;
    uint32_t m_slotWon = 0;
};
