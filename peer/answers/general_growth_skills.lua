-- The player's own skills, in five branches. The fifth branch has his strategies.
start(function() player.lord = { spent = { 0, 0, 0, 0, 0 }, points = { {}, {}, {}, {}, {} }, strategy = 0 } end)
-- In each branch, the player gets a skill point whenever the main building has risen by this many levels.
local levelsPerPoint = { 16, 25, 33, 50, 50 }
local function left(branch) return math.floor(playerLevel() / levelsPerPoint[branch]) - player.lord.spent[branch] end

-- Returns by how many steps the player has raised the skill with this effect.
function lordSkill(effect)
    for _, skills in ipairs(player.lord.points) do
        local skill = rowOf(skills, effect, 1)
        if skill then return skill[2] end
    end
    return 0
end
-- Army bonus in percent from attack, defence and strategy.
function lordSpirit()
    local lord = player.lord
    return (lord.spent[1] + lord.spent[2]) / 2 + (lord.strategy > 0 and 2 + lord.spent[5] or 0)
end

on(C_2_S_MASTER_LOAD_ALL_INFO, function()
    local unspent, skills = "", {}
    for branch = 1, 5 do
        unspent = unspent .. u16(left(branch))
        for _, skill in ipairs(player.lord.points[branch]) do skills[#skills + 1] = u8(branch) .. u16(skill[1]) .. u16(skill[2]) end
    end
    send(S_2_C_MASTER_LOAD_ALL_INFO, u16(done(Task.Victory)), u16(playerLevel()), u32(player.experience), u16(4), unspent, u16(#skills),
        table.concat(skills))
end)
on(C_2_S_MASTER_LOAD_OTHER_SKILL, function() send(S_2_C_MASTER_LOAD_OTHER_SKILL, u16(0):rep(3)) end)

-- Raises a skill by one step, if the player has enough skill points. `priceOf(steps)` returns the price of the next
-- step, or nil if the skill can't rise further.
local function raise(branch, id, priceOf)
    local lord = player.lord
    local skill = pairIn(lord.points[branch], id)
    local price = priceOf(skill[2])
    if price and price <= left(branch) then skill[2], lord.spent[branch] = skill[2] + 1, lord.spent[branch] + price end
    send(S_2_C_MASTER_ALLOC_SKILL, u8(branch), u16(id), u16(skill[2]), u16(left(branch)))
end
local function skillsOf(branch) return rowOf(tableOf("MajestySkill"), branch, "id") end
on(C_2_S_MASTER_ALLOC_SKILL, function(message)
    local branch, id = message:u8(), message:u16()
    local most = rowOf(skillsOf(branch), id, "effectType").maxCount
    raise(branch, id, function(points) return points < most and (id == 36 and points >= 50 and 2 or 1) or nil end)
end)
on(C_2_S_MASTER_ALLOC_TAOLUE, function(message)
    local id = message:u32()
    raise(5, id, function(points) return (rowOf(rowOf(skillsOf(5), id), points + 2) or {}).costPoint end)
end)
-- Resets one branch of the player's skills, and gives him the points back. In the fourth branch, he can choose to reset
-- only the skill for his children (40), the one for his confidants (39), or both.
on(C_2_S_MASTER_RESET_SKILL, function(message)
    local lord, branch = player.lord, message:u8()
    local chosen = { [40] = message:u8() == 1, [39] = message:u8() == 1 }
    local kept, spent = {}, 0
    for _, skill in ipairs((chosen[39] or chosen[40]) and lord.points[branch] or {}) do
        if not chosen[skill[1]] then kept[#kept + 1], spent = skill, spent + skill[2] end
    end
    if lord.spent[branch] > spent and charge(Gold, 100) then lord.spent[branch], lord.points[branch] = spent, kept end
    send(S_2_C_MASTER_RESET_SKILL, u8(branch), u16(left(branch)))
end)
on(C_2_S_MASTER_SELECT_TAOLUE_SKILL, function(message)
    player.lord.strategy = message:u32()
    send(S_2_C_MASTER_SELECT_TAOLUE_SKILL, u32(player.lord.strategy))
end)
atLogin(function()
    if player.lord.strategy > 0 then send(S_2_C_MASTER_SELECT_TAOLUE_SKILL, u32(player.lord.strategy)) end
end)
