// Names with their icons, as lists of goods and rewards show them: two texts, or none where the thing is unknown. And
// the longer texts that tables hold by their keys.
#pragma once
#include <string>
#include <vector>

#include "config/CCXMLData.h"

namespace CCDataTools {
std::vector<std::string> getRewardNameAndImg(int rewardType);
std::vector<std::string> getFamousNameAndImg(int famousId);
std::vector<std::string> getMaterialNameAndImg(int materialId);
std::vector<std::string> getMaterialNameAndImg(int materialId, int type);
std::vector<std::string> getItemsNameAndImg(int itemId);
std::vector<std::string> getSealNameAndImg(int type, int etchId);
std::vector<std::string> getEtchedsPath(int type, int etchId);  // the same without the icon's folder

CCXMLData getGameSimpleText(const std::string& key);
CCXMLData getGameHyperText(const std::string& key);
CCXMLData getTaskTextInfo(const std::string& key);
CCXMLData getGameBattleSoldier(const std::string& fileName);
CCXMLData getGameBattleSkill(const std::string& skillName);
}  // namespace CCDataTools
