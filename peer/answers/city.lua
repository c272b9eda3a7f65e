start(function()
    player.builders = 2
    player.buildings = {}
    for _, type in ipairs { 0, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20, 27 } do
        player.buildings[#player.buildings + 1] = { type = type, level = type == 0 and 30 or 25 }
    end
end)

function sendCity()
    send(2154, u8(0), u32(0):rep(8))
    send(2152, u16(0), rows(u8, player.buildings, function(building)
        return u32(building.type), u16(0), u16(building.level)
    end))
end

-- The levy.
on(349, function()
    send(2367, u8(80), i16(12), i16(8), i16(5), i16(6), i16(player.levies or 0), i32(3), u32(20), u32(900), f64(1.5),
        f64(0), f64(1.1), f64(1.2), f64(0), i16(0))
end)

-- The workshop with its first product.
on(359, function() send(2377, u8(5), u32(10), u8(0), u8(1), u8(1), i32(3), i32(0), i32(120), i32(2)) end)
