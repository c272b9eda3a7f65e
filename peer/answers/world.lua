-- The fields of a world, twenty to a page. The player holds one of them.
local holders = { "Cao Ren", "Gan Ning", "Lady Sun" }
on(112, function(message)
    local world, page, fields = message:u32(), message:u32(), {}
    for slot = 0, 19 do fields[#fields + 1] = slot end
    send(2197, u32(world), u32(page), rows(u8, fields, function(slot)
        local isOwn = page == 1 and slot == 7
        local holder = isOwn and player.name or slot % 4 == 1 and holders[1 + (slot + page) % 3] or ""
        return u32(page * 100 + slot), text(36, holder), text(9, isOwn and player.flag or holder:sub(1, 1)),
            u8(slot == 5 and 1 or 0), u32(isOwn and 7200 or 0)
    end))
end)
on(113, function(message)
    local world, page, slot = message:u32(), message:u32(), message:u8()
    send(2198, u32(world), u32(page), u8(slot), u32(0), u32(0), u32(0), u16(30), text(36), u32(0), u32(0), u8(0))
end)

-- The cities of the world: some are open, some are held by a country, those with a yield by a lord.
local open = { 1, 2, 3, 4, 5, 7, 8, 9, 10, 14, 15, 16, 17, 18, 23, 24, 25, 26, 27, 28, 30, 31, 33, 34 }
on(164, function()
    send(2192, rows(u8, open, function(city)
        local hasYield = city >= 27 and city <= 33
        return u32(city), u8(city == 7 and 3 or 0), text(9, hasYield and holders[city % 3 + 1] or city == 7 and "East" or ""),
            u8(city == 4 and 1 or 0)
    end))
end)
on(166, function(message)
    send(2193, u8(message:u32()), u8(1), u32(0), u32(0), u32(0), f64(0), f64(1200), text(30, "Red Banner"), f64(3), f64(5), f64(2))
end)
on(151, function() send(2180, u32(0), u32(0), u8(0)) end)
on(890, function(message) send(3108, u32(message:u32()), u32(2), u32(0), u8(0)) end)
unanswered(898)
