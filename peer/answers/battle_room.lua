-- The room before a battle for a city. The player attacks beside the first legion, and the battle begins half a minute
-- after he has come in. An inspiration costs merit or gold.
local gathering, coolDown, prize = 30, 5, 500

-- Its number begins with the city, which its holder defends.
local function cityOf(room) return math.floor(room.id / 100) end
local function sides() return famousSides(legions[holderOf(cityOf(player.battleRoom))]) end
local function sendOwn(action)
    local counters = player.battleRoom.counters
    send(2255, u8(0), u8(action), u8(1), text(36, player.name), u8(counters[1]), u8(counters[2]))
end
on(250, function(message)
    player.watches.battleRoom = true
    player.battleRoom = { id = message:u32(), beginsAt = now() + gathering, counters = { 0, 0 } }
    send(2257, u8(0), u32(player.battleRoom.id), u32(0), u8(0), u8(0), u32(0), u32(gathering))
    for side, teams in ipairs { sides() } do
        if side <= 2 then
            send(2256, u8(0), u8(side), rows(u8, teams, function(lord, i) return text(36, lord.name), u8(i == 5 and 2 or 0), u8(0) end))
        end
    end
    sendOwn(0)
end)
unanswered(251, function() player.watches.battleRoom = nil end)
on(253, function(message)
    local room, id, kind = player.battleRoom, message:u32(), message:u8() == 1 and 2 or 1
    if not room or room.id ~= id or now() < (room.inspiresAt or 0) or not charge(kind == 1 and { Merit, 100 } or { Gold, 10 }) then
        return send(2253, u8(1), u8(0), u32(0))
    end
    room.counters[kind], room.inspiresAt = room.counters[kind] + 1, now() + coolDown
    sendOwn(2)
    send(2253, u8(0), u8(room.counters[1] + room.counters[2]), u32(coolDown))
end)
every(1, function()
    if not player.battleRoom or now() < player.battleRoom.beginsAt then return end
    local attackers, defenders = sides()
    local city, counters = cityOf(player.battleRoom), player.battleRoom.counters
    player.battleRoom = nil
    table.insert(attackers, 1, inspired(me(), 5 * (counters[1] + counters[2])))
    local gains, isWatching = { { Merit, prize } }, player.watches.battleRoom
    local report, isWon, lost = groupReport(attackers, defenders, { gains = gains })
    settleBattle(isWon, lost, isWatching and gains)
    if isWon then conquerCity(city) end
    if isWatching then return sendBattle(isWon, report) end
    if isWon then writeLetter("The city", "It is taken, and this is your share.", gains) end
end)
