#pragma once
#include "net/messages/auctions.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_CrossServerShopAuction s_crossServerShopAuction;            // never read
inline Protocol::Packet_S2C_CrossServerShopAuctionOther s_crossServerShopAuctionOther;  // never read
// Event `ShopAuction`: the highest bid of all players for each lot.
inline Protocol::Packet_S2C_CrossServerShopAuctionOtherInfo s_crossServerShopAuctionOtherInfo;
// Event `ShopAuction`: the player's own bid for each lot.
inline Protocol::Packet_S2C_CrossServerShopAuctionSelfInfo s_crossServerShopAuctionSelfInfo;

}  // namespace GlobelValue

namespace CCDataTools {
// The highest bid for an item, and the player's own bid. Null if the server hasn't sent such a bid.
const Protocol::AuctionOtherInfo* getAuctionOtherInfoById(int id);
const Protocol::AuctionSelfInfo* getAuctionSelfInfoById(int id);
}  // namespace CCDataTools
