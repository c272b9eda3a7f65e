/*
 * Declares four messages about the auction as shared variables, so that code can use them after
 * including only this header.
 */
#pragma once
#include "net/messages/auction.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_CrossServerShopAuction s_crossServerShopAuction;
extern Protocol::Packet_S2C_CrossServerShopAuctionOther s_crossServerShopAuctionOther;
extern Protocol::Packet_S2C_CrossServerShopAuctionOtherInfo s_crossServerShopAuctionOtherInfo;
extern Protocol::Packet_S2C_CrossServerShopAuctionSelfInfo s_crossServerShopAuctionSelfInfo;

}  // namespace GlobelValue
