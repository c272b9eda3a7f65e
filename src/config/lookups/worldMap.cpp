/*
 * Reads the cities and fields of the world map, and the countries, features and fight states that
 * go with them. Functions about one city start from `getWorldItem` and read an attribute of its
 * row; those about a country do the same with `getCountryTypeXml`. Lists of objects are the
 * children of one parent row. `getCityFeature` is the one function that joins several rows into a
 * text.
 */
#include "config/lookups/worldMap.h"

#include <algorithm>

#include "config/CCDataTools.h"
#include "config/lookups/entries.h"

namespace CCDataTools {

std::vector<CCXMLData> getWorldItems() { return getWorldBack().children("Object"); }
CCXMLData getWorldItem(int cityId) { return getEntry(XML_NAME::WorldMap, "Object", cityId); }
std::string getWorldName(int cityId) { return getWorldItem(cityId).text("name"); }
std::string getCropType(int cityId) { return getWorldItem(cityId).text("type"); }
int getCountryMaxLvl(int cityId) { return getWorldItem(cityId).number("maxLevel", -1); }
int getCountryId(int cityId) { return getWorldItem(cityId).number("initCountryType", -1); }
std::string getAreaBattleBack(int cityId) { return getWorldItem(cityId).child("Troop").text("battleBg"); }

std::vector<CCXMLData> getAreaItems(int area) { return getAreaBack(area).children("Object"); }
std::vector<CCXMLData> getResourceItems() { return getResourceBack().children("Object"); }
CCXMLData getResourceInfo(int yieldType) { return getType("Yield", yieldType); }
CCXMLData getAttackCount(int count) {
    // The names of both bounds are passed because a row here covers a range of counts and has no
    // single matching id.
    return getTypeAround("AttackCount", float(count), "minAttackCount", "maxAttackCount");
}
int getPositionHarvestCount(int positionType) { return getType("Position", positionType).number("harvestCount", -1); }

std::vector<CCXMLData> getCityShapes() { return getXMLRootData(XML_NAME::CityFacade).children("Item"); }
std::string getCityFeature(const std::string& featureIds) {
    if (featureIds.empty()) return getGameString("world.nocityfeature");
    const auto ids = splitNumbers(featureIds, ',');
    std::string names;
    // The loop runs over the table, so the names come in its order, and an id given twice yields
    // one name. For "3,1", feature 1 comes first if its row does. Unknown ids are skipped, so the
    // result can be empty.
    for (const CCXMLData& feature : getXMLRootData(XML_NAME::CityFeature).children("Feature"))
        if (std::ranges::find(ids, feature.number("ident")) != ids.end())
            names += (names.empty() ? "" : ",") + feature.text("name");
    return names;
}
std::string getWorldFeature(int feature) { return getType("Feature", feature).text("name"); }

CCXMLData getCountryTypeXml(int country) { return getType("Country", country); }
std::string getCountryIcon(int country) { return getCountryTypeXml(country).text("icon"); }
std::string getCountryShortName(int country) { return getCountryTypeXml(country).text("shortName"); }
std::string getCountryType(int country) { return getCountryTypeXml(country).text("name"); }
CCXMLData getWorldFightType(int lord) { return getType("WorldFightType", lord); }
CCXMLData getWorldHealthType(int armyStatus) { return getType("WorldFightStatusType", armyStatus); }
CCXMLData getWorldFightPlotType(int type) { return getType("PlotType", type); }

}  // namespace CCDataTools
