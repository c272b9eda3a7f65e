// Settings that the server stores or sends as JSON.
#pragma once
#include <json/forwards.h>

#include <map>
#include <string>
#include <vector>

namespace CCDataTools {
// These functions read and write the assistant's settings, which are stored as one JSON text. The assistant's dialog
// changes a working copy until the player saves it.
void setAssistantSettingConfigById(int featureId, int setting, const Json::Value& value, bool inWorkingCopy);
Json::Value getAssistantSettingConfigById(int featureId, int setting,
                                          bool inWorkingCopy);  // returns null if it was never set
void setAssistantSettingIsOpen(int featureId, int isOpen, bool inWorkingCopy);
int getAssistantSettingIsOpen(int featureId, bool inWorkingCopy);

void setIntegateExchangeList(const std::string& json);
void setSignInActivityReawrdInfo(const std::string& json);
// Returns the members of a JSON object as texts. A member like [[5,100],[6,20]] becomes "5,100" and "6,20".
std::map<std::string, std::vector<std::string>> parseJson(const std::string& json);
}  // namespace CCDataTools
