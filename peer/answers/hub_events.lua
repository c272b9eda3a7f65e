-- Most events of the event menu, and rewards for recharging.

-- A tier of rewards is { the number that the player must reach, a reward, … }. The lowest number comes first.
local function tiersAsJson(tiers)
    local all = {}
    for _, tier in ipairs(tiers) do all[tostring(tier[1])] = { unpack(tier, 2) } end
    return json(all)
end
-- Returns the rewards of a tier as a text for `grant`. The game shows "1x200x1" in a tier as one silver for each level
-- of the player, not as 200 silver. So the player must get the amount that the game shows.
local function rewardsOf(tier)
    local texts = {}
    for i = 2, #tier do
        texts[i - 1] = tier[i]:gsub("^(%d+)x%d+x1$", function(type) return tonumber(type) ~= Item and type .. "x1x1" or nil end)
    end
    return table.concat(texts, ",")
end
local function grantTier(tier) grant(rewardsOf(tier)) end
local function placeOf(tiers, value)
    for place, tier in ipairs(tiers) do
        if tier[1] == value then return place end
    end
end

local tiers = {
    [Activity.CityLevel] = { { 50, "1x5000", "10x3000" }, { 100, "1x20000", "2x20" }, { 150, "2x50", "3x500" }, { 220, "2x100" }, { 250, "2x200" } },
    [Activity.Prestige] = { { 1000, "3x200" }, { 5000, "3x800", "2x10" }, { 900000, "2x100" } },
    [Activity.CityRanking] = { { 1, "2x300", "1x90000" }, { 2, "2x200" }, { 3, "2x100" } },
    [Activity.TowerRanking] = { { 1, "3x300" }, { 2, "3x200" }, { 3, "3x100" } },
    [Activity.LoginDays] = { { 1, "1x3000" }, { 2, "6x28" }, { 3, "2x30" }, { 4, "6x18" } },
    [Activity.Spending] = { { 100, "1x8000" }, { 500, "6x28", "3x300" }, { 2000, "6x3" } },
    [Activity.VipLevel] = { { 1, "2x10" }, { 5, "2x50", "12x20" }, { 10, "2x300" } },
    [Activity.MasterLevel] = { { 10, "3x100" }, { 30, "3x400" }, { 300, "2x80" } },
    [Activity.GreatSpending] = { { 100, "1x200x1" }, { 500, "6x28x2", "10x100x1" }, { 2000, "6x18x5" } },
    [Activity.OrdersSpent] = { { 1, "1x100x1" }, { 10, "6x28x2" }, { 50, "6x18x3" } },
}
tiers[Activity.SpendingWithGift] = tiers[Activity.Spending]
for type, list in pairs(tiers) do eventDetails[type] = tiersAsJson(list) end

local singles = { { 100, "1x1x100", "6x28x2" }, { 300, "2x0x30" }, { 1000, "3x0x900", "6x18x1" } }
local totals = { { 200, "1x0x20000", "6x28x1" }, { 600, "2x0x60", "6x18x2" }, { 3000, "6x3x1" } }
local paidDays = { { 1, "1x1x100", "6x28x1" }, { 2, "10x1x100" }, { 3, "2x0x30", "6x18x1" }, { 4, "3x0x400" }, { 5, "2x0x80" } }
local GrandReward, DaySum = "6x28x3", 60
local smelting = { { 50, 10 }, { 100, 25 }, { 200, 60 } }
local legionRows = { { [Gold] = 100, [Silver] = 50000 }, { [Gold] = 50 }, { [Silver] = 20000 } }
local offers = {
    { require = { { Item, 16, 1 } }, reward = { ["6"] = { { id = 18 } }, ["3"] = { 200, 0 } } },
    { require = { { Item, 28, 90 }, { Souls, 0, 5 } }, reward = { ["2"] = { 100, 0 } } },
}
local epiphanies = { ["1"] = { ["1"] = { 9000 }, ["6"] = { { id = 28, level = 1 } } }, ["111"] = { ["2"] = { 40 } } }
-- The rewards for rank 1 in the arena, and for rank 1 in the tower.
local honours = { { { Gold, 0, 50 }, { Silver, 0, 20000 } }, { { Item, 16, 2 } } }
local dayGift = { ["1"] = { 100, 1 }, ["6"] = { { id = 28 } } }

