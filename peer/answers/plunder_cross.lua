-- The plunder across servers, with fifteen invented lords. The server must move the lords like the game does: they set
-- out at least two seconds apart, and need nineteen seconds for a lane if nobody stops them.
local Score, Wait, Length, Pause, Rest, Refill = 33, 10, 180, 20, 12, 30
local Fighting, SignUp, SignedUp, Closed = 0, 1, 2, 3
local Robot, Strength, SecondWind = 1, 2, 3
local Speed, Reach = 9 / 19, 1.35

start(function() player.crossRaid = { status = SignUp, nextAt = now() + Wait, count = 0 } end)
atLogin(function() if player.kind == "veteran" then send(S_2_C_CROSS_SERVER_PLUNDER_WAR_STATE, u8(1), text(60, "")) end end)

local function lordOf(one) return one.id == 0 and me() or lords[one.id] end
local function idOf(one) return u64(lordOf(one).id) .. text(48, realms[lordOf(one).realm].tag) end
local function tell(...) if player.watches.crossRaid then send(...) end end
-- Sends a list in messages of up to eight rows each.
local function sendPieces(id, head, list, row)
    for first = 1, math.max(#list, 1), 8 do
        local piece = first + 8 > #list and 255 or first == 1 and 1 or 0
        send(id, u8(piece), head, rows(u16, { unpack(list, first, math.min(first + 7, #list)) }, row))
    end
end

local function sendStatus()
    local raid = player.crossRaid
    send(S_2_C_CROSS_SERVER_PLUNDER_WAR_STATUS, u8(raid.status), u32(math.max(0, raid.nextAt - now())), u32(0))
end
local function sendCredit(war)
    local own = war.lords[1]
    tell(S_2_C_CROSS_SERVER_PLUNDER_WAR_SYN_CREDIT, u32(war.stores[1]), u32(war.streaks[1]), u32(war.stores[2]), u32(war.streaks[2]), u32(own.streak),
        u32(own.points), u32(own.restsUntil), u32(war.fury))
end

-- The lobby

on(C_2_S_CROSS_SERVER_PLUNDER_WAR_LOAD_STATUS, sendStatus)
on(C_2_S_CROSS_SERVER_PLUNDER_WAR_LOAD_CHALLENGE_NUM, function()
    player.watches.crossLobby = true
    local status = player.crossRaid.status
    local own = (status == SignedUp or status == Fighting) and 1 or 0
    send(S_2_C_CROSS_SERVER_PLUNDER_WAR_LOAD_CHALLENGE_NUM, i16(22 + (playerLevel() <= 160 and own or 0)),
        i16(15 + (playerLevel() > 160 and own or 0)))
end)
on(C_2_S_CROSS_SERVER_PLUNDER_WAR_WEEK_CREDIT_RANK, function()
    local earned = done(gaining(Score), "events")
    local function credit(lord) return lord.isMe and earned or math.floor(lord.force / 2) end
    local list, rank = ranking(60, credit)
    send(S_2_C_CROSS_SERVER_PLUNDER_WAR_WEEK_CREDIT_RANK, u32(earned > 0 and rank or 0), u32(earned), rows(u16, { unpack(list, 1, 10) },
        function(lord, place) return u8(place), u8(lord.country), u32(credit(lord)), text(36, lord.name) end))
end)
on(C_2_S_CROSS_SERVER_PLUNDER_WAR_APPLY_BATTLE, function()
    local raid = player.crossRaid
    local isTaken = raid.status == SignUp
    if isTaken then raid.status = SignedUp end
    send(S_2_C_CROSS_SERVER_PLUNDER_WAR_APPLY_RES, u32(0), u8(0), u8(isTaken and 1 or 0), u8(0))
    if isTaken then after(1, sendStatus) end
end)

-- The war

local function beginRaid()
    local raid = player.crossRaid
    local war = { lords = {}, queue = {}, figures = {}, history = {}, stores = { 100, 100 }, streaks = { 0, 0 }, fury = 80,
        emptyUntil = { { 0, 0, 0, 0, 0 }, { 0, 0, 0, 0, 0 } } }
    for id = 0, 15 do war.lords[id + 1] = { id = id, side = id % 2 + 1, points = 0, wins = 0, streak = 0, restsUntil = 0 } end
    raid.status, raid.nextAt, raid.war, raid.count = Fighting, now() + Length, war, raid.count + 1
end

local function join(war, who, lane, robot)
    local one = war.lords[who]
    if robot == 0 then one.isOut = true end
    table.insert(war.queue, { who = who, side = one.side, lane = lane, robot = robot, at = one.side == 1 and 0 or 9, heldUntil = 0 })
    tell(S_2_C_CROSS_SERVER_PLUNDER_WAR_NEW_JOIN_PLAYER, u8(robot), u8(one.side), u8(lane), idOf(one))
end
local function leave(war, figure)
    figure.isGone = true
    local one = war.lords[figure.who]
    if figure.robot == 0 then one.isOut, one.isStrong, one.restsUntil = nil, nil, now() + Rest end
end
local function sendEnd(war, figure)
    tell(S_2_C_CROSS_SERVER_PLUNDER_WAR_REACH_END_PLAYERS, u16(1), u8(figure.lane), u8(figure.side), u8(figure.robot), idOf(war.lords[figure.who]))
end
local function earn(war, one, points)
    one.points = one.points + points
    if one.id == 0 then war.fury = math.min(100, war.fury + 20) end
end

local function fighterOf(one) return inspired(lordOf(one), (one.isStrong and 100 or 0) - 10 * math.min(5, one.streak)) end
local function fight(war, a, b)
    local first, second = war.lords[a.who], war.lords[b.who]
    if not isStronger(fighterOf(first), fighterOf(second)) then a, b, first, second = b, a, second, first end
    local _, report = fightOut(fighterOf(first), fighterOf(second), { war = war })
    a.heldUntil, a.fightsUntil = now() + 3, now() + 3
    leave(war, b)
    earn(war, first, 10)
    first.wins, first.streak, second.streak = first.wins + 1, first.streak + 1, 0
    war.streaks[a.side] = math.max(war.streaks[a.side], first.streak)
    table.insert(war.history, { winner = a.who, loser = b.who })
    if #war.history > 15 then table.remove(war.history, 1) end
    after(3, function()
        if not player.watches.crossRaid then return end
        send(S_2_C_CROSS_SERVER_PLUNDER_WAR_BATTLE_RES, u8(255), u16(1), u8(a.side), u8(a.lane), u64(report), idOf(first),
            idOf(second))
    end)
    -- The game moves the lords by itself. On its screen, these two may not have met, and the loser may still be there.
    -- So tell the game to remove him, unless he has joined the battle again.
    after(8, function() if not second.isOut then sendEnd(war, b) end end)
end
local function meet(war, a, b)
    if a.robot + b.robot == 0 then return fight(war, a, b) end
    for _, figure in ipairs { a, b } do
        if figure.robot == 1 then leave(war, figure) else figure.heldUntil = now() + 10 end
    end
end
local function arrive(war, figure)
    local one, enemy = war.lords[figure.who], 3 - figure.side
    leave(war, figure)
    sendEnd(war, figure)
    if figure.robot == 1 or war.emptyUntil[enemy][figure.lane + 1] > 0 then return end
    war.emptyUntil[enemy][figure.lane + 1], war.stores[enemy] = now() + Refill, math.max(0, war.stores[enemy] - 5)
    earn(war, one, 25)
    tell(S_2_C_CROSS_SERVER_PLUNDER_WAR_PUNDER_RES, u8(255), u16(1), u8(5), u8(figure.side), u8(figure.lane), idOf(one))
end

local function march(war)
    if now() % 2 == 0 then
        table.insert(war.figures, (table.remove(war.queue, 1)))
        local who = math.random(2, #war.lords)
        local one = war.lords[who]
        if #war.queue == 0 and not one.isOut and one.restsUntil <= now() then join(war, who, math.random(0, 4), 0) end
    end
    local function isFree(figure) return not figure.isGone and (figure.fightsUntil or 0) <= now() end
    for _, a in ipairs(war.figures) do
        if a.heldUntil <= now() then a.at = a.at + (a.side == 1 and Speed or -Speed) end
    end
    for _, a in ipairs(war.figures) do
        for _, b in ipairs(war.figures) do
            if a.side < b.side and a.lane == b.lane and isFree(a) and isFree(b) and math.abs(a.at - b.at) <= Reach then meet(war, a, b) end
        end
    end
    for i = #war.figures, 1, -1 do
        local figure = war.figures[i]
        if not figure.isGone and (figure.at < 0 or figure.at > 9) then arrive(war, figure) end
        if figure.isGone then table.remove(war.figures, i) end
    end
    local masks = { 0, 0 }
    for side, points in ipairs(war.emptyUntil) do
        for lane, time in ipairs(points) do
            if time > 0 and time <= now() then points[lane], masks[side] = 0, masks[side] + 2 ^ (lane - 1) end
        end
    end
    if masks[1] + masks[2] > 0 then tell(S_2_C_CROSS_SERVER_PLUNDER_WAR_RES_UPDATE, u32(masks[1]), u32(masks[2])) end
    sendCredit(war)
end

local function pay(credit, souls)
    grant { { Score, credit }, { Souls, souls } }
    send(S_2_C_CITY_DEFENSE_BATTLE_SHOW_CREDIT, u32(owned(Score)))
end
local function finish(raid)
    local war, own = raid.war, raid.war.lords[1]
    local function rankBy(field)
        local rank = 1
        for _, one in ipairs(war.lords) do rank = rank + (one[field] > own[field] and 1 or 0) end
        return rank
    end
    local winner = war.stores[1] >= war.stores[2] and 1 or 2
    local credit, souls = 2 * own.points + (winner == own.side and 200 or 100), 20 + 2 * own.wins
    raid.status, raid.nextAt, raid.reward = Closed, now() + Pause, nil
    local told = ("Your side has %s the raid across the servers."):format(winner == own.side and "won" or "lost") .. losses(war.fallen)
    if not player.watches.crossRaid then
        return writeLetter("Raid", told .. " This is your share.", { { Score, credit }, { Souls, souls } })
    end
    player.watches.crossRaid, raid.reward = nil, { credit = credit, souls = souls, rate = 1 }
    pay(credit, souls)
    send(S_2_C_CROSS_SERVER_PLUNDER_WAR_FIGHT_RESULT, u8(own.side), u8(winner), u32(credit), u32(own.points), u32(rankBy("points")), u32(own.wins),
        u32(rankBy("wins")), u32(souls))
    -- The server doesn't know whether the player has already left the field. So he also gets a letter.
    writeLetter("Raid", ("%s You have earned a score of %d and %d souls."):format(told, credit, souls))
end

every(1, function()
    local raid = player.crossRaid
    if now() < raid.nextAt then return raid.status == Fighting and march(raid.war) end
    if raid.status == Fighting then return finish(raid) end
    if raid.status == SignedUp then
        beginRaid()
        return send(S_2_C_CROSS_SERVER_PLUNDER_WAR_BATTLE_START)
    end
    raid.status, raid.nextAt = SignUp, now() + Wait
    if player.watches.crossLobby then sendStatus() end
end)

local function runningWar() return player.crossRaid.status == Fighting and player.crossRaid.war end

on(C_2_S_CROSS_SERVER_PLUNDER_WAR_GET_SERVER_TIMER, function()
    send(S_2_C_CROSS_SERVER_PLUNDER_WAR_GET_SERVER_TIMER, u32(now()), u32(runningWar() and player.crossRaid.nextAt or 0))
end)
on(C_2_S_CROSS_SERVER_PLUNDER_WAR_RE_ENTER, function()
    local war = runningWar()
    player.watches.crossRaid = war and true
    local shown = war or { lords = {}, queue = {}, figures = {} }
    sendPieces(S_2_C_CROSS_SERVER_PLUNDER_WAR_SEND_ALL_PLAYER, u32(player.crossRaid.count), shown.lords, function(one)
        local lord = lordOf(one)
        return u8(one.side), u16(lord.level), u64(lord.id), u16(0), text(36, lord.name), text(48, realms[lord.realm].tag)
    end)
    sendPieces(S_2_C_CROSS_SERVER_PLUNDER_WAR_SEND_WAIT_LIST, "", shown.queue, function(figure) return u8(figure.side), u8(figure.lane),
        u8(figure.robot), idOf(war.lords[figure.who]) end)
    sendPieces(S_2_C_CROSS_SERVER_PLUNDER_WAR_SEND_MOVE_LIST, "", shown.figures, function(figure)
        local one = war.lords[figure.who]
        return u8(math.floor(figure.at + 0.5)), u8(figure.side), u8(figure.robot), u8(figure.lane),
            u8(math.max(0, figure.heldUntil - now())), u32(one.isStrong and 3 or 0), idOf(one)
    end)
    if not war then return end
    local points = {}
    for lane = 1, 5 do
        for side = 1, 2 do points[#points + 1] = u32(war.emptyUntil[side][lane] > 0 and 0 or 1) .. u32(war.emptyUntil[side][lane]) end
    end
    send(S_2_C_CROSS_SERVER_PLUNDER_WAR_RES_STATE, table.concat(points))
    send(S_2_C_CROSS_SERVER_PLUNDER_WAR_LOAD_WAR_HISTORY, u16(0), u16(0), rows(u16, war.history, function(battle, order)
        local winner, loser = war.lords[battle.winner], war.lords[battle.loser]
        return u8(order), u16(0), idOf(winner), idOf(loser), u64(battleReport(lordOf(winner), lordOf(loser), true))
    end))
    sendCredit(war)
end)

on(C_2_S_CROSS_SERVER_PLUNDER_WAR_JOIN_BATTLE, function(message)
    local war, lane = runningWar(), message:u8()
    if not war or lane > 4 or war.lords[1].isOut or war.lords[1].restsUntil > now() then return send(S_2_C_CROSS_SERVER_PLUNDER_WAR_JOIN_BATTLE, u8(0)) end
    send(S_2_C_CROSS_SERVER_PLUNDER_WAR_JOIN_BATTLE, u8(1))
    join(war, 1, lane, 0)
end)
on(C_2_S_CROSS_SERVER_PLUNDER_WAR_RELEASE_SKILL, function(message)
    local war, skill = runningWar(), message:u32()
    local lane, target, own, row = message:u8(), message:u8(), war and war.lords[1], rowOf(tableOf("PlunderCross"), skill)
    local works = war and row and war.fury >= row.cost and (skill == Robot and target <= 4
        or skill == Strength and own.isOut and not own.isStrong or skill == SecondWind and own.restsUntil > now())
    if works then war.fury = war.fury - row.cost end
    send(S_2_C_CROSS_SERVER_PLUNDER_WAR_RELEASE_SKILL, u8(works and 1 or 0), u32(skill), u8(lane), u8(target), u32(war and war.fury or 0))
    if not works then return end
    if skill == Robot then join(war, 1, target, 1) end
    if skill == Strength then own.isStrong = true end
    if skill == SecondWind then own.restsUntil = 0 end
    sendCredit(war)
end)
on(C_2_S_CROSS_SERVER_PLUNDER_WAR_LOAD_BATTLE_RANK, function(message)
    local type, war = message:u8(), player.crossRaid.war
    sendPieces(S_2_C_CROSS_SERVER_PLUNDER_WAR_LOAD_BATTLE_RANK, u8(type), war and war.lords or {}, function(one)
        return u32(type == 0 and one.points or one.wins), u32(one.id), idOf(one)
    end)
end)

-- If the player can't raise his reward, he gets no answer.
unanswered(C_2_S_CROSS_SERVER_PLUNDER_WAR_CHANGE_REWARD, function(message)
    local reward, isFull = player.crossRaid.reward, message:u8() == 1
    if not reward or reward.rate >= (isFull and 5 or 2.5) or not charge(Gold, isFull and 100 or 20) then return end
    local more = isFull and 5 - reward.rate or 0.5
    reward.rate = reward.rate + more
    pay(reward.credit * more, reward.souls * more)
    send(S_2_C_CROSS_SERVER_PLUNDER_WAR_CHANGE_REWARD, f64(reward.rate), u32(reward.credit * more), u32(0), u32(reward.souls * more))
end)
