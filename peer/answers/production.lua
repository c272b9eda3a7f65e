-- The workshop, the smeltery, the melting of crystals, and the caravans. All but the melting have a number of free
-- turns each day.
start(function()
    player.workshop = { silk = 0, level = 3, progress = 2, crit = 0, again = 0 }
    player.smeltery = { quality = byPlayer(1, 7, 120), progress = 0, crit = 0, gold = 0, stock = { byPlayer(0, 2, 10), byPlayer(0, 0, 1) } }
    player.caravan = { merchants = 1 }
end)
daily(function()
    player.production = { made = 0, forced = 0, smelts = 8, smeltsBought = 0, refreshes = 0, sent = 0, sentForGold = 0 }
end)
start(function() player.production.made = byPlayer(0, 5, 5) end)

-- The workshop makes silk, which the player can sell there or ship overseas. He may also have an old stock of pottery,
-- which he can only ship.
local freeProductions, workshopWait, critPrices = 10, 10, { [0] = 0, 1, 3 }
function productionsLeft() return freeProductions - player.production.made end
function silkPrice() return 90 + 10 * player.workshop.level end
local function forcedPrice() return math.min(50, 10 + 2 * player.production.forced) end
local function make(crit, learns)
    local shop, pieces = player.workshop, crit + 1
    shop.silk = shop.silk + pieces
    if learns then shop.progress = shop.progress + pieces end
    if learns and shop.progress >= 2 * shop.level then shop.progress, shop.level = shop.progress - 2 * shop.level, shop.level + 1 end
    did(Task.Workshop)
    return u8(3) .. u8(pieces) .. u32(silkPrice())
end
on(C_2_S_LOAD_WORKSHOP, function()
    local shop = player.workshop
    send(S_2_C_LOAD_WORKSHOP, u8(productionsLeft()), u32(forcedPrice()), u8(shop.crit),
        u8(2), u8(3), i32(shop.level), i32(shop.silk), i32(silkPrice()), i32(shop.progress),
        u8(1), i32(3), i32(player.pottery), i32(120), i32(2))
end)
on(C_2_S_PRODUCT, function(message)
    local _, crit = message:u8(), message:u8()
    if player.production.made >= freeProductions or player.workshop.again > now() + 1 or not charge(Gold, critPrices[crit]) then return end
    player.production.made, player.workshop.again = player.production.made + 1, now() + workshopWait
    send(S_2_C_PRODUCT, make(crit, true), u32(workshopWait))
end)
on(C_2_S_FORCE_PRODUCT, function(message)
    local _, crit = message:u8(), ({ [0] = 1, 0, 2 })[message:u8()]
    if not charge(Gold, forcedPrice()) then return end
    if not charge(Gold, critPrices[crit]) then crit = 0 end
    player.production.forced = player.production.forced + 1
    local building = rowOf(player.buildings, 18, "type")
    local made = make(crit, player.workshop.level < (building and building.level or 0))
    send(S_2_C_FORCE_PRODUCT, made, u32(forcedPrice()))
end)
on(C_2_S_SALE, function()
    local pieces = player.workshop.silk
    player.workshop.silk = 0
    grant(Silver, pieces * silkPrice())
    send(S_2_C_SALE, u8(3), u8(pieces > 0 and 0 or 1))
end)
on(C_2_S_WORKSHOP_SELECT_CRIT, function(message)
    player.workshop.crit = message:u8()
    send(S_2_C_WORKSHOP_SELECT_CRIT, u8(player.workshop.crit))
end)

-- The smeltery makes iron. For 2 gold, the option `crit` doubles it. For 5 gold, the option `gold` adds a bar of gold,
-- which the player can sell for silver.
local function smeltPrice() return 10 + 5 * player.production.smeltsBought end
local function metals() return rows(u16, player.smeltery.stock, u32) end
on(C_2_S_LOAD_SMELT_INFO, function()
    local it = player.smeltery
    send(S_2_C_LOAD_SMELT_INFO, u32(player.production.smelts), u16(smeltPrice()), u32(it.progress), u32(it.quality), u8(it.crit),
        u8(it.gold), metals())
end)
for id, option in pairs { [C_2_S_SMELT_SELECT_CRIT] = "crit", [C_2_S_SMELT_SELECT_GOLD] = "gold" } do
    on(id, function()
        player.smeltery[option] = 1 - player.smeltery[option]
        send(option == "crit" and S_2_C_SMELT_SELECT_CRIT or S_2_C_SMELT_SELECT_GOLD, u8(player.smeltery[option]))
    end)
