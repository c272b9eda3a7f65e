#include "config/lookups/generals.h"

#include <algorithm>

#include "app/GlobelValue.h"
#include "config/lookups/entries.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "net/messages/items.h"

double CCDataTools::getGeneralEquipAddition(int effectType) {
    int sum = 0;
    for (size_t place = 2; place < GlobelValue::charInfo.wornItems.size(); ++place) {
        const auto item = GlobelValue::itemMap.find(GlobelValue::charInfo.wornItems[place]);
        if (item == GlobelValue::itemMap.end()) continue;
        const CCXMLData entry = getItemInfo(int(item->second->itemId));
        if (entry.number("effectType") == effectType) sum += entry.number("effectValue");
    }
    return sum;
}
bool CCDataTools::isGeneralIdOnFormation(uint32_t generalId) {
    const auto used = GlobelValue::formations.find(GlobelValue::allFormationInfo.activeId);
    if (used == GlobelValue::formations.end()) return false;
    return std::ranges::count(used->second->places, generalId, &Protocol::Formation_Info::Place::generalId) > 0;
}
int CCDataTools::getEquipmenNumByGeneralId(int generalId) {
    return int(GlobelValue::getGeneralItems(uint32_t(generalId)).size());
}
