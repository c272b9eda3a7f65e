// The player's workshop, and the warehouse for his resources.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct WorkShopItemInfo {
    uint8_t type{};
    int32_t level{}, stock{}, price{}, progress{};
    bool operator==(const WorkShopItemInfo&) const = default;
};
static_assert(wireSize<WorkShopItemInfo> == 17);
struct Packet_S2C_WorkShopInfo {
    uint8_t productionsLeft{};
    uint32_t forcedPrice{};
    uint8_t crit{};
    List<WorkShopItemInfo, uint8_t> items;
};
struct Packet_C2S_WorkShopInfo {
    static constexpr uint32_t cmdId = C_2_S_LOAD_WORKSHOP;
};

struct Packet_C2S_Load_Resourece_Warehouse {
    static constexpr uint32_t cmdId = C_2_S_LOAD_RESOURCE_WAREHOUSE;
};
struct Packet_S2C_LoadResourceWarehouse {
    Text<2000> text;  // JSON with amounts of resources and lists of things
};
struct Packet_S2C_ResourcesInfo {
    uint32_t value{};  // the value isn't used; the message tells that the contents of the warehouse have changed
};
struct Packet_C2S_UseCashGift {
    static constexpr uint32_t cmdId = C_2_S_USE_CASH_GIFT;
};
struct Packet_S2C_UseCashGift {
    uint32_t amount{}, vipLevel{};  // gold that is added to the account's payments, and the account's new VIP level
};

}  // namespace Protocol
