-- Tasks: those that lead through the game, those of the day, and the older ones of the day.
local Open, Accepted = 1, 2

start(function()
    player.tasks = { { id = 1, state = Accepted, finished = 1 }, { id = 11, state = Open, finished = 0 },
        { id = 12, state = Accepted, finished = 0 }, { id = 13, state = Open, finished = 0 } }
    player.dayTasks = { { type = 6, progress = 3, gain = { "silver", 500 } }, { type = 1, progress = 2, gain = { "merit", 40 } },
        { type = 7, progress = 4, gain = { "gold", 20 } }, { type = 10, progress = 0, gain = { "silver", 3000 } },
        { type = 20, progress = 0, gain = { "souls", 10 } }, { type = 62, progress = 0, gain = { "gold", 10 } },
        { type = 63, progress = 0, gain = { "prestige", 15 } } }
    player.doubleReward = 0
    player.dayTask = { stars = 3, id = 2, goal = 5, progress = 1, left = 10, free = 1 }
end)

local function find(list, key, value)
    for place, one in ipairs(list) do
        if one[key] == value then return one, place end
    end
end
local function gain(what, amount)
    player[what] = player[what] + amount
    sendStocks()
end

-- Each task that is done brings the next.
local gains = { [1] = { "silver", 1000 }, [11] = { "silver", 2000 }, [12] = { "merit", 50 }, [13] = { "food", 5000 },
    [14] = { "gold", 30 }, [15] = { "gold", 100 } }
local function row(task) return u16(task.id), u8(task.finished), u8(task.state) end
on(379, function() send(2397, rows(u8, player.tasks, row)) end)
on(381, function(message)
    local task, place = find(player.tasks, "id", message:u16())
    if not task or task.finished == 0 then return end
    table.remove(player.tasks, place)
    gain(unpack(gains[task.id]))
    local nextId, new = 14, {}
    if task.id == 14 then nextId = 15 end
    if task.id ~= 15 and not find(player.tasks, "id", nextId) then new[1] = { id = nextId, state = Open, finished = 0 } end
    for _, one in ipairs(new) do table.insert(player.tasks, one) end
    send(2399, u16(task.id), rows(u8, new, row))
end)
-- What has been accepted is done a minute later.
on({ 385, 386 }, function(message)
    local task = find(player.tasks, "id", message:u16())
    if not task then return end
    task.state = message.id == 385 and Accepted or Open
    after(60, function() task.finished = task.state == Accepted and 1 or 0 end)
end)

on(388, function()
    send(2407, u8(player.doubleReward), rows(i16, player.dayTasks, function(task) return u32(task.type), u32(task.progress) end))
end)
on(389, function(message)
    local type = message:u32()
    local task, place = find(player.dayTasks, "type", type)
    if not task or task.progress == 0 then return send(2408, u32(type), u8(0)) end
    table.remove(player.dayTasks, place)
    if player.doubleReward == 1 then player.gold = player.gold - 20 end
    gain(task.gain[1], task.gain[2] * (player.doubleReward + 1))
    send(2408, u32(type), u8(1))
end)
on(390, function()
    player.doubleReward = 1 - player.doubleReward
    send(2410, u8(player.doubleReward))
end)

on(380, function()
    local task = player.dayTask
    send(2398, u8(task.stars), u16(task.id), u8(task.goal), u8(task.progress), u8(task.left), u8(task.free))
end)
on(382, function()
    local task = player.dayTask
    task.id, task.goal, task.stars, task.progress, task.left = 5 - task.id, 1, 2, 0, task.left - 1
    gain("silver", 27000)
    giveItem(13)
    send(2400, u8(1), u32(13), u8(29), u32(2), u16(task.id), u8(task.goal), u8(task.stars))
end)
on(383, function()
    player.gold = player.gold - 10
    sendStocks()
    player.dayTask.progress, player.dayTask.stars = player.dayTask.goal, 5
    send(2401, u8(0), u8(5))
end)
on(384, function()
    local task = player.dayTask
    if task.free > 0 then task.free = task.free - 1 else gain("gold", -10) end
    task.id, task.goal, task.progress = 5 - task.id, 1, 0
    send(2402, u16(task.id), u8(task.goal))
end)
