-- The board game. The squares follow each other in the order of their ids.
local Squares, Stake, BuffSteps, TollFree, DoubleToll = 24, 100000, 20, 3, 4

start(function()
    local function inn(id, lord, times) return { id = id, owner = lords[lord].name, times = times, income = 4200 * times, ends = now() + 7200 } end
    player.travel = { step = 0, buff = 0, buffUsed = 0, isDone = true, cash = 0,
        inns = { inn(3, 12, 1), inn(9, 80, 2), inn(21, 90, 1) },
        news = { { rival = lords[20].name, isDefender = true, isLost = true, amount = 300 } } }
end)
daily(function() player.travel.throws, player.travel.bought, player.travel.forced = 36, 0, 0 end)

local function square() return rowOf(tableOf("RichMap142"), player.travel.step + 1, "id") end
local function innHere() return rowOf(player.travel.inns, square().id, "id") end
local function price(times) return 5 * math.min(times + 1, 4) end
local function flag(isSo) return u8(isSo and 1 or 0) end
local function sum(dice) return dice[1] + dice[2] + dice[3] end
local function packed(dice) return u32(dice and dice[1] * 65536 + dice[2] * 256 + dice[3] or 0) end
local function rewardRow(one) return u32(one[1]), u32(one[2]) end
function travelDie() return math.random(6) end

