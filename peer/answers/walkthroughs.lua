-- Returns some lords of the country who have beaten this opponent.
local function victors(opponent, country, floor)
    local all = others(99, function(lord) return lord.country == country and lord.level >= math.min(floor or 0, 110) end)
    local found = {}
    for place = 1, math.min(#all, 6 - country) do found[place] = all[(opponent + place) % #all + 1] end
    return found
end
local function guides(count, opponent, country, floor)
    return rows(count, victors(opponent, country, floor), function(lord)
        local beaten = floor and { name = "Master of floor " .. floor, level = floor } or "Guards"
        return text(36, lord.name) .. u16(lord.level) .. u64(battleReport(lord, beaten, true))
    end)
end

on(C_2_S_LOOKUP_INSTANCE_NPC_GUIDE, function(message)
    local campaign, army = message:u32(), message:u32()
    send(S_2_C_INSTANCE_NPC_GUIDE, u32(campaign), u32(army), guides(u8, campaign + army, message:u32()))
end)
on(C_2_S_ELITE_INSTANCE_GUIDE, function(message)
    local campaign = message:u32()
    send(S_2_C_INSTANCE_NPC_GUIDE, u32(campaign), u32(0), guides(u8, campaign, message:u32()))
end)
on(C_2_S_ANCIENT_CITY_LOOKUP_GUIDE, function(message) send(S_2_C_ANCIENT_CITY_LOOKUP_GUIDE, guides(u16, 0, message:u8())) end)
on(C_2_S_TOWER_NPC_GUIDE, function(message)
    local floor = message:u32()
    send(S_2_C_TOWER_NPC_GUIDE, u32(floor), guides(u8, floor, message:u32(), floor))
end)

-- Returns invented reports of victories over an army. The forum shows them until a player of this country has shared a
-- real report about this army.
function sharedVictories(army, country)
    local shared = {}
    for place, lord in ipairs(victors(army, country)) do
        local generals = {}
        for index, pos in ipairs { 2, 5, 8 } do
            generals[index] = { generalId = index, pos = pos, skill = index, maxSoldierNum = 10 * lord.level }
        end
        local id = tostring(100000 + lord.id)
        shared[place] = { id = id, tid = id, fid = "2", data = json {
            formation = "1", level = tostring(lord.level), sword = tostring(lord.force), swordscore = tostring(100 - place),
            warid = reportName(battleReport(lord, "Guards", true)),
            playformation = json { serverName = realms[1].tag, username = lord.name, headImgId = lord.general,
                headImgType = 0, reporturl = "http://", generalInfo = generals } } }
    end
    return shared
end
