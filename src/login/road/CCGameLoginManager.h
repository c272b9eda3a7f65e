// Drives the steps of the login beside the screens: it asks the account services, and connects to the chosen server.
//
//     CCGameLoginManager::sharedLoginManager()->loginGame({this, &CCGameEnter::waitBrelvanLoginRes});
//
// Each step waits for its turn with the web services. An answer comes once, and never to a screen that has closed.
#pragma once
#include <optional>

#include "engine/CCNode.h"
#include "web/CCGameHttp.h"

struct LoginService;

class CCGameLoginManager : public CCNode {
public:
    static CCGameLoginManager* sharedLoginManager();
    static void releaseLoginManager();

    // Whether the step succeeded, and its code: 1005 and 1006 for logins, 1005 and 1007 for connections, for all others
    // that of the web service. A new step takes the place of one that has not been answered yet.
    using Answer = Callback<bool, int32_t>;

    // Accounts. Where no name is given it is GameUserData's.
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
    // Gives the account a role. Nobody waits for the end.
    void registBindGame(const std::string& account, const std::string& password, const std::string& loginName,
                        const GameServerInfo& server);

    // Connections, to GameUserData::s_serverInfo unless a server is given. The last two take the stored account; where
    // the server has no address they never answer.
    void connectServer(Answer answer);
    void loginDebug(const std::string& loginName, const GameServerInfo& server, Answer answer);
    void autoLoginBySDK(Answer answer);
    void autoLogin(const GameServerInfo& server, Answer answer);

    // Servers, with the status of the web's answer: the one that the player used last, a recommended one, and all.
    using ServersAnswer = CCGameHttp::ServersCallback;
    void loadLastLoginGameServer(ServersAnswer answer);
    void loadRecommondGameServer(ServersAnswer answer) { loadServers(true, false, std::move(answer)); }
    void loadAllGameServer(ServersAnswer answer) { loadServers(false, false, std::move(answer)); }
    void loadAllGameServer_quolta(const std::string& name, ServersAnswer answer);
    void loadAllGameServerHttp(const std::string& name, ServersAnswer answer);
    void recordLastLoginServer(const GameServerInfo& server);
    void recordLastLoginServer_http(const GameServerInfo& server);
    void recordLastLoginServer_quolta(const GameServerInfo& server);
    // The account's roles on a server.
    using RolesAnswer = Callback<const std::vector<GameBindPlayerInfo>&, int32_t>;
    void getServerPlayers(const GameServerInfo& server, RolesAnswer answer);

    // What the device keeps from one start to the next.
    void setServerid();
    void setVornId();
    void setVornpwd();
    void setLoginName();
    std::string getServerId() const;
    std::string getVornId() const;
    std::string getVornPwd() const;
    std::string getLoginName() const;
    const std::string& getLastLoginAcc();
    bool getIsLogined() const { return GameUserData::s_isLogined; }
    std::vector<GameServerInfo> getLoginServers() const { return GameUserData::s_lastLoginData; }

private:
    using Attempt = std::function<bool()>;                    // false where it must be made again in the next frame
    using Outcome = std::function<std::optional<int32_t>()>;  // the code, once there is one

    CCGameLoginManager() { resumeTimers(); }
    void ask(const LoginService& service, Attempt request, Answer answer);
    void begin(Attempt start, Outcome outcome, Answer answer);
    void waitAnswer(float);
    void connect(Answer answer);
    void loadServers(bool recommended, bool last, ServersAnswer answer);
    void loadPublishersServers(Attempt request, ServersAnswer answer);
    template <class Listener>
    void askInTurn(bool& isOver, Attempt request, Listener listener, std::function<void()> answered);
    void keepTrying(Attempt attempt);
    void tryAgain(float);

    // Of the step that is to be answered next.
    Attempt m_start;  // while it waits for its turn
    Outcome m_outcome;
    Answer m_answer;

    std::vector<Attempt> m_attempts;
    bool m_isAsking = false;
    static inline CCGameLoginManager* s_loginManager = nullptr;
};

inline CCGameLoginManager& loginManager() { return *CCGameLoginManager::sharedLoginManager(); }
