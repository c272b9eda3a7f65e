-- Rewards for logging in, and for staying online.
local Never, PriceOfDay, MostMissed = 99, 10, 5

-- The rewards for signing in on the days of a month. They repeat every seven days. The third number is the VIP level
-- from which the player gets twice as much.
local week = { { Silver, 5000, Never }, { Food, 3000, 1 }, { Item, 16, Never }, { Gold, 20, 3 }, { Merit, 50, Never },
    { Item, 18, 5 }, { Silver, 20000, 10 } }
local function rewardOf(day) return week[(day - 1) % #week + 1] end

eventAsked[Activity.SignIn] = function()
    local date, days = today(), {}
    for day = 1, os.date("*t", os.time { year = date.year, month = date.month + 1, day = 0 }).day do days[day] = rewardOf(day) end
    eventDetails[Activity.SignIn] = json { vipLv = 2, vipGold = PriceOfDay, sginDay = MostMissed,
        [("%d%02d"):format(date.year, date.month)] = days }
end
daily(function()
    if player.signedMonth ~= today().month then player.signedMonth, player.signed = today().month, {} end
end)
start(function()
    for day = 1, today().day - 1 do player.signed[day] = player.kind ~= "beginner" and day % 6 ~= 4 end
end)

local function signedDays()
    local mask = 0
    for day = 1, 31 do
        if player.signed[day] then mask = mask + 2 ^ (day - 1) end
    end
    return u32(mask)
end
local function sign(day)
    local type, value, vip = unpack(rewardOf(day))
    player.signed[day] = true
    local times = player.vip >= vip and 2 or 1
    if type == Item then grant(Item, value, times) else grant(type, value * times) end
end
local function makeUp()
    local missed = {}
    for day = 1, today().day - 1 do
        if not player.signed[day] and #missed < MostMissed then missed[#missed + 1] = day end
    end
    if #missed == 0 or player.vip < 2 or not charge(Gold, #missed * PriceOfDay) then return false end
    for _, day in ipairs(missed) do sign(day) end
    return true
end

on(C_2_S_LOAD_ACTIVITY_SIGN_INFO, function()
    local date, last = today(), 0
    for day = 1, date.day do
        if player.signed[day] then last = day end
    end
    send(S_2_C_LOAD_ACTIVITY_SIGN_INFO, u32(date.year), u32(date.month), u32(date.day), signedDays(), u32(0), u32(last))
end)
on(C_2_S_ACTIVITY_SIGN_IN, function(message)
    local isDone
    if message:u8() == 1 then
        isDone = makeUp()
    else
        isDone = not player.signed[today().day]
        if isDone then sign(today().day) end
    end
    send(S_2_C_ACTIVITY_SIGN_IN, u8(isDone and 0 or 1), signedDays())
end)

-- Gifts for staying online. `stages` has the minutes until each gift. A new player gets the first one almost at once.
-- After the last gift, the first one follows again.
local stages = { 5, 15, 30, 60 }
local gifts = { { { Silver, 2000 }, { Item, 16 } }, { { Food, 3000 }, { Item, 18 }, { Merit, 20 } }, { { Gold, 20 }, { Item, 19 } },
    { { Gold, 50 }, { Silver, 10000 }, { Item, 28 } } }

start(function()
    local all = {}
    for stage, minutes in ipairs(stages) do
        local rewards = {}
        for _, gift in ipairs(gifts[stage]) do rewards[tostring(gift[1])] = { gift[2], 0 } end
        all[tostring(minutes)] = rewards
    end
    eventDetails[Activity.OnlineRewards] = json(all)
    player.stage, player.stageBegan = 1, secondsHere() - 290
end)

local function stayed() return math.max(0, secondsHere() - player.stageBegan) end
function sendOnlineReward() send(S_2_C_ONLINE_REWARD_STATUS, u32(stages[player.stage]), u32(stayed())) end
on(C_2_S_DRAW_ONLINE_REWARD, function()
    if stayed() < 60 * stages[player.stage] then return end
    grant(gifts[player.stage])
    player.stage, player.stageBegan = player.stage % #stages + 1, secondsHere()
    send(S_2_C_DRAW_ONLINE_REWARD, u32(stages[player.stage]))
end)

-- Gifts for the first seven days on which the player plays. When the events begin again, so do these gifts.
local function dayGift(day) return (rowOf(tableOf("SevenLogin"), day, "day")) end
eventAsked[Activity.MoreLogin] = function()
    local days = {}
    for _, day in ipairs(tableOf("SevenLogin")) do
        local rewards = {} -- at most one of each type, because the game doesn't show more
        for _, reward in ipairs(childrenOf(day, "Reward")) do
            rewards[tostring(reward.costType)] = reward.costType == Item and { { id = reward.value, level = 1 } }
                or { reward.value, reward.multiplyLv }
        end
        days[tostring(day.day)] = rewards
    end
    eventDetails[Activity.MoreLogin] = json(days)
end
start(function() player.loginDays = byPlayer({}, { 1 }, { 1, 1, 1, 1, 1, 1 }) end)
daily(function()
    player.loginDays[#player.loginDays + 1] = dayGift(#player.loginDays + 1) and 0
    sendLoginDays()
end)

eachSeason(function()
    player.loginDays = { 0 }
    sendLoginDays()
end)

function sendLoginDays() send(S_2_C_SEVEN_DAYS_LOGIN_REWARD_INFO,
    rows(i16, player.loginDays, function(isTaken, day) return u32(day), u8(isTaken) end)) end
on(C_2_S_GET_SEVEN_DAYS_LOGIN_REWARD, function(message)
    local day = message:u32()
    if player.loginDays[day] ~= 0 then return end
    player.loginDays[day] = 1
    grant(dayGift(day))
    send(S_2_C_GET_SEVEN_DAYS_LOGIN_REWARD, u32(day))
end)
