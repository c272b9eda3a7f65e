-- The ancient cities. Each run through a city has the same encounters. At the end of a run, the player gets what he has
-- found, even if he flees from an army. If an army beats him, his finds cost gold. If he closes the dialog during a
-- run, he gets nothing.
local Spoils, Chest = 3, 4
local route = { { "nothing", "army", "chest" }, { "player", "chest" }, { "merchant", "chest" }, { "goldMerchant", "chest" },
    { "army", "chest" }, { "room" }, { "chest" } }
start(function()
    player.ancientCities = { { id = 1, stage = byPlayer(0, 3, 7), reward = byPlayer(0, 0, 1) } }
end)
daily(function() player.ancientEntries = { used = 0, bought = 0 } end)
start(function() player.ancientEntries.used = 1 end)

on(C_2_S_ANCIENT_CITY_ENTER, function()
    local entries, run = player.ancientEntries, player.ancientRun
    player.ancientRun = nil
    if run and run.found[1] then -- the run was cut off, for example by a lost connection
        writeLetter("Finds", "Your men have brought out what you had found.", run.found)
    end
    send(S_2_C_ANCIENT_CITY_ENTER, u32(entries.used), u32(entries.bought), rows(i16, player.ancientCities, function(city)
        return u32(city.id), u8(city.stage), u8(city.reward)
    end))
end)
on(C_2_S_ANCIENT_CITY_BUY_TIMES, function()
    if charge(Gold, 10) then player.ancientEntries.bought = player.ancientEntries.bought + 1 end
    send(S_2_C_ANCIENT_CITY_BUY_TIMES, u32(player.ancientEntries.bought))
end)
on(C_2_S_ANCIENT_CITY_GET_FIRST_PASS_REWARD, function(message)
    local city = rowOf(player.ancientCities, message:u32(), "id")
    if not city or city.reward ~= 1 then return end
    city.reward = 2
    grant(rowOf(tableOf("Ancient_1_4_8"), city.id))
    send(S_2_C_ANCIENT_CITY_GET_FIRST_PASS_REWARD, u32(city.id))
end)

-- A run through a city

local function during(answer)
    return function(message)
        if player.ancientRun then answer(player.ancientRun, message) end
    end
end
local function listed(rewards, rate) return rows(i16, rewards, function(one) return u16(one[1]), u32(0), u32(one[2] * (rate or 1)) end) end
local function find(run, source, rewards)
    for _, one in ipairs(rewards) do
        local id, count = unpack(one)
        local held = rowOf(run.found, id, 1)
        if held then held[2] = held[2] + count else table.insert(run.found, { id, count }) end
    end
    if source == Chest then send(S_2_C_ANCIENT_CITY_MEET_TREASURE, listed(run.found)) end
    send(S_2_C_ANCIENT_CITY_GET_REWARD, u8(source), listed(rewards))
end
local function pay(run)
    for _, one in ipairs(run.found) do grant(one[1], one[2] * run.rate) end
    player.ancientRun = nil
end
local function clear(run)
    local city = rowOf(player.ancientCities, run.city, "id")
    if not city then
        city = { id = run.city, stage = 0, reward = 0 }
        table.insert(player.ancientCities, city)
    end
    city.stage = math.max(city.stage, run.stage)
    if city.stage >= 6 and city.reward == 0 then city.reward = 1 end
end

on(C_2_S_ANCIENT_CITY_SWEEP, function()
    player.isSweepingAncient = charge(Gold, 5)
    if player.isSweepingAncient then send(S_2_C_ANCIENT_CITY_SWEEP) end
end)
on(C_2_S_ANCIENT_CITY_ENTER_SCENE, function(message)
    local city, stage, isPaid = message:u16(), message:u8(), message:u8() == 1
    if stage == 1 then
        if not trade({ { Orders, 6 }, { Gold, isPaid and 10 or 0 } }, {}, Task.AncientCity) then return end
        local entries = player.ancientEntries
        entries.used, entries.bought = entries.used + 1, entries.bought + (isPaid and 1 or 0)
        player.ancientRun = { city = city, detours = 0, found = {}, rate = 1, bonus = 0, retries = 0, isSwept = player.isSweepingAncient }
        player.isSweepingAncient = false
    end
    local run = player.ancientRun
    if not run or not route[stage] then return end
    run.stage, run.step = stage, 0
    send(S_2_C_ANCIENT_CITY_ENTER_SCENE, u16(run.detours), u8(stage))
end)
local meetings = {
    nothing = function() send(S_2_C_ANCIENT_CITY_MOVE, u8(0)) end,
    army = function() send(S_2_C_ANCIENT_CITY_MEET_NPC, u8(0)) end,
    player = function() send(S_2_C_ANCIENT_CITY_MEET_PLAYER, text(36, lords[30].name), u16(lords[30].level), u32(lords[30].force),
        u32(lords[30].general)) end,
    merchant = function(run) run.shop, run.sold = "AncientTrader", {} send(S_2_C_ANCIENT_CITY_MEET_MERCHANT) end,
    goldMerchant = function(run) run.shop, run.sold = "AncientGoldTrader", {} send(S_2_C_ANCIENT_CITY_MEET_GOLD_MERCHANT) end,
    room = function(run) clear(run) send(S_2_C_ANCIENT_CITY_MEET_SECRET_ROOM, u8(1)) end,
    chest = function(run) clear(run) find(run, Chest, { { Pearl, run.stage }, { Jade, run.stage }, { Censer, run.stage } }) end,
}
on(C_2_S_ANCIENT_CITY_MOVE, during(function(run)
    run.step = run.step + 1
    local meeting = route[run.stage][run.step]
    if meeting then meetings[meeting](run) end
end))
on(C_2_S_ANCIENT_CITY_QUIT_SCENE, function()
    player.ancientRun = nil
    send(S_2_C_ANCIENT_CITY_QUEST_TIMES, u32(player.ancientEntries.used), u32(player.ancientEntries.bought))
end)

