-- The plunder wars between countries. `player.laneWars` has them by the number of the attacking country. The player's
-- country can declare a war (nation.lua). If the player's kind is "veteran", a neighbour attacks his country, too: at
-- his login, and half an hour after each attack. Every two seconds, a lord moves by at most one slot of his lane. His
-- victories make him weaker until he has rested.
local Length, Rest, Load = 150, 10, 50

local function neighbour() return player.country % 3 + 1 end
start(function() player.laneWars = {} end)
local function sendInvasion() send(S_2_C_PLUNDER_WAR_START, u8(neighbour()), u8(player.country), u32(0), u32(player.invadedUntil - now()):rep(2)) end
local function invade()
    player.invadedUntil = now() + 3600
    tellOnce(sendInvasion)
end
atLogin(function()
    if player.kind ~= "veteran" then return end
    if (player.invadedUntil or 0) > now() then sendInvasion() else invade() end
end)
every(60, function()
    if player.link ~= 0 and player.invadedUntil and player.invadedUntil + 1800 <= now() then invade() end
end)

local function lordOf(one) return one.id == 0 and me() or lords[one.id] end
local function isWatched(field) return player.watches.plunder == field.countries[1] end
local function tell(field, id, ...) if isWatched(field) then send(id, u8(field.countries[1]), ...) end end
local function fieldOf(sponsor, target, startsAt, endsAt)
    local field = { countries = { sponsor, target }, startsAt = startsAt, endsAt = endsAt, points = { 0, 0 }, taken = 0, lords = {} }
    local function enrol(id, side) table.insert(field.lords, { id = id, side = side, wins = 0, fought = 0, loads = 0, restsUntil = 0 }) end
    enrol(0, sponsor == player.country and 1 or 2)
    for side, country in ipairs(field.countries) do
        for _, lord in ipairs(others(9, function(lord) return lord.country == country end)) do enrol(lord.id, side) end
    end
    return field
end
local function standing(field, lane, slot)
    for _, one in ipairs(field.lords) do
        if one.lane == lane and one.slot == slot then return one end
    end
end
local function sendLanes(field)
    local lanes = {}
    for lane = 0, 4 do
        local attacker, defender, names = 255, 10, {}
        for slot = 0, 9 do
            local one = standing(field, lane, slot)
            if one and one.side == 1 then attacker = slot elseif one then defender = math.min(defender, slot) end
            names[slot + 1] = text(36, one and lordOf(one).name)
        end
        lanes[lane + 1] = u8(attacker) .. u8(defender) .. table.concat(names)
    end
    tell(field, S_2_C_LOAD_PLUNDER_WAR_INFO, u8(field.countries[2]), table.concat(lanes))
end

-- Returns the food that a lord takes each time he reaches the enemy's stores.
local function loadOf(field)
    return field.countries[1] == player.country and field.countries[2] == secondEnemy() and Load / 2 or Load
end
local function score(field, side, points)
    field.points[side] = field.points[side] + points
    tell(field, S_2_C_UPDATE_PLUNDER_WAR_INTEGAL, u8(field.countries[side]), u32(field.points[side]), u32(field.taken))
end
local function leave(field, one)
    one.lane, one.slot, one.restsUntil, one.fought = nil, nil, now() + Rest, 0
    if one.id == 0 and isWatched(field) then send(S_2_C_DELETE_WAR_PLAYER, u32(Rest)) end
end
local function fight(field, attacker, defender)
    local first, second = lordOf(attacker), lordOf(defender)
    local isWon, report = fightOut(inspired(first, -10 * math.min(5, attacker.fought)), inspired(second, -10 * math.min(5, defender.fought)),
        { war = field })
    local winner = isWon and attacker or defender
    tell(field, S_2_C_PLUNDER_WAR_BATTLE, u8(attacker.lane), u8(isWon and 0 or 1), text(36, first.name), text(36, second.name), u64(report))
    winner.wins, winner.fought = winner.wins + 1, winner.fought + 1
    leave(field, isWon and defender or attacker)
    score(field, winner.side, 1)
