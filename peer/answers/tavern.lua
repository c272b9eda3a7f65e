-- The tavern and its guests. Each search and each round of drinks moves on to the next row of `tables`.
local Townsman, Officer, Teacher, Reveller = 1, 2, 3, 4
local tables = {
    { { 1, 1 }, { Teacher, 4 }, { Officer, 1458 } }, { { 1, 2 }, { 1, 8 }, { Teacher, 5 } }, { { Teacher, 6 }, { Officer, 1467 }, { 1, 1 } },
    { { 1, 9 }, { Teacher, 3 }, { Teacher, 7 } },
}
local lessons = { [3] = { 29, 1 }, [4] = { 27, 1 }, [5] = { 28, 2 }, [6] = { 7, 200 }, [7] = { 29, 2 }, [9] = { 27, 2 } }
-- During the event "Tavern feast", the lantern maker (9) gives an item, a lesson and silver.
eventDetails[Activity.TavernFeast] = '{"9":{"1":{"6":[{"id":2}]},"2":{"7":[[27,2]]},"3":{"1":[[0,500]]}}}'
start(function()
    player.tavern = { progress = 85, city = 1, table = 1, guest = { 0, 1458 },
        pool = { [27] = byPlayer(0, 3, 3), [28] = 0, [29] = byPlayer(0, 2, 2), [7] = byPlayer(0, 250, 250) } }
end)
daily(function() player.tavern.talks, player.tavern.searches, player.tavern.drinks = 0, 0, 0 end)

-- True if a general has been reborn. Only such generals can learn from a teacher.
local function hasPupils()
    for _, one in pairs(player.generals) do if one.rebirths > 0 then return true end end
