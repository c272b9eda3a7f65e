-- The cup tournament. Tournaments on the player's own server take turns with tournaments between all servers.
-- A real tournament takes days. To shorten it, the server lets the tournament's clock jump ahead. Step 1 is the
-- sign-up. Round r is prepared in step 2r and played in step 2r + 1. In the last step, the tournament is over.
local Final, Over, Hour = 8, 18, 3600
local lengths = { 300, 60 }
for step = 3, Over do lengths[step] = step == Over and 120 or step % 2 == 0 and 60 or 30 end
-- When each round begins, in seconds after 17:00 on the first day of fights. `true` is the tournament on the player's
-- own server, `false` the one between all servers.
local beginnings = {
    [true] = { 0, Hour, 2 * Hour, Day, Day + Hour, Day + 2 * Hour, 2 * Day, 2 * Day + 3 * Hour },
    [false] = { 0, Day, Day + Hour, 2 * Day, 2 * Day + Hour, 3 * Day, 4 * Day, 5 * Day },
}
local config = { cheerCost = {}, roundReward = {} }
for order = 0, 8 do
    config.roundReward[tostring(order)] = { "1x" .. 100 * (order + 1) .. "x1", "4x" .. 50 * (order + 1) .. "x0" }
    if order < 8 then config.cheerCost[tostring(order)] = { "1x" .. 10 * (order + 1) .. "x1" } end
end
local function goodsOf(entries, times)
    local list = {}
    for i, entry in ipairs(entries) do
        local type, value, perLevel = entry:match("(%d+)x(%d+)x(%d+)")
        list[i] = { tonumber(type), value * (perLevel == "1" and playerLevel() or 1) * (times or 1) }
    end
    return list
end

local function isLocal() return select(3, competition.now()) % 2 == 1 end
local function ownRange() return playerLevel() > 180 and 2 or playerLevel() > 150 and 1 or 0 end
local function currentRound() return math.max(1, math.floor(competition.now() / 2)) end
-- Returns what the player has done in this tournament. If he has taken part on his own server, he also takes part in
-- the next one between all servers.
local function own()
    local number = select(3, competition.now())
    local before = player.competition or {}
    if before.number ~= number then
        player.competition = { number = number, isIn = not isLocal() and before.isIn or false, inspired = { 0, 0 }, won = {}, cheers = {}, shown = 0 }
    end
    return player.competition
end
local function evening(daysLater)
    local day = os.date("*t", competition.timeOf(1))
    return os.time { year = day.year, month = day.month, day = day.day + daysLater, hour = 17 }
end
local function clock()
    local step, left = competition.now()
    if step == 1 then return evening(1) - lengths[2] - left end
    if step == Over then return evening(7) end
    local round = currentRound()
    return evening(1) + beginnings[isLocal()][round] + (step % 2 == 0 and 0 or round < 6 and 600 or Hour) - left
end
local function sendStatus()
    for kind = 0, 1 do
        local goesOn = isLocal() == (kind == 1)
        send(S_2_C_COMPETITION_STATUS, u8(kind), u8(goesOn and 1 or 2), u32(evening(0) - lengths[2]), u32(evening(8)),
            u8(goesOn and own().isIn and 1 or 0), text(60, ""))
    end
end

-- The game counts down by the tournament's clock. Without this message, it would use the real time.
local function sendStatusAndClock()
    sendStatus()
    send(S_2_C_COMPETITION_SERVER_TIME, u32(clock()))
end

-- Returns how many games a lord must win to win a fight.
local function winsIn(round) return round < 7 and 2 or 3 end
-- Returns the fights of all rounds up to now. Up to the third round, new lords join. A lord without an opponent wins.
-- The results of the player's own fights are stored, because his force can change.
local function roundsOf(range)
    local field, rounds = others(99), {}
    for _ = range, 1 do table.insert(field, table.remove(field, 1)) end
    if own().isIn and range == ownRange() then table.insert(field, 1, inspired(me(), 5 * (own().inspired[1] + own().inspired[2]))) end
    for round = 1, math.min(currentRound(), Final) do
        local fights = {}
        for i = 1, round < 4 and 32 or 2 ^ (Final - round) do
            local fight = { round = round }
            if round < 4 then
                fight[1], fight[2] = round == 1 and field[i] or rounds[round - 1][i].winner, field[32 * (4 - round) + i]
            else
                fight[1], fight[2] = rounds[round - 1][2 * i - 1].winner, rounds[round - 1][2 * i].winner
            end
            fight.isOver = round < currentRound()
            local isWon, own = not fight[2] or isStronger(fight[1], fight[2]), own()
            if fight[1].isMe and fight.isOver then
                if own.won[round] == nil then own.won[round] = isWon end
                isWon = own.won[round]
            end
            fight.winner, fight.loser = fight[isWon and 1 or 2], fight[isWon and 2 or 1]
            fight.games = not fight[2] and 0 or fight.isOver and winsIn(round) or competition.now() == 2 * round + 1 and 1 or 0
            fights[i] = fight
        end
        rounds[round] = fights
    end
    return rounds, field
