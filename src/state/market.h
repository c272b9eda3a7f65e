#pragma once
#include "net/messages/market.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_BuyFood buyFood;
inline Protocol::Packet_S2C_BuyIllegalMarketFood buyIllegalMarketFood;
inline Protocol::Packet_S2C_LoadMarketInfo loadMarketInfo;
inline Protocol::Packet_S2C_SaleFood saleFood;
inline int32_t currFoodNums = 0;

}  // namespace GlobelValue
