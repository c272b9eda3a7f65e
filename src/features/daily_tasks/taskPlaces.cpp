// Opens the screens in which the player does his daily tasks.
#include "features/daily_tasks/CCNewDaylyTaskDialog.h"
#include "features/daily_tasks/CCNewDaylyTaskList.h"
#include "features/hunting/CCHuntingDialog.h"
#include "features/mini_games/CCPlayJarDialog.h"
#include "features/patrol/CCPatrolDialog.h"
#include "hud/openers/Entries.h"
#include "scenes/CCGameCampainSence.h"

static bool openDialog(int taskType) {
    constexpr int z = 51;
    switch (taskType) {
        case 6: CCDialogBase1::openTab(Tab::Smithy, z); return true;
        case 7: CCDialogBase1::openTab(Tab::Levy, z); return true;
        case 10: CCDialogBase1::openTab(Tab::Training, z); return true;
        case 28: CCDialogBase1::openTab(Tab::Chests, CCDialogBase1::rowWithout(Tab::Resources), z); return true;
        case 42: addToScene(make<CCPlayJarDialog>(), z); return true;
        case 43: addToScene(make<CCHuntingDialog>(), z); return true;
        case 44: CCDialogBase1::openTab(Tab::Workshop, z); return true;
        case 45: addToScene(make<CCPatrolDialog>(), z)->setDialogTopTag(Tab::Patrol); return true;
    }
    return false;
}

// Opens the screen for a task. If it is the hub of the daily activities, the list of tasks stays open below it.
void CCNewDaylyTaskList::menuGoToCallback(int taskType) {
    const auto close = [this] { m_dialog->menuCloseCallback(); };
    switch (taskType) {
        case 1: CCGameCampainSence::enterCurrent(); return close();
        case 20: return Openers::enterTavern(*this, close);
        case 61:
        case 65:
        case 66: return Openers::enterDailyHub(*this);
        case 62: return Openers::enterAncientCity(*this, close);
        case 63: return Openers::enterHome(*this);
        case 64: return Openers::enterTravelBoard(*this, close);
        case 67: return Openers::enterPirateDefence(*this, close);
    }
    if (openDialog(taskType)) close();
}
void CCNewDaylyTaskList::menuCityBattleEnter() {
    Openers::enterCityDefence(*this, [this] { m_dialog->menuCloseCallback(); });
}
