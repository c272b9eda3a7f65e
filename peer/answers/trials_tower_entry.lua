-- The player pays three orders to enter a floor of the trials tower. After a defeat he can continue: three times for
-- free, then for gold.
on(C_2_S_ENTER_TRIALS_TOWER, function(message)
    local kind, floor, rush = message:u8(), message:u32(), player.towerRush
    local isOpen = floor >= 1 and floor <= math.min(250, player.tower.layer + 1)
    -- If the connection was lost before the player's first victory, he can enter the same floor again without paying.
    local isPaid = rush and rush.floor == floor and not rush.beaten
    if not isOpen or not isPaid and not charge(kind == 0 and TowerOrders or Orders, 3) then return send(S_2_C_ENTER_TRIALS_TOWER, u8(1),
        u32(floor)) end
    player.towerRush = { floor = floor, continued = 0 }
    send(S_2_C_ENTER_TRIALS_TOWER, u8(0), u32(floor))
end)
on(C_2_S_CONTINUE_RUSH_TOWER, function()
    local rush = player.towerRush
    if not rush or rush.continued >= 3 and not charge(Gold, 20) then return send(S_2_C_CONTINUE_RUSH_TOWER, u8(1)) end
    rush.continued = rush.continued + 1
    send(S_2_C_CONTINUE_RUSH_TOWER, u8(0))
end)
