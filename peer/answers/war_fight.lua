-- The war for the cities of the world: its map, lords, bases, marches, messages, ranking and rewards. The rest is in
-- war_fight_battles.lua, war_fight_armies.lua (also the resource points), and war_fight_plots.lua (also the scourges).
--
-- The main fields of `player.worldWar`, the state of the war:
--   cities[id]  lord, defence, holders[point] = { lord = id in `lords`, guardEnds }, plots = { [id] = their end },
--               struck and mended = how often plots have damaged and repaired the walls since the last `sendWalls`
--   bases       { city, point }
--   armies      { id, name, city, target, arrives, fights, injury, wins, bonus, first, second }
--               id and name are those of the general. The army can win `wins` + `bonus` fights in a row.
--               `first` and `second` are its boosts. `reserves` has armies of the same form.
--   plots       { id, ends, city }
--   scourges    { city, event }
--   reports     { time, day, text, file, fight = the arguments of battleReport }
worldWar = { home = "s1" }
local lasts, mostBases, camp, scouts = 1800, 5, 1, 13
local owners = { 1, 1, 3, 0, 2, 2, 3, 4, 4, 5, 5, 6, 6, 0 }
local deviations = { 0, 0.25, -0.1, 0, -0.5, 0.1 }

-- The limits of plots and declarations of war last for the whole war.
local function beginDay()
    local war = player.worldWar
    war.orders, war.ordersBought, war.freeSearches, war.vipSearches = math.max(war.orders, 20), 0, 0, 0
end
-- Heals all generals. A general keeps his wounds when his army is dismissed, but not after the war.
function worldWar.healGenerals()
    for id, one in pairs(player.generals) do
        if one.wound then
            one.wound = nil
            sendGeneral(id)
        end
    end
end
local function begin()
    worldWar.healGenerals()
    local war = { lord = 0, food = 3000, contribution = 0, orders = 0, plotUses = 0, freeApplications = 0, paidApplications = 0, occupations = 0, betrayals = 0, cities = {}, bases = {}, armies = {}, reserves = {}, plots = {}, scourges = {}, reports = {}, battles = {} }
    for id, lord in ipairs(owners) do
        war.cities[id] = { lord = lord, defence = 60000, plots = {}, struck = 0, mended = 0,
            holders = { [2] = { lord = id + 6, guardEnds = 0 }, [5] = { lord = id + 20, guardEnds = now() + 600 } } }
    end
    war.cities[4].defence, war.cities[14].defence = 7000, 1500
    player.worldWar = war
    beginDay()
end
start(begin)
daily(beginDay)
atLogin(function() if player.kind == "veteran" then send(S_2_C_WORLD_CITY_START) end end)

function worldWar.cityRow(id) return rowOf(tableOf("WorldFightMap"), id) end
function worldWar.defence(id) return math.min(player.worldWar.cities[id].defence, worldWar.cityRow(id).defend) end
function worldWar.borders(from, to)
    local row = worldWar.cityRow(from)
    return row and ("," .. row.path .. ","):find("," .. to .. ",", 1, true) ~= nil
end
-- Returns the factor for the yield of the player's bases and for the strength of his armies. If his lord is mighty, it
-- is below 1. If his lord is weak, it is above 1, and grows with `percent`.
function worldWar.favour(percent)
    local might = deviations[player.worldWar.lord]
    return might >= 0 and 1 - might or 1 - math.floor(might * percent) / 100
