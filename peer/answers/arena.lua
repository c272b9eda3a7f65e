-- The arena: a ranking of 99 players. The player is one of them.
local size, home = 99, realms[1].name
local battlesKept = 20 -- how many of his own battles the player can look up

-- The rewards for each range of ranks: points, gold and silver. The silver is multiplied by the player's level.
local function pointsOf(band) return 700 - 100 * band end
local function rewardsOf(band) return { { Gold, 140 - 20 * band, 0 }, { Silver, 700 - 100 * band, 1 } } end
-- Returns the reward for the player's rank in the game's format, like "18,400:2,80,0;1,400,1". The part before the
-- colon has the rank and the points. Each part after it has the type and the amount of a reward, and 1 if the amount
-- grows with the player's level, otherwise 0.
local function earned()
    local rank, band, texts = player.arena.rank, 1, {}
    if not player.arena.isKnown then return "" end -- the player has never visited the arena
    while rank > tableOf("Types", "ArenaRewardRank")[band].max do band = band + 1 end
    for i, reward in ipairs(rewardsOf(band)) do texts[i] = table.concat(reward, ",") end
    return ("%d,%d:%s"):format(rank, pointsOf(band), table.concat(texts, ";"))
end

start(function()
    player.arena = { rank = byPlayer(99, 85, 18), coolDown = 0, points = byPlayer(0, 850, 8500), defence = byPlayer(1, 2, 2),
        offer = 0, battles = {}, generals = {} }
    if player.kind == "beginner" then return end
    player.arena.isKnown = true
    player.arena.battles = { { time = now() - 90000, change = -2, attacks = false, won = false, duel = 4, name = lords[2].name },
        { time = now() - 7200, change = 5, attacks = true, won = true, duel = 3, name = lords[4].name } }
end)
daily(function()
    local arena = player.arena
    arena.bought, arena.used, arena.exchanges = 0, 0, 0
end)
start(function() player.arena.used = byPlayer(0, 1, 1) end)
stock(ArenaPoints, function() return player.arena, "points" end, sendWarehouseChange)

-- Grants the points of the reward that the player can claim. Returns them, and the rest of the reward as a text.
local function claim()
    local arena = player.arena
    local points, rest = arena.reward:match("^%d+,(%d+):(.*)")
    arena.reward = ""
    if points then grant(ArenaPoints, tonumber(points)) end
    return points, points and rest:gsub("(%d+),(%d+),(%d+);?", "%1x%3x%2,")
end
local function evening() return today(21.5).yday end
start(function() player.arena.evening, player.arena.reward = evening(), earned() end)
-- Replaces the reward at half past nine in the evening. If the player hasn't claimed the old one, he gets its points at
-- once, and the rest by letter.
local function payEvening()
    local arena = player.arena
    if arena.evening == evening() then return end
    local points, rest = claim()
    if points then writeLetter("Arena", ("Your %s points are counted. Here is the rest of your reward."):format(points), rest) end
    arena.evening, arena.reward = evening(), earned()
end
every(60, payEvening)

local function ranked(rank)
    local lord = rank == player.arena.rank and me() or lords[rank]
    return { rank = rank, name = lord.name, power = lord.force, level = lord.level, general = lord.general, country = lord.country }
end
local function row(man)
    return text(48, home), text(36, man.name), u32(man.power), u32(man.rank), u16(0), i16(man.general), u8(man.country),
        i16(man.level)
end
-- Returns three opponents whose ranks are near the player's.
local function opponents()
    local arena, list = player.arena, {}
    local top = math.max(1, arena.rank - arena.offer % 4 - 6)
    for step = 1, 3 do
        local rank = top + 6 - 2 * step
        list[step] = ranked(rank == arena.rank and rank + 1 or rank)
    end
    return rows(i16, list, row)
end
local function battleRow(battle, report)
    local attacker, defender = battle.name, me()
    if player.arena.defence > 0 then defender.general = player.arena.defence end
    if battle.attacks then attacker, defender = defender, attacker end
    return u32(battle.time), i16(battle.duel == 3 and 12 or 0), i32(battle.change), u8(battle.attacks and 1 or 0),
        u8(battle.won and 1 or 0), u8(battle.duel), u8(1), u64(duelReport(attacker, defender, battle.duel == 3)),
        u64(report or battleReport(attacker, defender, battle.won == battle.attacks)), text(48, home), text(36, battle.name)
end

atLogin(function()
    send(S_2_C_ATHLETICS_STATUS, u8(1), u8(0), text(60, setting("debug_server")))
    local best = {}
    for i = 1, 4 do best[i] = { time = now() - 4000 * i, result = i % 3 + 1 } end
    send(S_2_C_ATHLETICS_BATTLE_SAVE_LIST, rows(i16, best, function(battle)
        local first, second, isWon = lords[1], lords[2], battle.result == 1
        return u64(battleReport(first, second, isWon)), u64(duelReport(first, second, isWon)), u32(battle.result), u32(battle.time),
            text(36, first.name), text(48, home), text(36, second.name), text(48, home)
    end))
end)

