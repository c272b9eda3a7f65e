// Steps of the login scene in other editions of the game, like the Taiwanese one.
#include "app/CCGameSysTools.h"
#include "app/Settings.h"
#include "login/road/CCGameLoginManager.h"
#include "login/road/CCNewLoginScene.h"
#include "login/road/LoginRoad.h"
#include "state/Identity.h"
#include "ui/CCProgress.h"

using User = GameUserData;

void CCNewLoginScene::waitzarvoLoginRes(float) {
    if (!CCGameSysTools::isTrue("getIsGetSinaUserIdEnd")) return;
    unschedule(&CCNewLoginScene::waitzarvoLoginRes);
    scheduleOnce(&CCNewLoginScene::scheduleLogin);
}
void CCNewLoginScene::waitAutoChangeAccount(float) {
    if (User::s_vornId.empty()) OnClick(ChangeAccount);
}

void CCNewLoginScene::waitServerTemp(float) {
    unschedule(&CCNewLoginScene::waitServerTemp);
    loginManager().loadAllGameServer_quolta(User::s_loginname, {this, &CCNewLoginScene::waitLastServicerVec});
}
void CCNewLoginScene::waitTaiwanTempServer(bool succeeded, int32_t) {
    if (succeeded && User::s_lastLoginData.empty()) {
        tell("pretext.login.text12", Confirm::Quit);
    } else if (succeeded) {
        User::s_serverInfo = User::s_lastLoginData.front();
        LoginRoad::uncover();
        showServer(User::s_serverInfo, false);
    }
    setReady();
}

void CCNewLoginScene::waitGetTempAccRes(bool succeeded, int32_t) {
    if (!succeeded) return LoginRoad::closeProgress();
    CCGameSysTools::useJavaMethod("setTempAccname", User::s_loginname);
    CCGameSysTools::useJavaMethod("setTempAccToken", User::s_loginToken);
    if (!User::s_lastLoginData.empty()) User::s_serverInfo = User::s_lastLoginData.front();
    scheduleOnce(&CCNewLoginScene::guestLogin);
}
void CCNewLoginScene::guestLogin(float) { loginManager().connectServer({this, &CCNewLoginScene::waitConnectRes}); }

void CCNewLoginScene::waitOtherSdkLoginRes(float) {
    if (!CCGameSysTools::isTrue("getIsPeltoLoginEnd")) return;
    CCProgress::closeProgress();
    unschedule(&CCNewLoginScene::waitOtherSdkLoginRes);
    const std::string account = loginManager().getLoginName();
    if (account.empty()) return;
    User::s_gameUserId = CCGameSysTools::getInfo("getNickName");
    User::s_gameUserPwd = Settings::get("platform_password");
    User::s_loginname = User::s_pelto_userid = account;
    User::s_profile_image_url = CCGameSysTools::getInfo("getProfile_image_url");
    User::s_hashed_talk_user_id = CCGameSysTools::getInfo("getHashed_talk_user_id");
    User::s_message_blocked = CCGameSysTools::getInfo("getMessage_blocked");
    User::s_firendsJson = CCGameSysTools::getInfo("getFriendsJson");
    User::s_appFriendsJson = CCGameSysTools::getInfo("getAppFriendsJson");
    User::s_appFriendsInfoJson = CCGameSysTools::getInfo("getFriendsInfoJson");
    greet(User::s_gameUserId);
    Identity::recognise();
    scheduleOnce(&CCNewLoginScene::peltoAutologin);
}
void CCNewLoginScene::peltoAutologin(float) { menuStartCallback(); }

void CCNewLoginScene::hanguoEnd(float) {
    if (!CCGameSysTools::isTrue("getIsAgreed")) return;
    unschedule(&CCNewLoginScene::hanguoEnd);
    CCProgress::closeProgress();
}
