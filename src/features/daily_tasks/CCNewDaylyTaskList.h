// Lists today's tasks. The finished ones, whose rewards the player can claim, come first.
#pragma once
#include "ui/CCDialogViewUiExt.h"

class CCNewDaylyTaskDialog;

class CCNewDaylyTaskList : public CCDialogViewUiExt {
public:
    explicit CCNewDaylyTaskList(CCNewDaylyTaskDialog* dialog) : CCDialogViewUiExt(0), m_dialog(dialog) {}
    CCSize OnInit() override;
    void menuCityBattleEnter();  // no task uses this at present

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
