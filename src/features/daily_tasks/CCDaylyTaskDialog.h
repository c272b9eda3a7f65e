// The older daily tasks. The player has one of them at a time.
#pragma once
#include <array>

#include "ui/CCDialogBase1.h"

class CCDaylyTaskDialog : public CCDialogBase1 {
public:
    CCDaylyTaskDialog();

private:
    CCSprite* addPanel(float y, const char* key, const char* secondKey);
    void buildTask();
    void buildReward();
    void updateInfo();
    void showTask();
    void OnClick(int tag) override;

    int64_t priceOf(int action) const;
    void pay(int action);
    void sendAction(int action);
    void answered();
    void drawReward();
    // `taskId` and `count` describe the task that earned the reward, which may no longer be the
    // one in G::dayTask.
    void rewarded(int taskId, int count);

    CCSprite *m_taskPanel, *m_rewardPanel;
    CCLabel* m_refreshLabel;
    // Parent of the current task's values. It is null until the first reply, and showTask replaces
    // it each time.
    CCNode* m_task = nullptr;
    CCTextNode *m_freeRefreshLabel, *m_remainingLabel;
    std::array<CCMenuItem*, 6> m_rewardButtons;
    CCMenuItem *m_finishButton, *m_refreshButton;
};
