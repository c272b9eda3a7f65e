// The client of the older account dialogs, of the phone cards and of the bug report. Any number of its requests may run
// at a time, beside the frames; each tells its end to a callback.
//
//     UserHttp http;
//     http.setBasic(account, oldPassword);
//     http.httpPut(path, body, {this, &DEditPw::onAnswer});  // void onAnswer(int32_t code, const std::string& body)
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/Callback.h"

struct WebReply;

// A server on which the account plays, and its name there.
struct ServerData {
    std::string server_id, server_name, login_name, address, port, game, server_type, is_walled, version, md5,
        cur_server_id;
};
struct PlayerData {
    std::string address, login_name, acc_name, country_id, level;
};

class UserHttp {
public:
    // What a request came to. Failed is also a server that did not answer, Unclear one that did not say.
    enum Code : int32_t { Failed = 0, NameTaken = 1, WrongPassword = 2, Done = 1000, Unclear = 1001 };
    using Then = Callback<int32_t, const std::string&>;

    // The account whose requests follow.
    void setBasic(const std::string& name, const std::string& password);
    void httpGet(const std::string& path, Then then) const;
    void httpPost(const std::string& path, const std::string& body, Then then) const;
    void httpPut(const std::string& path, const std::string& body, Then then) const;

    // All servers, or those of one account.
    using ServersThen = Callback<int32_t, const std::vector<ServerData>&>;
    void getServerList(ServersThen then) const;
    void getMobileServer(const std::string& loginName, ServersThen then) const;
    static void binding(const std::string& serverId, const std::string& loginName);

    // Whether there is a newer version, and what it brings: G::isNeedUpdate and gameUpdateInfo.
    static void loadUpdateInfo(Callback<> then);

    // The role of a login name, as its game server tells it; null where there is none. It is asked for once.
    static inline std::vector<PlayerData> vPlayerData;
    static void getPlayerData(const std::string& address, const std::string& loginName,
                              Callback<const PlayerData*> then);

    // The account behind a login, for the web's recharge; empty where there is none.
    static void getVornId(const std::string& sessionId, const std::string& serverId, Callback<const std::string&> then);
    // The amounts that a card has, as the service writes them.
    static void payMoneyList(const std::string& payType, const std::string& cardType, Then then);
    // Done where the card was taken. Unclear where the answer was lost: the gold may still arrive.
    static void payMobile(const std::string& serverId, const std::string& userName, const std::string& loginName,
                          const std::string& amount, int32_t cardType, const std::string& cardNumber,
                          const std::string& cardPassword, Callback<int32_t> then);
    static void sendBug(int32_t group, const std::string& serverId, const std::string& roleName,
                        const std::string& title, const std::string& content, Callback<bool> then);

private:
    void ask(const char* method, const std::string& path, const std::string& body, Then then) const;
    std::string m_authorization;
};
