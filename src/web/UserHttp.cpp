#include "web/UserHttp.h"

#include <algorithm>
#include <map>

#include "app/CCGameSysTools.h"
#include "app/Settings.h"
#include "state/GlobelValue.h"
#include "web/replies.h"
#include "web/requests.h"

static int32_t codeOf(const WebReply& reply) {
    if (!reply.isAnswered()) return UserHttp::Failed;
    const std::string error = reply.header("ErrorCode"), message = reply.header("ErrorMessage");
    if (error == "1000") return UserHttp::Done;
    if (message == "Basic Auth Failed") return UserHttp::WrongPassword;
    if (message == "username exists") return UserHttp::NameTaken;
    return error.empty() ? UserHttp::Unclear : UserHttp::Failed;
}

void UserHttp::setBasic(const std::string& name, const std::string& password) {
    m_authorization = getAuthBasic(name, password);
}
void UserHttp::ask(const char* method, const std::string& path, const std::string& body, Then then) const {
    WebRequest request{method, webAddress() + path, {typeLine}, body};
    if (!m_authorization.empty()) request.headers.push_back(m_authorization);
    request.headers.push_back(signatureLine(method, path));
    Transfer::start(std::move(request), [then](const WebReply& reply) { then(codeOf(reply), reply.body); });
}
void UserHttp::httpGet(const std::string& path, Then then) const { ask("GET", path, "", std::move(then)); }
void UserHttp::httpPost(const std::string& path, const std::string& body, Then then) const {
    ask("POST", path, body, std::move(then));
}
void UserHttp::httpPut(const std::string& path, const std::string& body, Then then) const {
    ask("PUT", path, body, std::move(then));
}

// `members` lists the fields of a server in the order in which the service sends them.
using Member = std::string ServerData::*;
static UserHttp::Then readServers(UserHttp::ServersThen then, std::vector<Member> members) {
    return [=](int32_t code, const std::string& body) {
        std::vector<ServerData> all;
        if (code == UserHttp::Done)
            for (const GameServerInfo& row : servers(readJson(body)))
                if (row.fields.size() >= members.size()) {
                    ServerData& server = all.emplace_back();
                    for (size_t i = 0; i < members.size(); ++i) server.*members[i] = row[i];
                }
        then(code, all);
    };
}
static std::string asker() {
    return compose("&flag=%s,android&agent=%s", G::current_server_flag, G::current_chanel_flag);
}
void UserHttp::getServerList(ServersThen then) const {
    using S = ServerData;
    httpGet("/rest/server?fcm=1&timestamp=" + now() + asker(),
            readServers(std::move(then), {&S::server_id, &S::server_name, &S::login_name, &S::address, &S::port,
                                          &S::game, &S::server_type, &S::is_walled, &S::version, &S::md5}));
}
void UserHttp::getMobileServer(const std::string& loginName, ServersThen then) const {
    using S = ServerData;
    httpGet(compose("/rest/mobileserver?fcm=1&timestamp=%s&login_name=%s", now(), loginName) + asker(),
            readServers(std::move(then), {&S::server_id, &S::server_name, &S::address, &S::port, &S::game,
                                          &S::server_type, &S::is_walled, &S::version, &S::md5}));
}
void UserHttp::binding(const std::string& serverId, const std::string& loginName) {
    UserHttp http;
    http.setBasic(CCGameSysTools::getInfo("getVornId"), CCGameSysTools::getInfo("getVornPw"));
    http.httpPut(compose("/rest/server/%s", serverId), compose("login_name=%s", loginName), nullptr);
}

void UserHttp::getPlayerData(const std::string& address, const std::string& loginName,
                             Callback<const PlayerData*> then) {
    const auto isHis = [=](const PlayerData& one) { return one.address == address && one.login_name == loginName; };
    const auto known = std::ranges::find_if(vPlayerData, isHis);
    if (loginName.empty() || known != vPlayerData.end()) {
        then(loginName.empty() ? nullptr : &*known);
        return;
    }
    Transfer::start(accountQuery(address, loginName), [=](const WebReply& reply) {
        const Json::Value role = accountOf(reply);
        if (role.isNull()) {
            then(nullptr);
            return;
        }
        const auto text = [&](const char* name) { return jsonText(jsonField(role, name)); };
        vPlayerData.push_back({address, loginName, text("acc_name"), text("country_id"), text("level")});
        then(&vPlayerData.back());
    });
}

