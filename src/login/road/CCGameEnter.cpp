#include "login/road/CCGameEnter.h"

#include <algorithm>

#include "app/CCGameSysTools.h"
#include "app/DebugLog.h"
#include "app/DeviceRoles.h"
#include "engine/CCTexture.h"
#include "engine/Clock.h"
#include "login/road/CCGameLoginManager.h"
#include "login/road/CCGameVersionManager.h"
#include "login/road/CCNewLoginScene.h"
#include "login/road/LoginRoad.h"
#include "login/servers/CCExchangeServiverDialog.h"
#include "state/login.h"
#include "state/UpdateInfo.h"
#include "ui/BackKey.h"

static const Opens<CCGameEnter> NAMELESS;

using User = GameUserData;

CCGameEnter::CCGameEnter() {
    addChild(make<BackKey>([] { keyBackClicked(); }));
    if (G::s_gameIsSamll == "true") {
        addSprite(this, "i_01.png", {}, BottomLeft);
    } else {
        G::s_randomNum = Chance::below(2);
        addSprite(this, LoginRoad::background(), {}, BottomLeft);
    }
    scaleToScreen(this);
}

void CCGameEnter::onEnterTransitionDidFinish() {
    CCLayer::onEnterTransitionDidFinish();
    User::s_vornId = loginManager().getVornId();
    User::s_loginname = LoginRoad::lastLoginName();
    User::s_isLogined = true;
    addChild(make<CCLayerColor>(ccColor4B{0, 0, 0, 255}));
    CCGameVersionManager::sharedVersionManager()->checkGameVersion({this, &CCGameEnter::checkBrelvanUpdateRes});
}

bool CCGameEnter::isCurrent(int32_t code, bool needUpdate) {
    if (code != 200) {
        CCGameSysTools::useJavaMethod("showMsg", game_str("pretext.entergame.text7"));
        schedule(&CCGameEnter::endGame, 5);
    } else if (needUpdate) {
        CCDirector::shared().getRunningScene()->removeChildByTag(1004);
        addToScene(make<CCGameUpdateInfoDialog>(this));
    }
    return code == 200 && !needUpdate;
}
void CCGameEnter::endGame(float) {
    unschedule(&CCGameEnter::endGame);
    CCDirector::shared().end();
}

// Begins the login if there is no newer version. If this device doesn't know a role with the login name, the channel
// may have logged the player in with another account. `waitLastRoles` finds out.
void CCGameEnter::checkBrelvanUpdateRes(int32_t code, bool needUpdate, const UpdateInfo&) {
    if (!isCurrent(code, needUpdate)) return;
    User::s_loginType = 1;
    User::s_vornPw = loginManager().getVornPwd();
    if (User::s_vornId.empty() || User::s_vornPw.empty()) LoginRoad::takeChannelAccount();
    const auto isLast = [](const DeviceRole& role) {
        return role.info[GameBindPlayerInfo::LoginName] == User::s_loginname && DeviceRoles::isOpen(role);
    };
    if (User::s_loginname.empty() || User::s_loginname == User::s_vornId ||
        std::ranges::any_of(DeviceRoles::all(), isLast))
        return logIn();
    loginManager().getServerPlayers({{loginManager().getServerId()}}, {this, &CCGameEnter::waitLastRoles});
}
void CCGameEnter::waitLastRoles(const std::vector<GameBindPlayerInfo>& roles, int32_t code) {
    // If the roles can't be loaded, the device's list decides. It is only empty after an update from a version without
    // this list.
    const bool isCertain = code == CCGameHttp::RolesLoaded || !DeviceRoles::all().empty();
    if (isCertain && !LoginRoad::hasRole(roles, User::s_loginname)) LoginRoad::takeChannelAccount();
    logIn();
}
void CCGameEnter::logIn() {
    if (DeviceRoles::isChannelAccount(User::s_vornId, User::s_vornPw))
        loginManager().loginGame({this, &CCGameEnter::waitBrelvanLoginRes});
    else
        LoginRoad::logInByHand();
}

void CCGameEnter::waitBrelvanLoginRes(bool succeeded, int32_t) {
    if (succeeded)
        openServerChooser(false);
    else
        loginManager().registGame({this, &CCGameEnter::waitRegisterRes});
}
void CCGameEnter::waitRegisterRes(bool succeeded, int32_t code) {
    debugLog("registration: %d", code);
    if (!succeeded) {
        // For example, the name exists with another password. Unless he has another account, the player is a guest now.
        if (User::s_vornId != loginManager().getVornId()) User::s_vornId.clear();
        return LoginRoad::logInByHand();
    }
    LoginRoad::reportAccount();
    openServerChooser(false);
}

void CCGameEnter::openServerChooser(bool withBackground) {
    auto* chooser = CCExchangeServiverDialog::onTheWayIn();
    chooser->showBackground(withBackground);
    getParent()->addChild(chooser, 50);
}

void CCGameEnter::onSkip() {
    CCGameSysTools::useJavaMethod("showMsg", game_str("pretext.entergame.text8"));
    enterLogin(0);
    TextureCache::shared().removeUnused();
}

void CCGameEnter::keyBackClicked() {
    if (LoginRoad::hasStoreLogin()) LoginRoad::reportRole("4");
    LoginRoad::askToLeave();
}
