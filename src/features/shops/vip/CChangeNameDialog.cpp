#include "features/shops/vip/CChangeNameDialog.h"

#include "login/road/CCGameChanglePlayerSence.h"
#include "net/messages/character.h"
#include "net/messages/recharge.h"
#include "state/login.h"
#include "ui/CCOKDialog.h"
#include "ui/Naming.h"

static const Opens<CChangeNameDialog> NAMELESS;

CChangeNameDialog::CChangeNameDialog() {
    CCSprite* panel = addSprite(this, "UI/a/a537.png", {400, 240}, Middle, 1);
    auto* menu = add(panel, make<MyMenuNotPass>(), {}, 2);
    addLabel(panel, game_str("createAccount.notice.changeName"), {middle(panel).x, 200}, Cream);
    addTextBtn(menu, {0, "f179", "", {350, 120}}, [this] { menuRandomCallBack(); });
    addTextBtn(menu, {1, "c48", "wifeandson.onekeysendgift.text4", {130, 50}, Sand}, [this] { menuOKCallBack(); });
    addTextBtn(menu, {2, "c47", "wifeandson.onekeysendgift.text5", {260, 50}, Sand},
               {this, &Dialog::menuCloseCallback});
    addSprite(panel, "UI/a/a536.png", middle(panel) + CCPoint{-25, 0}, Middle, 2);
    m_input =
        addTextField(this, {.at = {353, 238}, .touchArea = {205, 217, 281, 46}, .size = 25, .most = 8}, nullptr, 5);
    menuRandomCallBack();
}

void CChangeNameDialog::menuRandomCallBack() {
    request(Protocol::Packet_C2S_RandName{}, {S_2_C_RAND_NAME}, suggestion(m_input, G::randName.name), Quietly);
}

void CChangeNameDialog::menuOKCallBack() {
    if (!canBeName(*this, m_input)) return;
    ask([this, name = m_input->getText()] {
        rename(name);
    })->setStr1(game_str("createAccount.notice.changeNameNotice", G::s_modifyAccountNameCost.cost));
}

void CChangeNameDialog::rename(const std::string& name) {
    if (G::charInfo.gold < G::s_modifyAccountNameCost.cost) return refuse("politics.notgoal");
    if (name == G::accinfo.roleName.str()) return refuse("createAccount.notice.name");
    request(Protocol::Packet_C2S_ModifyAccountName{name}, {S_2_C_MODITY_ACCOUNT_NAME}, &CChangeNameDialog::renamed);
}
void CChangeNameDialog::renamed() {
    if (G::s_modifyAccountName.result != 1) return toast(game_str("createAccount.notice.name"), Red, {400, 220});
    CCGameChanglePlayerSence::enter();
    removeFromParent();
}
