// Requests about servers, for example for their lists and for the account's roles on them.
#include <algorithm>
#include <cctype>

#include "app/Settings.h"
#include "engine/GameThread.h"
#include "state/GlobelValue.h"
#include "state/Identity.h"
#include "web/replies.h"
#include "web/requests.h"

using User = GameUserData;
using Servers = std::vector<GameServerInfo>;

static const GameServerInfo* find(const Servers& servers, const std::string& id) {
    for (const GameServerInfo& server : servers)
        if (server[GameServerInfo::Id] == id) return &server;
    return nullptr;
}
bool CCGameHttp::checkLastServerIsIn(const GameServerInfo& server) {
    return find(User::s_lastLoginData, server[GameServerInfo::Id]);
}

// Chooses this server. If another one is already chosen, that one stays, because the player may be playing there.
static void choose(const GameServerInfo& server) {
    const std::string& current = User::s_serverInfo[GameServerInfo::Id];
    if (current.empty() || current == server[GameServerInfo::Id]) User::s_serverInfo = server;
}

// Returns the chosen server, or else the one that the player used last, or else the first one of a list. Returns null
// if the lists must be loaded first.
static const GameServerInfo* lastServer(bool recommended) {
    if (!User::s_serverInfo[GameServerInfo::Id].empty()) return &User::s_serverInfo;
    const Servers& known = recommended ? User::s_recommondServerList : User::s_gameServerList;
    if (known.empty()) return nullptr;
    if (const GameServerInfo* server = find(known, User::s_serverId)) return server;
    const Servers& others = User::s_serverId.empty() ? known : User::s_recommondServerList;
    return others.empty() ? nullptr : &others.front();
}

bool CCGameHttp::getGameServers(bool recommended, bool last, ServersCallback selector) {
    const Servers& all = recommended ? User::s_recommondServerList : User::s_gameServerList;
    if (selector) {
        if (const GameServerInfo* server = last ? lastServer(recommended) : nullptr) {
            User::s_serverInfo = GameServerInfo(*server);
            selector(200, {User::s_serverInfo});
            return true;
        }
        if (!last && !all.empty()) {
            selector(200, Servers(all));
            return true;
        }
    }
    if (isBusy()) return false;
    loadGameServer(recommended, [&all, last, selector](int32_t status) {
        selector(status, last ? Servers{User::s_serverInfo} : all);
    });
    return true;
}

static void addRecommended(const Json::Value& answer) {
    if (answer.isArray() && !answer.empty()) User::s_recommondServerList.emplace_back(fields(answer));
}

// Leaves out servers whose version is lower than the game's. The versions are compared as texts. Returns true if the
// player's last server is in the list.
static bool readServers(const Json::Value& answer) {
    User::s_gameServerList.clear();
    for (GameServerInfo& server : servers(answer))
        if (G::gameVersionName <= server[GameServerInfo::Version]) User::s_gameServerList.push_back(std::move(server));
    const GameServerInfo* his = find(User::s_gameServerList, User::s_serverId);
    if (his) choose(*his);
    return his;
}

void CCGameHttp::loadGameServer(bool recommended, std::function<void(int32_t status)> then) {
    const auto path = [](bool wantsOne, const std::string& version) {
        // The web service knows the parameter only by its misspelt name `recommond`.
        return compose(
            "/restnew/mobileserverex?fcm=1&timestamp=%s&login_name=&recommond=%s&flag=%s,android&agent=%s&version=%s",
            now(), wantsOne, G::current_server_flag, G::current_chanel_flag, version);
    };
    const std::string& version = G::current_chanel_flag == "KEPdumal" ? G::true_version : G::gameVersionName;
    ask(httpGet(path(recommended, version) + "&is_full=1"), [=, this](const WebReply& reply) {
        const Servers& known = User::s_recommondServerList;
        const Json::Value answer = content(reply);
        const int32_t status = answer.isArray() ? 200 : 0;
        if (recommended) {
            addRecommended(answer);
            if (const GameServerInfo* his = find(known, User::s_serverId)) choose(*his);
            if (!known.empty()) choose(known.front());
        } else if (answer.isArray() && !readServers(answer)) {
            ask(httpGet(path(true, G::gameVersionName)), [then, status, &known](const WebReply& one) {
                addRecommended(content(one));
                if (!known.empty()) choose(known.front());
                then(status);
            });
            return;
        }
        then(status);
    });
}

