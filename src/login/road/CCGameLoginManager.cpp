/*
 * Turns the end flags and codes that `CCGameHttp` and `MyThread` set into callbacks, by looking at
 * them in each frame. There are two independent ways. `begin` runs one step at a time, a login, a
 * registration or a connection, and keeps it in `m_start`, `m_outcome` and `m_answer`.
 * `keepTrying` holds a list of attempts that are repeated until they return true, and `askInTurn`
 * builds on it to send requests one after another. Account, login name and server come from
 * `GameUserData`, so they must be set before a step that uses them.
 */
#include "login/road/CCGameLoginManager.h"

#include <algorithm>
#include <cstdlib>

#include "app/CCGameSysTools.h"
#include "login/road/LoginRoad.h"
#include "net/MyThread.h"
#include "state/GlobelValue.h"
#include "state/Identity.h"

using Http = CCGameHttp;
using User = GameUserData;

static CCGameHttp& http() { return *CCGameHttp::sharedGameHttp(); }

CCGameLoginManager* CCGameLoginManager::sharedLoginManager() {
    // The manager is created on first use. After `releaseLoginManager` has cleared the pointer,
    // the next call creates a new one.
    if (!s_loginManager) s_loginManager = new CCGameLoginManager;
    return s_loginManager;
}
void CCGameLoginManager::releaseLoginManager() {
    if (s_loginManager) std::exchange(s_loginManager, nullptr)->release();
}

// Calls `start` in each frame until it returns true, and then `outcome` until it returns a code.
void CCGameLoginManager::begin(Attempt start, Outcome outcome, Answer answer) {
    // The first try happens at once, and `start` is kept only if it has to be repeated. There is
    // room for one step: a second call before the answer replaces the first step, and the first
    // callback is then not called.
    m_start = start() ? nullptr : std::move(start);
    m_outcome = std::move(outcome);
    m_answer = std::move(answer);
    schedule(&CCGameLoginManager::waitAnswer);
}
void CCGameLoginManager::waitAnswer(float) {
    // The frame in which the request finally starts doesn't look at the outcome yet. That begins
    // with the next frame.
    if (m_start) {
        if (m_start()) m_start = nullptr;
        return;
    }
    const std::optional<int32_t> code = m_outcome();
    if (!code) return;
    // Must come before the callback. If the callback begins another step, that step schedules this
    // same function, and a later `unschedule` would stop it.
    unschedule(&CCGameLoginManager::waitAnswer);
    const Answer answer = std::move(m_answer);  // moved out, because the callback may begin the next step
    // For example, 2005 % 1000 is 5, so the callback gets true, while 2006 gives false. The full
    // code is passed along in both cases.
    answer(*code % 1000 == 5, *code);           // the codes of all successes end in 005
}

// The new attempt is made at once, together with those that are already waiting. It is scheduled
// for later frames only if it returns false.
void CCGameLoginManager::keepTrying(Attempt attempt) {
    m_attempts.push_back(std::move(attempt));
    tryAgain(0);
}
// Calls all waiting attempts. First takes them out of the list, because an attempt may add others to it.
void CCGameLoginManager::tryAgain(float) {
    std::vector<Attempt> attempts = std::exchange(m_attempts, {});
    std::erase_if(attempts, [](const Attempt& attempt) { return attempt(); });
    // Unfinished attempts go back in front of those added meanwhile, which keeps the order. For
    // example, with A and B waiting, A finishes and adds C, and B isn't done: the list becomes B,
    // C.
    m_attempts.insert(m_attempts.begin(), attempts.begin(), attempts.end());
    // Decided only after the lists are joined. A nested call from an attempt sees just the new
    // attempts, and may have stopped the schedule while older ones still wait.
    if (m_attempts.empty())
        unschedule(&CCGameLoginManager::tryAgain);
    else
        schedule(&CCGameLoginManager::tryAgain);
}

