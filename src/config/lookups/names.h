// The functions that return a vector find the name and the icon of a thing. The vector is empty if the tables don't
// contain the thing. The other functions find texts and battle animations by their keys.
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
// Like `getSealNameAndImg`, but without the icon's folder.
std::vector<std::string> getEtchedsPath(int type, int etchId);

CCXMLData getGameSimpleText(const std::string& key);
CCXMLData getGameHyperText(const std::string& key);
CCXMLData getTaskTextInfo(const std::string& key);
CCXMLData getGameBattleSoldier(const std::string& fileName);
CCXMLData getGameBattleSkill(const std::string& skillName);
}  // namespace CCDataTools
