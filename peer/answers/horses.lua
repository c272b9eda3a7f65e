-- The stable. The replies can't express a refusal. If something isn't possible, the server sends the list of horses
-- instead.
local RushExperience, InspirationSeconds = 60, 3600
local places = { { level = 175, price = 1000 }, { level = 190, price = 2500 } }

local function entryOf(id) return rowOf(tableOf("Horses"), id) end
local function strengthOf(blood) return blood == 0 and 0 or rowOf(tableOf("HorseBlood"), blood).buffParam end
local function mostOf(horse) return entryOf(horse.id).star * entryOf(horse.id).starExp end
local function starsOf(horse) return math.min(math.floor(horse.exp / entryOf(horse.id).starExp), entryOf(horse.id).star) end
local function gain(horse, experience) horse.exp = math.min(horse.exp + experience, mostOf(horse)) end
local function inspired() return player.stable.inspiredUntil > now() and player.stable.inspired or 0 end

-- Returns the stable, after adding the training up to this minute. Each new star makes the generals stronger.
local function stable()
    local own, training, bonus, hasNewStar = player.stable, tableOf("HorseTraining"), 0, false
    for _, step in ipairs(tableOf("HorseTraining", "MainCityAdds")) do
        if step.level <= playerLevel() then bonus = step.percentage end
    end
    local perMinute = training.commonExp * (1 + bonus) + achievementPoints() / 100 +
        math.min(own.rushes * training.perRushAddsCommonExp, training.commonExpAddLimit)
    for _, horse in ipairs(own.horses) do
        local minutes = horse.since and math.floor((now() - horse.since) / 60) or 0
        if minutes > 0 then
            local inspiredMinutes = math.max(0, math.min(minutes, math.floor((own.inspiredUntil - horse.since) / 60)))
            local stars = starsOf(horse)
            horse.since = horse.since + 60 * minutes
            gain(horse, math.floor((minutes + inspiredMinutes * strengthOf(own.inspired) / 10000) * perMinute))
            hasNewStar = hasNewStar or starsOf(horse) > stars
        end
    end
    if hasNewStar then tellOnce(sendForce) end
    return own
end
every(60, stable)
local function horseOf(blood)
    for _, horse in ipairs(stable().horses) do
        if entryOf(horse.id).blood == blood then return horse end
    end
end

-- Returns the stars of all horses. Also counts the stars of the lower levels that a horse has left behind.
function horseStars()
    local stars = 0
    for _, horse in ipairs(stable().horses) do
        stars = stars + starsOf(horse)
        for _, former in ipairs(tableOf("Horses")) do
            if former.blood == entryOf(horse.id).blood and former.level < entryOf(horse.id).level then stars = stars + former.star end
        end
    end
    return stars
end

-- Returns what all horses add to each general: leadership, strength, intellect, the sum of the attributes for attack
-- and defence, and the sum of the extra attributes, which are the effects 8 to 10.
function horseBonuses()
    local sums, places = { 0, 0, 0, 0, 0 }, { [27] = 1, [28] = 2, [29] = 3, [8] = 5, [9] = 5, [10] = 5 }
    for _, horse in ipairs(stable().horses) do
        local entry = entryOf(horse.id)
        local attrs, stars = childrenOf(entry, "Attrs")[1], starsOf(horse)
        for _, name in ipairs { "LeaderAtk", "LeaderDef", "IntellectAtk", "IntellectDef", "StrengthAtk", "StrengthDef" } do
            sums[4] = sums[4] + attrs["base" .. name] + stars * attrs["addRate" .. name]
        end
        for _, effect in ipairs(childrenOf(entry, "ExtendAttr")[1] or {}) do
            local place = places[effect.effectType]
            if place then sums[place] = sums[place] + effect.value end
        end
    end
    return sums
end

function horseBonus(effect)
    local sum = 0
    for _, horse in ipairs(player.stable.horses) do
        local bonus = rowOf(childrenOf(entryOf(horse.id), "ExtendAttr")[1] or {}, effect, "effectType")
        sum = sum + (bonus and bonus.value or 0)
    end
    return sum
end

local function record(horse) return u32(horse.id) .. u64(horse.exp) .. u8(horse.since and 1 or 0) end
local function sendHorses()
    local own = stable()
    send(S_2_C_HORSE_INFO, u32(own.rushes), u32(own.rushes), u32(own.places), u32(achievementPoints()), rows(i16, own.horses, record))