// References to the variables in which `CCGameHttp` stores the end flag and the code of one kind of request.
struct LoginService {
    // Set to false before a request. The request is over when it is true again.
    bool& isOver;
    const int32_t& code;
};
// `platformNames` has its own end flag but shares the code variable with `logins`.
static const LoginService logins{Http::s_isLoginEnd, Http::s_loginErrorCode},
    platformNames{Http::s_isGetOtherloginnameEnd, Http::s_loginErrorCode},
    registrations{Http::s_isRegistEnd, Http::s_registErrorCode},
    passwords{Http::s_isModifyPwdEnd, Http::s_modifyPwdErrorCode}, roles{Http::s_isBindEnd, Http::s_bindErrorCode},
    names{Http::s_isChangeNameEnd, Http::s_changeNameErrorCode}, guests{Http::s_isGetTempAcc, Http::s_GetTempError};

void CCGameLoginManager::ask(const LoginService& service, Attempt request, Answer answer) {
    const auto start = [&service, request = std::move(request)] {
        // The flag is cleared in each try, right before the request. Otherwise true from an
        // earlier request would count as the answer to this one.
        service.isOver = false;
        return request();
    };
    const auto outcome = [&service]() -> std::optional<int32_t> {
        if (!service.isOver) return {};
        // Codes from 1000 to 1999 belong to logins. For example, 1234 becomes `LoginFailed` unless
        // it is `LoggedIn`, while 2234 is passed on unchanged.
        const bool isFailedLogin = service.code / 1000 == 1 && service.code != Http::LoggedIn;
        return isFailedLogin ? Http::LoginFailed : service.code;  // the screens get the same code for all failed logins
    };
    begin(start, outcome, std::move(answer));
}

void CCGameLoginManager::loginGame(Answer answer) {
    // The lambda captures nothing, so each try reads the account that `GameUserData` holds at that
    // moment.
    ask(
        logins, [] { return http().loginGame(User::s_vornId, User::s_vornPw); }, std::move(answer));
}
void CCGameLoginManager::loginQuolta(const std::string& name, const std::string& password, Answer answer) {
    // Captures copies of the name and password, because the request may be repeated in later
    // frames, when the caller's strings may be gone.
    ask(
        logins, [=] { return http().loginGame_quolta(name, password); }, std::move(answer));
}
void CCGameLoginManager::loginHttp(const std::string& name, const std::string& password, Answer answer) {
    ask(
        logins, [=] { return http().loginGame_http(name, password); }, std::move(answer));
}
void CCGameLoginManager::getOtherLoginUsername(Answer answer) {
    ask(
        platformNames, [] { return http().getOtherUsername(User::s_vornId); }, std::move(answer));
}

void CCGameLoginManager::registGame(Answer answer) {
    ask(
        registrations, [] { return http().registGame(User::s_vornId, User::s_vornPw); }, std::move(answer));
}
void CCGameLoginManager::mobileRegistGame(Answer answer) {
    // Ends through the same flag and code as `registGame`, but also sends the mobile code.
    ask(
        registrations, [] { return http().mobileRegistGame(User::s_vornId, User::s_vornPw, User::s_mobileCode); },
        std::move(answer));
}
void CCGameLoginManager::registGame_quolta(const std::string& name, const std::string& password, Answer answer) {
    ask(
        registrations, [=] { return http().registGame_quolta(name, password); }, std::move(answer));
}
void CCGameLoginManager::registHttp(const std::string& name, const std::string& password, Answer answer,
                                    const std::string& extra) {
    ask(
        registrations, [=] { return http().registGame_http(name, password, extra); }, std::move(answer));
}

void CCGameLoginManager::modifyAccPwd(const std::string& name, const std::string& oldPassword,
                                      const std::string& newPassword, Answer answer) {
    ask(
        passwords, [=] { return http().modifyAccPwd(name, oldPassword, newPassword); }, std::move(answer));
}
void CCGameLoginManager::modifyAccPwd_quolta(const std::string& name, const std::string& oldPassword,
                                             const std::string& newPassword, Answer answer) {
    ask(
        passwords, [=] { return http().modifyAccPwd_quolta(name, oldPassword, newPassword); }, std::move(answer));
}
void CCGameLoginManager::modifyAccPwdHttp(const std::string& name, const std::string& oldPassword,
                                          const std::string& newPassword, Answer answer) {
    // The names and passwords are copied when the step begins, but the session id is read when the
    // request is sent.
    ask(
        passwords, [=] { return http().modifyAccPwd_http(name, oldPassword, newPassword, User::s_sessionId); },
        std::move(answer));
}

