-- The looks of the player's city on the map. Everybody has look 1. Look 2 can be bought for a week.
local offers = { ["2"] = { cost_gold = 200, keep_time = 7 * Day, ["1"] = 5000 } }
start(function()
    player.shapes = {} -- the expiry time of each look that the player has bought
end)
eventDetails[Activity.CityShapes] = json(offers)

local function has(shape) return shape == 1 or (player.shapes[shape] or 0) > now() end
on(C_2_S_CITY_SKIN_INFO, function()
    local owned = { "1" }
    for shape, expiry in pairs(player.shapes) do
        if has(shape) then owned[#owned + 1] = ("%d;%d"):format(shape, expiry) end
    end
    if not has(player.shape) then player.shape = 0 end
    send(S_2_C_CITY_SKIN_INFO, u32(player.shape), counted(table.concat(owned, ",")))
end)
on(C_2_S_CITY_SKIN_SELECT, function(message)
    local shape = message:u32()
    if shape == 0 or has(shape) then player.shape = shape end
    send(S_2_C_CITY_SKIN_SELECT, u32(player.shape), u32(player.world), u32(player.page), u8(player.slot))
end)
on(C_2_S_CITY_SKIN_COST, function(message)
    local shape = message:u32()
    local offer = offers[tostring(shape)]
    if not offer or has(shape) or not trade({ Gold, offer.cost_gold }, { Silver, offer["1"] }) then return end
    player.shapes[shape] = now() + offer.keep_time
    send(S_2_C_CITY_SKIN_ADD, u32(shape), u32(player.shapes[shape]))
end)
