-- The elite maps. Clearing a map brings a card of this map, but only five times a day. The battles are in campaign.lua.
local attacksADay, materials = 5, { 20, 32, 50, 51, 52, 54 }

start(function() player.eliteCards = { byPlayer(0, 0, 2), 0, 0, 0, 0, 0 } end)
daily(function() player.eliteAttacks = {} end)

local function attacksLeft(map) return attacksADay - (player.eliteAttacks[map] or 0) end
function eliteMapCleared(map)
    if not materials[map] or attacksLeft(map) < 1 then return end
    player.eliteAttacks[map] = (player.eliteAttacks[map] or 0) + 1
    player.eliteCards[map] = player.eliteCards[map] + 1
end
local function reward(one) return i32(one[1]), i32(one[3]), i32(one[2]) end

on(C_2_S_ELITE_INSTANCE_INFO, function(message)
    local map = message:u32()
    sendShipMaterials()
    send(S_2_C_ELITE_INSTANCE_INFO, u32(map), i32(attacksLeft(map)), u32(0), u32(1))
end)
on(C_2_S_ELITE_INSTANCE_AUTO_ATTACK, function(message)
    local map = message:u32()
    if not materials[map] or attacksLeft(map) < 1 then return end
    local merit, won = 300 * map, { 34, materials[map], 1 }
    if not trade({ Orders, 1 }, { { Merit, merit }, won }) then return end
    eliteMapCleared(map)
    send(S_2_C_ELITE_INSTANCE_AUTO_ATTACK, u32(map), i32(merit), rows(i32, { won }, reward))
end)

on(C_2_S_ELITE_INSTANCE_CARD_INFO, function()
    local entries = {}
    for map, count in ipairs(player.eliteCards) do entries[map] = map .. "," .. count end
    send(S_2_C_ELITE_CARDS_INFO, u32(0), counted(table.concat(entries, ";")))
end)
on(C_2_S_ELITE_CARD_BUY, function(message)
    local map, count = message:u32(), message:u32()
    if not materials[map] or not charge(Gold, count * rowOf(tableOf("EliteCard"), map).value) then return end
    player.eliteCards[map] = player.eliteCards[map] + count
    send(S_2_S_ELITE_CARD_BUY)
end)
on(C_2_S_ELITE_CARD_USE, function(message)
    local map = message:u32()
    if not materials[map] or player.eliteCards[map] < 1 then return end
    player.eliteCards[map] = player.eliteCards[map] - 1
    local won = { { Silver, 0, 5000 * map }, { Merit, 0, 400 * map }, { 34, materials[map], 2 } }
    grant(won)
    send(S_2_S_ELITE_CARD_USE, u32(map), rows(i32, won, reward))
end)
