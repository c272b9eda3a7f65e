-- The war for the world: plots, which the player buys to get an advantage, and scourges, which are hordes at his bases.
-- A fight against a scourge costs war orders.
local vipUses = { [0] = 2, 3, 4, 5, 6, 8, 10, 12, 16, 25, 50 }
local replaces = { [19] = { 14 }, [20] = { 11 }, [21] = { 11, 20 }, [22] = { 17 }, [23] = { 17, 22 }, [25] = { 15 }, [26] = { 15, 25 } }
local needsCity = { [1] = true, [2] = true, [5] = true, [7] = true, [8] = true, [9] = true, [10] = true }
local noSuchPlot, noUseLeft, cannotPay = 2, 3, 4

local function forArmies(change)
    for _, army in ipairs(worldWar.armies()) do change(army) end
end
local function takeEffect(plot, cityId)
    local war, id = player.worldWar, plot.ident
    local city, seconds = war.cities[cityId], 3600 * plot.plotDuration
    local running
    for i = #war.plots, 1, -1 do
        local one = war.plots[i]
        if one.id == id and one.city == cityId then running = one end
        for _, weaker in ipairs(replaces[id] or {}) do
            if one.id == weaker then table.remove(war.plots, i) end
        end
    end
    if seconds > 0 then
        if not running then running = { id = id, city = cityId, ends = 0 } table.insert(war.plots, running) end
        running.ends = math.max(running.ends, now()) + seconds
    end
    if id == 2 then city.defence, city.mended = worldWar.defence(cityId) + 5, city.mended + 1 end
    if id == 5 then city.defence, city.struck = math.max(worldWar.defence(cityId) - 5, worldWar.cityRow(cityId).defend / 5), city.struck + 1 end
    if id == 3 then forArmies(function(army) army.arrives = army.arrives and now() end) end
    if id == 4 then
        forArmies(function(army) army.injury = 0 end)
        for _, army in ipairs(war.reserves) do army.injury = 0 end
        -- After this plot, the game requests the armies again, but not the reserves.
        worldWar.sendReserves()
        worldWar.healGenerals()
    end
    if id == 18 then forArmies(function(army) army.bonus = 2 end) end
    if id == 6 or id == 7 then grant("warFood", plot.value1) end
    if id >= 8 and id <= 10 then city.plots[id] = running.ends end
    if needsCity[id] then send(S_2_C_WORLD_CITY_USE_PLOT_SYNC, u32(war.lord), u32(id), u32(0), u32(cityId)) end
end
on(C_2_S_WORLD_CITY_USE_PLOT, function(message)
    local war, id, withFood, cityId = player.worldWar, message:u32(), message:u32() == 1, message:u32()
    local plot, city = rowOf(tableOf("Plot150"), id), war.cities[cityId]
    local function answer(result) send(S_2_C_WORLD_CITY_USE_PLOT, u32(result), u32(0), u32(id), u32(0), u32(cityId)) end
    local function refuse(code)
        send(S_2_C_WORLD_CITY_ERRINFO, u32(code))
        answer(1)
    end
    if not plot or plot[withFood and "costFoodEnable" or "costGoldEnable"] == 0 or needsCity[id] and not city then return refuse(noSuchPlot) end
    if war.plotUses >= 3 + (vipUses[player.vip] or 0) then return refuse(noUseLeft) end
    local fee = math.max(0, math.min(10 * war.plotUses - 20, 50))
    local surcharge = (id == 2 and city.mended > 10 or id == 5 and city.struck > 10) and 25 or 0
    if not charge { { Gold, fee + surcharge + (withFood and 0 or plot.costGold) }, { "warFood", withFood and plot.costFood or 0 } } then
        return refuse(cannotPay)
    end
    war.plotUses = war.plotUses + 1
    if plot.gainContribution > 0 then war.contribution = war.contribution + plot.gainContribution + 3 * fee end
    takeEffect(plot, cityId)
    answer(0)
    worldWar.sendPlayer()
end)

on(C_2_S_WORLD_CITY_BATTLE_ORDER_BUY, function()
    local war = player.worldWar
    if war.ordersBought < math.max(1, 2 * player.vip) and charge(Gold, math.min(10 * (war.ordersBought + 1), 100)) then
        war.ordersBought = war.ordersBought + 1
        return grant("warOrders", 20)
    end
    worldWar.sendOrders()
end)

on(C_2_S_WORLD_CITY_SEARCH_SCOURGE, function()
    local war, place = player.worldWar, nil
    for _, base in ipairs(war.bases) do
        if not rowOf(war.scourges, base.city, "city") then place = place or base.city end
    end
    local allowed = player.vip >= 8 and 10 or player.vip >= 5 and 5 or player.vip >= 3 and 2 or 0
    local count = war.freeSearches < 3 and "freeSearches" or "vipSearches"
    if place and (count == "freeSearches" or war.vipSearches < allowed and charge(Gold, 10 * (war.vipSearches + 1))) then
        local events = tableOf("ScourgeEvent")
        table.insert(war.scourges, { city = place, event = events[(war.freeSearches + war.vipSearches) % #events + 1].ident, isNew = true })
        war[count] = war[count] + 1
    end
    worldWar.sendScourges()
end)
-- Fights a scourge, or defeats it with gold. The game subtracts the war orders by itself when it gets the answer, so
-- don't send their new number.
on(C_2_S_WORLD_CITY_BATTLE_SCOURGE, function(message)
    local war, cityId, withGold = player.worldWar, message:u32(), message:u32()
    local scourge, at = rowOf(war.scourges, cityId, "city")
    if not (scourge and canPay("warOrders", 20) and charge(Gold, withGold == 1 and 20 or 0)) then return send(S_2_C_WORLD_CITY_BATTLE_SCOURGE, u32(0), u32(withGold)) end
    chargeUntold("warOrders", 20)
    local event, rewards = rowOf(tableOf("ScourgeEvent"), scourge.event), {}
    for i, reward in ipairs(childrenOf(withGold == 1 and childrenOf(event, "GoldReward")[1] or event, "Reward")) do
        rewards[i] = { reward.costType, math.floor(playerLevel() * reward.value) }
    end
    if withGold == 1 then
        grant(rewards)
    else
        local isWon, report = fightOut(me(), { name = event.armyName, level = 80 }, { gains = goods(rewards) })
        sendBattle(isWon, report)
        if not isWon then return end
    end
    table.remove(war.scourges, at)
    send(S_2_C_WORLD_CITY_BATTLE_SCOURGE, u32(cityId), u32(withGold))
end)
