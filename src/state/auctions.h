#pragma once
#include "net/messages/auctions.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_CrossServerShopAuction s_crossServerShopAuction;
inline Protocol::Packet_S2C_CrossServerShopAuctionOther s_crossServerShopAuctionOther;
inline Protocol::Packet_S2C_CrossServerShopAuctionOtherInfo s_crossServerShopAuctionOtherInfo;
inline Protocol::Packet_S2C_CrossServerShopAuctionSelfInfo s_crossServerShopAuctionSelfInfo;

}  // namespace GlobelValue