on(C_2_S_ENTER_TRAVEL_WORLD, function()
    local t = player.travel
    local inns = rows(function() return "" end, t.inns, function(inn)
        return u32(inn.id), u32(inn.ends), u32(inn.income), u16(inn.times), text(36, inn.owner)
    end)
    send(S_2_C_ENTER_TRAVEL_WORLD, i16(t.step), u32(t.buff + 16 * t.buffUsed), i16(t.throws), u16(#t.inns), u32(t.bought), u32(t.forced),
        flag(t.isDone and not t.mayTake), packed(t.banker), packed(t.dice), u32(t.cash), flag(t.banker), flag(t.hasLap), inns)
end)

-- Throwing the dice, and the reward for a lap

local function walk(steps)
    local t = player.travel
    t.throws, t.hasLap = t.throws - 1, t.hasLap or t.step + steps >= Squares
    t.step, t.isDone, t.mayTake, t.banker, t.dice = (t.step + steps) % Squares, false, false, nil, nil
    t.buffUsed = t.buffUsed + steps
    if t.buff == 0 or t.buffUsed >= BuffSteps then t.buff, t.buffUsed = 0, 0 end
    did(Task.Travel)
    return steps
end
on(C_2_S_PLAY_DICE, function() send(S_2_C_PLAY_DICE, u8(player.travel.throws > 0 and walk(travelDie()) or 0), u32(0)) end)
on(C_2_S_FORCE_FORWARD, function(message)
    local t, steps = player.travel, message:u8()
    if t.throws < 1 or steps < 1 or steps > 6 or not charge(Gold, price(t.forced)) then return send(S_2_C_FORCE_FORWARD, u8(0)) end
    t.forced = t.forced + 1
    send(S_2_C_FORCE_FORWARD, u8(walk(steps)))
end)
on(C_2_S_TRAVEL_BUY_TIMES, function()
    local t = player.travel
    if not charge(Gold, price(t.bought)) then return send(S_2_C_TRAVEL_BUY_TIMES, u8(0)) end
    t.bought, t.throws = t.bought + 1, t.throws + 1
    send(S_2_C_TRAVEL_BUY_TIMES, u8(1))
end)
on(C_2_S_GET_TERMINAL_REWARD, function()
    local rewards = player.travel.hasLap and { { Silver, 500 * playerLevel() }, { Merit, 2000 }, { RewardOrders, 10 } } or {}
    player.travel.hasLap = false
    grant(rewards)
    send(S_2_C_ARRIVE_TERMINAL, rows(u16, rewards, rewardRow))
end)

-- Squares. The effect of a square comes once for each throw. If the game requests it again, the server doesn't answer.

local function settles(element)
    if player.travel.isDone or square().element ~= element then return false end
    player.travel.isDone = true
    return true
end
local function payToll(kind, toll)
    local t, inn = player.travel, innHere()
    if not inn or inn.owner == player.name or kind == 0 and t.buff == TollFree then toll = 0 end
    local factor = t.buff == DoubleToll and 2 or 1
    toll = math.min(toll, math.floor(owned(Silver) / factor))
    charge(Silver, toll * factor)
    if inn then inn.income = inn.income + toll * factor end
    t.mayTake = true
    send(S_2_C_PAY_TAXES, u8(kind), u32(square().id), i32(inn and inn.times or 0), i32(-toll), text(36, inn and inn.owner))
end
local outcomes = {
    Inn = function(here) payToll(0, 50000 * here.size) end,
    BlackInn = function(here) payToll(1, math.floor(math.random(500, 1500) * here.coefficient)) end,
    Treasure = function(here)
        local amount = here.value * (here.multy ~= 0 and here.multy * playerLevel() or 1)
        grant(here.costType, amount)
        send(S_2_C_MEET_TREASURE, u32(here.costType), u32(amount))
    end,
    Adventure = function()
        local people = tableOf("RichNPC")
        local person = people[(travelDie() - 1) % #people + 1]
        grant(person)
        send(S_2_C_MEET_ADVENTURE, u32(person.ident))
    end,
    Relay = function(here)
        player.travel.throws = player.travel.throws + here.times
        send(S_2_C_ARRIVE_STAGE, u32(here.times))
    end,
    Buff = function()
        player.travel.buff, player.travel.buffUsed = (travelDie() - 1) % 4 + 1, 0
        send(S_2_C_MEET_BUFF, u8(player.travel.buff))
    end,
    KaoShang = function(here)
        grant(RewardOrders, here.value)
        send(S_2_C_MEET_REWARD_ORDER, u32(here.value))
    end,
}
unanswered(C_2_S_GET_TRAVEL_RESULT, function()
    local here = square()
    if outcomes[here.element] and settles(here.element) then outcomes[here.element](here) end
end)

-- Inns

local function takeInn()
    local inns, inn = player.travel.inns, innHere()
    if not inn then
        inn = { id = square().id, times = 0 }
        inns[#inns + 1] = inn
    end
    inn.owner, inn.times, inn.income, inn.since, inn.ends = player.name, inn.times + 1, 0, now(), now() + Day
    send(S_2_C_TRAVEL_CHANGE_OWNER, u32(inn.id), text(36, inn.owner))
end
-- The guests of an inn pay its owner. When his time is over, the inn goes to an invented lord.
every(600, function()
    for _, inn in ipairs(player.travel.inns) do
        local here = rowOf(tableOf("RichMap142"), inn.id, "id")
        local amount = income(inn, here.element == "Inn" and 100 * here.size or 20 * here.coefficient, inn.ends)
        inn.income = inn.income + amount
        if amount > 0 and inn.owner == player.name then grant(Silver, amount) end
        if inn.ends <= now() then
            inn.owner, inn.times, inn.income, inn.ends = lords[7 * inn.id % #lords + 1].name, 1, 0, now() + Day
            -- First send an empty owner, which resets the price in the game. Otherwise the new owner would double it.
            send(S_2_C_TRAVEL_CHANGE_OWNER, u32(inn.id), text(36))
            send(S_2_C_TRAVEL_CHANGE_OWNER, u32(inn.id), text(36, inn.owner))
        end
    end
end)
on(C_2_S_BUY_HOTEL, function()
    local times = innHere() and innHere().times or 0
    if square().element ~= "Inn" or not player.travel.mayTake or times > 10 or not charge(Silver, 20000 * 2 ^ times) then
        return send(S_2_C_BUY_HOTEL, u8(0))
    end
    player.travel.mayTake = false
    send(S_2_C_BUY_HOTEL, u8(1))
    takeInn()
end)
on(C_2_S_BLACK_SHOP_MSG, function()
    send(S_2_C_TRAVEL_BLACKSHOP_MSG, rows(u16, player.travel.news, function(one)
        local report = one.isDefender and battleReport(one.rival, me(), one.isLost) or battleReport(me(), one.rival, not one.isLost)
        return text(36, one.rival), flag(one.isDefender), flag(one.isLost), u32(one.amount), u64(report)
    end))
end)

-- Battles

local function fight(enemy, gains)
    local isWon, report = fightOut(me(), enemy, { gains = gains })
    sendBattle(isWon, report)
    return isWon
end
local function attackBlackInn()
    local t, holder = player.travel, innHere() and lordNamed(innHere().owner) or { name = "The innkeeper", level = 30 }
    t.mayTake = false
    local isWon = fight(holder)
    table.insert(t.news, 1, { rival = holder.name, isLost = not isWon, amount = 0 })
    t.news[21] = nil
    if not isWon then return end
    for i = #t.inns, 1, -1 do
        if t.inns[i].owner == player.name and rowOf(tableOf("RichMap142"), t.inns[i].id, "id").element == "BlackInn" then
            send(S_2_C_TRAVEL_CHANGE_OWNER, u32(table.remove(t.inns, i).id), text(36))
        end
    end
    takeInn()
end
unanswered(C_2_S_TRAVEL_BATTLE, function(message)
    local kind = message:u8()
    if kind == 3 and square().element == "BlackInn" and player.travel.mayTake then
        attackBlackInn()
    elseif kind == 4 and settles("Robber") then
        if fight({ name = "Robber", level = 30 }, goods(Merit, 50 * playerLevel())) then send(S_2_C_GET_ROBBER_REWARD) end
    elseif kind == 7 and settles("Animal") then
        local rewards = { { 25 + square().size, 5 } }
        if fight({ name = "Wild beast", level = 20 }, goods(rewards)) then send(S_2_C_GET_ANIMAL_REWARD, rows(u16, rewards, rewardRow)) end
    end
end)

-- The casino. It keeps what the player has won until he claims it. Only a win with three equal dice is paid out at
-- once.

local function throwThree(thrower)
    local dice = { travelDie(), travelDie(), travelDie() }
    send(S_2_C_GAMBLE, u8(thrower), u8(dice[1]), u8(dice[2]), u8(dice[3]), u32(0))
    return dice
end
unanswered(C_2_S_GAMBLE, function(message)
    local t = player.travel
    if message:u8() == 0 then
        if settles("Casino") then t.banker = throwThree(0) end
    elseif t.banker and not t.dice then
        local dice, banker = throwThree(1), sum(t.banker)
        local base = math.max(banker, 6)
        local win = math.floor(((sum(dice) - base) * 50000 + base * 100000) * playerLevel() / 200) + 300000
        if sum(dice) <= banker then
            local loss = math.min(Stake, owned(Silver))
            t.banker = nil
            charge(Silver, loss)
            send(S_2_C_WIN_GAMBLE, u8(0), i32(-loss))
        elseif dice[1] == dice[2] and dice[2] == dice[3] then
            t.banker = nil
            grant(Silver, 2 * win)
            send(S_2_C_WIN_GAMBLE, u8(1), i32(2 * win))
        else
            t.dice, t.cash = dice, t.cash + win
            send(S_2_C_WIN_GAMBLE, u8(0), i32(win))
        end
    end
end)
unanswered(C_2_S_GET_GAMBLE_CASH, function()
    local t = player.travel
    local cash = t.cash
    t.cash, t.banker, t.dice = 0, nil, nil
    if cash == 0 then return end
    grant(Silver, cash)
    send(S_2_C_WIN_GAMBLE, u8(0), i32(cash))
end)
