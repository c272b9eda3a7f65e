// The order of campaigns, what they open, and the battles of towers and ancient cities.
#pragma once
#include <string>
#include <vector>

#include "config/CCXMLData.h"

namespace CCDataTools {
std::vector<CCXMLData> getNextCampagins(int campaignId);  // the normal ones that follow
// After a hard campaign: the hard ones of the campaigns that follow the one it belongs to.
std::vector<CCXMLData> getNextHardCampagins(int campaignId);
CCXMLData getPreCampagins(int campaignId);  // of the same kind
CCXMLData getHardCampagin(int campaignId);  // the twin of a normal one

std::string getCampaginTitle(int campaignId);
int getCampainMapId(int campaignId);
std::string getTroopBackImage(int campaignId, const std::string& troopName);  // what the battle against it is seen on

// The elite campaigns and the cards that are drawn there.
std::vector<CCXMLData> getSuperCampaigns();
CCXMLData getEliteCfg(int layerId);
int getEliteMapId(int layerId);
int getCardPriceById(int cardId);
std::vector<CCXMLData> getCardInfos();         // what they may hold
CCXMLData getArmiesLevelXml(int rewardLevel);  // of the armies that several players fight

// How far the main building can grow with the campaigns that are passed; 0 where nothing limits it.
int getCurMaxLvl();
CCXMLData getLevelLimitInfo(int level);  // the next limit above a level

CCXMLData getAncientCityInfoByCityId(int cityId);
CCXMLData getAncientCityArmyInfoById(int id, const CCXMLData& node);  // the element itself or one at any depth below
CCXMLData getRewardByLvlAndNum(int level, int stage);                 // of the ancient battle, stages from 0
std::vector<CCXMLData> getAncientBattleSpecialRewardInfo();

// The trials tower, floors from 1 to 250.
std::string getTowerBackIcon(int layerId);
std::string getTowerBackground(int floor);
std::vector<CCXMLData> getTowerGuardInfos(int floor);
inline std::vector<CCXMLData> getAutoEnterTowerGeste(int floor) { return getTowerGuardInfos(floor); }
CCXMLData getTowerTroopInfo(int floor);

CCXMLData getKingTowerBossXML(int bossId);
int getKnightTowerBossNum(int level);  // how many are open at a level
CCXMLData getKnightTowerBossProperty(int bossId);
std::vector<CCXMLData> getKnightTowerBossGoods(int bossId);
}  // namespace CCDataTools
