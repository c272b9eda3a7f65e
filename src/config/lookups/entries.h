// Finds rows of tables by their ids. If two rows have the same id, most of these functions return the later one.
#pragma once
#include <vector>

#include "config/CCXMLData.h"

namespace CCDataTools {
CCXMLData getItemInfo(int id);
CCXMLData getGeneralInfo(int id);
CCXMLData getSkillInfo(int id);
CCXMLData getSoldierInfo(int id);
CCXMLData getMaterialInfo(int id);
CCXMLData getItemCastXml(int id);  // `id` is the item that is cast into another one
CCXMLData getCityBattleItem(int id);
CCXMLData getCampaginCfg(int id);
CCXMLData getGameTech(int id);
CCXMLData getGameFormation(int id);
CCXMLData getMedalInfo(int id);  // finds normal and senior medals
CCXMLData getMedalInfoById(int medalId);
CCXMLData getSeniorMedalById(int id);
CCXMLData getTaskInfo(int id);
CCXMLData getGameGuide(int id);
CCXMLData getGameNPCDialog(int id);
CCXMLData getCollectionEventInfo(int id);
CCXMLData getWorldMapCityItem(int id);
CCXMLData getWorldMapCityResItem(int id);
CCXMLData getHuntingPath(int id);
CCXMLData getHuntingAnimal(int id);
CCXMLData getPatrolAreaInfo(int id);
CCXMLData getPatrolLocationInfo(int id);
CCXMLData getPatrolPersonInfo(int id);
CCXMLData getVitalityItem(int id);
CCXMLData getVitalityScoreReward(int id);
CCXMLData getVitalityDayReward(int id);
CCXMLData getFirstPayReward(int id);
CCXMLData getLoginReward(int id);
CCXMLData getOnlineReward(int id);
CCXMLData getOfflineReward(int id);
CCXMLData getOnceReward(int id);
CCXMLData getJunYinEXPById(int level);
int getExPowerByConfig(int id);

// Whole tables.
CCXMLData getMainCityBack();
CCXMLData getWorldBack();
CCXMLData getResourceBack();
CCXMLData getAreaBack(int area);  // `area` is 1 to 5
CCXMLData getAncientCityInfo();
CCXMLData getAncientCityItemInfo();
CCXMLData getAncientCityGoldItemInfo();
CCXMLData getHorseCfg();
CCXMLData getHorseBloodCfg();
CCXMLData getHorseTrainingCfg();
}  // namespace CCDataTools
