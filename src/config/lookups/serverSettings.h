// Settings that the server keeps or sends as JSON texts.
#pragma once
#include <json/forwards.h>

#include <map>
#include <string>
#include <vector>

namespace CCDataTools {
// What the assistant does for the player: one text for all its features. The working copy is that of an open screen.
void setAssistantSettingConfigById(int featureId, int setting, const Json::Value& value, bool inWorkingCopy);
Json::Value getAssistantSettingConfigById(int featureId, int setting,
                                          bool inWorkingCopy);  // null where it was never set
void setAssistantSettingIsOpen(int featureId, int isOpen, bool inWorkingCopy);
int getAssistantSettingIsOpen(int featureId, bool inWorkingCopy);

void setIntegateExchangeList(const std::string& json);
void setSignInActivityReawrdInfo(const std::string& json);
// The members of an object as texts: "[[5,100],[6,20]]" gives "5,100" and "6,20".
std::map<std::string, std::vector<std::string>> parseJson(const std::string& json);
}  // namespace CCDataTools
