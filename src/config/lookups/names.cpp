/*
 * Fetches single rows from the tables and hands them out either as display texts or as the rows
 * themselves. The functions that return a vector choose a row and pass it to nameAndIcon, which
 * puts the name first and the icon second. Callers have to test for an empty vector before they
 * index it. The text and battle lookups go through textOf instead.
 */
#include "config/lookups/names.h"

#include "config/CCDataTools.h"
#include "config/lookups/entries.h"
#include "config/lookups/equipment.h"

namespace CCDataTools {

// The folder goes before the icon only, and the default leaves the icon as the table has it.
static std::vector<std::string> nameAndIcon(const CCXMLData& node, const char* folder = "") {
    if (!node) return {};
    return {node.text("name"), folder + node.text("icon")};
}
std::vector<std::string> getRewardNameAndImg(int rewardType) { return nameAndIcon(getType("Cost", rewardType)); }
std::vector<std::string> getFamousNameAndImg(int famousId) {
    return nameAndIcon(getEntry(XML_NAME::Famous, "Famous", famousId));
}
std::vector<std::string> getMaterialNameAndImg(int materialId) {
    return nameAndIcon(getEntry(XML_NAME::Material, "Material", materialId));
}
// Both numbers have to match, so a row with the right ident but another type is passed over.
std::vector<std::string> getMaterialNameAndImg(int materialId, int type) {
    return nameAndIcon(getXMLRootData(XML_NAME::Material).child("Material", [&](const CCXMLData& material) {
        return material.number("ident") == materialId && material.number("type") == type;
    }));
}
std::vector<std::string> getItemsNameAndImg(int itemId) { return nameAndIcon(getItemInfo(itemId)); }

std::vector<std::string> getSealNameAndImg(int type, int etchId) {
    return nameAndIcon(getEtchXmlInfo(type, etchId), "Image/Item/");
}
std::vector<std::string> getEtchedsPath(int type, int etchId) { return nameAndIcon(getEtchXmlInfo(type, etchId)); }

// Uses lastChild, so the later row wins where two rows share a key.
static CCXMLData textOf(XML_NAME table, const char* element, const std::string& key, const char* attribute = "ident") {
    return getXMLRootData(table).lastChild(element, attribute, key);
}
CCXMLData getGameSimpleText(const std::string& key) { return textOf(XML_NAME::CastleText, "SimpleText", key); }
CCXMLData getGameHyperText(const std::string& key) { return textOf(XML_NAME::CastleText, "HyperText", key); }
CCXMLData getTaskTextInfo(const std::string& key) { return textOf(XML_NAME::TaskText, "HyperText", key); }
CCXMLData getGameBattleSoldier(const std::string& fileName) {
    return textOf(XML_NAME::BattleSoldier, "Soldier", fileName, "filename");
}
CCXMLData getGameBattleSkill(const std::string& skillName) {
    return textOf(XML_NAME::BattleSoldier, "Skill", skillName, "skillname");
}

}  // namespace CCDataTools
