-- The player's portraits and titles, the rankings, and gift codes.
start(function()
    player.portrait = { type = 1, id = 1, bought = {}, special = byPlayer({}, {}, { 3, 4 }) }
    player.titles = { worn = byPlayer(0, 0, 2), levels = byPlayer({ 0, 0, 0 }, { 1, 0, 0 }, { 2, 3, 5 }) }
    player.giftCodes = {}
end)

local function sendPortrait() send(3704, u16(player.portrait.type), u16(player.portrait.id)) end
local function sendBought() send(3707, rows(u32, player.portrait.bought, u32)) end
atLogin(sendPortrait)

on(1434, function()
    send(3703, rows(u16, player.portrait.special, u16))
    sendBought()
end)
on(1435, function(message)
    local own, type, id = player.portrait, message:u16(), message:u16()
    if type <= 2 or type == 5 and holds(own.bought, id) or holds(own.special, type) then own.type, own.id = type, id end
    sendPortrait()
end)
on(1438, function(message)
    local id = message:u32()
    local head = rowOf(tableOf("MajestyHead"), id)
    local isSold = head and head.type == 5 and player.vip >= head.level and not holds(player.portrait.bought, id)
        and charge(Gold, head.cost)
    if isSold then table.insert(player.portrait.bought, id) end
    send(3706, u32(isSold and id or 0))
end)

on(1436, function()
    local levels = player.titles.levels
    send(3705, u32(player.titles.worn), u32(levels[1]), u32(levels[2]), u32(levels[3]))
end)
unanswered(1437, function(message)
    local kind = message:u32()
    if (player.titles.levels[kind] or 0) > 0 then player.titles.worn = kind end
end)

local measures = {
    [0] = function(lord) return lord.isMe and done(Task.Victory) or math.floor(lord.force / 40) end,
    [1] = function(lord) return lord.level end,
    [2] = function(lord) return lord.force end,
    [4] = function(lord) return lord.isMe and player.prestige or lord.level * 120 end,
}
on(429, function(message)
    local type, page = message:u8(), message:u8()
    local measure = measures[type] or measures[1]
    local list, place = ranking(#lords + 1, measure)
    local shown = {}
    for i = page * 20 - 19, page * 20 do shown[#shown + 1] = list[i] end
    send(2447, u8(type), u32(#list), rows(u16, shown, function(lord)
        return text(36, lord.name) .. u32(lord.country) .. u32(measure(lord))
    end))
    send(2448, u32(place), u32(measure(me())))
end)

-- Each player can use a code once. The answer has a fixed place for the amount of each type of reward.
local giftCodes = { WELCOME = { { Gold, 100 }, { Food, 500 } }, GLORY = { { Prestige, 200 } } }
local places = { [Gold] = 1, [Food] = 4, [Prestige] = 11 }
on(441, function(message)
    local code = message:chars(50):match("%w+") or ""
    local result, amounts = not giftCodes[code] and 1 or player.giftCodes[code] and 2 or 0, {}
    for i = 1, 19 do amounts[i] = u32(0) end
    if result == 0 then
        player.giftCodes[code] = true
        grant(giftCodes[code])
        for _, gift in ipairs(giftCodes[code]) do amounts[places[gift[1]]] = u32(gift[2]) end
    end
    send(2469, u8(result), table.concat(amounts))
end)
