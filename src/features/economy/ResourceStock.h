// Functions that read what is in the resource warehouse.
#pragma once
#include <cstdint>
#include <vector>

// Reads `G::s_loadResourceWarehouseMsg` into `G::s_loadResourceWarehouse`, sorted by category.
void initResourceWarehouseStruct();
// Returns each resource's amount from other messages, or -1 if no other message contains it. When an amount changes,
// request the warehouse again, because `G::s_loadResourceWarehouse` is outdated.
std::vector<int64_t> amountsInStock();
