-- Formations, the technologies of the city and the lord's medals.
start(function()
    -- The places go from 1 to 9, each with its general.
    player.formation = 1
    player.formations = { { level = 2, places = { [5] = 1, [2] = 2, [8] = 3 } }, { level = 1, places = { [5] = 1 } } }
    player.technologies = { 6, 4, 2, 1 }
    player.medals = { [1] = 1, [2] = 0, [3] = 255 }    -- the slot of each: 0 not worn, 255 not owned yet
    player.seniorMedals = { [101] = { level = 3, slot = 2 } }
end)

local function places(formation)
    local taken = {}
    for place = 1, 9 do
        if formation.places[place] then taken[#taken + 1] = { place, formation.places[place] } end
    end
    return taken
end
function fighting()
    local generals = {}
    for i, place in ipairs(places(player.formations[player.formation])) do generals[i] = player.generals[place[2]] end
    return generals
end
on(224, function()
    send(2247, u32(player.formation), rows(u8, player.formations, function(formation, id)
        return u32(id), u16(0), u8(formation.level), rows(u8, places(formation), function(place)
            return u8(place[1]), u32(place[2])
        end)
    end))
end)

local function placeOf(formation, general)
    for place, one in pairs(formation.places) do
        if one == general then return place end
    end
end
local function changed(id, general, place, partner, partnerPlace)
    send(2248, u32(id), u8(0), u32(general), u8(place), i32(partner or -1), u8(partnerPlace or 0))
end
on(225, function(message)
    local id, general, place = message:u32(), message:u32(), message:u8()
    local formation = player.formations[id]
    local former, partner = placeOf(formation, general), formation.places[place]
    if not player.generals[general] or (not former and not partner and #places(formation) == 5) then
        return send(2248, u32(id), u8(1), u32(general), u8(0), i32(-1), u8(0))
    end
    if former then formation.places[former] = partner end
    formation.places[place] = general
    changed(id, general, place, partner, former)
end)
on(226, function(message)
    local id, general = message:u32(), message:u32()
    local place = placeOf(player.formations[id], general)
    if place then player.formations[id].places[place] = nil end
    changed(id, general, 255)
end)

on(227, function(message)
    local id = message:u32()
    if player.formations[id] then player.formation = id end
    send(2249, u8(player.formations[id] and 0 or 1), u32(id))
end)

on(259, function()
    send(2267, rows(u16, player.technologies, function(level, id) return u16(id), u16(level) end),
        chars(1800 - 4 * #player.technologies))
end)
on(260, function(message)
    local id = message:u16()
    player.technologies[id] = player.technologies[id] + 1
    send(2268, u16(id), u16(player.technologies[id]), u32(600))
end)

on(529, function()
    local plain, senior = {}, {}
    for id, slot in pairs(player.medals) do plain[#plain + 1] = u16(id) .. u8(slot) .. u32(40) end
    for id, medal in pairs(player.seniorMedals) do senior[#senior + 1] = u16(id) .. u16(medal.level) .. u8(medal.slot) end
    local function row(bytes) return bytes end
    send(2657, u32(4), rows(u32, plain, row), rows(u16, senior, row))
end)
on(530, function(message)
    local id, slot = message:u32(), message:u32()
    if player.medals[id] then
        for other, taken in pairs(player.medals) do
            if taken == slot and slot > 0 then player.medals[other] = player.medals[id] end
        end
        player.medals[id] = slot
    end
    send(2658, u32(id), u32(slot))
end)