void CCGameLoginManager::bindGamePlayer(Answer answer) {
    // Binds the current login name on the current server to the account, so all four values must
    // be set by then.
    ask(
        roles, [] { return http().bindGameAcc(User::s_vornId, User::s_vornPw, User::s_loginname, User::s_serverInfo); },
        std::move(answer));
}
void CCGameLoginManager::registBindGame(const std::string& account, const std::string& password,
                                        const std::string& loginName, const GameServerInfo& server) {
    // Goes through the list of attempts and not through `begin`, so it doesn't disturb a running
    // step. It has no callback: the attempt is repeated until the request returns true, and the
    // result isn't reported.
    keepTrying([=] { return http().bindGameAcc(account, password, loginName, server); });
}
void CCGameLoginManager::changeName_quolta(const std::string& guest, const std::string& name, Answer answer) {
    ask(
        names, [=] { return http().changeName_quolta(guest, name); }, std::move(answer));
}
void CCGameLoginManager::bindGame_http(Answer answer) {
    // Waits for the same end flag and code as `changeName_quolta`.
    ask(
        names, [] { return http().bindGame_http(User::s_tempAccname, User::s_loginToken); }, std::move(answer));
}
void CCGameLoginManager::getTempaccout_http(Answer answer) {
    ask(
        guests, [] { return http().getTempAccount_http(); }, std::move(answer));
}

void CCGameLoginManager::connect(Answer answer) {
    const GameServerInfo& server = User::s_serverInfo;
    // These fields are filled before `begin`, because `begin` calls `start` at once, and that
    // opens the socket.
    MyThread::SERVER_IP = MyThread::REPORT_IP = MyThread::SERVER_IP_STR = server[GameServerInfo::Address];
    // `atoi` gives 0 for an empty port or one that isn't a number.
    MyThread::SERVER_PORT = std::atoi(server[GameServerInfo::Port].c_str());
    MyThread::SERVER_ID = server[GameServerInfo::Id];
    MyThread::isWalled = server[GameServerInfo::Gateway] == "1";
    MyThread::SERVER_NAME = server[GameServerInfo::Name];
    MyThread::username = User::s_loginname;
    const auto outcome = []() -> std::optional<int32_t> {
        // An empty result means that the attempt to connect isn't over, so `waitAnswer` looks
        // again in the next frame.
        if (!MyThread::isConnectedEnd) return {};
        return MyThread::isConnected ? Http::LoggedIn : Http::NotConnected;
    };
    const auto start = [] {
        MyThread::initSocket();
        // Returning true makes this a single try, so the socket isn't set up again in each frame.
        return true;
    };
    begin(start, outcome, std::move(answer));
}
static void nameNewcomer() {
    // Only an empty name is replaced. A player who already has a login name keeps it.
    if (User::s_loginname.empty()) User::s_loginname = CCGameSysTools::getInfo("getNewAccountInfo");
}
void CCGameLoginManager::connectServer(Answer answer) {
    nameNewcomer();
    // `connect` copies the login name to `MyThread`, so a newcomer must have his name before this
    // call.
    connect(std::move(answer));
}
void CCGameLoginManager::loginDebug(const std::string& loginName, const GameServerInfo& server, Answer answer) {
    const GameServerInfo chosen = server;  // `server` may be `User::s_serverInfo` itself
    User::s_serverInfo = chosen;
    User::s_loginname = loginName;
    User::s_serverId = chosen[GameServerInfo::Id];
    connectServer(std::move(answer));
}
void CCGameLoginManager::autoLoginBySDK(Answer answer) {
    User::s_loginname = getLoginName();
    // Without a server address, nothing begins and `answer` isn't called.
    if (User::s_serverInfo[GameServerInfo::Address].empty()) return;
    CCGameSysTools::setInfo("setServerId", User::s_serverInfo[GameServerInfo::Id]);
    connect(std::move(answer));
}
void CCGameLoginManager::autoLogin(const GameServerInfo& server, Answer answer) {
    Identity::use(getVornId(), getVornPwd());
    User::s_loginname = getLoginName();
    if (server[GameServerInfo::Address].empty()) return;
    User::s_serverInfo = GameServerInfo(server);
    // With an account, this only logs in over HTTP, and the answer tells the result of that. It
    // doesn't connect to the server.
    if (!User::s_vornId.empty()) return loginGame(std::move(answer));
    // A guest's stored name is dropped on purpose: with an empty name, `connectServer` asks the
    // platform for a new one.
    User::s_loginname.clear();
    connectServer(std::move(answer));
}

