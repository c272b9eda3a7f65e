-- The player's record, and the times for which he has to wait.
start(function()
    player.id, player.country, player.vip = 1000 + #player.name, 2, byPlayer(0, 3, 9)
    player.silver, player.gold = byPlayer(5000, 250000, 5000000), byPlayer(0, 4800, 200000)
    player.food, player.soldiers = byPlayer(2000, 90000, 900000), byPlayer(1500, 100000, 800000)
    player.merit, player.prestige = byPlayer(0, 620, 500000), byPlayer(0, 1500, 80000)
    player.souls, player.feats = byPlayer(0, 35, 5000), byPlayer(0, 5200, 90000)
    player.mostGenerals, player.trainSlots = 40, byPlayer(2, 4, 6)
    player.world, player.year, player.firstDay = byPlayer(1, 1, 17), byPlayer(12, 12, 195), player.day
    -- 0 means that the player has no legion or no office. The offices are in NationPosCfg.xml.
    player.legionId, player.office = byPlayer(0, 0, 1), byPlayer(0, 0, 2)
    -- The next lesson of each of the older guides, or -1 if the guide is finished. The entry -1 has the number of the
    -- guide that was played last.
    player.guides = byPlayer({}, {}, { -1, -1, -1, -1, -1, -1, -1, [-1] = 7 })
end)
-- Refills the orders each day, unless the player has more.
daily(function()
    player.orders = math.max(player.orders or 0, byPlayer(20, 20, 100))
    player.towerOrders = math.max(player.towerOrders or 0, byPlayer(0, 3, 30))
end)

local function guides()
    local all = ""
    for guide = -1, 99 do
        if player.guides[guide] then all = all .. i8(player.guides[guide]) .. i8(guide) end
    end
    return chars(200, all)
end
-- Returns the year and the season of the game, where 0 is spring. Each real day is a season. The player has begun in
-- summer.
function calendar(day)
    local seasons = 1 + (day or player.day) - player.firstDay
    return player.year + math.floor(seasons / 4), seasons % 4
end
function sendSeason()
    local year, season = calendar()
    send(S_2_C_UPDATE_GAMETIME, u32(year), u8(season))
end
function sendAccount() send(S_2_C_ACCOUNT_INFO, text(36, player.name), u32(done(Task.Recharge)), u8(player.vip), u32(0)) end
function sendCharacter()
    send(S_2_C_CHAR_INFO,
        u64(player.id), u8(player.country), u8(player.world), u16(1), u32(0), u8(0),
        u32(1),                       -- the general whose picture stands for the player
        u32(player.campaign), u32(player.seaCampaign), -- the player's current campaigns on land and at sea
        u32(player.legionId), u8(legionState()), u64(0),
        u32(player.silver), u32(player.gold), u32(player.food), u32(player.soldiers), u32(player.merit),
        u32(player.prestige), u32(player.souls), u32(player.orders), u32(player.ordersBought), u32(owned(TowerOrders)),
        u8(0), u8(player.vip), u32(0), u16(0), u32(player.vipGifts),
        u32(player.storage.size), u32(storageUsed()),  -- the size of the warehouse, and how much of it is used
        u8(player.trainSlots), u8(training(0)), u8(training(1)), u8(player.harvests),
        u8(player.tavern.talks), u8(player.tavern.guest[1]), u32(player.tavern.guest[2]), u32(player.plunders), u8(0),
        u8(player.mostGenerals), u32(0),
        guides(), chars(6), wornUtensils(),
        u32(player.feats), u32(notToBeHad()), u8(0), u32(owned(33)), u32(player.investSilver), u32(0),
        rows(u16, player.campaigns, u16))
    sendAccount()
    local waits = { [1] = player.levy.again, [2] = player.studyAgain, [6] = player.workshop.again, [7] = player.moveAgain, [8] = player.rejoinAt,
        [9] = player.freeDraftAgain, [12] = player.harvestAgain, [13] = player.investAgain,
        [19] = player.robAgain, [20] = player.protectedUntil, [21] = player.speedUpAgain,
        [24] = player.harem.searchAgain }
    local timers = {}
    for i = 0, 26 do timers[i + 1] = u32(math.max(0, (waits[i] or 0) - now())) end
    send(S_2_C_CHAR_TIMELIST_INFO, table.concat(timers))
    sendSeason()
end
