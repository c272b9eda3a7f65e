// Functions that read what is in the resource warehouse.
#pragma once
#include <cstdint>
#include <vector>

// Reads `G::s_loadResourceWarehouseMsg` into `G::s_loadResourceWarehouse`, sorted by category.
void initResourceWarehouseStruct();
// Returns how much the player has of each resource in the warehouse, as other messages report it. These messages don't
// change `G::s_loadResourceWarehouse`, so request the warehouse again when an amount changes.
std::vector<int64_t> amountsInStock();
