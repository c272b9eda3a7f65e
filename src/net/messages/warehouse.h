// The warehouse for items: more storage places, fetching and using items, and rewards for collecting them.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_C2S_AddWareHouseNum {
    static constexpr uint32_t cmdId = C_2_S_ADD_WAREHOUSE_NUM;
};
struct Packet_S2C_AddWareHouseNum_Result {
    uint8_t result{};  // 0 if the player has got a new place
};
struct Packet_C2S_Accelerate_Warehouse_Cell {
    static constexpr uint32_t cmdId = C_2_S_ACCELERATE_WAREHOUSE_CELL;
};
struct Packet_S2C_AccelerateWarehouseCell {
    int32_t result{};  // above 0 if gold has ended the wait for the next place
};
struct Packet_C2S_Unbind_Warehouse_Cell {
    static constexpr uint32_t cmdId = C_2_S_UNBIND_WAREHOUSE_CELL;
};
struct Packet_S2C_UnbindWarehouseCell {
    uint32_t nextCellId{};
};

struct Packet_C2S_DrawEquipment {
    static constexpr uint32_t cmdId = C_2_S_DRAW_EQUIPMENT;
    uint32_t uniqueId{};
};
struct Packet_C2S_UseChest {
    static constexpr uint32_t cmdId = C_2_S_USE_CHEST;
    uint32_t uniqueId{};
};
struct PatrolReward {
    uint32_t type{}, value{}, count{};
};
struct Packet_S2C_ActivityChest {
    List<PatrolReward, uint32_t> rewards;
};
struct Packet_C2S_StoreReward {
    static constexpr uint32_t cmdId = C_2_S_RECEIVE_STORE_REWARD;
    uint32_t number{};  // number of the reward, from 1
};

}  // namespace Protocol
