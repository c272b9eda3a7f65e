#include "state/GameConfig.h"

#include "app/DebugLog.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "net/CCCmdManager.h"
#include "net/Handlers.h"
#include "net/messages/config.h"
#include "state/GlobelValue.h"
#include "state/harem.h"
#include "state/patrol.h"
#include "state/tavern.h"

// In the JSON text, single numbers are in quotes, but numbers in lists aren't.
static Json::Value listOf(const std::vector<int32_t>& numbers) {
    Json::Value list(Json::arrayValue);
    for (const int32_t number : numbers) list.append(number);
    return list;
}
static std::vector<int32_t> numbersOf(const Json::Value& list) {
    std::vector<int32_t> numbers;
    if (list.isArray())
        for (const Json::Value& one : list) numbers.push_back(jsonNumber(one));
    return numbers;
}

Json::Value Protocol::AutoTavernConfig::classToJsonValue() const {
    Json::Value value;
    value["isDrink"] = std::to_string(isDrink);
    value["isGeneral"] = std::to_string(isGeneral);
    value["isNpc"] = std::to_string(isNpc);
    value["count"] = std::to_string(count);
    value["gList"] = listOf(gList);
    value["nNpc"] = listOf(nNpc);
    return value;
}
Json::Value ConfidantNode::getConfigJsonValue() const {
    Json::Value value;
    if (!hasConfig) return value;
    value["isConfidant"] = std::to_string(isConfidant);
    value["isNpc"] = std::to_string(isNpc);
    value["count"] = std::to_string(count);
    if (!cList.empty()) value["cList"] = listOf(cList);
    if (!nList.empty()) value["nList"] = listOf(nList);
    return value;
}

std::string G::getGameConfigStr() {
    Json::Value settings;
    settings["tavern"] = s_autoTavernConfigInfo.classToJsonValue();
    if (s_confidantConfig.hasConfig) settings["confidant"] = s_confidantConfig.getConfigJsonValue();
    if (!s_autoPatrolConfig.empty())
        for (const char* key : {"area", "location", "person", "count"})
            settings["patrol"][key] = std::to_string(s_autoPatrolConfig[key]);
    const std::string text = writeJson(settings) + "\n";
    debugLog("getGameConfigStr:%s", text.c_str());
    return text;
}
void G::sendGameConfig() {
    const std::string text = getGameConfigStr();
    Protocol::Packet_C2S_GameConfig message;
    // Send nothing if the text doesn't fit into the message. Otherwise it would arrive incomplete, and the player would
    // lose all these settings at the next login.
    if (text.size() >= message.settings.area.size())
        return logLine("The settings of the automatic actions are too long to be kept: %zu bytes", text.size());
    message.settings = text;
    Protocol::send(message);
}

static void tavernConfig(const Protocol::Packet_S2C_GameConfig& config) {
    debugLog("infoThings:%s", config.settings.c_str());
    const Json::Value settings = readJson(config.settings);
    const auto part = [&](const char* name) {
        const Json::Value object(Json::objectValue);
        return settings.isObject() && settings[name].isObject() ? settings[name] : object;
    };
    const Json::Value tavern = part("tavern"), confidant = part("confidant"), patrol = part("patrol");
    G::s_autoTavernConfigInfo = {jsonNumber(tavern["isDrink"]), jsonNumber(tavern["isGeneral"]),
                                 jsonNumber(tavern["isNpc"]),   jsonNumber(tavern["count"]),
                                 numbersOf(tavern["gList"]),    numbersOf(tavern["nNpc"])};
    G::s_confidantConfig = {settings.isObject() && settings.isMember("confidant"),
                            jsonNumber(confidant["isConfidant"]),
                            jsonNumber(confidant["isNpc"]),
                            jsonNumber(confidant["count"]),
                            numbersOf(confidant["cList"]),
                            numbersOf(confidant["nList"])};
    G::s_autoPatrolConfig.clear();
    for (const std::string& key : patrol.getMemberNames()) G::s_autoPatrolConfig[key] = jsonNumber(patrol[key]);
}

static const Handlers gameConfig{keep<&G::s_autoTavernConfig, tavernConfig>(S_2_C_GAME_CONFIG)};
