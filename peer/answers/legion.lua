-- Legions. The table `legions` has the invented ones, and never changes. The state of the player's own legion is in
-- `player.guild`. When he leaves an invented legion, its state moves to `player.formerGuilds`.
local Leader, Deputy, Recruit, Founded, Standard = 0, 1, 7, 100, 19
local Motto = "Whoever fights is welcome."

local function newGuild(id)
    local members = {}
    for i, lord in ipairs(legions[id] and legions[id].members or {}) do
        members[i] = { id = lord.id, post = i == 1 and Leader or math.min(Recruit, 2 + math.floor(i / 2)) }
    end
    local applicants, techs = {}, {}
    for i, lord in ipairs(others(17, function(lord)
        return lord.country == player.country and lord.legion ~= id and lord ~= legions[lord.legion].leader
    end)) do applicants[i] = lord.id end
    for i = 0, 2 do techs[i + 1] = { id = Standard + i, level = math.max(1, (legions[id] or { level = 1 }).level - 2 * i), progress = 0 } end
    return { members = members, applicants = applicants, techs = techs, default = Standard, automatic = "", level = 10, lowestPost = Recruit,
        signed = {}, declaration = Motto, notice = "We gather at eight." }
end
local function enterGuild(id, post)
    player.legionId, player.guild = id, player.formerGuilds[id] or newGuild(id)
    player.formerGuilds[id] = nil
    table.insert(player.guild.members, { id = player.id, post = post })
end
start(function()
    player.formerGuilds = {}
    if player.legionId > 0 then enterGuild(player.legionId, Deputy) end
    player.application, player.rejoinAt = 0, 0
    player.given = byPlayer(0, 0, 45000) -- how much the player has donated to the legion's technologies
end)
daily(function() player.donated, player.donatedGold = 0, 0 end)

local function own() return player.guild and (rowOf(player.guild.members, player.id, "id")) end
local function isOfficer() return own() and own().post <= Deputy end
local function lordOf(id) return id == player.id and me() or lords[id] end
local function without(list, isMeant)
    for i = #list, 1, -1 do
        if isMeant(list[i]) then return table.remove(list, i) end
    end
end
function legionState() return player.guild and 2 or player.application > 0 and 1 or 0 end
function legionArt(id) return player.guild and rowOf(player.guild.techs, id, "id").level or 0 end
-- Returns the player's post in his legion. Without a legion it returns 0, as for a leader.
function legionPost() return own() and own().post or 0 end
function legionLevel() return legionArt(Standard) end
local function guildOf(id) return id == player.legionId and player.guild or player.formerGuilds[id] end
local function levelOf(id) return guildOf(id) and rowOf(guildOf(id).techs, Standard, "id").level or legions[id].level end
function legionName(id) return legions[id] and legions[id].name or id == player.legionId and player.guild and player.guild.name or "" end
local function sendPerson() send(S_2_C_LOAD_CROPS_PERSON_INFO, u8(legionState()), u8(legionPost()), u32(legionLevel())) end
local function sendDisband() send(S_2_C_UPDATE_DISBAND_INFO, u8(0), u8(0),
    u32(player.guild and player.guild.endsAt and player.guild.endsAt - now() or 0)) end

local function leaderOf(guild) return lordOf(rowOf(guild.members, Leader, "post").id) end
function legionLeader() return player.guild and leaderOf(player.guild) end

-- All legions

