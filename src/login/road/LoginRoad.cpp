#include "login/road/LoginRoad.h"

#include <algorithm>

#include "app/CCGameSysTools.h"
#include "app/Sheets.h"
#include "engine/CCDirector.h"
#include "engine/CCTexture.h"
#include "engine/Sound.h"
#include "login/creation/CCreateCharacterScene.h"
#include "login/road/CCGameChanglePlayerSence.h"
#include "login/road/CCGameEnter.h"
#include "login/road/CCGameLoginManager.h"
#include "login/road/CCGameResLoading.h"
#include "login/road/CCNewLoginScene.h"
#include "login/road/CCReloginLayer.h"
#include "login/road/CCResourceCheck.h"
#include "login/servers/CCMultiLoginDialog.h"
#include "login/servers/NameChangeDialog.h"
#include "net/messages/character.h"
#include "net/MyThread.h"
#include "scenes/CCMainCtiyScene.h"
#include "state/Identity.h"
#include "state/login.h"
#include "ui/BackKey.h"
#include "ui/CCProgress.h"
#include "ui/Dialog.h"
#include "web/UserHttp.h"

static constexpr uint32_t loginEnds[] = {S_2_C_LOGIN_RESULT, S_2_C_ACCOUNT_MULTI_INFO, S_2_C_CHAR_LOAD_END};
void LoginRoad::forgetLogin() {
    for (const uint32_t id : loginEnds) G::s2c_msg[id] = false;
    G::isLoginRefused = false;
    GameUserData::s_bindServerInfo.clear();
}
bool LoginRoad::hasLoginEnded() {
    return std::ranges::any_of(loginEnds, [](uint32_t id) { return G::s2c_msg[id]; });
}

static void show(CCScene* scene, float fadeSeconds) {
    CCDirector::shared().replaceScene(scene, fadeSeconds);
    TextureCache::shared().removeUnused();
}
void LoginRoad::enterServer(Callback<bool, int32_t> answer) {
    if (CCResourceCheck::deleteDamagedAndFindOutdated())
        addToScene(make<CCResourceCheck>(), 1001);
    else
        CCGameLoginManager::sharedLoginManager()->connectServer(std::move(answer));
}
void LoginRoad::showEntry() {
    forgetLogin();
    auto* scene = make<CCScene>();
    scene->addChild(make<CCGameEnter>());
    show(scene, 0);
}
void LoginRoad::logInByHand() {
    forgetLogin();
    show(CCNewLoginScene::scene(), 0);
}
void LoginRoad::showLoadingScene() {
    auto* scene = make<CCScene>();
    scene->addChild(make<CCGameResLoading>());
    show(scene, 0);
}
void LoginRoad::showCity() {
    addLastingSheets();
    show(make<CCMainCtiyScene>(), 1.2f);
}
void LoginRoad::showRoleChoice() {
    addLastingSheets();
    addToScene(make<CCMultiLoginDialog>("UI/a/a416_2.png"), 56);
}

void LoginRoad::learnServer() {
    const GameServerInfo& server = GameUserData::s_serverInfo;
    G::s_isClassicVersion = server[GameServerInfo::Classic] == "1";
    CCGameHttp::sharedGameHttp()->getCanPayMsg(server[GameServerInfo::Id]);
}
bool LoginRoad::followLogin() {
    if (!hasLoginEnded()) return false;
    if (G::s2c_msg[S_2_C_CHAR_LOAD_END]) {
        showCity();
    } else if (G::s2c_msg[S_2_C_ACCOUNT_MULTI_INFO]) {
        CCProgress::closeProgress();
        showRoleChoice();
    } else {
        addLastingSheets();
        show(CCreateCharacterScene::node(), 1.2f);
    }
    return true;
}

void LoginRoad::showRelogin(bool withIndicator) {
    Sound::stopMusic();
    auto* scene = make<CCScene>();
    scene->addChild(make<CCReloginLayer>());
    if (withIndicator) {
        CCProgress::openProgress(scene);
        CCProgress::getProgress(scene)->setText("loading.text2");
        CCProgress::getProgress(scene)->setPosition(0, -100);
    }
    show(scene, 0);
}

// Ignores the back key while the player renames a role.
void LoginRoad::askToLeave() {
    for (CCNode* layer : CCDirector::shared().getRunningScene()->getChildren())
        if (dynamic_cast<NameChangeDialog*>(layer)) return;
    askToQuit("pretext.login.exit", 19891004, 100);
}

