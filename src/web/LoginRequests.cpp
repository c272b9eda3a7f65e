// Logins, new accounts and new passwords.
#include <algorithm>

#include "app/Settings.h"
#include "state/GlobelValue.h"
#include "state/Identity.h"
#include "state/web.h"
#include "web/replies.h"
#include "web/requests.h"

using User = GameUserData;

static const std::string& publisherKey() { return Settings::get("publisher_key"); }

// An answer can contain the flag `fcm`, which is 0 if the service wants the player's real name. Only this channel and
// this agent id (`G::s_quolta_aid`) use the flag.
static const char* const namedChannel = "tamselSEM";
static const char* const namedAgent = "998";
static bool isNameWanted(const Json::Value& answer) { return jsonNumber(jsonField(answer, "fcm"), 1) == 0; }

static void readLastLogins(std::string body) {
    if (G::current_chanel_flag == namedChannel) {
        constexpr size_t length = 9;  // the answer begins with an object like {"fcm":0}
        G::s_certificationNameState = isNameWanted(readJson(body.substr(0, length)));
        body.erase(0, length);
    }
    for (GameServerInfo& server : servers(readJson(body)))
        if (!CCGameHttp::checkLastServerIsIn(server)) User::s_lastLoginData.push_back(std::move(server));
}

static WebRequest loginRequest(const std::string& account, const std::string& password) {
    const std::string path =
        compose("/restnew/player/%s?version=%s&agent=%s&flag=%s,android&oauth=%s&sign=%s&is_full=1", account,
                G::gameVersionName, G::current_chanel_flag, G::current_server_flag,
                User::s_loginType != User::OwnAccount, md5(account + Settings::get("login_signing_key")));
    return httpGet(path, {.user = account, .password = password});
}
bool CCGameHttp::loginGame(const std::string& account, const std::string& password) {
    return ask(loginRequest(account, password), [](const WebReply& reply) {
        User::s_lastLoginData.clear();
        if (isDone(reply)) {
            s_loginErrorCode = LoggedIn;
            readLastLogins(reply.body);
        } else {
            s_loginErrorCode = isWrongLogin(reply) ? WrongLogin : LoginFailed;
        }
        s_isLoginEnd = true;
    });
}

bool CCGameHttp::loginGame_quolta(const std::string& account, const std::string& password) {
    const std::string secret = md5(password), time = now();
    const std::string path = compose("/mobileapi/login?appid=1&gameid=1&time=%s&sign=%s", time,
                                     md5("1" + account + secret + time + publisherKey()));
    return ask(httpPost(path, compose("username=%s&password=%s", account, secret)), [](const WebReply& reply) {
        User::s_lastLoginData.clear();
        const Json::Value answer = content(reply);
        const int32_t status = jsonNumber(jsonField(answer, "status"));
        s_loginErrorCode = status == 1    ? LoggedIn
                           : status == 13 ? WrongLogin
                           : status == 31 ? LoginRefused
                                          : LoginFailed;
        if (status == 1) {
            const Json::Value& data = jsonField(answer, "data");
            if (G::s_quolta_aid == namedAgent && isNameWanted(data)) G::s_certificationNameState = 1;
            User::s_lastLoginData = servers(jsonField(data, "servers"), Keep::Texts);
        }
        s_isLoginEnd = true;
    });
}

// Stores the account from the answer. Returns false if the request has failed.
static bool readAccount(const WebReply& reply) {
    const Json::Value answer = content(reply);
    const std::string name = jsonText(jsonField(answer, "account_name"));
    if (!isDone(reply) || name.empty()) return false;
    User::s_loginname = name;
    User::s_loginToken = jsonText(jsonField(answer, "token"));
    const Json::Value& rows = jsonField(answer, "servers");
    if (!rows.isArray() || rows.empty()) return true;
    User::s_lastLoginData.clear();
    for (const Json::Value& row : rows) {
        const auto text = [&](const char* field) { return jsonText(jsonField(row, field)); };
        const char* isWalled = jsonNumber(jsonField(row, "iswalled")) ? "1" : "0";
        User::s_lastLoginData.push_back({{text("serverid"), text("name"), text("address"), text("port"), "KEP", "KEP",
                                          isWalled, "1.0.0", std::string(32, '0'), "0", ""}});
    }
    return true;
}

