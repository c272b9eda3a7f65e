-- The tasks that lead through the game, the daily tasks, and an older kind of daily tasks.
local Open, Accepted = 1, 2

start(function()
    player.tasks = { { id = 1, state = Accepted, finished = 0 }, { id = 11, state = Open, finished = 0 },
        { id = 12, state = Accepted, finished = 0 }, { id = 13, state = Open, finished = 0 } }
    player.tasksToCome = { 16, 17, 18, 19, 4, 15, 5, 6, 7, 8, 9, 14 }
    player.doubleReward = 0
    player.dayTask = { stars = 3, id = 2, goal = 5 }
    player.counts.dayTask = player.kind ~= "beginner" and { [Task.Strengthen] = 1 } or {}
end)
daily(function() player.todaysTasks, player.dayTask.left, player.dayTask.free = { 6, 1, 7, 10, 20, 62, 63 }, 10, 1 end)

-- The conditions of the tasks that lead through the game. The player may fulfil a condition before he gets its task.
local function hasBeaten(campaign, army) return holds(player.passed[campaign] or {}, army) end
local aims = {
    [1] = function() return playerLevel() >= 2 end,
    [4] = function() return hasBeaten(13, 2) end,
    [5] = function() return #fighting() >= 4 end,
    [6] = function() return hasBeaten(32, 2) end,
    [7] = function() return playerLevel() >= 40 end,
    [8] = function() return hasBeaten(52, 2) end,
    [9] = function() return done(Task.Arena) > 0 end,
    [11] = function() return done(Task.Strengthen) > 0 end,
    [12] = function() return hasBeaten(1, 83) end,
    [13] = function() return done(Task.Harvest) >= 2 end,
    [16] = function() return hasBeaten(2, 5) end,
    [17] = function() return done(Task.Recruit) >= 2 end,
    [18] = function() return playerLevel() >= 10 end,
    [19] = function() return hasBeaten(3, 3) end,
    [14] = function() return player.harem.wife > 0 and player.children[1] and player.children[1].born <= now() end,
    [15] = function() return hasBeaten(10002, 3) end,
}
local function row(task)
    if aims[task.id]() then task.finished = 1 end
    return u16(task.id), u8(task.finished), u8(task.state)
end
on(C_2_S_LOAD_MAIN_TASK, function() send(S_2_C_LOAD_MAIN_TASK, rows(u8, player.tasks, row)) end)
-- Rewards a finished task, and replaces it with the next one if there is one.
on(C_2_S_DRAW_MAIN_TASK_REWARD, function(message)
    local task, place = rowOf(player.tasks, message:u16(), "id")
    if not task or task.finished == 0 then return end
    table.remove(player.tasks, place)
    grant((rowOf(tableOf("Task"), task.id)))
    local new = {}
    if #player.tasksToCome > 0 then
        new[1] = { id = table.remove(player.tasksToCome, 1), state = Open, finished = 0 }
        table.insert(player.tasks, new[1])
    end
    send(S_2_C_DRAW_MAIN_TASK_REWARD, u16(task.id), rows(u8, new, row))
end)
unanswered({ C_2_S_ACCEPT_MAIN_TASK, C_2_S_CANCEL_MAIN_TASK }, function(message)
    local task = rowOf(player.tasks, message:u16(), "id")
    if task then task.state = message.id == C_2_S_ACCEPT_MAIN_TASK and Accepted or Open end
end)

on(C_2_S_LOAD_NEW_DAY_TASK, function()
    send(S_2_C_LOAD_NEW_DAY_TASK, u8(player.doubleReward), rows(i16, player.todaysTasks, function(type) return u32(type),
        u32(done(type, "today")) end))
end)
on(C_2_S_DRAW_NEW_DAY_TASK_REWARD, function(message)
    local type = message:u32()
    local entry = rowOf(tableOf("Task"), type, "taskType")
    if not holds(player.todaysTasks, type) or done(type, "today") < entry.targetNum then return send(S_2_C_DRAW_NEW_DAY_TASK_REWARD,
        u32(type), u8(0)) end
    local reward, isDouble = childrenOf(entry, "Reward")[1], player.doubleReward == 1
    if not trade({ Gold, isDouble and 20 or 0 }, { reward, isDouble and reward or nil }) then return send(S_2_C_DRAW_NEW_DAY_TASK_REWARD,
        u32(type), u8(0)) end
    takeOut(player.todaysTasks, type)
    send(S_2_C_DRAW_NEW_DAY_TASK_REWARD, u32(type), u8(1))
end)
on(C_2_S_TASK_SELECT_DOUBLE_REWARD, function()
    player.doubleReward = 1 - player.doubleReward
    send(S_2_C_TASK_SELECT_DOUBLE_REWARD, u8(player.doubleReward))
end)

local function progress(task) return task.isPaid and task.goal or math.min(task.goal, done(rowOf(tableOf("Task"), task.id).taskType, "dayTask")) end
local function newDayTask(task, stars)
    task.id, task.goal, task.stars, task.isPaid = 5 - task.id, 1, stars, nil
    countAnew("dayTask")
end
on(C_2_S_LOAD_DAY_TASK, function()
    local task = player.dayTask
    send(S_2_C_LOAD_DAY_TASK, u8(task.stars), u16(task.id), u8(task.goal), u8(progress(task)), u8(task.left), u8(task.free))
end)
on(C_2_S_DRAW_DAY_TASK_REWARD, function()
    local task = player.dayTask
    if progress(task) < task.goal or task.left == 0 then return end
    local rewards = childrenOf(rowOf(tableOf("Task"), task.id), "Reward")
    local reward = rewards[math.min(task.goal, #rewards)]
    grant { { reward.costType, 1, reward.value }, { Item, 13 }, { 29, 1, 2 } }
    newDayTask(task, 2)
    task.left = task.left - 1
    send(S_2_C_DRAW_DAY_TASK_REWARD, u8(1), u32(13), u8(29), u32(2), u16(task.id), u8(task.goal), u8(task.stars))
end)
on(C_2_S_COMPLETE_TASK_IMMEDIATELY, function()
    if not charge(Gold, 10) then return send(S_2_C_COMPLETE_TASK_IMMEDIATELY, u8(1), u8(player.dayTask.stars)) end
    player.dayTask.isPaid, player.dayTask.stars = true, 5
    send(S_2_C_COMPLETE_TASK_IMMEDIATELY, u8(0), u8(5))
end)
on(C_2_S_REFRESH_DAY_TASK, function()
    local task = player.dayTask
    if task.free == 0 and not charge(Gold, 10) then return end
    task.free = math.max(0, task.free - 1)
    newDayTask(task, task.stars)
    send(S_2_C_REFRESH_DAY_TASK, u16(task.id), u8(task.goal))
end)
