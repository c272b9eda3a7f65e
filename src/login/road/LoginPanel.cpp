#include "login/road/LoginPanel.h"

#include "app/Identity.h"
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

void LoginPanel::chooseServer() {
    acceptAccount();
    if (m_scene) m_scene->welcome(User::s_vornId);
    showServers();
}
void LoginPanel::showServers() {
    addToScene(CCExchangeServiverDialog::onTheWayIn(m_scene));
    removeFromParent();
}
void LoginPanel::leave() { m_scene ? removeFromParent() : showServers(); }

void LoginPanel::waitRegisterRes(bool succeeded, int32_t code) {
    CCProgress::closeProgress();
    // Without an answer, the account may exist all the same. Then the player can log in with it.
    if (succeeded || code == CCGameHttp::RegistrationUnclear) Identity::markNew();
    if (succeeded) {
        acceptAccount();
        return tell(game_str("newlogin.registersuccess"), OneLine, 60, {this, &LoginPanel::onComfirm});
    }
    keepOldAccount();
    tellRegisterFault(code);
}
void LoginPanel::onComfirm() {
    if (m_scene) m_scene->welcome(User::s_vornId);
    // If he has played as a guest, he can choose his role now. Then all guests' roles become his.
    if (Identity::lastServer().empty()) return leave();
    showServers();
}
