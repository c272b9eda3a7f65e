/*
 * Ties four market messages, the info and the answers to food trades, to their globals.
 */
#include "state/market.h"

#include "net/Handlers.h"

static const Handlers market{
    keep<&GlobelValue::loadMarketInfo>(S_2_C_LOAD_MARKET_INFO),
    keep<&GlobelValue::buyFood>(S_2_C_BUY_FOOD),
    keep<&GlobelValue::saleFood>(S_2_C_SALE_FOOD),
    keep<&GlobelValue::buyIllegalMarketFood>(S_2_C_BUY_ILLEGALMARK_FOOD),
};
