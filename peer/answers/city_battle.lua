-- The battle for a city. In `player.defence`, `waiting` is the waiting room and `battle` the running battle. The server
-- plays all lords except the player. The score is stored like goods, with the type 33.
local Score, Famous = 33, 32
local seatCount, battleSeconds = 16, 300
local roads = { { { 8, 12 }, { 7, 10 }, { 11, 9 } }, { { 2, 6 }, { 4, 1 }, { 5, 3 } } }
local restAfterMove, restAfterAssault = { 2, 2, 2, 1, 1 }, { 5, 5, 4, 3, 2 }

start(function()
    player.defence = { lastId = 0 }
    player.counts.ever[gaining(Score)], player.counts.events[gaining(Score)] = byPlayer(0, 0, 5200), byPlayer(0, 0, 900)
end)

-- The map

local function key(x, y) return x .. "," .. y end
local function place(tile)
    local x, y = tile:match("(%d+),(%d+)")
    return tonumber(x), tonumber(y)
end
local map
local function theMap()
    if map then return map end
    local root = tableOf("CityFightMap_150")
    map = { movable = {}, camps = {}, reborn = {}, gates = childrenOf(root, "Gate"), robbers = childrenOf(root, "Robber"), ways = {} }
    for tile in childrenOf(root, "Movable")[1].TextValue:gmatch("[^|]+") do map.movable[tile] = true end
    for _, camp in ipairs(childrenOf(root, "Camp")) do
        for tile in camp.TextValue:gmatch("[^|]+") do map.camps[tile] = camp.type end
    end
    for _, reborn in ipairs(childrenOf(root, "Reborn")) do map.reborn[reborn.type] = reborn.TextValue end
    return map
end
local homes = { "1,7", "26,7" }
local function gateOn(tile) return (rowOf(theMap().gates, tile, "TextValue")) end
local function touches(one, other)
    local x, y = place(one)
    local u, v = place(other)
    return math.max(math.abs(x - u), math.abs(y - v)) == 1
