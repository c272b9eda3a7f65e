-- The special battle. It uses the messages of the lucky draws. Each battle costs a battle order. `player.boxes` is the
-- number of battle orders that the player has.
local firstPrice, increase, priceLimit = 10, 5, 30
-- The boxes that the player can open after many battles. For each box: how many battle orders it contains, and how many
-- battles he must fight first.
local boxes = { { 1, 3 }, { 2, 10 }, { 3, 30 }, { 5, 60 }, { 8, 100 } }
local fixed = { 3, 0, 50 }
local slots = {}
for slot = 1, 10 do slots[slot] = { { 1, 0, 90 * slot }, { 10, 0, 50 * slot }, { 2, 0, slot } } end

local function description()
    local function list(entries, written)
        local texts = {}
        for i, entry in ipairs(entries) do texts[i] = written and written(entry) or entry end
        return "[" .. table.concat(texts, ",") .. "]"
    end
    return ('{"reward":%s,"expend_num":%s,"fixedaward":[%s],"costlimit":%d,"cost_golden":%d,"cost_golden_increase":%d}'):format(
        list(slots, function(options) return '{"options":' .. list(options, list) .. "}" end), list(boxes, list), list(fixed),
        priceLimit, firstPrice, increase)
end
eventDetails[Activity.SpecialBattle] = description()

start(function() player.specialBattle = { fought = 0, bought = 0, opened = {}, chosen = { 0, 0, 0, 0, 0, 0, 0, 0, 0, 0 } } end)

eachSeason(function() player.specialBattle.fought, player.specialBattle.bought, player.specialBattle.opened = 0, 0, {} end)

local function isFull(box) return boxes[box] and player.specialBattle.fought >= boxes[box][2] and not player.specialBattle.opened[box] end
function sendSpecialBattle()
    local own, bits, chosen = player.specialBattle, 0, ""
    for box = #boxes, 1, -1 do bits = bits * 2 + (isFull(box) and 1 or 0) end
    for _, option in ipairs(own.chosen) do chosen = chosen .. u32(option) end
    send(S_2_C_ACTIVITY_ROTARY_DRAW_THIRD_LOAD, u32(0), i32(player.boxes), u32(own.fought), u32(0), u32(own.bought), u8(bits), u8(0),
        u32(player.drawPoints), chosen)
end

on(C_2_S_ACTIVITY_ROTARY_DRAW_TIMES, function(message)
    local type = message:u32()
    local own, count, price = player.specialBattle, math.min(message:u32(), 1000000), 0
    if player.luckyDraws[type] then return luckyDraw.buy(type, count) end
    for n = own.bought, own.bought + count - 1 do price = price + math.min(firstPrice + n * increase, priceLimit) end
    if trade({ Gold, price }, { "boxes", count }) then own.bought = own.bought + count end
    sendSpecialBattle()
end)
on(C_2_S_ACTIVITY_ROTARY_DRAW_THIRD_CFG, function(message)
    if player.luckyDraws[player.wheel] then return luckyDraw.choose(player.wheel, message) end
    for slot, options in ipairs(slots) do
        local option = message:u32()
        if options[option + 1] then player.specialBattle.chosen[slot] = option end
    end
    sendSpecialBattle()
end)
on(C_2_S_ACTIVITY_ROTARY_DRAW_INFO, function()
    if player.luckyDraws[player.wheel] then return luckyDraw.turnWheel(player.wheel) end
    local own, slot = player.specialBattle, math.random(#slots)
    if trade({ "boxes", 1 }, { slots[slot][own.chosen[slot] + 1], fixed, { "drawPoints", 10 } }) then
        own.fought = own.fought + 1
        send(S_2_C_ACTIVITY_ROTARY_DRAW_THIRD, u32(slot - 1), u32(own.chosen[slot]), u32(player.drawPoints))
    end
    sendSpecialBattle()
end)
on(C_2_S_ACTIVITY_ROTARY_DRAW_OPEN_CHEST, function(message)
    local type, box = message:u32(), message:u32() + 1
    if player.luckyDraws[type] then return luckyDraw.openChest(type, box) end
    if isFull(box) then
        player.specialBattle.opened[box] = true
        grant("boxes", boxes[box][1])
    end
    sendSpecialBattle()
end)
