/*
 * Frames the list of servers and decides what closing it means. The constructor adds the list at
 * once or, if the login still lacks the bulletins, requests them and waits. `setNewLoginLayer`
 * marks the chooser as part of the login, even with a null scene. The list reads this mark when
 * the player picks a role, and then either connects or changes the player of the running game.
 */
#include "login/servers/CCExchangeServiverDialog.h"

#include <algorithm>

#include "login/road/CCGameLoginManager.h"
#include "login/road/LoginRoad.h"
#include "login/servers/CCServicerScrollLayer.h"
#include "web/CCGameHttp.h"

static const Opens<CCExchangeServiverDialog> NAMELESS{[] {
    auto* chooser = addToScene(make<CCExchangeServiverDialog>(true, false));
    chooser->setNewLoginLayer(nullptr);
}};

CCExchangeServiverDialog::CCExchangeServiverDialog(bool showClose, bool accountManager)
    : m_accountManager(accountManager) {
    m_background = addSprite(this, LoginRoad::background(), {400, 240});
    m_background->setVisible(false);
    addSprite(this, LoginRoad::picture("UI/a/a416_2.png"), {400, 240});
    addSprite(this, LoginRoad::picture("UI/d807.png"), {400, 426});
    // The high order keeps the close button above the list, which is added later.
    auto* menu = add(this, make<MyMenuNotPass>(), {}, 10000);
    show(addTextBtn(menu, {0, "c52", "", {769, 449}}, {this, &Dialog::menuCloseCallback}), showClose);

    // Load the bulletins first, because the list of servers opens them when it is complete.
    if (accountManager || CCGameHttp::s_getGameNoticeReponse) {
        showServers();
    } else {
        CCGameHttp::sharedGameHttp()->getGameActivityNoticeContent(0);
        when([] { return CCGameHttp::s_getGameNoticeReponse; }, &CCExchangeServiverDialog::showServers, Quietly);
    }
}

CCExchangeServiverDialog* CCExchangeServiverDialog::onTheWayIn(CCNewLoginScene* scene) {
    auto* chooser = make<CCExchangeServiverDialog>(true, false);
    chooser->showBackground(true);
    chooser->setNewLoginLayer(scene);
    return chooser;
}
void CCExchangeServiverDialog::setNewLoginLayer(CCNewLoginScene* scene) {
    m_isOnLoginRoad = true;
    m_loginScene = scene;
}

void CCExchangeServiverDialog::menuCloseCallback(CCObject* sender) {
    // If the login gave no scene to return to, open one, or the player would have no place to log
    // in.
    if (m_isOnLoginRoad && !m_loginScene) return LoginRoad::logInByHand();
    Dialog::menuCloseCallback(sender);
}

void CCExchangeServiverDialog::showServers() {
    // A new list repeats all its requests, so another call also serves to reload it after a
    // failure or a deletion.
    discard(m_list);
    const CCPoint corner{30, 18 * G::scaleY};
    m_list = add(this, make<CCServicerScrollLayer>(corner, 375, this, m_accountManager), corner);
}