-- Gives rewards that are listed by their type, like `dayGift`. An amount of { 100, 1 } means 100 for each level of the
-- player.
local function grantByType(rewards)
    for type, what in pairs(rewards) do
        if tonumber(type) == Item then
            for _, item in ipairs(what) do grant(Item, item.id) end
        else
            grant(tonumber(type), what[2] or 0, what[1])
        end
    end
end
local function byNumber(list, value)
    local all = {}
    for key, entry in pairs(list) do
        if value then key, entry = value(entry) end
        all[tostring(key)] = entry
    end
    return all
end

-- During the event "Discounts", jars (26) and recasting (27) cost this percentage of the usual price.
local discounts = { ["26"] = 80, ["27"] = 50 }
function discounted(kind, price) return eventRuns(Activity.Discounts) and math.floor(price * discounts[tostring(kind)] / 100) or price end

eventDetails[Activity.Legion] = json { ["1"] = { byNumber(legionRows[1]), byNumber(legionRows[2]), byNumber(legionRows[3]) } }
eventDetails[Activity.Discounts] = json(discounts)
eventDetails[Activity.Exchange] = json(byNumber(offers))
eventDetails[Activity.Demotion] = '[{"4":80},{"5":60}]'
eventDetails[Activity.Smelting] = json(byNumber(smelting, unpack))
eventDetails[Activity.Epiphany] = json(epiphanies)
eventDetails[Activity.DailyRecharge] = json { value = 120, reward = dayGift }
eventDetails[Activity.ContinuousRecharge] = ('{"money":%d,"s_reward":"%s","rewards":%s}'):format(DaySum, GrandReward, tiersAsJson(paidDays))
eventDetails[Activity.Announced] = json(byNumber(honours))

start(function()
    -- `taken` marks claimed rewards, by the type of the event.
    player.hub = { taken = {}, paidDays = 3, singles = { 2, 1, 0 }, giftsDrawn = 0, legionLevel = 0 }
end)
-- Sends the state of the gift for today's recharge: 2 if it is claimed, 1 if it can be claimed.
local function sendDayGift()
    send(S_2_C_ACTIVITY_STATUS_INFO, u32(player.hub.taken[Activity.DailyRecharge] and 2 or done(Task.Recharge, "today") > 0 and 1 or 0),
        u8(Activity.DailyRecharge))
end
daily(function()
    player.hub.taken[Activity.DailyRecharge] = nil
    if player.events[Activity.DailyRecharge] then sendDayGift() end
end)

local function isTaken(type, place) return (player.hub.taken[type] or {})[place] end
-- Marks a tier as claimed. Returns false if the player hasn't reached it, or has claimed it before.
local function take(type, place, isReached)
    if not isReached or isTaken(type, place) then return false end
    player.hub.taken[type] = player.hub.taken[type] or {}
    player.hub.taken[type][place] = true
    return true
end
-- The number that decides which tiers of an event the player has reached.
local measures = {
    [Activity.CityLevel] = playerLevel,
    [Activity.Prestige] = function() return owned(Prestige) end,
    [Activity.LoginDays] = function() return done(Task.Day, "events") end,
    [Activity.VipLevel] = function() return player.vip end,
    [Activity.MasterLevel] = playerLevel,
    [Activity.OrdersSpent] = function() return done(spending(Orders), "events") end,
}
local spendings = { Activity.Spending, Activity.SpendingWithGift, Activity.GreatSpending }
for _, type in ipairs(spendings) do measures[type] = function() return done(spending(Gold), "events") end end
local function reached(type)
    local count = 0
    for _, tier in ipairs(tiers[type]) do count = count + (measures[type]() >= tier[1] and 1 or 0) end
    return count
