// Openers of the full-screen dialogs in ui/Tab.h, and of the soul beasts.
#include "features/general_soul/CCNewGeneralSoulDialog.h"
#include "hud/CCGamePublicWidget.h"
#include "hud/openers/Entries.h"
#include "hud/openers/Openers.h"
#include "net/messages/character.h"
#include "state/campaign.h"
#include "state/general_growth.h"
#include "ui/CCDialogBase1.h"

using namespace Protocol;

namespace Openers {
using Hud = CCGamePublicWidget&;

void menuTaskCallback(Hud) { CCDialogBase1::openTab(Tab::MainTasks); }
void menuGeneralCallback(Hud) { CCDialogBase1::openTab(Tab::Generals); }
void menuEqCallback(Hud) { CCDialogBase1::openTab(Tab::Smithy); }
void menuTechCallback(Hud) { CCDialogBase1::openTab(Tab::Technology); }
void menuCropsCallback(Hud) { CCDialogBase1::openTab(Tab::Legions); }
void popResStorageDialog(Hud) { CCDialogBase1::openTab(Tab::Resources); }
void menuCJCallback(Hud) { CCDialogBase1::openTab(Tab::Achievements); }

bool refusesBelow(int level) {
    if (G::mainLevel() >= level) return false;
    refuse("fight.force.text21");
    return true;
}
void openSmithy(Callback<> opened) {
    if (refusesBelow(110)) return;
    CCDialogBase1::openTab(Tab::Smithy, CCDialogBase1::rowWithMall);
    opened();
}
void openSouls() {
    if (!refusesBelow(120)) CCNewGeneralSoulDialog::addDialogToScene();
}
void openEtching(Widgets& screen) {
    if (G::mainLevel() < 100 || !G::isPassInstance(19))
        return screen.tell(game_str("targettask.tips100"), OneLine, 301);
    CCDialogBase1::openTab(Tab::Etching);
}

// After a defeat, this opens a dialog in which the player can become stronger.
void openBattleGuide(int type) {
    switch (type) {
        case 1: return CCDialogBase1::openTab(Tab::Training);
        case 2: return CCDialogBase1::openTab(Tab::Smithy);
        case 3: return CCDialogBase1::openTab(Tab::Technology);
        case 4: return CCDialogBase1::openTab(Tab::Formations);
    }
}

// Opens one of four skill branches: the first in which the player has points left or, if there is none, the attack
// branch.
void showMasterInfo(Hud hud) {
    hud.request(
        Packet_C2S_MasterLoadAllInfo(), {S_2_C_MASTER_LOAD_ALL_INFO},
        [&hud] {
            constexpr Tab branches[] = {Tab::LordAttack, Tab::LordDefence, Tab::LordEconomy, Tab::LordUniversal};
            const auto& points = G::s_loadMasterInfo.pointsLeft;
            size_t branch = 0;
            while (branch < 4 && points[branch] == 0) ++branch;
            CCDialogBase1::openTab(branches[branch % 4]);
            show(hud.m_masterInfoButton, false);
        },
        Quietly);
}
}  // namespace Openers
