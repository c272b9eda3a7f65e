-- The login, and what the game loads before it shows the city. The account "beginner" has no character, "merged" has
-- several (roles.lua), all others get one where they enter.
local function giveRole(name)
    local roles = accounts[name] and accounts[name].roles or {}
    for _, role in ipairs(roles) do
        if role[1] == chosenServer then return end
    end
    table.insert(roles, 1, { chosenServer, name, name:sub(1, 1):upper() .. name:sub(2), "30", "1", "0" })
end
on(64, function(message)
    message:u64()
    local account = message:text(60)
    enter(account)
    if account ~= "beginner" then giveRole(account) end
    send(2113, u8(0), u8(({ beginner = 0, merged = 2 })[account] or 1), chars(38))
end)
on(71, function()
    sendCharacter()
    sendCity()
    sendArena()
    sendMaterials()
    send(2164)
end)
