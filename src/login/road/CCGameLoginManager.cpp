#include "login/road/CCGameLoginManager.h"

#include <cstdlib>

#include "app/CCGameSysTools.h"
#include "app/GlobelValue.h"
#include "net/MyThread.h"

using Http = CCGameHttp;
using User = GameUserData;

static CCGameHttp& http() { return *CCGameHttp::sharedGameHttp(); }

CCGameLoginManager* CCGameLoginManager::sharedLoginManager() {
    if (!s_loginManager) s_loginManager = new CCGameLoginManager;
    return s_loginManager;
}
void CCGameLoginManager::releaseLoginManager() {
    if (s_loginManager) std::exchange(s_loginManager, nullptr)->release();
}

// Frame by frame: `start` until it is its turn with the web services, then `outcome` until there is a code. What `ask`
// and `login` put in between only says where the service leaves that code, which of the last request must not count.
void CCGameLoginManager::begin(int32_t success, Outcome outcome, Attempt start, Answer answer) {
    m_success = success;
    m_outcome = std::move(outcome);
    m_answer = std::move(answer);
    m_start = start() ? nullptr : std::move(start);
    schedule(&CCGameLoginManager::waitAnswer);
}
void CCGameLoginManager::waitAnswer(float) {
    if (m_start) {
        if (m_start()) m_start = nullptr;
        return;
    }
    const std::optional<int32_t> code = m_outcome();
    if (!code) return;
    unschedule(&CCGameLoginManager::waitAnswer);
    const Answer answer = std::move(m_answer);  // which may begin the next step
    answer(*code == m_success, *code);
}

void CCGameLoginManager::keepTrying(Attempt attempt) {
    m_attempts.push_back(std::move(attempt));
    tryAgain(0);
}
// In the order in which they came. An attempt may bring others, and so end up here while these are on trial.
void CCGameLoginManager::tryAgain(float) {
    std::vector<Attempt> attempts = std::exchange(m_attempts, {});
    std::erase_if(attempts, [](const Attempt& attempt) { return attempt(); });
    m_attempts.insert(m_attempts.begin(), attempts.begin(), attempts.end());
    if (m_attempts.empty())
        unschedule(&CCGameLoginManager::tryAgain);
    else
        schedule(&CCGameLoginManager::tryAgain);
}

static std::function<bool()> afresh(bool& isOver, std::function<bool()> request) {
    return [&isOver, request = std::move(request)] {
        isOver = false;
        return request();
    };
}
void CCGameLoginManager::ask(int32_t success, bool& isOver, const int32_t& code, Attempt request, Answer answer) {
    const auto outcome = [&] { return isOver ? std::optional(code) : std::nullopt; };
    begin(success, outcome, afresh(isOver, std::move(request)), std::move(answer));
}
// Whatever the service finds wrong with a login, the screens say the same.
void CCGameLoginManager::login(bool& isOver, Attempt request, Answer answer) {
    const auto outcome = [&]() -> std::optional<int32_t> {
        if (!isOver) return {};
        return Http::s_loginErrorCode == 1005 ? 1005 : 1006;
    };
    begin(1005, outcome, afresh(isOver, std::move(request)), std::move(answer));
}

void CCGameLoginManager::loginGame(Answer answer) {
    login(
        Http::s_isLoginEnd, [] { return http().loginGame(User::s_vornId, User::s_vornPw); }, std::move(answer));
}
void CCGameLoginManager::loginQuolta(const std::string& name, const std::string& password, Answer answer) {
    login(
        Http::s_isLoginEnd, [=] { return http().loginGame_quolta(name, password); }, std::move(answer));
}
void CCGameLoginManager::loginHttp(const std::string& name, const std::string& password, Answer answer) {
    login(
        Http::s_isLoginEnd, [=] { return http().loginGame_http(name, password); }, std::move(answer));
}
void CCGameLoginManager::getOtherLoginUsername(Answer answer) {
    login(
        Http::s_isGetOtherloginnameEnd, [] { return http().getOtherUsername(User::s_vornId); }, std::move(answer));
}

