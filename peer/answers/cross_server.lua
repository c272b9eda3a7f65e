-- The battle between servers. It begins when the player joins. His army is the first in `player.crossBattle.armies`.
-- The server moves the others.
local Length, FullLife, SkillPrice = 600, 200, 20
local RushCar, FireBurn, QuickWalk, SuddenAttack, RepairCity = 1, 2, 3, 4, 5
local Siege, Victor, Tactician, Spy = 1, 2, 3, 4

local files, maps = { "chengdu", "xuchang", "jianye", "wancheng", "jiangxia", "yongan", "fancheng1" }, {}
local function mapOf(id)
    if not maps[id] then
        local root = tableOf("War/" .. files[id])
        maps[id] = { gates = childrenOf(root, "Gate"), kinds = {} }
        for _, kind in ipairs { "Movable", "Water", "Camp", "Reborn", "Observe" } do
            for x, y in ((childrenOf(root, kind)[1] or {}).TextValue or ""):gmatch("(%d+),(%d+)") do
                maps[id].kinds[x .. "," .. y] = kind
            end
        end
    end
    return maps[id]
end
local function kindAt(map, x, y) return mapOf(map).kinds[x .. "," .. y] end
local function battle() return player.crossBattle end
local function own() return battle().armies[1] end
local function isRunning() return battle() and not battle().isOver end
local function isFighting() return isRunning() and player.watches.crossBattle end
local function tell(...) if player.watches.crossBattle then send(...) end end

local function armiesAt(map, x, y)
    return filtered(battle().armies, function(army) return army.map == map and army.x == x and army.y == y end)
end
local function enemyAt(army, map, x, y)
    local there = armiesAt(map, x, y)[1]
    return there and there.country ~= army.country and kindAt(map, x, y) ~= "Reborn" and there or nil
