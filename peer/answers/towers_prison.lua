-- The prison, where a team fights a boss. Invented lords join the player's team, and attack when he does. Each fight of
-- a day costs one order more than the last.
local home, ownId, seconds = "s1", 800, 300

daily(function() player.prisonFights = 0 end)

local function bossOf(id) return rowOf(tableOf("KingTower"), id) end
local function troopOf(id) return childrenOf(bossOf(id), "Troop")[1] end
local function healthOf(id) return tonumber(childrenOf(troopOf(id), "Army")[1].soldierNum) end
local function lordOf(id) return id == 0 and me() or lords[id] end
local function named(id) return text(36, lordOf(id).name) .. text(30, home) end

-- Teams. Their members are ids of lords, or 0 for the player.

-- The teams of invented lords. Each lacks one of the four members that a fight needs, and admits only players of one
-- country or one legion. The game lets a player join a team without such a limit only against the strongest bosses.
local function standing()
    return { { id = 801, members = { 11, 12, 13 }, country = player.country },
        { id = 802, members = { 14, 15, 16 }, country = player.country % 3 + 1 }, { id = 803, members = { 2, 20, 29 }, legion = 2 },
        { id = 804, members = { 17, 18, 19 }, country = player.country } }
end
local function record(team)
    return text(30, home) .. text(36, lordOf(team.members[1]).name) .. u64(team.id) .. u32(0) .. u32(team.country or 0) .. u32(team.legion or 0) ..
        u8(0) .. u32(#team.members) .. u32(0) .. u8(team.ownServer or 0) .. text(30, legions[team.legion or 0] and legions[team.legion].name or "")
end
local function sendTeam(team)
    send(S_2_C_KNIGHT_TOWER_PLAYER_COUNT, text(30, home), u64(team.id), u32(#team.members))
    send(S_2_C_KNIGHT_TOWER_PLAYER_INFO, text(30, home), u64(team.id), rows(u32, team.members, function(id)
        return text(36, lordOf(id).name), u32(lordOf(id).level), text(30, home)
    end))
end
-- Runs deeds[deed](team, id) after `delay` seconds, if the player is still in this team. `team.plans` stores the name
-- of the function instead of the function itself, because functions can't be saved.
local deeds = {}
local function later(delay, deed, id)
    local team = player.prisonTeam
    team.plans = team.plans or {}
    table.insert(team.plans, { at = now() + delay, deed = deed, id = id })
end
every(1, function()
    local team = player.prisonTeam
    for _, plan in ipairs(team and team.plans and { unpack(team.plans) } or {}) do
        if plan.at <= now() then
            takeOut(team.plans, plan)
            deeds[plan.deed](team, plan.id)
        end
    end
end)
local function begin(team)
    if team.endsAt or #team.members < 4 or not charge(Orders, player.prisonFights + 1) then return end
    player.prisonFights = player.prisonFights + 1
    team.endsAt, team.damage, team.attacks = now() + seconds, 0, 0
    send(S_2_C_KNIGHT_TOWER_TEAM_START)
end
deeds.begin = begin
function deeds.join(team, id)
    if team.endsAt then return end
    table.insert(team.members, id)
    sendTeam(team)
end

-- The player has posted an invitation in the chat. If his own team has room, a lord joins it.
function answerPrisonCall()
    local team = player.prisonTeam
    if not team or team.id ~= ownId or #team.members > 7 then return end
    team.called = (team.called or 0) + 1
    later(2, "join", 24 + team.called)
end

on(C_2_S_KNIGHT_TOWER_TEAM_NUM, function(message)
    local team = player.prisonTeam
    local isFighting = team and team.endsAt and not team.isOver and team.endsAt > now()
    send(S_2_C_KNIGHT_TOWER_TEAM_NUM, u32(isFighting and team.boss or message:u32()), u32(#standing()), u32(player.prisonFights),
        u8(isFighting and 1 or 0))
end)
on(C_2_S_KNIGHT_TOWER_TEAM_NUM_INFO, function()
    player.prisonTeam = nil
    send(S_2_C_KNIGHT_TOWER_TEAM_INFO, rows(u32, standing(), record))
end)
on(C_2_S_KNIGHT_TOWER_TEAM_CREATE, function(message)
    local boss, limit, ownServer = message:u32(), message:u32(), message:u8()
    if player.prisonTeam or not bossOf(boss) then return send(S_2_C_KNIGHT_TOWER_TEAM_INFO, u32(0)) end
    local team = { id = ownId, boss = boss, members = { 0 }, ownServer = ownServer, country = limit == 2 and player.country or nil,
        legion = limit == 3 and player.legionId or nil }
    player.prisonTeam = team
    send(S_2_C_KNIGHT_TOWER_TEAM_INFO, u32(1), record(team))
    sendTeam(team)
    for i = 1, 4 do later(i, "join", 20 + i) end
end)
on(C_2_S_KNIGHT_TOWER_TEAM_JION, function(message)
    local boss, team = message:u32(), rowOf(standing(), message:u64(), "id")
    if player.prisonTeam or not team or not bossOf(boss) then return send(S_2_C_KNIGHT_TOWER_TEAM_INFO, u32(0)) end
    player.prisonTeam, team.boss = team, boss
    table.insert(team.members, 0)
    sendTeam(team)
    later(5, "begin")
end)
on(C_2_S_KNIGHT_TOWER_TEAM_LEAVE, function()
    local team = player.prisonTeam
    player.prisonTeam = nil
    if team and team.id == ownId then
        send(S_2_C_KNIGHT_TOWER_TEAM_DISMISS, text(30, home), u64(ownId))
    elseif team then
        send(S_2_C_KNIGHT_TOWER_PLAYER_COUNT, text(30, home), u64(team.id), u32(#team.members - 1))
    end
    send(S_2_C_KNIGHT_TOWER_PLAYER_LEAVE)
end)
on(C_2_S_KNIGHT_TOWER_TEAM_KICK, function(message)
    local team, name = player.prisonTeam, message:text(36)
    if not team then return send(S_2_C_KNIGHT_TOWER_PLAYER_LEAVE) end
    for i = #team.members, 2, -1 do
        if team.id == ownId and lordOf(team.members[i]).name == name then table.remove(team.members, i) end
    end
    sendTeam(team)
end)
unanswered(C_2_S_KNIGHT_TOWER_TEAM_START, function() if player.prisonTeam then begin(player.prisonTeam) end end)

-- The fight

local function finish(team, isWon)
    if team.isOver then return end
    team.isOver = true
    local rewards = isWon and childrenOf(troopOf(team.boss), "Reward") or {}
    for _, reward in ipairs(rewards) do grant(tonumber(reward.costType), tonumber(reward.value), tonumber(reward.costType) == Item and 1 or nil) end
    send(S_2_C_KNIGHT_TOWER_RESULT, u32(0), u8(isWon and 2 or 1),
        rows(u32, rewards, function(reward) return u32(tonumber(reward.costType)), u32(tonumber(reward.value)) end))
end
local function hit(team, id)
    if team.isOver then return end
    local health = healthOf(team.boss)
    local lord, boss = lordOf(id), { name = bossOf(team.boss).name, level = bossOf(team.boss).lvLimit }
    local share = math.min(1, lord.force / forceAt(boss.level)) / #team.members
    team.damage = math.min(health, team.damage + math.ceil(health * share / 3.5))
    local isBeaten = team.damage == health
    local report, lost = battleReport(lord, boss, isBeaten, { atStake = 0.1 })
    if id == 0 then settleBattle(isBeaten, lost) end
    send(S_2_C_KNIGHT_TOWER_PLAYER_ATTACK, u32(0), named(id), text(30, home), u32(team.damage), u64(report))
    if team.damage == health then finish(team, true) end
end
deeds.hit = hit
function deeds.lose(team) finish(team, false) end
unanswered(C_2_S_KNIGHT_TOWER_TEAM_PLAYER_INFO, function()
    local team = player.prisonTeam
    if not team or not team.endsAt then return end
    local left = math.max(0, team.endsAt - now())
    team.isWalking = false
    send(S_2_C_KNIGHT_TOWER_TEAM_RECONNECT, u32(0), u32(left), u32(team.damage), u32(team.attacks))
    send(S_2_C_KNIGHT_TOWER_PLAYER_MOVE, rows(u32, team.members, function(id) return named(id), u32(0), u8(0) end))
    later(left, "lose")
end)
unanswered(C_2_S_KNIGHT_TOWER_TEAM_PLAYER_MOVE, function(message)
    local team, aperture = player.prisonTeam, message:u8()
    if not team or not team.endsAt or team.isOver or team.isWalking then return end
    if team.attacks >= 3 and not charge(Gold, math.min(20, 5 * team.attacks - 10)) then return end
    team.isWalking = true
    for i, id in ipairs(team.members) do
        send(S_2_C_KNIGHT_TOWER_PLAYER_MOVE, u32(1), named(id), u32(2), u8(id == 0 and aperture or (aperture + i) % 3 + 1))
        if id ~= 0 then later(4, "hit", id) end
    end
end)
unanswered(C_2_S_KNIGHT_TOWER_TEAM_ATTACK, function()
    local team = player.prisonTeam
    if not team or not team.isWalking then return end
    team.isWalking, team.attacks = false, team.attacks + 1
    hit(team, 0)
end)
