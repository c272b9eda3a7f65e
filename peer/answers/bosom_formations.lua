-- The player's confidants: their formations, and the generals whom some of them accompany.
start(function()
    player.friendFormations = { { level = 3, places = { [5] = 1 } }, { level = 1, places = {} } }
    player.bindings = { { general = 1, woman = 0 }, { general = 0, woman = 0 } }
    player.boughtBindings = 0
end)

on(C_2_S_LOAD_ALL_BOSOM_FRIEND_BATTLE, function()
    send(S_2_C_LOAD_ALL_BOSOM_FRIEND_BATTLE, rows(u8, player.friendFormations, function(formation, id)
        return u32(id), u16(0), u8(formation.level), writtenPlaces(formation)
    end))
end)
local function arranged(id) send(S_2_C_BOSOM_FRIEND_BATTLE, u8(0), u32(id), writtenPlaces(player.friendFormations[id])) end
-- Removes a former confidant from all formations, and from the side of the general whom she accompanied.
function releaseFriend(woman)
    for id, formation in ipairs(player.friendFormations) do
        for place, one in pairs(formation.places) do
            if one == woman then formation.places[place] = nil end
        end
        arranged(id)
    end
    for _, pair in ipairs(player.bindings) do
        if pair.woman == woman then pair.woman = 0 end
    end
end
-- Returns the army's bonus from the confidants, in percent.
function confidantSpirit()
    local sum = 0
    local function helps(woman)
        local friend = rowOf(player.friends, woman, "id")
        if friend and playerLevel() >= 120 then sum = sum + friend.happiness * (rowOf(tableOf("Women_1_3_7_0"), woman).iconType == 0 and 0.15 or 0.2) end
    end
    for _, woman in pairs(player.friendFormations[player.formation].places) do helps(woman) end
    for _, pair in ipairs(player.bindings) do
        if pair.general > 0 then helps(pair.woman) end
    end
    return sum
end
on(C_2_S_BOSOM_FRIEND_BATTLE, function(message)
    local id, taken = message:u32(), {}
    for _ = 1, message:u8() do
        local place = message:u8()
        taken[place] = message:u32()
    end
    player.friendFormations[id].places = taken
    arranged(id)
end)
on(C_2_S_AUTO_BOSOM_FRIEND_BATTLE, function(message)
    local id = message:u32()
    local open, taken = ({ { 2, 5, 8 }, { 1, 3, 5 } })[id], {}
    for i, place in ipairs(open) do taken[place] = player.friends[i] and player.friends[i].id end
    player.friendFormations[id].places = taken
    arranged(id)
end)

local function bindings()
    send(S_2_C_BOSOM_FRIEND_BIND_GENERAL, rows(u32, player.bindings, function(row) return u32(row.general), u32(row.woman) end))
end
on(C_2_S_BOSOM_FRIEND_BIND_GENERAL, function(message)
    local general, woman, row = message:u32(), message:u32(), message:u32()
    for _, pair in ipairs(player.bindings) do
        if pair.general == general then pair.general, pair.woman = 0, 0 end
        if pair.woman == woman then pair.woman = 0 end
    end
    player.bindings[row + 1] = { general = general, woman = woman }
    bindings()
end)
on(C_2_S_BOSOM_FRIEND_BIND_NUM_INFO, function()
    bindings()
    send(S_2_C_BOSOM_FRIEND_BIND_GENERAL_NUM, u32(player.boughtBindings))
end)
on(C_2_S_BOSOM_FRIEND_BIND_NUM_ADD, function()
    if not charge(Gold, 200 * (player.boughtBindings + 1)) then return end
    player.boughtBindings = player.boughtBindings + 1
    player.bindings[#player.bindings + 1] = { general = 0, woman = 0 }
    send(S_2_C_BOSOM_FRIEND_BIND_GENERAL_NUM, u32(player.boughtBindings))
end)
