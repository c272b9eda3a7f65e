// The market, where the player buys and sells food.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_C2S_LoadMarketInfo {
    static constexpr uint32_t cmdId = C_2_S_LOAD_MARKET_INFO;
};
struct Packet_C2S_BuyFood {
    static constexpr uint32_t cmdId = C_2_S_BUY_FOOD;
    int32_t amount{};
};
struct Packet_C2S_SaleFood {
    static constexpr uint32_t cmdId = C_2_S_SALE_FOOD;
    int32_t amount{};
};
struct Packet_C2S_BuyIllegalMarketFood {
    static constexpr uint32_t cmdId = C_2_S_BUY_ILLEGALMARK_FOOD;
    int32_t amount{};
};

struct Packet_S2C_LoadMarketInfo {
    double price{};     // silver for one unit of food
    uint32_t traded{};  // food that counts towards the player's trade limit; purchases on the black market don't
    uint8_t trend{};    // 1 if the price has risen
};
static_assert(wireSize<Packet_S2C_LoadMarketInfo> == 13);

struct Packet_S2C_BuyFood {
    uint32_t traded{};  // food that the player has traded, including this purchase
};
struct Packet_S2C_SaleFood {
    uint32_t traded{};
};
struct Packet_S2C_BuyIllegalMarketFood {
    uint8_t result{};  // 0 for success
};

}  // namespace Protocol