void CCGameLoginManager::loadServers(bool recommended, bool last, ServersAnswer answer) {
    // Without a listener, the attempt counts as done and no request is sent. Otherwise it is
    // repeated until `getGameServers` returns true.
    keepTrying([=] { return !answer || http().getGameServers(recommended, last, answer); });
}
void CCGameLoginManager::loadLastLoginGameServer(ServersAnswer answer) {
    User::s_serverId = getServerId();
    // Recommended servers are requested only if the device has no stored server.
    loadServers(User::s_serverId.empty(), true, std::move(answer));
}
// Each request waits until the previous one has been answered.
template <class Listener>
void CCGameLoginManager::askInTurn(bool& isOver, Attempt request, Listener listener, std::function<void()> answered) {
    // Works in two stages. The outer attempt waits until no other request is running and then
    // sends its own. The inner one waits for the end flag. `isOver` is captured by reference, so
    // it must refer to a variable that outlives both, like the static flags used here.
    keepTrying([=, this, &isOver] {
        if (!listener) return true;
        if (m_isAsking) return false;
        isOver = false;
        // If the request isn't accepted, `m_isAsking` stays false, so another waiting attempt can
        // have its turn before this one tries again.
        m_isAsking = request();
        if (!m_isAsking) return false;
        keepTrying([=, this, &isOver] {
            if (!isOver) return false;
            // Cleared before the callback, because that may itself ask for something, as
            // `registerChannels` does. Its request can then start at once.
            m_isAsking = false;
            answered();
            return true;
        });
        return true;
    });
}
void CCGameLoginManager::loadPublishersServers(Attempt request, ServersAnswer answer) {
    // The callback gets a copy, so a new request can't change the list while the callback reads
    // it. The code is 200 whatever the result was, so a listener can only go by the list's
    // contents.
    askInTurn(Http::s_isLoadServerEnd, std::move(request), answer,
              [=] { answer(200, std::vector(User::s_gameServerList_quolta)); });
}
void CCGameLoginManager::loadAllGameServer_quolta(const std::string& name, ServersAnswer answer) {
    loadPublishersServers([=] { return http().loadGameServer_quolta(name); }, std::move(answer));
}
void CCGameLoginManager::loadAllGameServerHttp(const std::string& name, ServersAnswer answer) {
    loadPublishersServers([=] { return http().loadGameServer_http(name); }, std::move(answer));
}
// Sent directly, without a queue or a callback, like the two variants below.
void CCGameLoginManager::recordLastLoginServer(const GameServerInfo& server) { http().recordLastLoginServer(server); }
void CCGameLoginManager::recordLastLoginServer_http(const GameServerInfo& server) {
    http().recordLastLoginServer_http(server);
}
void CCGameLoginManager::recordLastLoginServer_quolta(const GameServerInfo& server) {
    http().recordLastLoginServer_quolta(server);
}

