-- The rider, a slot machine. The player shakes its lever three times a day for free. The next shakes cost 10 gold, 15,
-- and so on up to 50.
local prizes = { { Silver, 500, Food, 300, 1 }, { Merit, 100, Silver, 200, 2 }, { Food, 100, Prestige, 5, 12 } }
local function nextPrize() return prizes[player.shakes % #prizes + 1] end
local function written(prize) return u16(prize[1]) .. i32(prize[2]) .. u16(prize[3]) .. i32(prize[4]) .. u16(prize[5]) end

daily(function() player.shakes = 0 end)
on(C_2_S_LOAD_ACTIVITY_SHAKE_INFO, function()
    send(S_2_C_LOAD_ACTIVITY_SHAKE_INFO, u16(3), u16(10), u16(5), u16(50), u32(player.shakes),
        u32(eventRuns(Activity.Rider) and eventEnd(Activity.Rider) - now() or 0), written(prizes[1]))
end)
on(C_2_S_ACTIVITY_SHAKE, function()
    local price, prize = player.shakes < 3 and 0 or math.min(50, 10 + 5 * (player.shakes - 3)), nextPrize()
    if not trade({ Gold, price }, { { prize[1], prize[2] * prize[5] }, { prize[3], prize[4] * prize[5] } }) then return send(S_2_C_SHAKE_FAILED) end
    player.shakes = player.shakes + 1
    send(S_2_C_ACTIVITY_SHAKE, written(prize))
end)
