-- The market sells and buys food. If the player can't pay for the whole amount, he gets as much as he can pay for.
local prices = { 1.5, 1.7, 1.4, 1, 0.8, 1.2 } -- silver for one food, on six days in turn
start(function() player.market = { day = 0 } end)
daily(function()
    local market = player.market
    local before = prices[market.day] or 0
    market.day, market.traded = market.day % #prices + 1, 0
    market.price = prices[market.day]
    market.rises = market.price > before and 1 or 0
end)
start(function() player.market.traded = byPlayer(0, 20000, 20000) end)

on(C_2_S_LOAD_MARKET_INFO, function()
    local market = player.market
    send(S_2_C_LOAD_MARKET_INFO, f64(market.price), u32(market.traded), u8(market.rises))
end)

local function buy(amount, price)
    amount = math.min(amount, math.floor(player.silver / price))
    return trade({ Silver, math.ceil(amount * price) }, { Food, amount }, Task.Trade) and amount or 0
end
on(C_2_S_BUY_FOOD, function(message)
    local market = player.market
    market.traded = market.traded + buy(message:u32(), market.price)
    send(S_2_C_BUY_FOOD, u32(market.traded))
end)
on(C_2_S_SALE_FOOD, function(message)
    local market, amount = player.market, math.min(message:u32(), player.food)
    trade({ Food, amount }, { Silver, amount * market.price }, Task.Trade)
    market.traded = market.traded + amount
    send(S_2_C_SALE_FOOD, u32(market.traded))
end)
on(C_2_S_BUY_ILLEGALMARK_FOOD, function(message)
    buy(message:u32(), 2 * player.market.price)
    send(S_2_C_BUY_ILLEGALMARK_FOOD, u8(0))
end)
