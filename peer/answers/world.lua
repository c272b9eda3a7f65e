-- The cities of the world. Some belong to a country. Legions can conquer some of the others.
local function cityOf(id) return rowOf(tableOf("WorldMap"), id) or {} end
start(function() player.worldCities, player.investAgain = {}, 0 end)
daily(function()
    for _, city in pairs(player.worldCities) do city.taken = 0 end
end)
local function stateOf(id)
    local holder = id == 6 and 1 or id >= 27 and id <= 33 and id % #legions + 1 or 0
    player.worldCities[id] = player.worldCities[id] or { legion = holder, values = { 1000, 1000, 2000 }, taken = 0 }
    return player.worldCities[id]
end
-- Returns how far the trade (1) or the craft (2) of the player's world city has been developed, up to 10000.
function developmentOf(kind) return stateOf(player.world).values[kind] end
function holderOf(id) return stateOf(id).legion end
function conquerCity(id)
    stateOf(id).legion = player.legionId
    sendCityBattles()
end
local function isOwn(city) return city.legion > 0 and city.legion == player.legionId end

-- The cities that the world map shows. The prison is missing, because the game shows it by itself after a campaign.
local open = { 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 14, 15, 16, 17, 18, 23, 24, 25, 26, 27, 28, 29, 30, 31, 33 }
on(C_2_S_WORLD_DATA, function()
    send(S_2_C_WORLD_AREA_OPENED, rows(u8, open, function(city)
        local holder, country = holderOf(city), cityOf(city).initCountryType or 0
        if holder > 0 and city < 27 then country = legions[holder] and legions[holder].country or player.country end
        return u32(city), u8(country), text(9, legionName(holder)), u8(player.siege and player.siege.city == city and 1 or 0)
    end))
end)

local yieldLevel = 4
local function yieldOf(id)
    local rate = cityOf(id).resourceRate
    return rate + (rate + 30 * yieldLevel) * yieldLevel / 2
end
on(C_2_S_WORLD_AREA_INFO, function(message)
    local id = message:u32()
    local city = stateOf(id)
    send(S_2_C_WORLD_AREA_INFO, u8(id), u8(city.isClosed and 0 or 1), u32(0), u32(city.legion), u32(yieldLevel), f64(4500), f64(1200),
        text(30, legionName(city.legion)), f64(city.values[1]), f64(city.values[2]), f64(city.values[3]))
end)
on(C_2_S_LOAD_RES_BENEFIT_INFO, function(message) send(S_2_C_LOAD_RES_BENEFIT_INFO, u32(0), u32(0), u8(stateOf(message:u32()).taken)) end)
on(C_2_S_GAIN_WORLD_RES_BENEFIT, function(message)
    local id = message:u32()
    local city = stateOf(id)
    local isTaken = isOwn(city) and city.taken < rowOf(tableOf("Types", "Position"), legionPost()).harvestCount
    if isTaken then
        city.taken = city.taken + 1
        grant(id <= 29 and Silver or Food, yieldOf(id))
    end
    send(S_2_C_GAIN_WORLD_RES_BENEFIT, u8(isTaken and 0 or 1), u8(0), u32(yieldOf(id)))
end)
on(C_2_S_GIVEUP_WORLD_RES, function(message)
    local city = stateOf(message:u32())
    if isOwn(city) then city.legion = 0 end
    send(S_2_C_GIVEUP_WORLD_RES, u8(0))
end)
on(C_2_S_CITY_DOOR, function(message)
    local city = stateOf(message:u32())
    if isOwn(city) then city.isClosed = message:u8() == 1 end
    send(S_2_C_CITY_DOOR, u8(isOwn(city) and 0 or 1))
end)
-- Declares war on a city. A minute later, the leader of the player's legion attacks its garrison.
on(C_2_S_REQUEST_MUTI_BATTLE_PVP, function(message)
    send(S_2_C_MUTI_BATTLE_APPLY_RES, u8(player.siege and 4 or 0))
    player.siege = player.siege or { city = message:u32(), at = now() + 60 }
end)
every(1, function()
    local siege = player.siege
    if not siege or now() < siege.at then return end
    local leader = legionLeader()
    player.siege = nil
    if not leader then return end
    local name, isWon = cityOf(siege.city).name, isStronger(leader, { name = "Garrison", level = cityOf(siege.city).maxLevel })
    if isWon then conquerCity(siege.city) end
    writeLetter(name, legionName(player.legionId) .. (isWon and " has taken the city." or " could not take the city."))
end)
on(C_2_S_WORLD_INVEST, function(message)
    local id, kind, isGold = message:u32(), message:u8() % 3 + 1, message:u8() == 1
    local level = playerLevel()
    local silver = level > 180 and 500000 or level > 150 and 200000 or level > 80 and 100000 or 50000
    if now() < player.investAgain or not trade(isGold and { Gold, 100 } or { Silver, silver }, { { Prestige, 50 }, { Souls, 5 } }) then return end
    local values = stateOf(id).values
    values[kind], player.investAgain = math.min(10000, values[kind] + 100), now() + Day
    send(S_2_C_INVEST_RES, u32(0), u32(Day), chars(32), u32(50), u32(5), u32(0):rep(12))
end)

-- The sample player "wanderer" has no country yet. Before he can move to the city Bellmoor, the game asks him to choose
-- his country.
start(function()
    if player.name ~= "wanderer" then return end
    player.country, player.campaigns = 0, { 1, 2 }
    for _, one in pairs(player.buildings) do one.level = 15 end
end)
on(C_2_S_SELECT_COUNTRY, function(message)
    local chosen = message:u8()
    if player.country ~= 0 or chosen > 3 then return send(S_2_C_SELECT_RES, u8(1), u8(0)) end
    player.country = chosen == 0 and 3 or chosen
    if chosen == 0 then grant(Gold, 280) end
    send(S_2_C_SELECT_RES, u8(0), u8(player.country))
end)
