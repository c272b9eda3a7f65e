-- The hunting ground. In a normal hunt, the player shoots at animals. The other hunts bring their rewards at once, and
-- can cost gold.
start(function() player.hunter = 0 end)
daily(function() player.hunts = 3 end)

on(C_2_S_HUNTING_COUNT_INFO, function() send(S_2_C_HUNTING_COUNT_INFO, u32(player.hunts), u32(player.hunter)) end)
on(C_2_S_HUNTING_SELECT_HUNTER, function(message)
    player.hunter = message:u32()
    send(S_2_C_HUNTING_SELECT_HUNTER, u32(player.hunter))
end)

local prices, shots = { 10, 30, 60 }, 70
local function animal(id) return rowOf(tableOf("Hunting", "Animals"), id) end
-- Returns a herd with at least as many hit points as the player has shots. Otherwise he could run out of animals.
local function herd()
    local kinds, animals, spent = { 1, 5, 2, 6, 1, 4, 3, 5, 2, 3 }, {}, 0
    while spent < shots do
        animals[#animals + 1] = kinds[#animals % #kinds + 1]
        spent = spent + animal(animals[#animals]).hp
    end
    return animals
end
local function teach(experience)
    local hunter = player.generals[player.hunter]
    if not hunter then return end
    local level, before = hunter.level, hunter.exp
    learn({ hunter }, experience)
    send(S_2_C_HUNTING_EXP, u32(hunter.id), u32((hunter.level > level or hunter.exp > before) and experience or 0))
end

on(C_2_S_HUNTING_START, function(message)
    local mode = message:u8()
    local isFree = mode == 0 or mode == 1 and (playerLevel() > 109 or player.vip > 1)
    local bag = { { Silver, 4000 * mode }, { Merit, 300 * mode }, { Orders, mode } }
    if player.hunts == 0 or not trade({ Gold, isFree and 0 or prices[mode] }, bag, Task.Hunt) then return end
    player.hunts, player.animals = player.hunts - 1, mode == 0 and herd() or {}
    if mode == 0 then return send(S_2_C_HUNTING_START, rows(u16, player.animals, u32)) end
    send(S_2_C_HUNTING_FINISH, u32(4000 * mode), u32(300 * mode), u32(mode))
    teach(50000 * mode)
end)

local function leaves(id) return takeOut(player.animals or {}, id) end
-- The player has killed an animal. All rewards except military orders are multiplied by his level.
on(C_2_S_HUNTING_ANIMAL_KILL, function(message)
    local id = message:u32()
    if not leaves(id) then return end
    for _, reward in ipairs(childrenOf(animal(id), "Reward")) do
        grant(reward.costType, reward.costType == Orders and 0 or 1, reward.value)
    end
    if player.hunter > 0 then teach(5000) end
end)
unanswered(C_2_S_HUNTING_ANIMAL_GETAWAY, function(message) leaves(message:u32()) end)
