-- The ancient battle. The player fights through six stages in a team with two invented lords. If he loses and doesn't
-- pay for another attack, one of them wins the stage after a minute.
local Length, Stages, Patience = 1800, 6, 60

local function running()
    local battle = player.ancientBattle
    return battle and battle.endTime > now() and battle or nil
end
local function begin()
    player.ancientBattle = { endTime = now() + Length, cleared = 0, bought = 0, stage = 0 }
end
local function sendRewards()
    local mask = 0
    for stage in pairs(player.ancientRewards) do mask = mask + 2 ^ stage end
    send(S_2_C_CROSS_INSTANCE_BATTLE_REWARD, u32(mask), u32(0))
end
daily(function()
    player.ancientRewards = {} -- the stages whose rewards the player has received today
    sendRewards()
end)
local function members() return { me(), lords[2], lords[3] } end
local function identity(lord) return u64(lord.id) .. text(30, realms[lord.realm].tag) end
local function enemyOf(stage, place) return lords[30 - 4 * stage + place] end

local function sendInstance()
    local battle = running()
    send(S_2_C_CROSS_INSTANCE_INFO, i32(battle and battle.cleared < Stages and 1 or 0), i32(battle and battle.endTime or now()))
end
local function sendTeam()
    local battle = running()
    send(S_2_C_CROSS_INSTANCE_PLAYER_INFO, u32(0), i32(battle.endTime), i32(0), i32(battle.cleared), u32(battle.bought),
        rows(u32, members(), function(lord)
        local realm = realms[lord.realm].tag
        return u64(lord.id) .. i32(lord.isMe and battle.beatenAt and 0 or 1) .. i32(lord.level) .. i32(-1) .. i32(battle.cleared)
            .. text(36, lord.name) .. text(30, realm) .. text(48, realm)
    end))
end
atLogin(function()
    sendRewards()
    if running() then sendInstance() end
end)

on(C_2_S_CROSS_INSTANCE_MATCHING, function()
    local battle = running()
    if battle and battle.cleared < Stages then return sendInstance() end
    local startTime = now() + 4
    player.ancientMatch = startTime
    send(S_2_C_CROSS_INSTANCE_MATCHING, u32(0), u32(1), u32(startTime))
end)
every(1, function()
    local startTime = player.ancientMatch
    if not startTime then return end
    if now() == startTime - 2 then send(S_2_C_CROSS_INSTANCE_MATCHING, u32(0), u32(3), u32(startTime)) end
    if now() < startTime then return end
    player.ancientMatch = nil
    begin()
    sendInstance()
end)
on(C_2_S_CROSS_INSTANCE_LEAVE, function()
    if player.ancientMatch then send(S_2_C_CROSS_INSTANCE_MATCHING, u32(0), u32(0), u32(0)) end
    player.ancientMatch = nil
    sendInstance()
end)
on(C_2_S_CROSS_INSTANCE_ENTER, function()
    if not running() then begin() end
    sendTeam()
end)

on(C_2_S_CROSS_INSTANCE_LOOKUP, function(message)
    local stage, battle = message:u32(), running()
    if not battle or stage > battle.cleared or stage >= Stages then return send(S_2_C_CROSS_INSTANCE_ENTER_ERROR) end
    battle.stage = stage
    sendTeam()
    local place = 0
    send(S_2_C_CROSS_INSTANCE_LOOKUP, u32(stage), rows(u16, members(), function(member)
        place = place + 1
        local enemy = enemyOf(stage, place)
        local state = not member.isMe and 0 or stage < battle.cleared and 1 or battle.beatenAt and 2 or 0
        return identity(member) .. i32(enemy.force) .. i32(enemy.level) .. u32(state) .. u32(2) .. u32(enemy.general) .. u32(1)
            .. text(36, enemy.name) .. text(48, realms[enemy.realm].tag) .. u16(2) .. u8(2) .. u32(enemy.general) .. u8(5) .. u32(place)
    end))
end)

local function pay(entries)
    local times = player.vip > 11 and 3 or player.vip > 6 and 2 or 1
    for _, entry in ipairs(entries) do
        if entry.costType == Item then grant(Item, entry.value, 1) else grant(entry.costType, entry.value * times) end
    end
end
local function stageRewards(stage)
    local bands = tableOf("AncientBattle", "Levels")
    for index = 2, #bands do
        local found = playerLevel() >= bands[1].Name and bands[index].Name > playerLevel() and childrenOf(bands[index - 1], "Stage")[stage + 1]
        if found then return found end
    end
end
-- Ends a fight. Only the player's own victories bring him rewards.
local function conclude(battle, lord, isWon, report)
    local stage = battle.cleared
    local rewards = isWon and lord.isMe and not player.ancientRewards[stage] and stageRewards(stage)
    local special = rewards and stage - 4 or -1 -- the last two stages have special rewards
    if isWon then battle.cleared, battle.beatenAt = stage + 1, nil else battle.beatenAt = now() end
    if rewards then
        player.ancientRewards[stage] = true
        pay(childrenOf(rewards, "PersonalReward"))
        pay(childrenOf(rewards, "TeamReward"))
        if special >= 0 then pay { tableOf("AncientBattle", "SpecialRewards")[special + 1] } end
    end
    if report then send(S_2_C_CROSS_INSTANCE_BATTLE_RESULT, u32(0), u32(battle.cleared), u64(report), text(30, "")) end
    local due = u32(rewards and 1 or 0)
    send(S_2_C_CROSS_INSTANCE_BATTLE_RESULT_NOTICE, u32(0), u32(stage), u32(isWon and 1 or 0), due, due, i32(special),
        u32(isWon and 2 or 0), u32(0), identity(lord))
    if not isWon or not lord.isMe then sendTeam() end
    if battle.cleared == Stages then sendInstance() end
end
on(C_2_S_CROSS_INSTANCE_ATTACK, function(message)
    local mode, battle = message:u32(), running()
    if not battle or battle.beatenAt or battle.stage ~= battle.cleared then return send(S_2_C_CROSS_INSTANCE_ENTER_ERROR) end
    conclude(battle, me(), fightOut(inspired(me(), 30 * mode + 10 * battle.bought), enemyOf(battle.stage, 1)))
end)
every(1, function()
    local battle = running()
    if not battle or not battle.beatenAt or now() < battle.beatenAt + Patience then return end
    conclude(battle, lords[2], true)
    sendRewards() -- the game may have counted this victory of another lord as the player's, so correct it
end)
on(C_2_S_CROSS_INSTANCE_BUY_TIMES, function()
    local battle = running()
    if not battle or not battle.beatenAt or not charge(Gold, 20 * (battle.bought + 1)) then return send(S_2_C_CROSS_INSTANCE_ENTER_ERROR) end
    battle.bought, battle.beatenAt = battle.bought + 1, nil
    send(S_2_C_CROSS_INSTANCE_BUY_TIMES, u32(0), u32(battle.bought))
    sendTeam()
end)