end
function worldWar.citiesOf(lord)
    local ids = {}
    for id, city in ipairs(player.worldWar.cities) do
        if city.lord == lord then ids[#ids + 1] = id end
    end
    return ids
end
-- True while a plot of this kind is in effect. Plots are actions that the player buys. Don't use this function for
-- plots on single cities, because several of them can run at once.
function worldWar.helps(id)
    local plot = rowOf(player.worldWar.plots, id, "id")
    return plot and plot.ends > now()
end
-- Returns the player's armies. Those that have arrived are moved to their target first.
function worldWar.armies()
    for _, army in ipairs(player.worldWar.armies) do
        if army.arrives and army.arrives <= now() then
            army.city, army.target, army.arrives = army.target, 0, nil
            worldWar.sendCounts(army.city)
        end
    end
    return player.worldWar.armies
end
function worldWar.newArmy(generalId, cityId)
    local one = player.generals[generalId]
    return { id = generalId, name = one.name, city = cityId, target = 0, injury = one.wound or 0, wins = 1, bonus = 0, first = 0, second = 0 }
end
-- Returns the general who leads the army. If the player has dismissed him, he still leads it, but with the values of a
-- new general.
function worldWar.leaderOf(army) return player.generals[army.id] or newGeneral(army.id, 1) end
-- Returns how many armies are in a city. Four of them belong to other players.
function worldWar.armiesIn(cityId)
    local count = 4
    for _, army in ipairs(worldWar.armies()) do
        if army.city == cityId and not army.arrives then count = count + 1 end
    end
    return count
end
function worldWar.basesIn(cityId)
    local count = rowOf(player.worldWar.bases, cityId, "city") and 2 or 1
    for _ in pairs(player.worldWar.cities[cityId].holders) do count = count + 1 end
    return count
end

function worldWar.sendCounts(cityId)
    local where = u32(player.worldWar.lord) .. u32(cityId)
    send(S_2_C_WORLD_CITY_COMMON_BASE_NUM_NOTIFY, where, u32(worldWar.basesIn(cityId)))
    send(S_2_C_WORLD_CITY_ARMY_NUM_NOTIFY, where, u32(worldWar.armiesIn(cityId)))
end

function worldWar.sendPlayer()
    local war = player.worldWar
    local function id(army) return u32(army.id) end
    send(S_2_C_WORLD_CITY_PLAYER_INFO, u32(war.lord), i32(war.food), i32(war.contribution), u32(war.freeApplications),
        u32(war.paidApplications), u32(war.plotUses),
        u32(war.occupations), u32(war.betrayals), u8(1), u8(1), rows(u16, war.armies, id), u16(0))
end
function worldWar.sendFood() send(S_2_C_WORLD_CITY_UPDATE_BATTLE_RES, i32(player.worldWar.food), u32(0)) end
function worldWar.sendOrders() send(S_2_C_WORLD_CITY_BATTLE_ORDER_BUY, u32(player.worldWar.orders), u32(player.worldWar.ordersBought)) end
stock("warFood", function() return player.worldWar, "food" end, worldWar.sendFood)
stock("warOrders", function() return player.worldWar, "orders" end, worldWar.sendOrders)

local function stateOf(army) return army.arrives and (army.target == army.city and 2 or 1) or army.fights and 3 or 0 end
local function secondsLeft(army) return army.arrives and army.arrives - now() or 0 end
local function attributes(army)
    local leader, strength, intellect = talentsOf(worldWar.leaderOf(army))
    return u32(leader) .. u32(strength) .. u32(intellect)
end
function worldWar.reserveRecord(army)
    return text(36, army.name) .. u32(army.id) .. u32(army.city) .. u32(army.injury) .. u32(0) .. attributes(army) ..
        u32(army.wins) .. u32(army.first) .. u32(army.second) .. u32(army.target)
end
function worldWar.sendArmies()
    send(S_2_C_WORLD_CITY_ARMY_INFO, u64(1), text(36, player.name), rows(u16, worldWar.armies(), function(army)
        return text(36, army.name) .. u32(army.id) .. u32(army.city) .. u32(army.target) .. u32(0) .. attributes(army) .. u32(army.injury) ..
            u32(stateOf(army)) .. u32(secondsLeft(army)) .. u32(army.wins) .. u32(army.bonus) .. u32(army.first) .. u32(army.second)
    end))
end
function worldWar.sendReserves() send(S_2_C_WORLD_CITY_RESERVE_ARMY_LIST, rows(u16, player.worldWar.reserves, worldWar.reserveRecord)) end
function worldWar.sendMove(army)
    send(S_2_C_WORLD_CITY_ARMY_MOVE, u64(1), u32(stateOf(army)), u32(army.id), u32(army.city), u32(army.target), u32(secondsLeft(army)))
end
function worldWar.sendBases()
    send(S_2_C_WORLD_CITY_BASE_INFO, rows(u16, player.worldWar.bases, function(base)
        return u32(base.city) .. u32(worldWar.basesIn(base.city)) .. u32(worldWar.armiesIn(base.city)) .. u32(worldWar.defence(base.city)) ..
            u32(0) .. u32(base.point)
    end))
end
-- Tells the game which walls were repaired and where battles begin. Each of `changes` is { id of the city, points added
-- to its walls, 1 if a battle begins there }. Some plots damage or repair a city's walls. The game counts how often
-- they were used on each city, and starts anew at this message. So the server must do the same.
function worldWar.sendWalls(begins, starts, changes)
    for _, city in ipairs(player.worldWar.cities) do city.struck, city.mended = 0, 0 end
    local function record(change) return u16(change[1]), u16(change[2]), u16(change[3]) end
    send(S_2_C_WORLD_CITY_BATTLE_START, u8(begins), u32(starts), rows(u16, changes, record))
end
function worldWar.sendScourges()
    local war = player.worldWar
    send(S_2_C_WORLD_CITY_SCOURGE_INFO, u32(war.freeSearches), u32(war.vipSearches), rows(u16, war.scourges, function(one)
        local isNew = one.isNew
        one.isNew = nil
        return u32(one.city) .. u32(one.event) .. u32(isNew and 1 or 0)
    end))
end

-- The map, the lords, and the player's food, bases, armies and plots
local function sendLords()
    local alive = {}
    for lord = 1, 6 do
        if #worldWar.citiesOf(lord) > 0 then alive[#alive + 1] = lord end
    end
    send(S_2_C_WORLD_CITY_ALIVE_MASTER, u8(0), u16(player.worldWar.left or 0), rows(u16, alive, u32))
end
local function sendWar()
    local war, ids = player.worldWar, {}
    player.watches.worldWar = true
    send(S_2_C_WORLD_CITY_UPDATE_MASTER_POWER, rows(u16, { 1, 2, 3, 4, 5, 6 },
        function(lord) return f64(deviations[lord]) .. u32(0) .. u32(40 + 40 * deviations[lord]) end))
    if war.lord == 0 then return sendLords() end
    for id in ipairs(war.cities) do ids[id] = id end
    send(S_2_C_WORLD_CITY_ASSIZES_CRITICAL, u32(1))
    worldWar.sendOrders()
    worldWar.sendPlayer()
    send(S_2_C_WORLD_CITY_LIST, u16(0), rows(u16, ids, function(id)
        local city = war.cities[id]
        return u16(id) .. u16(worldWar.defence(id)) .. u8(city.lord) .. u8(rowOf(war.battles, id, "city") and 1 or 0) ..
            u32(city.plots[8] or 0) .. u32(city.plots[9] or 0) .. u32(city.plots[10] or 0) .. u8(city.struck) .. u8(city.mended)
    end))
    worldWar.sendScourges()
end
on(C_2_S_WORLD_CITY_MAP_ENTER, sendWar)
on(C_2_S_WORLD_CITY_ALIVE_MASTER, sendLords)
unanswered(C_2_S_WORLD_CITY_MAP_EXIT, function() player.watches.worldWar = nil end)
unanswered({ C_2_S_WORLD_CITY_EXIT })
on(C_2_S_WORLD_CITY_MASTER_CHOOSE, function(message)
    local war, lord = player.worldWar, message:u32()
    local capital = lord > 0 and worldWar.citiesOf(lord)[1]
    if war.lord ~= 0 or lord == war.left or not capital then return send(S_2_C_WORLD_CITY_MASTER_CHOOSE, u32(1), u32(war.lord), u32(0)) end
    war.lord, war.ends, war.bases = lord, war.ends or now() + lasts, { { city = capital, point = camp, since = now() } }
    send(S_2_C_WORLD_CITY_MASTER_CHOOSE, u32(0), u32(lord), u32(capital))
    sendWar()
end)
function worldWar.leaveLord()
    local war = player.worldWar
    war.lord, war.left, war.bases, war.armies, war.reserves, war.scourges, war.message = 0, war.lord, {}, {}, {}, {}, nil
end
on(C_2_S_WORLD_CITY_BETRAYAL_MASTER, function()
    local war = player.worldWar
    if war.lord ~= 0 and #war.armies + #war.reserves == 0 and charge(Gold, 50 * (war.betrayals + 1)) then
        war.betrayals = war.betrayals + 1
        send(S_2_C_WORLD_CITY_BETRAYAL_MASTER, u32(0), u32(war.lord), text(36, player.name), text(30, worldWar.home))
        worldWar.leaveLord()
    end
    sendWar()
end)
on(C_2_S_WORLD_CITY_COUNT_DOWN, function() send(S_2_C_WORLD_CITY_COUNT_DOWN, u32(math.max(0, (player.worldWar.ends or 0) - now()))) end)
on(C_2_S_WORLD_CITY_BATTLE_CELL_SAVE, function() send(S_2_C_WORLD_CITY_BATTLE_CELL_SAVE) end)
on(C_2_S_WORLD_CITY_EXCHANGE_FOOD, function(message)
    local orders = message:u32()
    if orders == 0 or not trade({ "warOrders", orders }, { "warFood", 400 * orders }) then worldWar.sendFood() end
end)
on(C_2_S_WORLD_CITY_BASE_INFO, worldWar.sendBases)
-- Each minute, cities without a battle repair their walls, and the bases bring food. The game calculates the same yield
-- for its list of bases. If the plot "harvest" doubles the yield, the list shows it like "120(+120)". Plots are special
-- actions of the war.
every(60, function()
    local war, food, repaired = player.worldWar, 0, {}
    for id, city in ipairs(war.lord > 0 and war.cities or {}) do
        local defence, row = worldWar.defence(id), worldWar.cityRow(id)
        if defence < row.defend and not rowOf(war.battles, id, "city") then
            city.defence, repaired[#repaired + 1] = defence + row.repair, { id, row.repair, 0 }
        end
    end
    if #repaired > 0 then worldWar.sendWalls(0, 0, repaired) end
    for _, base in ipairs(war.bases) do
        local city, point = worldWar.cityRow(base.city), rowOf(tableOf("WorldFightResource"), base.point)
        local yield = math.floor(point.ration * city.ration * worldWar.defence(base.city) / city.defend * 0.0001)
        yield = math.floor(yield * worldWar.favour(50))
        for _, plot in ipairs(war.plots) do
            if plot.id == 1 and plot.city == base.city and plot.ends > now() then yield = 2 * yield end
        end
        food = food + income(base, yield, war.ends)
    end
    if food > 0 then grant("warFood", food) end
end)
on(C_2_S_WORLD_CITY_ARMY_INFO, worldWar.sendArmies)
on(C_2_S_WORLD_CITY_RESERVE_ARMY_LIST, worldWar.sendReserves)
on(C_2_S_WORLD_CITY_PLOT_LIST, function()
    send(S_2_C_WORLD_CITY_PLOT_LIST, rows(u16, player.worldWar.plots, function(plot) return u32(plot.id) .. u32(plot.ends) .. u32(plot.city) end))
end)

-- Resource maps
on(C_2_S_WORLD_CITY_ENTER, function(message)
    local war, id = player.worldWar, message:u32()
    if not war.cities[id] then return end
    local base, points = rowOf(war.bases, id, "city"), {}
    local function hold(point, name, realm, guardEnds)
        points[#points + 1] = u16(point) .. u32(math.max(0, guardEnds - now())) .. u32(0) .. text(36, name) .. text(30, realms[realm].tag)
    end
    for point, holder in pairs(war.cities[id].holders) do hold(point, lords[holder.lord].name, 1, holder.guardEnds) end
    if base and base.point ~= camp then hold(base.point, player.name, 1, base.guardEnds or 0) end
    send(S_2_C_WORLD_CITY_ENTER, u32(id), u32(war.lord), u32(base and base.point or 0), u32(worldWar.armiesIn(id)), u32(worldWar.basesIn(id)),
        u16(#points), table.concat(points))
end)
on(C_2_S_WORLD_CITY_BASE_CREATE, function(message)
    local war, id = player.worldWar, message:u32()
    local isFree = war.cities[id] and war.cities[id].lord == war.lord and #war.bases < mostBases and not rowOf(war.bases, id, "city")
    if not (isFree and charge("warFood", 200)) then return send(S_2_C_WORLD_CITY_COMMON_BASE_CREATE, u32(0), u32(id), u32(0), i32(war.food)) end
    table.insert(war.bases, { city = id, point = camp, since = now() })
    send(S_2_C_WORLD_CITY_COMMON_BASE_CREATE, u32(war.lord), u32(id), u32(camp), i32(war.food))
    worldWar.sendCounts(id)
end)

-- Marches
function worldWar.march(army, target, roads)
    army.target, army.left, army.arrives = target, now(), now() + (worldWar.helps(scouts) and 10 or 15) * roads
    worldWar.sendCounts(army.city)
end
on(C_2_S_WORLD_CITY_DISPATCH_ARMY, function(message)
    message:u64()
    local army, count = rowOf(worldWar.armies(), message:u32(), "id"), message:u16()
    if not army then return end
    local at = message:u16()
    local isRoad = count > 1 and at == army.city and stateOf(army) == 0
    for _ = 2, math.min(count, 256) do
        local next = message:u16()
        isRoad, at = isRoad and worldWar.borders(at, next), next
    end
    if isRoad then worldWar.march(army, at, count - 1) end
    worldWar.sendMove(army)
end)
on(C_2_S_WORLD_CITY_DISPATCH_KILL_CD, function(message)
    local army = rowOf(worldWar.armies(), message:u32(), "id")
    local isPaid = army and army.arrives and charge(Gold, math.floor(secondsLeft(army) / 600) + 1)
    if isPaid then army.arrives = now() end
    send(S_2_C_WORLD_CITY_DISPATCH_KILL_CD, u64(1), u32(isPaid and army.id or 0))
end)

-- Messages that players leave on the cities of the war map
local function sendMessages()
    local war = player.worldWar
    local all = { { city = worldWar.citiesOf(war.lord)[1] or 0, name = lords[5].name, text = "Hold this city at any price." }, war.message }
    send(S_2_C_WORLD_CITY_LEAVE_MSG_INFO, u32(war.lord), rows(u16, all, function(one)
        return u32(one.city) .. u32(0) .. text(36, one.name) .. text(30, worldWar.home) .. text(135, one.text)
    end))
end
on(C_2_S_WORLD_CITY_LEAVE_MSG_INFO, sendMessages)
on(C_2_S_WORLD_CITY_LEAVE_MSG_ADD, function(message)
    player.worldWar.message = { city = message:u32(), name = player.name, text = message:text(135) }
    sendMessages()
end)

-- The ranking, and the end of the war
function worldWar.lordOf(one) return one.isMe and player.worldWar.lord or one.id % 6 + 1 end
local function scoreOf(one) return one.isMe and player.worldWar.contribution or math.floor(3000 / one.id) end
local function rankingOf(lord)
    local list, place = {}, 0
    for _, one in ipairs((ranking(72, scoreOf))) do
        if lord == 0 or worldWar.lordOf(one) == lord then
            list[#list + 1] = one
            if one.isMe then place = #list end
        end
    end
    return list, place
end
on(C_2_S_WORLD_CITY_RANK_LIST, function(message)
    local list, place = rankingOf(message:u32())
    local pages = math.max(1, math.ceil(#list / 10))
    local page = math.max(1, math.min(message:u32(), pages))
    local function record(one) return text(36, one.name) .. text(30, realms[one.realm].tag) .. u32(worldWar.lordOf(one)) .. i32(scoreOf(one)) end
    send(S_2_C_WORLD_CITY_RANK_LIST, u32(0), u32(page), u32(pages), u32(place), record(me()),
        rows(u16, { unpack(list, page * 10 - 9, math.min(#list, page * 10)) }, record))
end)

local function meritOf(rank) return 4030 - 30 * rank end
local function sendReward()
    local reward = player.worldWarReward
    if reward then send(S_2_C_WORLD_CITY_REWARD_INDEX, u32(1), u32(reward.rank), u32(0), u32(0)) end
end
unanswered(C_2_S_WORLD_CITY_REWARD_REQUEST, sendReward)
atLogin(function()
    local war, reward = player.worldWar, player.worldWarReward
    send(S_2_C_WORLD_CITY_PREPARE, u32(0), u32(war.lord == 0 and reward and reward.lord or war.lord))
    sendReward()
end)
on(C_2_S_WORLD_CITY_REWARD_GAIN, function(message)
    if message:u32() == 1 and player.worldWarReward then
        grant(Merit, meritOf(player.worldWarReward.rank))
        player.worldWarReward = nil
        if player.worldWar.lord == 0 then send(S_2_C_WORLD_CITY_START) end -- the next war has begun, and the player can join it
    end
    send(S_2_C_WORLD_CITY_REWARD_GAIN, u32(0):rep(4))
end)
every(1, function()
    local war = player.worldWar
    if not (war and war.ends and war.ends <= now()) then return end
    local winner = math.max(1, war.lord)
    for lord = 1, 6 do
        if #worldWar.citiesOf(lord) > #worldWar.citiesOf(winner) then winner = lord end
    end
    if war.lord ~= 0 then
        local unclaimed = player.worldWarReward
        if unclaimed then writeLetter("War", "You had not taken what you won before.", { Merit, meritOf(unclaimed.rank) }) end
        player.worldWarReward = { rank = select(2, rankingOf(war.lord)), lord = war.lord }
    end
    send(S_2_C_WORLD_CITY_OVER, u32(winner), u32(0), u32(0), u32(war.lord ~= 0 and meritOf(player.worldWarReward.rank) or 0))
    begin()
end)
