-- Clears several floors at once. Each floor costs three tower orders, and one gold if the player has no VIP level.
-- For every five floors cleared at once, the player also gets an item.
on(C_2_S_AUTORUSH_TOWER_EXCHANGE, function(message)
    local floor, count = message:u32(), message:u32()
    local isOpen = floor >= 1 and floor <= player.tower.layer + 1 and count >= 1 and count <= 100
    local won = {}
    if isOpen and charge { { TowerOrders, 3 * count }, { Gold, me().vip == 0 and count or 0 } } then
        won[1] = { Merit, 100 * count }
        grant(Merit, 100 * count)
        for _ = 5, count, 5 do won[#won + 1] = { Item, 2 } end
        if #won > 1 then grant(Item, 2, #won - 1) end
    end
    send(S_2_C_AUTORUSH_TOWER_EXCHANGE, u32(floor), rows(u16, won, function(one) return u8(one[1]), u32(one[2]) end))
end)
