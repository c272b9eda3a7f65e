-- The team battle between servers: its states, the teams, the lobby and the reward. It begins when the player opens it
-- for the first time. `teamBattle` has the functions that team_battle_teams.lua also needs.
teamBattle = {}
local SignUp, LastHour, Matches, Over = 1, 2, 3, 4
local Honours, Leader, mostMembers, foundedId = 33, 1, 30, 900
local waitForMatch, joinPause, recordPause = 60, 20, 60

-- The rewards by rank. Each entry has the last rank of its range, the extra points and feats for the leader, and the
-- points and feats for every member.
local tiers = { { 1, 500, 250, 1000, 500 }, { 3, 300, 150, 700, 350 }, { 10, 200, 100, 400, 200 }, { 50, 100, 50, 200, 100 } }
local details = {}
for _, tier in ipairs(tiers) do
    details[tostring(tier[1])] = { { ["33"] = tier[2], ["37"] = tier[3] }, { ["33"] = tier[4], ["37"] = tier[5] } }
end
eventDetails[Activity.TeamBattle] = json(details)

start(function()
    player.teamPauses = { join = 0, record = 0 }
    if player.kind == "veteran" then player.teamReward = { rank = 2, score = 24, isLeader = 1 } end
end)

-- A member is { lord, pos, office }. The player is the lord 0. The first member leads the team.
local function lordOf(member) return member.lord == 0 and me() or lords[member.lord] end
local function enlist(team, country, count)
    for _, lord in ipairs(lords) do
        if #team.members < count and lord.country == country and not rowOf(team.members, lord.id, "lord") then
            table.insert(team.members, { lord = lord.id, pos = #team.members, office = 0 })
        end
    end
    return team
end
-- Fourteen teams belong to the player's own server, and twelve to others. Team 16 has won a bonus in a duel.
local teams = {}
for id = 1, 26 do
    local leader = lords[id <= 14 and id * 5 - 4 or (id - 14) * 5 - id % 4]
    local members = { { lord = leader.id, pos = 0, office = Leader } }
    teams[id] = enlist({ id = id, needLevel = id % 4 * 20, needPower = id == 7 and 999999 or id % 3 * 100, members = members,
        bonus = id == 16 and 1 or 0 }, leader.country, id == 4 and mostMembers or 4 + id * 7 % 23)
end

local function powerOf(team)
    local power = 0
    for _, member in ipairs(team.members) do power = power + lordOf(member).force end
    return power
end

-- Returns the members who fight for a team, at most three. Each duel that it has won makes them stronger by ten
-- percent. For an earlier match of the player's team, pass `match`: the player and the bonus are then left out.
local function sideOf(team, match)
    local leader, heart = lordOf(team.members[1]), match and match.isEarlier and 0 or 10 * (team.bonus or 0)
    local side = { name = leader.name .. "," .. realms[leader.realm].tag, country = leader.country }
    for _, member in ipairs(team.members) do
        local isThere = member.lord > 0 or not (match and match.isEarlier)
        if isThere and #side < 3 then side[#side + 1] = inspired(lordOf(member), heart) end
    end
    return side
end
teamBattle.sideOf = sideOf
-- The player's team has fought two matches without him, and had no opponent in the third. The fourth is today's match.
function teamBattle.matches()
    local matches = { { opponent = 20, isEarlier = true }, { opponent = 16, isEarlier = true }, {},
        { opponent = 18, isPlanned = teamBattle.course.now() < Over } }
    for _, match in ipairs(matches) do
        local own, other = player.team or teams[4], teams[match.opponent]
        match.isWon = not match.isPlanned and (not other or select(2, groupDuels(sideOf(own, match), sideOf(other))))
    end
    return matches
end
local function scoreOf(team)
    if teamBattle.course.now() < Matches then return 0 end
    if team ~= player.team then return team.id * 5 % 12 end
    local score = 0
    for _, match in ipairs(teamBattle.matches()) do score = score + (match.isWon and 3 or 0) end
    return score
end

-- Returns all teams. If the player has joined one of `teams`, `player.team` replaces it. If he has founded a team, it
-- comes last.
local function allTeams()
    local list = { unpack(teams) }
    if player.team then list[player.team.id == foundedId and #list + 1 or player.team.id] = player.team end
    return list
end
local function ranked() return byScore(allTeams(), scoreOf) end
local function rankOf(team) return teamBattle.course.now() < Matches and 0 or select(2, rowOf(ranked(), team.id, "id")) end

local function teamRecord(team)
    local leader = lordOf(team.members[1])
    local realm = realms[leader.realm]
    return table.concat { u64(team.id), u32(team.id), text(36, leader.name), text(48, realm.name), text(30, realm.tag),
        u32(team.needLevel), u32(team.needPower), u32(powerOf(team)), u32(leader.country), u32(#team.members),
        u32(scoreOf(team)), u32(rankOf(team)) }
end
local function memberRecord(member, team)
    local lord = lordOf(member)
    local realm = realms[lord.realm]
    return table.concat { i64(lord.id), u32((team or player.team).id), u32(lord.level), text(36, lord.name), text(48, realm.name),
        text(30, realm.tag), u32(lord.force), i32(member.pos), u32(member.office) }
end
teamBattle.teams, teamBattle.lordOf, teamBattle.teamRecord, teamBattle.memberRecord = teams, lordOf, teamRecord, memberRecord
function teamBattle.beginTime() return teamBattle.course.timeOf(Matches) + waitForMatch end

local function matchRecord(match, index)
    local own, other = player.team, teams[match.opponent]
    local function names(team)
        local leader = team and lordOf(team.members[1])
        return text(36, leader and leader.name) .. text(48, leader and realms[leader.realm].name)
    end
    local isFought = other and not match.isPlanned
    return u64(isFought and newerGroupReport(sideOf(own, match), sideOf(other)) or 0), u32(index), u32(0),
        u32(teamBattle.beginTime() - (4 - index) * Day), u32(match.isPlanned and 0 or match.isWon and own.id or other.id),
        u32(own.id), u32(other and other.id or 0), names(own), names(other)
end

-- Returns the reward that the player has won, and marks it as claimed.
local function takeReward()
    local reward = player.teamReward
    player.teamReward = nil
    for _, tier in ipairs(tiers) do
        if reward and reward.rank <= tier[1] then
            return { { Honours, tier[4] + reward.isLeader * tier[2] }, { Feats, tier[5] + reward.isLeader * tier[3] } }
        end
    end
end
-- When the round is over, stores the player's reward, so that he can claim it. Sends an older unclaimed reward by
-- letter. When the next round begins, dissolves the player's team.
local function settle()
    local team = player.team
    if not team then return end
    local state, _, round = teamBattle.course.now()
    if not team.isSettled and (state == Over or round > team.round) then
        -- The next round may have begun already, and the rank and the score depend on the current stage. So set the clock
        -- of the contest back to `Over` while they are calculated.
        local began = player.began.teamBattle
        teamBattle.course.begin(Over)
        local unclaimed = takeReward()
        if unclaimed then writeLetter("Teams", "This is what you have won in the last round.", unclaimed) end
        player.teamReward = { rank = rankOf(team), score = scoreOf(team), isLeader = team.members[1].lord == 0 and 1 or 0 }
        player.began.teamBattle, team.isSettled = began, true
    end
    if round > team.round then player.team = nil end
end
local function sendReward()
    local reward = player.teamReward or { rank = 0, score = 0, isLeader = 0 }
    send(S_2_C_CROSS_SERVER_CORPS_BATTLE_REWARD, i32(player.teamReward and 0 or -1), u32(reward.rank), u32(reward.score), u32(reward.isLeader))
end
on(C_2_S_CROSS_SERVER_CORPS_BATTLE_REWARD, function(message)
    settle()
    if message:u32() == 1 then grant(takeReward()) end
    sendReward()
end)

-- In the states `SignUp` and `LastHour`, the game counts down to the end of `LastHour`. Players can join a team in both
-- states, but leave one only in `SignUp`.
local function sendCountdown(state, left) send(S_2_C_CROSS_SERVER_CORPS_BATTLE_DOWN_TIME, u32(state),
    u32(state == SignUp and left + 3600 or left)) end
teamBattle.course = stages("teamBattle", { 600, 3600, waitForMatch + 2400, 180 }, function(state, left)
    settle()
    if state == LastHour then sendCountdown(state, left) end
    if state == Over then sendReward() end
end)

local function isAtHome(team) return team == player.team or lordOf(team.members[1]).realm == 1 end
local function chosen(fits) return filtered(allTeams(), fits) end
local function tenOf(list, first) return { unpack(list, first + 1, math.min(first + 10, #list)) } end

on(C_2_S_CROSS_SERVER_ALL_CORPS_INFO, function()
    settle()
    local state, left = teamBattle.course.now()
    local list = chosen(isAtHome)
    -- This message names the server that has the battle reports.
    send(S_2_C_PEER_STATE, u8(3), text(30, "teams"), text(48, "Team battle"), text(60, setting("debug_server")))
    for first = 0, #list - 1, 10 do
        send(S_2_C_CROSS_SERVER_ALL_CORPS_INFO, i32(first + 10 >= #list and -1 or first), rows(u32, tenOf(list, first), teamRecord))
    end
    send(S_2_C_CROSS_SERVER_CORPS_PLAYER_STATE, u32(player.team and player.team.id or 0), u32(state))
    sendCountdown(state, left)
    if state < Matches then return end
    send(S_2_C_CROSS_SERVER_CORPS_MATCH_LIST, i32(-1), rows(u32, player.team and teamBattle.matches() or {}, matchRecord))
    send(S_2_C_CROSS_SERVER_CORPS_BATTLE_RANK, rows(u32, tenOf(ranked(), 0), teamRecord))
end)
on(C_2_S_CROSS_SERVER_CORPS_OTHER, function(message)
    local ownCountry, first = message:u8(), message:u32()
    local list = chosen(function(team)
        return not isAtHome(team) and (ownCountry == 0 or lordOf(team.members[1]).country == player.country)
    end)
    send(S_2_C_CROSS_SERVER_CORPS_OTHER, u8(ownCountry), u32(first), u32(#list), rows(u32, tenOf(list, first), teamRecord))
end)

-- Refuses a request. `kind` is 0 if it isn't possible, 1 if it is too soon to join a team, 2 if it is too soon to
-- record the troops again, and 3 if there is no match or duel now.
function teamBattle.refuse(kind, untilTime) send(S_2_C_CROSS_SERVER_CORPS_CD_INFO, u32(kind), u32(untilTime and untilTime - now() or 0), u32(0)) end
local refuse = teamBattle.refuse
local function refusesSignUp()
    if player.team or teamBattle.course.now() > LastHour then
        refuse(0)
    elseif now() < player.teamPauses.join then
        refuse(1, player.teamPauses.join)
    else
        return false
    end
    return true
end
local function signUp(team)
    team.round, player.team = select(3, teamBattle.course.now()), team
    send(S_2_C_CROSS_SERVER_CORPS_INFO, teamRecord(team))
    send(S_2_C_CROSS_SERVER_CORPS_PLAYER_INFO, memberRecord((rowOf(team.members, 0, "lord"))))
end
-- The player founds a team. Five lords join it at once.
on(C_2_S_CROSS_SERVER_CORPS_CREATE, function(message)
    local team = { id = foundedId, members = { { lord = 0, pos = 0, office = Leader } } }
    team.needLevel, team.needPower = message:u32(), message:u32()
    if not refusesSignUp() then signUp(enlist(team, player.country, 6)) end
end)
on(C_2_S_CROSS_SERVER_CORPS_PLAYER_JION, function(message)
    local team = teams[message:u32()]
    if refusesSignUp() then return end
    if not team or #team.members >= mostMembers or lordOf(team.members[1]).country ~= player.country
        or playerLevel() < team.needLevel or playerForce() < team.needPower then
        return refuse(0)
    end
    local own = { id = team.id, needLevel = team.needLevel, needPower = team.needPower, members = {} }
    for place, member in ipairs(team.members) do own.members[place] = { lord = member.lord, pos = member.pos, office = member.office } end
    table.insert(own.members, { lord = 0, pos = -1, office = 0 })
    signUp(own)
end)
local function quit(asLeader)
    local team = player.team
    if not team or teamBattle.course.now() ~= SignUp or (team.members[1].lord == 0) ~= asLeader then return refuse(0) end
    player.team, player.teamPauses.join = nil, now() + joinPause
    return team
end
on(C_2_S_CROSS_SERVER_CORPS_DISS, function()
    local team = quit(true)
    if team then send(S_2_C_CROSS_SERVER_CORPS_DISS, u32(team.id)) end
end)
on(C_2_S_CROSS_SERVER_CORPS_PLAYER_LEAVE, function()
    local team = quit(false)
    if team then send(S_2_C_CROSS_SERVER_CORPS_PLAYER_LEAVE, u32(team.id), i64(player.id), text(30, realms[1].tag)) end
end)
on(C_2_S_CROSS_SERVER_CORPS_RECORD, function()
    if not player.team then return send(S_2_C_CROSS_SERVER_CORPS_RECORD, u32(0)) end
    if now() < player.teamPauses.record then return refuse(2, player.teamPauses.record) end
    player.teamPauses.record = now() + recordPause
    send(S_2_C_CROSS_SERVER_CORPS_RECORD, u32(1))
end)
