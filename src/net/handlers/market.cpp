#include "state/market.h"

#include "net/Handlers.h"

using namespace Protocol;

Packet_S2C_LoadMarketInfo GlobelValue::loadMarketInfo;
Packet_S2C_BuyFood GlobelValue::buyFood;
Packet_S2C_SaleFood GlobelValue::saleFood;
Packet_S2C_BuyIllegalMarketFood GlobelValue::buyIllegalMarketFood;

static const Handlers market{
    keep<&GlobelValue::loadMarketInfo>(S_2_C_LOAD_MARKET_INFO),
    keep<&GlobelValue::buyFood>(S_2_C_BUY_FOOD),
    keep<&GlobelValue::saleFood>(S_2_C_SALE_FOOD),
    keep<&GlobelValue::buyIllegalMarketFood>(S_2_C_BUY_ILLEGALMARK_FOOD),
};
