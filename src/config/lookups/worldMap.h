// The cities, areas and fields of the world, and the countries that own them.
#pragma once
#include <string>
#include <vector>

#include "config/CCXMLData.h"

namespace CCDataTools {
std::vector<CCXMLData> getWorldItems();
CCXMLData getWorldItem(int cityId);
std::string getWorldName(int cityId);
std::string getCropType(int cityId);
int getCountryMaxLvl(int cityId);  // -1 if there is no such city
int getCountryId(int cityId);      // the country that owns the city at the beginning; -1 if there is no such city
std::string getAreaBattleBack(int cityId);

std::vector<CCXMLData> getAreaItems(int area);  // `area` is 1 to 5
std::vector<CCXMLData> getResourceItems();
CCXMLData getResourceInfo(int yieldType);
CCXMLData getAttackCount(int count);  // the name and colour for a city that was attacked this often
int getPositionHarvestCount(int positionType);

std::vector<CCXMLData> getCityShapes();
std::string getCityFeature(const std::string& featureIds);  // converts "1,3" to names
std::string getWorldFeature(int feature);

std::string getCountryIcon(int country);
std::string getCountryShortName(int country);
std::string getCountryType(int country);  // the country's name
CCXMLData getCountryTypeXml(int country);
CCXMLData getWorldFightType(int lord);         // one of the lords for whom players fight in the war for the world
CCXMLData getWorldHealthType(int armyStatus);  // how badly a general is injured in the war for the world
CCXMLData getWorldFightPlotType(int type);
}  // namespace CCDataTools
