-- The league. When the player searches for an opponent, the server finds one after a few seconds. The battle begins
-- soon after the player is ready, or when his time is up.
local Idle, Matching, Matched = 0, 1, 2
local searching, arranging, places = 4, 66, 23

-- Returns how many seconds the league still makes matches, or 0 in a pause. The game shows noon and half past nine in
-- the evening as the hours at which matches begin. They end half an hour before the next of these hours, so that the
-- player can nearly always try the league.
local function timeForMatches()
    local day = os.date("*t", now())
    local function at(hour) return os.time { year = day.year, month = day.month, day = day.day, hour = math.floor(hour), min = hour % 1 * 60 } end
    for _, hours in ipairs { { 0, 11.5 }, { 12, 21 }, { 21.5, 24 + 11.5 } } do
        if now() >= at(hours[1]) and now() < at(hours[2]) then return at(hours[2]) - now() end
    end
    return 0
end

-- A season ends when Sunday begins. `gained` is the merit that the league has brought the player in the season.
local function nextSunday()
    local day = os.date("*t", now())
    return os.time { year = day.year, month = day.month, day = day.day + 8 - day.wday, hour = 0 }
end
start(function()
    player.league = { state = Idle, points = byPlayer(0, 0, 1290), gained = 0, seasonEnd = nextSunday(), matches = 0, log = {} }
    if player.kind == "veteran" then
        player.league.log = { { lord = 12, won = true, points = 30, merit = 200, time = now() - 7200 },
            { lord = 3, won = false, points = -10, merit = 50, time = now() - 90000 } }
    end
end)

local function pointsOf(lord) return lord.isMe and player.league.points or 1500 - 25 * lord.id end
local function ownRank()
    return player.league.points > 0 and select(2, ranking(places, pointsOf)) or 0
end
local function described(lord)
    local realm = realms[lord.realm]
    return table.concat { text(30, realm.tag), text(48, realm.name), u64(lord.id), text(36, lord.name), u16(lord.level),
        u16(lord.country), u32(lord.force) }
end

-- Returns the row of a reward table for these points or this rank.
local function bandOf(name, limit, standing)
    for _, band in ipairs(tableOf(name)) do
        if standing > 0 and standing <= band[limit] then return band end
    end
