-- How far the player has come in what makes him strong, and the letter with which he lets a general go.
on(431, function()
    local generals = fighting()
    local levels, seaLevels, skills, qualities, strengthened, recast, technologies = 0, 0, 0, 0, 0, 0, 0
    for _, one in ipairs(generals) do
        levels, seaLevels, skills = levels + one.level, seaLevels + (one.seaLevel or 1), skills + (one.skillLevel or 1)
        qualities = qualities + math.max(0, ((rowOf(tableOf("General"), one.id) or {}).qualityType or 1) - 1)
        for _, item in ipairs(player.items) do
            if item.general == one.id then
                strengthened, recast = strengthened + item.level, recast + item.extra[1] + item.extra[2] + item.extra[3]
            end
        end
    end
    for _, level in ipairs(player.technologies) do technologies = technologies + level end
    send(2451, u32(#generals), u32(levels), u32(seaLevels), u32(math.floor(recast)), u32(qualities), u32(byPlayer(0, 0, 60)),
        u32(strengthened), u32(byPlayer(0, 40, 300)), u32(0), u32(technologies), u32(byPlayer(0, 0, 30)), u32(0),
        u32(byPlayer(0, 0, 66)), u32(skills))
end)

start(function()
    if player.kind ~= "veteran" then return end
    newItem(240, { uniqueId = 4900 })
    player.lastItem = player.lastItem - 1
end)
on(240, function(message)
    local letter, id = findItem(message:u32()), message:u32()
    if not letter or not player.generals[id] then return end
    dropItem(letter.uniqueId)
    player.generals[id] = nil
    for _, item in ipairs(player.items) do
        if item.general == id then item.general = 0 end
    end
    for _, formation in ipairs(player.formations) do
        for place, who in pairs(formation.places) do
            if who == id then formation.places[place] = nil end
        end
    end
    send(2685, u32(letter.uniqueId), u32(0), u32(0), u8(0):rep(180))
end)
