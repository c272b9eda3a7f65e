// Newer versions of the game, and the bulletins.
#include <algorithm>
#include <sstream>

#include "app/DebugLog.h"
#include "app/Settings.h"
#include "state/GlobelValue.h"
#include "state/UpdateInfo.h"
#include "state/web.h"
#include "web/replies.h"
#include "web/requests.h"
#include "web/UserHttp.h"

static std::vector<int> parts(const std::string& version) {
    std::vector<int> numbers;
    std::istringstream rest(version);
    for (std::string part; std::getline(rest, part, '.');)
        if (!part.empty()) numbers.push_back(std::atoi(part.c_str()));
    return numbers;
}
bool CCGameHttp::isNewer(const std::string& version, const std::string& than) { return parts(version) > parts(than); }

static std::vector<std::string> lines(const std::string& text) {
    std::vector<std::string> all;
    if (text.empty()) return all;
    size_t from = 0;
    for (size_t end; (end = text.find("\r\n", from)) != text.npos; from = end + 2)
        all.push_back(text.substr(from, end - from));
    all.push_back(text.substr(from));
    return all;
}

static void readUpdate(const Json::Value& answer) {
    if (!answer.isObject()) {
        debugLog("GET UPDATE INFO FAILED");
        return;
    }
    const auto text = [&](const char* name) { return jsonText(jsonField(answer, name)); };
    G::gameUpdateInfo = {text("platform"),
                         text("is_force") == "1",
                         text("file_path"),
                         text("file_md5"),
                         lines(text("update_c")),
                         lines(text("correct_c")),
                         std::atoi(text("addtime").c_str()),
                         text("version")};
}

bool CCGameHttp::getGameUpdateInfo(UpdateCallback selector) {
    const std::string& channel = G::current_chanel_flag;
    const std::string agent = channel == "omsket" ? "kepquesk" : channel == "zarvotg" ? "kepzarvo" : channel;
    std::string asker = compose("&agent=%s", agent);
    if (agent == "quolta") asker += compose("&aid=%s", G::s_quolta_aid);
    if (channel == "keptobrun") asker += compose("&flag=%s", G::tobrun_channel);
    const auto get = [asker](const std::string& path) {
        return httpGet(path + asker, {.address = Settings::get("update_address")});
    };
    const auto answer = [selector](const WebReply& reply) {
        selector(reply.status, G::isNeedUpdate, UpdateInfo(G::gameUpdateInfo));
    };
    // Queue the request if another one is under way, because the entry scene asks only once.
    return askInTurn(get(compose("/Updol?curVersion=%s", G::gameVersionName)), [=, this](const WebReply& reply) {
        G::isNeedUpdate = false;
        if (reply.isAnswered() && !reply.body.empty()) {
            G::getUpdateInfo = true;
            const std::string version = jsonText(jsonField(content(reply), "version"));
            if (version.empty()) debugLog("GET VERSION FAILED");
            G::isNeedUpdate = isNewer(version, G::gameVersionName);
            if (G::isNeedUpdate) {
                ask(get(compose("/Updol/download?curVersion=%s", version)), [answer](const WebReply& details) {
                    readUpdate(content(details));
                    answer(details);
                });
                return;
            }
        }
        answer(reply);
    });
}

void UserHttp::loadUpdateInfo(Callback<> then) {
    const auto get = [](const char* path, const std::string& version, Then read) {
        UserHttp().httpGet(compose(path, version, G::current_chanel_flag), std::move(read));
    };
    get("/Updol?curVersion=%s&agent=%s", G::gameVersionName, [=](int32_t, const std::string& body) {
        const std::string version = jsonText(jsonField(readJson(body), "version"));
        G::isNeedUpdate = CCGameHttp::isNewer(version, G::gameVersionName);
        G::getUpdateInfo = true;
        if (!G::isNeedUpdate) return then();
        get("/Updol/download?getVersion=%s&agent=%s", version, [then](int32_t, const std::string& details) {
            readUpdate(readJson(details));
            then();
        });
    });
}

static std::string withoutBlanks(std::string text) {
    std::erase_if(text, [](char letter) { return letter == ' ' || letter == '\n' || letter == '\r'; });
    return text;
}
static void readBulletin(const Json::Value& bulletin, std::string text) {
    const int32_t kind = jsonNumber(jsonField(bulletin, "classid"));
    if (kind == 1) G::s_isGetGameActivityOver = 0, G::s_getGameActivityContent = text;
    if (kind == 2) G::s_isGetGameNoticeOver = 0, G::s_getGameNoticeContent = text;
}

bool CCGameHttp::getGameActivityNoticeContent(int32_t type) {
    s_getGameNoticeReponse = false;
    const std::string path =
        compose("/mobileapi/getBulletinInfo/type=%s&gamekey=kep&num=1&encode=utf-8&striptag=1", type);
    return askInTurn(httpGet(path), [](const WebReply& reply) {
        const Json::Value answer = content(reply);
        const Json::Value& data = jsonField(answer, "data");
        const int32_t code = jsonNumber(jsonField(answer, "code"));
        if (code > 0) G::s_isGetGameActivityOver = G::s_isGetGameNoticeOver = code;
        const auto text = [](const Json::Value& bulletin) { return jsonText(jsonField(bulletin, "content")); };
        if (code <= 0 && data.isArray())
            for (const Json::Value& bulletin : data) readBulletin(bulletin, text(bulletin));
        else if (code <= 0)
            readBulletin(data, withoutBlanks(text(data)));
        s_getGameNoticeReponse = true;
    });
}