end
-- Returns the points that decide the player's class. He may have more than the highest class can.
local function classPoints()
    local classes = tableOf("QxIntegralReward")
    return math.min(player.league.points, classes[#classes].integralLimit)
end
every(60, function()
    local league = player.league
    if now() >= league.seasonEnd then
        local byPoints, byRank = bandOf("QxIntegralReward", "integralLimit", classPoints()), bandOf("QxRankReward", "rewardRankLimit", ownRank())
        league.gained = 0
        if byPoints or byRank then
            writeLetter("League", "The season is over, and this is your reward.", { byPoints or {}, byRank or {} })
        end
    end
    league.seasonEnd = nextSunday()
end)

on(C_2_S_TOURNAMENT_LOAD, function()
    local league = player.league
    send(S_2_C_TOURNAMENT_LOAD, u32(timeForMatches()), u16(league.state), u32(league.state == Matched and math.max(0, league.due - now()) or 0),
        u16(ownRank()), u32(league.points), u32(classPoints()), u32(league.gained))
end)
on(C_2_S_TOURNAMENT_LOAD_RANK, function()
    local list, piece = ranking(places, pointsOf), {}
    send(S_2_C_TOURNAMENT_LOAD_RANK_BEGIN)
    for rank, lord in ipairs(list) do
        if pointsOf(lord) > 0 then piece[#piece + 1] = u16(rank) .. u32(pointsOf(lord)) .. described(lord) end
        if #piece == 10 or rank == #list then
            send(S_2_C_TOURNAMENT_LOAD_RANK, u16(#piece), table.concat(piece))
            piece = {}
        end
    end
    send(S_2_C_TOURNAMENT_LOAD_RANK_END, u16(ownRank()), u32(playerForce()))
end)
on(C_2_S_TOURNAMENT_LOAD_LOG, function()
    send(S_2_C_TOURNAMENT_LOAD_LOG, rows(u16, player.league.log, function(battle)
        local lord = lords[battle.lord]
        return text(48, realms[lord.realm].tag), u64(lord.id), text(36, lord.name), u16(battle.won and 1 or 0), i32(battle.points),
            i32(battle.merit), text(48), u16(battle.won and 0 or 1), u64(battleReport(me(), lord, battle.won)), u32(battle.time), text(60)
    end))
end)

-- The formation

on(C_2_S_TOURNAMENT_SAVE_FORMATION, function(message)
    local id, generals = message:u32(), {}
    local formation = player.formations[id]
    for place = 1, 9 do
        local general = formation and formation.places[place]
        if general then
            local items = {}
            for _, item in ipairs(player.items) do
                if item.general == general then items[#items + 1] = item.uniqueId end
            end
            generals[#generals + 1] = { id = general, place = place, items = items }
        end
    end
    if #generals == 0 or player.league.state ~= Idle then return send(S_2_C_TOURNAMENT_SAVE_FORMATION, u16(1)) end
    player.league.formation = { id = id, generals = generals }
    send(S_2_C_TOURNAMENT_SAVE_FORMATION, u16(0))
end)
on(C_2_S_TOURNAMENT_MY_FORMATION, function()
    local formation = player.league.formation or { id = 0, generals = {} }
    local ready = filtered(formation.generals, function(general) return player.generals[general.id] end)
    send(S_2_C_TOURNAMENT_MY_FORMATION, u32(formation.id), rows(u16, ready, function(general)
        local items = {}
        for slot = 1, 9 do items[slot] = u64(general.items[slot] or 0) end
        return u32(general.id), u16(general.place), table.concat(items)
    end))
end)
on(C_2_S_TOURNAMENT_UPDATE_FORMATION, function(message)
    local id, generals = message:u32(), {}
    local isSound = player.formations[id] and player.league.state == Matched
    for _ = 1, 5 do
        local general = { id = message:u32(), place = message:u16(), items = {} }
        for slot = 1, 9 do general.items[slot] = message:u64() end
        if general.id ~= 0 then
            isSound = isSound and player.generals[general.id] and not rowOf(generals, general.id, "id")
                and not rowOf(generals, general.place, "place")
            generals[#generals + 1] = general
        end
    end
    if not isSound or #generals == 0 then return send(S_2_C_TOURNAMENT_UPDATE_FORMATION, u16(1)) end
    player.league.formation = { id = id, generals = generals }
    send(S_2_C_TOURNAMENT_UPDATE_FORMATION, u16(0))
end)

-- The match

on(C_2_S_TOURNAMENT_ENTER_MATCH, function()
    local league = player.league
    if not league.formation or league.state == Matched or timeForMatches() == 0 then return send(S_2_C_TOURNAMENT_ENTER_MATCH, u8(1), u32(0)) end
    league.state, league.due = Matching, now() + searching
    send(S_2_C_TOURNAMENT_ENTER_MATCH, u8(0), u32(0))
end)
on(C_2_S_TOURNAMENT_CANCEL_MATCH, function()
    if player.league.state == Matched then return send(S_2_C_TOURNAMENT_CANCEL_MATCH, u16(1)) end
    player.league.state = Idle
    send(S_2_C_TOURNAMENT_CANCEL_MATCH, u16(0))
end)
on(C_2_S_TOURNAMENT_READY_NOTIFY, function()
    local league = player.league
    if league.state == Matched then league.due = math.min(league.due, now() + 3) end
    send(S_2_C_TOURNAMENT_READY_NOTIFY)
end)

-- Sends the opponent. In every third match, the opponent's generals are hidden. `delay` leaves time for an animation
-- before the countdown.
local function announce(delay)
    local league = player.league
    local lord = lords[league.opponent]
    send(S_2_C_TOURNAMENT_MATCH_NOTIFY, u16(league.matches % 3 == 0 and 1 or 0), u16(math.max(0, league.due - now() - delay)),
        described(lord), u16(0),
        u32(lord.general), u32(0), rows(u16, { 1, 2, 3, 4, 5 }, function(place)
            return u32((lord.general + place - 2) % 14 + 1), u16(place), u16(place)
        end))
end
local function mostMerit()
    local band = bandOf("QxIntegralReward", "integralLimit", math.max(1, classPoints()))
    return band and band.toplimit * (playerLevel() - 40) or 0
end
local function fight()
    local league = player.league
    local lord, force = lords[league.opponent], 0
    for _, general in ipairs(league.formation.generals) do
        if player.generals[general.id] then force = force + generalForce(player.generals[general.id]) end
    end
    local own = me()
    own.force = force
    local won, report = fightOut(own, lord)
    local points = won and 30 or -math.min(10, league.points)
    local merit = math.max(0, math.min(won and 200 or 50, mostMerit() - league.gained))
    league.state, league.points, league.gained = Idle, league.points + points, league.gained + merit
    table.insert(league.log, 1, { lord = lord.id, won = won, points = points, merit = merit, time = now() })
    league.log[11] = nil
    if merit > 0 then grant(Merit, merit) end
    did(Task.Event)
    send(S_2_C_TOURNAMENT_BATTLE_RESULT, u16(won and 1 or 0), text(30), u64(report), text(60))
end
every(1, function()
    local league = player.league
    if not league or league.state == Idle or now() < league.due then return end
    if league.state == Matched then return fight() end
    league.matches = league.matches + 1
    league.state, league.due, league.opponent = Matched, now() + arranging, 99 - (league.matches - 1) * 31 % 99
    announce(6)
end)
atLogin(function() if player.league.state == Matched then announce(0) end end)
