// Where the tasks of the day are done.
#include "app/GlobelValue.h"
#include "features/daily_tasks/CCNewDaylyTaskDialog.h"
#include "features/daily_tasks/CCNewDaylyTaskList.h"
#include "features/hunting/CCHuntingDialog.h"
#include "features/patrol/CCPatrolDialog.h"
#include "hud/CCGamePublicWidget.h"
#include "hud/openers/Entries.h"
#include "hud/openers/Openers.h"

// Several need what the buttons over the map have as well: pictures that must be fetched, or an answer of the server.
static Openers::Opener* openerOf(int taskType) {
    switch (taskType) {
        case 1: return Openers::menuFBDialogCallback;
        case 20: return Openers::loadTavernRes;
        case 61:
        case 65:
        case 66: return Openers::menuHaveDailyActivityIcon;
        case 62: return Openers::loadAncientCityRes;
        case 63: return Openers::menuHomeCallback;
        case 67: return Openers::menuKjhdCallback;
    }
    return nullptr;
}
static bool openDialog(int taskType) {
    constexpr int z = 51;
    const std::vector<std::string> market{"9", "10", "11", "12", "61"};
    std::vector<std::string> storage{"1", "3", "5", "6", "4"};
    if (GlobelValue::s_isSpecialVersion) std::erase(storage, "3");  // the mall
    switch (taskType) {
        case 6: CCDialogBase1::openTab("5", CCDialogBase1::tabsOfItems(), z); return true;
        case 7: CCDialogBase1::openTab("9", market, z); return true;
        case 10: CCDialogBase1::openTab("14", CCDialogBase1::tabsOfGenerals(), z); return true;
        case 28: CCDialogBase1::openTab("6", storage, z); return true;
        case 42: openFeature("CCPlayJarDialog"); return true;
        case 43: addToScene(make<CCHuntingDialog>(), z); return true;
        case 44: CCDialogBase1::openTab("12", market, z); return true;
        case 45: addToScene(make<CCPatrolDialog>(), z)->setDialogTopTag({"21"}, "21"); return true;
    }
    return false;
}

void CCNewDaylyTaskList::menuGoToCallback(int taskType) {
    if (taskType == 64) return Openers::enterTravelBoard(*this, [this] { m_dialog->menuCloseCallback(); });
    auto* overlay = static_cast<CCGamePublicWidget*>(
        CCDirector::shared().getRunningScene()->getChildByTag(CCGamePublicWidget::Tag));
    Openers::Opener* open = openerOf(taskType);
    if (open && overlay)
        open(*overlay);
    else if (!openDialog(taskType))
        return;
    if (open != Openers::menuHaveDailyActivityIcon) m_dialog->menuCloseCallback();
}
void CCNewDaylyTaskList::menuCityBattleEnter() {
    Openers::enterCityDefence(*this, [this] { m_dialog->menuCloseCallback(); });
}
