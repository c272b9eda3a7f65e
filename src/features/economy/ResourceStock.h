// The contents of the resource warehouse, as the server last sent them.
#pragma once
#include <cstdint>
#include <vector>

// Reads `G::s_loadResourceWarehouseMsg` into `G::s_loadResourceWarehouse`, sorted by category.
void initResourceWarehouseStruct();
// Returns how much the player has of each resource in the warehouse, as other messages report it. The warehouse itself
// doesn't follow these messages. So request it again when an amount changes.
std::vector<int64_t> amountsInStock();
