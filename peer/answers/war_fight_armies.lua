-- The war for the world: armies and reserves, their reports, and the resource points.
local foodPerArmy, mostReserves, camp, guardSeconds = 500, 10, 1, 300
local levels = { [0] = { "wins", 5 }, { "first", 10 }, { "second", 10 } }

local function worthOf(army) return foodPerArmy + 100 * (army.first + army.second) + 75 * army.wins * (army.wins - 1) end
local function raise(message, hasRoom)
    local war, city, id = player.worldWar, message:u32(), message:u32()
    local isFree = player.generals[id] and not rowOf(war.armies, id, "id") and not rowOf(war.reserves, id, "id")
    if not (hasRoom and isFree and rowOf(war.bases, city, "city") and charge("warFood", foodPerArmy)) then
        return u32(0) .. i32(war.food) .. u32(0):rep(3)
    end
    table.insert(#war.armies < #war.bases and war.armies or war.reserves, worldWar.newArmy(id, city))
    worldWar.sendCounts(city)
    return u32(id) .. i32(war.food) .. u32(1) .. u32(0) .. u32(0)
end
on(C_2_S_WORLD_CITY_ARMY_CREATE, function(message)
    local war = player.worldWar
    send(S_2_C_WORLD_CITY_ARMY_CREATE, u32(war.lord), u64(1), u32(0), u32(0), raise(message, #war.armies < #war.bases))
end)
on(C_2_S_WORLD_CITY_RESERVE_ARMY_CREATE, function(message)
    send(S_2_C_WORLD_CITY_RESERVE_ARMY_CREATE, u32(0), u32(0), raise(message, #player.worldWar.reserves < mostReserves))
end)

-- Buys levels for an army. Returns what the replies to both purchases have in common, and true if
-- something was bought.
local function buyLevels(message, armies)
    local kind, payment, id, count = message:u8(), message:u32(), message:u32(), message:u32()
    local army, level = rowOf(armies, id, "id"), levels[kind]
    local isBought = army and level and not army.fights and count > 0 and army[level[1]] + count <= level[2]
    if isBought then
        local gold = kind == 0 and 3 * (count * army.wins + count * (count - 1) / 2) or 2 * count
        isBought = charge(payment == 1 and { "warFood", 50 * gold } or { Gold, gold })
    end
    if isBought then army[level[1]] = army[level[1]] + count end
    return u8(kind) .. u32(payment) .. u32(id) .. u32(isBought and count or 0), isBought
end
on(C_2_S_WORLD_CITY_BUY_ARMY_STATUS, function(message)
    local reply, isBought = buyLevels(message, player.worldWar.armies)
    send(S_2_C_WORLD_CITY_BUY_ARMY_STATUS, u32(isBought and 0 or 1), u64(1), reply)
end)
on(C_2_S_WORLD_CITY_BUY_RESERVE_ARMY_STATUS, function(message)
    send(S_2_C_WORLD_CITY_BUY_RESERVE_ARMY_STATUS, (buyLevels(message, player.worldWar.reserves)))
end)
on(C_2_S_WORLD_CITY_CURE_GENERAL, function(message)
    local army = rowOf(player.worldWar.armies, message:u32(), "id")
    local isCured = army and army.injury > 0 and charge(Gold, ({ 20, 50, 100 })[army.injury])
    if isCured then army.injury, worldWar.leaderOf(army).wound = 0, nil end
    send(S_2_C_WORLD_CITY_CURE_GENERAL, u32(isCured and army.id or 0))
end)

on(C_2_S_WORLD_CITY_DISPATCH_CANCEL, function(message)
    message:u64()
    local army = rowOf(worldWar.armies(), message:u32(), "id")
    if not army then return end
    if army.arrives and army.target ~= army.city then
        army.target, army.arrives = army.city, now() + math.max(1, now() - (army.left or now()))
    end
    worldWar.sendMove(army)
end)
on(C_2_S_WORLD_CITY_ARMY_DISMISS, function(message)
    local war = player.worldWar
    local army, at = rowOf(war.armies, message:u32(), "id")
    local none = text(36) .. u32(0):rep(11)
    if not army or army.fights then return send(S_2_C_WORLD_CITY_ARMY_DISMISS, u64(1), text(36), i32(-1), u8(0), none) end
    table.remove(war.armies, at)
    worldWar.leaderOf(army).wound = army.injury > 0 and army.injury or nil
    grant("warFood", math.floor(worthOf(army) / 2))
    local next = #war.armies < #war.bases and table.remove(war.reserves, 1)
    send(S_2_C_WORLD_CITY_ARMY_DISMISS, u64(1), text(36, army.name), i32(army.injury), u8(next and 1 or 0),
        next and worldWar.reserveRecord(next) or none)
    worldWar.sendCounts(army.city)
    if not next then return end
    table.insert(war.armies, next)
    worldWar.sendCounts(next.city)
    if next.target == 0 or next.target == next.city then next.target = 0 else worldWar.march(next, next.target, next.roads or 1) end
    worldWar.sendMove(next)
end)
on(C_2_S_WORLD_CITY_RESERVE_ARMY_EDIT, function(message)
    local id, from, to, count = message:u32(), message:u32(), message:u32(), message:u16()
    local army = rowOf(player.worldWar.reserves, id, "id")
    if army and army.city == from and count > 0 then army.target, army.roads = to, count - 1 end
    send(S_2_C_WORLD_CITY_RESERVE_ARMY_EDIT, u32(id), u32(army and army.city or 0), u32(army and army.target or 0))
end)
on(C_2_S_WORLD_CITY_RESERVE_ARMY_DISMISS, function(message)
    local war, id = player.worldWar, message:u32()
    local army, at = rowOf(war.reserves, id, "id")
    if army then grant("warFood", worthOf(table.remove(war.reserves, at))) end
    send(S_2_C_WORLD_CITY_RESERVE_ARMY_DISMISS, u32(id), i32(war.food))
end)

function worldWar.reportRecord(report)
    if not reports[report.file] then report.file = reportName(battleReport(unpack(report.fight))) end
    local link = ("<a href='event:21,%s,%s'><font color='#66ccff'>[watch]</font></a>"):format(report.file, worldWar.home)
    local year, season = calendar(report.day)
    return u32(report.time) .. u16(year) .. u16(season) .. counted(" " .. report.text .. " " .. link)
end
on(C_2_S_WORLD_CITY_BATTLE_REPORT_LIST, function()
    local all = player.worldWar.reports
    send(S_2_C_WORLD_CITY_BATTLE_REPORT_LIST, i32(-1), rows(u16, { unpack(all, math.max(1, #all - 29)) }, worldWar.reportRecord))
end)

-- Resource points, and giving up a base
on(C_2_S_WORLD_CITY_MSG_GET, function(message)
    local war, id, point = player.worldWar, message:u32(), message:u32()
    local base, holder = rowOf(war.bases, id, "city"), war.cities[id] and war.cities[id].holders[point]
    local isOwn = base and base.point == point and point ~= camp
    local lord = isOwn and me() or holder and lords[holder.lord]
    send(S_2_C_WORLD_CITY_MSG, u32(id), i32(lord and lord.level or -1), u32(point),
        counted(isOwn and base.message or holder and "Find your own field." or ""))
end)
unanswered(C_2_S_WORLD_CITY_MSG, function(message)
    local base, point = rowOf(player.worldWar.bases, message:u32(), "city"), message:u32()
    if base and base.point == point then base.message = message:text(90) end
end)
on(C_2_S_WORLD_CITY_BASE_OCCUPY, function(message)
    local war, id, point = player.worldWar, message:u32(), message:u32()
    local base, row = rowOf(war.bases, id, "city"), rowOf(tableOf("WorldFightResource"), point)
    local holder = base and war.cities[id].holders[point]
    local isOpen = base and row and point ~= camp and point ~= base.point and not (holder and holder.guardEnds > now())
    local price = war.occupations < 5 and { "warFood", 100 * (war.occupations + 1) } or { Gold, 2 * war.occupations }
    if not (isOpen and charge(price)) then return send(S_2_C_WORLD_CITY_ERRINFO, u32(1)) end
    war.occupations = war.occupations + 1
    worldWar.sendPlayer()
    local isWon, report = fightOut(me(), holder and lords[holder.lord] or { name = "Squatters", level = 30 })
    if isWon then
        local from = base.point
        war.cities[id].holders[point], base.point, base.guardEnds, base.message = nil, point, now() + guardSeconds, nil
        send(S_2_C_WORLD_CITY_OCCUPY_BASE_NOTIFY, u32(war.lord), u32(id), u32(point), u32(guardSeconds), u32(0), u32(from), u32(0),
            text(36, player.name), text(30, worldWar.home))
        worldWar.sendCounts(id)
    end
    sendBattle(isWon, report)
end)
on(C_2_S_WORLD_CITY_BASE_DROP, function(message)
    local war, id = player.worldWar, message:u32()
    local base, at = rowOf(war.bases, id, "city")
    if not base or #war.bases < 2 then return worldWar.sendBases() end
    table.remove(war.bases, at)
    local _, scourge = rowOf(war.scourges, id, "city")
    if scourge then table.remove(war.scourges, scourge) end
    for i = #war.plots, 1, -1 do
        if war.plots[i].id == 1 and war.plots[i].city == id then table.remove(war.plots, i) end
    end
    send(S_2_C_WORLD_CITY_DROP_BASE_NOTIFY, u32(war.lord), u32(id), u32(base.point), text(36, player.name), text(30, worldWar.home))
    worldWar.sendCounts(id)
end)
