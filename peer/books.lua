-- Prices, rewards, and counts of what the player does. docs/sample-world.md shows how to use them.
-- `Silver`, `Item` and the other types of goods come from src/state/RewardTypes.inc.
-- A text, because the game has no number for the soldiers of the city. Type 46 in Types.xml is also called "Soldiers",
-- but stands for attribute points from the tavern.
Soldiers = "soldiers"
-- The deeds that the server counts for each player. The numbers are the `taskType` of the game's tasks. The attribute
-- `task` in the tables can have any of these values.
Task = { Campaign = 1, Strengthen = 6, Levy = 7, Train = 10, MainBuilding = 13, Tavern = 20, Draw = 28, Study = 34, Caravan = 41, Jars = 42, Hunt = 43,
    Workshop = 44, Patrol = 45, Event = 61, AncientCity = 62, Home = 63, Travel = 64, Any = "any", Arena = "arena", Day = "day", Harvest = "harvest",
    Recharge = "recharge", Recruit = "recruit", Smelt = "smelt", Team = "team", Trade = "trade", Victory = "victory" }

-- Goods have an id if `isThing` is true for their type. All others are plain amounts. RewardTypes.inc says which types are
-- things. Only the servers also have ids for generals, and for the older items of type 22.
isThing[General], isThing[22] = true, true

function playerLevel(who) return rowOf((who or player).buildings, 0, "type").level end

-- The server counts what the player does, spends and gains:
--
--     done(Task.Hunt)                    since he began to play
--     done(spending(Gold), "today")      since the day began
--     done(gaining(Merit), "events")     since the events began
--
-- `countAnew` sets all counts of a period to 0, but `Task.Day` to 1, because the current day counts, too. To add a
-- period, call `countAnew` with a new name.

function countAnew(period) player.counts[period] = { [Task.Day] = 1 } end
function done(deed, period) return player.counts[period or "ever"][deed] or 0 end
function spending(type) return "spent " .. type end
function gaining(type) return "gained " .. type end
local function count(deed, times)
    for _, counts in pairs(player.counts) do counts[deed] = (counts[deed] or 0) + times end
end
start(function() player.counts = {} end)
daily(function()
    count(Task.Day, 1)
    countAnew("today")
end)
-- New players, except those of the kind "beginner", start with these counts, as if they had already played for a while.
start(function()
    local counts = player.counts
    for _, period in ipairs { "ever", "events" } do countAnew(period) end
    if player.kind == "beginner" then return end
    counts.ever = { [Task.Victory] = 40, [Task.Recruit] = 5, [Task.Team] = byPlayer(0, 0, 5), [Task.Recharge] = byPlayer(0, 1000, 99800) }
    counts.events = { [Task.Day] = 3, [Task.Any] = 34, [Task.Victory] = 3, [Task.Levy] = 2, [Task.Smelt] = 120, [Task.Recharge] = 800,
        [spending(Gold)] = 1200, [spending(Orders)] = 12 }
    counts.today = { [Task.Strengthen] = 3, [Task.Levy] = 4, [Task.Campaign] = byPlayer(0, 2, 5), [Task.Train] = byPlayer(0, 0, 1) }
end)

-- The place where each type of goods is stored

local stocks = {}
-- Says where a type of goods is stored: `where(id)` returns the table and the key of the amount, and `tell()` sends the
-- amount to the game.
function stock(types, where, tell)
    for _, kind in ipairs(type(types) == "table" and types or { types }) do
        stocks[kind] = { where = function(id) return where(id, kind) end, tell = tell }
    end
