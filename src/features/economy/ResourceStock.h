// The contents of the resource warehouse, as the server last sent them.
#pragma once
#include <cstdint>
#include <vector>

// Reads `G::s_loadResourceWarehouseMsg` into `G::s_loadResourceWarehouse`, sorted by category.
void initResourceWarehouseStruct();
// Returns the amounts that other messages update as well. When one changes, request the warehouse again: the messages
// that report a payment don't contain the warehouse.
std::vector<int64_t> amountsInStock();
