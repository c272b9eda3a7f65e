-- Rewards for returning players, achievements, battles in a team and daily activities, and for the time that the player
-- is online or away. Also some events, like investments and red envelopes.

-- Returns how many seconds the player has been online in total.
function secondsHere() return math.floor(60 * player.minutesHere + 0.5) end

start(function()
    player.minutesHere = 0
    player.goals = {
        back = { ends = byPlayer(0, 0, now() + 5 * Day), drawnDays = { 1 }, drawnTasks = {} },
        legionGifts = byPlayer(0, 0, 3),
        achieved = {}, builtIn = {}, steps = 6, invested = { [Activity.Investment] = 0, [Activity.SilverInvestment] = 0 },
        once = byPlayer(0, 0, 1), online = 1, onlineBegan = secondsHere(), minutesAway = byPlayer(0, 0, 480),
        vitality = { days = byPlayer(0, 2, 2), dayGifts = byPlayer(0, 1, 1) },
        festivalStage = 1, returns = {}, rain = { begins = now() + 300, got = {} },
    }
    player.investSilver = byPlayer(0, 0, 5000)
end)
daily(function()
    local goals = player.goals
    grant(goals.returns)
    goals.returns = {}
    local vitality = goals.vitality
    goals.hasLoginGift, vitality.hasCheckedIn, vitality.scoreGifts = false, false, 0
    -- If the player has claimed all seven check-in gifts, the next seven begin.
    if vitality.dayGifts == 2 ^ 7 - 1 then vitality.days, vitality.dayGifts = 0, 0 end
    sendEvent(Activity.NewLogin)
end)
eachSeason(function()
    local goals = player.goals
    goals.builtIn, goals.steps, goals.festivalStage = {}, 0, 1
    goals.invested = { [Activity.Investment] = 0, [Activity.SilverInvestment] = 0 }
end)
local function hasBit(bits, place) return math.floor(bits / 2 ^ place) % 2 == 1 end

-- Rewards for a player who comes back after a long time. His tasks count what he has done since the events last began.
local function backProgress(row) return math.min(row.total, done(row.task, "events")) end
local function sendBack()
    local back = player.goals.back
    send(S_2_C_BACK_ACTIVITY_EVENT_INFO, u32(back.ends), u32(0), rows(i16, tableOf("BackActivity", "ItemList"), function(row)
        return u32(row.ident), u32(backProgress(row)), u8(holds(back.drawnTasks, row.ident) and 1 or 0)
    end))
    send(S_2_C_BACK_ACTIVITY_DAYS_INFO, u32(0), u32(0), i32(done(Task.Day, "events")), rows(i16, back.drawnDays, i32))
