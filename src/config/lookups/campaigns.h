// The order of campaigns, what they open, and the battles of towers and ancient cities.
#pragma once
#include <vector>

#include "config/CCXMLData.h"

namespace CCDataTools {
std::vector<CCXMLData> getNextCampagins(int campaignId);  // the normal ones that follow
// After a hard campaign: the hard ones of the campaigns that follow the one it belongs to.
std::vector<CCXMLData> getNextHardCampagins(int campaignId);
CCXMLData getPreCampagins(int campaignId);  // of the same kind

// How far the main building can grow with the campaigns that are passed; 0 where nothing limits it.
int getCurMaxLvl();
CCXMLData getLevelLimitInfo(int level);  // the next limit above a level

CCXMLData getAncientCityInfoByCityId(int cityId);
CCXMLData getAncientCityArmyInfoById(int id, const CCXMLData& node);  // the element itself or one at any depth below
CCXMLData getRewardByLvlAndNum(int level, int stage);                 // of the ancient battle, stages from 0
std::vector<CCXMLData> getAncientBattleSpecialRewardInfo();

CCXMLData getKingTowerBossXML(int bossId);
int getKnightTowerBossNum(int level);  // how many are open at a level
CCXMLData getKnightTowerBossProperty(int bossId);
std::vector<CCXMLData> getKnightTowerBossGoods(int bossId);
}  // namespace CCDataTools
