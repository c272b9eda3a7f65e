/*
 * Changes to another account in two requests, or registers a new one without changing to it. A
 * successful login in `CCExchangeAccountDialog` is provisional: the roles on the current server
 * are loaded next, and `waitPlayerInfo` then either accepts the new account or goes back to the
 * old one. Each path has to close the progress display itself.
 */
#include "login/accounts/CCExchangeAccountDialog.h"

#include "login/road/CCGameChanglePlayerSence.h"
#include "login/road/CCGameLoginManager.h"
#include "login/road/LoginRoad.h"
#include "ui/CCProgress.h"

using User = GameUserData;

static const Opens<CCExchangeAccountDialog> NAMELESS{[] { addToScene(make<CCExchangeAccountDialog>(false), 55); }};
static const Opens<CCNewAccountRegisterDialog> NAMELESS;

CCExchangeAccountDialog::CCExchangeAccountDialog(bool) {
    addSpriteFrame(this, "d463.png", {400, 425});
    m_name = addField("newlogin.vornpass", {{180, 335}, {470, 330}, {278, 332}, {274, 310}}, 20);
    m_password = addField("newlogin.password", {{180, 260}, {470, 255}, {278, 250}, {274, 230}}, 16, Password);
    addPictureBtn(m_menu, "c61", "d442.png", {400, 130}, [this] {
        logIn({this, &CCExchangeAccountDialog::waitLoginRes});
    });
}

void CCExchangeAccountDialog::waitLoginRes(bool succeeded, int32_t code) {
    // The progress display stays open here, because the second request follows at once and
    // `waitPlayerInfo` closes it.
    if (succeeded)
        return CCGameLoginManager::sharedLoginManager()->getServerPlayers(
            User::s_serverInfo, {this, &CCExchangeAccountDialog::waitPlayerInfo});
    CCProgress::closeProgress();
    tellLoginFault(code);
}
void CCExchangeAccountDialog::waitPlayerInfo(const std::vector<GameBindPlayerInfo>& roles, int32_t code) {
    CCProgress::closeProgress();
    if (LoginRoad::chooseRole(roles, code)) {
        // The new account becomes final before the scene changes, and only after a role could be
        // chosen from the answer.
        acceptAccount();
        // The channel's menu can open this dialog before the game has a server. Then the player must choose one.
        const bool hasServer = !User::s_serverInfo[GameServerInfo::Id].empty();
        return CCGameChanglePlayerSence::enter(!hasServer);
    }
    // The login itself has succeeded, but without a usable list of roles the player must remain
    // with the account he had. The message is the one for a lost connection, whatever `code` says.
    keepOldAccount();
    LoginRoad::showConnectionError(CCGameHttp::NotConnected, m_boxOrder);
}

CCNewAccountRegisterDialog::CCNewAccountRegisterDialog() {
    addNewAccountFields();
    addPictureBtn(m_menu, "c61", "d440.png", {400, 115}, [this] {
        registerAccount({this, &CCNewAccountRegisterDialog::waitRegisterRes});
    });
    addTextBtn(m_menu, {0, {"d439.png", "d439.png"}, "", {625, 115}}, [this] {
        addToScene(make<CCExchangeAccountDialog>(false));
        removeFromParent();
    });
}
void CCNewAccountRegisterDialog::waitRegisterRes(bool succeeded, int32_t code) {
    CCProgress::closeProgress();
    // Done before the result is examined, because the player keeps his current account whether the
    // registration succeeded or failed.
    keepOldAccount();
    if (!succeeded) return tellRegisterFault(code);
    tell(game_str("newlogin.registersuccess"), OneLine, 60, [this] { removeFromParent(); });
}

CCRetrievePasswordsDialog::CCRetrievePasswordsDialog() { addSpriteFrame(this, "d437.png", {400, 425}); }