end
on(C_2_S_BACK_ACTIVITY_INFO, sendBack)
on(C_2_S_BACK_ACTIVITY_DRAW_DAYS_REWARD, function(message)
    local back, days = player.goals.back, message:u32()
    local row = rowOf(tableOf("BackActivity", "CheckinList"), days, "days")
    if not row or days > done(Task.Day, "events") or holds(back.drawnDays, days) then return end
    back.drawnDays[#back.drawnDays + 1] = days
    grant(row)
    send(S_2_C_BACK_ACTIVITY_DRAW_DAYS_REWARD, i32(days))
end)
on(C_2_S_BACK_ACTIVITY_DRAW_EVENT_REWARD, function(message)
    local ident = message:u32()
    local row, drawn = rowOf(tableOf("BackActivity", "ItemList"), ident), player.goals.back.drawnTasks
    if not row or holds(drawn, ident) or backProgress(row) < row.total then return end
    drawn[#drawn + 1] = ident
    grant(row)
    send(S_2_C_BACK_ACTIVITY_DRAW_EVENT_REWARD, u32(ident))
end)

-- Gifts for battles that the player has won in a team
function sendLegionGifts() send(S_2_C_MUTI_NPC_ATTACK_INFO, i32(done(Task.Team)), i32(player.goals.legionGifts), u8(0)) end
on(C_2_S_ATTACK_MUTI_NPC_REWARD, function()
    local goals = player.goals
    for _, row in ipairs(tableOf("LegionGift")) do
        if row.giftLevel >= playerLevel() and goals.legionGifts < done(Task.Team) then
            goals.legionGifts = goals.legionGifts + 1
            grant(row)
            break
        end
    end
    sendLegionGifts()
end)

-- Achievements in a campaign. Each beaten army brings 25 points, and each challenge its own number.
local function sheetOf(campaign) return childrenOf(rowOf(tableOf("CampaignCfg"), campaign), "Achievement")[1] end
local function scoreIn(campaign)
    local score = 25 * #(player.passed[campaign] or {})
    for _, challenge in ipairs(childrenOf(sheetOf(campaign) or {}, "Challenge")) do
        if victoriesOver(campaign, challenge.objectId).won >= challenge.times then score = score + challenge.score end
    end
    return score
end
function achievementPoints()
    local sum = 0
    for campaign in pairs(player.passed) do sum = sum + scoreIn(campaign) end
    return sum
end
local function slots(list, size, width, write)
    local bytes = rows(u16, list, write)
    return bytes .. ("\0"):rep(2 + size * width - #bytes)
end
on(C_2_S_LOAD_ACHIEVEMENT, function(message)
    local campaign = message:u32()
    local score, sheet = scoreIn(campaign), sheetOf(campaign)
    -- The message has room for only a few armies. So send only those that the game shows.
    local function beaten(element)
        return filtered(childrenOf(sheet or {}, element), function(row) return holds(player.passed[campaign] or {}, row.objectId) end)
    end
    send(S_2_C_LOAD_ACHIEVEMENT, u32(score), u8(sheet and math.min(100, math.floor(100 * score / sheet.passScore)) or 0),
        slots(beaten("Record"), 10, 5, function(row) return u32(row.objectId), u8(victoriesOver(campaign, row.objectId).grade) end),
        slots(beaten("Challenge"), 16, 5, function(row) return u32(row.objectId), u8(math.min(255, victoriesOver(campaign, row.objectId).won)) end),
        slots(player.goals.achieved[campaign] or {}, 10, 4, function(score) return u32(score) end))
end)
on(C_2_S_DRAW_ACHIEVE_REWARD, function(message)
    local campaign, score = message:u32(), message:u32()
    local drawn, sheet = player.goals.achieved[campaign] or {}, sheetOf(campaign)
    local reward = sheet and rowOf(childrenOf(sheet, "Reward"), score, "needScore")
    if not reward or score > scoreIn(campaign) or holds(drawn, score) then return send(S_2_C_DRAW_ACHIEVE_REWARD, u8(1)) end
    drawn[#drawn + 1], player.goals.achieved[campaign] = score, drawn
    grant(reward)
    send(S_2_C_DRAW_ACHIEVE_REWARD, u8(0))
end)

-- The event of the table "BuiltIn" rewards a player who owns enough of certain goods.
on(C_2_S_LOAD_PLAYER_ACTIVITY_INFO, function()
    send(S_2_C_LOAD_PLAYER_ACTIVITY_INFO, u8(1), u32(math.max(0, eventEnd() - now())),
        rows(i16, player.goals.builtIn, function(row) return u32(row[1]), u32(row[2]) end))
end)
on(C_2_S_DRAW_ACTIVITY_REWARD, function(message)
    local ident = message:u32()
    local row, taken = rowOf(childrenOf(rowOf(tableOf("BuiltIn"), 1), "Rank"), ident), pairIn(player.goals.builtIn, ident)
    if not row or now() >= eventEnd() or taken[2] >= row.total or owned(row.costType) < row.rank then return end
    taken[2] = taken[2] + 1
    grant(row)
    send(S_2_C_DRAW_ACTIVITY_REWARD, u32(ident))
end)

-- The events `EveryStep` and `NewEveryStep` are step challenges. The game requests a draw in both with the same message,
-- which doesn't name the event. So both events share these steps and the player's progress.
local stepPrice, steps = 50, {
    { Silver, 5000, 0 }, { Food, 3000, 0 }, { Merit, 400, 0 }, { Item, 3, 1, 0, 0, 0 }, { Gold, 80, 0 }, { Prestige, 200, 0 },
    { Silver, 20000, 0 }, { Food, 9000, 0 }, { Item, 10, 1, 0, 0, 0 }, { Souls, 30, 0 }, { Merit, 1500, 0 }, { Gold, 200, 0 },
}
eventDetails[Activity.EveryStep] = json { cost_golden = stepPrice, vip_limit = 2, reward = steps }
eventDetails[Activity.NewEveryStep] = eventDetails[Activity.EveryStep]
on(C_2_S_ACTIVITY_DRAW_REWARD, function()
    local left = {}
    for place = 0, #steps - 1 do
        if not hasBit(player.goals.steps, place) then left[#left + 1] = place end
    end
    local place = left[math.random(math.max(1, #left))]
    if not place or player.vip < 2 or not trade({ Gold, stepPrice }, { unpack(steps[place + 1], 1, 2) }) then return end
    player.goals.steps = player.goals.steps + 2 ^ place
    send(S_2_C_ACTIVITY_DRAW_REWARD, u32(place))
    sendEvent(Activity.EveryStep)
    sendEvent(Activity.NewEveryStep)
end)
eventStatus[Activity.EveryStep] = function() return player.goals.steps end
eventStatus[Activity.NewEveryStep] = eventStatus[Activity.EveryStep]

-- Investments: the id, the price, the returned percentage, and the returned amount.
local plans = { { 1, 100, 150, 150 }, { 2, 500, 160, 800 }, { 3, 1000, 180, 1800 }, { 4, 3000, 200, 6000 } }
eventDetails[Activity.Investment] = json { plans = plans }
eventDetails[Activity.SilverInvestment] = eventDetails[Activity.Investment]
stock("investSilver", function() return player, "investSilver" end, sendStocks)
on(C_2_S_INVESTMENT_INFO, function(message)
    local kind = message:u8()
    send(S_2_C_INVESTMENT_INFO, u8(kind), u32(player.goals.invested[kind] or 0))
end)
on(C_2_S_BUY_INVESTMENT, function(message)
    local goals, kind, plan = player.goals, message:u8(), plans[message:u8()]
    local money = kind == Activity.Investment and Gold or "investSilver"
    local isBought = plan and goals.invested[kind] and not hasBit(goals.invested[kind], plan[1] - 1) and charge(money, plan[2])
    if isBought then
        goals.invested[kind] = goals.invested[kind] + 2 ^ (plan[1] - 1)
        table.insert(goals.returns, { money, plan[4] })
    end
    send(S_2_C_BUY_INVESTMENT, u8(kind), u8(isBought and 1 or 0))
end)

-- The gift for a login. `loginLimits` has how much gold the player must own, and the VIP level that he needs, to get
-- the gift once, twice or three times.
local loginLimits, loginGift = { ["1"] = { 0, 0 }, ["2"] = { 100, 3 }, ["3"] = { 300, 6 } }, { { Silver, 50, 1 }, { Merit, 100, 0 } }
eventDetails[Activity.NewLogin] = json { limit = loginLimits, reward = { ["1"] = loginGift } }
eventStatus[Activity.NewLogin] = function() return player.goals.hasLoginGift and -1 or 1 end
on(C_2_S_ACTIVITY_PAY_REWARD_APPSTORE, function(message)
    local times = message:u32()
    local limit = loginLimits[tostring(times)]
    if not limit or player.goals.hasLoginGift or player.gold < limit[1] or player.vip < limit[2] then return send(S_2_C_ACTIVITY_PAY_REWARD_APPSTORE_INFO, u32(0)) end
    player.goals.hasLoginGift = true
    for _, gift in ipairs(loginGift) do grant(gift[1], gift[3], gift[2] * times) end
    send(S_2_C_ACTIVITY_PAY_REWARD_APPSTORE_INFO, u32(times))
end)

-- The stages of the festival. Each one needs more points than the one before.
local festivalGifts = { "6x10,2x200", "6x3,2x50,3x10" }
local function festivalStage()
    local stage = player.goals.festivalStage
    return 300 * stage * stage, festivalGifts[stage % #festivalGifts + 1]
end
on(C_2_S_FESTIVAL_ACTIVITY_LOAD, function()
    local points, gifts = festivalStage()
    send(S_2_C_FESTIVAL_ACTIVITY_LOAD, i32(festivalPoints()), i32(points), text(1024, gifts))
end)
on(C_2_S_FESTIVAL_ACTIVITY_DRAW_REWARD, function(message)
    local points, gifts = festivalStage()
    if message:u32() ~= points or points > festivalPoints() then return send(S_2_C_FESTIVAL_ACTIVITY_DRAW_REWARD, u8(1)) end
    player.goals.festivalStage = player.goals.festivalStage + 1
    grant((gifts:gsub(",3x", ",3x1x")))
    send(S_2_C_FESTIVAL_ACTIVITY_DRAW_REWARD, u8(0))
end)

-- Gifts that the player gets only once, gifts for staying online, and gifts for the hours that he was away.
local Once, Online, Offline = 0, 1, 2
every(1, function() if player.link > 0 then player.minutesHere = player.minutesHere + 1 / 60 end end)
every(60, function() if player.link == 0 then player.goals.minutesAway = player.goals.minutesAway + 1 end end)
-- Returns the next gift, and the seconds until the player can take it. If the gift rewards time away from the game
-- (`Offline`), returns the rewarded hours instead of the seconds.
local function timeGift(kind)
    local goals, rows = player.goals, tableOf("OnlineReward", ({ [Once] = "OnceRewards", [Online] = "OnlineRewards", [Offline] = "OfflineRewards" })[kind])
    if kind == Offline then
        local hours = math.floor(math.min(60 * goals.minutesAway, rows[1].time) / 3600)
        return hours > 0 and rows[1] or nil, hours
    end
    local gift = rowOf(rows, kind == Once and goals.once or goals.online)
    return gift, gift and kind == Online and math.max(0, goals.onlineBegan + gift.time - secondsHere()) or 0
end
local function sendTimeGift(kind)
    local gift, value = timeGift(kind)
    send(S_2_C_ONLINE_REWARD_INDEX, u32(kind), u32(gift and gift.ident or 0), u32(value))
end
on(C_2_S_ONLINE_REWARD_BETA_INDEX, function() sendTimeGift(Once) end)
on(C_2_S_ONLINE_REWARD_INDEX, function() sendTimeGift(Online) end)
on(C_2_S_ONLINE_REWARD, function(message)
    local goals, kind = player.goals, message:u32()
    if kind > Offline then return end
    local gift, value = timeGift(kind)
    if not gift or kind == Online and value > 0 then return end
    local won = goods(gift)
    if kind == Once then
        goals.once = gift.ident + 1
    elseif kind == Online then
        goals.online, goals.onlineBegan = gift.ident + 1, secondsHere()
    else
        goals.minutesAway = 0
        for _, one in ipairs(won) do one.count = math.floor(one.count * playerLevel() / 200 * value) end
    end
    grant(won)
    send(S_2_C_ONLINE_REWARD_OK, u32(kind), u32(gift.ident))
end)

-- Vitality. What the player does often enough in a day brings points, or a reward at once.
local function vitalityTasks() return tableOf("Liveness141", "ItemList") end
local function vitality()
    local score = 0
    for _, row in ipairs(vitalityTasks()) do score = score + (done(row.task, "today") >= row.total and row.credit or 0) end
    return score
end
function payVitality(task, times)
    for _, row in ipairs(vitalityTasks()) do
        local count = done(task, "today")
        if row.task == task and row.rewardType and count >= row.total and count - times < row.total then grant(row.rewardType, row.rewardNum) end
    end
end
local function sendVitality()
    local own = player.goals.vitality
    send(S_2_C_VITALITY_INFO, u8(own.hasCheckedIn and 0 or 1), u32(own.days), u32(own.dayGifts), u32(vitality()), u32(own.scoreGifts),
        rows(u8, vitalityTasks(), function(row) return u8(row.ident), u8(math.min(row.total, done(row.task, "today"))) end))
end
on(C_2_S_VITALITY_LOAD, sendVitality)
unanswered(C_2_S_VITALITY_CHECKIN, function()
    local own = player.goals.vitality
    if own.hasCheckedIn then return end
    own.hasCheckedIn, own.days = true, own.days + 1
end)
local function vitalityChest(list, needs, has, taken)
    return function(message)
        local own, row = player.goals.vitality, rowOf(tableOf("Liveness141", list), message:u32(), needs)
        if not row or has() < row[needs] or hasBit(own[taken], row.ident - 1) then return end
        own[taken] = own[taken] + 2 ^ (row.ident - 1)
        grant(row)
    end
end
unanswered(C_2_S_VITALITY_TAKE_REWARD, vitalityChest("LivenessList", "credit", vitality, "scoreGifts"))
unanswered(C_2_S_VITALITY_TAKE_CHECKIN_REWARD, vitalityChest("CheckinList", "days", function() return player.goals.vitality.days end, "dayGifts"))

-- Red envelopes. These rounds begin 15 minutes apart. Each round has a type of goods, their whole amount, and the
-- number of envelopes.
local rounds, pause = { { Gold, 500, 20 }, { Silver, 90000, 30 }, { Merit, 8000, 40 }, { Gold, 2000, 50 }, { Food, 60000, 30 } }, 900
local function sinceRound(place) return now() - player.goals.rain.begins - pause * (place - 1) end
local function takenIn(place) -- the other players take an envelope every half minute
    local others = math.max(0, math.floor(sinceRound(place) / 30))
    return math.min(rounds[place][3], others + (rowOf(player.goals.rain.got, place - 1, 1) and 1 or 0))
end
every(60, function()
    if not eventRuns(Activity.RedEnvelopes) or sinceRound(#rounds) <= pause then return end
    player.goals.rain = { begins = now() + 300, got = {} }
    sendEvent(Activity.RedEnvelopes)
end)
eventAsked[Activity.RedEnvelopes] = function()
    local byTime = {}
    for place, round in ipairs(rounds) do byTime[("%d"):format(now() - sinceRound(place))] = round end
    eventDetails[Activity.RedEnvelopes] = json(byTime)
end
on(C_2_S_RED_PACKETS_INFO, function()
    send(S_2_C_RED_PACKETS_REWARD_INFO, rows(i16, player.goals.rain.got, function(got) return u32(got[1]), u32(got[2]) end))
    send(S_2_C_RED_PACKETS_INFO, rows(i16, rounds, function(_, place) return u32(takenIn(place)), u32(0) end))
end)
on(C_2_S_RED_PACKETS_GRAB, function(message)
    local index, got = message:u32(), player.goals.rain.got
    local round, since, amount = rounds[index + 1], sinceRound(index + 1), 0
    if round and since >= 0 and since < 600 and takenIn(index + 1) < round[3] and not rowOf(got, index, 1) then
        amount = math.floor(round[2] / round[3])
        got[#got + 1] = { index, amount }
        grant(round[1], amount)
    end
    send(S_2_C_RED_PACKETS_GRAB, u32(index), u32(round and round[1] or 0), i32(amount))
end)

atLogin(function()
    local goals = player.goals
    if goals.back.ends > 0 then sendBack() end
    sendLegionGifts()
    for kind = 0, 2 do sendTimeGift(kind) end
end)
