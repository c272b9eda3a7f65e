-- The epiphany turns a general into the next one of his line. Before that, he must eat enough of each food.
local foods = { "bun", "meat", "wine", "pearl", "jade", "censer", "amber", "sapphire", "langyaJade" }
local types = { 26, 27, 28, 39, 40, 41, 55, 56, 57 }

start(function() player.eaten = {} end)

local function rowOfGeneral(id) return rowOf(tableOf("General"), id) or {} end
-- Returns how much a general has eaten of each food. At first this is 2, or less if he needs less of that food.
local function eatenBy(id)
    local key, eaten = tostring(id), {}
    for i, food in ipairs(foods) do eaten[i] = math.min(2, rowOfGeneral(id)[food] or 0) end
    player.eaten[key] = player.eaten[key] or eaten
    return player.eaten[key]
end
-- When the player resets a general, he gets back all or a part of the costs. Returns the food and the arena points in
-- the full refund, by type. Food that the general has eaten for his next epiphany is included only if an earlier
-- epiphany has cost the same kind. The game calculates the refund in the same way.
function foodOf(id)
    local eaten, former = {}, rowOf(tableOf("General"), id, "nextId")
    if former and former.arenaPoint then eaten[ArenaPoints] = former.arenaPoint end
    for i, food in ipairs(foods) do
        local sum, one = 0, former
        while one do
            sum, one = sum + (one[food] or 0), rowOf(tableOf("General"), one.ident, "nextId")
        end
        if sum > 0 then eaten[types[i]] = sum + eatenBy(id)[i] end
    end
    return eaten
end
on(C_2_S_GENERAL_EPIPHANY_INFO, function(message)
    local id, stocks, eaten = message:u32(), "", ""
    for i, type in ipairs(types) do stocks, eaten = stocks .. i32(owned(type)), eaten .. i32(eatenBy(id)[i]) end
    send(S_2_C_GENERAL_EPIPHANY_INFO, u32(id), stocks, eaten)
end)
on(C_2_S_GENERAL_EAT_FOOD, function(message)
    local id, food = message:u32(), message:u32() + 1
    local eaten = eatenBy(id)
    if eaten[food] < (rowOfGeneral(id)[foods[food]] or 0) and charge(types[food], 1) then eaten[food] = eaten[food] + 1 end
    send(S_2_C_GENERAL_EAT_FOOD, u32(id), u32(food - 1), i32(owned(types[food])), i32(eaten[food]))
end)
on(C_2_S_GENERAL_EPIPHANY, function(message)
    local id = message:u32()
    local one, row = player.generals[id], rowOfGeneral(id)
    local greater = rowOf(tableOf("General"), row.nextId)
    if not one or not greater or player.generals[greater.ident] then return end
    for i, food in ipairs(foods) do
        if eatenBy(id)[i] < (row[food] or 0) then return end
    end
    one.id, one.name, one.skill, one.occupation = greater.ident, greater.name, greater.skillId, greater.occupationType
    player.generals[id], player.generals[one.id] = nil, one
    for _, child in ipairs(player.children) do
        if child.general == id then child.general = one.id end
        if child.teacher == id then child.teacher = one.id end
    end
    for _, item in ipairs(player.items) do
        if item.general == id then item.general = one.id end
    end
    replaceGeneral(id, one.id)
    send(S_2_C_GENERAL_EPIPHANY, u32(id), u32(1), general(one))
end)