end
local function sendCells(places)
    tell(S_2_C_CROSS_SERVER_BATTLE_FIELD_CELL, rows(u16, places, function(place)
        local there = armiesAt(place.map, place.x, place.y)
        return u8(place.map), u8(place.x), u8(place.y), u8(there[1] and there[1].country or 0), u16(#there), u8(0)
    end))
end
local function put(army, map, x, y)
    local from = { map = army.map, x = army.x, y = army.y }
    army.map, army.x, army.y = map, x, y
    if army == own() then
        tell(S_2_C_CROSS_SERVER_BATTLE_UPDATE_PLAYER_RESPONSE, u8(from.map), u8(from.x), u8(from.y),
            u32(#armiesAt(from.map, from.x, from.y)), u8(map), u8(x), u8(y),
            u32(#armiesAt(map, x, y)), u8(army.country), u8(1))
        if map <= 3 and battle().owners[map] ~= army.country and kindAt(map, x, y) == "Observe" then army.hasGoods = true end
        if map <= 3 and battle().owners[map] == army.country and kindAt(map, x, y) == "Camp" and army.hasGoods then
            battle().done[Spy], army.hasGoods = 1, nil
        end
    end
    sendCells { from, army }
end
-- Only for tests: placeInCrossBattle(1, 4, 5, 6) moves the player to the tile 5,6 of map 4.
function placeInCrossBattle(seat, map, x, y) put(battle().armies[seat], map, x, y) end

local function creditOf(country)
    local sum = 0
    for _, army in ipairs(battle().armies) do sum = sum + (army.country == country and army.credit or 0) end
    return sum
end
local function rankedBy(key)
    local list, place = { unpack(battle().armies) }, 0
    table.sort(list, function(a, b) return a[key] > b[key] or a[key] == b[key] and a.name < b.name end)
    for i, army in ipairs(list) do
        if army == own() then place = i end
    end
    return list, place
end
local function reward(id, souls, feats, silver)
    grant { { Souls, souls }, { Feats, feats }, { Silver, silver } }
    tell(id, u32(creditOf(own().country)), u32(own().credit), u32((select(2, rankedBy("credit")))), u32(own().wins),
        u32((select(2, rankedBy("wins")))), u32(souls), u32(feats), u32(silver))
end
local function earn(army, credit, task)
    army.credit = army.credit + credit
    tell(S_2_C_CROSS_SERVER_BATTLE_COUNTRY_CREDIT, u8(army.country), u32(creditOf(army.country)))
    if army == own() then battle().done[task] = battle().done[task] + 1 end
end

-- Returns the lord of an army at his present strength. The player's inspirations make him stronger. Victories in a row
-- make a lord weaker.
local function lordOf(army)
    local heart = army == own() and battle().attack + battle().defence or 0
    return inspired(lords[army.lord] or me(), 5 * (heart - math.min(10, army.streak)))
end
local function fight(attacker, defender)
    local isWon, report = fightOut(lordOf(attacker), lordOf(defender), { war = battle() })
    local winner, loser = isWon and attacker or defender, isWon and defender or attacker
    tell(S_2_C_CROSS_SERVER_BATTLE_FIGHT_NOTICE, text(30, realms[attacker.realm].tag), text(36, attacker.name), text(30, realms[defender.realm].tag),
        text(36, defender.name), u8(isWon and 0 or 1), u64(report))
    if loser.streak >= 10 then tell(S_2_C_CROSS_SERVER_BATTLE_TERMINATE_CONTINUOUS_BEAT, u16(loser.streak), text(36, winner.name),
        text(36, loser.name)) end
    winner.wins, winner.streak, loser.streak, loser.hasGoods = winner.wins + 1, winner.streak + 1, 0, nil
    if winner.streak % 10 == 0 then tell(S_2_C_CROSS_SERVER_BATTLE_CONTINUOUS_BEAT, u16(winner.streak), text(36, winner.name)) end
    earn(winner, 10, Victor)
    if winner == own() then
        reward(S_2_C_CROSS_SERVER_BATTLE_REWARD, 5, 2, 1000)
        if winner.wins % 5 == 0 then
            local skill = math.random(5)
            battle().skills[skill] = true
            tell(S_2_C_CROSS_SERVER_BATTLE_SKILL_REWARD, u8(skill))
        end
    end
    put(loser, loser.country, 3, 4)
    return isWon
end
local function changeLife(army, by)
    local state, map = battle(), army.map
    state.lives[map] = math.min(FullLife, state.lives[map] + by)
    if state.lives[map] <= 0 then state.owners[map], state.lives[map] = army.country, FullLife end
    tell(S_2_C_CROSS_SERVER_BATTLE_UPDATE_CITY, u8(map), u32(state.lives[map]), u8(0), text(36, army.name), u8(state.owners[map]))
    if by < 0 then earn(army, 5, Siege) end
end
local function isEnemyCamp(army, x, y) return kindAt(army.map, x, y) == "Camp" and battle().owners[army.map] ~= army.country end

-- Lets an army move to a neighbouring tile or through a gate, or attack the enemy there. Returns the fight status for
-- the reply, or nil if neither is possible.
local function step(army, map, x, y)
    local mayGo = map == army.map and math.max(math.abs(x - army.x), math.abs(y - army.y)) == 1
    for _, gate in ipairs(mapOf(army.map).gates) do
        mayGo = mayGo or gate.x == army.x and gate.y == army.y and gate.toMapId == map and gate.toX == x and gate.toY == y
    end
    if not mayGo or not kindAt(map, x, y) or kindAt(map, x, y) == "Reborn" then return end
    local enemy = enemyAt(army, map, x, y)
    if enemy then
        if fight(army, enemy) and not enemyAt(army, map, x, y) and not isEnemyCamp(army, x, y) then put(army, map, x, y) end
        return 1
    end
    if map == army.map and isEnemyCamp(army, x, y) then
        changeLife(army, -20)
        return 2
    end
    put(army, map, x, y)
    return 0
end

local function begin()
    local state = { endsAt = now() + Length, owners = { 1, 2, 3, 0, 0, 0, 0 }, lives = {}, skills = {}, attack = 0, defence = 0,
        done = { 0, 0, 0, 0 }, taken = {}, restsUntil = 0, armies = {} }
    for map = 1, 7 do state.lives[map] = FullLife end
    for skill = 1, 5 do state.skills[skill] = false end
    for task = 1, 4 do state.taken[task] = false end
    local function enlist(lord, country, map, x, y)
        state.armies[#state.armies + 1] = { lord = lord.isMe and 0 or lord.id, name = lord.name, realm = lord.realm, country = country,
            map = map, x = x, y = y, credit = 0, wins = 0, streak = 0 }
    end
    local home = math.max(1, math.min(3, player.country))
    enlist(me(), home, home, 3, 4)
    for i, lord in ipairs(others(18)) do enlist(lord, i % 3 + 1, i <= 6 and home or i % 7 + 1, 2 + i % 7, 7 + i % 3) end
    player.crossBattle = state
    send(S_2_C_CROSS_SERVER_BATTLE_START)
end

on(C_2_S_CROSS_SERVER_BATTLE_ATTEND, function()
    player.watches.crossBattle = true
    if not isRunning() then begin() end
    local state, army, skills, held = battle(), own(), {}, 0
    for skill, isOwned in ipairs(state.skills) do skills[#skills + 1] = isOwned and skill or nil end
    local cities = {}
    for map, owner in ipairs(state.owners) do
        cities[map], held = u8(map) .. u8(owner) .. u32(state.lives[map]), held + (owner == army.country and 1 or 0)
    end
    send(S_2_C_CROSS_SERVER_BATTLE_ATTEND_RESPONSE, u8(0), u8(army.map), u8(army.x), u8(army.y), u32(army.credit),
        u32(creditOf(army.country)), u32(0),
        u8(state.attack), u8(state.defence), u8(math.max(0, held - 1)), rows(u8, skills, function(skill) return u8(skill) end))
    send(S_2_C_CROSS_SERVER_BATTLE_FIELD_BEGIN, u32(state.endsAt - now()), table.concat(cities))
    sendCells(state.armies)
    send(S_2_C_CROSS_SERVER_BATTLE_FIELD_END)
end)
unanswered(C_2_S_CROSS_SERVER_BATTLE_LEAVE, function() player.watches.crossBattle = nil end)
unanswered(C_2_S_CROSS_SERVER_BATTLE_DRAFT_NOTICE)

on(C_2_S_CROSS_SERVER_BATTLE_MOVE, function(message)
    local fromMap, fromX, fromY, map, x, y = message:u8(), message:u8(), message:u8(), message:u8(), message:u8(), message:u8()
    local mayMove = isFighting() and now() >= battle().restsUntil and fromMap == own().map and fromX == own().x and fromY == own().y
    local status = mayMove and step(own(), map, x, y)
    if status then battle().restsUntil = math.floor(now()) + (status == 0 and 2 or 5) end
    send(S_2_C_CROSS_SERVER_BATTLE_MOVE_RESPONSE, u8(status and 0 or 1), u8(status or 3), u8(0), text(36, ""))
end)

on(C_2_S_CROSS_SERVER_BATTLE_PURCHASE_SKILL, function(message)
    local skill = message:u8()
    local isBought = isFighting() and battle().skills[skill] == false and charge(Gold, SkillPrice)
    if isBought then battle().skills[skill] = true end
    send(S_2_C_CROSS_SERVER_BATTLE_PURCHASE_SKILL_RESPONSE, u8(isBought and 0 or 1), u8(skill))
end)
local function use(skill, x, y)
    local army, isOwnMap = own(), battle().owners[own().map] == own().country
    local enemy = x and enemyAt(army, army.map, x, y)
    if skill == RushCar and not isOwnMap then
        changeLife(army, -60)
    elseif skill == RepairCity and isOwnMap then
        changeLife(army, 60)
    elseif skill == QuickWalk and x and not enemy and kindAt(army.map, x, y) then
        put(army, army.map, x, y)
    elseif (skill == SuddenAttack or skill == FireBurn) and enemy then
        fight(army, enemy)
    elseif skill == FireBurn and x and isEnemyCamp(army, x, y) then
        changeLife(army, -20)
    else
        return false
    end
    return true
end
on(C_2_S_CROSS_SERVER_BATTLE_USE_SKILL, function(message)
    local skill, parameter = message:u8(), message:text(20)
    local x, y = parameter:match("^%d;(%d+);(%d+)$")
    local isUsed = isFighting() and battle().skills[skill] and use(skill, x and tonumber(x), y and tonumber(y))
    if isUsed then battle().skills[skill], battle().done[Tactician] = false, battle().done[Tactician] + 1 end
    send(S_2_C_CROSS_SERVER_BATTLE_USE_SKILL_RESPONSE, u8(isUsed and 0 or 1), u8(skill), text(20, parameter))
end)

on(C_2_S_CROSS_SERVER_BATTLE_INSPIRE, function(message)
    local state, isByGold = battle(), message:u8() == 1
    local isPaid = isFighting() and state.defence < 5 and charge(isByGold and Gold or Prestige, isByGold and 2 or 800000)
    if not isPaid then return send(S_2_C_CROSS_SERVER_BATTLE_INSPIRE_RESPONSE, u8(1), u8(0), u8(0)) end
    local lower = state.attack <= state.defence and "attack" or "defence"
    state[lower] = state[lower] + 1
    send(S_2_C_CROSS_SERVER_BATTLE_INSPIRE_RESPONSE, u8(0), u8(state.attack), u8(state.defence))
end)

on(C_2_S_CROSS_SERVER_BATTLE_RANK, function()
    local function best(key)
        local list, out = rankedBy(key), { u8(10) }
        for i = 1, 10 do out[i + 1] = u32(list[i][key]) .. text(36, list[i].name) .. u8(list[i].country) end
        return table.concat(out)
    end
    send(S_2_C_CROSS_SERVER_BATTLE_RANK_RESPONSE, best("credit"), best("wins"), u32(own().credit), u32((select(2, rankedBy("credit")))),
        u32(own().wins),
        u32((select(2, rankedBy("wins")))))
end)

local function percentOf(task) return math.min(100, math.floor(100 * battle().done[task.ident] / task.count)) end
on(C_2_S_CROSS_SERVER_BATTLE_LOAD_TASK, function()
    send(S_2_C_CROSS_SERVER_BATTLE_TASKS, rows(u16, tableOf("WarTask"), function(task)
        return u8(task.ident), u8(percentOf(task)), u8(battle().taken[task.ident] and 1 or 0)
    end))
end)
local function claim(task)
    local isDue = percentOf(task) == 100 and not battle().taken[task.ident]
    if isDue then battle().taken[task.ident] = true end
    return isDue
end
on(C_2_S_CROSS_SERVER_BATTLE_TAKE_TASK_REWARD, function(message)
    local id = message:u8()
    local task = rowOf(tableOf("WarTask"), id)
    local isPaid = task and claim(task)
    if isPaid then grant(task) end
    send(S_2_C_CROSS_SERVER_BATTLE_TAKE_TASK_REWARD_RESPONSE, u8(id), u8(isPaid and 0 or 1))
end)

local function finish()
    local souls, feats, silver = 100 + own().credit, 20 + own().wins, 50000
    battle().isOver = true
    for _, task in ipairs(tableOf("WarTask")) do
        if claim(task) then writeLetter("Realms", "You have not claimed what you won as " .. task.name .. ".", task) end
    end
    if not player.watches.crossBattle then
        return writeLetter("Realms", "The battle between the servers is over, and this is your reward." .. losses(battle().fallen),
            { { Souls, souls }, { Feats, feats }, { Silver, silver } })
    end
    local credits = { creditOf(1), creditOf(2), creditOf(3) }
    local most = math.max(unpack(credits))
    local isShared = #filtered(credits, function(credit) return credit == most end) > 1
    send(S_2_C_CROSS_SERVER_BATTLE_RESULT, u8(1), rows(u8, credits, function(credit, country)
        return u8(country), u8(credit < most and 3 or isShared and 2 or 1) -- lost, drawn or won
    end))
    reward(S_2_C_CROSS_SERVER_BATTLE_FINAL_REWARD, souls, feats, silver)
end
local function roam(army)
    for _, gate in ipairs(mapOf(army.map).gates) do
        if gate.x == army.x and gate.y == army.y then return step(army, gate.toMapId, gate.toX, gate.toY) end
    end
    step(army, army.map, army.x + math.random(-1, 1), army.y + math.random(-1, 1))
end
every(1, function()
    if not isRunning() then return end
    if now() >= battle().endsAt then return finish() end
    for seat, army in ipairs(battle().armies) do
        if seat > 1 and not battle().standStill and math.random(3) == 1 then roam(army) end
    end
end)
