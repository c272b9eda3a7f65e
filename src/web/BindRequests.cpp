// Requests about the data of an account, like its roles, its name and its phone number.
#include "app/Settings.h"
#include "net/MyThread.h"
#include "state/GlobelValue.h"
#include "state/Identity.h"
#include "state/web.h"
#include "web/replies.h"
#include "web/requests.h"

using User = GameUserData;

// At the account service, all accounts of the same outside platform have the same password.
static std::string platformPassword() {
    // The array follows the order of the login types from User::Messenger to
    // User::SecondMessenger, because the type minus User::Messenger is the index: User::Messenger
    // itself gives 0, messenger_password. Other types get an empty string.
    static const char* const names[] = {"messenger_password", "microblog_password", "app_store_password",
                                        "second_messenger_password"};
    const int32_t type = User::s_loginType;
    return type >= User::Messenger && type <= User::SecondMessenger ? Settings::get(names[type - User::Messenger]) : "";
}

// Both attempts end in `answered`, which runs once. On success getBindPlayers() is called first,
// and its callback reports the end. On a refusal the end is reported at once, with the code
// RoleNotBound.
bool CCGameHttp::bindGameAcc(const std::string& account, const std::string& password, const std::string& loginName,
                             const GameServerInfo& server) {
    const std::string id = server[GameServerInfo::Id];
    const std::string path =
        compose("/restnew/server/%s/agent/%s/oauth/%s/sign/%s", id, G::current_chanel_flag,
                User::s_loginType != User::OwnAccount, md5(account + Settings::get("login_signing_key")));
    const WebRequest request = httpPut(path, compose("login_name=%s", loginName), account, password);
    const auto answered = [=, this](const WebReply& reply) {
        s_loginGameInfo.clear();
        s_bindErrorCode = RoleNotBound;
        if (isDone(reply)) {
            getBindPlayers(account, password, id, [] {
                s_bindErrorCode = RoleBound;
                s_isBindEnd = true;
            });
            return;
        }
        if (reply.isAnswered() && reply.header("ErrorCode") == "1001") {
            const Json::Value answer = content(reply);
            s_loginGameInfo = jsonText(jsonField(answer, "info"));
            // Empty for a status other than 2 or a login type without a platform password. The
            // identity then stays as it is.
            const std::string known = jsonText(jsonField(answer, "status")) == "2" ? platformPassword() : "";
            if (!known.empty()) Identity::use(User::s_vornId, known);
        }
        s_isBindEnd = true;
    };
    // If the service doesn't answer, ask once more. Otherwise the role could be missing from the account at the next
    // login.
    return ask(request, [=, this](const WebReply& reply) {
        // Three cases: an answer goes straight to `answered`; without one, the second attempt's
        // reply goes there; if that attempt can't be started, the first, unanswered reply is used,
        // so that s_isBindEnd is still set.
        if (reply.isAnswered() || !ask(request, answered)) answered(reply);
    });
}

bool CCGameHttp::deleteGameRole(const std::string& account, const std::string& loginName, const std::string& serverId) {
    const std::string path =
        compose("/restnew/unbindrole/gamekey/kep/username/%s/serverid/%s/login_name/%s/sign/%s", account, serverId,
                loginName, md5("kep" + account + serverId + loginName + Settings::get("role_signing_key")));
    s_deleteStatus = -1;
    s_deleteInfo.clear();
    s_deleteReponse = false;
    return askInTurn(httpGet(path), [=](const WebReply& reply) {
        const Json::Value answer = content(reply);
        s_deleteStatus = jsonNumber(jsonField(answer, "status"), -1);
        s_deleteInfo = jsonText(jsonField(answer, "info"));
        // Only a status of 0 removes the stored identity. After a failure or an answer without a
        // status, which gives -1, it is kept.
        if (s_deleteStatus == 0) Identity::remove(loginName, serverId);
        s_deleteReponse = true;
    });
}

// deleteRoleEnd is empty while waiting, then true, or the service's error text, or false if it
// sent none. The identity is removed only with result 1000.
bool CCGameHttp::deleteRole() {
    deleteRoleEnd.clear();
    return askInTurn(postForm("/unregister", {}), [](const WebReply& reply) {
        const Json::Value answer = content(reply);
        const bool isDeleted = jsonNumber(jsonField(answer, "result")) == 1000;
        if (isDeleted) Identity::removeOwn();
        deleteRoleEnd = isDeleted ? "true" : jsonText(jsonField(answer, "error"));
        if (deleteRoleEnd.empty()) deleteRoleEnd = "false";
    });
}

