#include "web/editions.h"

#include "app/Settings.h"
#include "state/GlobelValue.h"
#include "web/replies.h"

static WebRequest request(const char* method, const std::string& path, std::string body = "") {
    return {method, webAddress() + path, {typeLine}, std::move(body)};
}

WebRequest httpGetJp(const std::string& query) {
    return {"GET", Settings::get("japanese_reward_address") + query, {typeLine}, ""};
}

WebRequest httpGetFB(const std::string& path, const std::string& user, const std::string& password,
                     const std::string& signParam) {
    WebRequest get = request("GET", path);
    identify(get, path, signParam, user, password);
    return get;
}
WebRequest httpGetFBNeedEmail(const std::string& path, const std::string& signParam) {
    WebRequest get = request("GET", path);
    addExtra(get);
    sign(get, path, signParam);
    return get;
}

WebRequest httpGet_forTaiWanYHListServer(const std::string& path, const std::string& user,
                                         const std::string& password) {
    WebRequest get = request("GET", path);
    addBasic(get, user, password);
    addDevice(get);
    addExtra(get, "gameCode:oskokep_osko");
    sign(get, path, "null");
    get.headers.insert(get.headers.end() - 1, "mobileFrom:android");
    return get;
}
WebRequest httpPost_forTaiWanYHChangePwd(const std::string& path, std::string body, const std::string& signParam) {
    WebRequest post = request("POST", path, std::move(body));
    addDevice(post);
    addExtra(post);
    sign(post, path, signParam.empty() ? "null" : signParam);
    return post;
}
WebRequest httpPostTaiwanTemp(const std::string& path, const std::string& user, const std::string& password) {
    WebRequest post = request("POST", path);
    for (const std::string& line :
         {"machineid:" + G::currend_android_deviceId, std::string("gameCode:kep"), std::string("regFrom:android")})
        post.headers.push_back(line);
    sign(post, path, "null");
    addBasic(post, user, password);
    return post;
}
WebRequest httpGetTaiwanTemp(const std::string& path, const std::string& method, const std::string& gameCode,
                             const std::string& machineId, const std::string& regFrom, const std::string& username,
                             const std::string& password) {
    std::string query;
    if (method == "guessLogin")
        query = compose("?method=%s&machineid=%s&gamecode=%s&regfrom=%s", method, machineId, gameCode, regFrom);
    if (method == "guessBind")
        query = compose("?method=%s&username=%s&password=%s&machineid=%s&gamecode=%s", method, username, password,
                        machineId, gameCode);
    return {"GET", query.empty() ? "" : webAddress() + path + query, {}, ""};
}

bool CCGameHttp::taiwanFb_http(const std::string& loginId) {
    if (isBusy()) return false;
    s_http_gameCode += s_http_gameCode.empty() ? "regFrom=fb" : "android,regFrom:fb";
    const std::string path = Settings::get("social_login_path") + compose("?loginId=%s", loginId);
    return ask(httpGetFB(path, "", "", "loginId=" + loginId), [](const WebReply& reply) {
        const std::string name = isDone(reply) ? jsonText(jsonField(content(reply), "loginname")) : "";
        if (name.empty()) return;
        GameUserData::s_loginname = name;
        GameUserData::s_taiwanfaced = true;
    });
}
