-- The soldiers of a general are exchanged: the first offer of a day is free.
daily(function() player.rebuilds = 0 end)
on(185, function(message)
    local one = player.generals[message:u32()]
    if not charge(Gold, 5 * math.min(player.rebuilds, 4)) then return end
    player.rebuilds = player.rebuilds + 1
    one.offers = { (one.kind + player.rebuilds) % 9 + 1, (one.kind + player.rebuilds + 3) % 9 + 1 }
    send(2209, u32(one.id), u16(one.offers[1]), u16(one.offers[2]))
end)
on(186, function(message)
    local one = player.generals[message:u32()]
    if not one.offers then return send(2210, u32(one.id), u8(1), u16(0), u16(0)) end
    local leadsFirst = one.leads == one.kind
    one.kind, one.second, one.offers = one.offers[1], one.offers[2], nil
    one.leads = leadsFirst and one.kind or one.second
    send(2210, u32(one.id), u8(0), u16(one.kind), u16(one.second))
end)
