-- The player's city: its buildings, and how it brings silver, food and soldiers.

-- The smeltery has no level of its own. The game always shows the workshop's level there.
local Smeltery, Workshop = 4, 18
local function sites()
    local all = childrenOf(tableOf("CastleMap"), "Object")
    for _, site in ipairs(childrenOf(tableOf("HarborMap"), "Object")) do all[#all + 1] = site end
    table.sort(all, function(one, other) return one.ident < other.ident end)
    return all
end
start(function()
    player.buildings, player.builders = {}, { 0, 0 } -- the time until which each builder is busy
    local function build(type)
        table.insert(player.buildings, { type = type, level = type == 0 and byPlayer(1, 30, 200) or byPlayer(1, 25, 195) })
    end
    for _, site in ipairs(sites()) do
        if site.ident ~= Smeltery then build(site.ident) end
    end
    if player.kind == "veteran" then build(22) build(29) end -- `sites` lacks the vault and the forge
    player.levy = { loyalty = 70, order = 12, taxes = 8, allowed = 6, again = 0, events = { 1 } }
    player.harvestAgain, player.freeDraftAgain = 0, 0
    player.lock = { locked = 0, switch = 0 }
end)
-- Sends the people and the lost purses in the streets.
local function sendStreets()
    send(S_2_C_PATROL_NPC_INFO, rows(u32, player.people, function(one) return u32(one.id), u32(one.event), u32(one.choice) end))
    send(S_2_C_LOAD_WALLET_INFO, u32(now()), rows(u16, player.wallets, function(one) return u32(one.time), u8(one.taken) end))
end
daily(function()
    local levy, isAutumn = player.levy, select(2, calendar()) == 2
    levy.used, levy.price, levy.loyalty = 0, 20, math.min(100, levy.loyalty + 10) -- the loyalty recovers overnight
    player.harvests, player.freeDrafts = isAutumn and 7 or 5, 24
    player.wallets = {}
    for i = 1, 8 do player.wallets[i] = { time = now() + 20 * (i - 4), taken = 0 } end
    player.people = { { id = 1, event = 1, choice = 0 }, { id = 2, event = 1, choice = 0 } }
    sendStreets()
end)
start(function() player.harvests, player.freeDrafts = 3, 2 end)

function building(type) return (rowOf(player.buildings, type, "type")) end
local function left(time) return math.max(0, time - now()) end
local function sendBuilders()
    local waits = {}
    for i = 1, 8 do waits[i] = u32(left(player.builders[i] or 0)) end
    send(S_2_C_CITY_BUILD_TIME, u8(#player.builders), table.concat(waits))
end

-- The city is locked or unlocked a minute after the request. A second request before that cancels it.
local function cityLock()
    local lock = player.lock
    if lock.switch > 0 and lock.switch <= now() then lock.locked, lock.switch = 1 - lock.locked, 0 end
    return lock
end
local function sendLock() send(S_2_C_MAIN_CITY_LOCK, u32(cityLock().locked), u32(cityLock().switch)) end
function sendCity()
    sendBuilders()
    send(S_2_C_CITY_INFOS, u16(0), rows(u8, player.buildings, function(one) return u32(one.type), u16(0), u16(one.level) end))
    sendLock()
    sendStreets()
end

-- Upgrades a building. Its cost and its time grow with the level.
on(C_2_S_CITY_LVLUP, function(message)
    local type = message:u32()
    local site = rowOf(sites(), type)
    if type == Smeltery then type = Workshop end
    local one, free = building(type), nil
    for i = #player.builders, 1, -1 do free = player.builders[i] <= now() and i or free end
    local level = one.level + 1
    local cost = math.floor(1000 * site.coefficient * level * level / (level + 100) + site.cost)
    if not free or not charge(Silver, cost) then return send(S_2_C_CITY_LVLUP, u8(0), u16(one.level), u16(0), u32(type), u8(1)) end
    one.level = level
    player.builders[free] = now() + site.buildTime + 4 * site.coefficient * level * level
    sendBuilders()
    send(S_2_C_CITY_LVLUP, u8(0), u16(level), u16(0), u32(type), u8(0))
    if type == 0 then
        updateRole()
        sendLevel()
        sendForce()
        did(Task.MainBuilding)
        if level == LevelOfSoldiers then raiseTroops() end
    end
end)
-- Hires another builder.
on(C_2_S_BUY_BUILD_LIST, function()
    local count = #player.builders
    if count >= math.min(8, 3 + math.ceil(player.vip / 2)) or not charge(Gold, 50 * (count - 1)) then return send(S_2_C_BUY_BUILD_LIST_RES,
        u8(1), u8(count)) end
    player.builders[count + 1] = 0
    send(S_2_C_BUY_BUILD_LIST_RES, u8(0), u8(count + 1))
end)
-- Returns where the end of each kind of wait is stored: a table, and a key in this table. The player can end these
-- waits with gold.
local function waits(builder)
    return { [0] = { player.builders, builder }, [1] = { player.levy, "again" }, [5] = { player, "studyAgain" }, [6] = { player, "battleAgain" },
        [25] = { player, "raidAgain" }, [30] = { player.harem, "searchAgain" } }
end
on(C_2_S_DELETE_CD_TIME, function(message)
    local kind, builder = message:u8(), message:u8()
    local holder, key = unpack(waits(builder + 1)[kind] or { {} })
    -- One gold pays for this many minutes.
    local minutes = (rowOf(tableOf("Types", "CDGold"), kind) or { value = 1 }).value
    local isEnded = holder[key] and charge(Gold, math.ceil(left(holder[key]) / 60 / minutes))
    if isEnded then holder[key] = 0 end
    send(S_2_C_DELETE_CD_TIME, u8(isEnded and 0 or 1), u8(kind), u8(builder))
end)

on(C_2_S_MAIN_CITY_LOCK, function()
    cityLock().switch = cityLock().switch == 0 and now() + 60 or 0
    sendLock()
end)
on(C_2_S_AREA_MOVECITY, function(message)
    message:u32()
    local world = message:u32()
    if world > 0 then player.world, player.moveAgain = world, now() + 3600 end
    send(S_2_C_MOVEIN_RES, u8(world > 0 and 0 or 1), u32(world), u32(1), u8(0), u32(left(player.moveAgain or 0)))
end)

-- The levy brings silver. The amount depends on the city's trade, which grows with the market.
local function tradeOfCity() return 300 + 3 * building(10).level end
local function lordsShare() return 0.05 + 0.02 * lordSkill(10) + bonusOf(11) end
local function legionsShare() return 0.1 + 0.01 * legionArt(20) end
on(C_2_S_LOAD_COLLECTION_INFO, function()
    local levy = player.levy
    send(S_2_C_LOAD_COLLECTION_INFO, u8(levy.loyalty), i16(levy.order), i16(levy.taxes), i16(5), i16(levy.allowed), i16(levy.used), i32(700),
        u32(levy.price), u32(tradeOfCity()), f64(developmentOf(1)), f64(0), f64(legionsShare()), f64(lordsShare()), f64(0), rows(i16, levy.events, u32))
end)
local function income()
    local levy, trade = player.levy, tradeOfCity()
    local silver = (2 * playerLevel() + trade + trade * trade / 400) * 10 + 150
    local landAndArea = math.floor((1 + developmentOf(1) * 0.0004 + 1200 / 3000) * 20000) / 20000
    silver = silver * (1 + 0.005 * levy.taxes) * (1 + 0.007 * levy.order) * (levy.loyalty / 250 + 0.6)
    return math.floor(festive(FestivalLevy, math.floor(silver * landAndArea)) * (1 + lordsShare()) * (1 + legionsShare()))
end
-- Every second levy brings an event, and every third a piece of gold.
local function levied()
    local levy = player.levy
    levy.count = (levy.count or 0) + 1
    local bringsGold = levy.count % 3 == 0
    trade(nil, { { Silver, income() }, { Gold, bringsGold and 1 or 0 } }, Task.Levy)
    levy.loyalty = math.max(0, levy.loyalty - 1)
    local event = levy.count % 2 == 0 and 1 + levy.count / 2 % 2 or 0
    if event > 0 then levy.events[#levy.events + 1] = event end
    return u8(levy.loyalty) .. u8(levy.taxes) .. u8(bringsGold and 0 or 1) .. u8(1), u32(event)
end
on(C_2_S_COLLECTION, function()
    local levy = player.levy
    if levy.used >= levy.allowed or levy.again > now() then return end
    levy.used, levy.again = levy.used + 1, now() + 600
    local result, event = levied()
    send(S_2_C_COLLECTION, result, u32(600), event, u32(0))
end)
on(C_2_S_FORCE_COLLECTION, function()
    local levy = player.levy
    if not charge(Gold, levy.price) then return end
    levy.price = levy.price + 5
    local result, event = levied()
    send(S_2_C_FORCE_COLLECTION, result, u32(levy.price), event, u32(0), u32(0))
end)
on(C_2_S_EVENT_SELECT, function(message)
    local option, place = message:u8(), message:u32() + 1
    local event = table.remove(player.levy.events, place)
    if not event then return send(S_2_C_EVENT_SELECT, u8(1)) end
    local level = playerLevel()
    if event == 1 and option == 1 then grant(Silver, 300 * level) end
    if event == 2 and option == 2 then grant(Food, 400) end
    if option ~= event then grant(Prestige, (event == 1 and 5 or 8) * level) end
    send(S_2_C_EVENT_SELECT, u8(0))
end)

-- The harvest of the farm
on(C_2_S_FRAM_HARVEST, function()
    if player.harvests == 0 or player.harvestAgain > now() then return send(S_2_C_FRAM_HARVEST, u8(1), u32(0), u32(0)) end
    player.harvests, player.harvestAgain = player.harvests - 1, now() + 1800
    local food = math.floor((10 + 2 * building(17).level) * (100 + legionArt(21)) * (1 + bonusOf(12)) * (10000 + 1.5 * developmentOf(2)) / 10000)
    trade(nil, { Food, food }, Task.Harvest)
    send(S_2_C_FRAM_HARVEST, u8(0), u32(food), u32(1800))
end)

-- The barracks, which draft soldiers
on(C_2_S_DRAFT_INFO, function() send(S_2_C_DRAFT_INFO, u8(player.freeDrafts), u32(0)) end)
on(C_2_S_DRAFT, function(message)
    local free, amount = message:u8() == 1, message:u32()
    if free then
        if player.freeDrafts == 0 then return end
        player.freeDrafts, player.freeDraftAgain = player.freeDrafts - 1, now() + 1800
        grant(Soldiers, amount)
        send(S_2_C_DRAFT_RES, u32(player.soldiers), u32(player.food), u8(0))
        send(S_2_C_UPDATE_GENARALINFO, u8(0))
        return send(S_2_C_DRAFT_FREE_SOLDIER, u8(player.freeDrafts), u32(player.soldiers), u32(1800))
    end
    if trade({ Food, amount / 4 }, { Soldiers, amount }) then send(S_2_C_DRAFT_RES, u32(player.soldiers), u32(player.food), u8(0)) end
end)

-- The purses and the people in the streets
on(C_2_S_GET_WALLET_REWARD, function(message)
    local time = message:u32()
    for i, wallet in ipairs(player.wallets) do
        if wallet.time == time and wallet.taken == 0 and time <= now() then
            wallet.taken = 1
            grant(Silver, 500 * i)
            send(S_2_C_GET_WALLET_REWARD, u32(time), u32(1), u32(500 * i), u32(0))
        end
    end
end)
on(C_2_S_PATROL_NPC_REWARD, function(message)
    local id, choice = message:u32(), message:u32()
    for _, one in ipairs(player.people) do
        if one.id == id and one.choice == 0 then
            one.choice = choice
            grant(Silver, 100 * choice * playerLevel())
            send(S_2_C_PATROL_NPC_CHOOSE, u32(id), u32(choice))
            send(S_2_C_PATROL_REWARD, u32(1), u32(1), u32(100 * choice), u32(0))
        end
    end
end)

-- Daily limits that the player can restore for gold, each once a day: the harvests, the productions of the workshop,
-- and the talks in the tavern.
local more = {
    -- The player gets as many harvests as the game's dialog offers him: 7 in winter, and 5 in the other seasons. The
    -- harvests that each new day brings follow another rule: 7 in autumn, and 5 in the other seasons.
    [2] = function() player.harvests = select(2, calendar()) == 3 and 7 or 5 end,
    [3] = function() player.production.made = 0 end,
    [4] = function() player.tavern.talks = 0 end,
}
daily(function() player.hadMore = {} end)
-- Returns one bit for each daily limit, like bit 2 for the harvests. A bit is set if the player can't restore the limit
-- today. Bit 0 must always be set. Otherwise the game doesn't offer to restore any limit.
function notToBeHad()
    local bits = 1
    for what = 1, 12 do bits = bits + (more[what] and not player.hadMore[what] and 0 or 2 ^ what) end
    return bits
end
on(C_2_S_INCOME_FIND, function(message)
    local what = message:u32()
    if not more[what] or player.hadMore[what] or not charge(Gold, 10) then return send(S_2_C_INCOME_FIND, u32(0)) end
    player.hadMore[what] = true
    more[what]()
    send(S_2_C_INCOME_FIND, u32(what))
    sendCharacter()
end)
