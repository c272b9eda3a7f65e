-- The formations of the player's generals, the technologies, and the medals.
start(function()
    -- Each formation has places from 1 to 9, with the id of the general there.
    player.formation = 1
    player.formations = { { places = { [5] = 1, [2] = 2, [8] = 3 } }, { places = { [5] = 1 } } }
    player.technologies = { 6, 4, 2, 1 }
    -- `slot` is 0 for a medal that the player doesn't wear. When he combines two medals into a senior one,
    -- `medalsSince` stores how often he had done their tasks by then. Otherwise the same deeds could earn these medals
    -- again.
    player.ownMedals = { [2] = { slot = 1 }, [5] = { slot = 0 }, [1001] = { slot = 2, level = 3 } }
    player.medalSlots, player.medalsSince = 4, {}
    if player.kind == "beginner" then
        player.formations[1].places = { [5] = 1 }
        player.technologies, player.ownMedals = { 0, 0, 1, 1 }, {}
    elseif player.kind == "veteran" then
        player.formations[1].places = { [5] = 1, [2] = 2, [8] = 3, [4] = 4, [6] = 5 }
        player.technologies = { 60, 60, 10, 10 }
    end
end)

local function places(formation)
    local taken = {}
    for place = 1, 9 do
        if formation.places[place] then taken[#taken + 1] = { place, formation.places[place] } end
    end
    return taken
end
-- Returns the generals in the current formation, and their places.
function fighting()
    local generals, standing = {}, {}
    for i, place in ipairs(places(player.formations[player.formation])) do
        standing[i], generals[i] = place[1], player.generals[place[2]]
    end
    return generals, standing
end
-- Replaces a general by `other` in `player.formations`. The confidant who accompanied him then accompanies `other`. If
-- `other` is nil, the places become empty and the confidant is free.
function replaceFighter(id, other)
    for _, formation in ipairs(player.formations) do
        for place, one in pairs(formation.places) do
            if one == id then formation.places[place] = other end
        end
    end
    for _, pair in ipairs(player.bindings) do
        if pair.general == id then pair.general, pair.woman = other or 0, other and pair.woman or 0 end
    end
end
-- Replaces a general in `player.formations`, as a hunter, in the arena and in the fleet.
function replaceGeneral(id, other)
    replaceFighter(id, other)
    local posts = { { player, "hunter" }, { player.arena, "defence" } }
    for _, one in ipairs(player.fleet or {}) do posts[#posts + 1] = { one, "general" } end
    for _, post in ipairs(posts) do
        local holder, name = unpack(post)
        if holder[name] == id then holder[name] = other or 0 end
    end
end
-- Writes the taken places of a formation, each with the id of the general or the confidant there.
function writtenPlaces(formation)
    return rows(u8, places(formation), function(place) return u8(place[1]), u32(place[2]) end)
end
on(C_2_S_FORMATION_INFO, function()
    send(S_2_C_ALL_FORMATION_INFOS, u32(player.formation), rows(u8, player.formations, function(formation, id)
        local level = player.technologies[rowOf(tableOf("Formation"), id).techId]
        return u32(id), u16(0), u8(level), writtenPlaces(formation)
    end))
end)

local function placeOf(formation, general)
    for place, one in pairs(formation.places) do
        if one == general then return place end
    end
end
local function changed(id, general, place, partner, partnerPlace)
    send(S_2_C_FORMATION_GENARAL_CHANGE_RES, u32(id), u8(0), u32(general), u8(place), i32(partner or -1), u8(partnerPlace or 0))
end
on(C_2_S_FORMATION_GENARAL_BATTLE, function(message)
    local id, general, place = message:u32(), message:u32(), message:u8()
    local formation = player.formations[id]
    local former, partner = placeOf(formation, general), formation.places[place]
    if not player.generals[general] or (not former and not partner and #places(formation) == 5) then
        return send(S_2_C_FORMATION_GENARAL_CHANGE_RES, u32(id), u8(1), u32(general), u8(0), i32(-1), u8(0))
    end
    if former then formation.places[former] = partner end
    formation.places[place] = general
    changed(id, general, place, partner, former)
end)
on(C_2_S_FORMATION_REMOVEGENARAL, function(message)
    local id, general = message:u32(), message:u32()
    local place = placeOf(player.formations[id], general)
    if place then player.formations[id].places[place] = nil end
    changed(id, general, 255)
end)

on(C_2_S_SET_DEFAULTFORMATION, function(message)
    local id = message:u32()
    if player.formations[id] then player.formation = id end
    send(S_2_C_SET_DEFAULTFORMATION_RES, u8(player.formations[id] and 0 or 1), u32(id))
end)

-- Returns the sum of the technologies' effects, which begin at level 9 of the main building.
function technologyRate()
    local rate = 0
    if playerLevel() <= 8 then return rate end
    for id, level in ipairs(player.technologies) do
        rate = rate + level * childrenOf(rowOf(tableOf("Tech"), id), "Effect")[1].increase
    end
    return rate
end

on(C_2_S_TECHNOLOGY_LOAD, function()
    send(S_2_C_TECHNOLOGY_LOAD, rows(u16, player.technologies, function(level, id) return u16(id), u16(level) end),
        chars(1800 - 4 * #player.technologies))
end)
-- Studies a technology. After every tenth level, the scholars rest for ten minutes.
on(C_2_S_TECHNOLOGY_INTERSIFY, function(message)
    local id = message:u16()
    local level, cost = player.technologies[id] + 1, childrenOf(rowOf(tableOf("Tech"), id), "Cost")[1]
    if not charge(cost.costType, cost.increase * level) then return end
    player.technologies[id] = level
    did(Task.Study)
    local rest = level % 10 == 0 and 600 or 0
    player.studyAgain = now() + rest
    send(S_2_C_TECHNOLOGY_INTERSIFY, u16(id), u16(level), u32(rest))
end)

local function medalProgress(row)
    local condition = childrenOf(row, "Condition")[1]
    return math.min(condition.count, done(condition.task) - (player.medalsSince[row.ident] or 0)), condition
end
-- Gives the player each medal for which he has now done `task` often enough.
function earnMedals(task)
    for _, row in ipairs(tableOf("Medal_1403")) do
        local progress, condition = medalProgress(row)
        if condition.task == task and not player.ownMedals[row.ident] and progress == condition.count then
            player.ownMedals[row.ident] = { slot = 0 }
            send(S_2_C_MEDAL_GET, u32(row.ident))
        end
    end
end
on(C_2_S_MEDAL_INFO, function()
    local plain, senior, ids = {}, {}, {}
    for _, row in ipairs(tableOf("Medal_1403")) do
        local progress, condition = medalProgress(row)
        if not player.ownMedals[row.ident] and progress == condition.count then player.ownMedals[row.ident] = { slot = 0 } end
        local slot = player.ownMedals[row.ident] and player.ownMedals[row.ident].slot or 255
        plain[#plain + 1] = u16(row.ident) .. u8(slot) .. u32(slot == 255 and progress or 0)
    end
    for id, medal in pairs(player.ownMedals) do
        if medal.level then ids[#ids + 1] = id end
    end
    table.sort(ids)
    for i, id in ipairs(ids) do senior[i] = u16(id) .. u16(player.ownMedals[id].level) .. u8(player.ownMedals[id].slot) end
    local function row(bytes) return bytes end
    send(S_2_C_MEDAL_INFO, u32(player.medalSlots), rows(u32, plain, row), rows(u16, senior, row))
end)
on(C_2_S_MEDAL_HANDLE, function(message)
    local id, slot = message:u32(), message:u32()
    for _, other in pairs(player.ownMedals) do
        if slot > 0 and other.slot == slot then other.slot = player.ownMedals[id].slot end
    end
    player.ownMedals[id].slot = slot
    send(S_2_C_MEDAL_HANDLE, u32(id), u32(slot))
    sendSoldiers()
end)
on(C_2_S_MEDAL_COMBINE, function(message)
    local first, second = message:u16(), message:u16()
    local made
    for _, row in ipairs(tableOf("SeniorMedal")) do
        if row.mm1 == first and row.mm2 == second then made = row.ident end
    end
    if not made or not charge(Feats, 1000) then return end
    player.ownMedals[first], player.ownMedals[second], player.ownMedals[made] = nil, nil, { slot = 0, level = 1 }
    for _, id in ipairs { first, second } do
        player.medalsSince[id] = done(select(2, medalProgress(rowOf(tableOf("Medal_1403"), id))).task)
    end
    send(S_2_C_MEDAL_COMBINE, u16(first), u16(second), u16(made))
end)
on(C_2_S_MEDAL_INTENSIFY, function(message)
    local id, forGold = message:u16(), message:u8() == 1
    local medal = player.ownMedals[id]
    local step = medal and rowOf(tableOf("JunYinEXP"), medal.level, "level")
    if not step or not charge(forGold and { { Gold, 30 }, { Feats, step.exp - step.retrn } } or { { Feats, step.exp } }) then return end
    medal.level = medal.level + 1
    send(S_2_C_MEDAL_INTENSIFY, u16(id), u16(medal.level))
    sendSoldiers()
end)
on(C_2_S_BUY_MEDAL, function(message)
    local id = message:u16()
    local row = rowOf(tableOf("Medal_1403"), id)
    local progress, condition = medalProgress(row)
    local price = row.progress == 1 and row.cost * (condition.count - progress) / condition.count or row.cost
    if player.ownMedals[id] or not charge(Gold, price) then return send(S_2_C_BUY_MEDAL, u16(id), u8(0)) end
    player.ownMedals[id] = { slot = 0 }
    send(S_2_C_BUY_MEDAL, u16(id), u8(1))
end)
on(C_2_S_BUY_MEDAL_POS, function()
    if not charge(Gold, player.medalSlots < 6 and 1000 or 2000) then return end
    player.medalSlots = player.medalSlots + 1
    send(S_2_C_BUY_MEDAL_POS, u32(player.medalSlots))
end)
