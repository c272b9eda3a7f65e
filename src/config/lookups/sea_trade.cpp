/*
 * Looks up ships, their materials, soldiers and trade goods. A ship has no picture of its own: its
 * row names a soldier, and the soldier's row names the file. The defaults passed to the number
 * lookups decide what callers see for an unknown ship, so changing one changes the meaning of the
 * result.
 */
#include "config/lookups/sea_trade.h"

#include "config/CCDataTools.h"
#include "config/lookups/entries.h"

namespace CCDataTools {

static CCXMLData ship(int id) { return getEntry(XML_NAME::Ship, "Ship", id); }
std::string getShipsPath(int shipId) {
    const CCXMLData last = getXMLRootData(XML_NAME::Ship).lastChild("Ship", "ident", shipId);
    // The -1 keeps a ship without a soldier from being looked up as soldier 0. An unknown soldier
    // gives an empty path.
    const CCXMLData soldier = getSoldierInfo(last.number("soldierId", -1));
    return soldier ? "Image/Soldier/" + soldier.text("file") : "";
}
int getShipTypeId(int shipId) {
    constexpr int raft = 1;
    // The raft is answered without the table. Any other ship takes the type of its first material,
    // or 1 if it lists none.
    return shipId == raft ? 1 : ship(shipId).child("Materials").child("Material").number("type", 1);
}
int getShipSkill(int shipId) { return ship(shipId).number("skillId", -1); }
int getShipSoldierId(int shipId) { return ship(shipId).number("soldierId", -1); }
int getShipNavyLevel(int shipId) { return ship(shipId).number("navyLevel", -1); }
int getSeaShipIdent(int shipId) { return ship(shipId).number("soldierId"); }
int getShipCostGold(int shipId) { return ship(shipId).number("gold"); }
int getShipCost(int shipId) { return ship(shipId).number("cost"); }
std::vector<CCXMLData> getShipMaterial(int shipId) { return ship(shipId).child("Materials").children("Material"); }
std::vector<int> getNavyLevel(int navyLevel) {
    std::vector<int> soldiers;
    for (const CCXMLData& one : getEntriesUpTo(XML_NAME::Ship, "Ship", "navyLevel", navyLevel))
        soldiers.push_back(one.number("soldierId"));
    return soldiers;
}

std::string getMaterialName(int materialId) { return getMaterialInfo(materialId).text("name"); }
std::string getMaterialContent(int materialId) {
    return getMaterialInfo(materialId).child("Content").text("TextValue");
}
std::string getShipImagePath(int materialId) {
    const CCXMLData material = getMaterialInfo(materialId);
    return material ? "Image/" + material.text("icon") : "error";
}

// Goes from name to ident, the reverse of getSeaShipName, so the name must match the table's text
// exactly.
int getSeaShipIdentByIdent(const std::string& soldierName) {
    return getXMLRootData(XML_NAME::Soldier).child("Soldier", "name", soldierName).number("ident", -1);
}
std::string getSeaShipName(int soldierId) { return getSoldierInfo(soldierId).text("name"); }
std::string getSeaTradeGoodName(int goodsId) {
    return getEntry(XML_NAME::SeaTradeGoods, "Goods", goodsId).text("name");
}
std::vector<CCXMLData> getSeaTradeInfo(int level) {
    return getEntriesUpTo(XML_NAME::SeaTradeGoods, "Goods", "appearLevel", level);
}

}  // namespace CCDataTools
