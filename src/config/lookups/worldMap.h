// The world's cities, areas and fields, and the countries that share them.
#pragma once
#include <string>
#include <vector>

#include "config/CCXMLData.h"

namespace CCDataTools {
std::vector<CCXMLData> getWorldItems();
CCXMLData getWorldItem(int cityId);
std::string getWorldName(int cityId);
std::string getCropType(int cityId);
int getCountryMaxLvl(int cityId);  // -1 where there is no such city, as with the next one
int getCountryId(int cityId);      // whose it is at first
std::string getAreaBattleBack(int cityId);
std::vector<CCXMLData> getNextCityInfos(int tier);  // where a city of that tier may move: 10, 20, 40, 60, 80 or 100

std::vector<CCXMLData> getAreaItems(int area);  // 1 to 5
std::vector<CCXMLData> getResourceItems();
CCXMLData getResourceInfo(int yieldType);
CCXMLData getAttackCount(int count);  // how hard-fought a field is
int getPositionHarvestCount(int positionType);

std::vector<CCXMLData> getCityShapes();
std::string getCityFeature(const std::string& featureIds);  // "1,3" as names
std::string getWorldFeature(int feature);

std::string getCountryIcon(int country);
std::string getCountryShortName(int country);
std::string getCountryType(int country);  // its name
CCXMLData getCountryTypeXml(int country);
CCXMLData getWorldFightType(int lord);         // those who fight for the world's cities
CCXMLData getWorldHealthType(int armyStatus);  // and their armies
CCXMLData getWorldFightPlotType(int type);
}  // namespace CCDataTools
