-- The account "merged" has played on several servers that are now one. The player chooses one of its roles by name. A
-- role whose name ends in a number like "--7" needs a new name first. All roles share one city.
start(function()
    player.roles = {
        { id = 71, server = "Red Cliffs", name = "Merged" },
        { id = 72, server = "Yellow River", name = "Zhao Yun--7" },
        { id = 73, server = "White Peak", name = "Huang Gai" },
    }
    player.defaultRole = "Merged"
end)

local function find(name) return (rowOf(player.roles, name, "name")) end

on(C_2_S_LOAD_MULTI_ACCOUNT, function()
    send(S_2_C_ACCOUNT_MULTI_INFO, rows(u16, player.roles, function(one)
        return text(30, one.server), u64(one.id), text(36, one.name), u8(player.country), i16(playerLevel()), u32(owned(Souls)),
            u32(owned(Merit)), i16(player.vip), u32(playerForce()), u8(one.name == player.defaultRole and 1 or 0)
    end))
end)
on(C_2_S_UPDATE_DEFAULT_ACCOUNT, function(message)
    local name = message:text(36)
    if find(name) then player.defaultRole = name end
    send(S_2_C_UPDATE_DEFAULT_ACCOUNT, u8(find(name) and 0 or 1))
end)
on(C_2_S_ACCOUNT_CHANGENAME, function(message)
    local id, name = message:u64(), message:text(36)
    if find(name) or name:find("%-%-%d*$") then return send(S_2_C_ACCOUNT_CHANGENAME, u8(2)) end
    for _, one in ipairs(player.roles) do
        if one.id == id then one.name = name end
    end
    send(S_2_C_ACCOUNT_CHANGENAME, u8(1))
end)
on(C_2_S_ENTER_GAME, function(message)
    local one = find(message:text(36))
    if one then player.name = one.name end
    send(S_2_C_ENTER_GAME, u8(one and 0 or 1))
end)

local families, names, offered = { "Cao", "Lu", "Ma", "Xu", "Ding", "Gu", "He" }, { "pi", "su", "dai", "shu", "feng" }, 0
on(C_2_S_RAND_NAME, function()
    local name
    repeat
        offered = offered + 1
        name = families[offered % #families + 1] .. names[offered % #names + 1]
    until not isNameTaken(name) and not find(name)
    send(S_2_C_RAND_NAME, text(36, name))
end)
