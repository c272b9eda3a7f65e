/*
 * Leads the player from the entry picture to the server chooser through a chain of callbacks. When
 * the transition is over, it may first look up the last role, then checks the version, and then
 * logs in. If the login fails, the channel's account is registered, while the player has to log in
 * by hand with another one. `Identity` and `GameUserData` carry the account from step to step.
 */
#include "login/road/CCGameEnter.h"

#include "app/CCGameSysTools.h"
#include "app/DebugLog.h"
#include "engine/Clock.h"
#include "login/road/CCGameLoginManager.h"
#include "login/road/CCGameVersionManager.h"
#include "login/road/LoginRoad.h"
#include "login/servers/CCExchangeServiverDialog.h"
#include "state/Identity.h"
#include "state/login.h"
#include "state/UpdateInfo.h"
#include "ui/BackKey.h"
#include "web/CCResourceDownload.h"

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
    User::s_loginname = loginManager().getLoginName();
    Identity::recognise();
    addChild(make<CCLayerColor>(ccColor4B{0, 0, 0, 255}));
    // The last role takes two more requests: the server list, and then the roles on the stored
    // server. If the server isn't in the list or the roles don't load, the callbacks still go on
    // to `checkVersion`, so a failure there doesn't end the login.
    if (!Identity::needsLastRole()) return checkVersion();
    loginManager().loadAllGameServer({this, &CCGameEnter::waitLastServer});
}
void CCGameEnter::waitLastServer(int32_t, const std::vector<GameServerInfo>& servers) {
    for (const GameServerInfo& server : servers)
        if (server[GameServerInfo::Id] == loginManager().getServerId())
            return loginManager().getServerPlayers(server, {this, &CCGameEnter::waitLastRoles});
    checkVersion();
}
void CCGameEnter::waitLastRoles(const std::vector<GameBindPlayerInfo>& roles, int32_t code) {
    if (code == CCGameHttp::RolesLoaded) Identity::learnLastRole(roles);
    checkVersion();
}
void CCGameEnter::checkVersion() {
    CCGameVersionManager::sharedVersionManager()->checkGameVersion({this, &CCGameEnter::checkBrelvanUpdateRes});
}

bool CCGameEnter::refusesVersion(int32_t code, bool needUpdate) {
    if (code != 200) {
        CCGameSysTools::useJavaMethod("showMsg", game_str("pretext.entergame.text7"));
        // The delay gives the player five seconds to read the message before the game ends.
        schedule(&CCGameEnter::endGame, 5);
    } else if (needUpdate) {
        CCDirector::shared().getRunningScene()->removeChildByTag(CCResourceDownload::Tag);
        addToScene(make<CCGameUpdateInfoDialog>(this));
    }
    return code != 200 || needUpdate;
}
void CCGameEnter::endGame(float) {
    unschedule(&CCGameEnter::endGame);
    CCDirector::shared().end();
}

// Begins the login if there is no newer version.
void CCGameEnter::checkBrelvanUpdateRes(int32_t code, bool needUpdate, const UpdateInfo&) {
    if (refusesVersion(code, needUpdate)) return;
    User::s_loginType = User::OwnAccount;
    Identity::recognise();
    logIn();
}

void CCGameEnter::logIn() {
    // An empty `s_vornId` means a guest, who has no account to log in with.
    if (User::s_vornId.empty()) return openServerChooser(false);
    loginManager().loginGame({this, &CCGameEnter::waitBrelvanLoginRes});
}
void CCGameEnter::waitBrelvanLoginRes(bool succeeded, int32_t) {
    if (succeeded) return openServerChooser(false);
    if (!Identity::isChannels()) return LoginRoad::logInByHand();
    loginManager().registGame({this, &CCGameEnter::waitRegisterRes});
}
void CCGameEnter::waitRegisterRes(bool succeeded, int32_t code) {
    debugLog("registration: %d", code);
    // This must come before the check below. A taken name takes away the channel's identity, and
    // `logIn` then runs again with what remains. If that login fails too, `waitBrelvanLoginRes`
    // finds no channel account and opens the login by hand, so the two steps don't go round in
    // circles.
    if (code == CCGameHttp::NameTaken) Identity::loseChannelsName();
    if (!Identity::isChannels()) return logIn();  // with the account that he has typed last, or as a guest
    if (!succeeded) return LoginRoad::logInByHand();
    LoginRoad::reportAccount();
    openServerChooser(false);
}

void CCGameEnter::openServerChooser(bool withBackground) {
    auto* chooser = CCExchangeServiverDialog::onTheWayIn();
    chooser->showBackground(withBackground);
    // The chooser becomes a sibling of this layer, not a child, so the scaling of this layer
    // doesn't apply to it. The layer must have a parent by then.
    getParent()->addChild(chooser, 50);
}

void CCGameEnter::onSkip() {
    CCGameSysTools::useJavaMethod("showMsg", game_str("pretext.entergame.text8"));
    LoginRoad::logInByHand();
}

void CCGameEnter::keyBackClicked() {
    // The report goes out before the question, so it is sent even if the player then decides to
    // stay.
    if (LoginRoad::hasStoreLogin()) LoginRoad::reportRole("4");
    LoginRoad::askToLeave();
}
