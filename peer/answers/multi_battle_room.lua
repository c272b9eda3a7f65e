-- Battles for cities. Every two minutes, legion 1 can attack up to two cities of other legions. But it only attacks a
-- city if the player is a member and takes part.
local contested, pause, coolDown, prize = { 28, 29, 30, 31, 33 }, 120, 5, 500

-- The id of a battle begins with that of the city: 2819 is a battle for city 28.
local function cityOf(room) return math.floor(room.id / 100) end
local function attacked()
    local cities = {}
    for _, city in ipairs(player.legionId == 1 and contested or {}) do
        if holderOf(city) > 1 and #cities < 2 then cities[#cities + 1] = city end
    end
    return cities
end
local function beginsAt() return math.floor(now() / pause + 1) * pause end
function sendCityBattles()
    local cities, time, year, season = attacked(), os.date("*t", beginsAt()), calendar()
    for _, city in ipairs(contested) do
        local holder = holderOf(city)
        send(S_2_C_MUTIL_BATTLE_MSG, u32(city), rows(u16, holds(cities, city) and { 100 * city + 19 } or {}, function(id)
            return u32(id), u32(year), u8(season), u8(time.hour), u8(time.min), u32(0), u32(holder), text(30, legionName(1)),
                text(30, legionName(holder))
        end))
    end
end

local function sendOwn(action)
    local counters = player.battleRoom.counters
    send(S_2_C_MUTIL_BATTLER_PLAYER_CHANGE, u8(0), u8(action), u8(1), text(36, player.name), u8(counters[1]), u8(counters[2]))
end
on(C_2_S_REQUEST_MUTI_BATTLE_ADD, function(message)
    player.watches.battleRoom = true
    player.battleRoom = { id = message:u32(), counters = { 0, 0 } }
    send(S_2_C_MUTIL_BATTLER_PVP_ADD_REP, u8(0), u32(player.battleRoom.id), u32(0), u8(0), u8(0), u32(0), u32(beginsAt() - now()))
    for side, teams in ipairs { famousSides(legions[holderOf(cityOf(player.battleRoom))]) } do
        if side <= 2 then
            send(S_2_C_MUTIL_BATTLER_PVP_ATTACKER_DATA, u8(0), u8(side), rows(u8, teams, function(lord, i) return text(36, lord.name),
                u8(i == 5 and 2 or 0), u8(0) end))
        end
    end
    sendOwn(0)
end)
unanswered(C_2_S_REQUEST_MUTI_BATTLE_EXIT, function() player.watches.battleRoom = nil end)
on(C_2_S_REQUEST_MUTIL_BATTLE_INSPIRE, function(message)
    local room, id, kind = player.battleRoom, message:u32(), message:u8() == 1 and 2 or 1
    if not room or room.id ~= id or now() < (room.inspiresAt or 0) or not charge(kind == 1 and { Silver, 2000 } or { Gold, 10 }) then
        return send(S_2_C_MUTIL_BATTLE_INSPIRE_REP, u8(1), u8(0), u32(0))
    end
    room.counters[kind], room.inspiresAt = room.counters[kind] + 1, now() + coolDown
    sendOwn(2)
    send(S_2_C_MUTIL_BATTLE_INSPIRE_REP, u8(0), u8(room.counters[1] + room.counters[2]), u32(coolDown))
end)

local function attack(city, inspirations, isWatching)
    local attackers, defenders = famousSides(legions[holderOf(city)])
    -- The player leads the attack. If he has no soldiers, nobody follows him, and he loses.
    if not hasSoldiers() then attackers = { name = attackers.name, country = attackers.country } end
    table.insert(attackers, 1, inspired(me(), 5 * inspirations))
    local gains = { { Merit, prize } }
    local report, isWon, lost = groupReport(attackers, defenders, { gains = gains })
    settleBattle(isWon, lost, isWatching and gains)
    if isWon then conquerCity(city) end
    if isWatching then return sendBattle(isWon, report) end
    local name = rowOf(tableOf("WorldMap"), city).name
    if not isWon then return writeLetter(name, "It could not be taken." .. losses(lost)) end
    writeLetter(name, "It is taken, and this is your share." .. losses(lost), gains)
end
function fightForCities()
    local room, isWatching = player.battleRoom, player.watches.battleRoom
    player.battleRoom = nil
    for _, city in ipairs(attacked()) do
        local isHere = room and cityOf(room) == city
        if isHere or hasSignedUp(city) then
            attack(city, isHere and room.counters[1] + room.counters[2] or 0, isHere and isWatching)
        end
    end
    if player.guild then player.guild.signed = {} end
    tellOnce(sendCityBattles)
end
every(pause, fightForCities)
