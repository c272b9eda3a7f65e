-- The floors of the trials tower. Each has a guard and a master. Their level is the number of the floor. In each visit,
-- the player fights the guard first and then the master. He can pay for a stronger army.
function floorOf(lord) return lord.isMe and player.tower.layer or lord.level end
on(C_2_S_LOAD_TRIALS_TOWER_INFO, function()
    local best = { unpack(ranking(100, floorOf), 1, 10) }
    send(S_2_C_LOAD_TRIALS_TOWER_INFO, u32(player.tower.layer), rows(u16, best, function(lord) return u32(floorOf(lord)),
        text(36, lord.name), u8(lord.country) end))
end)
on(C_2_S_ATTACK_TRIALS_TOWER_NPC, function(message)
    local floor, ident = message:u32(), message:u32()
    local rush = player.towerRush
    local isNext = rush and rush.floor == floor and ident == (rush.beaten or 0) + 1 and ident <= 2
    if not isNext then return send(S_2_C_ATTACK_TRIALS_TOWER_NPC, u8(1), u32(0), u64(0), u32(0), u32(0), u32(0), u32(0)) end
    local gains = { { Souls, 2 * floor }, { Merit, 20 + 20 * ident }, ident == 2 and { Prestige, 10 } or nil }
    local isWon, report = fightOut(inspired(me(), 5 * ((rush.attack or 0) + (rush.defence or 0) + rush.continued)),
        { name = (ident == 2 and "Master" or "Guard") .. " of floor " .. floor, level = floor },
        { gains = goods(gains) })
    if isWon then rush.beaten = ident end
    local function gained(place) return u32(isWon and gains[place] and gains[place][2] or 0) end
    send(S_2_C_ATTACK_TRIALS_TOWER_NPC, u8(isWon and 0 or 1), u32(0), u64(report), gained(1), gained(2), gained(3), u32(0))
    if not isWon or ident < 2 then return end
    player.tower.layer = math.max(player.tower.layer, floor)
    grant { { Silver, 100 * floor }, { Crystals, 2 } }
    send(S_2_C_PASS_TRIALS_TOWER_LAYER, u32(floor), u16(2), u8(Silver), u32(100 * floor), u8(Crystals), u32(2))
end)
on(C_2_S_TOWER_INSPIRE, function(message)
    local rush = player.towerRush or {}
    local attack, defence = rush.attack or 0, rush.defence or 0
    local price = message:u8() == 1 and { Gold, 5 } or { Merit, 100 }
    if attack + defence == 10 or not charge(price[1], price[2]) then return send(S_2_C_TOWER_INSPIRE, u8(1), u8(attack), u8(defence)) end
    if attack <= defence then attack = attack + 1 else defence = defence + 1 end
    rush.attack, rush.defence = attack, defence
    send(S_2_C_TOWER_INSPIRE, u8(0), u8(attack), u8(defence))
end)
on(C_2_S_LEAVE_TRIALS_TOWER, function()
    player.towerRush = nil
    send(S_2_C_LEAVE_TRIALS_TOWER)
end)