end
local filed = {}
local function reportOf(fight, game)
    local key = table.concat({ fight.round, game, fight[1].name, fight[2].name }, "/")
    filed[key] = filed[key] or battleReport(fight.winner, fight.loser, true)
    return filed[key]
end
local function fightsOf(rounds, name)
    local list = {}
    for _, fights in ipairs(rounds) do
        for _, fight in ipairs(fights) do
            if fight[1].name == name or fight[2] and fight[2].name == name then list[#list + 1] = fight end
        end
    end
    return list
end
local function openFightOf(range, name)
    local fight = table.remove(fightsOf(roundsOf(range), name))
    return fight and not fight.isOver and competition.now() > 1 and fight or nil
end
local function serverOf(lord) return realms[isLocal() and 1 or lord.realm].name end
local function who(lord) return text(36, lord and lord.name) .. text(48, lord and serverOf(lord)) end

-- Pays the player for each winner whom he has cheered. When the tournament is over, also rewards him if he has taken
-- part.
local function settle()
    local state = own()
    for _, cheer in ipairs(state.cheers) do
        if cheer.isWon == nil and cheer.round < currentRound() then
            local fight = fightsOf(roundsOf(cheer.range), cheer.name)[cheer.round]
            cheer.isWon = fight ~= nil and fight.winner.name == cheer.name
            if cheer.isWon then grant(goodsOf(config.cheerCost[tostring(cheer.round - 1)], 2)) end
        end
    end
    if competition.now() == Over and state.isIn and not state.isPaid then
        state.isPaid = true
        local last = table.remove(fightsOf(roundsOf(ownRange()), player.name))
        writeLetter("Cup", "It is over, and this is your reward.",
            goodsOf(config.roundReward[tostring(last.round - (last.winner.isMe and 0 or 1))]))
    end
end

competition = stages("competition", lengths, function(step)
    if step == 1 then sendStatus() end
    settle()
end)
start(function() if player.kind == "veteran" then competition.begin() end end)
atLogin(function() if player.kind == "veteran" then sendStatusAndClock() end end)

local function both(id, answer) on({ id, id + 40 }, answer) end
on(C_2_S_COMPETITION_GET_SERVER_TIME, sendStatusAndClock)
both(C_2_S_COMPETITION_GET_CONFIG, function() send(S_2_C_COMPETITION_CONFIG, u8(0), counted(json(config))) end)
both(C_2_S_COMPETITION_GET_SIGNUP_NUM, function(message)
    send(S_2_C_COMPETITION_SIGNUP_NUM, u32(message:u8() == ownRange() and own().isIn and 200 or 199))
end)
both(C_2_S_COMPETITION_SIGNUP, function()
    local isTaken = competition.now() == 1 and playerLevel() > 80 and not own().isIn
    if isTaken then own().isIn = true end
    send(S_2_C_COMPETITION_SIGNUP_RES, u8(isTaken and 1 or 0))
end)
both(C_2_S_COMPETITION_SAVE, function() send(S_2_C_COMPETITION_SAVE_RES, u8(own().isIn and 1 or 0)) end)

local function sendPair(fight)
    local state = own()
    local bid = state.bid and state.bid.round == fight.round and (fight[1].isMe or fight[2] and fight[2].isMe) and state.bid.value
    local cheer = rowOf(state.cheers, fight.round, "round")
    local function detail(side)
        local lord = fight[side]
        if not lord then return who() .. ("\0"):rep(19) end
        local bits, inspired = lord == fight.winner and 2 ^ fight.games - 1 or 0, lord.isMe and state.inspired or { lord.id % 4, lord.id % 3 }
        local wins = 0
        for round = 1, fight.round - 1 do wins = wins + winsIn(round) end
        return table.concat { who(lord), i16(lord.level), u8(lord.country), u32(lord.force), i16(wins), i16(0),
            u8(bits), u8(fight.games), u8(inspired[1]), u8(inspired[2]), u8(lord.isMe and bid or 0),
            u8((bid and lord.isMe or not bid and side == 2) and 1 or 0), i16(lord.id % 9 + (cheer and cheer.name == lord.name and 1 or 0)) }
    end
    send(S_2_C_COMPETITION_FIGHT_PAIR, u8(fight.round), u8(Final), detail(1), detail(2), u8(cheer and 1 or 0))
end
local function showFights(range)
    local rounds, field = roundsOf(range)
    if #rounds < 4 then return sendPair(rounds[#rounds][own().shown % 32 + 1]) end
    for first = 1, 32, 16 do
        send(S_2_C_COMPETITION_FIGHT_PLAYERS, u8(#rounds), u8(Final), rows(i16, { unpack(field, first, first + 15) }, function(lord, i)
            local last = table.remove(fightsOf(rounds, lord.name))
            return who(lord), i32(first + i - 1), u8(last.round), u8(last.isOver and last.winner ~= lord and 1 or 0)
        end))
    end
    send(S_2_C_COMPETITION_FIGHT_PLAYERS_END)
end
both(C_2_S_COMPETITION_GET_FIGHT_PAIR, function(message)
    own().shown = 0
    showFights(message:u8())
end)
both(C_2_S_COMPETITION_CHANGE_FIGHT_PAIR, function(message)
    own().shown = own().shown + 1
    showFights(message:u8())
end)
both(C_2_S_COMPETITION_GET_CHEER_PAIR, function(message)
    local rounds, field = roundsOf(message:u8())
    sendPair(table.remove(fightsOf(rounds, field[message:i32()].name)))
end)

both(C_2_S_COMPETITION_INSPIRE, function(message)
    local inspired = own().inspired
    local which = inspired[2] < inspired[1] and 2 or 1
    if not openFightOf(message:u8(), player.name) or inspired[which] >= 10 or not charge(Gold,
        2) then return send(S_2_C_COMPETITION_INSPIRE_RES, u8(2)) end
    inspired[which] = inspired[which] + 1
    send(S_2_C_COMPETITION_INSPIRE_RES, u8(which - 1))
end)
both(C_2_S_COMPETITION_ROB_ATTACK_SIDE, function(message)
    local fight, state = openFightOf(message:u8(), player.name), own()
    if not fight then return send(S_2_C_COMPETITION_ROB_ATTACK_SIDE_NOTICE, text(36, "")) end
    state.bid = { round = fight.round, value = math.min(60, (state.bid and state.bid.round == fight.round and state.bid.value or 0) + 5) }
    send(S_2_C_COMPETITION_ROB_ATTACK_SIDE_NOTICE, text(36, player.name))
end)
both(C_2_S_COMPETITION_CHEER, function(message)
    local range, _, name = message:u8(), message:text(48), message:text(36)
    local fight, cheers = openFightOf(range, name), own().cheers
    local isTaken = fight and fight.games == 0 and not rowOf(cheers, fight.round, "round")
        and charge(goodsOf(config.cheerCost[tostring(fight.round - 1)]))
    if isTaken then cheers[#cheers + 1] = { round = fight.round, range = range, name = name } end
    send(S_2_C_COMPETITION_CHEER_RES, u8(isTaken and 1 or 0))
end)
both(C_2_S_COMPETITION_GET_CHEER_HISTORY, function()
    settle()
    send(S_2_C_COMPETITION_CHEER_HISTORY, rows(u8, own().cheers, function(cheer)
        return u8(cheer.round), u8(Final), who(lordNamed(cheer.name)), u8(cheer.isWon and 2 or 1)
    end))
    send(S_2_C_COMPETITION_CHEER_HISTORY_END)
end)

local function sendHistory(name)
    local fights = competition.now() > 2 and fightsOf(roundsOf(ownRange()), name) or {}
    send(S_2_C_COMPETITION_FIGHT_HISTORY, u8(competition.now() > 2 and Final or 0), rows(u8, fights, function(fight)
        local battles = ""
        for game = 1, 5 do
            battles = battles .. (game > fight.games and u8(0) .. i64(-1)
                or u8(fight.winner.name == name and 3 or 4) .. i64(reportOf(fight, game)))
        end
        return u8(fight.round), who(fight[fight[1].name == name and 2 or 1]), u32(0), battles
    end))
end
both(C_2_S_COMPETITION_GET_SELF_FIGHT_HISTORY, function() sendHistory(player.name) end)
both(C_2_S_COMPETITION_GET_FIGHT_HISTORY, function(message)
    message:text(48)
    sendHistory(message:text(36))
end)
both(C_2_S_COMPETITION_GET_BATTLE_RECORD, function(message)
    local function named(lord) return counted(lord and lord.name or "") .. counted(lord and serverOf(lord) or "") end
    for round, fights in ipairs((roundsOf(message:u8()))) do
        local block = {}
        for _, fight in ipairs(fights) do
            if fight.isOver and not fight[2] then block[#block + 1] = u8(round) .. u8(0) .. u8(1) .. named(fight[1]) .. named() .. u64(0) end
            for game = 1, fight.games do
                block[#block + 1] = u8(round) .. u8(game) .. u8(fight.isOver and game == fight.games and 1 or 0)
                    .. named(fight.winner) .. named(fight.loser) .. u64(reportOf(fight, game))
            end
        end
        send(S_2_C_COMPETITION_BATTLE_RECORD, u8(Final), counted(table.concat(block)))
    end
    send(S_2_C_COMPETITION_BATTLE_RECORD_END)
end)
