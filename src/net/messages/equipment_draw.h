// In a draw, the player wins equipment and other rewards.
#pragma once
#include "net/messages/items.h"

namespace Protocol {

struct Packet_C2S_AppointItem {  // the server decides if the draw is free
    static constexpr uint32_t cmdId = C_2_S_APPOINT_ITEM;
    enum Currency : uint32_t { ForSilver = 1, ForGold };
    uint32_t currency{}, isTen{};
};
struct AppointItem {
    uint32_t type{};
    uint32_t value{};  // for an item, its unique id
    uint32_t amount{};
};
struct Packet_S2C_AppointItem_Result {
    int32_t freeSilverUsed{};
    CoolDown goldWait;
    List<AppointItem> rewards;
};
struct Packet_S2C_LoadAppointInfo {
    int32_t freeSilverUsed{};
    CoolDown goldWait;  // until the next draw for gold is free
};

struct Packet_C2S_SaleEquipmentFromWareHouse {
    static constexpr uint32_t cmdId = C_2_S_SALE_EQUIPMENT_FROM_WAREHOUSE;
    uint32_t uniqueId{};
};

}  // namespace Protocol
