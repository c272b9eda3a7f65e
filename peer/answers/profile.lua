-- The player's portraits and titles, the rankings, and gift codes.
start(function()
    player.portrait = { type = 1, id = 1, bought = {}, special = byPlayer({}, {}, { 3, 4 }) }
    player.titles = { worn = byPlayer(0, 0, 2), levels = byPlayer({ 0, 0, 0 }, { 1, 0, 0 }, { 2, 3, 5 }) }
    player.giftCodes = {}
end)

local function sendPortrait() send(S_2_C_MASTER_SEND_IMG, u16(player.portrait.type), u16(player.portrait.id)) end
local function sendBought() send(S_2_C_MASTER_IMG_BUY_LIST, rows(u32, player.portrait.bought, u32)) end
atLogin(sendPortrait)

on(C_2_S_MASTER_LOAD_HEAD_PORTRAIT, function()
    send(S_2_C_MASTER_LOAD_HEAD_PORTRAIT, rows(u16, player.portrait.special, u16))
    sendBought()
end)
on(C_2_S_MASTER_SET_HEAD_PORTRAIT, function(message)
    local own, type, id = player.portrait, message:u16(), message:u16()
    if type <= 2 or type == 5 and holds(own.bought, id) or holds(own.special, type) then own.type, own.id = type, id end
    sendPortrait()
end)
on(C_2_S_MASTER_BUY_HEAD_PORTRAIT, function(message)
    local id = message:u32()
    local head = rowOf(tableOf("MajestyHead"), id)
    local isSold = head and head.type == 5 and player.vip >= head.level and not holds(player.portrait.bought, id)
        and charge(Gold, head.cost)
    if isSold then table.insert(player.portrait.bought, id) end
    send(S_2_C_MASTER_IMG_BUY, u32(isSold and id or 0))
end)

on(C_2_S_MASTER_TITLE_INFO, function()
    local levels = player.titles.levels
    send(S_2_C_MASTER_TITLE_INFO, u32(player.titles.worn), u32(levels[1]), u32(levels[2]), u32(levels[3]))
end)
unanswered(C_2_S_MASTER_TITLE_SELECT, function(message)
    local kind = message:u32()
    if (player.titles.levels[kind] or 0) > 0 then player.titles.worn = kind end
end)

local measures = {
    [0] = function(lord) return lord.isMe and done(Task.Victory) or math.floor(lord.force / 40) end,
    [1] = function(lord) return lord.level end,
    [2] = function(lord) return lord.force end,
    [4] = function(lord) return lord.isMe and player.prestige or lord.level * 120 end,
}
on(C_2_S_LOAD_RANK_INFO, function(message)
    local type, page = message:u8(), message:u8()
    local measure = measures[type] or measures[1]
    local list, place = ranking(#lords + 1, measure)
    local shown = {}
    for i = page * 20 - 19, page * 20 do shown[#shown + 1] = list[i] end
    send(S_2_C_LOAD_RANK_INFO, u8(type), u32(#list), rows(u16, shown, function(lord)
        return text(36, lord.name) .. u32(lord.country) .. u32(measure(lord))
    end))
    send(S_2_C_RANK_SELF_INFO, u32(place), u32(measure(me())))
end)

-- Each player can use a code once. The answer has a fixed place for the amount of each type of reward.
local giftCodes = { WELCOME = { { Gold, 100 }, { Food, 500 } }, GLORY = { { Prestige, 200 } } }
local places = { [Gold] = 1, [Food] = 4, [Prestige] = 11 }
on(C_2_S_EXTERNAL_ACCOUNT_GIFT_PAY, function(message)
    local code = message:chars(50):match("%w+") or ""
    local result, amounts = not giftCodes[code] and 1 or player.giftCodes[code] and 2 or 0, {}
    for i = 1, 19 do amounts[i] = u32(0) end
    if result == 0 then
        player.giftCodes[code] = true
        grant(giftCodes[code])
        for _, gift in ipairs(giftCodes[code]) do amounts[places[gift[1]]] = u32(gift[2]) end
    end
    send(S_2_C_EXTERNAL_ACCOUNT_GIFT_PAY, u8(result), table.concat(amounts))
end)