end
-- Moves a lord by one slot. He waits behind lords of his own side, and fights enemies.
local function step(field, one)
    local slot = one.slot and one.slot + (one.side == 1 and 1 or -1) or (one.side == 1 and 0 or 9)
    local other = standing(field, one.lane, slot)
    if slot < 0 or slot > 9 then
        local load = one.side == 1 and loadOf(field) or 0
        field.taken, one.loads = field.taken + load, one.loads + 1
        tell(field, S_2_C_PLUNDER_WAR_RES, u8(one.lane), u8(one.side - 1), text(36, lordOf(one).name), u32(load))
        leave(field, one)
        score(field, one.side, 2)
    elseif not other then
        one.slot = slot
    elseif other.side ~= one.side then
        fight(field, one.side == 1 and one or other, one.side == 1 and other or one)
    end
end
local function finish(field)
    local own = field.lords[1]
    -- The player gets two loads for taking part, and one for each time he has reached the stores.
    local food, souls, prestige = loadOf(field) * (2 + own.loads), 10 + 2 * own.wins, 50 + 10 * own.wins
    local reward = { { Food, food }, { Souls, souls }, { Prestige, prestige } }
    player.laneWars[field.countries[1]] = nil
    if not isWatched(field) then return writeLetter("Raid", "It is over, and this is your share." .. losses(field.fallen), reward) end
    grant(reward)
    tell(field, S_2_C_PLUNDER_WAR_END)
    tell(field, S_2_C_PLUNDER_WAR_RESULT, u8(field.points[own.side] >= field.points[3 - own.side] and 0 or 1), u32(field.taken),
        u32(own.wins), u32(souls), u32(prestige), u32(food))
end
local function move(field)
    if field.endsAt <= now() then return finish(field) end
    for _, one in ipairs(field.lords) do
        if one.lane then
            if field.startsAt <= now() then step(field, one) end
        elseif one.id > 0 and one.restsUntil <= now() and math.random(4) == 1 then
            one.lane = math.random(0, 4)
        end
    end
    sendLanes(field)
end
every(2, function()
    for _, field in pairs(player.laneWars) do move(field) end
end)

on(C_2_S_OPEN_WAR_WINDOW, function(message)
    local sponsor, declared = message:u8(), player.nation.war
    local target, startsAt, endsAt = player.country, 0, sponsor == neighbour() and player.invadedUntil or 0
    if sponsor == player.country and declared then
        target, startsAt, endsAt = declared.target, declared.beginsAt + 10, declared.beginsAt + 300
    end
    if endsAt <= now() then return send(S_2_C_OPEN_WAR_WINDOW, u8(sponsor), u8(1), u8(1), u32(0):rep(4)) end
    -- Once the player has come, the neighbour's attack ends after two and a half minutes at the latest.
    if sponsor ~= player.country and endsAt > now() + Length then
        endsAt = now() + Length
        player.invadedUntil = endsAt
        sendInvasion()
    end
    player.laneWars[sponsor] = player.laneWars[sponsor] or fieldOf(sponsor, target, startsAt, endsAt)
    local field, own = player.laneWars[sponsor], player.laneWars[sponsor].lords[1]
    player.watches.plunder = sponsor
    send(S_2_C_OPEN_WAR_WINDOW, u8(sponsor), u8(0), u8(own.lane and 0 or 1), u32(field.points[1]), u32(field.points[2]), u32(own.wins),
        u32(field.taken))
end)
unanswered(C_2_S_CLOSE_WAR_WINDOW, function(message) if player.watches.plunder == message:u8() then player.watches.plunder = nil end end)
on(C_2_S_JOIN_PLUNDER_WAR, function(message)
    local sponsor, lane = message:u8(), message:u8()
    local own = player.laneWars[sponsor] and player.laneWars[sponsor].lords[1]
    local isFree = own and lane <= 4 and not own.lane and own.restsUntil <= now()
    if isFree then own.lane = lane end
    send(S_2_C_JOIN_PLUNDER_WAR, u8(sponsor), u8(isFree and 0 or 1))
end)
