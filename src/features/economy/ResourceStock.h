// What the warehouse keeps, as the server last told it.
#pragma once
#include <string>

// Reads GlobelValue::s_loadResourceWarehouseMsg into GlobelValue::s_loadResourceWarehouse, by category.
void initResourceWarehouseStruct();