local function describe(id)
    local legion, guild = legions[id], guildOf(id)
    local rank = 1
    for other in ipairs(legions) do rank = rank + (levelOf(other) > levelOf(id) and 1 or 0) end
    return { name = legionName(id), leader = (guild and leaderOf(guild) or legion.leader).name,
        numbers = u32(levelOf(id)) .. u32(legion and legion.country or player.country) .. u32(rank) ..
            u32(#(guild or legion).members) .. u32(30),
        declaration = guild and guild.declaration or Motto, notice = guild and guild.notice or "" }
end
local function sized(bytes) return u32(#bytes) .. bytes end
on(C_2_S_LOAD_CROPS_INFO, function()
    local names = ""
    for _, legion in ipairs(legions) do names = names .. u32(legion.id) .. text(30, legion.name) end
    if player.legionId == Founded then names = names .. u32(Founded) .. text(30, player.guild.name) end
    send(S_2_C_LOAD_ALL_CROPS_ID_NAME_BEGIN)
    send(S_2_C_LOAD_ALL_CROPS_ID_NAME, sized(names))
    send(S_2_C_LOAD_ALL_CROPS_ID_NAME_END)
end)
on(C_2_S_LOAD_CROPS_INFO_PER_PAGE, function(message)
    for _ = 1, math.min(12, message:u32()) do
        local id = message:u32()
        if legions[id] or id == Founded and player.legionId == Founded then
            local one = describe(id)
            send(S_2_C_LOAD_CROPS_INFO_PER_PAGE, sized(u32(id) .. text(36, one.leader) .. one.numbers .. text(108,
                one.declaration) .. text(135, one.notice)))
        end
    end
    send(S_2_C_LOAD_CROPS_INFO_PER_PAGE_END)
end)
on(C_2_S_GET_CROPS_NAME, function() send(S_2_C_GET_CROPS_NAME, text(30, player.guild and describe(player.legionId).name or "")) end)

-- Joining, founding and leaving a legion, and changing its declaration and notice

local function contributionOf(member) return member.id == player.id and player.given or lords[member.id].force end
local function standing(member)
    local lord, rank = lordOf(member.id), 1
    for _, one in ipairs(player.guild.members) do rank = rank + (contributionOf(one) > contributionOf(member) and 1 or 0) end
    return u64(member.id) .. text(36, lord.name) .. u8(member.post) .. u32(lord.level) .. u32(contributionOf(member)) .. u32(rank)
end
local function memberRecord(member) return standing(member) .. u32(0) .. homeAt(lordOf(member.id)) .. u32(0) end
local function sendAccepted(member) send(S_2_C_CONFIRM_APPLY, u32(0), u32(player.legionId), u32(0), memberRecord(member)) end
local function part()
    local id, guild = player.legionId, player.guild
    player.guild, player.legionId, player.given, player.rejoinAt = nil, 0, 0, now() + 20
    send(S_2_C_EXIT_CROPS, u8(0), u8(0), u32(20))
    sendCityBattles()
    if id == Founded then return send(S_2_C_DISBAND_CROPS, u32(id)) end
    without(guild.members, function(one) return one.id == player.id end)
    player.formerGuilds[id], guild.signed = guild, {}
end
on(C_2_S_APPLY_JOIN_CROPS, function(message)
    local legion = legions[message:u32()]
    if legion and legionState() == 0 and legion.country == player.country and now() >= player.rejoinAt then
        player.application, player.acceptedAt = legion.id, now() + 8
    end
    sendPerson()
end)
on(C_2_S_APPLY_EXIT_CROPS, function()
    send(S_2_C_APPLY_EXIT_CROPS, u8(player.application > 0 and 0 or 1), u8(0), u64(player.id))
    player.application = 0
end)
every(1, function()
    if player.application > 0 and now() >= player.acceptedAt then
        enterGuild(player.application, Recruit)
        player.application = 0
        sendAccepted(own())
        sendCityBattles()
    elseif player.guild and player.guild.endsAt and now() >= player.guild.endsAt then
        part()
    end
end)
on(C_2_S_CREATE_CROPS, function(message)
    local name, declaration = message:text(30), message:text(108)
    if legionState() ~= 0 or not charge(Silver, 2000) then return sendPerson() end
    enterGuild(Founded, Leader)
    player.guild.name, player.guild.declaration, player.guild.notice = name, declaration, ""
    sendPerson()
    send(S_2_C_CREATE_CROPS, u32(0), text(30, name), u32(Founded), text(36, player.name), describe(Founded).numbers, u32(#declaration),
        chars(108, declaration), u32(0), chars(135))
end)
on(C_2_S_EXIT_CROPS, function()
    if not own() or own().post == Leader and #player.guild.members > 1 then return send(S_2_C_EXIT_CROPS, u8(0), u8(1), u32(0)) end
    if own().post ~= Leader then return part() end
    player.guild.endsAt = now() + 60
    sendDisband()
end)
on(C_2_S_CANCLE_DISBAND_CROPS, function()
    if player.guild then player.guild.endsAt = nil end
    sendDisband()
end)

-- Returns an answer that ignores the message unless the player is in a legion.
local function forMembers(answer)
    return function(message)
        if player.guild then answer(message, player.guild) end
    end
end
unanswered(C_2_S_DECLARE_MESSAGE, forMembers(function(message, guild) if isOfficer() then guild.declaration = message:text(108) end end))
unanswered(C_2_S_UPDATE_BOARD_MESSAGE, forMembers(function(message, guild) if isOfficer() then guild.notice = message:text(135) end end))

-- Members

local function asked(message, find)
    local list = {}
    for _ = 1, math.min(15, message:u32()) do list[#list + 1] = find(message:u64()) end
    return list
end
on(C_2_S_LOAD_CROPS_MEMBER_ID, forMembers(function(_, guild) send(S_2_C_LOAD_ALL_CROPS_MEMBER_ID, u64(player.id),
    rows(u32, guild.members, function(one) return u64(one.id) end)) end))
on(C_2_S_LOAD_CROPS_MEMBER_INFO_PER_PAGE, forMembers(function(message, guild)
    send(S_2_C_LOAD_CROPS_MEMBER_INFO_PER_PAGE, u32(0), rows(u32, asked(message, function(id) return (rowOf(guild.members, id, "id")) end),
        memberRecord))
end))
on(C_2_S_ADVANCE_POSITION, forMembers(function(_, guild)
    local post = own().post
    local above = post > Deputy and rowOf(guild.members, post - 1, "post") or { id = 0 }
    if post > Deputy then own().post, above.post = post - 1, post end
    send(S_2_C_ADVANCE_POSITION, u64(player.id), u8(own().post), u64(above.id), u8(post))
end))
on(C_2_S_TRANSFER_CROPS_POSITION, forMembers(function(message, guild)
    local heir = rowOf(guild.members, message:u64(), "id")
    if not heir or own().post ~= Leader then return end
    own().post, heir.post = heir.post, Leader
    send(S_2_C_TRANSFER_CROPS_POSITION, u64(player.id), u64(heir.id), u8(own().post))
end))
on(C_2_S_FIRE_MEMBER, forMembers(function(message, guild)
    local id, post = message:u64(), own().post
    if isOfficer() and without(guild.members, function(one) return one.id == id and one.post > post end) then send(S_2_C_FIRE_MEMBER, u64(id)) end
end))

-- Applicants

on(C_2_S_LOAD_CROPS_APPLY_MEMBER_ID, forMembers(function(_, guild) send(S_2_C_LOAD_ALL_CROPS_APPLY_MEMBER_ID, rows(u32, guild.applicants, u64)) end))
local function givenBy(lord) return 10 * lord.level end
on(C_2_S_LOAD_CROPS_APPLY_MEMBER_INFO_PER_PAGE, forMembers(function(message)
    send(S_2_C_LOAD_CROPS_APPLY_MEMBER_INFO_PER_PAGE, rows(u32, asked(message, function(id) return lords[id] end), function(lord)
        return u64(lord.id), text(36, lord.name), u32(lord.level), u32(prestigeOf(lord)), u32(givenBy(lord)), homeAt(lord)
    end))
end))
local function accept(guild, id)
    table.insert(guild.members, { id = id, post = Recruit })
    sendAccepted(guild.members[#guild.members])
end
on({ C_2_S_CONFIRM_APPLY, C_2_S_REFUSE_APPLY }, forMembers(function(message, guild)
    local id = message:u64()
    local isDecided = isOfficer() and takeOut(guild.applicants, id)
    if not isDecided or message.id == C_2_S_REFUSE_APPLY then return send(S_2_C_REFUSE_APPLY) end
    accept(guild, id)
end))
on(C_2_S_CROPS_AUTO_JION_SETTING, forMembers(function(message, guild)
    local setting = message:text(210)
    if setting ~= "" and isOfficer() then guild.automatic = setting end
    -- If the game gets only one number, it hides the button for the automatic acceptance.
    send(S_2_C_CROPS_AUTO_JION_SETTING, counted(isOfficer() and guild.automatic or "-1"))
    local level, given = guild.automatic:match("^(%d+),(%d+)$")
    for _, id in ipairs(level and { unpack(guild.applicants) } or {}) do
        if lords[id].level >= tonumber(level) and givenBy(lords[id]) >= tonumber(given) then accept(guild, takeOut(guild.applicants, id)) end
    end
end))

-- Technologies

local function techRecord(tech) return u32(tech.id), u32(tech.level), u32(tech.progress) end
local function raise(tech, amount)
    tech.progress, player.given = tech.progress + amount, player.given + amount
    while tech.level < (tech.id == Standard and 100 or legionLevel()) and tech.progress > 20000 * tech.level do
        tech.progress, tech.level = tech.progress - 20000 * tech.level, tech.level + 1
    end
    send(S_2_C_CONTRIBUTE, techRecord(tech))
    if tech.id == Standard then sendPerson() end
end
on(C_2_S_LOAD_CROPS_TECHNOLOGY, forMembers(function(_, guild)
    send(S_2_C_LOAD_CROPS_TECHNOLOGY, u32(guild.default), rows(u32, guild.techs, techRecord)) end))
on(C_2_S_DEFAULT_CONTRIBUTE, forMembers(function(message, guild)
    local tech = rowOf(guild.techs, message:u32(), "id")
    if tech then guild.default = tech.id end
    send(S_2_C_DEFAULT_CONTRIBUTE, u32(guild.default))
end))
on(C_2_S_PER_DAY_CONTRIBUTE, function() send(S_2_C_PER_DAY_CONTRIBUTE, u32(player.donated), u32(player.donatedGold)) end)
on(C_2_S_CONTRIBUTE, forMembers(function(message, guild)
    local tech, _, amount = rowOf(guild.techs, message:u32(), "id"), message:u32(), message:u32()
    if not tech or player.donated + amount > 200 * playerLevel() or not charge(Silver, amount) then return end
    player.donated = player.donated + amount
    raise(tech, amount)
end))
on(C_2_S_GOLD_CONTRIBUTE, forMembers(function(message, guild)
    local tech, gold = rowOf(guild.techs, message:u32(), "id"), message:u32()
    if not tech or not charge(Gold, gold) then return end
    player.donatedGold = player.donatedGold + gold
    raise(tech, 3000 * gold)
end))

-- Battles for cities. Up to four other members have already signed up for each battle.

local function slotOf(message, guild)
    local _, city, hour, minute = message:u32(), message:u32(), message:u8(), message:u8()
    local name = ("%d %d:%d"):format(city, hour, minute)
    if not guild.signed[name] then
        local signed = {}
        for _, member in ipairs(guild.members) do
            if member.id ~= player.id and #signed < 4 then table.insert(signed, member.id) end
        end
        guild.signed[name] = signed
    end
    return guild.signed[name], u32(city) .. u8(hour) .. u8(minute)
end
-- True if the player has signed up for the battle for this city that begins now.
function hasSignedUp(city)
    local time = os.date("*t", now())
    return holds(player.guild.signed[("%d %d:%d"):format(city, time.hour, time.min)] or {}, player.id)
end
local function postOf(id) return (rowOf(player.guild.members, id, "id") or { post = Recruit }).post end
local function strike(signed, id, slot)
    local isStruck = without(signed, function(one) return one == id end)
    if isStruck then send(S_2_C_DEL_MEMBER_MUTI_BATTLE, u64(id), slot) end
    return isStruck
end
on(C_2_S_LOAD_ALL_MEMBER_INFO_FROM_MUTI_BATTLE, forMembers(function(message, guild)
    local signed, slot = slotOf(message, guild)
    send(S_2_C_LOAD_MEMBER_INFO_FROM_MUTI_BATTLE, u16(0), slot, rows(u16, signed, function(id) return u64(id), u8(postOf(id)),
        text(36, lordOf(id).name), u8(0) end))
end))
on(C_2_S_LOAD_SINGLE_MEMBER_FROM_MUTI_BATTLE, forMembers(function(message, guild)
    local member = rowOf(guild.members, message:u64(), "id")
    if member then send(S_2_C_LOAD_SINGLE_MEMBER_FROM_MUTI_BATTLE, u32(0), standing(member), homeAt(lordOf(member.id)), u32(0)) end
end))
on(C_2_S_HAS_JOINED_MUTI_BATTLE, function() send(S_2_C_HAS_APPLYED_MUTI_BATTLE, u32(0)) end)
on(C_2_S_REQUEST_JOIN_OR_QUIT_MUTI_BATTLE, forMembers(function(message, guild)
    local action = message:u8()
    local signed, slot = slotOf(message, guild)
    if action ~= 1 then return send(S_2_C_HANDLE_JOIN_OR_QUIT_RES, u8(action), u8(strike(signed, player.id, slot) and 0 or 1)) end
    if holds(signed, player.id) then return send(S_2_C_HANDLE_JOIN_OR_QUIT_RES, u8(1), u8(1)) end
    if playerLevel() < guild.level or own().post > guild.lowestPost then return send(S_2_C_HANDLE_JOIN_OR_QUIT_RES, u8(1), u8(2)) end
    table.insert(signed, player.id)
    send(S_2_C_HANDLE_JOIN_OR_QUIT_RES, u8(1), u8(0))
    send(S_2_C_ADD_MEMBER_MUTI_BATTLE, u32(0), u8(own().post), u8(0), u8(0), u64(player.id), text(36, player.name))
end))
on(C_2_S_REMOVE_MEMBER_FROM_MUTI_BATTLE, forMembers(function(message, guild)
    local id = message:u64()
    local signed, slot = slotOf(message, guild)
    if isOfficer() then strike(signed, id, slot) end
end))
on(C_2_S_GET_MUTI_BATTLE_LIMIT, forMembers(function(_, guild) send(S_2_C_GET_MUTI_BATTLE_LIMIT, u32(guild.level), u8(guild.lowestPost)) end))
unanswered(C_2_S_SET_MUTI_BATTLE_LIMIT, forMembers(function(message, guild)
    message:u32()
    if isOfficer() then guild.level, guild.lowestPost = message:u32(), message:u32() end
end))

atLogin(function()
    sendPerson()
    if player.guild and player.guild.endsAt then sendDisband() end
    sendCityBattles()
end)
