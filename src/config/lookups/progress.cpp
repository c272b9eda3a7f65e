/*
 * Reads the tables for a player's progress anew on each call and stores nothing itself. Ranks are
 * found by counting the rows that a prestige has reached. An office leads through its salary level
 * to a row of the pay table, which holds both the required feats and the salary. Tasks are first
 * limited by level and then by type.
 */
#include "config/lookups/progress.h"

#include "config/CCDataTools.h"

namespace CCDataTools {

// The number of reached rows serves as a position, so the table must be sorted by rising prestige.
// With three rows reached, 0 further gives index 2, the current rank, and 1 further gives index 3,
// the next one. If none is reached, the index for the current rank is -1.
static CCXMLData rankBehind(int prestige, size_t further) {
    const size_t reached = getEntriesUpTo(XML_NAME::PrestigeCfg, "Official", "prestige", prestige).size();
    return getXMLRootData(XML_NAME::PrestigeCfg).childAt("Official", int(reached + further) - 1);
}
CCXMLData getPrestigeInfo(int prestige) { return rankBehind(prestige, 0); }
CCXMLData getNextPrestigeInfo(int prestige) { return rankBehind(prestige, 1); }

static CCXMLData office(int id) { return getEntry(XML_NAME::NationPosCfg, "Position", id); }
static CCXMLData payOf(int level) { return getEntry(XML_NAME::NationPosSalLevel, "Type", level, "level"); }
// Position 0 means no office and has no rights, so the table is not consulted.
int getOfficerRight(int positionId) { return positionId ? office(positionId).number("right") : 0; }
std::string getOfficerColor(int positionId) { return office(positionId).text("color"); }
std::string getOfficerName(int positionId) { return office(positionId).text("name"); }
int getOfficerMaxSalary(int positionId) {
    // An office can have several rows; the last one supplies the salary level that
    // getOfficerSalary turns into feats.
    const CCXMLData last = getXMLRootData(XML_NAME::NationPosCfg).lastChild("Position", "ident", positionId);
    return getOfficerSalary(last.number("salaryLevel"));
}
int getOfficerSalary(int level) { return payOf(level).number("achievement"); }
int getMaxSalary(int level) { return payOf(level).number("salary"); }
// Looks for a row with this very number of feats, so pass a value from getOfficerSalary and not a
// player's running total.
int getMaxSalary1(int achievement) {
    return getEntry(XML_NAME::NationPosSalLevel, "Type", achievement, "achievement").number("salary");
}

CCXMLData getVipConfig(int vipLevel) { return getEntry(XML_NAME::VipCfg, "Vip", vipLevel, "level"); }

std::vector<CCXMLData> getTaskInfoByTypeAndLevel(int level) {
    constexpr int daily = 2;
    auto tasks = getEntriesUpTo(XML_NAME::Task, "Task", "openLevel", level);
    std::erase_if(tasks, [](const CCXMLData& task) { return task.number("type") != daily; });
    return tasks;
}
std::vector<CCXMLData> getVitalityItems() {
    return getXMLRootData(XML_NAME::Liveness).child("ItemList").children("Item");
}
CCXMLData getActivity(int ident) { return getEntry(XML_NAME::Activity, "Activity", ident); }
std::vector<CCXMLData> getDefaultSettings() { return getXMLRootData(XML_NAME::DefaultSettings).children("Setting"); }

std::vector<CCXMLData> getNewBieGuides() { return getXMLRootData(XML_NAME::NewbieGuide).children("Guide"); }
std::vector<std::string> getGroupsInfo(const std::string& name) {
    return mySplit(getXMLRootData(XML_NAME::NewbieGuide).child("Group", "name", name).text("guides"), ',');
}

}  // namespace CCDataTools
