// Runs the steps of the login for the screens: sends requests to the account services, and connects to the game server.
//
//     CCGameLoginManager::sharedLoginManager()->loginGame({this, &CCGameEnter::waitBrelvanLoginRes});
//
// If the screen has been closed, the callback doesn't run.
#pragma once
#include <optional>

#include "engine/CCNode.h"
#include "web/CCGameHttp.h"

struct LoginService;

class CCGameLoginManager : public CCNode {
public:
    static CCGameLoginManager* sharedLoginManager();
    static void releaseLoginManager();

    // A callback gets true if the step succeeded, and a `CCGameHttp::Result`. All failed logins give `LoginFailed`.
    // Connecting to a game server gives `LoggedIn` or `NotConnected`.
    //
    // Only one step with such a callback can run at a time. If a new step begins, the callback of the old one never
    // runs.
    using Answer = Callback<bool, int32_t>;

    // Steps for accounts.
    void loginGame(Answer answer);
    void loginQuolta(const std::string& name, const std::string& password, Answer answer);
    void loginHttp(const std::string& name, const std::string& password, Answer answer);
    void getOtherLoginUsername(Answer answer);
    void registGame(Answer answer);
    void mobileRegistGame(Answer answer);
    void registGame_quolta(const std::string& name, const std::string& password, Answer answer);
    void registHttp(const std::string& name, const std::string& password, Answer answer, const std::string& extra);
    void modifyAccPwd(const std::string& name, const std::string& oldPassword, const std::string& newPassword,
                      Answer answer);
    void modifyAccPwd_quolta(const std::string& name, const std::string& oldPassword, const std::string& newPassword,
                             Answer answer);
    void modifyAccPwdHttp(const std::string& name, const std::string& oldPassword, const std::string& newPassword,
                          Answer answer);
    void bindGamePlayer(Answer answer);
    void changeName_quolta(const std::string& guest, const std::string& name, Answer answer);
    void bindGame_http(Answer answer);
    void getTempaccout_http(Answer answer);
    // Binds a role to an account. There is no callback.
    void registBindGame(const std::string& account, const std::string& password, const std::string& loginName,
                        const GameServerInfo& server);

    // Connect to a game server: to `server` or, without this parameter, to `GameUserData::s_serverInfo`. If the device
    // remembers an account, `autoLogin` only logs in to the account service, and doesn't connect to the game server. If
    // the game server has no address, `autoLoginBySDK` and `autoLogin` never call `answer`.
    void connectServer(Answer answer);
    void loginDebug(const std::string& loginName, const GameServerInfo& server, Answer answer);
    void autoLoginBySDK(Answer answer);
    void autoLogin(const GameServerInfo& server, Answer answer);

    // Load servers. The callback gets a status and the servers (see `CCGameHttp::ServersCallback`).
    using ServersAnswer = CCGameHttp::ServersCallback;
    void loadLastLoginGameServer(ServersAnswer answer);
    void loadRecommondGameServer(ServersAnswer answer) { loadServers(true, false, std::move(answer)); }
    void loadAllGameServer(ServersAnswer answer) { loadServers(false, false, std::move(answer)); }
    void loadAllGameServer_quolta(const std::string& name, ServersAnswer answer);
    void loadAllGameServerHttp(const std::string& name, ServersAnswer answer);
    // Report the player's server to the account service.
    void recordLastLoginServer(const GameServerInfo& server);
    void recordLastLoginServer_http(const GameServerInfo& server);
    void recordLastLoginServer_quolta(const GameServerInfo& server);
    // Loads up to three of the player's roles on a server, and adds those that only this device knows. If the channel's
    // account isn't registered yet, registers it first, unless `mayRegister` is false.
    using RolesAnswer = Callback<const std::vector<GameBindPlayerInfo>&, int32_t>;
    void getServerPlayers(const GameServerInfo& server, RolesAnswer answer, bool mayRegister = true);

    // The setters store values from `GameUserData` on the device, for the next start.
    void setServerid();
    void setVornId();
    void setVornpwd();
    void setLoginName();
    std::string getServerId() const;
    std::string getVornId() const;
    std::string getVornPwd() const;
    std::string getLoginName() const;
    // Finds out who is playing, and returns the name of his account.
    const std::string& getLastLoginAcc();
    bool getIsLogined() const { return GameUserData::s_isLogined; }
    std::vector<GameServerInfo> getLoginServers() const { return GameUserData::s_lastLoginData; }

private:
    // Returns false if it must be called again in the next frame.
    using Attempt = std::function<bool()>;
    // Returns the result code, or nothing while the step is running.
    using Outcome = std::function<std::optional<int32_t>()>;

    CCGameLoginManager() { resumeTimers(); }
    void ask(const LoginService& service, Attempt request, Answer answer);
    void begin(Attempt start, Outcome outcome, Answer answer);
    void waitAnswer(float);
    void connect(Answer answer);
    void loadServers(bool recommended, bool last, ServersAnswer answer);
    void loadPublishersServers(Attempt request, ServersAnswer answer);
    template <class Listener>
    void askInTurn(bool& isOver, Attempt request, Listener listener, std::function<void()> answered);
    void registerChannels(const GameServerInfo& server, const RolesAnswer& answer);
    void keepTrying(Attempt attempt);
    void tryAgain(float);

    // The current step.
    Attempt m_start;  // set until the web client accepts the request
    Outcome m_outcome;
    Answer m_answer;

    std::vector<Attempt> m_attempts;
    bool m_isAsking = false;
    static inline CCGameLoginManager* s_loginManager = nullptr;
};

inline CCGameLoginManager& loginManager() { return *CCGameLoginManager::sharedLoginManager(); }