bool CCGameHttp::loadGameServer_quolta(const std::string& userName) {
    if (!User::s_gameServerList_quolta.empty()) return s_isLoadServerEnd = true;
    const std::string &name = userName.empty() ? Settings::get("publisher_user") : userName, time = now();
    const std::string path =
        compose("/mobileapi/servers?appid=1&gameid=1&username=%s&time=%s&sign=%s&version=%s", name, time,
                md5("11" + name + time + Settings::get("publisher_key")), G::gameVersionName);
    return askInTurn(httpGet(path), [](const WebReply& reply) {
        User::s_gameServerList_quolta = servers(content(reply), Keep::Texts);
        s_isLoadServerEnd = true;
    });
}
bool CCGameHttp::loadGameServer_http(const std::string& userName) {
    if (!User::s_gameServerList_quolta.empty()) return s_isLoadServerEnd = true;
    return ask(httpGet(Settings::get("server_list_path") + compose("?username=%s", userName)),
               [](const WebReply& reply) {
                   User::s_gameServerList_quolta = servers(content(reply));
                   s_isLoadServerEnd = true;
               });
}

bool CCGameHttp::recordLastLoginServer(const GameServerInfo& server) {
    if (User::s_vornId.empty() || User::s_vornPw.empty()) return false;
    return report(httpGet(compose("/mobile/enterMobileServer?serverid=%s&gameid=1", server[GameServerInfo::Id]),
                          {.user = User::s_vornId, .password = User::s_vornPw}));
}
bool CCGameHttp::recordLastLoginServer_quolta(const GameServerInfo& server) {
    const std::string &id = server[GameServerInfo::Id], time = now();
    return report(
        httpGet(compose("/mobileapi/history?appid=1&gameid=1&username=%s&serverid=%s&time=%s&sign=%s", User::s_quoltaId,
                        id, time, md5("11" + User::s_quoltaId + id + time + Settings::get("publisher_key")))));
}
bool CCGameHttp::recordLastLoginServer_http(const GameServerInfo& server) {
    return report(postForm(Settings::get("last_server_path"), {{"serverid", server[GameServerInfo::Id]}}));
}

bool CCGameHttp::playerCmp(const GameBindPlayerInfo& a, const GameBindPlayerInfo& b) {
    const auto level = [](const GameBindPlayerInfo& role) {
        return std::atoi(role[GameBindPlayerInfo::Level].c_str());
    };
    return level(b) < level(a);
}

bool CCGameHttp::getServerPlayers(const GameServerInfo& server) {
    if (isBusy()) return false;
    s_getPlayerDataErrorCode = RolesLoaded;
    const auto end = [] { s_isGetPlayerDataEnd = true; };
    const std::string& id = server[GameServerInfo::Id];
    if (const auto known = User::s_bindServerInfo.find(id);
        known != User::s_bindServerInfo.end() && !known->second.empty())
        GameThread::run(end);
    else if (!User::s_vornId.empty() && !User::s_vornPw.empty())
        getBindPlayers(User::s_vornId, User::s_vornPw, id, end);
    else
        httpGetPlayerData(server, User::s_loginname, end);
    return true;
}

