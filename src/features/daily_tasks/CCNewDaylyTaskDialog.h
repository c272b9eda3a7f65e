#pragma once
#include "ui/CCDialogBase1.h"
#include "ui/DoubleTap.h"

class CCNewDaylyTaskList;

class CCNewDaylyTaskDialog : public CCDialogBase1 {
public:
    CCNewDaylyTaskDialog();
    void load();
    // After a claim the next row comes up under the finger.
    bool isSecondTap() { return m_taps.isSecond(0); }

private:
    void refreshList();
    void showDoubleReward();

    CCMenuItem* m_doubleToggle;
    CCSprite* m_checkMark;
    CCNewDaylyTaskList* m_taskList = nullptr;
    DoubleTap m_taps;
};
