#include "state/equipment.h"

#include <algorithm>
#include <utility>

#include "app/DebugLog.h"
#include "config/lookups/entries.h"
#include "config/lookups/equipment.h"
#include "net/Handlers.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "state/etchings.h"
#include "state/items.h"
#include "state/ItemStore.h"
#include "state/ItemType.h"
#include "state/ownGeneral.h"

using namespace Protocol;

namespace {

constexpr uint32_t None = uint32_t(-1);

void item_chage_res(const Packet_S2C_ItemChangeRes& message) {
    G::eqChangeRes = message.result;
    const auto takeOff = [](ItemData* item) {
        if (std::exchange(item->generalId, uint16_t(0))) ItemStore::countStored(1);
    };
    ItemData* item = ItemStore::find(message.uniqueId);
    if (message.result == Packet_S2C_ItemChangeRes::Worn) {
        if (!item) return;
        const bool wasStored = item->generalId == 0;
        if (message.replacedId == None)
            ItemStore::countStored(wasStored ? -1 : 0);
        else if (ItemData* replaced = ItemStore::find(message.replacedId))
            replaced->generalId = 0;
        // Must come last: the server may name this same item as the replaced one.
        item->generalId = uint16_t(message.generalId);
    } else if (message.result == Packet_S2C_ItemChangeRes::TakenOff) {
        if (message.uniqueId == AllWorn)
            for (ItemData* worn : G::getGeneralItems(message.generalId)) takeOff(worn);
        else if (item)
            takeOff(item);
    }
}

void draw_equipment(const Packet_S2C_DrawEquipment& message) {
    G::drawItemRet = message.result == 0;
    if (message.result != 0) return;
    ItemStore::countStored(1);
    if (ItemData* item = ItemStore::find(message.uniqueId)) item->countdown = {};
}

// Two generals exchange their equipment, type by type. A type is left out if one of them has too low a level for the
// piece that he would get.
void exchange_item(const Packet_S2C_ExchangeItem& message) {
    const auto left = G::generalMap.find(uint32_t(std::exchange(G::epGeneralLeft, 0)));
    const auto right = G::generalMap.find(uint32_t(std::exchange(G::epGeneralRight, 0)));
    G::isExchangeSucess = true;
    G::exchangeResult = message.result;
    if (message.result != 0) return;
    if (left == G::generalMap.end() || right == G::generalMap.end()) {
        debugLog("exchange_item maybe has something wrong");
        return;
    }
    const auto typeOf = [](const ItemData* item) { return CCDataTools::getItemInfo(item->itemId).number("type"); };
    const auto wornBy = [&](uint32_t generalId, int type) -> ItemData* {
        for (ItemData* item : G::getGeneralItems(generalId))
            if (typeOf(item) == type) return item;
        return nullptr;
    };
    const auto canWear = [](const SGeneralInfo* general, const ItemData* item) {
        return !item || general->level >= CCDataTools::getItemInfo(item->itemId).number("needLevel");
    };
    for (int type = ItemType::Weapon; type <= ItemType::Book; ++type) {
        ItemData *fromLeft = wornBy(left->first, type), *fromRight = wornBy(right->first, type);
        if (!canWear(&right->second, fromLeft) || !canWear(&left->second, fromRight)) {
            G::isExchangeSucess = false;
            continue;
        }
        if (fromLeft) fromLeft->generalId = uint16_t(right->first);
        if (fromRight) fromRight->generalId = uint16_t(left->first);
    }
}

void equipment_action(const Packet_S2C_EquipmentAction& message) {
    if (message.action == 1) G::charTimeInfo[Packet_S2C_CharTimeInfo::Strengthening].start(message.coolDown);
    const ItemData* item = ItemStore::find(message.uniqueId);
    ItemStore::Details* details = ItemStore::findDetails(message.uniqueId);
    if (message.result != 0 || message.action < 1 || message.action > 3 || !item || !details) return;
    const int steps = int(message.newLevel) - details->strengthenLevel;
    ItemStore::setLevel(*details, item->itemId, int(message.newLevel));
    const CCXMLData row = CCDataTools::getItemInfo(item->itemId);
    const int growth = int(CCDataTools::getIntensifyIncreace(row.number("qualityType"), row.number("type")));
    G::raiseWearerByMainValue(message.uniqueId, steps * growth);
}

void rebuild_equipment_load_info(Packet_S2C_LoadRebuildInfo message) {
    if (message.kind != 4) message.materialId = 0;
    G::rebuildEqInfo = message;
}
void rebuild_equipment_rebuild_ret(const Packet_S2C_RebuildResult& message) {
    Packet_S2C_LoadRebuildInfo& info = G::rebuildEqInfo;
    G::RebuildRes = message.result == 0;
    if (message.result != 0) return;
    info.results = message.results;
    info.freeUsed = message.freeUsed;
    if (const uint32_t used = uint32_t(std::exchange(info.materialId, 0)); ItemStore::find(used))
        ItemStore::remove(used);
}
// The player has accepted the results of recasting a piece of equipment. Changes the piece, and the attributes of the
// general who wears it.
void rebuild_equipment_update_ret(const Packet_S2C_UpdateRebuild& message) {
    if (message.result != 0) return;
    std::array<double, 3>& results = G::rebuildEqInfo.results;
    const uint32_t uniqueId = uint32_t(G::rebuildEqInfo.equipId);
    ItemStore::Details* details = ItemStore::findDetails(uniqueId);
    for (size_t i = 0; i < results.size(); ++i) {
        const double change = std::exchange(results[i], Packet_S2C_LoadRebuildInfo::NoResult);
        if (change == Packet_S2C_LoadRebuildInfo::NoResult) continue;
        if (details) details->attrValues[i] = std::max(0., details->attrValues[i] + change);
        G::raiseWearer(uniqueId, {G::FirstExtra + i}, change);
    }
}

void etched_house_stamp_upgrade(const Packet_S2C_EtchedHouseStampUpgrade& message) {
    const auto notch = uint32_t(EtchingKind::notchOf(int(message.kind)));
    if (notch < 3) G::setEtching(message.uniqueId, notch, message.etchId);
}

void equip_bind(const Packet_S2C_EquipBind& message) {
    G::itemEquipmentBindInfoMap[message.uniqueId] = message;
    if (ItemData* item = ItemStore::find(message.uniqueId)) item->bindType = message.bindType;
    if (ItemStore::Details* details = ItemStore::findDetails(message.uniqueId)) {
        details->lockSeconds = message.lockSeconds;
        details->arrived = message.arrived;
        details->bindType = message.bindType;
    }
}

const Handlers NAMELESS{
    take<exchange_item>(S_2_C_EXCHANGE_ITEM),
    take<equip_bind>(S_2_C_EQUIP_BIND),
    keep<&G::eqAct, equipment_action>(S_2_C_EQUIPMENT_ACTION),
    take<item_chage_res>(S_2_C_ITEM_CHAGE_RES),
    take<draw_equipment>(S_2_C_DRAW_EQUIPMENT),
    take<rebuild_equipment_load_info>(S_2_C_REBUILD_EQUIPMENT_LOAD_INFO),
    take<rebuild_equipment_rebuild_ret>(S_2_C_REBUILD_EQUIPMENT_REBUILD_RET),
    take<rebuild_equipment_update_ret>(S_2_C_REBUILD_EQUIPMENT_UPDATE_RET),
    keep<&G::s_etchedHouseStampUpgrade, etched_house_stamp_upgrade>(S_2_C_ETCHED_HOUSE_STAMP_UPGRADE),
};
const Until NAMELESS(EachLogin, G::intensifyIndex);
const Until NAMELESS(AnotherRole, G::epGeneralLeft, G::epGeneralRight);

}  // namespace