end
-- Returns the guests who are there. The singer (8) replaces an officer whom the player already has or can recruit.
local function present()
    local list = {}
    for _, one in ipairs(player.tavern.guests or tables[player.tavern.table]) do
        if one[1] ~= Teacher or hasPupils() then list[#list + 1] = one[1] == Officer and isKnown(one[2]) and { Townsman, 8 } or one end
    end
    return list
end
local function guests() return rows(u8, present(), function(one) return u8(one[1]), u32(one[2]) end) end
local function goes(kind, id)
    local list = present()
    for place, one in ipairs(list) do
        if one[1] == kind and one[2] == id then table.remove(list, place) break end
    end
    player.tavern.guests = list
end
local function newGuests(progress)
    local tavern = player.tavern
    tavern.table, tavern.guests, tavern.progress = tavern.table % #tables + 1, nil, tavern.progress + progress
end
local function sendFree() send(S_2_C_TAVERN_FREE_EXPIRE_TIME, u32(player.tavern.searches), u32(player.tavern.drinks)) end
local function talk()
    local tavern = player.tavern
    if not trade({ Gold, tavern.talks < 6 and 0 or math.min(5 * tavern.talks - 25, 50) }, nil, Task.Tavern) then return false end
    tavern.talks = tavern.talks + 1
    return true
end
-- Gives the player what a guest offers. If the guest is an officer, the player can recruit him from now on. Silver,
-- merit and prestige grow with the player's level, except the silver from the reveller.
local function receive(kind, id)
    if kind == Officer then return grant(General, id) end
    if kind == Reveller then return grant { { Item, 2 }, { Silver, 500 } } end
    for _, reward in ipairs(childrenOf(rowOf(tableOf("NPCDialog150"), id), "Reward")) do
        local type = reward.costType
        grant((type == Silver or type == Merit or type == Prestige) and { type, 1, reward.value } or reward)
    end
end
-- Sends the attribute points that the player can give to his generals.
local function sendPool()
    local pool = player.tavern.pool
    send(S_2_C_GENERAL_SOUL_TAVERN_ATTRI, u32(pool[27]), u32(pool[28]), u32(pool[29]), u32(pool[7]))
end
local poolTypes = { [27] = 43, [28] = 44, [29] = 45, [7] = 46 }
for attribute, type in pairs(poolTypes) do stock(type, function() return player.tavern.pool, attribute end, sendPool) end

on(C_2_S_TAVERN_LOAD_TAVERN_INFO, function()
    local tavern = player.tavern
    sendFree()
    send(S_2_C_TAVERN_LOAD_TAVERN_INFO, u32(tavern.progress), u32(tavern.city), u32(tavern.talks), guests())
    sendPool()
end)
-- Returns how many searches and rounds of drinks are free each day. The dialog announces the same numbers as free
-- (CCTarvernDialog.cpp).
local function freeTurns()
    local level = playerLevel()
    return level < 210 and 3 or 6, level < 240 and 1 or level < 290 and 2 or 3
end
on(C_2_S_TAVERN_LOOK_FOR_OTHER_CITY, function()
    local tavern = player.tavern
    if tavern.searches >= freeTurns() and not charge(Gold, 10) then return end
    tavern.searches, tavern.city = tavern.searches + 1, tavern.city % 2 + 1
    newGuests(5)
    sendFree()
    send(S_2_C_TAVERN_LOOK_FOR_OTHER_CITY, u32(tavern.progress), u32(tavern.city), guests())
end)
on(C_2_S_TAVERN_INVITE_FOR_DRINK, function()
    local tavern = player.tavern
    if tavern.drinks >= select(2, freeTurns()) and not charge(Gold, 50) then return end
    tavern.drinks = tavern.drinks + 1
    newGuests(15)
    sendFree()
    send(S_2_C_TAVERN_INVITE_FOR_DRINK, u32(tavern.progress), guests())
end)
on(C_2_S_TAVERN_REQUEST_IMMORTAL, function()
    local tavern = player.tavern
    if tavern.progress < 100 then return end
    tavern.progress, tavern.guests = tavern.progress - 100, { { 1, 10 } }
    send(S_2_C_TAVERN_REQUEST_IMMORTAL, u32(tavern.progress), guests())
end)
on(C_2_S_TAVERN_TALK_WITH_NPC, function(message)
    local kind, id = message:u8(), message:u32()
    if kind ~= Teacher and not talk() then return send(S_2_C_TAVERN_TALK_WITH_NPC, u8(1), u16(player.tavern.talks), u8(kind), u32(id)) end
    if kind ~= Teacher then goes(kind, id) end -- a teacher stays, so that a general can learn from him
    if id == 9 and kind == Townsman and eventRuns(Activity.TavernFeast) then kind = Reveller end
    receive(kind, id)
    send(S_2_C_TAVERN_TALK_WITH_NPC, u8(0), u16(player.tavern.talks), u8(kind), u32(id))
end)

local bonuses = { [7] = "soldiersLearnt", [27] = "leaderLearnt", [28] = "strengthLearnt", [29] = "intellectLearnt" }
local function learn(id, attribute, amount)
    local one, name = player.generals[id], bonuses[attribute]
    one[name] = (one[name] or 0) + amount
    if attribute == 7 then sendSoldiers(one) end
    return one[name]
end
on(C_2_S_TAVERN_ALLOCATE_POINTS, function(message)
    local id, guest, kind = message:u32(), message:u32(), message:u8()
    if kind == Teacher then
        if not talk() then return end
        goes(kind, guest)
    end
    local attribute, amount = unpack(lessons[guest])
    send(S_2_C_TAVERN_ALLOCATE_POINTS, u32(id), u8(attribute), u32(learn(id, attribute, amount)), u32(player.tavern.talks))
end)
on(C_2_S_TAVERN_ATTRI_ADD, function(message)
    local id, attribute, amount = message:u32(), message:u32(), message:u32()
    if not chargeUntold(poolTypes[attribute], amount) then return end
    learn(id, attribute, amount)
    send(S_2_C_TAVERN_ATTRI_ADD, u32(id), u32(attribute), u32(amount))
end)

-- The simple panel of the tavern, which shows one guest at a time.
on(C_2_S_FLASH_TAVERN, function()
    local tavern = player.tavern
    if not charge(Gold, 10) then return end
    newGuests(0)
    tavern.guest = ({ { 1, 1 }, { 1, 2 }, { 0, 1467 }, { 1, 8 } })[tavern.table]
    if tavern.guest[1] == 0 and isKnown(tavern.guest[2]) then tavern.guest = { 1, 8 } end
    send(S_2_C_TAVERN_FLASH_RES, u8(tavern.guest[1]), u32(tavern.guest[2]))
end)
on(C_2_S_TALK_2_NPC, function()
    local guest, isPaid = player.tavern.guest, talk()
    if isPaid then receive(guest[1] == 0 and Officer or Townsman, guest[2]) end
    send(S_2_C_TAVERN_TALK_RES, u8(isPaid and 0 or 1), u32(player.tavern.talks))
end)
