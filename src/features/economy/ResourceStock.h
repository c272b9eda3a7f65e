// What the warehouse keeps, as the server last told it.
#pragma once
#include <cstdint>
#include <vector>

// Reads G::s_loadResourceWarehouseMsg into G::s_loadResourceWarehouse, by category.
void initResourceWarehouseStruct();
// How much of it the game knows by other messages: those that tell what was paid don't name the warehouse.
std::vector<int64_t> amountsInStock();