bool CCGameHttp::loginGame_http(const std::string& account, const std::string& password) {
    const Form form = {{"name", account}, {"password", password}};
    return ask(postForm(Settings::get("login_path"), form), [](const WebReply& reply) {
        s_loginErrorCode = readAccount(reply) ? LoggedIn : isWrongLogin(reply) ? WrongLogin : LoginFailed;
        s_isLoginEnd = true;
    });
}

bool CCGameHttp::getTempAccount_http() {
    return ask(postForm(Settings::get("temporary_account_path"), {}), [](const WebReply& reply) {
        s_GetTempError = readAccount(reply) ? GuestCreated : GuestNotCreated;
        s_isGetTempAcc = true;
    });
}

bool CCGameHttp::getOtherUsername(const std::string& openId) {
    s_loginGameInfo.clear();  // otherwise the player would read why an earlier request was refused
    const int32_t type = User::s_loginType;
    const char* platform = type == User::Messenger         ? "yox"
                           : type == User::Microblog       ? "sina"
                           : type == User::SecondMessenger ? "dorx"
                                                           : "";
    const std::string path = compose("/restnew/othername?platform=%s&openid=%s", platform, openId);
    return ask(httpGet(path), [](const WebReply& reply) {
        const std::string name = isDone(reply) ? jsonText(jsonField(content(reply), "name")) : "";
        if (!name.empty()) Identity::use(name, User::s_vornPw);
        s_loginErrorCode = name.empty() ? UnknownIdentity : LoggedIn;
        s_isGetOtherloginnameEnd = true;
    });
}

static CCGameHttp::Result codeOfRegistration(const WebReply& reply) {
    if (isDone(reply)) return CCGameHttp::Registered;
    if (reply.header("ErrorMessage") == "username exists") return CCGameHttp::NameTaken;
    return reply.header("ErrorCode").empty() ? CCGameHttp::RegistrationUnclear : CCGameHttp::NotRegistered;
}

bool CCGameHttp::registGame(const std::string& account, const std::string& password) {
    if (isBusy()) return false;
    Identity::markNew();  // now, because the service may register the account even if its answer gets lost
    const std::string path =
        compose("/restnew/player?agent=%s&regfrom=android&ad_key=%s", G::current_chanel_flag, G::current_chanel_flag);
    return ask(httpPost(path, compose("name=%s&password=%s", account, password)), [=, this](const WebReply& reply) {
        s_registErrorCode = codeOfRegistration(reply);
        if (s_registErrorCode == NameTaken) {
            // The player may have registered this name already, if the answer to his first attempt was lost. If he can
            // log in with his password, the registration has succeeded.
            ask(loginRequest(account, password), [](const WebReply& login) {
                if (isDone(login)) readLastLogins(login.body);
                if (!isWrongLogin(login)) s_registErrorCode = isDone(login) ? Registered : RegistrationUnclear;
                s_isRegistEnd = true;
            });
            return;
        }
        const Json::Value answer = content(reply);
        if (s_registErrorCode == Registered && G::current_chanel_flag == namedChannel && answer.isObject())
            G::s_certificationNameState = isNameWanted(answer);
        s_isRegistEnd = true;
    });
}

