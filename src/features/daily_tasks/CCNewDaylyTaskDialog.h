#pragma once
#include "ui/CCDialogBase1.h"

class CCNewDaylyTaskList;

class CCNewDaylyTaskDialog : public CCDialogBase1 {
public:
    CCNewDaylyTaskDialog();
    void load();
    void loadAfterHub();  // which lies above, and where tasks are done

private:
    void refreshList();
    void showDoubleReward();

    CCMenuItem* m_doubleToggle;
    CCSprite* m_checkMark;
    CCNewDaylyTaskList* m_taskList = nullptr;
};
