#include "state/warehouse.h"

#include "net/Handlers.h"
#include "net/messages/character.h"
#include "state/GlobelValue.h"
#include "state/items.h"

using namespace Protocol;

static void add_warehouse_num(const Packet_S2C_AddWareHouseNum_Result& message) {
    G::isAddSuc = message.result == 0;
    if (G::isAddSuc) ++G::charInfo.storageSize;
}
// This handler and the next one update the data of the storage cell that opens next. The dialog can't do this, because
// the player may have closed it.
static void accelerate_warehouse_cell(const Packet_S2C_AccelerateWarehouseCell& message) {
    G::s_accelerateWarehouseCell = message;
    G::s_loadWarehouseCellInfo.elapsed = LongestCellWait * 60;
}
static void unbind_warehouse_cell(const Packet_S2C_UnbindWarehouseCell& message) {
    auto& cell = G::s_loadWarehouseCellInfo;
    const uint32_t next = message.nextCellId;
    if (next > 49)
        cell.cellId = cell.price = 50;
    else
        cell = {next, 0, std::min(5 * next, 50u), {Arrived::now()}};
    ++G::charInfo.storageSize;
}

static const Handlers NAMELESS{
    take<add_warehouse_num>(S_2_C_ADD_WAREHOUSE_NUM),
    take<accelerate_warehouse_cell>(S_2_C_ACCELERATE_WAREHOUSE_CELL),
    keep<&G::s_unbindWarehouseCell, unbind_warehouse_cell>(S_2_C_UNBIND_WAREHOUSE_CELL),
    keep<&G::activityChest>(S_2_C_ACTIVITY_USE_CHEST),
};
static const Until NAMELESS(EachLogin, G::storageIndex);
static const Until NAMELESS(AnotherRole, G::resStorageIndex);
