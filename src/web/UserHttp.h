// A web client that can send several requests at the same time, unlike `CCGameHttp`. Each request has a callback:
//
//     UserHttp http;
//     http.setBasic(account, oldPassword);
//     http.httpPut(path, body, {this, &DEditPw::changed});  // void changed(int32_t code, const std::string& body)
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/Callback.h"

struct WebReply;

// A server, and the account's login name there. `DLogin::vServerData` explains `cur_server_id`.
struct ServerData {
    std::string server_id, server_name, login_name, address, port, game, server_type, is_walled, version, md5,
        cur_server_id;
};
struct PlayerData {
    std::string address, login_name, acc_name, country_id, level;
};

class UserHttp {
public:
    // The result of a request. `Failed` can also mean that no answer has arrived.
    enum Code : int32_t { Failed = 0, NameTaken = 1, WrongPassword = 2, Done = 1000, Unclear = 1001 };
    using Then = Callback<int32_t, const std::string&>;

    // Sets the account for the following requests.
    void setBasic(const std::string& name, const std::string& password);
    void httpGet(const std::string& path, Then then) const;
    void httpPost(const std::string& path, const std::string& body, Then then) const;
    void httpPut(const std::string& path, const std::string& body, Then then) const;

    // `getServerList` loads the servers on which the account has roles. `getMobileServer` needs no account.
    using ServersThen = Callback<int32_t, const std::vector<ServerData>&>;
    void getServerList(ServersThen then) const;
    void getMobileServer(const std::string& loginName, ServersThen then) const;
    static void binding(const std::string& serverId, const std::string& loginName);

    // Looks for a newer version of the game. The results are in `G::isNeedUpdate` and `G::gameUpdateInfo`.
    static void loadUpdateInfo(Callback<> then);

    // Asks a game server for the role with this login name, and stores it in `vPlayerData`. Passes null if there is
    // none. A role that is already stored isn't requested again.
    static inline std::vector<PlayerData> vPlayerData;
    static void getPlayerData(const std::string& address, const std::string& loginName,
                              Callback<const PlayerData*> then);

    // Asks the payment service for the account to which a login name belongs. Pass the login name as `sessionId`. The
    // account is empty if there is none.
    static void getVornId(const std::string& sessionId, const std::string& serverId, Callback<const std::string&> then);
    // Loads the amounts that a payment method offers, as a JSON list. Each amount is followed by the gold that the
    // player gets for it. A payment method is, for example, a bank card or a kind of phone card.
    static void payMoneyList(const std::string& payType, const std::string& cardType, Then then);
    // Pays with a phone card. The result is `Done` if the card was accepted. `Unclear` means that the answer was lost,
    // and that the player may still receive his gold.
    static void payMobile(const std::string& serverId, const std::string& userName, const std::string& loginName,
                          const std::string& amount, int32_t cardType, const std::string& cardNumber,
                          const std::string& cardPassword, Callback<int32_t> then);
    static void sendBug(int32_t group, const std::string& serverId, const std::string& roleName,
                        const std::string& title, const std::string& content, Callback<bool> then);

private:
    void ask(const char* method, const std::string& path, const std::string& body, Then then) const;
    std::string m_authorization;
};
