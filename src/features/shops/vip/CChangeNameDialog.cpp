/*
 * Suggests a random name on opening and whenever the player asks for another. OK leads through the
 * check of the text and a question about the price to rename(), which sends the request. On
 * success, renamed() starts the new login.
 */
#include "features/shops/vip/CChangeNameDialog.h"

#include "login/road/CCGameChanglePlayerSence.h"
#include "net/messages/character.h"
#include "net/messages/recharge.h"
#include "state/login.h"
#include "ui/CCOKDialog.h"
#include "ui/Naming.h"

static const Opens<CChangeNameDialog> NAMELESS;

CChangeNameDialog::CChangeNameDialog() { menuRandomCallBack(); }

void CChangeNameDialog::menuRandomCallBack() {
    request(Protocol::Packet_C2S_RandName{}, {S_2_C_RAND_NAME}, suggestion(m_name, G::randName.name), Quietly);
}

void CChangeNameDialog::menuOKCallBack() {
    if (refusesNewName(*this, m_name)) return;
    // Copies the name now, so that the confirmed name is the one that is sent.
    ask([this, name = m_name->getText()] {
        rename(name);
    })->setStr1(game_str("createAccount.notice.changeNameNotice", G::s_modifyAccountNameCost.cost));
}

void CChangeNameDialog::rename(const std::string& name) {
    // Checked only after the confirmation, against the gold that the player has at that moment.
    if (G::charInfo.gold < G::s_modifyAccountNameCost.cost) return refuse("politics.notgoal");
    if (name == G::accinfo.roleName.str()) return refuse("createAccount.notice.name");
    request(Protocol::Packet_C2S_ModifyAccountName{name}, {S_2_C_MODITY_ACCOUNT_NAME}, &CChangeNameDialog::renamed);
}
void CChangeNameDialog::renamed() {
    // Any result other than 1 leaves the dialog open for another try.
    if (G::s_modifyAccountName.result != 1) return toast(game_str("createAccount.notice.name"), Red, {400, 220});
    CCGameChanglePlayerSence::enter();
    removeFromParent();
}
