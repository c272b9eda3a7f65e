// Opens the screens in which the player does the target tasks.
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

using Dialogs = CCDialogBase1;

// The defaults mean no screen and no requirements. A route with only `go` set is thus open to
// everyone, and a refusal is needed only where a level or campaign is set.
struct Route {
    // A plain function pointer, so the lambdas in routeOf can't capture anything, and chooseDoTask
    // can compare it with goToArea.
    void (*go)() = nullptr;
    int level = 0;  // the required level of the main building
    const char* refusal = "";
    int campaign = 0;
};

template <class Scene>
bool isRunningA() {
    return dynamic_cast<Scene*>(CCDirector::shared().getRunningScene());
}
void goToWorld() {
    if (!isRunningA<CWorldScene>()) CWorldScene::enter();
}
void goToArea() {
    // If an area scene is already running, it stays as it is, whichever area it shows.
    if (!isRunningA<CAreaScene>()) CAreaScene::enter(G::charInfo.worldId, G::charInfo.areaPage);
}

Route routeOf(int taskType) {
    switch (taskType) {
        case 1: return {[] { addToScene(make<CampaginDialog>()); }};
        case 4:
        case 9: return {goToWorld};
        case 10: return {[] { Dialogs::openTab(Tab::Training, 0); }};
        case 13: return {[] { addToScene(make<CCMainCtiyDialog>(Building::Main), 0); }};
        case 16:
            return {[] { Dialogs::openTab(Tab::Legions, Dialogs::rowWithout(Tab::LegionWar), 0); }, 11,
                    "targettask.tips11"};
        case 19:
        case 21:
        case 39: return {[] { Dialogs::openTab(Tab::Generals, 0); }};
        case 28: return {[] { Dialogs::openTab(Tab::Chests, Dialogs::rowWithout(Tab::Resources), 0); }};
        case 30: return {[] { Dialogs::openTab(Tab::DailyTasks, 0); }};
        case 31: return {goToArea};
        case 32: return {[] { Dialogs::openTab(Tab::Generals, Dialogs::rowWithout(Tab::GeneralRewards), 0); }};
        case 34: return {[] { Dialogs::openTab(Tab::Technology, 0); }};
        // Both conditions must hold: at level 120 without campaign 19 passed, the player gets the
        // same refusal as at level 50.
        case 41: return {[] { Dialogs::openTab(Tab::Caravans, 0); }, 100, "targettask.tips100", 19};
        case 42: return {[] { addToScene(make<CCPlayJarDialog>()); }, 21, "targettask.tips20"};
        case 43: return {[] { addToScene(make<CCHuntingDialog>()); }, 20, "targettask.tips20"};
        case 44: return {[] { addToScene(make<CCWorkShopDialogNew>(), 50); }, 35, "targettask.tips35"};
        case 45:
            return {[] { addToScene(make<CCPatrolDialog>())->setDialogTopTag(Tab::Patrol); }, 60, "targettask.tips60"};
        case 46:
            return {[] { addToScene(make<CCChallengeCupDialog>(CCChallengeCupDialog::Ring)); }, 60,
                    "targettask.tips60"};
    }
    // A type without a case gets an empty route, at which chooseDoTask returns and leaves the
    // dialog open.
    return {};
}

}  // namespace

void TargetTaskDialog::chooseDoTask(int taskType) {
    const Route route = routeOf(taskType);
    if (!route.go) return;
    // Closes before the requirements are checked, so a refused player loses this dialog too. Among
    // the routes, only goToArea skips this. The lines below use just the local route and global
    // state, not the dialog's members, so they still work after the closing.
    if (route.go != goToArea) menuCloseCallback();
    // Type 45 needs level 60: at 59 the refusal opens, at 60 the patrol screen does. A campaign of
    // 0 skips the second check.
    if (G::mainLevel() >= route.level && (!route.campaign || G::isPassInstance(route.campaign)))
        route.go();
    else
        addToScene(make<CCComfirmDialog>()->setStr(game_str(route.refusal)), 0);
}
