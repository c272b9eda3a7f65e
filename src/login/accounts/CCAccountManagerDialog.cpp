/*
 * Shows the role that belongs to the current login and leads on to the server choice, the password
 * change or the exit question. The constructor draws the frame and asks for the roles on the
 * current server; `waitPlayerInfo` draws the role card when the answer arrives. Cancelling a
 * registration and changing the account through the channel both end in `forgetAccount`, which
 * resets the shared `GameUserData` strings and the connection before it replaces the scene.
 * Results that come without a callback are polled by scheduled methods, which unschedule
 * themselves once there is an answer.
 */
#include "login/accounts/CCAccountManagerDialog.h"

#include <algorithm>

#include "app/CCGameSysTools.h"
#include "engine/CCDirector.h"
#include "engine/CCTexture.h"
#include "engine/Sound.h"
#include "login/accounts/CCExchangePasswordsDialog.h"
#include "login/road/CCGameChanglePlayerSence.h"
#include "login/road/CCGameLoginManager.h"
#include "login/road/CCNewLoginScene.h"
#include "login/road/LoginRoad.h"
#include "login/servers/CCExchangeServiverDialog.h"
#include "net/MyThread.h"
#include "state/family.h"
#include "state/Identity.h"
#include "state/login.h"
#include "ui/CCOKDialog.h"
#include "ui/CCProgress.h"

using User = GameUserData;

static const Opens<CCAccountManagerDialog> NAMELESS;
static const Opens<CCAccountExitDialog> NAMELESS;

CCAccountManagerDialog::CCAccountManagerDialog() {
    setTag(100);
    m_panel = LoginRoad::addFrame(this);
    m_menu = add(this, make<MyMenu>(), {}, 1);
    addSpriteFrame(this, "d399.png", {400, 425});
    const auto addItem = [this](Item item, const char* caption, CCPoint at) {
        return addPictureBtn(m_menu, "c61", caption, at, [this, item] { OnClick(item); });
    };
    // This button and the one for `NewPassword` are created without a position and not shown, yet
    // `OnClick` still handles their items.
    show(addItem(Servers, "d400.png", {}), false);
    addItem(ServersAndRoles, "d427.png", {245, 110});
    show(addItem(NewPassword, "d429.png", {}), false);
    addItem(Leave, "d430.png", {589, 110});

    CCProgress::openProgress();
    // Load the role again, because its level may have changed.
    User::s_bindServerInfo.erase(User::s_serverInfo[GameServerInfo::Id]);
    // The progress display opened above stays until `waitPlayerInfo` closes it, whatever the
    // answer is.
    CCGameLoginManager::sharedLoginManager()->getServerPlayers(User::s_serverInfo,
                                                               {this, &CCAccountManagerDialog::waitPlayerInfo});
}

void CCAccountManagerDialog::waitPlayerInfo(const std::vector<GameBindPlayerInfo>& roles, int32_t code) {
    CCProgress::closeProgress();
    // The code is checked before the list is searched. Otherwise a failed request would look like
    // a player who has no role.
    if (!CCGameHttp::hasAnsweredRoles(code)) return LoginRoad::showConnectionError(code, 60);
    const auto found = std::ranges::find(
        roles, User::s_loginname, [](const GameBindPlayerInfo& role) { return role[GameBindPlayerInfo::LoginName]; });
    // When no entry has the current login name, a default role takes its place, so the card is
    // drawn even for a player without a role on this server.
    const GameBindPlayerInfo role = found == roles.end() ? GameBindPlayerInfo() : *found;
    CCSprite* card = addSpriteFrame(this, "c54_1.png", {260, 255});
    addSpriteFrame(card, LoginRoad::emblemOf(role[GameBindPlayerInfo::Country]), middle(card));
    addLabel(this, role[GameBindPlayerInfo::RoleName], {260, 195}, Straw, 24);
    addLabel(this, LoginRoad::levelOf(role), {410, 270}, Straw, 24);
    addLabel(this, role[GameBindPlayerInfo::RoleName], {410, 240}, Straw, 24);
}

