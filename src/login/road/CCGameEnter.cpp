#include "login/road/CCGameEnter.h"

#include "app/CCGameSysTools.h"
#include "app/DebugLog.h"
#include "app/GlobelValue.h"
#include "app/Settings.h"
#include "engine/CCTexture.h"
#include "engine/Clock.h"
#include "login/road/CCGameLoginManager.h"
#include "login/road/CCGameVersionManager.h"
#include "login/road/CCNewLoginScene.h"
#include "login/road/LoginRoad.h"
#include "login/servers/CCExchangeServiverDialog.h"
#include "state/login.h"
#include "ui/BackKey.h"
#include "ui/Openable.h"
#include "web/UpdateInfo.h"

static const Opens<CCGameEnter> NAMELESS;

using User = GameUserData;

CCGameEnter::CCGameEnter() {
    addChild(make<BackKey>([] { keyBackClicked(); }));
    if (GlobelValue::s_gameIsSamll == "true") {
        addSprite(this, "i_01.png", {}, BottomLeft);
    } else {
        GlobelValue::s_randomNum = Chance::below(2);
        addSprite(this, LoginRoad::background(), {}, BottomLeft);
    }
    scaleToScreen(this);
}

void CCGameEnter::onEnterTransitionDidFinish() {
    CCLayer::onEnterTransitionDidFinish();
    User::s_loginname = CCGameSysTools::getInfo("getAccountInfo");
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

// The channel's account is one of the maker's service as well, with a password of the game's own.
static void takeChannelAccount(std::string& account, std::string& password) {
    account = CCGameSysTools::getInfo("getAccountInfo");
    password = account + Settings::get("channel_password_suffix");
}

void CCGameEnter::checkBrelvanUpdateRes(int32_t code, bool needUpdate, const UpdateInfo&) {
    if (!isCurrent(code, needUpdate)) return;
    User::s_loginType = 1;
    takeChannelAccount(User::s_vornId, User::s_vornPw);
    CCGameLoginManager::sharedLoginManager()->loginGame({this, &CCGameEnter::waitBrelvanLoginRes});
}

void CCGameEnter::waitBrelvanLoginRes(bool succeeded, int32_t) {
    if (succeeded) {
        takeChannelAccount(User::s_gameUserId, User::s_gameUserPwd);
        User::s_isLogined = true;
        openServerChooser(false);
    } else {
        takeChannelAccount(User::s_vornId, User::s_vornPw);
        CCGameLoginManager::sharedLoginManager()->registGame({this, &CCGameEnter::waitRegisterRes});
    }
}

void CCGameEnter::waitRegisterRes(bool succeeded, int32_t code) {
    if (!succeeded) {
        // The name has another password, for instance: the player logs in by hand.
        debugLog("registration failed: %d", code);
        User::s_vornPw.clear();  // or it would be tried for the account that the device remembers
        return enterLogin(0);
    }
    takeChannelAccount(User::s_gameUserId, User::s_gameUserPwd);
    User::s_isLogined = true;
    LoginRoad::reportAccount();
    openServerChooser(false);
}

void CCGameEnter::openServerChooser(bool withBackground) {
    auto* chooser = make<CCExchangeServiverDialog>(false, false);
    chooser->showBackground(withBackground);
    chooser->setNewLoginLayer(nullptr);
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