end
local function statusOf(type, firstBit, status)
    for place in pairs(player.hub.taken[type] or {}) do status = status + 2 ^ (firstBit + place - 1) end
    return status
end

local function ordersStatus() return u32(statusOf(Activity.OrdersSpent, 16, math.min(255, measures[Activity.OrdersSpent]()))) end
local goals = { Activity.CityLevel, Activity.Prestige, Activity.LoginDays, Activity.VipLevel, Activity.MasterLevel }
for _, type in ipairs(goals) do
    eventAsked[type] = function() send(S_2_C_ACTIVITY_STATUS_INFO, u32(statusOf(type, 8, reached(type))), u8(type)) end
end
eventAsked[Activity.OrdersSpent] = function() send(S_2_C_ACTIVITY_STATUS_INFO, ordersStatus(), u8(Activity.OrdersSpent)) end
-- Tells the game if the event for the sum of all recharges is open. Only the sample player "veteran" has this event.
function sendTotalRecharge()
    if player.kind == "veteran" then send(S_2_C_PAY_ACTIVITY_STATE, u8(now() < eventEnd() and 0 or 1)) end
end
function sendFestival()
    if player.kind == "veteran" then send(S_2_C_FESTIVAL_STAT, u8(now() < eventEnd() and 0 or 1), text(99, "Lantern festival")) end
end
atLogin(function()
    if player.kind ~= "veteran" then return end
    for _, type in ipairs(goals) do eventAsked[type]() end
    eventAsked[Activity.OrdersSpent]()
    sendDayGift()
    sendTotalRecharge()
    if now() >= eventEnd() then return end
    sendFestival()
    send(S_2_C_FESTIVAL_ACTIVITY_STATE, u32(eventEnd() - 7 * Day), u32(eventEnd()), u8(0), text(30, "Lantern festival"), text(99, "c168.png"))
end)

-- Goals, login days and rankings
function claimGoal(type, step, told)
    if not take(type, step + 1, step < reached(type)) then return end
    grantTier(tiers[type][step + 1])
    send(S_2_C_ACTIVITY_REWAERD_INFO, u32(told or step), u8(type))
end
on(C_2_S_ACTIVITY_LV_TARGET_REWARD, function(message) claimGoal(Activity.CityLevel, message:u32()) end)
on(C_2_S_ACTIVITY_PRESTIGE_TARGET_REWARD, function(message) claimGoal(Activity.Prestige, message:u32()) end)
on(C_2_S_GET_VIP_GIFT_REWARD, function(message) claimGoal(Activity.VipLevel, message:u8()) end)
on(C_2_S_ACTIVITY_LOGIN_DAY_REWARD, function(message)
    local day = message:u32()
    if day > 0 then claimGoal(Activity.LoginDays, day - 1, day) end
end)
-- The rankings by level, and by the floor in the tower. The first three lords can claim a reward.
local scores = {
    [Activity.CityRanking] = function(lord) return lord.level end,
    [Activity.TowerRanking] = function(lord) return floorOf(lord) end,
}
for type, score in pairs(scores) do
    eventStatus[type] = function()
        local place = select(2, ranking(64, score))
        return place <= #tiers[type] and not isTaken(type, 1) and place or 0
    end
    eventAsked[type] = function() sendEvent(type) end
end
on({ C_2_S_ACTIVITY_LV_RANK_REWARD, C_2_S_ACTIVITY_TOWER_RANK_REWARD }, function(message)
    local type = message.id == C_2_S_ACTIVITY_LV_RANK_REWARD and Activity.CityRanking or Activity.TowerRanking
    local row = message:u32()
    if not take(type, 1, row > 0 and eventStatus[type]() == row) then return end
    grantTier(tiers[type][row])
    send(S_2_C_ACTIVITY_REWAERD_INFO, u32(row - 1), u8(type))
end)