void CCAccountManagerDialog::OnClick(int item) {
    if (item == Leave) return (void)addToScene(make<CCAccountExitDialog>());
    // A channel with its own address for password changes takes precedence over the game's dialog,
    // so this test must come before the plain one for `NewPassword`. This dialog then stays open,
    // as it does for `Leave`; the other choices replace it.
    if (item == NewPassword && !G::current_chanel_modify_pwd.empty())
        return CCGameSysTools::toPay(G::current_chanel_modify_pwd);
    if (item == NewPassword)
        addToScene(make<CCExchangePasswordsDialog>());
    else
        addToScene(make<CCExchangeServiverDialog>(true, true));
    removeFromParent();
}

// Removes the account from this device and opens the login scene.
static void forgetAccount() {
    // These strings are static and outlive the scene, so the old account's data would still be
    // there at the next login if they were not cleared here.
    for (std::string* text : {&User::s_gameUserId, &User::s_gameUserPwd, &User::s_loginname, &User::s_profile_image_url,
                              &User::s_hashed_talk_user_id, &User::s_message_blocked, &User::s_firendsJson,
                              &User::s_appFriendsJson, &User::s_appFriendsInfoJson, &User::s_pelto_userid})
        text->clear();
    CCGameSysTools::setInfo("clearInfos", "__");
    Identity::forget();
    MyThread::disConnectSocket();
    MyThread::reSetData();
    Sound::stopMusic();
    LoginRoad::forgetLogin();
    CCScene* scene = CCNewLoginScene::scene();
    if (CCGameSysTools::isTrue("get_surpport_tourist")) LoginRoad::cover(scene);
    CCDirector::shared().replaceScene(scene);
    TextureCache::shared().removeUnused();
}

void CCAccountManagerDialog::menuDeleteRole() {
    // `withdraw` runs as the answer to the question below, so nothing is sent to the server before
    // the player confirms.
    const auto withdraw = [this] {
        CCGameHttp::sharedGameHttp()->deleteRole();
        CCProgress::openProgress();
        schedule(&CCAccountManagerDialog::waitDeleteRoleRes);
    };
    ask(withdraw, 50)->deletRoleNotice();
}
void CCAccountManagerDialog::waitDeleteRoleRes(float) {
    const std::string& end = CCGameHttp::deleteRoleEnd;
    // An empty text means that the server has not answered yet, and the method waits for its next
    // call. The text "true" is success; any other text is shown to the player as the reason for
    // the failure.
    if (end.empty()) return;
    // Without this, the next tick would find the same text and handle the answer again.
    unschedule(&CCAccountManagerDialog::waitDeleteRoleRes);
    CCProgress::closeProgress();
    if (end != "true") return tell(end, OneLine, 50);
    G::isFirstOpenPelto = true;
    CCGameSysTools::setInfo("unregister", "__");
    forgetAccount();
}

CCAccountExitDialog::CCAccountExitDialog() {
    CCSprite* panel = addSprite(this, "UI/a/a149.png", {400, 240});
    addSpriteFrame(panel, "d426.png", {middle(panel).x, panel->getContentSize().height - 80});
    auto* menu = add(this, make<MyMenu>());
    addPictureBtn(menu, "c61", "d425.png", {290, 185}, {this, &CCAccountExitDialog::leave});
    addPictureBtn(menu, "c61", "d428.png", {480, 185}, {this, &Dialog::menuCloseCallback});
}
// Ends the whole game after the logout from the SDK. It does not call `forgetAccount`, so the
// stored login data is not cleared here.
void CCAccountExitDialog::leave() {
    G::bosomFriendSysInfo = {};
    CCGameSysTools::logoutFromSdk();
    CCDirector::shared().end();
}

void CCAccountExitDialog::waitlogin(float) {
    // Called repeatedly until the Java side reports the end of the account change. `forgetAccount`
    // then replaces the scene, so the polling must have stopped by that time.
    if (!CCGameSysTools::isTrue("getIsChangeAccEnd")) return;
    unschedule(&CCAccountExitDialog::waitlogin);
    CCProgress::closeProgress();
    forgetAccount();
}
void CCAccountExitDialog::waitLoginRes(bool succeeded, int32_t) {
    CCProgress::closeProgress();
    if (succeeded) CCGameChanglePlayerSence::enter();
}
