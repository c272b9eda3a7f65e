// Workshops and trade on land.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct WorkShopItemInfo {
    uint8_t type{};
    int32_t level{}, stock{}, price{}, progress{};
};
static_assert(wireSize<WorkShopItemInfo> == 17);
struct Packet_S2C_WorkShopInfo {
    uint8_t productionsLeft{};
    uint32_t forcedPrice{};
    uint8_t crit{};
    List<WorkShopItemInfo, uint8_t> items;
};
struct Packet_C2S_WorkShopInfo {
    static constexpr uint32_t cmdId = 359;
};

}  // namespace Protocol
