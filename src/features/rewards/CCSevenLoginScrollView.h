// Lists the seven days with their gifts, which the player claims here.
#pragma once
#include "state/Reward.h"
#include "ui/CCDialogViewUiExt.h"

class MyTouchEventMenu;

class CCSevenLoginScrollView : public CCDialogViewUiExt {
public:
    CCSevenLoginScrollView() : CCDialogViewUiExt(0, 0) {}

private:
    struct Day {
        CCMenuItem* button;
        std::vector<Reward> rewards;
    };
    CCSize OnInit() override;
    static std::vector<Reward> getRewardList(int day);
    void addReward(const Reward& reward, CCPoint at);
    void showStates();
    void OnClick(int row) override;
    void waitGetReward();
    void rewardInfoCallback(CCObject* sender);

    MyTouchEventMenu* m_icons = nullptr;
    std::vector<Day> m_days;
    std::vector<Reward> m_rewards;  // the index is the tag of the reward's icon
};