bool CCGameHttp::registGame_quolta(const std::string& account, const std::string& password) {
    const std::string secret = md5(password), time = now();
    const std::string path =
        compose("/mobileapi/register?appid=1&time=%s&sign=%s&regfrom=android&aid=%s&machineid=%s", time,
                md5("1" + account + secret + time + publisherKey()), G::s_quolta_aid, G::s_imei);
    return ask(httpPost(path, compose("username=%s&password=%s", account, secret)), [](const WebReply& reply) {
        const Json::Value answer = content(reply);
        const int32_t status = jsonNumber(jsonField(answer, "status"));
        s_registErrorCode = status == 1 ? Registered : status == 3 || status == 22 ? NameTaken : NotRegistered;
        if (status == 1) {
            for (char& letter : User::s_quoltaId)
                if (letter >= 'A' && letter <= 'Z') letter += 'a' - 'A';
            if (G::s_quolta_aid == namedAgent && isNameWanted(jsonField(answer, "data")))
                G::s_certificationNameState = 1;
        }
        s_isRegistEnd = true;
    });
}

bool CCGameHttp::registGame_http(const std::string& account, const std::string& password, const std::string& third) {
    const Form form = {{"name", account}, {"password", password}, {"extra", third}};
    return ask(postForm(Settings::get("register_path"), form), [](const WebReply& reply) {
        s_registErrorCode = codeOfRegistration(reply);
        s_isRegistEnd = true;
    });
}

bool CCGameHttp::mobileRegistGame(const std::string& phone, const std::string& password, const std::string& smsCode) {
    if (isBusy()) return false;
    Identity::markNew();
    const std::string body = compose("username=%s&password=%s&regfrom=android&agent=%s&mobilecode=%s", phone, password,
                                     G::current_chanel_flag, smsCode);
    return ask(httpPost("/mobileapi/register", body, {.user = phone, .password = password}), [](const WebReply& reply) {
        const int32_t status = jsonNumber(jsonField(content(reply), "status"), -1);
        s_registErrorCode = status == 0   ? Registered
                            : status == 2 ? NameTaken
                            : status == 3 ? WrongPhoneCode
                                          : NotRegistered;
        s_isRegistEnd = true;
    });
}

bool CCGameHttp::modifyAccPwd(const std::string& account, const std::string& oldPassword,
                              const std::string& newPassword) {
    const std::string path = compose("/restnew/player/%s/agent/%s", account, G::current_chanel_flag);
    const std::string body =
        compose("password=%s&oldpwd=%s&agent=%s", newPassword, oldPassword, G::current_chanel_flag);
    return ask(httpPut(path, body, account, oldPassword), [=, this](const WebReply& reply) {
        const auto end = [](const WebReply& last) {
            s_modifyPwdErrorCode = isDone(last) ? PasswordChanged : PasswordNotChanged;
            s_isModifyPwdEnd = true;
        };
        if (isDone(reply)) return end(reply);
        // The service may have changed the password although its answer was lost. Check this with a login.
        ask(loginRequest(account, newPassword), end);
    });
}

bool CCGameHttp::modifyAccPwd_quolta(const std::string& account, const std::string& oldPassword,
                                     const std::string& newPassword) {
    const std::string before = md5(oldPassword), after = md5(newPassword), time = now();
    const std::string path =
        compose("/mobileapi/password?appid=1&username=%s&oldpwd=%s&newpwd=%s&time=%s&sign=%s", account, before, after,
                time, md5("1" + account + before + after + time + publisherKey()));
    return ask(httpGet(path), [](const WebReply& reply) {
        const int32_t status = jsonNumber(jsonField(content(reply), "status"));
        s_modifyPwdErrorCode = status == 1 ? PasswordChanged : status == 32 ? PasswordRefused : PasswordNotChanged;
        s_isModifyPwdEnd = true;
    });
}

bool CCGameHttp::modifyAccPwd_http(const std::string& account, const std::string& oldPassword,
                                   const std::string& newPassword, const std::string& fourth) {
    const Form form = {{"name", account}, {"oldpwd", oldPassword}, {"password", newPassword}, {"sessionid", fourth}};
    return ask(postForm(Settings::get("password_path"), form), [](const WebReply& reply) {
        s_modifyPwdErrorCode = isDone(reply) ? PasswordChanged : PasswordNotChanged;
        s_isModifyPwdEnd = true;
    });
}