-- Events for spending gold and military orders, and for smelting
for _, type in ipairs(spendings) do
    eventAsked[type] = function()
        send(S_2_C_LOAD_CONSUME_REWARD, u8(type), u32(measures[type]()),
            rows(u16, tiers[type], function(tier, place) return u32(tier[1]), u8(isTaken(type, place) and 1 or 0) end))
    end
end
on(C_2_S_GET_CONSUME_REWARD, function(message)
    local type, gold = message:u8(), message:u32()
    local place = placeOf(tiers[type] or {}, gold)
    local isGranted = take(type, place, place and gold <= measures[type]())
    if isGranted then grantTier(tiers[type][place]) end
    send(S_2_C_GET_CONSUME_REWARD_REPLY, u32(gold), u8(isGranted and 1 or 0))
end)
on(C_2_S_ACTIVITY_CONSUME_ORDER_REWARD, function(message)
    local orders = message:u32()
    local rewards = tiers[Activity.OrdersSpent]
    local place = placeOf(rewards, orders)
    if take(Activity.OrdersSpent, place, place and orders <= measures[Activity.OrdersSpent]()) then grantTier(rewards[place]) end
    send(S_2_C_ACTIVITY_CONSUME_ORDER_REWARD, u32(orders), ordersStatus())
end)
eventAsked[Activity.Smelting] = function()
    send(S_2_C_SMELT_INFO, u32(done(Task.Smelt, "events")), u16(statusOf(Activity.Smelting, 0, 0)))
end
on(C_2_S_SMELT_DRAW_REWARD, function(message)
    local times = message:u32()
    local place = placeOf(smelting, times)
    if not take(Activity.Smelting, place, place and times <= done(Task.Smelt, "events")) then return end
    grant(Gold, smelting[place][2])
    send(S_2_C_SMELT_DRAW_REWARD, u32(times))
end)

-- The rewards for legions. `legionRows` has those of the leader, the officers and the members. The player gets an
-- officer's.
local function sendLegionStatus()
    send(S_2_C_CROPS_REWARD_STATUS, u32(player.hub.legionLevel), i32(player.guild and not isTaken(Activity.Legion, 2) and 1 or -1), u16(0))
end
on(C_2_S_CROPS_REWARD_STATUS, sendLegionStatus)
on(C_2_S_CROPS_REWARD_GAIN, function()
    player.hub.legionLevel = legionLevel()
    sendLegionStatus()
end)
on(C_2_S_CROPS_REWARD_GAIN_BY_MEMBER, function()
    if take(Activity.Legion, 2, player.guild) then
        for type, amount in pairs(legionRows[2]) do grant(type, amount) end
        send(S_2_C_CROPS_REWARD_GET, u32(1))
    end
    sendLegionStatus()
end)