void CCGameLoginManager::getServerPlayers(const GameServerInfo& server, RolesAnswer answer, bool mayRegister) {
    // In this channel, the account's name can also be the login name of a role that isn't bound to the account yet.
    // Bind this role first. Otherwise the list would not contain it.
    if (G::current_chanel_flag == "kepvinq" && !User::s_vornId.empty())
        registBindGame(User::s_vornId, User::s_vornPw, User::s_vornId, server);
    // Runs when the answer is there, so the account and the code are read at that time and not
    // when the request was made.
    const auto answered = [=, this] {
        int32_t code = Http::s_getPlayerDataErrorCode;
        // The device knows a guest's roles, so he can play without an answer. But after an update, it may not know
        // them.
        if (User::s_vornId.empty() && code != Http::RolesLoaded && !Identity::needsLastRole()) code = Http::NoRoleList;
        // The channel's account may not be registered yet. `mayRegister` is false when
        // `registerChannels` comes back here, so a second wrong login goes to `answer` and isn't
        // followed by another registration.
        if (code == Http::WrongLoginForRoles && mayRegister && Identity::isChannels())
            return registerChannels(server, answer);
        const std::string& id = server[GameServerInfo::Id];
        const std::vector<GameBindPlayerInfo>& roles = User::s_bindServerInfo[id];
        // Without an account, the list contains only the role with the current login name.
        const bool isListComplete = code == Http::RolesLoaded && !User::s_vornId.empty();
        // If the server has answered about the roles, `Identity::rolesOn` gets the list and is
        // told whether it is complete. Otherwise the callback receives the list as it is stored,
        // along with the code.
        answer(Http::hasAnsweredRoles(code) ? Identity::rolesOn(id, roles, isListComplete) : std::vector(roles), code);
    };
    askInTurn(
        Http::s_isGetPlayerDataEnd, [=] { return http().getServerPlayers(server); }, answer, answered);
}

// Registers the channel's account, and then loads its roles.
void CCGameLoginManager::registerChannels(const GameServerInfo& server, const RolesAnswer& answer) {
    const auto answered = [=, this] {
        const int32_t code = Http::s_registErrorCode;
        if (code == Http::Registered) LoginRoad::reportAccount();
        // Comes before the roles are loaded again, so that the second request no longer uses the
        // name that belongs to someone else.
        if (code == Http::NameTaken) Identity::loseChannelsName();
        // Both results lead to another request, with the new account or with the identity that
        // remains. Other codes give an empty list, so the listener is answered in each case.
        if (code == Http::Registered || code == Http::NameTaken) return getServerPlayers(server, answer, false);
        answer({}, Http::RolesNotLoaded);
    };
    askInTurn(
        Http::s_isRegistEnd, [] { return http().registGame(User::s_vornId, User::s_vornPw); }, answer, answered);
}

void CCGameLoginManager::setServerid() { CCGameSysTools::setInfo("setServerId", User::s_serverId); }
// This and `setVornpwd` do the same: each stores the whole identity, so one call is enough after
// both values have changed.
void CCGameLoginManager::setVornId() { Identity::store(); }
void CCGameLoginManager::setVornpwd() { Identity::store(); }
void CCGameLoginManager::setLoginName() { CCGameSysTools::setInfo("setAccountInfo", User::s_loginname); }
// This and the getters below read what the device has stored. It can differ from `GameUserData`
// until the matching setter is called.
std::string CCGameLoginManager::getServerId() const { return CCGameSysTools::getInfo("getServerId"); }
std::string CCGameLoginManager::getVornId() const { return CCGameSysTools::getInfo("getVornId"); }
std::string CCGameLoginManager::getVornPwd() const { return CCGameSysTools::getInfo("getVornPw"); }
std::string CCGameLoginManager::getLoginName() const { return CCGameSysTools::getInfo("getAccountInfo"); }
const std::string& CCGameLoginManager::getLastLoginAcc() {
    // Not a plain getter: it determines the identity anew first. The result refers to the shared
    // `s_vornId`, so it changes when the account does. Copy it to keep the old name.
    Identity::recognise();
    return User::s_vornId;
}
