#include "config/lookups/contests.h"

#include "config/CCDataTools.h"

std::vector<CCXMLData> CCDataTools::getAllArenaShopItem() {
    return getXMLRootData(XML_NAME::ArenaShopItem).children("Item");
}
int CCDataTools::getArenaRewardRank(int rank) {
    return getTypeAround("ArenaRewardRank", float(rank), "min", "max").number("ident");
}