end
on(C_2_S_DO_SMELT, function()
    local it = player.smeltery
    local isDone = player.production.smelts > 0 and charge(Gold, 2 * it.crit + 5 * it.gold)
    if isDone then
        did(Task.Smelt)
        player.production.smelts, it.progress = player.production.smelts - 1, it.progress + 1 + it.crit
        it.stock = { it.stock[1] + 1 + it.crit, it.stock[2] + it.gold }
        if it.progress >= 2 * it.quality then it.progress, it.quality = it.progress - 2 * it.quality, it.quality + 1 end
    end
    send(S_2_C_DO_SMELT, u8(isDone and 1 or 0), u32(player.production.smelts), u32(it.progress), u32(it.quality), metals())
end)
on(C_2_S_SMELT_BUY_TIMES, function()
    if charge(Gold, smeltPrice()) then player.production.smelts, player.production.smeltsBought = player.production.smelts + 1, player.production.smeltsBought + 1 end
    send(S_2_C_SMELT_BUY_TIMES, u32(player.production.smelts), u32(smeltPrice()))
end)
on(C_2_S_SELL_SMELT, function(message)
    local it, isGold = player.smeltery, message:u8()
    -- The game shows the silver before the sale, so this must be the game's formula (CSmeltingDialog.cpp). It uses the
    -- levels of the workshop (18) and the forge (29), the yield of the levy (700), and the lord's skill 23.
    local forge = building(29) or { level = 1 }
    local unit = (building(18).level / 1000 + 1) * 1300 * (isGold == 1 and 101 or it.quality / 2 + 1) * (forge.level * 0.0045 + 1)
    local silver = math.floor(math.floor(math.floor(it.stock[isGold + 1] * unit) * 700 / 1500) * (1 + 0.01 * lordSkill(23)))
    it.stock[isGold + 1] = 0
    grant(Silver, silver)
    send(S_2_C_SELL_SMELT, u8(isGold), u32(silver))
end)

-- Melts crystals from the tower into souls. A higher mode brings more, but costs gold for each crystal. Without this
-- gold, the plain mode is used.
on(C_2_S_LOAD_TOWER_MELT_INFO, function() send(S_2_C_LOAD_TOWER_MELT_INFO, u32(owned(Souls)), u32(owned(Crystals))) end)
on(C_2_S_MELT_SOUL, function(message)
    local mode, count = message:u8(), math.min(message:u32(), owned(Crystals))
    if not charge(Gold, mode * count) then mode = 0 end
    trade({ Crystals, count }, { Souls, 10 * count * (mode + 1) })
    send(S_2_C_MELT_SOUL, u32(10 * count * (mode + 1)))
end)

-- The caravans. Each refresh adds a merchant, up to four.
local function sendCaravan()
    send(S_2_C_ETCHED_HOUSE_CARAVAN_INFO, u32(2 ^ player.caravan.merchants - 1), u32(player.production.refreshes),
        u32(player.production.sent), u32(player.production.sentForGold))
end
local function dispatch()
    local kind, merchants = player.production.sent % 3, player.caravan.merchants
    local reward = { 29 + kind, 1 + 4 * kind, merchants == 4 and 6 or merchants }
    player.production.sent = player.production.sent + 1
    trade(nil, reward, Task.Caravan)
    send(S_2_C_ETCHED_HOUSE_CARAVAN_DISPATCH, u32(reward[1]), u32(reward[2]), u32(reward[3]))
end
on(C_2_S_ETCHED_HOUSE_CARAVAN_DISPATCH_INFO, function()
    if player.production.refreshes == 0 then player.caravan.merchants = 1 end
    sendCaravan()
end)
on(C_2_S_ETCHED_HOUSE_CARAVAN_DISPATCH, function() if player.production.sent < 30 then dispatch() end end)
on(C_2_S_ETCHED_HOUSE_CARAVAN_REFRESH, function()
    if player.caravan.merchants < 4 and charge(Gold, player.production.refreshes > 0 and 20 or 0) then
        player.caravan.merchants, player.production.refreshes = player.caravan.merchants + 1, player.production.refreshes + 1
    end
    sendCaravan()
end)
on(C_2_S_ETCHED_HOUSE_CARAVAN_DISPATCH_BUY, function()
    if charge(Gold, math.min(100, 20 * (player.production.sentForGold + 1))) then
        player.production.sentForGold = player.production.sentForGold + 1
        dispatch()
    end
    sendCaravan()
end)
