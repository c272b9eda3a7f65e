-- Two chests. Each one gives its contents in a fixed order. The silver chest has three free draws a day. The gold chest
-- has one free draw in 24 hours.
local chests = {
    { currency = Silver, prices = { 2000, 18000 }, holds = { 1, 4, 9, { Food, 500 }, 2, 7, 23, 5, { Merit, 200 }, 8 } },
    { currency = Gold, prices = { 30, 270 }, holds = { 8, 5, 12, { Silver, 20000 }, 13, 2, 10, 11, { Merit, 2000 }, 3 } },
}
start(function() player.draws = { goldFreeAt = 0, turns = { 0, 0 } } end)
daily(function() player.draws.freeUsed = 0 end)

local function freeDraws() return u32(player.draws.freeUsed) .. u32(math.max(0, player.draws.goldFreeAt - now())) end
on(C_2_S_LOAD_APPOINT_INFO, function() send(S_2_C_LOAD_APPOINT_INFO, freeDraws()) end)
on(C_2_S_APPOINT_ITEM, function(message)
    local which, isTen = message:u32(), message:u32() == 1
    local chest, draws, won = chests[which], player.draws, {}
    if not isTen and which == 1 and draws.freeUsed < 3 then
        draws.freeUsed = draws.freeUsed + 1
    elseif not isTen and which == 2 and draws.goldFreeAt <= now() then
        draws.goldFreeAt = now() + Day
    elseif not charge(chest.currency, chest.prices[isTen and 2 or 1]) then
        return send(S_2_C_APPOINT_ITEM, freeDraws(), u16(0))
    elseif not isTen and which == 1 then
        -- Count paid draws, too. The game's assistant stops drawing for silver when this number is six.
        draws.freeUsed = draws.freeUsed + 1
    end
    for i = 1, isTen and 10 or 1 do
        draws.turns[which] = draws.turns[which] % #chest.holds + 1
        local prize = chest.holds[draws.turns[which]]
        if type(prize) == "table" then
            grant(prize)
            won[i] = u32(prize[1]) .. u32(prize[2]) .. u32(prize[2])
        else
            won[i] = u32(Item) .. u32(giveItem(prize).uniqueId) .. u32(1)
        end
    end
    did(Task.Draw)
    send(S_2_C_APPOINT_ITEM, freeDraws(), u16(#won), table.concat(won))
end)

on(C_2_S_SALE_EQUIPMENT_FROM_WAREHOUSE, function(message)
    local uniqueId = message:u32()
    local item = findItem(uniqueId)
    local sells = item and item.general == 0 and lockOf(item) == 0
    if sells then
        dropItem(uniqueId)
        grant(Silver, rowOf(tableOf("Items"), item.itemId).sell)
    end
    send(S_2_C_SALE_EQUIPMENT_FROM_WAREHOUSE, u8(sells and 0 or 1), u32(uniqueId))
end)
