#include "login/road/LoginPanel.h"

#include "engine/CCAction.h"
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

void LoginPanel::accept() {
    acceptAccount();
    if (m_scene) m_scene->welcome(User::s_vornId);
}
void LoginPanel::chooseServer() { accept(), showServers(); }
void LoginPanel::showServers() {
    addToScene(CCExchangeServiverDialog::onTheWayIn(m_scene));
    removeFromParent();
}
void LoginPanel::leave() { m_scene ? removeFromParent() : showServers(); }

void LoginPanel::waitRegisterRes(bool succeeded, int32_t code) {
    CCProgress::closeProgress();
    if (succeeded) {
        accept();
        return tell(game_str("newlogin.registersuccess"), OneLine, 60, {this, &LoginPanel::leave});
    }
    tellRegisterFault(code);
}