// Nobody knows how the real service answers if the account has no role on this server. So accept an error code and all
// usual forms of "nothing". Otherwise new players could not enter the game.
static CCGameHttp::Result codeOfRoles(const WebReply& reply) {
    const std::string code = reply.header("ErrorCode");
    if (code.empty()) return CCGameHttp::RolesNotLoaded;
    if (isWrongLogin(reply)) return CCGameHttp::WrongLoginForRoles;
    if (code != "1000") return CCGameHttp::NoRoleList;
    if (content(reply).isArray()) return CCGameHttp::RolesLoaded;
    std::string body = reply.body;
    std::erase_if(body, [](unsigned char letter) { return std::isspace(letter); });
    const bool isNothing = body.empty() || body == "null" || body == "{}";
    return reply.isAnswered() && isNothing ? CCGameHttp::NoRoleList : CCGameHttp::RolesNotLoaded;
}
void CCGameHttp::getBindPlayers(const std::string& account, const std::string& password, const std::string& serverId,
                                std::function<void()> then) {
    const std::string path =
        compose("/restnew/server?fcm=1&timestamp=%s&server_id=%s&flag=%s,android&agent=%s&oauth=%s&sign=%s", now(),
                serverId, G::current_server_flag, G::current_chanel_flag, User::s_loginType != User::OwnAccount,
                md5(account + Settings::get("login_signing_key")));
    ask(httpGet(path, {.user = account, .password = password}), [=](const WebReply& reply) {
        s_getPlayerDataErrorCode = codeOfRoles(reply);
        const Json::Value answer = content(reply);
        if (s_getPlayerDataErrorCode == RolesLoaded && answer.isArray() && !answer.empty()) {
            std::vector<GameBindPlayerInfo> roles;
            for (const Json::Value& row : answer)
                if (row.isArray() && row.size() == 6) roles.emplace_back(fields(row));
            std::ranges::stable_sort(roles, playerCmp);
            constexpr size_t most = 3;
            roles.resize(std::min(roles.size(), most));
            for (const GameBindPlayerInfo& role : roles) Identity::belongs(role, account);
            // The player may have changed his account meanwhile. Don't show him the roles of the old one.
            if (account == User::s_vornId)
                User::s_bindServerInfo[serverId] = std::move(roles);
            else
                s_getPlayerDataErrorCode = RolesNotLoaded;
        }
        then();
    });
}

void CCGameHttp::httpGetPlayerData(const GameServerInfo& server, const std::string& loginName,
                                   std::function<void()> then) {
    const std::string id = server[GameServerInfo::Id];
    ask(accountQuery(server[GameServerInfo::Address], loginName), [=](const WebReply& reply) {
        if (!content(reply).isObject()) s_getPlayerDataErrorCode = RolesNotLoaded;
        const Json::Value role = accountOf(reply);
        const auto text = [&](const char* name) { return jsonText(jsonField(role, name)); };
        if (const std::string name = text("login_name"); !name.empty())
            User::s_bindServerInfo[id] = {
                {{id, name, text("acc_name"), text("level"), text("country_id"), text("vip_lvl")}}};
        then();
    });
}

bool CCGameHttp::checkServer() {
    checkServerEnd.clear();
    return askInTurn(postForm("/check", {}), [this](const WebReply& reply) {
        const Json::Value answer = content(reply);
        const auto text = [&](const char* name) { return jsonText(jsonField(answer, name)); };
        if (jsonNumber(jsonField(answer, "result")) != 1000) {
            if (reply.isAnswered()) checkServerEnd = reply.header("ErrorMessage");
            if (checkServerEnd.empty()) checkServerEnd = text("error");
            if (checkServerEnd.empty()) checkServerEnd = "false";
            return;
        }
        User::s_gift_message = text("gift_message");
        User::s_invite_message = text("invite_message");
        ask(postForm("/event_alive", {{"id", "10000"}}), [](const WebReply& event) {
            if (isDone(event)) {
                User::s_activeUrl = jsonText(jsonField(content(event), "url"));
                std::erase(User::s_activeUrl, '\\');
            }
            checkServerEnd = event.isAnswered() ? "true" : "false";
        });
    });
}