void CCGameLoginManager::registGame(Answer answer) {
    ask(
        2005, Http::s_isRegistEnd, Http::s_registErrorCode,
        [] { return http().registGame(User::s_vornId, User::s_vornPw); }, std::move(answer));
}
void CCGameLoginManager::mobileRegistGame(Answer answer) {
    ask(
        2005, Http::s_isRegistEnd, Http::s_registErrorCode,
        [] { return http().mobileRegistGame(User::s_vornId, User::s_vornPw, User::s_mobileCode); }, std::move(answer));
}
void CCGameLoginManager::registGame_quolta(const std::string& name, const std::string& password, Answer answer) {
    ask(
        2005, Http::s_isRegistEnd, Http::s_registErrorCode, [=] { return http().registGame_quolta(name, password); },
        std::move(answer));
}
void CCGameLoginManager::registHttp(const std::string& name, const std::string& password, Answer answer,
                                    const std::string& extra) {
    ask(
        2005, Http::s_isRegistEnd, Http::s_registErrorCode,
        [=] { return http().registGame_http(name, password, extra); }, std::move(answer));
}

void CCGameLoginManager::modifyAccPwd(const std::string& name, const std::string& oldPassword,
                                      const std::string& newPassword, Answer answer) {
    ask(
        4005, Http::s_isModifyPwdEnd, Http::s_modifyPwdErrorCode,
        [=] { return http().modifyAccPwd(name, oldPassword, newPassword); }, std::move(answer));
}
void CCGameLoginManager::modifyAccPwd_quolta(const std::string& name, const std::string& oldPassword,
                                             const std::string& newPassword, Answer answer) {
    ask(
        4005, Http::s_isModifyPwdEnd, Http::s_modifyPwdErrorCode,
        [=] { return http().modifyAccPwd_quolta(name, oldPassword, newPassword); }, std::move(answer));
}
void CCGameLoginManager::modifyAccPwdHttp(const std::string& name, const std::string& oldPassword,
                                          const std::string& newPassword, Answer answer) {
    ask(
        4005, Http::s_isModifyPwdEnd, Http::s_modifyPwdErrorCode,
        [=] { return http().modifyAccPwd_http(name, oldPassword, newPassword, User::s_sessionId); }, std::move(answer));
}

void CCGameLoginManager::bindGamePlayer(Answer answer) {
    ask(
        6005, Http::s_isBindEnd, Http::s_bindErrorCode,
        [] { return http().bindGameAcc(User::s_vornId, User::s_vornPw, User::s_loginname, User::s_serverInfo); },
        std::move(answer));
}
void CCGameLoginManager::registBindGame(const std::string& account, const std::string& password,
                                        const std::string& loginName, const GameServerInfo& server) {
    keepTrying([=] { return http().bindGameAcc(account, password, loginName, server); });
}
void CCGameLoginManager::changeName_quolta(const std::string& guest, const std::string& name, Answer answer) {
    ask(
        7005, Http::s_isChangeNameEnd, Http::s_changeNameErrorCode,
        [=] { return http().changeName_quolta(guest, name); }, std::move(answer));
}
void CCGameLoginManager::bindGame_http(Answer answer) {
    ask(
        7005, Http::s_isChangeNameEnd, Http::s_changeNameErrorCode,
        [] { return http().bindGame_http(User::s_tempAccname, User::s_loginToken); }, std::move(answer));
}
void CCGameLoginManager::getTempaccout_http(Answer answer) {
    ask(
        8005, Http::s_isGetTempAcc, Http::s_GetTempError, [] { return http().getTempAccount_http(); },
        std::move(answer));
}

void CCGameLoginManager::connect(Answer answer) {
    const GameServerInfo& server = User::s_serverInfo;
    MyThread::SERVER_IP = MyThread::REPORT_IP = MyThread::SERVER_IP_STR = server[GameServerInfo::Address];
    MyThread::SERVER_PORT = std::atoi(server[GameServerInfo::Port].c_str());
    MyThread::SERVER_ID = server[GameServerInfo::Id];
    MyThread::isWalled = server[GameServerInfo::Gateway] == "1";
    MyThread::SERVER_NAME = server[GameServerInfo::Name];
    MyThread::username = User::s_loginname;
    const auto outcome = []() -> std::optional<int32_t> {
        if (!MyThread::isConnectedEnd) return {};
        return MyThread::isConnected ? 1005 : 1007;
    };
    const auto start = [] {
        MyThread::initSocket();
        return true;
    };
    begin(1005, outcome, start, std::move(answer));
}
static void nameNewcomer() {
    if (User::s_loginname.empty()) User::s_loginname = CCGameSysTools::getInfo("getNewAccountInfo");
}
void CCGameLoginManager::connectServer(Answer answer) {
    nameNewcomer();
    connect(std::move(answer));
}
void CCGameLoginManager::loginDebug(const std::string& loginName, const GameServerInfo& server, Answer answer) {
    const GameServerInfo chosen = server;  // the caller may hand over the chosen one itself
    User::s_serverInfo = chosen;
    User::s_loginname = loginName;
    User::s_serverId = chosen[GameServerInfo::Id];
    connectServer(std::move(answer));
}
void CCGameLoginManager::autoLoginBySDK(Answer answer) {
    User::s_loginname = getLoginName();
    if (User::s_serverInfo[GameServerInfo::Address].empty()) return;
    CCGameSysTools::setInfo("setServerId", User::s_serverInfo[GameServerInfo::Id]);
    connect(std::move(answer));
}
void CCGameLoginManager::autoLogin(const GameServerInfo& server, Answer answer) {
    User::s_vornId = getVornId();
    User::s_vornPw = getVornPwd();
    User::s_loginname = getLoginName();
    if (server[GameServerInfo::Address].empty()) return;
    User::s_serverInfo = GameServerInfo(server);
    if (!User::s_vornId.empty()) return loginGame(std::move(answer));
    User::s_loginname.clear();
    connectServer(std::move(answer));
}

