-- The gifts and the news on top of the maps, the harbour's automatic defence against pirates, and the lucky dial.
start(function()
    player.pirates = 0          -- how the harbour defends itself against pirates, or 0 if the player does it himself
    player.gifts = {}           -- the names of the gifts that the player has taken
    player.vipGifts = byPlayer(0, 0, 8) -- the player has taken the gifts up to this VIP level
    player.worldGiftUntil = now() + 3 * Day
end)
daily(function() player.gifts.largess = nil end)

-- Sends the news that runs across the top of the maps. If the player hasn't taken the gift for all players yet, also
-- tells him until when he can.
atLogin(function()
    -- Don't put links here: this news runs above the maps, where the player taps.
    local news = { "Welcome, my lord! New events begin every week.", "The best battles of the week are in the forum." }
    for _, line in ipairs(news) do send(S_2_C_BROAD_MSG, u32(0), u32(3600), u32(20), text(910, line)) end
    if not player.gifts.world then send(S_2_C_GlOBAL_COMPENSATION_INFO, u32(player.worldGiftUntil)) end
end)

-- Gives a gift, unless the player has already taken it. Returns 1 if he gets it now, otherwise 0.
local function give(name, gift)
    if player.gifts[name] then return 0 end
    player.gifts[name] = true
    grant(gift)
    return 1
end
on(C_2_S_GLOBAL_COMPENSATION_DRAW, function()
    local given = now() < player.worldGiftUntil and give("world", { { Silver, 1000 }, { Gold, 20 }, { Food, 3000 } }) or 0
    send(S_2_C_GlOBAL_COMPENSATION_DRAW, i32(1000 * given), i32(20 * given), i32(3000 * given), i32(0):rep(21))
end)
on(C_2_S_DRAW_VIP_REWARD, function()
    for level = player.vipGifts + 1, player.vip do grant((rowOf(tableOf("VipGift"), level, "viplevel"))) end
    player.vipGifts = player.vip
    send(S_2_C_DRAW_VIP_REWARD, u32(0))
end)
on(C_2_S_DRAW_LARGESS_REWARD, function()
    local given = give("largess", { { Silver, 5000 }, { Gold, 20 }, { Food, 3000 }, { Merit, 50 } })
    send(S_2_C_LARGESS_BENIFIT, u32(5000 * given), u32(20 * given), u32(3000 * given), u32(50 * given))
end)
on(C_2_S_CITY_DEFENSE_BATTLE_TAKE_REWARD, function()
    send(S_2_C_CITY_DEFENSE_BATTLE_TAKE_REWARD_RES, u8(1 - give("defence", { { Silver, 8000 }, { Merit, 120 } })), u32(8000), u32(120))
end)
on(C_2_S_CROSS_SERVER_PLUNDER_WAR_TAKE_REWARD, function() send(S_2_C_CROSS_SERVER_PLUNDER_WAR_TAKE_REWARD) end)

-- The pirates and the lucky dial
unanswered(C_2_S_SEA_AGGRESSION_HANG_UP, function(message) player.pirates = message:u32() end)
on(C_2_S_SEA_AGGRESSION_HANG_UP_INFO, function()
    local marks = { [0] = 0, 0x22, 0x42, 0x82 }
    send(S_2_C_SEA_AGGRESSION_HANG_UP_INFO, u8(marks[player.pirates]), u32(0), u32(30))
end)
-- The game sends this id for two purposes: to turn a lucky dial, and to claim a reward of the event
-- `MasterLevel`. So the answer depends on the event that the game has requested last.
on(C_2_S_ACTIVITY_ROTARY_DRAW, function(message)
    if player.shownEvent == Activity.MasterLevel then return claimGoal(Activity.MasterLevel, message:u32()) end
    luckyDraw.turnDial(message:u32() == Activity.LuckyWheel and Activity.LuckyWheel or Activity.LuckyBox)
end)

unanswered({ C_2_S_VIEW_PROMPT, C_2_S_WORLD_CITY_REWARD_REQUEST })