-- The arena across servers has the same requests, but their ids are higher by 30.
local function both(id, answer) on({ id, id + 30 }, answer) end
both(C_2_S_ENTER_ATHLETICS, function()
    local arena = player.arena
    arena.isKnown = true
    send(S_2_C_ENTER_ATHLETICS, i16(arena.bought), i16(arena.used), u32(arena.rank), u32(arena.coolDown), u32(arena.points),
        u32(arena.defence), u32(150), opponents(), rows(i16, arena.battles, function(battle) return battleRow(battle) end))
end)
both(C_2_S_LOAD_ATHLETICS_RANK, function(message)
    local block, list = message:u16(), {}
    for rank = 10 * block - 9, math.min(10 * block, size) do list[#list + 1] = ranked(rank) end
    send(S_2_C_LOAD_ATHLETIC_RANK, u32(0), i16(math.ceil(size / 10)), i16(block), rows(i16, list, row))
end)
both(C_2_S_ATHLETICS_CHANGE_PLAYER, function()
    player.arena.offer = player.arena.offer + 1
    send(S_2_C_ATHLETICS_CHANGE_PLAYER, opponents())
end)

-- Fights an opponent. If the player wins, he gets the opponent's rank, unless his own is better.
both(C_2_S_ATHLETICS_CHALLENGE_PLAYER, function(message)
    local arena, server, name = player.arena, message:text(48), message:text(36)
    if arena.used >= 5 or arena.coolDown >= now() then return send(S_2_C_ATHLETICS_CHALLENGE_PLAYER, u8(arena.used), u8(1), u32(0)) end
    local before, isWon, report = arena.rank, fightOut(me(), lordNamed(name))
    for rank = 1, isWon and before or 0 do
        if ranked(rank).name == name then arena.rank = rank end
    end
    local battle = { time = now(), change = before - arena.rank, attacks = true, won = isWon, duel = isWon and 3 or 4, name = name }
    arena.battles[#arena.battles + 1] = battle
    while #arena.battles > battlesKept do table.remove(arena.battles, 1) end
    arena.used, arena.coolDown = arena.used + 1, now() + 600
    grant(ArenaPoints, isWon and 20 or 5)
    if isWon then did(Task.Arena) end
    send(S_2_C_ATHLETICS_BATTLE_DATA, u32(0), battleRow(battle, report))
    send(S_2_C_ATHLETICS_CHALLENGE_PLAYER, u8(arena.used), u8(0), u32(0))
end)
both(C_2_S_ATHLETICS_BUY_TIMES, function()
    local arena = player.arena
    if charge(Gold, math.min(50, 10 * (arena.bought + 1))) then arena.bought, arena.used = arena.bought + 1, arena.used - 1 end
    send(S_2_C_ATHLETICS_BUY_TIMES, u8(arena.used), u32(arena.coolDown))
end)
both(C_2_S_ATHLETICS_COOL_DOWN, function()
    if charge(Gold, 10) then player.arena.coolDown = 0 end
    send(S_2_C_ATHLETICS_COOL_DOWN, u32(player.arena.coolDown))
end)
both(C_2_S_ATHLETICS_SAVE, function(message)
    player.arena.defence = message:u32()
    send(S_2_C_ATHLETICS_SAVE, u32(player.arena.defence))
end)
both(C_2_S_ATHLETICS_DRAW_REWARD, function()
    local points, rest = claim()
    if points then grant(rest) end
    send(S_2_C_ATHLETICS_DRAW_REWARD, u8(points and 1 or 0))
end)
both(C_2_S_ATHLETICS_LOAD_RANK_PLAYER_INFO, function(message)
    local server, name = message:text(48), message:text(36)
    if not rowOf(realms, server, "name") then return end -- this server is unknown
    local man = ranked(player.arena.rank)
    for rank = 1, size do if ranked(rank).name == name then man = ranked(rank) end end
    local places = { { 2, man.general }, { 5, man.general % 14 + 1 }, { 8, (man.general + 3) % 14 + 1 } }
    send(S_2_C_ATHLETICS_LOAD_RANK_PLAYER_INFO, text(30, man.rank <= 3 and "Champion" or ""), text(48, server), text(36, name), u32(man.rank),
        u32(man.general), u32(1), u32(man.power), i16(man.level), i16(0),
        rows(u8, places, function(place) return u8(place[1]), u32(place[2]) end))
end)
both(C_2_S_ATHLETICS_GET_SERVER_TIME, function() send(S_2_C_ATHLETICS_GET_SERVER_TIME, u32(now())) end)
both(C_2_S_ATHLETICS_VIEW_REWARD, function()
    payEvening()
    send(S_2_C_ATHLETICS_VIEW_REWARD, text(1000, player.arena.reward))
end)
both(C_2_S_ATHLETICS_GET_CONFIG, function()
    local reward, points = {}, {}
    for band = 1, 6 do
        points[tostring(band)], reward[tostring(band)] = pointsOf(band), rewardsOf(band)
    end
    send(S_2_C_GET_ATHLETICS_CONFIG, text(1000, json { integral = points, free_integral = { win = 20, failed = 5 }, reward = reward }))
end)

-- The shop
on(C_2_S_ATHLETICS_GET_INTEGRAL, function() send(S_2_C_ATHLETICS_GET_INTEGRAL, u32(player.arena.points), u32(player.arena.exchanges)) end)
on(C_2_S_ATHLETICS_GET_EXCHANGED_GENERAL, function() send(S_2_C_ATHLETICS_GET_EXCHANGED_GENERAL, rows(u16, player.arena.generals, u32)) end)
on(C_2_S_ATHLETICS_EXCHANGE_ITEM, function(message)
    local arena, good = player.arena, rowOf(tableOf("ArenaShopItem"), message:u32())
    if not trade({ ArenaPoints, good.buyCost }, { good.resourceType, good.value, good.num }) then return end
    arena.exchanges = arena.exchanges + 1
    if good.resourceType == General then arena.generals[#arena.generals + 1] = good.value end
    send(S_2_C_ATHLETICS_EXCHANGE_ITEM, u32(arena.points))
end)
