-- The boss that all servers fight together. The damage of an attack only depends on the player's force.
local Level = 120

-- The damage decides the player's rank among twelve invented lords.
local function damageOf(lord) return lord.isMe and player.boss.damage or lord.level * 40000 + lord.force end
daily(function()
    local place = player.boss and player.boss.damage > 0 and select(2, ranking(13, damageOf)) or math.huge
    for _, reward in ipairs(tableOf("WorldBossReward")) do
        if place <= reward.rewardRankLimit then
            writeLetter("Boss", ("In the last battle you were number %d."):format(place), reward)
            break
        end
    end
    player.boss = { damage = 0, used = 0, bought = 0, automatic = 0, taken = {} }
end)
local function kind() return player.day % 2 + 1 end
local function attacksLeft() return 5 * (player.boss.bought + 1) - player.boss.used end
local function strike(times)
    did(Task.Event)
    player.boss.used, player.boss.damage = player.boss.used + times, player.boss.damage + times * (2500000 + playerForce())
end

-- The boss sleeps from midnight until eight in the morning. The server must also tell the game when the boss falls
-- asleep. Otherwise the game wouldn't call the player to the next fight when the boss wakes.
local function sendState() send(S_2_C_CROSS_SERVER_WORLD_BOSS_STATUS, u32(os.date("*t", now()).hour >= 8 and 1 or 0), u32(0)) end
every(60, function()
    local date = os.date("*t", now())
    if holds({ 0, 8 }, date.hour) and date.min == 0 then sendState() end
end)
local function sendBoss()
    local own = player.boss
    local list, place = ranking(13, damageOf)
    if own.damage == 0 then table.remove(list, place) place = 0 end
    send(S_2_C_CROSS_SERVER_WORLD_BOSS_INFO, u32(kind()), u32(Level))
    send(S_2_C_CROSS_SERVER_WORLD_BOSS_PLAYER_INFO, u32(own.damage), u32(own.used > 0 and 1 or 0), u32(own.used), u32(own.bought),
        u32(own.automatic), rows(u16, own.taken, u32))
    send(S_2_C_CROSS_SERVER_WORLD_BOSS_RANK_INFO, u32(place), u32(own.damage), rows(u32, list, function(lord)
        return u32(lord.id) .. u32(damageOf(lord)) .. text(36, lord.name) .. text(48, realms[lord.realm].tag)
    end))
    sendState()
end
on(C_2_S_CROSS_SERVER_WORLD_BOSS_LOAD, sendBoss)

-- The answers can't express a refusal. If something isn't possible, the server sends the present state.
on(C_2_S_CROSS_SERVER_WORLD_BOSS_ATTACK, function()
    if attacksLeft() <= 0 then return sendBoss() end
    strike(1)
    local boss = { name = rowOf(tableOf("WorldBoss"), kind()).name, level = Level, force = 1000000 }
    local _, report = fightOut(me(), boss, { atStake = 0.1 })
    send(S_2_C_CROSS_SERVER_WORLD_BOSS_BATTLE, u32(player.boss.used), u64(report))
end)
on(C_2_S_CROSS_SERVER_WORLD_BOSS_BUY_TIMES, function()
    if player.boss.bought > 1 or not charge(Gold, player.boss.bought == 1 and 50 or 20) then return sendBoss() end
    player.boss.bought = player.boss.bought + 1
    send(S_2_C_CROSS_SERVER_WORLD_BOSS_BUY_TIMES, u32(player.boss.used), u32(player.boss.bought))
end)
on(C_2_S_CROSS_SERVER_WORLD_BOSS_AUTO_ATTACK, function()
    if player.boss.automatic == 0 then
        player.boss.automatic = 1
        strike(attacksLeft())
        send(S_2_C_CROSS_SERVER_WORLD_BOSS_AUTO_ATTACK, u32(player.boss.damage), u32(1))
    end
    sendBoss()
end)
on(C_2_S_CROSS_SERVER_WORLD_BOSS_SAVE, function() send(S_2_C_CROSS_SERVER_WORLD_BOSS_SAVE) end)
on(C_2_S_WORLD_BOSS_ACHIEVE_REWARD, function(message)
    local ident, doubled = message:u32(), message:u32()
    local goal = rowOf(tableOf("WorldBossAchieveReward"), ident)
    for _, taken in ipairs(player.boss.taken) do
        if taken == ident then goal = nil end
    end
    if not goal or player.boss.damage < goal.achieveValue * Level * 20000 then return sendBoss() end
    local function amount(base) return math.floor((Level - 100) * 1.05 * base) * (doubled + 1) end
    if not trade({ Gold, 10 * doubled }, { { Silver, amount(goal.coinBasic) }, { Souls, amount(goal.generalSoulBasic) } }) then return sendBoss() end
    table.insert(player.boss.taken, ident)
    send(S_2_C_CROSS_SERVER_WORLD_BOSS_ACHIEVE_REWARD, u32(ident), u32(doubled))
end)
