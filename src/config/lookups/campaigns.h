// Campaigns, towers, and ancient cities.
#pragma once
#include <string>
#include <vector>

#include "config/CCXMLData.h"

// The attribute `type` of a campaign.
namespace CampaignType {
enum { OnLand, AtSea = 2, Hard = 4 };
}

namespace CCDataTools {
std::vector<CCXMLData> getNextCampagins(int campaignId);  // the normal campaigns after this one
// Returns the hard campaigns that follow a hard one. For a normal campaign, returns none.
std::vector<CCXMLData> getNextHardCampagins(int campaignId);
CCXMLData getPreCampagins(int campaignId);  // the campaign before this one, normal or hard like this one
CCXMLData getHardCampagin(int campaignId);  // the hard version of a normal campaign

std::string getCampaginTitle(int campaignId);
int getCampainMapId(int campaignId);
// The background of the battle against this troop.
std::string getTroopBackImage(int campaignId, const std::string& troopName);

// The elite campaigns, and the cards that the player can win in them.
std::vector<CCXMLData> getSuperCampaigns();
CCXMLData getEliteCfg(int layerId);
int getEliteMapId(int layerId);
int getCardPriceById(int cardId);
std::vector<CCXMLData> getCardInfos();  // the rewards of the first card in the table
// Rewards like wine raise a general's reward level. Returns the soldiers that this level gives him, and the experience
// that he needs for the next level.
CCXMLData getArmiesLevelXml(int rewardLevel);

// Some campaigns raise the limit for the main building's level. Returns the first limit above `level`, and the campaign
// that the player must pass to reach it.
CCXMLData getLevelLimitInfo(int level);

CCXMLData getAncientCityInfoByCityId(int cityId);
CCXMLData getAncientCityArmyInfoById(int id, const CCXMLData& node);  // searches `node` and everything inside it
// The rewards for a stage of the ancient battle. The first stage is 0.
CCXMLData getRewardByLvlAndNum(int level, int stage);
std::vector<CCXMLData> getAncientBattleSpecialRewardInfo();

// The trials tower. Its floors are 1 to 250.
std::string getTowerBackIcon(int layerId);
std::string getTowerBackground(int floor);
std::vector<CCXMLData> getTowerGuardInfos(int floor);
inline std::vector<CCXMLData> getAutoEnterTowerGeste(int floor) { return getTowerGuardInfos(floor); }
CCXMLData getTowerTroopInfo(int floor);

CCXMLData getKingTowerBossXML(int bossId);
int getKnightTowerBossNum(int level);  // how many bosses this level has unlocked
CCXMLData getKnightTowerBossProperty(int bossId);
std::vector<CCXMLData> getKnightTowerBossGoods(int bossId);
}  // namespace CCDataTools