end
-- Returns the next tile on the way to `goal`. The way leads around the robbers.
local function towards(goal, from)
    local ways = theMap().ways
    if not ways[goal] then
        local way, queue = { [goal] = goal }, { goal }
        for _, tile in ipairs(queue) do
            local x, y = place(tile)
            for _, step in ipairs { { 1, 0 }, { -1, 0 }, { 0, 1 }, { 0, -1 }, { 1, 1 }, { 1, -1 }, { -1, 1 }, { -1, -1 } } do
                local before = key(x + step[1], y + step[2])
                if map.movable[before] and not way[before] and not rowOf(map.robbers, before, "TextValue") then
                    way[before], queue[#queue + 1] = tile, before
                end
            end
        end
        ways[goal] = way
    end
    return ways[goal][from]
end

-- The lobby

local function sendScore() send(S_2_C_CITY_DEFENSE_BATTLE_SHOW_CREDIT, u32(owned(Score))) end
-- Sends whether the player is in a battle, and the seconds until the day ends. The lobby shows them as a countdown.
local function sendStatus()
    local date = today()
    local dayEnds = os.time { year = date.year, month = date.month, day = date.day + 1, hour = 4 }
    send(S_2_C_CITY_DEFENSE_BATTLE_STATUS, u8(player.defence.battle and 0 or 1), u32(0), u32(dayEnds - now()), u32(0))
end
daily(function()
    player.defence.battles = 0
    if not player.defence.battle then sendStatus() end
end)
local function serverOf(lord) return realms[lord.realm].name end
-- Returns the lord on a seat. The player has seat 1, and his allies the other odd seats. They are a little stronger
-- than the enemies. The strongest lords fight on field 3.
local function lordAt(field, seat)
    return seat == 1 and me() or others(#lords)[20 * (3 - field) + (seat % 2 == 0 and seat or seat - 2)]
end
local function idAt(seat) return seat == 1 and player.id or 900000 + seat end

atLogin(sendScore)
on(C_2_S_CITY_DEFENSE_BATTLE_LOAD_STATUS, sendStatus)
on(C_2_S_CITY_DEFENSE_BATTLE_LOAD_CHALLENGE_NUM, function() send(S_2_C_CITY_DEFENSE_BATTLE_CHALLENGE_NUM, u8(player.defence.battles)) end)
on(C_2_S_CITY_DEFENSE_BATTLE_LOAD_SIGNUP_STATUS, function()
    local counts, waiting = { 4, 7, 11 }, player.defence.waiting
    if waiting then counts[waiting.field] = waiting.count end
    send(S_2_C_CITY_DEFENSE_BATTLE_SIGNUP_STATUS, u8(counts[1]), u8(counts[2]), u8(counts[3]))
end)
-- Sends a ranking by the score that each lord has earned in a period.
local function sendRanking(id, credit, period, perForce)
    local function score(lord) return lord.isMe and done(gaining(Score), period) or math.floor(lord.force * perForce) end
    local list, rank = ranking(60, score)
    send(id, rows(u8, { unpack(list, 1, 10) }, function(lord) return credit(score(lord)), text(36, lord.name), u8(lord.country) end),
        credit(score(me())), u32(rank))
end
on(C_2_S_CITY_DEFENSE_BATTLE_LOAD_TOTAL_CREDIT_RANK, function() sendRanking(S_2_C_CITY_DEFENSE_BATTLE_TOTAL_CREDIT_RANK, u64, "ever", 5) end)
on(C_2_S_CITY_DEFENSE_BATTLE_LOAD_WEEK_CREDIT_RANK, function()
    sendRanking(S_2_C_CITY_DEFENSE_BATTLE_WEEK_CREDIT_RANK, u32, "events", 0.5)
    sendScore()
end)
on(C_2_S_CITY_DEFENSE_BATTLE_ATTEND, function(message)
    local field = message:u8()
    if field < 1 or field > 3 or player.defence.battle then return send(S_2_C_CITY_DEFENSE_BATTLE_ERROR_MESSAGE, u8(1)) end
    player.defence.waiting = { field = field, count = 13 }
    local seats = {}
    for seat = 1, player.defence.waiting.count do seats[seat] = seat end
    send(S_2_C_CITY_DEFENSE_BATTLE_PLAYER_ATTEND_RESPONSE, u16(0), u8(0), text(60, ""))
    send(S_2_C_CITY_DEFENSE_BATTLE_WAIT_LIST, rows(u32, seats, function(seat) return u64(idAt(seat)), text(48, serverOf(lordAt(field, seat))),
        text(36, lordAt(field, seat).name) end))
end)
on(C_2_S_CITY_DEFENSE_BATTLE_QUIT, function()
    player.defence.waiting = nil
    send(S_2_C_CITY_DEFENSE_BATTLE_PLAYER_QUIT_RESPONSE)
end)

-- The reward, and what raises it

local function earn(score)
    grant(Score, score)
    sendScore()
end
-- Pays the score for a battle, but only once a day.
local function reward(base)
    local defence = player.defence
    defence.reward = { id = defence.lastId, base = defence.battles == 0 and base or 0, multiplier = 1 }
    defence.battles = defence.battles + 1
    earn(defence.reward.base)
    return defence.reward.base
end
on(C_2_S_CITY_DEFENSE_BATTLE_DRAW_REWARD_ONCE, function()
    local isFree = player.vip >= 8 or playerLevel() >= 150
    if player.defence.battles > 0 or not (isFree or charge(Gold, 20)) then return send(S_2_C_CITY_DEFENSE_BATTLE_ERROR_MESSAGE, u8(1)) end
    player.defence.lastId = player.defence.lastId + 1
    send(S_2_C_CITY_DEFENSE_BATTLE_DRAW_REWARD_ONCE, u32(player.defence.lastId), u32(reward(200)))
end)
on(C_2_S_CITY_DEFENSE_BATTLE_CHANGE_REWARD, function(message)
    local id, isDear, won = message:u32(), message:u8() == 1, player.defence.reward or { base = 0, multiplier = 1 }
    local most = isDear and 5 or 2.5
    if won.id == id and won.base > 0 and won.multiplier < most and charge(Gold, isDear and 100 or 20) then
        local raised = math.min(most, won.multiplier + (isDear and 2 or 0.5))
        earn(math.floor(won.base * raised) - math.floor(won.base * won.multiplier))
        won.multiplier = raised
    end
    send(S_2_C_CITY_DEFENSE_BATTLE_CHANGE_REWARD_RES, f64(won.multiplier), u32(math.floor(won.base * won.multiplier)))
end)

-- The battle

local function who(one) return u64(one.id) .. text(48, one.server) end
local function coinsOf(one) return one.coins + now() - player.defence.battle.began end
local function pay(one, coins, gain)
    if coinsOf(one) < coins then return false end
    one.coins = one.coins - coins + (gain or 0)
    if one.isMe then send(S_2_C_CITY_DEFENSE_BATTLE_CREDIT_COIN_UPDATED, u32(one.credit), u32(coinsOf(one)), u16(gain or 0)) end
    return true
end
local function sideCredit(battle, side)
    local sum = 0
    for _, one in ipairs(battle.lords) do sum = sum + (one.side == side and one.credit or 0) end
    return sum
end
local function credit(battle, one, points, coins)
    one.credit = one.credit + points
    pay(one, 0, coins)
    send(S_2_C_CITY_DEFENSE_BATTLE_ALLIANCE_CREDIT_UPDATED, u8(one.side), u32(sideCredit(battle, one.side)))
end

local function sendFormation(battle)
    send(S_2_C_CITY_DEFENSE_BATTLE_FORMATION, u8(0), u32(player.defence.lastId), rows(u8, battle.lords, function(one)
        local x, y = place(one.tile)
        return u64(one.id), text(36, one.name), u8(x), u8(y), text(48, one.server), u8(one.side), u8(one.level)
    end))
end
local function beginBattle(field)
    local battle = { field = field, began = now(), lords = {}, camps = { 1500, 1500 }, gates = {}, robbersBack = {}, inspired = { 0, 0 } }
    for seat = 1, seatCount do
        local lord, side, kind = lordAt(field, seat), 2 - seat % 2, math.floor(seat / 2 + 1) % 3 + 1
        battle.lords[seat] = { id = idAt(seat), name = lord.name, server = serverOf(lord), isMe = seat == 1, side = side,
            tile = homes[side], level = seat == 1 and 1 or kind, road = kind, items = seat == 1 and {} or { seat % 6 * 10 + 11 },
            coins = 300, credit = 0, damage = 0, wins = 0, losses = 0, streak = 0, restsUntil = seat == 1 and 0 or now() + seat }
    end
    for id = 1, #theMap().gates do battle.gates[id] = 500 end
    for id = 1, #map.robbers do battle.robbersBack[id] = 0 end
    player.defence.waiting, player.defence.battle, player.defence.lastId = nil, battle, player.defence.lastId + 1
    sendFormation(battle)
end
local function endBattle(battle)
    local own, rank = battle.lords[1], 1
    local credits = { sideCredit(battle, 1), sideCredit(battle, 2) }
    local lead = battle.camps[1] ~= battle.camps[2] and battle.camps[1] - battle.camps[2] or credits[1] - credits[2]
    for _, one in ipairs(battle.lords) do rank = rank + (one.credit > own.credit and 1 or 0) end
    player.defence.battle = nil
    local score = reward((lead > 0 and 2 or 1) * (75 + 25 * battle.field) + own.credit)
    if player.link == 0 then
        return writeLetter("Walls", ("The battle for the city is over. You have earned a score of %d."):format(score) .. losses(battle.fallen))
    end
    send(S_2_C_CITY_DEFENSE_BATTLE_FINAL_RESULT, u32(credits[1]), u32(credits[2]), u8(lead > 0 and 0 or lead == 0 and 1 or 2),
        u32(own.credit), u8(rank),
        u16(score), u32(own.wins), u32(own.damage))
end
on(C_2_S_CITY_DEFENSE_BATTLE_RE_ENTER, function()
    -- If no battle is running, the player's first battle of the day begins at once.
    if not player.defence.battle and player.defence.battles == 0 then beginBattle(3) end
    local battle = player.defence.battle
    if not battle then return sendStatus() end
    local own = battle.lords[1]
    send(S_2_C_CITY_DEFENSE_BATTLE_STATE, u8(0), text(60, ""))
    send(S_2_C_CITY_DEFENSE_BATTLE_FIELD, u32(own.credit), u32(coinsOf(own)), u8(battle.inspired[1]), u8(battle.inspired[2]), u32(battle.camps[1]),
        u32(battle.camps[2]), u32(sideCredit(battle, 1)), u32(sideCredit(battle, 2)),
        rows(u8, battle.gates, function(health, id) return u8(id), u32(health) end),
        rows(u8, battle.robbersBack, function(back, id) return u8(id), u8(back == 0 and 1 or 0) end),
        rows(u8, own.items, function(id) return u8(id) end), u32(math.max(0, battle.began + battleSeconds - now())))
    sendFormation(battle)
end)

local function put(one, tile)
    local x, y = place(tile)
    one.tile = tile
    send(S_2_C_CITY_DEFENSE_BATTLE_PLAYER_MOVED, who(one), u32(x), u32(y))
end
-- Returns the lord with the strength that his soldiers, his equipment and his inspirations give him.
local function lordOf(battle, one)
    local spirit = 10 * one.level + (one.isMe and 10 * (battle.inspired[1] + battle.inspired[2]) or 0)
    for _, id in ipairs(one.items) do spirit = spirit + 5 * (id % 10) end
    return inspired(one.isMe and me() or lordNamed(one.name), spirit)
end
-- Lets two lords fight. The loser goes back to a tile near the camp of his side.
local function fight(battle, attacker, defender)
    local isWon, report = fightOut(lordOf(battle, attacker), lordOf(battle, defender), { war = battle })
    local winner, loser = isWon and attacker or defender, isWon and defender or attacker
    if attacker.isMe or defender.isMe then
        send(S_2_C_CITY_DEFENSE_BATTLE_FIGHT_RESULT, who(attacker.isMe and defender or attacker), u8(isWon and 3 or 4),
            u8(attacker.isMe and 1 or 0), u64(report))
    end
    if loser.streak >= 5 then send(S_2_C_CITY_DEFENSE_BATTLE_END_WINNING_STREAK, u16(loser.streak), u64(winner.id), text(30, winner.server),
        u64(loser.id), text(30, loser.server)) end
    winner.wins, winner.streak, loser.losses, loser.streak = winner.wins + 1, winner.streak + 1, loser.losses + 1, 0
    if winner.streak % 5 == 0 then send(S_2_C_CITY_DEFENSE_BATTLE_WINNING_STREAK, u16(winner.streak), u64(winner.id), text(30, winner.server)) end
    credit(battle, winner, 5, 0)
    attacker.restsUntil, loser.restsUntil = now() + 5, now() + 5
    put(loser, theMap().reborn[loser.side])
    return isWon
end
local function enemyOn(battle, one, tile)
    for _, other in ipairs(battle.lords) do
        if other.tile == tile and other.side ~= one.side then return other end
    end
end
local function barsTheWay(battle, one, gate) return gate and gate.type ~= one.side and battle.gates[gate.id] > 0 end
local function isEnemyCamp(one, tile) return theMap().camps[tile] == 3 - one.side end

-- A lord can act on the tiles next to his own: `march`, `stormGate`, `stormCamp` and `raid`. These functions return
-- false if the action isn't possible.
local function march(battle, one, tile)
    if not theMap().movable[tile] or barsTheWay(battle, one, gateOn(tile)) or isEnemyCamp(one, tile) then return false end
    local enemy = enemyOn(battle, one, tile)
    one.restsUntil = now() + restAfterMove[one.level]
    if not enemy or fight(battle, one, enemy) and not enemyOn(battle, one, tile) then put(one, tile) end
    return true
end
local function assault(battle, one, health)
    local damage = math.min(health, 20 + rowOf(childrenOf(rowOf(tableOf("CityFightSoldier"), one.level, "level"), "Ability"), 5, "type").value)
    one.damage, one.restsUntil = one.damage + damage, now() + restAfterAssault[one.level]
    credit(battle, one, 2, 10)
    return health - damage
end
local function stormGate(battle, one, gate)
    if not barsTheWay(battle, one, gate) then return false end
    battle.gates[gate.id] = assault(battle, one, battle.gates[gate.id])
    send(S_2_C_CITY_DEFENSE_BATTLE_GATE_UPDATED, u32(gate.id), u32(battle.gates[gate.id]), who(one))
    return true
end
local function stormCamp(battle, one, tile)
    if not isEnemyCamp(one, tile) then return false end
    local side, guard = 3 - one.side, enemyOn(battle, one, tile)
    if guard then
        fight(battle, one, guard)
    else
        battle.camps[side] = assault(battle, one, battle.camps[side])
        send(S_2_C_CITY_DEFENSE_BATTLE_CAMP_UPDATED, u8(side), u32(battle.camps[side]), who(one))
    end
    return true
end
local function raid(battle, one, robber)
    if battle.robbersBack[robber.ident] ~= 0 then return false end
    one.restsUntil = now() + restAfterAssault[one.level]
    local isWon, report = fightOut(lordOf(battle, one), { name = "Robbers", level = 15 + 15 * battle.field }, { war = battle })
    send(S_2_C_CITY_DEFENSE_BATTLE_FIGHT_RESULT, u64(0), text(48, ""), u8(isWon and 3 or 4), u8(1), u64(report))
    if not isWon then return true end
    battle.robbersBack[robber.ident] = now() + 30
    send(S_2_C_CITY_DEFENSE_BATTLE_ROBBER_STATUS, u32(robber.ident), u8(0))
    credit(battle, one, 1, 60)
    return true
end

local function act(battle, one)
    local goal = homes[3 - one.side]
    for turn = 2, 1, -1 do
        local gate = rowOf(theMap().gates, roads[one.side][one.road][turn], "id")
        if barsTheWay(battle, one, gate) then goal = gate.TextValue end
    end
    local tile = towards(goal, one.tile)
    return tile and (stormGate(battle, one, gateOn(tile)) or stormCamp(battle, one, tile) or march(battle, one, tile))
end
every(1, function()
    local waiting, battle = player.defence.waiting, player.defence.battle
    if waiting and waiting.count < seatCount then
        waiting.count, waiting.begins = waiting.count + 1, now() + 10
        local lord = lordAt(waiting.field, waiting.count)
        send(S_2_C_CITY_DEFENSE_BATTLE_PLAYER_ATTEND_NOTICE, u16(0), u8(0), u64(idAt(waiting.count)), text(36, lord.name), text(48, serverOf(lord)))
    elseif waiting and now() >= waiting.begins then
        beginBattle(waiting.field)
    end
    if not battle then return end
    if now() >= battle.began + battleSeconds or math.min(unpack(battle.camps)) == 0 then return endBattle(battle) end
    for id, back in ipairs(battle.robbersBack) do
        if back ~= 0 and back <= now() then
            battle.robbersBack[id] = 0
            send(S_2_C_CITY_DEFENSE_BATTLE_ROBBER_STATUS, u32(id), u8(1))
        end
    end
    for _, one in ipairs(battle.lords) do
        if not one.isMe and one.restsUntil <= now() then act(battle, one) end
    end
end)

-- Answers an action of the player. `deed` returns true if the action was possible. Its second result, if any, is the
-- rest of the reply.
local function onField(id, reply, deed, otherwise)
    on(id, function(message)
        local battle = player.defence.battle
        if not battle then return send(reply, u8(1), otherwise or "") end
        local isDone, more = deed(battle, battle.lords[1], message)
        send(reply, u8(isDone and 0 or 1), more or "")
    end)
end
local function reaches(own, tile) return tile and own.restsUntil <= now() and touches(own.tile, tile) end
local function tileIn(message) return key(message:u8(), message:u8()) end
onField(C_2_S_CITY_DEFENSE_BATTLE_MOVE, S_2_C_CITY_DEFENSE_BATTLE_MOVE_RESPONSE, function(battle, own, message)
    local tile = tileIn(message)
    return reaches(own, tile) and march(battle, own, tile)
end)
onField(C_2_S_CITY_DEFENSE_BATTLE_MOVE_TO_GATE, S_2_C_CITY_DEFENSE_BATTLE_MOVE_TO_GATE_RESPONSE, function(battle, own, message)
    local gate = rowOf(theMap().gates, message:u8(), "id")
    return gate and reaches(own, gate.TextValue) and player.soldiers >= 20000 and stormGate(battle, own, gate)
end)
onField(C_2_S_CITY_DEFENSE_BATTLE_MOVE_TO_ENEMY_CAMP, S_2_C_CITY_DEFENSE_BATTLE_MOVE_TO_ENEMY_CAMP_RESPONSE, function(battle, own, message)
    local tile = tileIn(message)
    return reaches(own, tile) and player.soldiers >= 20000 and stormCamp(battle, own, tile)
end)
onField(C_2_S_CITY_DEFENSE_BATTLE_MOVE_TO_ROBBER, S_2_C_CITY_DEFENSE_BATTLE_MOVE_TO_ROBBER_RESPONSE, function(battle, own, message)
    local robber = rowOf(theMap().robbers, message:u8())
    return robber and reaches(own, robber.TextValue) and raid(battle, own, robber)
end)
onField(C_2_S_CITY_DEFENSE_BATTLE_RETURN_CAMP, S_2_C_CITY_DEFENSE_BATTLE_RETURN_CAMP_RES, function(_, own)
    if not pay(own, 20) then return false end
    put(own, homes[own.side])
    return true
end)
onField(C_2_S_CITY_DEFENSE_BATTLE_CHANGE_SHAPE, S_2_C_CITY_DEFENSE_BATTLE_CHANGE_SHAPE_RES, function(_, own)
    local next = rowOf(tableOf("CityFightSoldier"), own.level + 1, "level")
    if not next or not pay(own, next.cost) then return false end
    own.level = next.level
    send(S_2_C_CITY_DEFENSE_BATTLE_SHAPE_CHANGED, who(own), u8(own.level))
    return true
end)
onField(C_2_S_CITY_DEFENSE_BATTLE_INSPIRE, S_2_C_CITY_DEFENSE_BATTLE_INSPIRE_RESPONSE, function(battle, own, message)
    local kind, levels = message:u8() == 1 and 2 or 1, battle.inspired
    local level = levels[kind] < 5 and kind or 3 - kind
    local isDone = levels[level] < 5 and (kind == 1 and pay(own, 70) or kind == 2 and charge(Gold, 2))
    if isDone then levels[level] = levels[level] + 1 end
    return isDone, u8(levels[1]) .. u8(levels[2])
end, u16(0))

local function gear(id) return (rowOf(tableOf("CityFightItem"), id)) end
local function onGear(id, reply, deal)
    onField(id, reply, function(_, own, message)
        local itemId, slot = message:u8(), nil
        for i, held in ipairs(own.items) do slot = slot or held == itemId and i or nil end
        return gear(itemId) and deal(own, gear(itemId), slot), u8(itemId)
    end, u8(0))
end
onGear(C_2_S_CITY_DEFENSE_BATTLE_BUY_EQUIP, S_2_C_CITY_DEFENSE_BATTLE_BUY_EQUIP_RES, function(own, item)
    if #own.items == 4 or item.ident % 10 ~= 1 or not pay(own, item.cost) then return false end
    table.insert(own.items, item.ident)
    return true
end)
onGear(C_2_S_CITY_DEFENSE_BATTLE_UPGRADE_EQUIP, S_2_C_CITY_DEFENSE_BATTLE_UPGRADE_EQUIP_RES, function(own, item, slot)
    if not slot or not gear(item.nextId) or not pay(own, gear(item.nextId).cost) then return false end
    own.items[slot] = item.nextId
    return true
end)
onGear(C_2_S_CITY_DEFENSE_BATTLE_SELL_EQUIP, S_2_C_CITY_DEFENSE_BATTLE_SELL_EQUIP_RES, function(own, item, slot)
    if not slot then return false end
    local paid = 0
    for id = item.ident - item.ident % 10 + 1, item.ident do paid = paid + gear(id).cost end
    table.remove(own.items, slot)
    return pay(own, -math.floor(paid * 4 / 5))
end)
on(C_2_S_CITY_DEFENSE_BATTLE_LOAD_SITUATION, function()
    send(S_2_C_CITY_DEFENSE_BATTLE_SITUATION, rows(u8, player.defence.battle and player.defence.battle.lords or {}, function(one)
        return who(one), rows(u8, one.items, function(id) return u8(id) end), u32(one.credit), u32(coinsOf(one)), i16(one.wins),
            i16(one.losses), u8(one.level)
    end))
end)
unanswered(C_2_S_CITY_DEFENSE_BATTLE_DRAFT_NOTICE)

-- The exchange of score for goods

local function spend(score, price, gain)
    local isDone = price and score > 0 and score % price == 0 and trade({ Score, score }, gain(score / price))
    sendScore()
    return u8(isDone and 0 or 1)
end
on(C_2_S_CITY_DEFENSE_BATTLE_EXCHANGE_RESOURCE, function(message)
    local score, type, id = message:u32(), message:u8(), message:u32()
    local famous = id ~= 0 and rowOf(tableOf("Famous"), id)
    local goods = id == 0 and rowOf(tableOf("CityFightExchange", "Resource"), type, "refId")
    local price = famous and famous.needScore or goods and (goods.value > 1 and 1 or goods.price)
    send(S_2_C_CITY_DEFENSE_BATTLE_EXCHANGE_RESOURCE_RES, spend(score, price,
        function(lots) return famous and { Famous, id, lots } or { type, lots * goods.value } end), u8(type), u32(score))
end)
on(C_2_S_CITY_DEFENSE_BATTLE_EXCHANGE_ETCHED, function(message)
    local score, type, id = message:u32(), message:u8(), message:u8()
    local price
    for _, goods in ipairs(tableOf("CityFightExchange", "Etched")) do
        if goods.refId == type and goods.quality == id then price = goods.price end
    end
    send(S_2_C_CITY_DEFENSE_BATTLE_EXCHANGE_ETCHED_RES, spend(score, price, function(lots) return { type, id, lots } end), u8(type), u8(id),
        u32(score))
end)
