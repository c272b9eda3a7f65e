-- The login, the creation of characters, and what the game loads before it shows the city.
-- A login name has at most one role on each server. The exception is "merged", which has several (see roles.lua).
start(function() player.server = chosenServer end)
local function play(role) player.name, player.country = role[3], tonumber(role[5]) end

on(C_2_S_LOGIN, function(message)
    message:u64()
    local login = message:text(60)
    message:text(30) message:text(30) message:u32() message:u8()
    local signature = md5("0" .. login .. "1" .. setting("login_digits") .. setting("signing_text"))
    if message:chars(32) ~= signature then return send(S_2_C_LOGIN_RESULT, u8(1), u8(0), chars(38)) end
    local role, roles, place = roleOf(chosenServer, login)
    local name = keyOf(chosenServer, login)
    -- Put the role at the top of the list, because the player plays it now.
    if role then table.insert(roles, 1, table.remove(roles, place)) else forget(name) end
    enter(name, not role and "beginner" or nil)
    if role and not player.account then play(role) end
    player.account = login
    send(S_2_C_LOGIN_RESULT, u8(0), u8(login == "merged" and 2 or role and 1 or 0), chars(38))
end)

-- Message 66 checks whether a name is free, and 67 creates the character. If the player lets the server choose his
-- country (0), he gets gold.
on(C_2_S_ACCOUNT_CREATENAME, function(message) send(S_2_C_ACCOUNT_CREATENAME, u8(isNameTaken(message:text(36)) and 2 or 1)) end)
on(C_2_S_ACCOUNT_CREATE, function(message)
    local name, choice = message:text(36), message:u32() -- older screens send a portrait or a hero, not a country
    if isNameTaken(name) or roleOf(player.server, player.account) then return send(S_2_C_ACCOUNT_CREATE, u8(0), u32(0)) end
    local role = { player.server, player.account, name, "1", tostring(choice >= 1 and choice <= 3 and choice or 3), "0" }
    table.insert(accounts[player.account] and accounts[player.account].roles or guestRoles, 1, role)
    play(role)
    if choice == 0 then grant(Gold, 50) end
    send(S_2_C_ACCOUNT_CREATE, u8(1), u32(0))
end)

on(C_2_S_LOAD_CHAR_INFO, function()
    sendCharacter()
    sendCity()
    greet()
    send(S_2_C_CHAR_LOAD_END)
end)
