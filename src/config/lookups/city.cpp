/*
 * Looks up the buildings, dialogs, patrols and people of the city, and the squares and characters
 * of the travel board. Most functions make one search in one table. Patrol data is grouped, so
 * patrolNames() opens a group first and collects the names inside it. Data that is organised by
 * type comes through getType() and getTypes() instead of a table of its own.
 */
#include "config/lookups/city.h"

#include "config/CCDataTools.h"
#include "config/CCGameXmlConfig.h"
#include "config/lookups/entries.h"

namespace CCDataTools {

std::vector<CCXMLData> getGameBuildings() { return getMainCityBack().children("Object"); }
// Searches the main city first and the harbour only if nothing was found there. If both maps
// contained the same id, the building in the main city would be returned.
CCXMLData getGameBuilding(int buildingId) {
    const CCXMLData building = getEntry(XML_NAME::CastleMap, "Object", buildingId);
    return building ? building : getEntry(XML_NAME::HarborMap, "Object", buildingId);
}
// Menu items and dialogs share a table. They differ in the element name and in the key, which is a
// text here and a number in getMainCityDialogInfo().
CCXMLData getMainCityDialogItem(const std::string& id) {
    return getXMLRootData(XML_NAME::MainCityDialogConfig).child("MenuItem", "id", id);
}
CCXMLData getMainCityDialogInfo(int id) { return getEntry(XML_NAME::MainCityDialogConfig, "Dialog", id, "id"); }

// `group` is the element that encloses the list, and `element` is the name of its entries. The
// names keep the order of the table, and the ids are lost, so use the lookups by id to find a
// particular place.
static std::vector<std::string> patrolNames(const char* group, const char* element) {
    std::vector<std::string> names;
    for (const CCXMLData& one : getXMLRootData(XML_NAME::Patrol).child(group).children(element))
        names.push_back(one.text("name"));
    return names;
}
std::vector<std::string> getPatrolAllLocation() { return patrolNames("Locations", "Location"); }
std::vector<std::string> getPatrolAllPerson() { return patrolNames("Persons", "Person"); }
std::vector<std::string> getPatrolAllArea() { return patrolNames("Areas", "Area"); }
std::string getPatrolLocationName(int locationId) { return getPatrolLocationInfo(locationId).text("name"); }
std::string getPatrolAreaName(int areaId) { return getPatrolAreaInfo(areaId).text("name"); }
CCXMLData getMoveNpcInfo(int manId) {
    return getXMLRootData(XML_NAME::Patrol).child("Mans").child("UtilityMan", "ident", manId);
}

// Without a `state`, this takes the first range in the table, so the range of the usual jars must
// stay in front. getPlayJarJugsByType() compares the attribute and doesn't depend on the order.
std::vector<CCXMLData> getPlayJarJugs() { return getXMLRootData(XML_NAME::Jug).child("Range").children("Reward"); }
std::vector<CCXMLData> getPlayJarJugsByType(int state) {
    return getEntry(XML_NAME::Jug, "Range", state, "state").children("Reward");
}
std::vector<CCXMLData> getBusinessman(int type) {
    return getEntry(XML_NAME::Appoint, "Appoint", type, "type").children("Businessman");
}

CCXMLData getInvestmentTypeXmlNode(int type) { return getType("Invest", type); }
std::vector<CCXMLData> getFindTypeData() { return getTypes("FindType"); }
CCXMLData getFindTypeXmlNode(int type) { return getType("FindType", type); }
std::string getTavernCityNameById(int sceneId) { return getType("TavernScene", sceneId).text("name"); }
// The teachers have no table of their own. They are the dialogs whose `npcType` is 3, so a new
// teacher needs that value to appear in the tavern's list.
std::vector<CCXMLData> getTavernTeachers() {
    constexpr int teacher = 3;
    return CCGameXmlConfig::readRootData(XML_NAME::NPCDialog).children("Dialog", "npcType", teacher);
}
CCXMLData getTravelNPCInfoById(int id) { return getEntry(XML_NAME::RichNPC, "", id); }
CCXMLData getTravelInfoById(int id) { return getEntry(XML_NAME::RichMap, "", id, "id"); }
CCXMLData getEmojiCfg(int faceId) { return getType("Face", faceId); }

}  // namespace CCDataTools
