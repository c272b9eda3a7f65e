// The auction between servers: their players bid for the same items.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct AuctionSelfInfo {
    uint32_t itemId{}, gold{};
};
static_assert(wireSize<AuctionSelfInfo> == 8);
struct AuctionOtherInfo {
    uint32_t itemId{}, gold{};  // the item, and the highest bid for it
    Text<36> name;
    Text<48> server;
};
static_assert(wireSize<AuctionOtherInfo> == 96);

struct Packet_S2C_CrossServerShopAuctionSelfInfo {
    List<AuctionSelfInfo, uint32_t> bids;
};
struct Packet_S2C_CrossServerShopAuctionOtherInfo {
    uint32_t unknown{};
    List<AuctionOtherInfo, uint32_t> bids;
};

struct Packet_C2S_CrossServerShopAuction {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_SHOP_AUCTION;
    uint32_t itemId{}, gold{};
};
// The answer to the player's bid. Nothing uses the value.
struct Packet_S2C_CrossServerShopAuction {
    uint32_t value{};
};
// Tells the game that the auction has changed. Nothing uses the value.
struct Packet_S2C_CrossServerShopAuctionOther {
    uint32_t value{};
};

}  // namespace Protocol