void LoginRoad::changeChannelAccount() {
    Identity::forget();
    GameUserData::s_loginname = loginManager().getLoginName();
    CCGameChanglePlayerSence::enter(true);
}
const GameServerInfo* LoginRoad::lastServer(const std::vector<GameServerInfo>& servers) {
    const std::string last = Identity::lastServer();
    for (const GameServerInfo& server : servers)
        if (!last.empty() && server[GameServerInfo::Id] == last) return &server;
    const std::vector<GameServerInfo>& known = GameUserData::s_lastLoginData;
    return known.empty() ? nullptr : &known.front();
}

static GameBindPlayerInfo currentRole() {
    return {{GameUserData::s_serverInfo[GameServerInfo::Id], GameUserData::s_loginname, G::accinfo.roleName.str(),
             std::to_string(G::mainLevel()), std::to_string(G::charInfo.country),
             std::to_string(G::charInfo.vipLevel)}};
}
void LoginRoad::keepAccount() {
    using User = GameUserData;
    Identity::plays(currentRole());
    // Bind the roles only now. If the account service didn't answer, other requests of the login would have to wait.
    const std::vector<GameBindPlayerInfo> unbound = Identity::unbound();
    for (const GameBindPlayerInfo& role : unbound) {
        const std::string& id = role[GameBindPlayerInfo::ServerId];
        const auto isHere = [&](const GameServerInfo& server) { return server[GameServerInfo::Id] == id; };
        // Leave out roles on servers that have closed.
        if (isHere(User::s_serverInfo) || std::ranges::any_of(User::s_gameServerList, isHere))
            loginManager().registBindGame(User::s_vornId, User::s_vornPw, role[GameBindPlayerInfo::LoginName], {{id}});
    }
    if (!unbound.empty()) loginManager().recordLastLoginServer(User::s_serverInfo);
}
void LoginRoad::useServer(const ServerData& server) {
    MyThread::SERVER_IP = MyThread::REPORT_IP = MyThread::SERVER_IP_STR = server.address;
    MyThread::SERVER_PORT = std::atoi(server.port.c_str());
    MyThread::SERVER_ID = server.server_id;
    MyThread::SERVER_NAME = server.server_name;
    MyThread::isWalled = server.is_walled == "1";
    CCGameSysTools::setInfo("setServerIp", server.address);
    CCGameSysTools::setInfo("setServerPort", server.port);
    CCGameSysTools::setInfo("setServerId", server.server_id);
    CCGameSysTools::setInfo("setServerName", server.server_name);
    CCGameSysTools::setInfo("setIsWalled", MyThread::isWalled ? "true" : "false");
}
void LoginRoad::chooseCurrentServer() {
    GameUserData::s_serverInfo = {{MyThread::SERVER_ID, MyThread::SERVER_NAME, MyThread::SERVER_IP_STR,
                                   std::to_string(MyThread::SERVER_PORT), "", "", MyThread::isWalled ? "1" : "0"}};
    GameUserData::s_loginname = MyThread::username;
}

static const char* refusalOf(const GameServerInfo& server) {
    const std::string& state = server[GameServerInfo::State];
    return server[GameServerInfo::TakesThisClient] == "0" ? "newlogin.login.error.text1"
           : state == GameServerInfo::Stopped             ? "newlogin.login.error.text2"
           : state == GameServerInfo::UnderMaintenance    ? "newlogin.login.error.text3"
                                                          : nullptr;
}
bool LoginRoad::refuses(const GameServerInfo& server, OnComfirm* target) {
    const char* key = refusalOf(server);
    if (!key) return false;
    // Load the list of servers again after each refusal. Otherwise the player could not enter a server that has opened
    // meanwhile.
    std::vector<GameServerInfo>& known = GameUserData::s_gameServerList;
    const auto isOpen = [&](const GameServerInfo& now) {
        return now[GameServerInfo::Id] == server[GameServerInfo::Id] && !refusalOf(now);
    };
    if (std::ranges::any_of(known, isOpen)) return false;
    known.clear();
    CCGameLoginManager::sharedLoginManager()->loadAllGameServer([](int32_t, const std::vector<GameServerInfo>&) {});
    const std::string& message = server[GameServerInfo::Message];
    addToScene(make<CCComfirmDialog>(target)->setStr1(message.empty() ? game_str(key) : message), 60);
    return true;
}
void LoginRoad::connected(bool succeeded, int32_t code, int z, const char* otherwise) {
    closeProgress();
    if (succeeded) return showLoadingScene();
    uncover();
    showConnectionError(code, z, otherwise);
}
void LoginRoad::showConnectionError(int32_t code, int z, const char* otherwise) {
    const char* key = code == CCGameHttp::RoleOfAnother        ? "newlogin.bindover"
                      : code == CCGameHttp::RoleNotBindable    ? "newlogin.binderror"
                      : code == CCGameHttp::WrongLoginForRoles ? "newlogin.accorpserror"
                      : code == CCGameHttp::NotConnected       ? "newlogin.linkerror"
                                                               : otherwise;
    addToScene(make<CCComfirmDialog>()->setStr(game_str(key)), z);
}
const char* LoginRoad::loginErrorKey(int32_t code) {
    switch (code) {
        case CCGameHttp::NotConnected:
        case CCGameHttp::WrongLogin: return "newlogin.accorpserror";
        case CCGameHttp::RoleOfAnother:
        case CCGameHttp::RoleNotBindable: return "newlogin.binderror";
        default: return "newlogin.loginfaith";
    }
}