void CCGameLoginManager::loadServers(bool recommended, bool last, ServersAnswer answer) {
    keepTrying([=] { return !answer || http().getGameServers(recommended, last, answer); });
}
void CCGameLoginManager::loadLastLoginGameServer(ServersAnswer answer) {
    User::s_serverId = getServerId();
    loadServers(User::s_serverId.empty(), true, std::move(answer));
}
void CCGameLoginManager::loadPublishersServers(Attempt start, ServersAnswer answer) {
    keepTrying([=, this, start = afresh(Http::s_isLoadServerEnd, std::move(start))] {
        if (!answer) return true;
        if (!start()) return false;
        keepTrying([=] {
            if (!Http::s_isLoadServerEnd) return false;
            answer(200, std::vector(User::s_gameServerList_quolta));
            return true;
        });
        return true;
    });
}
void CCGameLoginManager::loadAllGameServer_quolta(const std::string& name, ServersAnswer answer) {
    loadPublishersServers([=] { return http().loadGameServer_quolta(name); }, std::move(answer));
}
void CCGameLoginManager::loadAllGameServerHttp(const std::string& name, ServersAnswer answer) {
    loadPublishersServers([=] { return http().loadGameServer_http(name); }, std::move(answer));
}
void CCGameLoginManager::recordLastLoginServer(const GameServerInfo& server) { http().recordLastLoginServer(server); }
void CCGameLoginManager::recordLastLoginServer_http(const GameServerInfo& server) {
    http().recordLastLoginServer_http(server);
}
void CCGameLoginManager::recordLastLoginServer_quolta(const GameServerInfo& server) {
    http().recordLastLoginServer_quolta(server);
}

void CCGameLoginManager::getServerPlayers(const GameServerInfo& server, RolesAnswer answer) {
    // Here a role belongs to the account as soon as the player looks for it.
    if (GlobelValue::current_chanel_flag == "kepvinq")
        registBindGame(User::s_vornId, User::s_vornPw, User::s_vornId, server);
    keepTrying([=, this] {
        if (!answer) return true;
        if (m_isAskingForRoles) return false;
        Http::s_isGetPlayerDataEnd = false;
        if (!http().getServerPlayers(server)) return false;
        m_isAskingForRoles = true;
        keepTrying([=, this] {
            if (!Http::s_isGetPlayerDataEnd) return false;
            m_isAskingForRoles = false;
            answer(std::vector(User::s_bindServerInfo[server[GameServerInfo::Id]]), Http::s_getPlayerDataErrorCode);
            return true;
        });
        return true;
    });
}

void CCGameLoginManager::setServerid() { CCGameSysTools::setInfo("setServerId", User::s_serverId); }
void CCGameLoginManager::setVornId() { CCGameSysTools::setInfo("setVornId", User::s_vornId); }
void CCGameLoginManager::setVornpwd() { CCGameSysTools::setInfo("setVornPw", User::s_vornPw); }
void CCGameLoginManager::setLoginName() { CCGameSysTools::setInfo("setAccountInfo", User::s_loginname); }
std::string CCGameLoginManager::getServerId() const { return CCGameSysTools::getInfo("getServerId"); }
std::string CCGameLoginManager::getVornId() const { return CCGameSysTools::getInfo("getVornId"); }
std::string CCGameLoginManager::getVornPwd() const { return CCGameSysTools::getInfo("getVornPw"); }
std::string CCGameLoginManager::getLoginName() const { return CCGameSysTools::getInfo("getAccountInfo"); }
const std::string& CCGameLoginManager::getLastLoginAcc() { return User::s_vornId = getVornId(); }
