-- The five soul beasts, and the stars of the older soul dialog. `onTheWire` is the order of the beasts in messages.
-- `player.beasts` has the order of the table "Souls" instead.
local Locked, UnlockSeconds = -1, 20
local onTheWire = { 1, 2, 4, 3, 5 }
local opponents = { "Dragon spirit", "Tiger spirit", "Turtle spirit", "Phoenix spirit" }

start(function()
    local isVeteran = player.kind == "veteran"
    player.beasts = isVeteran and { 210, 420, 160, 90, 0 } or { 0, 0, 0, 0, 0 }
    player.soulLock = isVeteran and now() - 3600 or Locked
end)

local function five(values)
    local bytes = ""
    for _, beast in ipairs(onTheWire) do bytes = bytes .. i32(values[beast]) end
    return bytes
end
local function sendSouls() send(S_2_C_GENERAL_SOUL_INFO, five(player.beasts), i32(player.soulLock)) end
local function isUnlocked() return player.soulLock ~= Locked and player.soulLock <= now() end

local function stepsOf(beast) return childrenOf(rowOf(tableOf("Souls"), beast), "Level") end
local function levelOf(beast)
    local level = 0
    for _, step in ipairs(stepsOf(beast)) do
        if player.beasts[beast] >= step.exp then level = step.ident end
    end
    return level
end

function soulLevels()
    local levels = 0
    for beast = 1, 5 do levels = levels + levelOf(beast) end
    return levels
end
-- Returns what the first four beasts add in the formula for the fight force. The fifth beast adds soldiers instead.
function soulBonus() return 10 * (soulLevels() - levelOf(5)) end
function soulSoldiers()
    local step = stepsOf(5)[levelOf(5)]
    return step and step.value or 0
end

-- Gives each point of experience to a random beast.
local function scatter(points)
    local gains = { 0, 0, 0, 0, 0 }
    for _ = 1, points do
        local beast = math.random(5)
        gains[beast], player.beasts[beast] = gains[beast] + 1, player.beasts[beast] + 1
    end
    send(S_2_C_GENERAL_SOUL_EQUIP_INFO, five(gains), u32(0))
    sendSouls()
    sendSoldiers()
end

on(C_2_S_GENERAL_SOUL_INFO, sendSouls)
on(C_2_S_GENERAL_SOUL_WORSHIP, function()
    player.soulLock = player.soulLock == Locked and now() + UnlockSeconds or Locked
    sendSouls()
end)
on(C_2_S_GENERAL_SOUL_LEVELUP, function(message)
    local count = message:u32()
    if count == 0 or not charge(Souls, 5 * count) then return sendSouls() end
    scatter(count)
end)
-- Takes the experience of all beasts and distributes it anew. A beast that the player names keeps its experience.
on(C_2_S_GENERAL_SOUL_RESET, function(message)
    local spared = rowOf(tableOf("Souls"), message:u32(), "costType")
    local levels, points = 1 + soulLevels(), 0
    local price = { { Silver, 10 * playerLevel() * levels * levels }, { Gold, spared and 10 * levelOf(spared.ident) or 0 } }
    if not isUnlocked() or not charge(price) then return sendSouls() end
    for beast = 1, 5 do
        if not spared or beast ~= spared.ident then points, player.beasts[beast] = points + player.beasts[beast], 0 end
    end
    scatter(points)
end)

-- Sends the levels and experience for CCAppendGeneralSoulDialog. For every beast, this dialog looks up the next level
-- in the first beast's list of levels. So convert the experience to the scale of that list.
on(C_2_S_GENERAL_SOUL_EQUIP_INFO, function()
    local packed = {}
    for beast = 1, 5 do
        local level = levelOf(beast)
        local next, scale = stepsOf(beast)[level + 1], stepsOf(1)[level + 1]
        packed[beast] = level + 256 * (next and math.floor(player.beasts[beast] * scale.exp / next.exp) or 0)
    end
    send(S_2_C_GENERAL_SOUL_EQUIP_INFO, five(packed), u32(0))
end)

-- The player pays souls to attack a star. With protection, which costs gold, he always wins.
on(C_2_S_GENERAL_SOUL_ATTACK, function(message)
    local number, isProtected = message:u32(), message:u8() == 1
    local star = tableOf("Stars")[number]
    if not star or not charge { { Souls, star.needSoul }, { Gold, isProtected and 10 or 0 } } then return sendSouls() end
    local place = (number - 1) % 4 + 1
    local isWon, report = fightOut(me(), { name = opponents[place], level = 24 * number, force = isProtected and 0 or nil })
    if isWon then player.beasts[onTheWire[place]] = player.beasts[onTheWire[place]] + math.floor(star.needSoul / 5) end
    send(S_2_C_GENERAL_SOUL_Battle, u64(report), u32(isWon and 1 or 0), text(36, opponents[place]))
    sendSouls()
end)
