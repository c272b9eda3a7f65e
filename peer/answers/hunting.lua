-- The hunting ground. A hunt brings its animals; a paid one is over at once and only brings what it has earned.
start(function() player.hunts, player.hunter = 3, 0 end)

on(622, function() send(2819, u32(player.hunts), u32(player.hunter)) end)
on(623, function(message)
    player.hunter = message:u32()
    send(2821, u32(player.hunter))
end)

local prices = { 10, 30, 60 }
on(619, function(message)
    local mode = message:u8()
    if player.hunts == 0 then return end
    player.hunts = player.hunts - 1
    if mode == 0 then return send(2817, rows(u16, { 1, 5, 2, 6, 1, 4, 3, 5, 2, 3 }, u32)) end
    player.gold = player.gold - prices[mode]
    player.silver, player.merit = player.silver + 4000 * mode, player.merit + 300 * mode
    sendStocks()
    send(2820, u32(4000 * mode), u32(300 * mode), u32(mode))
    send(2818, u32(player.hunter), u32(player.hunter > 0 and 500 * mode or 0))
end)
-- The hunter learns from what he brings home.
on(620, function() if player.hunter > 0 then send(2818, u32(player.hunter), u32(50)) end end)
on(621, function() end)