bool CCGameHttp::changeName_quolta(const std::string& tempName, const std::string& newName) {
    // The & belongs to `id` alone: `time` is a string of its own. It is read once because the
    // query and the signature must carry the same time.
    const std::string &id = User::s_serverInfo[GameServerInfo::Id], time = now();
    const std::string path =
        compose("/mobileapi/changename?appid=1&tmpname=%s&username=%s&serverid=%s&time=%s&sign=%s", tempName, newName,
                id, time, md5("1" + tempName + newName + id + time + Settings::get("publisher_key")));
    return ask(httpGet(path), [](const WebReply& reply) {
        const Json::Value answer = content(reply);
        const int32_t status = jsonNumber(jsonField(answer, "status"));
        const bool isKnown = status == 44 && jsonNumber(jsonField(answer, "data")) == 4;
        // Status 44 counts as a refusal only with data 4. With data 3 it gives GuestKept, as does
        // an answer without a status.
        s_changeNameErrorCode = status == 1 ? GuestHasAccount : isKnown ? GuestRefused : GuestKept;
        s_changeNameInfo = jsonText(jsonField(answer, "info"));
        s_isChangeNameEnd = true;
    });
}

bool CCGameHttp::bindGame_http(const std::string& name, const std::string& token) {
    // Returning before any field is touched keeps the state of the request that is still running.
    if (isBusy()) return false;
    s_http_tempinfo = "serverid:" + User::s_serverInfo[GameServerInfo::Id];
    const Form form = {{"name", name}, {"token", token}};
    return ask(postForm(Settings::get("bind_path"), form), [](const WebReply& reply) {
        s_changeNameErrorCode = isDone(reply) ? GuestHasAccount : GuestKept;
        // The error text is replaced only on failure, but s_tempAccname is cleared either way.
        if (!isDone(reply)) User::s_lastinfo = reply.header("ErrorMessage");
        User::s_tempAccname.clear();
        s_isChangeNameEnd = true;
    });
}

// Reads an answer about the account's phone number, and returns its data.
static Json::Value readPhone(const WebReply& reply) {
    const Json::Value answer = content(reply);
    // -1 means that the answer had no readable status. s_BindResponse is set even then, so that
    // waiting ends.
    CCGameHttp::s_BindStatus = jsonNumber(jsonField(answer, "status"), -1);
    CCGameHttp::s_BindResponse = true;
    // Returned as a copy, because `answer` ends with this function.
    return jsonField(answer, "data");
}

bool CCGameHttp::checkBindPhone() {
    if (isBusy()) return false;
    s_BindResponse = false;
    return ask(httpGet(compose("/restnew/checkBindPhone/username/%s/gameid/kep", User::s_vornId)), readPhone);
}

bool CCGameHttp::getBindPhoneCaptcha(const std::string& phone) {
    if (isBusy()) return false;
    s_mobileBindSmsid.clear();
    const std::string path = compose("/restnew/getPhoneCode/username/%s/mobile/%s", User::s_vornId, phone);
    // readPhone() sets s_BindStatus and s_BindResponse here too, so only the smsid is left to
    // read. It stays empty if the answer has none.
    return ask(httpGet(path),
               [](const WebReply& reply) { s_mobileBindSmsid = jsonText(jsonField(readPhone(reply), "smsid")); });
}

bool CCGameHttp::bindPhoneNum(const std::string& phone, const std::string& smsCode, const std::string& smsId) {
    if (isBusy()) return false;
    s_BindResponse = false;
    // The signature takes the login name before kep, the path after it. Otherwise the values
    // follow the same order, with the key last.
    const std::string sign = md5(User::s_vornId + User::s_loginname + "kep" + MyThread::SERVER_ID + phone + smsCode +
                                 smsId + Settings::get("phone_signing_key"));
    const std::string path = compose(
        "/restnew/bindPhone/username/%s/gameid/%s/login_name/%s/server_id/%s/sign/%s/mobile/%s/vdcode/%s/smsid/%s",
        User::s_vornId, "kep", User::s_loginname, MyThread::SERVER_ID, sign, phone, smsCode, smsId);
    return ask(httpGet(path), readPhone);
}

bool CCGameHttp::getPhoneCaptcha(const std::string& phone) {
    if (isBusy()) return false;
    s_MobileResponse = false;
    s_mobileSmsid.clear();
    return ask(httpGet(compose("/mobileapi/getSmsCode/?mobile=%s", phone)), [](const WebReply& reply) {
        const Json::Value answer = content(reply);
        s_MobileStatus = jsonNumber(jsonField(answer, "status"), -1);
        // Here data is the id itself, while getBindPhoneCaptcha() finds it in a field of data. The
        // results also go to fields of their own, so they don't mix with s_BindStatus.
        s_mobileSmsid = jsonText(jsonField(answer, "data"));
        s_MobileResponse = true;
    });
}

void CCGameHttp::certificationNameCardId(const std::string& realName, const std::string& idCardNumber) {
    const std::string time = now();
    const std::string path =
        compose("/mobileapi/idcard?idcard=%s&uid=%s&truename=%s&sign=%s&time=%s&appid=1", idCardNumber, User::s_vornId,
                realName, md5("1" + idCardNumber + User::s_vornId + time + Settings::get("real_name_key")), time);
    askInTurn(httpGet(path), [](const WebReply& reply) {
        const Json::Value answer = content(reply);
        // Status 0 gives 0; any other, such as 2, or a missing one gives 500. Without a JSON
        // object the state is unchanged.
        if (answer.isObject()) G::s_certificationNameState = jsonNumber(jsonField(answer, "status"), -1) == 0 ? 0 : 500;
    });
}
