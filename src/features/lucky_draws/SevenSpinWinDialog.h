// Draws in which the player can choose the reward of each slot.
#pragma once
#include "features/lucky_draws/DrawDialog.h"

class ChoiceDrawDialog : public DrawDialog {
public:
    void rewardItemDelegate(size_t slot, uint32_t choice);

protected:
    explicit ChoiceDrawDialog(uint32_t activity);
    void addTitle(CCSprite* back, const char* key, float drop);
    // Adds a button at `reroll` that chooses random rewards, and above it a button for the rules.
    void addButtons(CCPoint reroll, Callback<CCObject*> rules);
    CCMenuItem* addPointsButton(CCPoint at);
    void addPoints(CCMenuItem* button, CCPoint at);
    void setIntegralNum(uint32_t points);
    void begin();

    void readDescription() override;
    virtual void placeIcon(CCMenuItem* icon, size_t slot) = 0;
    virtual void showDraw() = 0;
    const Reward* rewardAt(size_t slot, size_t row) const;

    uint32_t m_slotWon = 0, m_rowWon = 0;

private:
    void showCounters() override;
    void showSlot(size_t slot);
    bool change(size_t slot, uint32_t choice);
    void reportChoice();
    void randRewardItem();
    void requestDraw() override;
    void updateActivityTime(float);
    void showSevenSpinChangeExplain(float);

    std::vector<std::vector<Reward>> m_slots;
    CCMenu* m_icons = nullptr;
    CCLabel *m_time = nullptr, *m_points = nullptr;
};

class SevenSpinWinDialog : public ChoiceDrawDialog {
public:
    SevenSpinWinDialog();

private:
    void build();
    void readDescription() override;
    void placeIcon(CCMenuItem* icon, size_t slot) override;
    void showDraw() override { turnTo(m_slotWon); }
    void announce() override;

    CCSprite* m_wheel = nullptr;
};

// Shows a box instead of the wheel. Each draw can also give extra rewards.
class NewSevenSpinWinDialog : public ChoiceDrawDialog {
public:
    NewSevenSpinWinDialog();

private:
    void build();
    void placeIcon(CCMenuItem* icon, size_t slot) override;
    void showDraw() override { openBox(); }
    void announce() override;
};
