-- The login, new characters, and what the game loads before it shows the city. An account has at most one character on a
-- server, only "merged" has several (roles.lua). Whom the account services do not know finds a character there.
local function roleOf(name)
    for _, role in ipairs(accounts[name] and accounts[name].roles or {}) do
        if role[1] == chosenServer then return role end
    end
    return not accounts[name] and { chosenServer, name, name, "30", "2", "0" }
end
local function play(role) player.name, player.country = role[3], tonumber(role[5]) end

on(64, function(message)
    message:u64()
    local account = message:text(60)
    enter(account)
    player.account = account
    local role = roleOf(account)
    if role then play(role) end
    send(2113, u8(0), u8(account == "merged" and 2 or role and 1 or 0), chars(38))
end)

-- A name is asked for, then it gets a character. Country 0 is any.
local function isTaken(name)
    for _, account in pairs(accounts) do
        for _, role in ipairs(account.roles) do
            if role[3]:lower() == name:lower() then return true end
        end
    end
end
on(66, function(message) send(2123, u8(isTaken(message:text(36)) and 2 or 1)) end)
on(67, function(message)
    local name, country = message:text(36), message:u32()
    if isTaken(name) or roleOf(player.account) then return send(2124, u8(0), u32(0)) end
    local role = { chosenServer, player.account, name, "1", tostring(country == 0 and 3 or country), "0" }
    table.insert(accounts[player.account].roles, 1, role)
    play(role)
    send(2124, u8(1), u32(0))
end)

on(71, function()
    sendCharacter()
    sendCity()
    sendArena()
    sendMaterials()
    sendSkillCards()
    sendEvents()
    sendNews()
    sendSettings()
    send(2164)
end)
