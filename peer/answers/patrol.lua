-- The patrol draws an area, a location and a person. Some combinations bring a better reward. Sixteen patrols a day are
-- free.
local RedrawCost, Groups = 5000, { "Areas", "Locations", "Persons" }

start(function() player.patrol = { drawn = { 1, 1, 1 } } end)
daily(function() player.patrol.free, player.patrol.cost = 16, 5 end)

local function sendPatrol()
    local patrol = player.patrol
    send(S_2_C_PATROL_INFO, u32(patrol.drawn[1]), u32(patrol.drawn[2]), u32(patrol.drawn[3]), u32(0), u32(patrol.cost), i32(patrol.free))
end
-- Draws the entries in turn instead of at random, so that the player soon sees each one.
local function draw(column)
    local drawn = player.patrol.drawn
    drawn[column] = drawn[column] % #tableOf("Patrol", Groups[column]) + 1
end
local function reward()
    local area, location, person = unpack(player.patrol.drawn)
    for _, bonus in ipairs(childrenOf(rowOf(tableOf("Patrol", "Persons"), person), "Bonus")) do
        local prize = childrenOf(bonus, "Reward")[1]
        if bonus.areaId == area and bonus.locationId == location then return prize.costType, prize.value end
    end
    return Silver, 50
end

on(C_2_S_PATROL_INFO, sendPatrol)
on(C_2_S_PATROL_REFRESH, function(message)
    local column, drawn = message:u32() + 1, player.patrol.drawn
    if not Groups[column] or not charge(Silver, RedrawCost) then return end
    draw(column)
    send(S_2_C_PATROL_REFRESH, u32(column - 1), u32(drawn[column]), u32(0))
end)
on(C_2_S_PATROL_OK, function()
    local patrol = player.patrol
    if patrol.free > 0 then
        patrol.free = patrol.free - 1
    elseif player.vip > 0 and charge(Gold, patrol.cost) then
        patrol.cost = math.min(50, patrol.cost + 5)
    else
        return sendPatrol()
    end
    local kind, value = reward()
    if kind == Item then grant(Item, value, 1) else grant(kind, kind == Silver and value * playerLevel() or value) end
    did(Task.Patrol)
    -- Each column changes half as often as the one before it, so that every combination comes up.
    for column = 1, #Groups do
        if done(Task.Patrol) % 2 ^ (column - 1) == 0 then draw(column) end
    end
    send(S_2_C_PATROL_REWARD, u32(1), u32(kind), u32(value), u32(0))
    sendPatrol()
end)
