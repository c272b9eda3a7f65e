// Functions that read what is in the resource warehouse.
#pragma once
#include <cstdint>
#include <vector>

// Reads `G::s_loadResourceWarehouseMsg` into `G::s_loadResourceWarehouse`, sorted by category.
void initResourceWarehouseStruct();
// Returns the current amounts of resources like souls and pearls, and -1 for those that the game doesn't know. When an
// amount changes, request the warehouse again. Otherwise `G::s_loadResourceWarehouse` stays outdated.
std::vector<int64_t> amountsInStock();
