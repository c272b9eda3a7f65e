-- Sends the player's progress in what raises his fight force, like training and equipment.
on(C_2_S_RANK_POWER_PROGRESS, function()
    local generals = fighting()
    local levels, seaLevels, skills, qualities, strengthened, recast, technologies = 0, 0, 0, 0, 0, 0, 0
    for _, one in ipairs(generals) do
        levels, seaLevels, skills = levels + one.level, seaLevels + (one.seaLevel or 1), skills + one.skillLevel
        qualities = qualities + math.max(0, ((rowOf(tableOf("General"), one.id) or {}).qualityType or 1) - 1)
        for _, item in ipairs(player.items) do
            if item.general == one.id then
                strengthened, recast = strengthened + item.level, recast + item.extra[1] + item.extra[2] + item.extra[3]
            end
        end
    end
    for _, level in ipairs(player.technologies) do technologies = technologies + level end
    local medals, wife = 0, rowOf(player.harem.known, player.harem.wife, "id")
    for _, medal in pairs(player.ownMedals) do medals = medals + (medal.slot > 0 and medal.level or 0) end
    send(S_2_C_RANK_POWER_PROGRESS, u32(#generals), u32(levels), u32(seaLevels), u32(math.floor(recast)), u32(qualities), u32(soulLevels()),
        u32(strengthened), u32(medals), u32(0), u32(technologies), u32(wife and wife.level or 0), u32(0), u32(horseStars()),
        u32(skills))
end)

-- Returns how much merit a general's levels are worth. The experience for a level is a base amount times the square of
-- the level, and five times as much at sea. One merit buys 120 experience on land, and 12 at sea.
local function meritSpentOn(one)
    local base = rowOf(tableOf("Types", "MaxLimit"), 13).value
    local function upTo(level) return base * (level - 1) * level * (2 * level - 1) / 6 end
    local exp = one.exp + upTo(one.level)
    for life = 1, one.rebirths do exp = exp + upTo(55 + 5 * life) end
    return math.floor((math.floor(exp / 10) + 5 * upTo(one.seaLevel or 1) + (one.seaExp or 0)) / 12)
end
-- Returns the full refund for a general. The game calculates it as well, to show it before the reset.
local function spentOn(one)
    local rank, card = rowOf(tableOf("Soldier"), one.kind).level, rowOf(tableOf("SkillUpgrade"), one.skill, "skillId")
    local spent = { { Merit, meritSpentOn(one) }, { 43, one.leaderLearnt or 0 }, { 44, one.strengthLearnt or 0 },
        { 45, one.intellectLearnt or 0 }, { 46, one.soldiersLearnt or 0 } }
    local function add(type, ...) spent[#spent + 1] = { type, ... } end
    if rank > 1 then
        add(Silver, rank == 2 and 500000 or 3500000)
        add(Souls, rank == 2 and 5000 or 55000)
    end
    local cards, rewards = 0, one.reward.exp
    for level = 1, one.skillLevel do cards = cards + rowOf(tableOf("SkillUpgradeCost"), level, "level").cost end
    if card and cards > 0 then add(SkillCard, card.type, cards) end
    for level = 0, one.reward.level - 1 do rewards = rewards + rowOf(tableOf("ArmiesLevel"), level, "level").exp end
    add(36, rewards / 10)
    for _, row in ipairs(reinforcedOf(one)) do
        for _, material in ipairs(row) do add(Material, material.ident, material.num) end
    end
    for type, count in pairs(foodOf(one.id)) do add(type, count) end
    return spent
end
-- Resets a general to level 1, and grants `percent` of the full refund (0 means all of it). He keeps his equipment, but
-- leaves the formations.
function giveUp(one, percent)
    local back = goods(spentOn(one))
    for _, entry in ipairs(back) do entry.count = math.floor(entry.count * (percent > 0 and percent / 100 or 1)) end
    grant(back)
    local first = newGeneral(one.id, 1)
    first.name, first.skill, first.talents = one.name, one.skill, one.talents
    if one.occupation then takeUp(first, one.occupation) end
    for key in pairs(one) do one[key] = nil end
    for key, value in pairs(first) do one[key] = value end
    player.eaten[tostring(one.id)] = { 0, 0, 0, 0, 0, 0, 0, 0, 0 }
    replaceFighter(one.id)
end
on(C_2_S_REBUILD_GENERAL_BY_ITEM, function(message)
    local letter, one = findItem(message:u32()), player.generals[message:u32()]
    if not letter or not one then return end
    dropItem(letter.uniqueId)
    giveUp(one, rowOf(tableOf("Items"), letter.itemId).effectValue)
    send(S_2_C_REBUILD_GENERAL_BY_ITEM, u32(letter.uniqueId), u32(0), u32(0), u8(0):rep(180))
end)
