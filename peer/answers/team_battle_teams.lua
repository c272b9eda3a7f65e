-- The members of a team in the team battle, its formation, and the live view of today's match.
local SignUp, Matches = 1, 3
local Member, Leader, Deputy, mostDeputies, places = 0, 1, 2, 2, 30
local Duel, GroupBattle, NoChallenge = 1, 2, 3
local lordOf, memberRecord, refuse = teamBattle.lordOf, teamBattle.memberRecord, teamBattle.refuse

on(C_2_S_CROSS_SERVER_CORPS_PLAYER_INFO, function(message)
    local id = message:u32()
    local team = player.team and player.team.id == id and player.team or teamBattle.teams[id] or { members = {} }
    for first = 1, math.max(1, #team.members), 10 do
        local last = math.min(first + 9, #team.members)
        send(S_2_C_CROSS_SERVER_ALL_CORPS_PLAYER_INFO, i32(last == #team.members and -1 or first),
            rows(u32, { unpack(team.members, first, last) }, function(member) return memberRecord(member, team) end))
    end
end)

-- Returns the player's own entry in this team, if the team can still be changed.
local function ownEntry(teamId, lastState)
    local team = player.team
    return team and team.id == teamId and teamBattle.course.now() <= (lastState or SignUp) and rowOf(team.members, 0, "lord")
end
local function named(id, server)
    for place, member in ipairs(player.team and player.team.members or {}) do
        local lord = lordOf(member)
        if lord.id == id and realms[lord.realm].tag == server then return member, place end
    end
end

on(C_2_S_CROSS_SERVER_CORPS_EDIT, function(message)
    local own = ownEntry(message:u32())
    if not own or own.office ~= Leader then return refuse(0) end
    player.team.needLevel, player.team.needPower = message:u32(), message:u32()
    send(S_2_C_CROSS_SERVER_CORPS_INFO, teamBattle.teamRecord(player.team))
end)
on(C_2_S_CROSS_SERVER_CORPS_PLAYER_OFFICE, function(message)
    local id, own = message:i64(), ownEntry(message:u32())
    local member, deputies = named(id, message:text(30)), 0
    if not own or own.office ~= Leader or not member or member == own then return refuse(0) end
    for _, one in ipairs(player.team.members) do deputies = deputies + (one.office == Deputy and 1 or 0) end
    if member.office == Member and deputies >= mostDeputies then return refuse(0) end
    member.office = member.office == Member and Deputy or Member
    send(S_2_C_CROSS_SERVER_CORPS_PLAYER_INFO, memberRecord(member))
end)
on(C_2_S_CROSS_SERVER_CORPS_PLAYER_KICK, function(message)
    local id, own, server = message:i64(), ownEntry(message:u32()), message:text(30)
    local member, place = named(id, server)
    if not own or own.office == Member or not member or member.office ~= Member then return refuse(0) end
    table.remove(player.team.members, place)
    send(S_2_C_CROSS_SERVER_CORPS_PLAYER_LEAVE, u32(player.team.id), i64(id), text(30, server))
    send(S_2_C_CROSS_SERVER_CORPS_INFO, teamBattle.teamRecord(player.team))
end)
on(C_2_S_CROSS_SERVER_CORPS_PLAYER_POS, function(message)
    local id, own, pos = message:i64(), ownEntry(message:u32(), Matches), message:i32()
    local member = named(id, message:text(30))
    if not own or not member then return refuse(0) end
    local isFree = pos == -1 or pos >= 0 and pos < places and not rowOf(player.team.members, pos, "pos")
    if isFree and (member == own or own.office == Leader) then member.pos = pos end
    send(S_2_C_CROSS_SERVER_CORPS_PLAYER_INFO, memberRecord(member))
end)

-- Returns the phase of the running match, or nil. Each of the first three phases has a duel, and the fourth has the
-- battle of the teams.
local function phase()
    local passed = now() - teamBattle.beginTime()
    if teamBattle.course.now() ~= Matches or passed < 0 then return end
    return passed < 1800 and 1 or passed < 1980 and 2 or passed < 2160 and 3 or 4
end
local function opponentIn(index)
    local match = teamBattle.matches()[index]
    return match and match.isPlanned and teamBattle.teams[match.opponent]
end
local function placed(team) return filtered(team.members, function(member) return member.pos >= 0 end) end
local function challengerOf(team)
    local list = placed(team)
    return list[math.min(phase() or 1, #list)]
end

-- A player without a team watches the match of a full team.
on(C_2_S_CROSS_SERVER_CORPS_BATTLE_ENTER, function(message)
    local own, other = player.team or teamBattle.teams[4], opponentIn(message:u32())
    if not other then return refuse(NoChallenge) end
    local first, second = lordOf(own.members[1]), lordOf(other.members[1])
    send(S_2_C_CROSS_SERVER_CORPS_BATTLE_TITLE, u32(1), u32(first.country), u32(second.country), u32(own.bonus or 0), u32(0),
        u32(#own.members), u32(#other.members),
        text(36, first.name), text(48, realms[first.realm].tag), text(36, second.name), text(48, realms[second.realm].tag))
    for key, team in ipairs { own, other } do
        send(S_2_C_CROSS_SERVER_CORPS_BATTLE_PlAYER_INFO, u32(key), i32(key == 2 and -1 or 0), rows(u32, placed(team), function(member)
            local lord = lordOf(member)
            return i64(lord.id), text(36, lord.name), text(48, realms[lord.realm].name), u32(member.pos)
        end))
    end
    local challenger = challengerOf(own)
    if challenger then send(S_2_C_CROSS_SERVER_CORPS_BATTLE_CHALLENGER, u32(challenger.pos), u32(lordOf(challenger).force)) end
    if phase() == 4 then
        send(S_2_C_CROSS_SERVER_CORPS_BATTLE_RESULT, u64(newerGroupReport(teamBattle.sideOf(own), teamBattle.sideOf(other))),
            u32(GroupBattle), u32(0))
    end
end)
-- Fights the duel of this phase. A victory gives the whole team a bonus.
on(C_2_S_CROSS_SERVER_CORPS_BATTLE_FIGHT, function(message)
    local own, other, current = player.team, opponentIn(message:u32()), phase()
    local challenger = own and other and current and current < 4 and own.challenged ~= current and challengerOf(own)
    if not challenger then return refuse(NoChallenge) end
    local attacker, defender = lordOf(challenger), lordOf(challengerOf(other))
    local isWon = isStronger(attacker, defender)
    own.challenged, own.bonus = current, (own.bonus or 0) + (isWon and 1 or 0)
    send(S_2_C_CROSS_SERVER_CORPS_BATTLE_RESULT, u64(duelReport(attacker, defender, isWon)), u32(Duel), u32(0))
end)
