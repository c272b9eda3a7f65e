#include "login/road/LoginPanel.h"

#include "engine/CCAction.h"
#include "login/road/CCGameLoginManager.h"
#include "login/road/CCNewLoginScene.h"
#include "login/road/LoginRoad.h"
#include "login/servers/CCExchangeServiverDialog.h"
#include "ui/CCProgress.h"

using User = GameUserData;

LoginPanel::LoginPanel() {
    m_panel = addSprite(this, LoginRoad::picture("UI/a/a416.png"), {400, 240});
    m_menu = add(this, make<MyMenu>());
    setPosition(0, -480 * G::scaleY);
    runAction(Do::moveTo(0.3f, {}));
}

void LoginPanel::greet() {
    acceptAccount();
    User::s_isLogined = true;
    // The stored roles and the login name may belong to another account.
    User::s_bindServerInfo.clear();
    User::s_loginname.clear();
    if (m_scene) m_scene->welcome(User::s_vornId);
}
void LoginPanel::chooseServer() {
    greet();
    showServers();
}
void LoginPanel::showServers() {
    addToScene(CCExchangeServiverDialog::onTheWayIn(m_scene));
    removeFromParent();
}
void LoginPanel::leave() { m_scene ? removeFromParent() : showServers(); }

void LoginPanel::waitRegisterRes(bool succeeded, int32_t code) {
    CCProgress::closeProgress();
    if (succeeded) return tell(game_str("newlogin.registersuccess"), OneLine, 60, {this, &LoginPanel::onComfirm});
    keepOldAccount();
    tellRegisterFault(code);
}
// Stores the new account on the device. The account's name is stored as the login name, too.
void LoginPanel::onComfirm() {
    User::s_loginname = User::s_vornId;
    User::s_serverId.clear();
    User::s_lastLoginData.clear();
    loginManager().setVornId();
    loginManager().setVornpwd();
    loginManager().setLoginName();
    loginManager().setServerid();
    greet();
    leave();
}
