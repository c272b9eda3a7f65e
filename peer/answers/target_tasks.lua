-- The goals of a new player. The game shows three at a time. The server sends them whenever one changes.
start(function()
    player.targets = {}
    for i, id in ipairs(byPlayer({ 101, 102, 103, 105, 106, 104 }, { 101, 102, 103, 104 }, {})) do
        player.targets[i] = { id = id, status = player.kind == "newcomer" and id == 101 and 1 or 0 }
    end
end)

local function shown() return { player.targets[1], player.targets[2], player.targets[3] } end
local function sendTargets() send(S_2_C_LOAD_NEW_TASK, rows(u8, shown(), function(task) return u16(task.id), u8(task.status) end)) end
atLogin(function() if #player.targets > 0 then sendTargets() end end)

function reachTarget(taskType)
    for _, task in ipairs(shown()) do
        if task.status == 0 and rowOf(tableOf("Task"), task.id).taskType == taskType then
            task.status = 1
            sendTargets()
        end
    end
end

on(C_2_S_DRAW_NEW_TASK_REWARD, function(message)
    local task, place = rowOf(player.targets, message:u16(), "id")
    if not task or task.status ~= 1 then return end
    table.remove(player.targets, place)
    grant((rowOf(tableOf("Task"), task.id)))
    send(S_2_C_DRAW_NEW_TASK_REWARD, u16(task.id))
    sendTargets()
end)
