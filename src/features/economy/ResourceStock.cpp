#include "features/economy/ResourceStock.h"

#include <algorithm>

#include "app/DebugLog.h"
#include "app/GlobelValue.h"
#include "app/Until.h"
#include "config/lookups/entries.h"
#include "config/lookups/presentation.h"
#include "config/lookups/rewards.h"
#include "engine/Json.h"
#include "state/economy.h"
#include "state/warehouse.h"

static const Until forgetStock(AnotherRole, G::s_loadResourceWarehouse);

static int categoryOfAmount(int type) {
    static const std::map<int, std::vector<int>> categories{{2, {11, 12, 13, 18, 19, 20, 21}},
                                                            {3, {15, 16}},
                                                            {4, {26, 27, 28, 36, 39, 40, 41, 55, 56, 57}},
                                                            {5, {43, 44, 45, 46}},
                                                            {6, {33}},
                                                            {7, {37}},
                                                            {10, {51}},
                                                            {12, {58}}};
    for (const auto& [category, types] : categories)
        if (std::ranges::count(types, type)) return category;
    return 0;
}
std::vector<int64_t> amountsInStock() {
    std::vector<int64_t> amounts;
    for (int type = 11; type <= 58; ++type)
        if (categoryOfAmount(type)) amounts.push_back(CCDataTools::stockOf(type, 0));
    return amounts;
}
static int categoryOfMaterial(int id, int type) {
    if (type == Reward::RareMaterial) return id == 20 || id == 32 || id >= 50 ? 5 : 0;
    return type == Reward::ShipMaterial ? 1 : type == Reward::Material ? 8 : 0;
}

static void put(int category, int type, int value, G::LoadResWareHouseItem item) {
    if (category == 0 || item.count <= 0) return;
    const Reward shown = CCDataTools::getRewardIconPathAndNameAndCount(type, value);
    item.iconPath = shown.icon;
    item.name = shown.name;
    G::s_loadResourceWarehouse[category].push_back(std::move(item));
}
static void putThing(int list, int id, int count) {
    const int type = list == Reward::Material ? CCDataTools::getMaterialInfo(id).number("type") : 0;
    const int category = list == Reward::Material         ? categoryOfMaterial(id, type)
                         : list == Reward::AttributeStone ? 9
                         : list == Reward::SkillCard      ? 11
                                                          : 0;
    put(category, list, id,
        {.ident = id,
         .count = count,
         .materialType = type,
         .isAttStone = list == Reward::AttributeStone,
         .isSkillCard = list == Reward::SkillCard});
}

void initResourceWarehouseStruct() {
    G::s_loadResourceWarehouse.clear();
    const std::string text = G::s_loadResourceWarehouseMsg.text.str();
    debugLog("CCResStorageDialog::initResourceWarehouseStruct() json=%s", text.c_str());
    const Json::Value stock = readJson(text);
    if (!stock.isObject()) return;
    for (const std::string& key : stock.getMemberNames()) {
        const Json::Value& value = stock[key];
        const int type = std::atoi(key.c_str());
        if (value.isNumeric()) {
            const int count = jsonNumber(value);
            put(categoryOfAmount(type), type, count, {.ident = type, .count = count});
        }
        if (!value.isArray()) continue;
        for (const Json::Value& thing : value)
            if (thing.isArray()) putThing(type, jsonNumber(thing[0u]), jsonNumber(thing[1u]));
    }
}
