// Where the tasks of the day are done.
#include "features/daily_tasks/CCNewDaylyTaskDialog.h"
#include "features/daily_tasks/CCNewDaylyTaskList.h"
#include "features/hunting/CCHuntingDialog.h"
#include "features/mini_games/CCPlayJarDialog.h"
#include "features/patrol/CCPatrolDialog.h"
#include "hud/openers/Entries.h"
#include "scenes/CCGameCampainSence.h"

static bool openDialog(int taskType) {
    constexpr int z = 51;
    const std::vector<std::string> market{"9", "10", "11", "12", "61"};
    std::vector<std::string> storage{"1", "3", "5", "6", "4"};
    if (G::s_isSpecialVersion) std::erase(storage, "3");  // the mall
    switch (taskType) {
        case 6: CCDialogBase1::openTab("5", CCDialogBase1::tabsOfItems(), z); return true;
        case 7: CCDialogBase1::openTab("9", market, z); return true;
        case 10: CCDialogBase1::openTab("14", CCDialogBase1::tabsOfGenerals(), z); return true;
        case 28: CCDialogBase1::openTab("6", storage, z); return true;
        case 42: addToScene(make<CCPlayJarDialog>(), z); return true;
        case 43: addToScene(make<CCHuntingDialog>(), z); return true;
        case 44: CCDialogBase1::openTab("12", market, z); return true;
        case 45: addToScene(make<CCPatrolDialog>(), z)->setDialogTopTag({"21"}, "21"); return true;
    }
    return false;
}

// The tasks stay where a download fails or the server refuses; a new scene takes them away by itself.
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
