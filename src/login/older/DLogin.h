// The older login form.
#pragma once
#include "login/older/AccountForm.h"

class DLogin : public AccountForm {
public:
    DLogin(const std::string& loginName, const std::string& serverId);

    // The login name and the server id that were last passed to the constructor or to `loginSingleAcc`.
    static inline std::string curLoginId, curServerId;
    static inline bool islogined = false;
    static inline bool isBindRight = false;  // true if the current login name is known to be bound to the account
    // Each entry is a server and one login name there. `cur_server_id` of the first entry is the current server.
    static inline std::vector<ServerData> vServerData;

    // Opens the account panel for this login name, and then calls `shown`.
    static void loginSingleAcc(const std::string& loginName, const std::string& serverId, Callback<> shown = nullptr);
    // Looks in `vServerData` for the first entry whose `field` is `value`, and makes its server the current one. If
    // there is no such entry, uses the first entry of the list.
    static void setServer(std::string ServerData::*field, const std::string& value);
    // Opens the account panel on the running scene.
    static void showAccount();

private:
    void loginAgain(float);
    void login();
    void toLogin();
    void checked(int32_t code, const std::string&);
    void listed(int32_t code, const std::vector<ServerData>& bindings);
    void bound(int32_t code, const std::string&);
    void finish(const char* notice);

    bool m_hasBound = false;  // true if the login name has just been bound; the service's list may not show it yet
};
