-- The soldiers of the generals, and generals who start their life anew.
local better = { [1] = 2, [2] = 3, [3] = 12, [4] = 5, [5] = 13 }

on(187, function(message)
    local one = player.generals[message:u32()]
    local leadsFirst = one.leads == one.kind
    one.kind, one.second = better[one.kind] or one.kind, better[one.second] or one.second
    one.leads = leadsFirst and one.kind or one.second
    send(2208, u8(0), u8(0), u32(one.id), u32(one.kind), u32(one.second))
end)
-- Who keeps his level pays for the experience that it stands for, less with a higher school.
local function priceOfRebirth(one)
    local experience, gain = 0, 200 * building(6).level
    for level = 1, 80 + one.rebirths do experience = experience + 10 * level * level end
    return { { Gold, math.floor(experience / (30 * gain)) * 6 }, { Merit, experience / 100 } }
end
on(188, function(message)
    local one, kind = player.generals[message:u32()], message:u8()
    if kind ~= 0 and not charge(priceOfRebirth(one)) then return end
    one.level = kind == 0 and 1 or 80 + one.rebirths
    one.rebirths = one.rebirths + 1
    send(2216, u8(1), u32(one.id), u8(6), u32(mostSoldiers(one)))
    send(2211, u32(one.id), u8(one.rebirths), u16(80 + one.rebirths), u8(kind))
end)
on(193, function(message)
    local one = player.generals[message:u32()]
    one.leads = message:u32()
    send(2216, rows(u8, { one }, function() return u32(one.id), u8(7), u32(one.leads) end))
end)
on(200, function()
    if not charge(Gold, 1000) then return end
    player.mostGenerals = player.mostGenerals + 20
    send(2244, u32(player.mostGenerals))
end)
on(228, function(message)
    local one, former = player.generals[message:u32()], message:u32()
    local row, price = rowOf(tableOf("ReinforcedSoldier"), former, "oriId"), {}
    for i, material in ipairs(row) do price[i] = { Material, material.ident, material.num } end
    if not charge(price) then return end
    for _, which in ipairs { "kind", "second", "leads" } do
        if one[which] == former then one[which] = row.toId end
    end
    send(2280, u32(one.id), u32(former), u32(row.toId))
end)
