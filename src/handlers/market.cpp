/*
 * Keeps the server's answers about the market and the food trades, and resets `currFoodNums` for
 * another role.
 */
#include "state/market.h"

#include "net/Handlers.h"

static const Handlers NAMELESS{
    keep<&G::loadMarketInfo>(S_2_C_LOAD_MARKET_INFO),
    keep<&G::buyFood>(S_2_C_BUY_FOOD),
    keep<&G::saleFood>(S_2_C_SALE_FOOD),
    keep<&G::buyIllegalMarketFood>(S_2_C_BUY_ILLEGALMARK_FOOD),
};
static const Until NAMELESS(AnotherRole, G::currFoodNums);
