-- How far the player has come in what makes him strong, and the letter with which he demotes a general.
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
-- A level takes the square of its number times a base, and five times that at sea.
local function exploitsSpentOn(one)
    local base = rowOf(tableOf("Types", "MaxLimit"), 13).value
    local function upTo(level) return base * (level - 1) * level * (2 * level - 1) / 6 end
    local exp = (one.exp or 1500) + upTo(one.level)
    for life = 1, one.rebirths or 0 do exp = exp + upTo(55 + 5 * life) end
    return math.floor((math.floor(exp / 10) + 5 * upTo(one.seaLevel or 1)) / 12)
end
-- He leaves the ranks and begins again at the first level.
on(240, function(message)
    local letter, id = findItem(message:u32()), message:u32()
    local one = player.generals[id]
    if not letter or not one then return end
    grant(Merit, math.floor(exploitsSpentOn(one) * rowOf(tableOf("Items"), letter.itemId).effectValue / 100))
    dropItem(letter.uniqueId)
    one.level, one.exp, one.rebirths, one.seaLevel = 1, 0, 0, 1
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
