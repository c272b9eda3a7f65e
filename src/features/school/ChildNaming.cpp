/*
 * Lets the player type a name for a child or request a suggested one, and sends it to the server.
 * Both dialogs then request the child's record and judge by it whether the name was accepted. Only
 * in that case do they call back with the child's index and remove themselves; otherwise they stay
 * open for another try.
 */
#include "features/school/ChildNaming.h"

#include "features/school/School.h"
#include "state/login.h"
#include "state/school.h"
#include "ui/CCOKDialog.h"
#include "ui/Naming.h"

using namespace Protocol;

NameGetDialog::NameGetDialog(uint32_t index, Callback<uint32_t> named) : m_index(index), m_named(std::move(named)) {
    CCSprite* panel = addSprite(this, "UI/a/a224.png", {400, 240}, Middle, 101);
    CCMenu* menu = add(panel, make<MyMenu>(), {}, 102);
    CCMenuItem* sure = addTextBtn(menu, {0, "c47", "", {middle(panel).x - 100, 50}}, [this] { makeSure(); });
    addLabel(sure, game_str("seatrade.sure"), {60, 27}, White, 18);
    addSprite(panel, "UI/a/a318.png", {200, 150}, Middle, 10);
    addTextBtn(menu, {0, "c211", "", {400, 150}}, [this] {
        request(Packet_C2S_RandName(), {S_2_C_RAND_NAME}, suggestion(m_name, G::randName.name), Quietly);
    });
    m_name = addTextField(panel,
                          {.at = {200, 150},
                           .touchArea = {66, 120, 281, 46},
                           .placeholder = game_str("area.input.prompt"),
                           .size = 24,
                           .most = 8},
                          nullptr, 10);
}
void NameGetDialog::makeSure() {
    if (m_name->getText().empty()) return (void)ask(nullptr, 160)->setStr(game_str("newlogin.kepexittext"));
    const auto answered = [] {
        if (G::generalSchoolChildCreate.result) refuse("user.alert26");
    };
    request(Packet_C2S_GeneralSchoolChildCreate{m_index, m_name->getText()}, {S_2_C_GENERAL_SCHOOL_CHILD_CREATE},
            answered, Quietly);
    request(Packet_C2S_GeneralSchoolChildInfo{m_index}, {S_2_C_GENERAL_SCHOOL_CHILD_INFO}, [this] {
        // The child still has no name, so the dialog stays open. The error message comes from the
        // reply to the creation above.
        if (School::child(m_index).stage == School::Unnamed) return;
        toast(game_str("wifeandson.qunamesuc"));
        // Calls back before the removal, which can destroy this dialog and m_named with it.
        m_named(m_index);
        removeFromParent();
    });
}

CChangeChildNameDialog::CChangeChildNameDialog(uint32_t index, Callback<uint32_t> renamed)
    : m_index(index), m_renamed(std::move(renamed)) {
    menuRandomCallBack();
}
void CChangeChildNameDialog::menuRandomCallBack() {
    request(Packet_C2S_GeneralSchoolChildName{m_index}, {S_2_C_GENERAL_SCHOOL_CHILD_NAME},
            suggestion(m_name, G::generalSchoolChildName.name));
}
void CChangeChildNameDialog::menuOKCallBack() {
    if (refusesNewName(*this, m_name)) return;
    // The question keeps a copy of the name, so later typing doesn't change what is confirmed.
    ask([this, name = m_name->getText()] { rename(name); })->setStr1(game_str("wifeandson.child.noChange"));
}
void CChangeChildNameDialog::rename(const std::string& name) {
    if (G::charInfo.gold < 200) return refuse("politics.notgoal");
    // The current name has to be refused here: the record would show it in any case, so the check
    // below would take a refused renaming for a success.
    if (name == School::child(m_index).name.str()) return refuse("createAccount.notice.name");
    const auto answered = [] {
        if (G::generalSchoolChildRename.result) toast(game_str("createAccount.notice.name"), Red, {400, 220});
    };
    request(Packet_C2S_GeneralSchoolChildRename{m_index, name}, {S_2_C_GENERAL_SCHOOL_CHILD_RENAME}, answered, Quietly);
    // Also request the child's record, because the reply to the renaming doesn't contain the new name.
    request(Packet_C2S_GeneralSchoolChildInfo{m_index}, {S_2_C_GENERAL_SCHOOL_CHILD_INFO}, [this, name] {
        if (School::child(m_index).name.str() != name) return;
        m_renamed(m_index);
        removeFromParent();
    });
}
