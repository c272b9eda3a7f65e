#pragma once
#include "net/messages/market.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_BuyFood buyFood;  // reply to a purchase of food
// Reply to a purchase of food on the black market: 0 if accepted.
inline Protocol::Packet_S2C_BuyIllegalMarketFood buyIllegalMarketFood;
inline Protocol::Packet_S2C_LoadMarketInfo loadMarketInfo;  // the price of food today
inline Protocol::Packet_S2C_SaleFood saleFood;              // reply to a sale of food
inline int32_t currFoodNums = 0;  // food that the player has already traded, for which there is a limit

}  // namespace GlobelValue
