/*
 * Offers the ways to prepare for the tournament and to look up its rules, fights and cheers. While
 * it is open, the main dialog's expand button is hidden, and menuCloseCallback shows it again. The
 * constructor and destructor enclose the menu's life with beginRecordDlg and endRecordDlg, and
 * closing the menu calls destroyRecordDlgs before the menu goes.
 */
#include "features/cup_tournament/CCCompetitionExpandDialog.h"

#include "features/cup_tournament/CCCompetitionDialog.h"
#include "features/cup_tournament/CCCompetitionMyBattleDialog.h"
#include "features/cup_tournament/CCCompetitionMyCheerDialog.h"
#include "features/cup_tournament/CCCompetitionRuleDialog.h"
#include "hud/openers/Entries.h"
#include "state/cup_tournament.h"
#include "ui/CCDialogBase1.h"
#include "ui/CCOKDialog.h"

CCCompetitionExpandDialog::CCCompetitionExpandDialog() : CompetitionPopup(300) {
    CCDialogBase1::beginRecordDlg();
    dimScreen();
    addMenu();
    addSpriteFrame(addTextBtn(m_menu, {Formation, "c286", "", {-157, -180}}), "d900.png", {54, 20}, BottomMiddle);
    addSpriteFrame(addTextBtn(m_menu, {Intensify, "c287", "", {-29, -180}}), "d901.png", {54, 20}, BottomMiddle);
    CCNode* strategy = addTextBtn(m_menu, {Strategy, "c380", "", {99, -180}});
    // Centred by the button's real width, whereas the other captions use the fixed position 54.
    addSpriteFrame(strategy, "d1075.png", {middle(strategy).x, 20}, BottomMiddle);
    addSpriteFrame(addTextBtn(m_menu, {Save, "c290", "", {227, -180}}), "d904.png", {54, 20}, BottomMiddle);
    addTextBtn(m_menu, {Rules, "c47", "dialog.competition.text6", {330, 150}, Sand});
    addTextBtn(m_menu, {MyBattles, "c47", "dialog.competition.text7", {330, 70}, Sand});
    addTextBtn(m_menu, {MyCheers, "c47", "dialog.competition.text8", {330, -10}, Sand});
    addTextBtn(m_menu, {Leave, "c48", "dialog.competition.text9", {330, -90}, Sand});
    addSpriteFrame(addTextBtn(m_menu, {Close, "f49", "", {350, -190}}), "f72.png", {45, 45});
    // Self() is null when no main dialog exists, so each use of it in this class is checked.
    if (auto* tournament = CCCompetitionDialog::Self()) tournament->showCircleExpandBtn(false);
}
CCCompetitionExpandDialog::~CCCompetitionExpandDialog() { CCDialogBase1::endRecordDlg(); }

void CCCompetitionExpandDialog::menuCloseCallback(CCObject*) {
    CCDialogBase1::destroyRecordDlgs();
    if (auto* tournament = CCCompetitionDialog::Self()) tournament->showCircleExpandBtn(true);
    // Must stay last, because removal from the parent may delete this object.
    removeFromParent();
}

void CCCompetitionExpandDialog::OnClick(int tag) {
    switch (tag) {
        case Formation: return CCDialogBase1::openTab(Tab::Formations, 60);
        case Intensify: return Openers::openSmithy();
        case Strategy: return CCDialogBase1::openTab(Tab::LordStrategy);
        // The request is sent only after the player has confirmed.
        case Save: ask([this] { save(); })->setStr(game_str("dialog.competition.text68")); break;
        case Rules: addToScene(make<CCCompetitionRuleDialog>()); break;
        // An empty server and an empty name stand for the player's own fights.
        case MyBattles: addToScene(make<CCCompetitionMyBattleDialog>("", PlayerName())); break;
        case MyCheers: addToScene(make<CCCompetitionMyCheerDialog>()); break;
        case Leave:
            // Closes the main dialog first, then falls through to close this menu too.
            // menuCloseCallback asks for Self() again, so it does not matter whether the main
            // dialog is gone by then.
            if (auto* tournament = CCCompetitionDialog::Self()) tournament->menuCloseCallback();
            [[fallthrough]];
        case Close: return menuCloseCallback();
    }
}

// Only result 1 counts as saved, and any other value shows the error in red. The handler captures
// nothing, so it does not depend on this menu.
void CCCompetitionExpandDialog::save() {
    await({S_2_C_COMPETITION_SAVE_RES}, [] {
        const bool isSaved = G::s_competitionSaveRes.result == 1;
        toast(game_str(isSaved ? "dialog.competition.text69" : "dialog.competition.error3"), isSaved ? Green : Red);
    });
    // Sends the player's proper level range, not the one that is selected in the main dialog.
    Competition::send(Protocol::Packet_C2S_CompetitionSave{Competition::getProperLvlRangeType()});
}
