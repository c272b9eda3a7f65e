/*
 * Keeps the assistant's settings as JSON text and turns other JSON from the server into lists and
 * maps. Each access to a setting parses the whole text, and each change writes it back whole, so
 * the text is the only stored state. A feature looks like {"6":{"cfg":{"s1":[1,2]},"open":1}},
 * where "6" is its id and "s1" its setting 1. The same flag must be used for reading and writing,
 * or one copy would overwrite the other.
 */
#include "state/serverSettings.h"

#include <cstdlib>

#include "app/DebugLog.h"
#include "engine/Json.h"
#include "state/assistant.h"
#include "state/event_details.h"
#include "state/GlobelValue.h"
#include "state/login_rewards.h"

static std::string& settings(bool inWorkingCopy) {
    return inWorkingCopy ? G::assistantSetting_sendData_Temp : G::assistantSetting_sendData;
}
// Turns null, lists and plain values into an empty object, because looking up members by name in a
// list or number is an error in JsonCpp.
static Json::Value objectOf(const Json::Value& value) {
    return value.isObject() ? value : Json::Value(Json::objectValue);
}

static Json::Value readFeature(int featureId, bool inWorkingCopy) {
    const Json::Value all = objectOf(readJson(settings(inWorkingCopy)));
    for (const std::string& name : all.getMemberNames())
        if (std::atoi(name.c_str()) == featureId) return objectOf(all[name]);
    return Json::objectValue;
}
// Replaces the whole feature and keeps the others. Callers therefore pass a complete feature from
// `readFeature`, not just the changed member.
static void writeFeature(int featureId, const Json::Value& feature, bool inWorkingCopy) {
    std::string& text = settings(inWorkingCopy);
    Json::Value all = objectOf(readJson(text));
    all[std::to_string(featureId)] = feature;
    text = writeJson(all) + "\n";  // the text of the settings ends with a line break
    debugLog("assistantSetting=%s", text.c_str());
}

void CCDataTools::setAssistantSettingConfigById(int featureId, int setting, const Json::Value& value,
                                                bool inWorkingCopy) {
    Json::Value feature = readFeature(featureId, inWorkingCopy);
    // Keeps the feature's other settings, and creates "cfg" when the first one is stored.
    feature["cfg"] = objectOf(feature["cfg"]);
    feature["cfg"]["s" + std::to_string(setting)] = value;
    writeFeature(featureId, feature, inWorkingCopy);
}
Json::Value CCDataTools::getAssistantSettingConfigById(int featureId, int setting, bool inWorkingCopy) {
    // A missing name gives null. The lookup changes only temporary copies, never the stored text.
    Json::Value value = objectOf(readFeature(featureId, inWorkingCopy)["cfg"])["s" + std::to_string(setting)];
    if (value.isString()) return jsonNumber(value);
    // In this one list, numbers stored as texts are converted too: ["3","5"] becomes [3,5]. Other
    // lists are returned unchanged.
    const bool isListOfNumbers = featureId == 6 && setting == 1 && value.isArray();
    if (isListOfNumbers)
        for (Json::Value& one : value)
            if (one.isString()) one = jsonNumber(one);
    return value;
}
void CCDataTools::setAssistantSettingIsOpen(int featureId, int isOpen, bool inWorkingCopy) {
    Json::Value feature = readFeature(featureId, inWorkingCopy);
    feature["open"] = isOpen;
    writeFeature(featureId, feature, inWorkingCopy);
}
int CCDataTools::getAssistantSettingIsOpen(int featureId, bool inWorkingCopy) {
    return jsonNumber(readFeature(featureId, inWorkingCopy)["open"]);
}

// Reads a list of lists of numbers. Skips elements that aren't lists.
static std::vector<std::vector<int32_t>> rowsOf(const Json::Value& list) {
    std::vector<std::vector<int32_t>> rows;
    if (!list.isArray()) return rows;
    for (const Json::Value& row : list) {
        if (!row.isArray()) continue;
        // An empty inner list still gives a row: [[1,2],7,[]] becomes two rows, the second one
        // empty.
        rows.emplace_back();
        for (const Json::Value& number : row) rows.back().push_back(jsonNumber(number));
    }
    return rows;
}
void CCDataTools::setIntegateExchangeList(const std::string& json) {
    G::s_integateExchangeList = rowsOf(readJson(json));
}

void CCDataTools::setSignInActivityReawrdInfo(const std::string& json) {
    // The old rewards go first, but the three numbers below keep their former values if the JSON
    // doesn't mention them.
    G::g_signInActivityRewardInfo.clear();
    const Json::Value info = objectOf(readJson(json));
    for (const std::string& name : info.getMemberNames()) {
        const Json::Value& value = info[name];
        if (name == "vipLv") {
            G::g_activitySignInNeedLvl = jsonNumber(value);
        } else if (name == "vipGold") {
            G::g_activitySignInNeedGold = jsonNumber(value);
        } else if (name == "sginDay") {
            G::g_activitySignInSginDay = jsonNumber(value);
        } else {
            auto& rewards = G::g_signInActivityRewardInfo[name] = rowsOf(value);
            // Gives each reward exactly three numbers: [3,100] becomes 3, 100, 0, and a fourth
            // number is dropped.
            for (auto& reward : rewards) reward.resize(3);
        }
    }
}

std::map<std::string, std::vector<std::string>> CCDataTools::parseJson(const std::string& json) {
    std::map<std::string, std::vector<std::string>> members;
    const Json::Value object = objectOf(readJson(json));
    const auto textOf = [](const Json::Value& value) {
        const std::string text = writeJson(value);
        // Cuts off the outer brackets, which requires that `writeJson` adds nothing around the
        // text.
        return value.isArray() ? text.substr(1, text.size() - 2) : text;
    };
    for (const std::string& name : object.getMemberNames()) {
        const Json::Value& value = object[name];
        // Creates the entry at once, so an empty list appears as a name without texts.
        auto& texts = members[name];
        // The first element alone decides: [[5,100],7] gives "5,100" and "7", but [7,8] gives the
        // single text "7,8".
        if (value.isArray() && !value.empty() && value[0].isArray())
            for (const Json::Value& row : value) texts.push_back(textOf(row));
        else if (!value.isArray() || !value.empty())
            texts.push_back(textOf(value));
    }
    return members;
}
