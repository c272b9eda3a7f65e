#pragma once
#include "ui/CCDialogBase1.h"

class CCNewDaylyTaskList;

class CCNewDaylyTaskDialog : public CCDialogBase1 {
public:
    CCNewDaylyTaskDialog();
    void load();

private:
    void refreshList();
    void showDoubleReward();

    CCMenuItem* m_doubleToggle;
    CCNewDaylyTaskList* m_taskList = nullptr;
};
