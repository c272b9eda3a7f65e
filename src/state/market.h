#pragma once
#include "net/messages/market.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_BuyFood buyFood;
extern Protocol::Packet_S2C_BuyIllegalMarketFood buyIllegalMarketFood;
extern Protocol::Packet_S2C_LoadMarketInfo loadMarketInfo;
extern Protocol::Packet_S2C_SaleFood saleFood;
inline int32_t currFoodNums = 0;

}  // namespace GlobelValue
