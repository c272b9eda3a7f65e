// Buttons that open a full-screen dialog, with the tabs to those that belong to it.
#include "hud/CCGamePublicWidget.h"
#include "hud/openers/Openers.h"
#include "net/messages/character.h"
#include "state/overlay.h"
#include "ui/CCDialogBase1.h"

using namespace Protocol;

namespace Openers {
using Hud = CCGamePublicWidget&;

void menuTaskCallback(Hud) { CCDialogBase1::openTab("26", {"26", "27"}); }
void menuGeneralCallback(Hud) { CCDialogBase1::openTab("13", CCDialogBase1::tabsOfGenerals()); }
void menuEqCallback(Hud) { CCDialogBase1::openTab("5", CCDialogBase1::tabsOfItems()); }
void menuTechCallback(Hud) { CCDialogBase1::openTab("7", {"7", "8"}); }
void menuCropsCallback(Hud) {
    std::vector<std::string> tabs{"22"};
    if (int32_t(G::charInfo.legionId) > 0) tabs = {"22", "23", "24", "25", "54"};
    CCDialogBase1::openTab("22", tabs);
}
void popResStorageDialog(Hud) { CCDialogBase1::openTab("63", CCDialogBase1::tabsOfItems()); }
void menuCJCallback(Hud) { CCDialogBase1::openTab("28", {"28", "69", "29", "30", "31"}); }

// Where the player fights badly, one of these makes him stronger.
void openBattleGuide(int type) {
    switch (type) {
        case 1: return CCDialogBase1::openTab("14", CCDialogBase1::tabsOfGenerals());
        case 2: return CCDialogBase1::openTab("5", CCDialogBase1::tabsOfItems());
        case 3: return CCDialogBase1::openTab("7", {"7", "8"});
        case 4: return CCDialogBase1::openTab("15", CCDialogBase1::tabsOfGenerals());
    }
}

// The branch that he can do something in.
void showMasterInfo(Hud hud) {
    hud.request(
        Packet_C2S_MasterLoadAllInfo(), {S_2_C_MASTER_LOAD_ALL_INFO},
        [&hud] {
            const std::vector<std::string> tabs{"64", "65", "66", "67", "71"};
            const auto& points = G::s_loadMasterInfo.pointsLeft;
            size_t branch = 0;
            while (branch < 4 && points[branch] == 0) ++branch;
            CCDialogBase1::openTab(tabs[branch % 4], tabs);
            show(hud.m_masterInfoButton, false);
        },
        Quietly);
}
}  // namespace Openers
