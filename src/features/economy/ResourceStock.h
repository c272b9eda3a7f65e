// What the warehouse keeps, as the server last told it.
#pragma once
#include <string>

#include "app/GlobelValue.h"

struct GlobelValue::LoadResWareHouseItem {
    int32_t ident = 0;  // the type of an amount, or the material, the stone or the skill card
    int32_t count = 0;
    int32_t materialType = 0;  // 0 for anything else
    bool isAttStone = false, isSkillCard = false;
    std::string name{}, iconPath{};
};

// Reads GlobelValue::s_loadResourceWarehouseMsg into GlobelValue::s_loadResourceWarehouse, by category.
void initResourceWarehouseStruct();