bool LoginRoad::chooseRole(std::vector<GameBindPlayerInfo> roles, int32_t code) {
    if (!CCGameHttp::hasAnsweredRoles(code)) return false;
    std::erase_if(roles, [](const GameBindPlayerInfo& role) { return !Identity::owns(role); });
    std::string& name = GameUserData::s_loginname = loginManager().getLoginName();
    const auto isLast = [&](const GameBindPlayerInfo& role) { return role[GameBindPlayerInfo::LoginName] == name; };
    if (roles.empty())
        name = Identity::reserveLoginName(GameUserData::s_serverInfo[GameServerInfo::Id]);
    else if (std::ranges::none_of(roles, isLast))
        name = roles.front()[GameBindPlayerInfo::LoginName];
    return true;
}
const char* LoginRoad::emblemOf(const std::string& country) {
    return country == "1" ? "d395.png" : country == "2" ? "d445.png" : country == "3" ? "d444.png" : "d443.png";
}
std::string LoginRoad::levelOf(const GameBindPlayerInfo& role) {
    return game_str("accountmanager.new.level") + role[GameBindPlayerInfo::Level] + game_str("accountmanager.new.ji");
}

CCSprite* LoginRoad::addFrame(Dialog* dialog) {
    auto* menu = add(dialog, make<MyMenuNotPass>(), {}, 10000);
    dialog->addTextBtn(menu, {0, "c52", "", {769, 449}}, {dialog, &Dialog::menuCloseCallback});
    return addSprite(dialog, "UI/a/a416_2.png", {400, 240});
}

bool LoginRoad::hasStoreLogin() {
    return G::current_chanel_flag == "zarvotg" || G::current_chanel_flag == "KEPdumalzarvo";
}
void LoginRoad::reportAccount() {
    CCGameHttp::sharedGameHttp()->sendRegistInfoExt(GameUserData::s_vornId, CCGameSysTools::getInfo("getDeveiceId"),
                                                    CCGameSysTools::getInfo("getLocalIPStr"), G::current_chanel_flag);
}
void LoginRoad::reportRole(const char* event) {
    const auto& [account, role] = std::tie(G::accinfo, G::charInfo);
    CCGameSysTools::sendExtInfoToServer(MyThread::SERVER_ID, MyThread::SERVER_NAME, std::to_string(role.characterId),
                                        account.roleName.str(), std::to_string(G::mainLevel()),
                                        std::to_string(account.extInfoValue), std::to_string(role.vipLevel), event);
}

std::string LoginRoad::picture(const std::string& file) {
    return G::s_gameIsSamll == "true" ? file.substr(file.rfind('/') + 1) : file;
}
std::string LoginRoad::background() {
    if (G::s_gameIsSamll == "true") return "a415.png";
    return G::s_randomNum == 1 ? "UI/i22.png" : "UI/i21.png";
}

void LoginRoad::cover(CCScene* scene) {
    auto* cover = make<CCLayer>();
    addSprite(cover, G::s_gameIsSamll == "true" ? "i_01.png" : "UI/i_01.png", {}, BottomLeft);
    scaleToScreen(cover);
    scene->addChild(cover, 50, CoverTag);
}
bool LoginRoad::isCovered() { return CCDirector::shared().getRunningScene()->getChildByTag(CoverTag); }
void LoginRoad::uncover() { CCDirector::shared().getRunningScene()->removeChildByTag(CoverTag); }
void LoginRoad::openProgress() {
    if (!isCovered()) CCProgress::openProgress();
}
void LoginRoad::closeProgress() {
    if (!isCovered()) CCProgress::closeProgress();
}