-- Epiphanies and the exchange
on(C_2_S_LOAD_EPIPHANY_INFO, function()
    send(S_2_C_LOAD_EPIPHANY_INFO, rows(i16, { 1, 111 }, function(id) return u32(id), u8(isTaken(Activity.Epiphany, id) and 0 or 1) end))
end)
on(C_2_S_GET_EPIPHANY_REWARD, function(message)
    local id = message:u32()
    if not take(Activity.Epiphany, id, epiphanies[tostring(id)] and isKnown(id)) then return end
    grantByType(epiphanies[tostring(id)])
    send(S_2_C_GET_EPIPHANY_REWARD, u32(id))
end)
on(C_2_S_SEA_FEST_EXCHANGE_GIFT, function(message)
    local number = message:u8()
    local offer, handedIn, counts, price = offers[number], {}, {}, {}
    for _ = 1, message:u8() do
        local id = message:u32()
        local item = not handedIn[id] and findItem(id)
        if item then handedIn[id], counts[item.itemId] = true, (counts[item.itemId] or 0) + 1 end
    end
    if not offer then return send(S_2_C_SEA_FEST_EXCHANGE_GIFT, u8(0)) end
    for _, need in ipairs(offer.require) do
        if need[1] ~= Item then
            price[#price + 1] = { need[1], need[3] }
        elseif counts[need[2]] ~= need[3] then
            return send(S_2_C_SEA_FEST_EXCHANGE_GIFT, u8(0))
        end
    end
    if #price > 0 and not charge(price) then return send(S_2_C_SEA_FEST_EXCHANGE_GIFT, u8(0)) end
    for id in pairs(handedIn) do dropItem(id) end
    grantByType(offer.reward)
    send(S_2_C_SEA_FEST_EXCHANGE_GIFT, u8(number))
end)

-- Recharges
on(C_2_S_ACTIVITY_PAY_REWARD, function()
    local claims = {}
    for place, tier in ipairs(singles) do claims[place] = tier[1] .. "," .. player.hub.singles[place] end
    send(S_2_C_ACTIVITY_PAY_REWARD, u32(eventEnd() - 7 * Day), u32(eventEnd()), counted(tiersAsJson(singles)),
        counted("6:" .. table.concat(claims, "|")))
end)
on(C_2_S_ACTIVITY_PAY_REWARD_RECEIVE, function(message)
    local gold = message:u32()
    local place = placeOf(singles, gold)
    if not place or player.hub.singles[place] == 0 then return end
    player.hub.singles[place] = player.hub.singles[place] - 1
    grantTier(singles[place])
    send(S_2_C_ACTIVITY_PAY_REWARD_RECEIVE, u32(gold))
end)
on(C_2_S_PAY_ACTIVITY_LOAD, function()
    send(S_2_C_PAY_ACTIVITY_LOAD, u32(done(Task.Recharge, "events")), u32(eventEnd() - 7 * Day), u32(eventEnd()), u32(1),
        rows(i16, totals, function(tier, place)
        return u32(tier[1]), u8(isTaken(9015, place) and 1 or 0), text(100, table.concat(tier, ",", 2))
    end))
end)
on(C_2_S_PAY_ACTIVITY_DRAW_REWARD, function(message)
    local gold = message:u32()
    local place = placeOf(totals, gold)
    local isGranted = take(9015, place, place and gold <= done(Task.Recharge, "events"))
    if isGranted then grantTier(totals[place]) end
    send(S_2_C_PAY_ACTIVITY_DRAW_REWARD, u32(gold), u8(isGranted and 0 or 1))
end)
on(C_2_S_GET_RECHARGE_REWARD, function()
    if not take(Activity.DailyRecharge, 1, done(Task.Recharge, "today") > 0) then return end
    grantByType(dayGift)
    send(S_2_C_GET_RECHARGE_REWARD)
end)
local function paidStatus() return u32(statusOf(Activity.ContinuousRecharge, 16, player.hub.paidDays)) end
on(C_2_S_ACTIVITY_DAILY_RECHARGE_INFO, function() send(S_2_C_ACTIVITY_DAILY_RECHARGE_INFO, u32(done(Task.Recharge, "today")), paidStatus()) end)
-- Counts a recharge for the rewards: for the total, for a single recharge (only the highest tier that it reaches), and
-- for the number of days on which the player has recharged at least `DaySum`.
function countRecharge(gold)
    local hub, before, best = player.hub, done(Task.Recharge, "today"), nil
    did(Task.Recharge, gold)
    if player.events[Activity.DailyRecharge] then sendDayGift() end
    for place, tier in ipairs(singles) do best = gold >= tier[1] and place or best end
    if best then hub.singles[best] = hub.singles[best] + 1 end
    if before < DaySum and before + gold >= DaySum then hub.paidDays = math.min(#paidDays, hub.paidDays + 1) end
end
on(C_2_S_ACTIVITY_DAILY_RECHARGE_DRAW_REWARD, function(message)
    local day = message:u32()
    if not take(Activity.ContinuousRecharge, day, paidDays[day] and day <= player.hub.paidDays) then return end
    grantTier(paidDays[day])
    if day == #paidDays then grant(GrandReward) end
    send(S_2_C_ACTIVITY_DAILY_RECHARGE_DRAW_REWARD, u32(day), paidStatus())
end)

-- The festival, which only the sample player "veteran" has. `bonuses` has the share by which it raises each kind of
-- income. The first kind is the silver from levies.
local bonuses, FestivalGift = { 0.25, 0, 0.5, 0 }, 150
FestivalLevy, FestivalBattle = 1, 3
local function isFestive() return player.kind == "veteran" and now() < eventEnd() end
function festive(kind, amount) return isFestive() and math.floor(amount * (1 + bonuses[kind])) or amount end
-- Each call of `did`, which records a deed of the player, brings him ten points. A hundred points bring a gift.
function festivalPoints() return 10 * done(Task.Any, "events") end
local function giftsLeft() return math.floor(festivalPoints() / 100) - player.hub.giftsDrawn end
on(C_2_S_LOAD_FESTIVAL_INFO, function()
    send(S_2_C_LOAD_FESTIVAL_INFO, text(99, "Lantern festival"), text(99, ""), u32(festivalPoints()), u32(giftsLeft()),
        u32(math.max(0, eventEnd() - now())),
        rows(u16, isFestive() and bonuses or {}, f64))
end)
on(C_2_S_DRAW_FESTIVAL_GIFT, function()
    if giftsLeft() == 0 then return send(S_2_C_DRAW_FESTIVAL_GIFT, u8(1), u8(0), u32(0)) end
    player.hub.giftsDrawn = player.hub.giftsDrawn + 1
    grant(Merit, FestivalGift)
    send(S_2_C_DRAW_FESTIVAL_GIFT, u8(0), u8(0), u32(FestivalGift))
end)

-- Sends the player a letter with rewards that he has earned in the events but not claimed. Only the sample player
-- "veteran" gets this letter, when the events begin again.
local function sendUnclaimed()
    local hub, left = player.hub, {}
    local function collect(type, list, value)
        for place, tier in ipairs(list) do
            if take(type, place, value >= tier[1]) then left[#left + 1] = rewardsOf(tier) end
        end
    end
    for type, measure in pairs(measures) do collect(type, tiers[type], measure()) end
    collect(9015, totals, done(Task.Recharge, "events"))
    for place, tier in ipairs(smelting) do
        if take(Activity.Smelting, place, done(Task.Smelt, "events") >= tier[1]) then left[#left + 1] = { Gold, tier[2] } end
    end
    if hub.paidDays == #paidDays and not isTaken(Activity.ContinuousRecharge, #paidDays) then left[#left + 1] = GrandReward end
    collect(54, paidDays, hub.paidDays)
    for place, tier in ipairs(singles) do
        for _ = 1, hub.singles[place] do left[#left + 1] = rewardsOf(tier) end
    end
    if giftsLeft() > 0 then left[#left + 1] = { Merit, FestivalGift * giftsLeft() } end
    if #left > 0 then writeLetter("Events", "You have not claimed all that you had earned.", left) end
end
eachSeason(function()
    local hub = player.hub
    if player.kind == "veteran" then sendUnclaimed() end
    if player.events[Activity.Announced] and player.arena.rank == 1 then writeLetter("Honour", "Nobody stood above you in the arena.", honours[1]) end
    if player.events[Activity.Announced] and select(2, ranking(100, floorOf)) == 1 then
        writeLetter("Honour", "Nobody has climbed higher in the tower.", honours[2])
    end
    hub.taken, hub.paidDays, hub.singles, hub.giftsDrawn = {}, 0, { 0, 0, 0 }, 0
end)
