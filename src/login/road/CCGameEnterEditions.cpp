// Functions of the entry scene. Most of them are for other editions of the game, like the Vietnamese one.
#include "app/CCGameSysTools.h"
#include "app/Settings.h"
#include "login/road/CCGameEnter.h"
#include "login/road/CCGameLoginManager.h"
#include "login/road/CCNewLoginScene.h"
#include "login/road/LoginRoad.h"
#include "login/servers/CCExchangeServiverDialog.h"
#include "ui/CCProgress.h"
#include "web/CCResourceDownload.h"

using User = GameUserData;

void CCGameEnter::checkUpdateRes(int32_t code, bool needUpdate, const UpdateInfo&) {
    if (!refusesVersion(code, needUpdate)) openServerChooser(false);
}
// Unlike `checkUpdateRes`, shows a message and goes to the login scene instead of the server
// chooser.
void CCGameEnter::waitUpdateRes(int32_t code, bool needUpdate, const UpdateInfo&) {
    if (refusesVersion(code, needUpdate)) return;
    CCGameSysTools::useJavaMethod("showMsg", game_str("pretext.entergame.text6"));
    enterLogin(0);
}

void CCGameEnter::waitSdkLogin(float) {
    // Polls until the platform returns any text. It only stops its own polling and starts no next
    // step.
    if (!CCGameSysTools::getInfo("getIsSDKLoginEnd").empty()) unschedule(&CCGameEnter::waitSdkLogin);
}
// Runs repeatedly until the platform reports the end of its login, and then stops itself before it
// replaces the scene.
void CCGameEnter::waitPeltoLoginRes(float) {
    if (!CCGameSysTools::isTrue("getIsPeltoLoginEnd")) return;
    unschedule(&CCGameEnter::waitPeltoLoginRes);
    CCScene* scene = CCNewLoginScene::scene();
    // The cover has to be added to the new scene before that scene takes over.
    if (CCGameSysTools::isTrue("get_surpport_tourist")) LoginRoad::cover(scene);
    CCDirector::shared().replaceScene(scene);
}
void CCGameEnter::vnLoginListener(float) {
    // Waits until three things hold at once: the login flag is set, a login name is stored and the
    // session is valid. Until then, each call returns and the polling goes on.
    if (!User::s_isVNSdkLogined || CCGameSysTools::getInfo("getAccountInfo").empty() ||
        !CCGameSysTools::isTrue("getIsSessionValid"))
        return;
    unschedule(&CCGameEnter::vnLoginListener);
    // Without a stored server, the player must choose one first. Otherwise the login scene can
    // open directly.
    if (CCGameSysTools::getInfo("getServerId").empty())
        openServerChooser(true);
    else
        enterLogin(0);
}
void CCGameEnter::enterLogin(float) {
    unschedule(&CCGameEnter::enterLogin);
    CCDirector::shared().replaceScene(CCNewLoginScene::scene());
}

void CCGameEnter::getServers(float) {
    unschedule(&CCGameEnter::getServers);
    // Sends a registration with the account from the settings. No callback is passed, so nothing
    // here depends on the result.
    CCGameLoginManager::sharedLoginManager()->registGame_quolta(Settings::get("publisher_test_account"),
                                                                Settings::get("publisher_test_password"), nullptr);
}
void CCGameEnter::waitGetServer(int32_t, const std::vector<GameServerInfo>& servers) {
    if (servers.empty()) {
        // The dialog reports to this layer, whose `onComfirm` ends the game. Without a server
        // there is nothing to go on with.
        addToScene(make<CCComfirmDialog>(this)->setStr(game_str("pretext.login.text12")), 100);
        return;
    }
    const std::string last = CCGameSysTools::getInfo("getServerId");
    // The first server is the default, and the loop replaces it if the stored id is in the list.
    // So `s_serverInfo` is set even if that id is empty or no longer listed.
    User::s_serverInfo = servers.front();
    for (const GameServerInfo& server : servers)
        if (!last.empty() && server[GameServerInfo::Id] == last) User::s_serverInfo = server;
    schedule(&CCGameEnter::loginGame);
}
void CCGameEnter::loginGame(float) {
    // `schedule` would call this in each frame, so it stops itself first and logs in only once.
    unschedule(&CCGameEnter::loginGame);
    CCGameLoginManager::sharedLoginManager()->loginDebug(CCGameSysTools::getInfo("getAccountInfo"), User::s_serverInfo,
                                                         {this, &CCGameEnter::debugLoginCallback});
}

void CCGameEnter::debugLogin(float) {
    unschedule(&CCGameEnter::debugLogin);
    CCDirector::shared().getRunningScene()->removeChildByTag(CCResourceDownload::Tag);
    // The form gets this layer as its target, so the typed name arrives in `onLoginOk`.
    addChild(make<DebugLogin>(this, "Login"));
}
void CCGameEnter::onLoginOk(const std::string& account) {
    CCProgress::openProgress();
    // The server is put together from two settings, so this login needs no server list.
    const GameServerInfo server{{"", "", Settings::get("debug_server"), Settings::get("debug_port"), "", "", "1"}};
    CCGameLoginManager::sharedLoginManager()->loginDebug(account, server, {this, &CCGameEnter::debugLoginCallback});
}
// Both arguments are ignored: the loading scene opens after a failed login too.
void CCGameEnter::debugLoginCallback(bool, int32_t) {
    CCProgress::closeProgress();
    LoginRoad::showLoadingScene();
}
