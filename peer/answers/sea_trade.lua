-- The harbour: ships, the fleet, technology and training at sea, voyages, and the pirates.
start(function()
    player.ships = byPlayer({ { 1, 2000 } }, { { 1, 2000 } }, { { 1, 2000 }, { 3, 1000 } }) -- id and durability
    player.fleetSync, player.seaTechs = 0, { 0, 0, 0, 0, 0, 0 }
    player.pottery = byPlayer(0, 0, 12)
    player.sea = { towed = {}, score = 0 }
    if player.kind == "veteran" then table.insert(player.resources["24"], { 11, 1 }) end
end)
daily(function() player.sea.voyages, player.sea.tows, player.sea.raids = 5, 5, 5 end)
local function left(time) return math.max(0, (time or 0) - now()) end

-- The shipyard and the fleet
on(C_2_S_SHIP_LOAD_INFO, function()
    sendShipMaterials()
    send(S_2_C_SHIP_LOAD_INFO, rows(u16, player.ships, function(ship) return u32(ship[1]), u32(ship[2]) end))
end)
on(C_2_S_SHIP_MANUFACTURE, function(message)
    local id, isForGold = message:u32(), message:u32() == 2
    local ship = rowOf(tableOf("Ship"), id)
    local price, needed, missing = isForGold and {} or { { Silver, ship.cost } }, 0, 0
    for i, part in ipairs(childrenOf(childrenOf(ship, "Materials")[1], "Material")) do
        local used = isForGold and math.min(part.num, owned(Material, part.type)) or part.num
        if i > 1 then needed, missing = needed + part.num, missing + part.num - used end
        if used > 0 and (i > 1 or not isForGold) then price[#price + 1] = { Material, part.type, used } end
    end
    if isForGold then price[#price + 1] = { Gold, math.floor(ship.gold * (0.1 + 0.9 * missing / math.max(1, needed)) + 1e-6) } end
    local isBuilt = not rowOf(player.ships, id, 1) and charge(price)
    if isBuilt then player.ships[#player.ships + 1] = { id, 2000 } end
    send(S_2_C_SHIP_MANUFACTURE, u8(isBuilt and 0 or 1), u32(id), u32(2000))
end)
on(C_2_S_SHIP_REPAIR, function(message)
    local id = message:u32()
    local ship, yard = rowOf(player.ships, id, 1), building(25)
    local share = ship and (2000 - ship[2]) / 2000 * (1 - 0.0025 * (yard and yard.level or 0))
    local isPaid = ship and charge(Silver, math.floor(share * rowOf(tableOf("Ship"), id).cost))
    if isPaid then ship[2] = 2000 end
    send(S_2_C_SHIP_REPAIR, u8(isPaid and 0 or 1), u32(id))
end)

-- Returns the player's fleet of up to three ships. A free place goes to the next general, who gets ship 1, a raft.
local function fleet()
    local ids, fleet = {}, filtered(player.fleet or {}, function(one) return player.generals[one.general] end)
    for id in pairs(player.generals) do ids[#ids + 1] = id end
    table.sort(ids)
    for _, id in ipairs(ids) do
        local place = 1
        while rowOf(fleet, place, "place") do place = place + 2 end
        if #fleet < 3 and not rowOf(fleet, id, "general") then fleet[#fleet + 1] = { place = place, general = id, ship = 1 } end
    end
    player.fleet = fleet
    return fleet
end
on(C_2_S_SHIP_FORMATION_LOAD_INFO, function()
    send(S_2_C_SHIP_FORMATION_LOAD_INFO, u8(player.fleetSync), rows(u16, fleet(), function(one) return u8(one.place), u32(one.general),
        u32(one.ship) end))
end)
on(C_2_S_SHIP_FORMATION_CHOOSE_SHIP, function(message)
    local one, ship = rowOf(fleet(), message:u8(), "place"), message:u32()
    if rowOf(player.ships, ship, 1) then one.ship = ship end
    send(S_2_C_SHIP_FORMATION_CHOOSE_SHIP, u8(0), u8(one.place), u32(one.ship))
end)
on(C_2_S_SHIP_FORMATION_EXCHANGE_GENERAL, function(message)
    local from, to = message:u8(), message:u8()
    local one, other = rowOf(fleet(), from, "place"), rowOf(fleet(), to, "place")
    if not one then return send(S_2_C_SHIP_FORMATION_EXCHANGE_GENERAL, u8(1)) end
    one.place = to
    if other then other.place = from end
    send(S_2_C_SHIP_FORMATION_EXCHANGE_GENERAL, u8(0))
end)
unanswered(C_2_S_SHIP_FORMATION_SYNC, function(message) player.fleetSync = message:u8() end)

-- Technology and training
on(C_2_S_SHIP_TECH_LOAD_INFO, function()
    send(S_2_C_SHIP_TECH_LOAD_INFO, rows(u16, { 26, 27, 28, 29, 30, 31 }, function(id) return u16(id), u32(player.seaTechs[id - 25]) end))
end)
on(C_2_S_SHIP_TECH_LEVELUP, function(message)
    local id = message:u16()
    local level = player.seaTechs[id - 25] + 1
    if charge(Merit, childrenOf(rowOf(tableOf("Tech"), id), "Cost")[1].increase * level) then player.seaTechs[id - 25] = level end
    send(S_2_C_SHIP_TECH_LEVELUP, u16(id), u32(player.seaTechs[id - 25]))
end)
function neededAtSea(one) return 5 * experienceFrom(one.seaLevel or 1) end
function learnAtSea(one, experience)
    one.seaExp = (one.seaExp or 0) + experience
    while one.seaExp >= neededAtSea(one) do one.seaExp, one.seaLevel = one.seaExp - neededAtSea(one), (one.seaLevel or 1) + 1 end
    send(S_2_C_UPDATE_GENARALINFO, u8(2), u32(one.id), u8(8), u32(one.seaExp), u32(one.id), u8(9), u32(one.seaLevel or 1))
end
function flightAtSea(one)
    local missing = neededAtSea(one) - (one.seaExp or 0)
    if charge(Merit, math.floor(missing / 12)) then learnAtSea(one, missing) end
    send(S_2_C_SUDDLEN_RES, u8(0), u32(0):rep(3))
end

-- Voyages. Six invented lords cross the sea again and again. The second one is protected, so nobody can rob him.
local Own, Crossing = 1000000, 120
local function ship(id, seconds, lane, isFast)
    return u64(id) .. u32(seconds) .. u32(math.floor(820 * (1 - seconds / Crossing))) .. u8(1 + id % 3) .. u8(lane) .. u8(isFast and 1 or 0)
end
local function lordsShip(i) return ship(i, Crossing - (now() + 19 * i) % Crossing, i % 4 + (i % 4 > 1 and 1 or 0), player.sea.towed[i]) end
local function ownShip() return ship(Own, left(player.voyage.ends), 2, player.voyage.hasWind) end
local function sendVoyage()
    local sea = player.sea
    send(S_2_C_SEA_TRADE_LOAD_SELF_INFO, u64(Own), u32(left(player.voyage and player.voyage.ends)), u32(sea.tows), u32(sea.raids), u32(sea.voyages),
        u32(left(player.protectedUntil)))
end
on(C_2_S_SEA_TRADE_ENTER, function() send(S_2_C_SEA_TRADE_ENTER, i16(player.voyage and player.voyage.port or -1)) end)
on(C_2_S_SEA_TRADE_ENTER_PORT, function() send(S_2_C_SEA_TRADE_ENTER_PORT, u8(0)) end)
unanswered(C_2_S_SEA_TRADE_LEAVE_PORT, function() player.watches.sea = nil end)
on(C_2_S_SEA_TRADE_LOAD_SELF_INFO, function()
    player.watches.sea = true
    local ships = player.voyage and ownShip() or ""
    for i = 1, 6 do ships = ships .. lordsShip(i) end
    sendVoyage()
    send(S_2_C_SEA_TRADE_LOAD_SHIPS_BEGIN)
    send(S_2_C_SEA_TRADE_LOAD_SHIPS, text(1920, ships))
    send(S_2_C_SEA_TRADE_LOAD_SHIPS_END)
end)
on(C_2_S_SEA_TRADE_START, function(message)
    local port, hasWind = message:u16(), message:u8() == 1
    local price, proceeds, pottery, silk, first = { { Gold, hasWind and 5 or 0 } }, {}, 0, 0, nil
    for i = 1, message:u16() do
        local id, units = message:u32(), message:u32()
        local bought = rowOf(tableOf("SeaTradeGoods"), id)
        if bought then price[#price + 1] = { bought.costType, bought.costValue * units }
        elseif id == 3 then silk = silk + units
        else pottery = pottery + units end
        proceeds[i] = bought and { bought.toType, bought.toValue * units } or { Silver, (id == 3 and silkPrice() or 120) * units }
        first = first or id
    end
    if player.voyage or player.sea.voyages == 0 then return send(S_2_C_SEA_TRADE_START, u8(1)) end
    if pottery > player.pottery or silk > player.workshop.silk or not charge(price) then return send(S_2_C_SEA_TRADE_START, u8(2)) end
    player.workshop.silk = player.workshop.silk - silk
    player.pottery, player.sea.voyages = player.pottery - pottery, player.sea.voyages - 1
    player.voyage = { port = port, hasWind = hasWind, ends = now() + (hasWind and Crossing / 2 or Crossing), proceeds = proceeds,
        first = first }
    send(S_2_C_SEA_TRADE_START, u8(0))
    send(S_2_C_SEA_TRADE_SHIP_INFO, ownShip())
    sendVoyage()
end)
-- Announces the next voyage of each lord, two seconds after he was due in port.
local function lordsSetOut()
    for i = 1, 6 do
        if (now() + 19 * i) % Crossing == 2 then
            player.sea.towed[i] = nil
            if player.watches.sea then send(S_2_C_SEA_TRADE_SHIP_INFO, lordsShip(i)) end
        end
    end
end
-- Continues the player's voyage. In the last 40 seconds, a robber takes a tenth of what the first goods will bring,
-- unless the player has paid for a fair wind or is protected.
local function sailOn()
    local voyage = player.voyage
    if left(voyage.ends) == 0 then
        player.voyage = nil
        if not player.watches.sea then return writeLetter("Ship", "It is back, and this is what it has brought.", voyage.proceeds) end
        return grant(voyage.proceeds)
    end
    if voyage.hasWind or left(player.protectedUntil) > 0 or left(voyage.ends) > 40 then return end
    local first = voyage.proceeds[1]
    local lost = math.floor(first[2] / 10)
    first[2], player.protectedUntil = first[2] - lost, now() + 600
    sendCharacter()
    send(S_2_C_SEA_TRADE_ROB, u8(0), u8(1), u32(left(player.robAgain)), text(36, lords[7].name), u64(0), i32(voyage.first), u32(first[1]), u32(lost))
    send(S_2_C_SEA_TRADE_ROB_BATTLE, u8(0), text(36, lords[7].name), text(36, player.name), u64(0))
end
on(C_2_S_SEA_TRADE_OTHER_INFO, function(message)
    local id = message:u32()
    local lord = lords[id] or me()
    send(S_2_C_SEA_TRADE_OTHER_INFO, text(36, lord.name), u32(lord.level), u32(id == 2 and 300 or id == Own and left(player.protectedUntil) or 0))
end)
on(C_2_S_SEA_TRADE_ACCELERATE, function(message)
    local _, id, sea = message:u16(), message:u32(), player.sea
    local refusal = left(player.speedUpAgain) > 0 and 1 or sea.tows == 0 and 2 or sea.towed[id] and 3 or id > 6 and 4
    if refusal then return send(S_2_C_SEA_TRADE_ACCELERATE, u8(refusal), u32(0)) end
    sea.tows, sea.towed[id], player.speedUpAgain = sea.tows - 1, true, now() + 30
    grant(Silver, 100 * playerLevel())
    send(S_2_C_SEA_TRADE_ACCELERATE, u8(0), u32(30))
    send(S_2_C_SEA_TRADE_SHIP_INFO, ship(id, 10, lordsShip(id):byte(18), true))
end)
on(C_2_S_SEA_TRADE_ROB, function(message)
    local _, id, sea = message:u16(), message:u32(), player.sea
    local refusal = left(player.robAgain) > 0 and 1 or (id == 2 or id > 6) and 2 or sea.raids == 0 and 3
    if refusal then return send(S_2_C_SEA_TRADE_ROB, u8(refusal), u8(0), u32(0), text(36, ""), u64(0), u32(0):rep(3)) end
    sea.raids, player.robAgain, player.protectedUntil = sea.raids - 1, now() + 60, 0
    local loot = 100 * playerLevel()
    grant(Silver, loot)
    send(S_2_C_SEA_TRADE_ROB, u8(0), u8(0), u32(60), text(36, lords[id].name), u64(0), i32(2), u32(Silver), u32(loot))
    send(S_2_C_SEA_TRADE_ROB_BATTLE, u8(0), text(36, player.name), text(36, lords[id].name), u64(0))
end)

-- The pirates attack for a minute and a half, beginning when the player opens the defence of the coast. The captains,
-- kind 1287, are the strongest pirates.
local pirates = { 1286, 1495, 0, 1292, 1288, 1287, 1293, 0, 1496, 1289, 1290 }
local function pirateAt(row, index) return pirates[(5 * row + index) % #pirates + 1] end
local function sendWaves()
    local waves = filtered(player.raid.waves, function(wave) return left(wave.lands) > 0 end)
    send(S_2_C_SEA_AGGRESSION_WARE_INFO, rows(u16, waves, function(wave)
        local kinds = ""
        for index = 0, 4 do kinds = kinds .. u32(wave.sunk[index + 1] and 0 or pirateAt(wave.row, index)) end
        return u32(wave.row), u32(left(wave.lands)), kinds
    end))
end
local function defenders()
    local list = { { name = player.name, score = player.sea.score } }
    for i = 1, 6 do list[#list + 1] = { name = lords[i].name, score = 75 - 10 * i } end
    table.sort(list, function(one, other) return one.score > other.score end)
    return list
end
local function ownRank()
    for place, one in ipairs(defenders()) do
        if one.name == player.name then return place end
    end
end
on(C_2_S_SEA_AGGRESSION_LOAD_MAIN_INFO, function()
    if not player.raid then
        player.raid, player.sea.score = { ends = now() + 90, attack = 0, defence = 0, waves = {}, lock = 0 }, 0
    end
    local raid = player.raid
    player.watches.raid = true
    send(S_2_C_SEA_AGGRESSION_LOAD_MAIN_INFO, u32(left(raid.ends)), u32(left(player.raidAgain)), u32(left(raid.lock)),
        u32(player.sea.score), u32(ownRank()),
        u32(raid.attack), u32(raid.defence))
    sendWaves()
end)
on(C_2_S_SEA_AGGRESSION_LOAD_PLAYER_GRADE_RANK, function()
    send(S_2_C_SEA_AGGRESSION_LOAD_PLAYER_GRADE_RANK, rows(u16, defenders(), function(one) return text(36, one.name), u32(one.score) end))
end)
-- The part of its coast that each country has held against the pirates, from 0 to 1.
local held = { 0.8, 0.7, 0.9 }
on(C_2_S_SEA_AGGRESSION_LOAD_COUNTRY_DEF_RANK, function()
    send(S_2_C_SEA_AGGRESSION_LOAD_COUNTRY_DEF_RANK, f64(held[1]), f64(held[2]), f64(held[3]))
end)
unanswered(C_2_S_SEA_AGGRESSION_CLOSE_MAIN_INFO, function() player.watches.raid = nil end)
on(C_2_S_SEA_AGGRESSION_ATTACK_PIRATE, function(message)
    local row, index, raid = message:u32(), message:u32(), player.raid
    local wave = raid and raid.waves[row + 1]
    if not wave or wave.sunk[index + 1] or left(player.raidAgain) > 0 or left(raid.lock) > 0 then
        return send(S_2_C_SEA_AGGRESSION_ATTACK_BATTLE_RESULT, u8(1), u32(row), u32(index), u8(0), u32(0):rep(2), text(36, ""), u64(0))
    end
    local isWon, report = fightOut(inspired(me(), 5 * (raid.attack + raid.defence)),
        { name = "Pirates", level = pirateAt(row, index) == 1287 and 120 or 60 }, { atSea = true, war = raid })
    wave.sunk[index + 1], player.sea.score = isWon, player.sea.score + (isWon and 20 or 0)
    player.raidAgain, raid.lock = now() + 5, isWon and 0 or now() + 10
    send(S_2_C_SEA_AGGRESSION_ATTACK_BATTLE_RESULT, u8(0), u32(row), u32(index), u8(isWon and 0 or 1), u32(5), u32(left(raid.lock)),
        text(36, player.name),
        u64(report))
    send(S_2_C_SEA_AGGRESSION_UPDATE_GRADE, u32(player.sea.score), u32(ownRank()))
end)
on(C_2_S_SEA_AGGRESSION_INSPIRE, function(message)
    local raid = player.raid
    if not raid or raid.defence == 5 or not charge(message:u8() == 1 and { Gold, 1 } or { Prestige, 200 }) then
        return send(S_2_C_SEA_AGGRESSION_INSPIRE, u8(1), u32(0), u32(0))
    end
    if raid.attack > raid.defence then raid.defence = raid.defence + 1 else raid.attack = raid.attack + 1 end
    send(S_2_C_SEA_AGGRESSION_INSPIRE, u8(0), u32(raid.attack), u32(raid.defence))
end)
local function raidOn()
    local raid = player.raid
    if left(raid.ends) == 0 then
        local score, rank = player.sea.score, ownRank()
        local reward = { { Silver, 100 * score }, { Merit, score }, { Prestige, 50 }, { Item, 16, 1 } }
        player.raid = nil
        if not player.watches.raid then return writeLetter("Coast", "The coast is held, and this is your share." .. losses(raid.fallen), reward) end
        grant(reward)
        return send(S_2_C_SEA_AGGRESSION_RESULT, f64(100 * held[player.country]), u32(score), u32(rank), u32(0), u32(100 * score),
            u32(score), u32(50), u16(16), u16(1), u32(0))
    end
    local last = raid.waves[#raid.waves]
    if last and left(last.lands) > 14 then return end
    raid.waves[#raid.waves + 1] = { row = #raid.waves, lands = now() + 18, sunk = {} }
    if player.watches.raid then sendWaves() end
end
every(1, function()
    if player.voyage then sailOn() end
    lordsSetOut()
    if player.raid then raidOn() end
end)
