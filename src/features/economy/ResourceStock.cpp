/*
 * Turns the server's JSON text about the warehouse into lists of items by category, each with its
 * icon and name. `initResourceWarehouseStruct` walks the JSON and passes every entry through
 * `put`, which alone decides what is kept. `amountsInStock` is independent of these lists and asks
 * for the current amounts directly.
 */
#include "features/economy/ResourceStock.h"

#include "app/DebugLog.h"
#include "config/lookups/entries.h"
#include "engine/Json.h"
#include "net/Until.h"
#include "state/economy.h"
#include "state/GlobelValue.h"
#include "state/presentation.h"
#include "state/rewards.h"
#include "state/warehouse.h"

static const Until forgetStock(AnotherRole, G::s_loadResourceWarehouse);

// The order follows `Reward::kinds`, so two results can be compared position by position.
std::vector<int64_t> amountsInStock() {
    std::vector<int64_t> amounts;
    for (const Reward::Kind& kind : Reward::kinds)
        if (kind.category && kind.content == Reward::Amount) amounts.push_back(CCDataTools::stockOf(kind.type, 0));
    return amounts;
}
// Category 0 means that the material isn't listed. Of the rare ones, ids 20, 32 and those from 50
// up go to category 5, so id 33 is left out.
static int categoryOfMaterial(int id, int materialType) {
    if (materialType == Reward::RareMaterial) return id == 20 || id == 32 || id >= 50 ? 5 : 0;
    return materialType == Reward::ShipMaterial ? 1 : materialType == Reward::Material ? 8 : 0;
}

// Drops entries without a category or with a count of 0 or less. `value` is the id for a thing but
// the count for a plain amount.
static void put(int category, int value, G::LoadResWareHouseItem item) {
    if (category == 0 || item.count <= 0) return;
    const Reward shown = CCDataTools::getRewardIconPathAndNameAndCount(item.type, value);
    item.iconPath = shown.icon;
    item.name = shown.name;
    G::s_loadResourceWarehouse[category].push_back(std::move(item));
}
// Only materials have a material type, which picks their category. Other things take the category
// of their kind.
static void putThing(int type, int id, int count) {
    const int materialType = type == Reward::Material ? CCDataTools::getMaterialInfo(id).number("type") : 0;
    put(type == Reward::Material ? categoryOfMaterial(id, materialType) : Reward::kindOf(type).category, id,
        {.type = type, .ident = id, .count = count, .materialType = materialType});
}

void initResourceWarehouseStruct() {
    // Clearing comes before parsing, so a text that isn't a JSON object leaves the warehouse empty
    // rather than outdated.
    G::s_loadResourceWarehouse.clear();
    const std::string text = G::s_loadResourceWarehouseMsg.text.str();
    debugLog("CCResStorageDialog::initResourceWarehouseStruct() json=%s", text.c_str());
    const Json::Value stock = readJson(text);
    if (!stock.isObject()) return;
    // Each key is a type number. A plain amount has a number as its value, while a thing has an
    // array of pairs of id and count: [[32, 4], [33, 2]] means 4 of id 32 and 2 of id 33. Values
    // of other shapes are skipped.
    for (const std::string& key : stock.getMemberNames()) {
        const Json::Value& value = stock[key];
        const int type = std::atoi(key.c_str());
        if (!Reward::isThing(type) && value.isNumeric()) {
            const int count = jsonNumber(value);
            put(Reward::kindOf(type).category, count, {.type = type, .ident = type, .count = count});
        }
        if (!Reward::isThing(type) || !value.isArray()) continue;
        for (const Json::Value& thing : value)
            if (thing.isArray()) putThing(type, jsonNumber(thing[0u]), jsonNumber(thing[1u]));
    }
}
