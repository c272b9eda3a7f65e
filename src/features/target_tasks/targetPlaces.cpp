// Where the target tasks are done.
#include "features/challenge_cup/CCChallengeCupDialog.h"
#include "features/city/CCMainCtiyDialog.h"
#include "features/economy/CCWorkShopDialogNew.h"
#include "features/hunting/CCHuntingDialog.h"
#include "features/mini_games/CCPlayJarDialog.h"
#include "features/patrol/CCPatrolDialog.h"
#include "features/target_tasks/TargetTaskDialog.h"
#include "net/messages/character.h"
#include "scenes/campaign/CampaginDialog.h"
#include "scenes/maps/CAreaScene.h"
#include "scenes/maps/CWorldScene.h"
#include "state/campaign.h"
#include "ui/CCComfirmDialog.h"
#include "ui/CCDialogBase1.h"

namespace {

struct Route {
    void (*go)() = nullptr;
    int level = 0;  // of the main building
    const char* refusal = "";
    int campaign = 0;
};

template <class Scene>
bool isRunningA() {
    return dynamic_cast<Scene*>(CCDirector::shared().getRunningScene());
}
void openTabs(const std::string& current, const std::vector<std::string>& tabs) {
    CCDialogBase1::openTab(current, tabs, 0);
}
void goToWorld() {
    if (!isRunningA<CWorldScene>()) CWorldScene::enter();
}
void goToArea() {
    if (!isRunningA<CAreaScene>()) CAreaScene::enter(G::charInfo.worldId, G::charInfo.areaPage);
}
void goToLegions() {
    std::vector<std::string> tabs{"22"};
    if (int32_t(G::charInfo.legionId) > 0) tabs = {"22", "23", "24", "25"};
    openTabs("22", tabs);
}
void goToAppointments() {
    std::vector<std::string> tabs = CCDialogBase1::tabsOfItems();
    std::erase(tabs, "63");  // the resources
    openTabs("6", tabs);
}

Route routeOf(int taskType) {
    switch (taskType) {
        case 1: return {[] { addToScene(make<CampaginDialog>()); }};
        case 4:
        case 9: return {goToWorld};
        case 10: return {[] { openTabs("14", CCDialogBase1::tabsOfGenerals()); }};
        case 13: return {[] { addToScene(make<CCMainCtiyDialog>(Building::Main), 0); }};
        case 16: return {goToLegions, 11, "targettask.tips11"};
        case 19:
        case 21:
        case 39: return {[] { openTabs("13", CCDialogBase1::tabsOfGenerals()); }};
        case 28: return {goToAppointments};
        case 30: return {[] { openTabs("27", {"26", "27"}); }};
        case 31: return {goToArea};
        case 32: return {[] { openTabs("13", {"13", "14", "0", "15", "16", "17"}); }};
        case 34: return {[] { openTabs("7", {"7", "8"}); }};
        case 41: return {[] { openTabs("37", {"37", "38", "39"}); }, 100, "targettask.tips100", 19};
        case 42: return {[] { addToScene(make<CCPlayJarDialog>()); }, 21, "targettask.tips20"};
        case 43: return {[] { addToScene(make<CCHuntingDialog>()); }, 20, "targettask.tips20"};
        case 44: return {[] { addToScene(make<CCWorkShopDialogNew>(), 50); }, 35, "targettask.tips35"};
        case 45:
            return {[] { addToScene(make<CCPatrolDialog>())->setDialogTopTag({"21"}, "21"); }, 60, "targettask.tips60"};
        case 46:
            return {[] { addToScene(make<CCChallengeCupDialog>(CCChallengeCupDialog::Ring)); }, 60,
                    "targettask.tips60"};
    }
    return {};
}

}  // namespace

void TargetTaskDialog::chooseDoTask(int taskType) {
    const Route route = routeOf(taskType);
    if (!route.go) return;
    if (route.go != goToArea) menuCloseCallback();
    if (G::mainLevel() >= route.level && (!route.campaign || G::isPassInstance(route.campaign)))
        route.go();
    else
        addToScene(make<CCComfirmDialog>()->setStr(game_str(route.refusal)), 0);
}
