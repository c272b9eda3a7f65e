#pragma once
#include "net/messages/auctions.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_CrossServerShopAuction s_crossServerShopAuction;            // unused
inline Protocol::Packet_S2C_CrossServerShopAuctionOther s_crossServerShopAuctionOther;  // unused
// The highest bid of all players for each lot in the event `ShopAuction`.
inline Protocol::Packet_S2C_CrossServerShopAuctionOtherInfo s_crossServerShopAuctionOtherInfo;
// The player's own bids in the event `ShopAuction`.
inline Protocol::Packet_S2C_CrossServerShopAuctionSelfInfo s_crossServerShopAuctionSelfInfo;

}  // namespace GlobelValue
