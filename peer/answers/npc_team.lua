-- Teams that attack an army of a campaign. Lords join the player's team one by one. If a lord leads the team, he starts
-- the fight once it is full. A member is the id of a lord, or 0 for the player.
local most, home, ownId = 3, "s1", 900

local function member(id) return id == 0 and me() or lords[id] end
local function teamRecord(team)
    local leader = member(team.members[1])
    return text(30, team.server), text(36, leader.name), u64(team.id), u32(leader.level), u32(team.country or 0),
        u32(team.legion or 0), u8(team.isLocal and 1 or 0), u32(#team.members), u32(0), u8(team.isFree and 1 or 0),
        text(30, team.legion and legions[team.legion].name)
end
local function ownTeam() return player.npcLobby and rowOf(player.npcLobby.teams, player.npcLobby.own or 0, "id") end
local function tell(...) if player.watches.npcLobby then send(...) end end
local function sendCount(team) tell(S_2_C_MUTI_NPC_BATTLE_PLAYER_COUNT, text(30, team.server), u64(team.id), u32(#team.members)) end
local function sendMembers(team)
    tell(S_2_C_MUTI_NPC_BATTLE_PLAYER_INFO, text(30, team.server), u64(team.id), rows(u32, team.members, function(id)
        return text(36, member(id).name), u32(member(id).level), text(30, home)
    end))
    sendCount(team)
end
local function takeWhere(list, isIt)
    for i, one in ipairs(list) do if isIt(one) then return table.remove(list, i) end end
end
local function dissolve(team)
    takeWhere(player.npcLobby.teams, function(one) return one == team end)
    player.npcLobby.own = nil
    tell(S_2_C_MUTI_NPC_BATTLE_DISMISS, text(30, team.server), u64(team.id))
end
local function leave()
    local team = ownTeam()
    if team and team.id == ownId then return dissolve(team) end
    send(S_2_C_MUTI_NPC_BATTLE_LEAVE)
    if not team then return end
    takeWhere(team.members, function(id) return id == 0 end)
    player.npcLobby.own = nil
    sendCount(team)
end

local function fight(team)
    local lobby = player.npcLobby
    local army, merit = campaignArmy(lobby.campaign, lobby.army)
    if not hasSoldiers() then return send(S_2_C_BATTLE_FAILED, u8(0)) end
    if not attacks(army and { Orders, team.isFree and 0 or 1 }) then return end
    countAttack(lobby.campaign, lobby.army)
    local side, foes = { name = member(team.members[1]).name .. " " }, { name = army.name .. " " }
    for i, id in ipairs(team.members) do side[i] = member(id) end
    for i, name in ipairs { army.name, "Watch fire", "Boatmen" } do foes[i] = { name = name, level = army.level } end
    local report, isWon, lost = groupReport(side, foes, { wins = 3, gains = { { Merit, merit } } })
    local gains, isWatching = { { Merit, merit }, campaignDrops(lobby.campaign, lobby.army) }, player.watches.npcLobby
    settleBattle(isWon, lost, isWatching and gains)
    if isWon then
        did(Task.Campaign)
        did(Task.Team)
        sendLegionGifts()
        passArmy(lobby.campaign, lobby.army)
    end
    if isWatching then sendBattle(isWon, report)
    elseif isWon then writeLetter("Team", army.name .. " is beaten, and this is your share." .. losses(lost), gains) end
    dissolve(team)
end

on(C_2_S_MUTI_NPC_BATTLE_SHOW, function(message)
    player.watches.npcLobby = true
    player.npcLobby = { campaign = message:u32(), army = message:u32(), nextMate = 20, teams = {
        { id = 77, server = home, members = { 11, 12 } },
        { id = 78, server = home, members = { 13 }, isFree = true },
        { id = 79, server = home, members = { 14 }, country = player.country % 3 + 1 },
        { id = 80, server = home, members = { 15 }, legion = 2 },
        { id = 81, server = "s2", members = { 16 }, isLocal = true },
    } }
    send(S_2_C_MUTI_NPC_BATTLE_TEAM_INFO, rows(u32, player.npcLobby.teams, teamRecord))
end)
unanswered(C_2_S_MUTI_NPC__BATTLE_CLOSE, function()
    if ownTeam() then leave() end
    player.npcLobby, player.watches.npcLobby = nil, nil
end)
on(C_2_S_MUTI_NPC_BATTLE_CREATE, function(message)
    local lobby = player.npcLobby
    if not lobby or lobby.own then return send(S_2_C_BATTLE_FAILED, u8(4)) end
    message:u32() message:u32()
    local kind, _, isLocal = message:u32(), message:u32(), message:u8() == 1
    local team = { id = ownId, server = home, members = { 0 }, isLocal = isLocal, country = kind == 2 and player.country or nil,
        legion = kind == 3 and legions[me().legion or 0] and me().legion or nil,
        isFree = not select(3, campaignArmy(lobby.campaign, lobby.army)) }
    table.insert(lobby.teams, team)
    lobby.own, lobby.movesAt = ownId, now() + 3
    send(S_2_C_MUTI_NPC_BATTLE_TEAM_INFO, rows(u32, { team }, teamRecord))
    sendMembers(team)
end)
on(C_2_S_MUTI_NPC_BATTLE_JION, function(message)
    message:u32()
    local lobby = player.npcLobby
    local team = lobby and not lobby.own and rowOf(lobby.teams, message:u64(), "id")
    if not team or #team.members >= most then return send(S_2_C_BATTLE_FAILED, u8(4)) end
    table.insert(team.members, 0)
    lobby.own, lobby.movesAt = team.id, now() + 5
    sendMembers(team)
end)
on(C_2_S_MUTI_NPC_BATTLE_LEAVE, leave)
on({ C_2_S_MUTI_NPC_BATTLE_ORER_CHANGE, C_2_S_MUTI_NPC_BATTLE_PLAYER_KICK }, function(message)
    local team, name = ownTeam(), message:text(36)
    if not team or team.id ~= ownId then return send(S_2_C_BATTLE_FAILED, u8(4)) end
    local moved = takeWhere(team.members, function(id) return id ~= 0 and lords[id].name == name end)
    message:text(30)
    if moved and message.id == C_2_S_MUTI_NPC_BATTLE_ORER_CHANGE then table.insert(team.members,
        math.max(1, math.min(#team.members, message:u32())) + 1, moved) end
    player.npcLobby.movesAt = now() + 3
    sendMembers(team)
end)
on(C_2_S_MUTI_NPC_BATTLE_START, function()
    local team = ownTeam()
    if not team or team.id ~= ownId then return send(S_2_C_BATTLE_FAILED, u8(2)) end
    fight(team)
end)

every(1, function()
    local lobby, team = player.npcLobby, ownTeam()
    if not team or now() < lobby.movesAt then return end
    lobby.movesAt = now() + 3
    if #team.members < most then
        lobby.nextMate = lobby.nextMate % #lords + 1
        table.insert(team.members, lobby.nextMate)
        sendMembers(team)
    elseif team.id ~= ownId then
        fight(team)
        if ownTeam() then leave() end
    end
end)
atLogin(function() send(S_2_C_PEER_LOCAL_SERVERID, counted(home), counted(realms[1].name)) end)
