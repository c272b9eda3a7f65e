#pragma once
#include "net/messages/market.h"

namespace GlobelValue {

// Reply when the player buys food on the market: the amount that he has traded so far.
inline Protocol::Packet_S2C_BuyFood buyFood;
// Reply when the player buys food on the black market: 0 if accepted.
inline Protocol::Packet_S2C_BuyIllegalMarketFood buyIllegalMarketFood;
// The current price of food on the market, and how much food the player has traded so far.
inline Protocol::Packet_S2C_LoadMarketInfo loadMarketInfo;
// Reply when the player sells food on the market: the amount that he has traded so far.
inline Protocol::Packet_S2C_SaleFood saleFood;
// Amount of food that the player has bought and sold so far. The market allows him only a limited amount.
inline int32_t currFoodNums = 0;

}  // namespace GlobelValue
