#include "net/messages/market.h"

#include "net/Handlers.h"

using namespace Protocol;

Packet_S2C_LoadMarketInfo GlobelValue::loadMarketInfo;
Packet_S2C_BuyFood GlobelValue::buyFood;
Packet_S2C_SaleFood GlobelValue::saleFood;
Packet_S2C_BuyIllegalMarketFood GlobelValue::buyIllegalMarketFood;

static const Handlers market{
    keep<&GlobelValue::loadMarketInfo>(2347),
    keep<&GlobelValue::buyFood>(2348),
    keep<&GlobelValue::saleFood>(2349),
    keep<&GlobelValue::buyIllegalMarketFood>(2350),
};
