#pragma once
#include "net/messages/auctions.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_CrossServerShopAuction s_crossServerShopAuction;            // unused
inline Protocol::Packet_S2C_CrossServerShopAuctionOther s_crossServerShopAuctionOther;  // unused
// The highest bid for each lot.
inline Protocol::Packet_S2C_CrossServerShopAuctionOtherInfo s_crossServerShopAuctionOtherInfo;
inline Protocol::Packet_S2C_CrossServerShopAuctionSelfInfo s_crossServerShopAuctionSelfInfo;  // the player's own bids

}  // namespace GlobelValue