end
-- Returns the entry of this id in a list of { id, count }, and the key of its count. Adds the entry if there is none.
function pairIn(list, id)
    if not rowOf(list, id, 1) then list[#list + 1] = { id, 0 } end
    return rowOf(list, id, 1), 2
end

function sendStocks()
    send(S_2_C_UPDATE_BENEFIT, u32(player.silver), u32(player.gold), u32(player.merit), u32(player.prestige), u32(player.orders),
        u32(player.food), u32(player.soldiers), u32(owned(TowerOrders)), u32(player.souls), u32(player.feats),
        u32(player.investSilver), u32(0))
end
for type, name in pairs { [Silver] = "silver", [Gold] = "gold", [Merit] = "merit", [Prestige] = "prestige", [Food] = "food",
    [Souls] = "souls", [TowerOrders] = "towerOrders", [Orders] = "orders", [Feats] = "feats", [Soldiers] = "soldiers" } do
    stock(type, function() return player, name end, sendStocks)
end

-- Goods other than items and generals are stored in the warehouse, unless a call of `stock` names another place for
-- their type.
function sendWarehouseChange() send(S_2_C_RESOURCES_INFO, u32(1)) end
local function stockOf(type)
    assert(tonumber(type) or stocks[type], "unknown type of goods: " .. tostring(type))
    return stocks[type] or { tell = sendWarehouseChange, where = function(id)
        local resources, key = player.resources, tostring(type)
        if not isThing[type] then return resources, key end
        resources[key] = resources[key] or {}
        return pairIn(resources[key], id)
    end }
end

-- Goods, payments and deeds

-- Converts a price or a reward into a list of { type =, id =, count = }. The argument can be a type and an amount, a
-- list, a text like "6x16x2" or a row of a table.
function goods(what, value, count)
    local list = {}
    local function add(one, ...)
        if type(one) == "string" and not stocks[one] then
            for entry in one:gmatch("[^,]+") do
                local kind, second, third = entry:match("^(%d+)x(%d+)x?(%d*)$")
                add(assert(tonumber(kind), "not a reward text such as 6x16x2: " .. entry), tonumber(second), tonumber(third))
            end
        elseif type(one) ~= "table" then
            local second, third = ...
            local amount = isThing[one] and math.max(1, third or 1) or third and third * (second == 1 and playerLevel() or 1) or second
            assert(second and amount >= 0, "an amount of goods is missing or negative")
            list[#list + 1] = { type = one, id = isThing[one] and second or 0, count = math.floor(amount) }
        elseif one.element == "Reward" then
            local times = one.multiplyLv == 1 and playerLevel() or math.max(1, one.multiplyLv or 1)
            if isThing[one.costType] then return add(one.costType, one.value, math.max(1, one.num or 1) * times) end
            add(one.costType, one.value * times)
        elseif one.element then
            add(childrenOf(one, "Reward"))
        elseif one.count then
            list[#list + 1] = one
        elseif type(one[1]) == "number" or stocks[one[1]] then
            add(unpack(one))
        else
            for _, entry in ipairs(one) do add(entry) end
        end
    end
    if what then add(what, value, count) end
    return list
end

local function spareItems(itemId)
    return filtered(player.items, function(item)
        return item.itemId == itemId and item.general == 0 and not item.place and item.ready <= now()
    end)
end
function owned(type, id)
    if type == Item then return #spareItems(id) end
    if type == General then return player.generals[id] and 1 or 0 end
    local holder, key = stockOf(type).where(id)
    return holder[key] or 0
end
function canPay(...)
    local sums = {}
    for _, one in ipairs(goods(...)) do
        local key = one.type .. "x" .. one.id
        sums[key] = (sums[key] or 0) + one.count
        if one.type == General or owned(one.type, one.id) < sums[key] then return false end
    end
    return true
end

local function book(one, sign, tells)
    count((sign > 0 and gaining or spending)(one.type), one.count)
    if one.type == General then return offerGeneral(one.id) end
    if one.type == Item then
        for _ = 1, one.count do
            if sign > 0 then giveItem(one.id) else takeItem(spareItems(one.id)[1].uniqueId) end
        end
    elseif one.count > 0 then
        local kept = stockOf(one.type)
        local holder, key = kept.where(one.id)
        holder[key] = (holder[key] or 0) + sign * one.count
        if kept.tell and not tells[kept.tell] then tells[kept.tell], tells[#tells + 1] = true, kept.tell end
    end
end
-- Takes the price and gives the goods. If the player can't pay the whole price, it does nothing and returns false.
function trade(price, gain, task)
    price, gain = goods(price), goods(gain)
    if not canPay(price) then return false end
    booking(function()
        local tells = {}
        for _, one in ipairs(price) do book(one, -1, tells) end
        for _, one in ipairs(gain) do book(one, 1, tells) end
        for _, tell in ipairs(tells) do tellOnce(tell) end
    end)
    if task then did(task) end
    return true
end
function grant(...) trade(nil, goods(...)) end
function charge(...) return trade(goods(...)) end
-- Takes a payment without sending the new amount. Use it if the game subtracts the price by itself when it gets the
-- answer.
function chargeUntold(...)
    if not canPay(...) then return false end
    for _, one in ipairs(goods(...)) do book(one, -1, {}) end
    return true
end

function did(task, times)
    times = times or 1
    count(task, times)
    count(Task.Any, 1)
    reachTarget(task)
    earnMedals(task)
    payVitality(task, times)
end
