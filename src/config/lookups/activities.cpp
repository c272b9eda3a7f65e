/*
 * Finds entries of the event, gift and shop tables by a key such as an id, a day or a VIP level.
 * Most functions pass a table, an element name and a key to getEntry(), and name the key's
 * attribute where needed. The lists of the returning event lie one step deeper, in groups that
 * backActivity() opens first.
 */
#include "config/lookups/activities.h"

#include "config/CCDataTools.h"

namespace CCDataTools {

CCXMLData getBuiltInCfg(int ident) { return getEntry(XML_NAME::BuiltIn, "BuiltIn", ident); }
CCXMLData getSevenLoginInfo(int day) { return getEntry(XML_NAME::SevenLogin, "SevenLogin", day, "day"); }
CCXMLData getShareNodeProperty(int shareId) { return getEntry(XML_NAME::Shared, "Share", shareId); }

static CCXMLData backActivity(const char* group) { return getXMLRootData(XML_NAME::BackActivity).child(group); }
std::vector<CCXMLData> getBackActivityCheckin() { return backActivity("CheckinList").children("Checkin"); }
CCXMLData getBackActivityCheckinInfoByDays(int days) {
    return backActivity("CheckinList").child("Checkin", "days", days);
}
std::vector<CCXMLData> getBackActivityItems() { return backActivity("ItemList").children("Item"); }
CCXMLData getBackActivityItemsInfoById(int id) { return backActivity("ItemList").child("Item", "ident", id); }

CCXMLData getVipGiftInfo(int vipLevel) { return getEntry(XML_NAME::VipGift, "VipGift", vipLevel, "viplevel"); }
// The elements have the same name as in getVipGiftInfo(), but they come from another table.
CCXMLData getVipShopGiftByVipLevelConf(int vipLevel) {
    return getEntry(XML_NAME::VipShopGift, "VipGift", vipLevel, "viplevel");
}
// Takes a gift whose `giftLevel` is at least `level`, not just an equal one. With gifts for 10, 20
// and 30, level 15 gets the gift for 20. This needs the table to be in ascending order, and a
// level above the last gift finds nothing.
CCXMLData getLoginGiftInfoByLvl(int level) {
    return getXMLRootData(XML_NAME::LegionGift).child("LegionGift", [&](const CCXMLData& gift) {
        return gift.number("giftLevel") >= level;
    });
}
CCXMLData getShopItemInfoById(int itemId) { return getEntry(XML_NAME::ShopItem, "Item", itemId); }
std::vector<CCXMLData> getMaterialExchangeInfo() { return getXMLRootData(XML_NAME::Exchange).children("Item"); }
CCXMLData getSingleMaterialExchangeInfo(int id) { return getEntry(XML_NAME::Exchange, "Item", id); }

}  // namespace CCDataTools