end
local function sendInspiration() send(S_2_C_HORSE_INSPIRE, u32(inspired()), u32(player.stable.inspiredUntil)) end

local function isMet(condition)
    if condition.type == 0 then return playerLevel() >= condition.value end
    local asked = entryOf(condition.contentId)
    local horse = horseOf(asked.blood)
    return horse and (horse.id > asked.ident or horse.id == asked.ident and horse.exp >= condition.value * asked.starExp)
end
local function payRush()
    local own, prices = stable(), tableOf("HorseTraining", "TrainingPayment")
    local allowed = ({ 3, 5, 7, 9, 12, 15, 20, 25, 30, 40 })[player.vip + 1] or math.huge
    if own.rushes >= allowed or not charge(Gold, prices[math.min(own.rushes + 1, #prices)].cost) then return false end
    own.rushes = own.rushes + 1
    return true
end

start(function()
    player.stable = { horses = byPlayer({}, {}, { { id = 12, exp = 250 } }), places = 0, inspired = 0, inspiredUntil = 0 }
end)
daily(function() player.stable.rushes = 0 end)
atLogin(function() if inspired() ~= 0 then sendInspiration() end end)

on(C_2_S_HORSE_INFO, sendHorses)
on(C_2_S_HORSE_SINGLE_INFO, function(message) send(S_2_C_HORSE_SINGLE_INFO, record(horseOf(message:u32()) or { id = 0, exp = 0 })) end)
on(C_2_S_HORSE_UNLOCK, function(message)
    local entry = entryOf(message:u32())
    if not entry or entry.level ~= 0 or horseOf(entry.blood) then return sendHorses() end
    for _, condition in ipairs(childrenOf(entry, "UnlockCondition")[1] or {}) do
        if not isMet(condition) then return sendHorses() end
    end
    table.insert(player.stable.horses, { id = entry.ident, exp = 0 })
    send(S_2_C_HORSE_UNLOCK, u32(entry.ident))
end)
on(C_2_S_HORSE_LEVEL_UP, function(message)
    local id = message:u32()
    local horse = rowOf(stable().horses, id, "id")
    if not horse or horse.exp < mostOf(horse) or entryOf(id).nextID == 0 then return sendHorses() end
    horse.id, horse.exp = entryOf(id).nextID, 0
    send(S_2_C_HORSE_LEVEL_UP, u32(id), u32(horse.id))
end)
on(C_2_S_HORSE_TRAIN, function(message)
    local horse, busy = horseOf(message:u32()), 0
    for _, one in ipairs(player.stable.horses) do busy = busy + (one.since and 1 or 0) end
    if not horse or not horse.since and busy > player.stable.places then return sendHorses() end
    horse.since = not horse.since and now() or nil
    send(S_2_C_HORSE_TRAIN, u32(horse.id), u8(horse.since and 1 or 0))
end)
-- A rush gives this horse extra training. It can also make all horses train faster. So a horse that has all its stars
-- may rush, too.
on(C_2_S_HORSE_TRAIN_RUSH, function(message)
    local horse = horseOf(message:u32())
    if not horse or not horse.since or not payRush() then return sendHorses() end
    local rate = player.stable.rushes % 3 == 0 and 2 or 1
    gain(horse, RushExperience * rate)
    send(S_2_C_HORSE_TRAIN_RUSH, u32(horse.id), u64(horse.exp), u32(0), u32(0), u32(rate))
end)
on(C_2_S_HORSE_BUY_TRAIN_NUM, function()
    local place = places[player.stable.places + 1]
    if not place or playerLevel() < place.level or not charge(Gold, place.price) then return sendHorses() end
    player.stable.places = player.stable.places + 1
    send(S_2_C_HORSE_BUY_TRAIN_NUM, u32(player.stable.places))
end)
on(C_2_S_HORSE_INSPIRE, function(message)
    local blood = message:u32()
    local horse = horseOf(blood)
    local isGrown = horse and entryOf(horse.id).nextID == 0 and horse.exp >= mostOf(horse)
    if not isGrown or strengthOf(inspired()) > strengthOf(blood) or not payRush() then return sendHorses() end
    player.stable.inspired, player.stable.inspiredUntil = blood, now() + InspirationSeconds
    sendInspiration()
end)
