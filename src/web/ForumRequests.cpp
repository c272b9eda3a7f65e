// Battles that players share in the forum.
#include "app/Settings.h"
#include "net/Message.h"
#include "web/replies.h"
#include "web/requests.h"

using User = GameUserData;

static WebRequest forum(const std::string& query) {
    return httpGet(Settings::get("forum_address") + "/plugin.php?id=enjoy:send&" + query, {.address = ""});
}
static std::string forumSign(const char* action) { return md5(Settings::get("forum_plugin_key") + action); }

// The member "data" is a text that contains JSON. In this JSON, "playformation" is such a text, too.
static void readReport(const Json::Value& answer) {
    std::map<std::string, std::string> report = texts(answer, {"id", "tid", "fid"});
    std::vector<std::map<std::string, int32_t>> generals;
    const Json::Value data = readJson(jsonText(jsonField(answer, "data")));
    if (data.isObject()) {
        report.merge(texts(data, {"name", "serverid", "formation", "level", "sword", "warid"}));
        report["score"] = jsonText(jsonField(data, "swordscore"));
        const Json::Value formation = readJson(jsonText(jsonField(data, "playformation")));
        if (formation.isObject()) {
            report.merge(texts(formation, {"serverName", "username", "headImgId", "headImgType", "reporturl"}));
            const Json::Value& rows = jsonField(formation, "generalInfo");
            if (rows.isArray())
                for (const Json::Value& row : rows) {
                    auto& general = generals.emplace_back();
                    for (const char* name : {"generalId", "pos", "skill", "maxSoldierNum"})
                        general[name] = jsonNumber(jsonField(row, name));
                }
        }
    }
    // The forum gets most of these texts from players, so limit their length.
    for (auto& [name, text] : report) {
        text.resize(std::min<size_t>(text.size(), 80));
        text = oneLine(text);
    }
    User::s_report_gen[std::atoi(report["id"].c_str())] = std::move(generals);
    User::s_report_data.push_back(std::move(report));
}

bool CCGameHttp::getReportData(const std::string& npcId, const std::string& country) {
    const std::string query =
        compose("action=getform&npcid=%s&country=%s&sign=%s", npcId, country, forumSign("getform"));
    if (!ask(forum(query), [](const WebReply& reply) {
            if (!reply.isAnswered()) return;
            User::s_report_data.clear();
            User::s_report_gen.clear();
            if (const Json::Value answer = content(reply); answer.isArray())
                for (const Json::Value& report : answer) readReport(report);
            getReportDataEnd = true;
        }))
        return false;
    getReportDataEnd = false;
    return true;
}

bool CCGameHttp::getbattleShare(const std::map<std::string, std::string>& fields) {
    std::map<std::string, std::string> all = fields;
    all["sign"] = forumSign("post");
    std::string query = "action=post";
    for (const char* name :
         {"subject", "name", "serverid", "formation", "level", "country", "sword", "attack", "swordscore", "attackhh",
          "warid", "warurl", "npcid", "countryid", "message", "sign", "playformation"})
        query += std::string("&") + name + "=" + valueText(all[name]);
    WebRequest request = forum(query);
    request.needsData = false;
    if (!ask(request, [](const WebReply& reply) {
            if (reply.isAnswered()) getbattleShareEnd = true;
        }))
        return false;
    getbattleShareEnd = false;
    return true;
}

bool CCGameHttp::lookupReport(const std::string& reportId) {
    return ask(forum(compose("action=lookup&id=%s&sign=%s", reportId, forumSign("lookup"))), ignore);
}
bool CCGameHttp::replyReport(const std::string& tid, const std::string& fid) {
    return ask(forum(compose("action=reply&tid=%s&fid=%s&sign=%s", tid, fid, forumSign("reply"))), ignore);
}
