/*
 * Turns an id into a row of an XML table. Most getters only name a table and an element and leave
 * the search to `find`, or to `findIn` where one table holds several groups of rows. A few search
 * by another column, or try two tables in turn. The getters at the end do no search and return the
 * root of a table, from which callers such as the horse lookups take the children they need.
 */
#include "config/lookups/entries.h"

#include "config/CCDataTools.h"

namespace CCDataTools {

// `lastChild` makes a later row override an earlier one with the same id, so the order of rows in
// a table matters.
static CCXMLData find(XML_NAME table, const char* element, int id) {
    return getXMLRootData(table).lastChild(element, "ident", id);
}
// Searches inside one group only, so an id has to be unique just within its group. For example, an
// area, a location and a person in the Patrol table can all have the id 1.
static CCXMLData findIn(XML_NAME table, const char* group, const char* element, int id) {
    return getXMLRootData(table).child(group).lastChild(element, "ident", id);
}

// The id 0 means "no item", even if the table has a row with this id.
CCXMLData getItemInfo(int id) { return id ? find(XML_NAME::Items, "Item", id) : CCXMLData(); }
// Unlike `getItemInfo`, this function and those below don't treat the id 0 specially. They search
// for it like for any other id.
CCXMLData getGeneralInfo(int id) { return find(XML_NAME::General, "General", id); }
CCXMLData getSkillInfo(int id) { return find(XML_NAME::Skill, "Skill", id); }
CCXMLData getSoldierInfo(int id) { return find(XML_NAME::Soldier, "Soldier", id); }
CCXMLData getMaterialInfo(int id) { return find(XML_NAME::Material, "Material", id); }
CCXMLData getCityBattleItem(int id) { return find(XML_NAME::CityFightItem, "Item", id); }
CCXMLData getCampaginCfg(int id) { return find(XML_NAME::CampaignCfg, "Campaign", id); }
CCXMLData getGameTech(int id) { return find(XML_NAME::Tech, "Tech", id); }
CCXMLData getGameFormation(int id) { return find(XML_NAME::Formation, "Formation", id); }
CCXMLData getTaskInfo(int id) { return find(XML_NAME::Task, "Task", id); }
CCXMLData getGameGuide(int id) { return find(XML_NAME::NewbieGuide, "Guide", id); }
CCXMLData getGameNPCDialog(int id) { return find(XML_NAME::NPCDialog, "Dialog", id); }
CCXMLData getCollectionEventInfo(int id) { return find(XML_NAME::LevyEventCfg, "Event", id); }
CCXMLData getWorldMapCityItem(int id) { return find(XML_NAME::WorldFightMap, "Object", id); }
CCXMLData getWorldMapCityResItem(int id) { return find(XML_NAME::WorldFightResource, "Object", id); }
CCXMLData getHuntingPath(int id) { return findIn(XML_NAME::Hunting, "Layers", "Path", id); }
CCXMLData getHuntingAnimal(int id) { return findIn(XML_NAME::Hunting, "Animals", "Animal", id); }
CCXMLData getPatrolAreaInfo(int id) { return findIn(XML_NAME::Patrol, "Areas", "Area", id); }
CCXMLData getPatrolLocationInfo(int id) { return findIn(XML_NAME::Patrol, "Locations", "Location", id); }
CCXMLData getPatrolPersonInfo(int id) { return findIn(XML_NAME::Patrol, "Persons", "Person", id); }
CCXMLData getVitalityItem(int id) { return findIn(XML_NAME::Liveness, "ItemList", "Item", id); }
CCXMLData getVitalityScoreReward(int id) { return findIn(XML_NAME::Liveness, "LivenessList", "Liveness", id); }
CCXMLData getVitalityDayReward(int id) { return findIn(XML_NAME::Liveness, "CheckinList", "Checkin", id); }
CCXMLData getFirstPayReward(int id) { return findIn(XML_NAME::OnlineReward, "FirstPayRewards", "FirstPay", id); }
CCXMLData getLoginReward(int id) { return findIn(XML_NAME::OnlineReward, "LoginRewards", "Login", id); }
CCXMLData getOnlineReward(int id) { return findIn(XML_NAME::OnlineReward, "OnlineRewards", "Online", id); }
CCXMLData getOfflineReward(int id) { return findIn(XML_NAME::OnlineReward, "OfflineRewards", "Offline", id); }
CCXMLData getOnceReward(int id) { return findIn(XML_NAME::OnlineReward, "OnceRewards", "Once", id); }

// The key is the item that goes into the cast, not an "ident", so `find` doesn't fit here.
CCXMLData getItemCastXml(int id) { return getXMLRootData(XML_NAME::ItemCast).lastChild("Cast", "oriItemId", id); }
CCXMLData getMedalInfo(int id) {
    // The senior table is asked first, so its row wins if both tables have this id. The normal
    // medals are searched only when it has none.
    const CCXMLData senior = find(XML_NAME::SeniorMedal, "SeniorMedal", id);
    return senior ? senior : find(XML_NAME::Medal, "Medal", id);
}
// Searches the normal medals only. Use `getMedalInfo` for an id that can also belong to a senior
// medal.
CCXMLData getMedalInfoById(int medalId) { return getEntry(XML_NAME::Medal, "Medal", medalId); }
// Reads SeniorMedalList, which is a different table from the SeniorMedal that `getMedalInfo` uses.
CCXMLData getSeniorMedalById(int id) { return getEntry(XML_NAME::SeniorMedalList, "SeniorMedal", id); }
// The rows are matched by their "level" instead of an id.
CCXMLData getJunYinEXPById(int level) { return getEntry(XML_NAME::JunYinEXP, "", level, "level"); }
int getExPowerByConfig(int id) { return getEntry(XML_NAME::ExPower, "item", id).number("TextValue"); }

CCXMLData getMainCityBack() { return getXMLRootData(XML_NAME::CastleMap); }
CCXMLData getWorldBack() { return getXMLRootData(XML_NAME::WorldMap); }
CCXMLData getResourceBack() { return getXMLRootData(XML_NAME::ResourceMap); }
CCXMLData getAreaBack(int area) {
    // The table is computed from the enum, so Area1 and the four values after it must stay
    // consecutive and in order: area 3 becomes Area1 + 2. The range check keeps other numbers from
    // reaching unrelated tables.
    return area < 1 || area > 5 ? CCXMLData() : getXMLRootData(XML_NAME(int(XML_NAME::Area1) + area - 1));
}
CCXMLData getAncientCityInfo() { return getXMLRootData(XML_NAME::Ancient); }
CCXMLData getAncientCityItemInfo() { return getXMLRootData(XML_NAME::AncientTrader); }
CCXMLData getAncientCityGoldItemInfo() { return getXMLRootData(XML_NAME::AncientGoldTrader); }
CCXMLData getHorseCfg() { return getXMLRootData(XML_NAME::Horses); }
CCXMLData getHorseBloodCfg() { return getXMLRootData(XML_NAME::HorseBlood); }
CCXMLData getHorseTrainingCfg() { return getXMLRootData(XML_NAME::HorseTraining); }

}  // namespace CCDataTools
