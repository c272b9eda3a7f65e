// The tasks of the day: those that are done first, with their rewards, then those that are still to do.
#pragma once
#include "ui/CCDialogViewUiExt.h"

class CCNewDaylyTaskDialog;

class CCNewDaylyTaskList : public CCDialogViewUiExt {
public:
    explicit CCNewDaylyTaskList(CCNewDaylyTaskDialog* dialog) : CCDialogViewUiExt(0), m_dialog(dialog) {}
    CCSize OnInit() override;
    void menuCityBattleEnter();  // no task leads there at present

private:
    struct Row;
    void addRow(const Row& row, float y);
    void OnClick(int taskType) override;
    void menuGetRewardCallback(int taskType);
    void rewarded();
    void menuGoToCallback(int taskType);

    CCNewDaylyTaskDialog* const m_dialog;
    CCMenu* m_menu = nullptr;
};