// Sends a request to a service that has an address of its own. The signature contains no path.
static void post(const std::string& address, const std::string& body, Transfer::Then then, bool needsData = true) {
    WebRequest request{"POST", address, {typeLine, signatureLine("POST", "")}, body};
    request.needsData = needsData;
    Transfer::start(std::move(request), std::move(then));
}
static void pay(const char* path, const std::string& body, Transfer::Then then) {
    post(Settings::get("web_pay_address") + path, body, std::move(then));
}
static std::string paySign(const std::string& words) { return md5(words + Settings::get("card_pay_signing_key")); }
// True if the service has answered and reports no error. Its result code may be missing.
static bool isFine(const WebReply& reply) {
    const int32_t code = codeOf(reply);
    return code == UserHttp::Done || code == UserHttp::Unclear;
}
static bool isTaken(const WebReply& reply) {
    return isFine(reply) && jsonNumber(jsonField(content(reply), "status")) == 1;
}

void UserHttp::getVornId(const std::string& sessionId, const std::string& serverId, Callback<const std::string&> then) {
    static std::map<std::pair<std::string, std::string>, std::string> known;
    const std::pair key(serverId, sessionId);
    if (const auto found = known.find(key); found != known.end()) {
        then(found->second);
        return;
    }
    const std::string body = compose("agent=vorn&game=kep&server_id=%s&sid=%s&sign=%s", serverId, sessionId,
                                     paySign("vornkep" + serverId + sessionId));
    pay("/mobilepay/logincheck", body, [=](const WebReply& reply) {
        const std::string account = isTaken(reply) ? jsonText(jsonField(content(reply), "data")) : "";
        if (!account.empty()) known[key] = account;
        then(account);
    });
}

void UserHttp::payMoneyList(const std::string& payType, const std::string& cardType, Then then) {
    static std::map<std::pair<std::string, std::string>, std::string> known;
    const std::pair key(payType, cardType);
    if (const auto found = known.find(key); found != known.end()) {
        then(Done, found->second);
        return;
    }
    const std::string body =
        compose("game=kep&paytype=%s&cardtype=%s&sign=%s", payType, cardType, paySign("kep" + payType + cardType));
    pay("/mobilepay/amountlist", body, [=](const WebReply& reply) {
        const size_t from = reply.body.find('['), to = reply.body.find(']', from);
        const bool isWhole = isFine(reply) && from < to && to != std::string::npos;
        if (isWhole && reply.body.find_first_of("0123456789", from) < to) known[key] = reply.body;
        then(isWhole ? Done : Failed, reply.body);
    });
}

void UserHttp::payMobile(const std::string& serverId, const std::string& userName, const std::string& loginName,
                         const std::string& amount, int32_t cardType, const std::string& cardNumber,
                         const std::string& cardPassword, Callback<int32_t> then) {
    const std::string& channel = G::current_chanel_flag;
    // If the amount begins with 0, the card data contain 50 instead. The field `amount` keeps the original text.
    const std::string card = (amount.starts_with('0') ? "50" : amount) + "@" + cardNumber + "@" + cardPassword;
    const std::string sign = paySign(channel + "kep" + serverId + userName + loginName + amount + "szfmobile" +
                                     std::to_string(cardType) + card);
    const std::string body = compose(
        "agent=%s&game=kep&server_id=%s&username=%s&login_name=%s&amount=%s&paytype=szfmobile&cardtype=%s&cardinfo=%s"
        "&sign=%s",
        channel, serverId, userName, loginName, amount, cardType, card, sign);
    pay("/mobilepay/order", body, [then](const WebReply& reply) {
        const bool isLost = isFine(reply) ? jsonField(content(reply), "status").isNull() : !reply.isAnswered();
        then(isTaken(reply) ? Done : isLost ? Unclear : Failed);
    });
}

void UserHttp::sendBug(int32_t group, const std::string& serverId, const std::string& roleName,
                       const std::string& title, const std::string& content, Callback<bool> then) {
    const std::string body =
        compose("group=%s&serverid=%s&rolename=%s&title=%s&content=%s", group, serverId, roleName, title, content);
    post(
        Settings::get("feedback_address"), body, [then](const WebReply& reply) { then(isFine(reply)); }, false);
}