local function garrisonOf(run)
    local layer = childrenOf(rowOf(tableOf("Ancient_1_4_8"), run.city), "Layer")[run.stage]
    return childrenOf(layer, "Troop")[1]
end
local function battle(run, opponent, enemy)
    local isWon, report = fightOut(inspired(me(), 10 * run.bonus), enemy)
    sendBattle(isWon, report)
    send(S_2_C_ANCIENT_CITY_BATTLE_RES, u8(opponent), u8(isWon and 1 or 0))
    return isWon
end
on(C_2_S_ANCIENT_CITY_ATTACK, during(function(run)
    if not run.isBeaten then
        run.isBeaten = not battle(run, 0, garrisonOf(run))
        return
    end
    if not charge(Gold, math.min(20, 5 * (run.retries + 1))) then return end
    run.isBeaten, run.retries = false, run.retries + 1
    meetings.army()
end))
on(C_2_S_ANCIENT_CITY_INSPIRE, during(function(run)
    if not charge(Gold, 5) then return send(S_2_C_ANCIENT_CITY_INSPIRE, u8(0), u8(0), u8(0)) end
    run.bonus = run.bonus + 1
    send(S_2_C_ANCIENT_CITY_INSPIRE, u8(1), u8(1 - run.bonus % 2), u8(math.ceil(run.bonus / 2)))
end))
on(C_2_S_ANCIENT_CITY_DETOUR, during(function(run)
    if not run.isSwept and not charge(Gold, 20 + 10 * run.detours) then return end
    run.detours = run.detours + 1
    send(S_2_C_ANCIENT_CITY_DETOUR, u32(0))
end))
unanswered(C_2_S_ANCIENT_CITY_CHALLENGE, during(function(run, message)
    if message:u8() == 0 then return end
    if battle(run, 1, lords[30]) then return find(run, Spoils, { { Wine, 2 } }) end
    local held = rowOf(run.found, Censer, 1)
    if held then held[2] = held[2] - 1 end
    if held and held[2] == 0 then takeOut(run.found, held) end
    send(S_2_C_ANCIENT_CITY_GET_LOSE_JADE, u16(Censer))
end))
on(C_2_S_ANCIENT_CITY_REPAIR_SECRET_ROOM, during(function() if charge(Gold, 5) then send(S_2_C_ANCIENT_CITY_REPAIR_SECERT_ROOM) end end))

-- The merchants whom the player meets

local function sell(run, goods, amount)
    local sold = run.sold[goods.ident] or 0
    local price = { run.shop == "AncientTrader" and OrangeJade or Gold, math.ceil(amount * goods.cost / goods.exchange) }
    if sold + amount > goods.qtyLimit or not trade(price, { goods.type, amount }) then return false end
    run.sold[goods.ident] = sold + amount
    return true
end
on(C_2_S_ANCIENT_CITY_EXCHANGE, during(function(run, message)
    local goods = run.shop and rowOf(tableOf(run.shop), message:u32())
    if goods and sell(run, goods, message:u32()) then send(S_2_C_ANCIENT_CITY_EXCHANGE, u32(goods.ident), u32(0)) end
end))
on(C_2_S_ANCIENT_CITY_GOLD_MERCHANT_BUY_ALL, during(function(run)
    local price = 0
    for _, goods in ipairs(tableOf(run.shop)) do price = price + (goods.qtyLimit - (run.sold[goods.ident] or 0)) * goods.cost / goods.exchange end
    if not canPay(Gold, math.ceil(price)) then return end
    for _, goods in ipairs(tableOf(run.shop)) do sell(run, goods, goods.qtyLimit - (run.sold[goods.ident] or 0)) end
    send(S_2_C_ANCIENT_CITY_GOLD_MERCHANT_BUY_ALL)
end))

-- The end of a run

on(C_2_S_ANCIENT_CITY_CHANGE_REWARD, during(function(run, message)
    local isCheap = message:u8() == 1
    if charge(Gold, isCheap and 20 or 100) then run.rate = math.min(5, run.rate + (isCheap and 1 or 3)) end
    send(S_2_C_ANCIENT_CITY_CHANGE_REWARD, u32(run.rate))
end))
on({ C_2_S_ANCIENT_CITY_ESCAPE, C_2_S_ANCIENT_CITY_GET_REWARD }, during(function(run)
    pay(run)
    send(S_2_C_ANCIENT_CITY_GET_REWARD, u8(Chest), listed(run.found, run.rate))
end))
on(C_2_S_ANCIENT_CITY_FIND_REWARD, during(function(run)
    if not charge(Gold, 20) then return end
    pay(run)
    send(S_2_C_ANCIENT_CITY_FIND_REWARD)
end))
