-- The player's lord, vassals and rank, and the offices and wars of his country.
local function compatriots(count) return others(count, function(lord) return lord.country == player.country end) end
start(function()
    player.vassals = byPlayer({}, {}, { 40 })
    player.nation = { affairs = { 1200, 800, 450, 90 }, treasury = 180, feat = byPlayer(0, 40, 260), roster = {} }
    for i, lord in ipairs(compatriots(20)) do player.nation.roster[i] = lord.id end
end)
local function sendLord()
    if player.kind == "beginner" then return end
    send(S_2_C_MAJESTY_INFO, u64(1), text(36, lords[1].name), u32(lords[1].level), u32(2), u32(prestigeOf(lords[1])), u32(100), u32(100),
        u32(player.favours[1]), u32(player.favours[2]), homeAt(lords[1]))
end
daily(function()
    player.nation.done, player.tribute, player.favours = {}, 9000 * #player.vassals, { 2, 1 }
    player.nation.treasury = math.max(player.nation.treasury, 180) -- the other players have paid into it, too
    sendLord()
end)
local function isDone(deed) return player.nation.done[deed] end
hasTakenSalary = isDone -- for other scripts: hasTakenSalary("rank") and hasTakenSalary("office")
-- Remembers what the player has done today. True if it is the first time.
local function once(deed)
    if isDone(deed) then return false end
    player.nation.done[deed] = true
    return true
end

-- The player's vassals and his lord

on(C_2_S_LOAD_FOLLOWER_INFO_BY_ID, function()
    send(S_2_C_LOAD_FOLLOWER_INFO_BY_ID, u32(player.tribute), rows(u32, player.vassals, function(id)
        local lord = lordWith(id)
        return u64(id), text(36, lord.name), u32(lord.level), homeAt(lord)
    end))
end)
on(C_2_S_GIVE_UP_FOLLOWER, function(message) send(S_2_C_GIVE_UP_FOLLOWER, u8(takeOut(player.vassals, message:u64()) and 0 or 1)) end)
on(C_2_S_SUB_CITY_REWARD_DRAW, function()
    grant(Silver, player.tribute)
    send(S_2_C_SUB_CITY_REWARD_DRAW, u32(player.tribute), u32(0))
    player.tribute = 0
end)
on(C_2_S_MAJESTY_REWARD_DRAW, function(message)
    local index, favours, amount = math.min(message:u32(), 1), player.favours, 0
    if favours[index + 1] > 0 then
        favours[index + 1], amount = favours[index + 1] - 1, index == 0 and 5000 or 200
        grant(index == 0 and Silver or Merit, amount)
    end
    send(S_2_C_MAJESTY_REWARD_DRAW, u32(index), u32(amount), u32(favours[index + 1]))
end)
atLogin(sendLord)

-- The salary for the player's rank

on(C_2_S_LOAD_OFFICIALPOSITION, function() send(S_2_C_LOAD_OFFICIALPOSITION, u8(isDone("rank") and 1 or 0), u32(0)) end)
on(C_2_S_DRAW_SALARY, function()
    local salary
    for _, rank in ipairs(tableOf("PrestigeCfg")) do
        if rank.prestige <= player.prestige then salary = rank.salary end
    end
    if not salary or not once("rank") then return send(S_2_C_DRAW_SALARY, u8(1)) end
    grant(Silver, salary)
    send(S_2_C_DRAW_SALARY, u8(0))
end)

-- The court

local function officers()
    local list = {}
    for post, lord in ipairs(compatriots(7)) do
        local isOwn = post == player.office
        list[post] = { name = isOwn and player.name or lord.name, post = post, feat = isOwn and player.nation.feat or 1000 - 100 * post }
    end
    return list
