/*
 * Turns replies into plain values: an unusable reply becomes a null JSON value, and the list
 * readers turn unusable JSON into empty results instead of an error.
 */
#include "web/replies.h"

#include "app/DebugLog.h"
#include "net/ReportHost.h"

bool isDone(const WebReply& reply) { return reply.isAnswered() && reply.header("ErrorCode") == "1000"; }
bool isWrongLogin(const WebReply& reply) { return reply.header("ErrorMessage") == "Basic Auth Failed"; }
Json::Value content(const WebReply& reply) { return reply.isAnswered() ? readJson(reply.body) : Json::Value(); }
Json::Value accountOf(const WebReply& reply) {
    const Json::Value answer = content(reply);
    const Json::Value& accounts = jsonField(answer, "account_info");
    return accounts.isArray() && !accounts.empty() ? accounts[0] : Json::Value();
}

std::vector<std::string> fields(const Json::Value& row, Keep keep) {
    std::vector<std::string> all;
    // An empty text is kept, but a value that is left out moves the later ones forward: ["a",
    // null, 7] gives "a" and "7", or with `Keep::Texts` just "a".
    for (const Json::Value& value : row)
        if (value.isString() || (keep == Keep::TextsAndNumbers && !jsonText(value).empty()))
            all.push_back(value.asString());
    return all;
}

std::map<std::string, std::string> texts(const Json::Value& object, const std::vector<const char*>& names) {
    std::map<std::string, std::string> all;
    for (const char* name : names) all[name] = jsonText(jsonField(object, name));
    return all;
}

std::vector<GameServerInfo> servers(const Json::Value& rows, Keep keep) {
    std::vector<GameServerInfo> all;
    if (!rows.isArray()) {
        debugLog("PARSER GAMESERVER FAILED");
        return all;
    }
    // A skipped entry leaves no gap, so a server's place in the result can be lower than `i`.
    for (Json::ArrayIndex i = 0; i < rows.size(); ++i)
        if (rows[i].isArray())
            ReportHost::name(all.emplace_back(fields(rows[i], keep))[GameServerInfo::Address]);
        else
            debugLog("PARSER GAMESERVER %u FAILED", i);
    return all;
}
