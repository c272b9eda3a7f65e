-- Training, rewards and skills of the generals.

-- Returns how many generals are training on land (0) or at sea (1).
function training(kind)
    local count = 0
    for _, one in pairs(player.generals) do
        if one.training[kind].ends > now() then count = count + 1 end
    end
    return count
end

-- The experience that a general needs to rise from this level to the next.
function experienceFrom(level) return rowOf(tableOf("Types", "MaxLimit"), 13).value * level * level end
-- Gives experience to generals. It can't raise them above the level of the main building.
function learn(generals, experience)
    local hasRisen, changes = false, {}
    for _, one in ipairs(generals) do
        one.exp = one.exp + experience
        while one.exp >= experienceFrom(one.level) and one.level < playerLevel() do
            one.exp, one.level, hasRisen = one.exp - experienceFrom(one.level), one.level + 1, true
        end
        one.exp = math.min(one.exp, experienceFrom(one.level))
        for field, value in pairs { [0] = one.exp, [1] = one.level, [5] = soldiersOf(one), [6] = mostSoldiers(one) } do
            changes[#changes + 1] = u32(one.id) .. u8(field) .. u32(value)
        end
    end
    send(S_2_C_UPDATE_GENARALINFO, rows(u8, changes, function(change) return change end))
    if hasRisen then sendForce() end
end

-- Returns the price of a training time or an intensity. `freeFrom` has the VIP levels from which the game shows a type as
-- free, so they must be the same as in src/state/general_training.cpp.
local function priceOf(row, freeFrom)
    return { row.costType, player.vip >= (freeFrom[row.ident] or math.huge) and 0 or row.cost }
end
on(C_2_S_ADD_TRAIN_GENERAL, function(message)
    local id, kind, intensity, time = message:u32(), message:u8(), message:u8(), message:u8()
    local length, way = rowOf(tableOf("Types", "TrainingTime"), time), rowOf(tableOf("Types", "TrainingIntensity"), intensity)
    if not trade({ priceOf(length, { [5] = 7, [6] = 10 }), priceOf(way, { [5] = 11 }) }, nil, Task.Train) then return end
    player.generals[id].training[kind] = { since = now(), ends = now() + 60 * length.value, time = time, intensity = intensity }
    send(S_2_C_ADD_GENERAL_RES, u32(id), u8(kind), u8(0), u8(training(kind)))
end)
on(C_2_S_OVER_TRAIN_GENERAL, function(message)
    local id, kind = message:u32(), message:u8()
    local training = player.generals[id].training[kind]
    training.ends = math.min(training.ends, now())
    send(S_2_C_OVER_GENERAL_RES, u32(id), u8(kind), u8(0))
end)
on(C_2_S_ADD_TRAIN_SOLT, function(message)
    local cost = 50 * player.trainSlots - 100
    if not charge(Gold, cost) then return send(S_2_C_ADD_TRAINSOLT_RES, u8(1), u8(player.trainSlots)) end
    player.trainSlots = player.trainSlots + message:u8()
    send(S_2_C_ADD_TRAINSOLT_RES, u8(0), u8(player.trainSlots))
end)

-- Training takes four hours for a level, divided by the intensity.
every(3600, function()
    for _, one in pairs(player.generals) do
        for kind, training in pairs(one.training or {}) do
            local needed = kind == 0 and experienceFrom(one.level) or neededAtSea(one)
            local experience = income(training, needed * training.intensity / 240, training.ends)
            if experience > 0 and kind == 0 then
                learn({ one }, experience)
                followTraining(one)
            end
            if experience > 0 and kind == 1 then learnAtSea(one, experience) end
        end
    end
end)

-- Raises a general by one level at once. The price in gold depends on how often the player has paid it today.
daily(function() player.flights = 0 end)
on(C_2_S_SUDDEN_FLIGHT, function(message)
    local one, kind, isForGold = player.generals[message:u32()], message:u8(), message:u8()
    if kind == 1 then return flightAtSea(one) end
    local price = isForGold == 1 and { Gold, math.min(10, player.flights + 1) }
        or { Merit, math.max(0, experienceFrom(one.level) - one.exp) / 120 }
    if not charge(price) then return end
    one.level, one.exp, player.flights = one.level + 1, 0, player.flights + isForGold
    send(S_2_C_UPDATE_GENARALINFO, u8(2), u32(one.id), u8(0), u32(0), u32(one.id), u8(1), u32(one.level))
    sendSoldiers(one)
    sendForce()
    send(S_2_C_SUDDLEN_RES, u8(0), u32(0):rep(3))
end)

-- The rewards that the player can give to a general: the experience that a reward brings, and the type of goods that it
-- costs. A reward without a type costs silver.
local rewards = {
    { exp = 20, material = 26 }, { exp = 30, material = 27 }, { exp = 40, material = 28 }, { exp = 25 }, { exp = 100, material = 36 },
}
on(C_2_S_REWARD_GENERAL, function(message)
    local id, prop = message:u32(), message:u32() + 1
    local given, one = rewards[prop], player.generals[id]
    local reward = one.reward
    if not charge(given.material and { given.material, 1 } or { Silver, 40000 }) then return end
    reward.exp = reward.exp + given.exp
    if reward.exp >= rowOf(tableOf("ArmiesLevel"), reward.level, "level").exp then
        reward.level, reward.exp = reward.level + 1, 0
        sendSoldiers(one)
        sendForce()
    end
    send(S_2_C_REWARD_GENERAL, u32(id), u32(reward.level), i32(reward.exp), u32(prop - 1), u32(given.material and owned(given.material) or 0))
end)

-- Cards raise the skills of generals. Cards with the id 17 fit every skill.
start(function()
    player.skillCards = byPlayer({}, { { 1, 12 }, { 2, 30 }, { 17, 40 } }, { { 1, 500 }, { 2, 500 }, { 3, 500 }, { 17, 500 } })
end)
function sendSkillCards()
    send(S_2_C_SKILL_CARD_INFO, rows(i16, player.skillCards, function(card) return i16(card[1]), i32(card[2]) end))
end
stock(SkillCard, function(id) return pairIn(player.skillCards, id) end, sendSkillCards)
atLogin(sendSkillCards)
on(C_2_S_GENERAL_SKILL_LEVEL_UP, function(message)
    local one, isCommon = player.generals[message:u32()], message:u8() == 1
    local id = isCommon and 17 or rowOf(tableOf("SkillUpgrade"), one.skill, "skillId").type
    local step = rowOf(tableOf("SkillUpgradeCost"), one.skillLevel + 1, "level")
    if not step or not charge(SkillCard, id, step.cost) then return end
    one.skillLevel = one.skillLevel + 1
    send(S_2_C_GENERAL_SKILL_LEVEL_UP, u32(one.id), u32(one.skillLevel), u8(0))
end)