end
on(C_2_S_LOAD_MAIN_INFO, function()
    send(S_2_C_LOAD_MAIN_INFO, u8(0), u32(player.office), rows(u8, officers(), function(one)
        return text(36, one.name), u32(one.post), u8(isDone("power" .. one.post) and 1 or 0)
    end))
end)
on(C_2_S_OFFICER_ISSUE_ORDER, function(message)
    local post = message:u8() + 1
    send(S_2_C_OFFICER_ISSUE_ORDER, u8(player.office == post and once("power" .. post) and 0 or 1))
end)
on(C_2_S_LOAD_KING_OFFICER_INFO, function()
    local block, list = "", officers()
    local function rankOf(feat)
        local rank = 1
        for _, one in ipairs(list) do rank = rank + (one.feat > feat and 1 or 0) end
        return rank
    end
    table.sort(list, function(one, other) return one.feat > other.feat end)
    for _, one in ipairs(list) do block = block .. text(36, one.name) .. u32(one.post) .. u32(one.feat) .. u32(rankOf(one.feat)) end
    send(S_2_C_LOAD_KING_OFFICER_INFO_BEGIN, u32(player.nation.feat), u32(rankOf(player.nation.feat)), u8(isDone("office") and 1 or 0))
    send(S_2_C_LOAD_KING_OFFICER_INFO, u16(#block), chars(1900, block))
    send(S_2_C_LOAD_KING_OFFICER_INFO_END)
end)
on(C_2_S_GET_SALARY, function()
    local post, salary = rowOf(tableOf("NationPosCfg"), player.office), nil
    for _, level in ipairs(tableOf("NationPosSalLevel")) do
        if post and level.level <= post.salaryLevel and level.achievement <= player.nation.feat then salary = level.salary end
    end
    if not salary or not once("office") then return send(S_2_C_GET_SALARY, u8(1)) end
    grant(Gold, salary)
    send(S_2_C_GET_SALARY, u8(0))
end)

-- The player can support one of four affairs of his country with silver. This raises the affair and the player's
-- `feat`. They rise twice as much for the affair `doubled`, and twice as much again if he has used the power of the
-- second office today ("power2").
local doubled = 1
on(C_2_S_LOAD_AFFAIRS, function()
    local values = ""
    for _, value in ipairs(player.nation.affairs) do values = values .. f64(value + 10000) end
    send(S_2_C_LOAD_AFFAIRS, u8(doubled), values)
end)
on(C_2_S_CONTRIBUTE_AFFAIRS, function(message)
    local affair, silver, nation = message:u8() % 4, message:u32(), player.nation
    local feat = silver >= 1000 * playerLevel() and charge(Silver, silver)
        and math.floor(silver / 10000) * (affair == doubled and 2 or 1) * (isDone("power2") and 2 or 1) or nil
    nation.affairs[affair + 1], nation.feat = nation.affairs[affair + 1] + (feat or 0), nation.feat + (feat or 0)
    send(S_2_C_CONTRIBUTE_AFFAIRS, u8(feat and 0 or 1), u8(affair), u32(nation.affairs[affair + 1] + 10000), u32(feat or 0))
end)

local function sendTreasury() send(S_2_C_LOAD_TREASURY, u8(1), u32(player.nation.treasury), u32(5000), u32(20), u32(3000), u32(10)) end
on(C_2_S_LOAD_TREASURY, sendTreasury)
on(C_2_S_INJECT_FUNDS, function()
    local nation = player.nation
    local result = nation.treasury >= 1000 and 1 or player.office > 0 and charge(Gold, 20) and 0 or 2
    if result == 0 then nation.treasury = nation.treasury + 20 end
    send(S_2_C_INJECT_FUNDS, u8(result), u32(nation.treasury))
    sendTreasury()
end)
on(C_2_S_LARGESS_PLAYERS, function()
    local nation = player.nation
    local result = player.office == 0 and 4 or isDone("power1") and 1 or nation.treasury < 200 and 2 or 0
    if result == 0 and once("power1") then
        nation.treasury = nation.treasury - 200
        grant { { Silver, 5000 }, { Gold, 20 }, { Food, 3000 }, { Souls, 10 } }
    end
    send(S_2_C_LARGESS_PLAYERS, u8(result), u32(nation.treasury))
end)

-- The wars of the country

-- Each country has two enemies. A war against the second one yields only half the food.
function secondEnemy() return player.country == 3 and 2 or 3 end
on(C_2_S_LOAD_MILITARY, function()
    local block, first, second = "", player.country == 1 and 2 or 1, secondEnemy()
    for place, id in ipairs(player.nation.roster) do
        local isOwn = id == player.id
        block = block .. u64(id) .. text(36, isOwn and player.name or lords[id].name) .. i32(isOwn and player.office or math.min(place, 7)) .. u8(1)
    end
    send(S_2_C_LOAD_MILITARY_BEGIN, u8(player.country), u8(1), u8(second), u8(0), u8(first))
    send(S_2_C_LOAD_MILITARY, u16(#block), chars(1800, block))
    send(S_2_C_LOAD_MILITARY_END)
end)
on(C_2_S_JOIN_SUPER_MEMBER, function()
    takeOut(player.nation.roster, player.id)
    table.insert(player.nation.roster, player.id)
    send(S_2_C_JOIN_SUPER_MEMBER, u8(0))
end)
on(C_2_S_LEAVE_SUPER_MEMBER, function() send(S_2_C_LEAVE_SUPER_MEMBER, u8(takeOut(player.nation.roster, player.id) and 0 or 1), u32(30)) end)
on(C_2_S_FIRE_SUPER_MEMBER, function(message)
    local id = message:u64()
    send(S_2_C_FIRE_SUPER_MEMBER, u8(player.office > 0 and takeOut(player.nation.roster, id) and 0 or 1), u8(0), u64(id), u32(0))
end)

-- A war begins 10 or 60 seconds after its declaration. The player chooses which.
local function warLeft() return player.nation.war and player.nation.war.beginsAt + 300 - now() or 0 end
local function sendWar()
    local wait = math.max(0, player.nation.war.beginsAt - now())
    send(S_2_C_PLUNDER_WAR_START, u8(player.country), u8(player.nation.war.target), u32(wait), u32(math.max(0, warLeft() - 290)), u32(warLeft()))
end
on(C_2_S_PLUNDER_WAR_START, function(message)
    if warLeft() > 0 then return send(S_2_C_PLUNDER_WAR_START_RET, u8(1), u32(0)) end
    player.nation.war = { target = message:u8(), beginsAt = now() + (message:u32() == 0 and 10 or 60) }
    sendWar()
end)
atLogin(function() if warLeft() > 0 then sendWar() end end)
