-- The player's own record and what the server counts down for him.
start(function()
    player.id, player.country, player.vip = 1000 + #player.name, 2, 3
    player.silver, player.gold, player.food, player.soldiers = 250000, 4800, 90000, 3200
    player.merit, player.prestige, player.souls, player.orders, player.towerOrders = 620, 1500, 35, 20, 3
    player.campaigns, player.feats, player.mostGenerals, player.trainSlots = { 1 }, 5200, 40, 4
end)

function sendCharacter()
    send(2162,
        u64(player.id), u8(player.country), u8(1), u16(1), u32(0), u8(0),
        u32(1),                       -- the general that stands for him
        u32(1), u32(0), u32(0), u8(0), u64(0),  -- the campaign that he is in
        u32(player.silver), u32(player.gold), u32(player.food), u32(player.soldiers), u32(player.merit),
        u32(player.prestige), u32(player.souls), u32(player.orders), u32(player.ordersBought), u32(owned(TowerOrders)),
        u8(0), u8(player.vip), u32(0), u16(0), u32(player.vipGifts),
        u32(60), u32(storageUsed()),  -- places in the store
        u8(player.trainSlots), u8(training(0)), u8(training(1)), u8(player.harvests),
        u8(player.tavern.talks), u8(player.tavern.guest[1]), u32(player.tavern.guest[2]), u32(0), u8(0),
        u8(player.mostGenerals), u32(0),
        chars(200), chars(6), wornUtensils(),
        u32(player.feats), u32(1), u8(0), u32(owned(33)), u32(0), u32(0),
        rows(u16, player.campaigns, u16))
    send(2122, text(36, player.name), u32(0), u8(player.vip), u32(0))
    local waits = { [1] = player.levy.again, [2] = player.studyAgain, [9] = player.freeDraftAgain, [12] = player.harvestAgain }
    local timers = {}
    for i = 0, 26 do timers[i + 1] = u32(math.max(0, (waits[i] or 0) - now())) end
    send(2163, table.concat(timers))
    send(2202, u32(12), u8(1))
end
