-- The tavern: three guests, who come from a deck that is the same every day.
local General, Teacher = 2, 3
local tables = {
    { { 1, 1 }, { Teacher, 4 }, { General, 9 } }, { { 1, 2 }, { 1, 8 }, { Teacher, 5 } }, { { Teacher, 6 }, { General, 285 }, { 1, 1 } },
    { { 1, 9 }, { Teacher, 3 }, { Teacher, 7 } },
}
local lessons = { [3] = { 29, 1 }, [4] = { 27, 1 }, [5] = { 28, 2 }, [6] = { 7, 200 }, [7] = { 29, 2 }, [9] = { 27, 2 } }
-- During the feast the lantern maker has a thing, a lesson and silver.
eventDetails[31] = '{"9":{"1":{"6":[{"id":2}]},"2":{"7":[[27,2]]},"3":{"1":[[0,500]]}}}'
start(function()
    player.tavern = { progress = 85, city = 1, talks = 0, searches = 0, drinks = 0, table = 1, guest = { 0, 9 },
        pool = { [27] = 3, [28] = 0, [29] = 2, [7] = 250 } }
end)

local function guests() return rows(u8, player.tavern.guests or tables[player.tavern.table], function(one) return u8(one[1]), u32(one[2]) end) end
local function newGuests(progress)
    local tavern = player.tavern
    tavern.table, tavern.guests, tavern.progress = tavern.table % #tables + 1, nil, tavern.progress + progress
end
local function pay(gold)
    player.gold = player.gold - gold
    sendCharacter()
end
local function sendFree() send(2445, u32(player.tavern.searches), u32(player.tavern.drinks)) end
local function talk()
    local tavern = player.tavern
    if tavern.talks >= 6 then pay(math.min(5 * tavern.talks - 25, 50)) end
    tavern.talks = tavern.talks + 1
end
-- What the souls have gathered for the generals.
local function sendPool()
    local pool = player.tavern.pool
    send(2870, u32(pool[27]), u32(pool[28]), u32(pool[29]), u32(pool[7]))
end

on(421, function()
    local tavern = player.tavern
    sendFree()
    send(2439, u32(tavern.progress), u32(tavern.city), u32(tavern.talks), guests())
    sendPool()
end)
on(422, function()
    local tavern = player.tavern
    if tavern.searches >= 3 then pay(10) end
    tavern.searches, tavern.city = tavern.searches + 1, tavern.city % 2 + 1
    newGuests(5)
    sendFree()
    send(2440, u32(tavern.progress), u32(tavern.city), guests())
end)
on(424, function()
    local tavern = player.tavern
    if tavern.drinks >= 1 then pay(50) end
    tavern.drinks = tavern.drinks + 1
    newGuests(15)
    sendFree()
    send(2442, u32(tavern.progress), guests())
end)
on(428, function()
    local tavern = player.tavern
    if tavern.progress < 100 then return end
    tavern.progress, tavern.guests = tavern.progress - 100, { { 1, 10 } }
    send(2446, u32(tavern.progress), guests())
end)
on(423, function(message)
    local kind, id = message:u8(), message:u32()
    if kind ~= Teacher then talk() end
    if id == 9 and kind == 1 then kind = 4 end
    send(2441, u8(0), u16(player.tavern.talks), u8(kind), u32(id))
end)

local bonuses = { [7] = "soldiersLearnt", [27] = "leaderLearnt", [28] = "strengthLearnt", [29] = "intellectLearnt" }
local function learn(id, attribute, amount)
    local one, name = player.generals[id], bonuses[attribute]
    one[name] = (one[name] or 0) + amount
    return one[name]
end
on(425, function(message)
    local id, attribute, amount = message:u32(), unpack(lessons[message:u32()])
    if message:u8() == Teacher then talk() end
    send(2443, u32(id), u8(attribute), u32(learn(id, attribute, amount)), u32(player.tavern.talks))
end)
on(427, function(message)
    local id, attribute, amount = message:u32(), message:u32(), message:u32()
    local pool = player.tavern.pool
    if pool[attribute] < amount then return end
    pool[attribute] = pool[attribute] - amount
    learn(id, attribute, amount)
    send(2444, u32(id), u32(attribute), u32(amount))
end)

-- The plain panel, on which one guest stands at a time.
on(419, function()
    local tavern = player.tavern
    newGuests(0)
    tavern.guest = ({ { 1, 1 }, { 1, 2 }, { 0, 9 }, { 1, 8 } })[tavern.table]
    pay(10)
    send(2437, u8(tavern.guest[1]), u32(tavern.guest[2]))
end)
on(420, function()
    talk()
    send(2438, u8(0), u32(player.tavern.talks))
end)
