// The event "continuous recharge". Each day on which the player buys enough gold unlocks one more reward box.
#pragma once
#include "ui/CCDialogUiExt.h"

class CCCumulativeChargeDialog : public CCDialogUiExt<CCCumulativeChargeDialog> {
public:
    CCCumulativeChargeDialog();

private:
    enum Tag { CloseTag = 1, RechargeTag, FirstBox };
    enum State { Claimed = 1, Claimable, Unpaid };
    static constexpr int MostBoxes = 16;
    static int getPayDays();
    static State getRewardState(int index);

    void readDetails();
    void OnInit() override;
    void OnInitScrollView(std::vector<InitViewStu>& views) override;
    void OnTick() override;
    void OnClick(int tag) override;

    void addHeader(CCSprite* panel);
    void addDays(CCSprite* panel, CCMenu* menu);
    void createBoxItem(CCMenu* menu, CCPoint at, int index);
    void claimed(size_t day);

    int m_money = 0;
    std::string m_sReward;                            // extra reward that comes with the last of `m_days`
    std::vector<std::pair<int, std::string>> m_days;  // each day's key and rewards, sorted by the key as a text
    size_t m_chosen = 0;
    CCLabel* m_timeLabel = nullptr;
};
