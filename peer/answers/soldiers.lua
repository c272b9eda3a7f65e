-- The types of the generals' soldiers, and the rebirth of generals. A reborn general has better talents. He begins
-- again at level 1, unless the player pays.

-- Returns the id of the next better soldiers of the same type, or the same id if there are none. Level 5 is left out,
-- because only reinforcing leads there.
local function better(soldiers)
    local own, next = rowOf(tableOf("Soldier"), soldiers), nil
    for _, row in ipairs(tableOf("Soldier")) do
        if row.type == own.type and row.level > own.level and row.level < 5 and (not next or row.level < next.level) then next = row end
    end
    return (next or own).ident
end
-- The requirements for better soldiers: { level of the general, price in orders }. The index is the present level of
-- the general's first type of soldiers.
local advances = { { 40, 0 }, { 60, 1 }, { 100, 5 } }

on(C_2_S_TRANSFER_SOLDIER, function(message)
    local one = player.generals[message:u32()]
    local function refuse(code) send(S_2_C_TRANSFER_SOLDIER_RES, u8(1), u8(code), u32(one.id), u32(one.kind), u32(one.second)) end
    local kind, second = better(one.kind), better(one.second)
    local advance = advances[rowOf(tableOf("Soldier"), one.kind).level]
    if not advance or kind == one.kind then return refuse(5) end
    if one.level < advance[1] then return refuse(2) end
    if not charge(Orders, advance[2]) then return refuse(3) end
    one.leads = one.leads == one.kind and kind or second
    one.kind, one.second, one.advances = kind, second, (one.advances or 0) + 1
    send(S_2_C_TRANSFER_SOLDIER_RES, u8(0), u8(0), u32(one.id), u32(one.kind), u32(one.second))
end)
-- Returns the price of a rebirth after which the general has level 80 or more. A rebirth to level 1 is free. The higher
-- the level of the drill ground, the less gold the rebirth costs.
local function priceOfRebirth(one)
    local limits, school, experience = tableOf("Types", "MaxLimit"), building(6).level, 0
    for level = 1, 80 + one.rebirths do experience = experience + experienceFrom(level) end
    local promotions = experience / (rowOf(limits, 11).value * school)
    return { { Gold, promotions / 5 }, { Merit, promotions * rowOf(limits, 12).value * school } }
end
local function beginAnew(one, kind)
    one.level, one.exp = kind == 0 and 1 or 80 + one.rebirths, 0
    one.rebirths = one.rebirths + 1
    sendSoldiers(one)
    send(S_2_CREINCARNATION_RES, u32(one.id), u8(one.rebirths), u16(80 + one.rebirths), u8(kind))
end
on(C_2_S_REINCARNATION, function(message)
    local one, kind = player.generals[message:u32()], message:u8()
    if kind == 0 or charge(priceOfRebirth(one)) then beginAnew(one, kind) end
end)
-- If the player wishes it, a general is reborn automatically at the necessary level. The server only checks the level
-- when training brings the general experience.
unanswered(C_2_S_AUTO_REINCARNATION, function(message) player.generals[message:u32()].isRebornInTraining = message:u8() == 1 end)
function followTraining(one)
    if one.isRebornInTraining and one.level >= 80 + one.rebirths then beginAnew(one, 0) end
end
on(C_2_S_GENARAL_SET_BATTLE_SOLDIER, function(message)
    local one = player.generals[message:u32()]
    one.leads = message:u32()
    send(S_2_C_UPDATE_GENARALINFO, rows(u8, { one }, function() return u32(one.id), u8(7), u32(one.leads) end))
end)
on(C_2_S_ADD_GENERAL_NUMS, function()
    if not charge(Gold, 1000) then return end
    player.mostGenerals = player.mostGenerals + 20
    send(S_2_C_ADD_GENERAL_NUMS, u32(player.mostGenerals))
end)
-- Returns the rows of "ReinforcedSoldier" that count as done for a general. Each row raises one type of soldiers to a
-- higher level. It counts as done if he has soldiers of this type above the old level.
function reinforcedOf(one)
    local formers = {}
    for _, row in ipairs(tableOf("ReinforcedSoldier")) do
        local former = rowOf(tableOf("Soldier"), row.oriId)
        for _, kind in ipairs { one.kind, one.second } do
            local led = rowOf(tableOf("Soldier"), kind)
            if led.type == former.type and led.level > former.level and not holds(formers, row) then formers[#formers + 1] = row end
        end
    end
    return formers
end
on(C_2_S_REINFORCED_SOLDIER, function(message)
    local one, former = player.generals[message:u32()], message:u32()
    local row, price = rowOf(tableOf("ReinforcedSoldier"), former, "oriId"), {}
    for i, material in ipairs(row) do price[i] = { Material, material.ident, material.num } end
    if not charge(price) then return end
    for _, which in ipairs { "kind", "second", "leads" } do
        if one[which] == former then one[which] = row.toId end
    end
    send(S_2_C_REINFORCED_SOLDIER, u32(one.id), u32(former), u32(row.toId))
end)
