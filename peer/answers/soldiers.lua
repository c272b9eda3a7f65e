-- The soldiers of the generals, and generals who start their life anew.
local better = { [1] = 2, [2] = 3, [3] = 12, [4] = 5, [5] = 13 }
local reinforced = { [2] = 3, [4] = 5, [12] = 14, [13] = 15 }

on(187, function(message)
    local one = player.generals[message:u32()]
    local leadsFirst = one.leads == one.kind
    one.kind, one.second = better[one.kind] or one.kind, better[one.second] or one.second
    one.leads = leadsFirst and one.kind or one.second
    send(2208, u8(0), u8(0), u32(one.id), u32(one.kind), u32(one.second))
end)
on(188, function(message)
    local one, kind = player.generals[message:u32()], message:u8()
    one.level = kind == 0 and 1 or 80 + one.rebirths
    one.rebirths = one.rebirths + 1
    send(2211, u32(one.id), u8(one.rebirths), u16(80 + one.rebirths), u8(kind))
end)
on(193, function(message)
    local one = player.generals[message:u32()]
    one.leads = message:u32()
    send(2216, rows(u8, { one }, function() return u32(one.id), u8(7), u32(one.leads) end))
end)
on(200, function()
    player.gold, player.mostGenerals = player.gold - 1000, player.mostGenerals + 20
    send(2244, u32(player.mostGenerals))
end)
on(228, function(message)
    local one, former = player.generals[message:u32()], message:u32()
    for _, which in ipairs { "kind", "second", "leads" } do
        if one[which] == former then one[which] = reinforced[former] end
    end
    send(2280, u32(one.id), u32(former), u32(reinforced[former]))
end)
