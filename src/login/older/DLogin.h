// The older login: the player names his account, and the game login of this device is bound to it.
#pragma once
#include "login/older/AccountForm.h"

class DLogin : public AccountForm {
public:
    DLogin(const std::string& loginName, const std::string& serverId);

    // The login that is to belong to the account, and its server.
    static inline std::string curLoginId, curServerId;
    static inline bool islogined = false;    // the service has accepted the account since the game started
    static inline bool isBindRight = false;  // and the login belongs to it
    // Where the account plays, one entry for each of its logins. The first one also tells the server of this login.
    static inline std::vector<ServerData> vServerData;

    // The way in for an account with this one login: finds its servers and shows its panel.
    static void loginSingleAcc(const std::string& loginName, const std::string& serverId, Callback<> shown = nullptr);
    // The player is on the server of the first entry with this value; without one on that of the first.
    static void setServer(std::string ServerData::*field, const std::string& value);
    // The panel of the account, over the running scene.
    static void showAccount();

private:
    void loginAgain(float);
    void login();
    void toLogin();
    void checked(int32_t code, const std::string&);
    void listed(int32_t code, const std::vector<ServerData>& bindings);
    void bound(int32_t code, const std::string&);
    void finish(const char* notice);

    bool m_hasBound = false;  // so the list need not know it yet
};
