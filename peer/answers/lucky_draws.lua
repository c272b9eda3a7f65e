-- The lucky draws. Each draw costs one of `player.boxes`. The events `LuckyBox` and `LuckyWheel` have fixed prizes. In
-- `SevenDayWheel` and `NewSevenDayWheel`, the player can choose among prizes. The messages with which he chooses or
-- draws there don't name the event, so `player.wheel` remembers it.
local firstPrice, increase, priceLimit, pointsOfDraw = 10, 5, 30, 10
-- For each chest: the boxes in it, and the gold that the player must spend during the events to open it.
local chests = { { 1, 1000 }, { 2, 1500 }, { 3, 2500 }, { 5, 4000 }, { 8, 6000 } }
local dial = { { Silver, 4 }, { Gold, 5 }, { Food, 900 }, { Item, 22 }, { Merit, 4 }, { Gold, 20 }, { Item, 28 }, { Food, 300 },
    { Gold, 50 }, { Gold, 100 } }
local extra, slots, described = { Merit, 0, 50 }, {}, {}
for slot = 1, 10 do
    slots[slot] = { { Silver, 0, 500 * slot }, { Food, 0, 200 * slot }, { Item, 17, slot } }
    described[slot] = { options = slots[slot] }
end
local function describe(rewards, extras)
    return json { reward = rewards, expend_num = chests, fixedaward = extras, costlimit = priceLimit, cost_golden = firstPrice,
        cost_golden_increase = increase }
end
eventDetails[Activity.LuckyBox], eventDetails[Activity.LuckyWheel] = describe(dial), describe(dial)
eventDetails[Activity.SevenDayWheel], eventDetails[Activity.NewSevenDayWheel] = describe(described), describe(described, { extra })

start(function()
    player.drawPoints, player.luckyDraws = 40, {}
    for _, type in ipairs { Activity.LuckyBox, Activity.LuckyWheel, Activity.SevenDayWheel, Activity.NewSevenDayWheel } do
        player.luckyDraws[type] = { bought = 0, opened = {}, chosen = { 0, 1, 2, 0, 1, 2, 0, 1, 2, 0 } }
    end
end)
eachSeason(function()
    for _, own in pairs(player.luckyDraws) do own.bought, own.opened = 0, {} end
end)
stock({ "drawPoints", "boxes" }, function(_, name) return player, name end)

local function spent() return done(spending(Gold), "events") end
local function isFull(own, chest) return chests[chest] and spent() >= chests[chest][2] and not own.opened[chest] end
luckyDraw = {}
function luckyDraw.tell(type)
    local own, bits, chosen = player.luckyDraws[type], 0, ""
    for chest = #chests, 1, -1 do bits = bits * 2 + (isFull(own, chest) and 1 or 0) end
    local counters = u32(0) .. i32(player.boxes) .. u32(spent()) .. u32(done(Task.Recharge, "events")) .. u32(own.bought) .. u8(bits) .. u8(0)
    if type == Activity.LuckyBox or type == Activity.LuckyWheel then return send(S_2_C_ACTIVITY_ROTARY_DRAW_LOAD, counters) end
    for _, option in ipairs(own.chosen) do chosen = chosen .. u32(option) end
    send(S_2_C_ACTIVITY_ROTARY_DRAW_THIRD_LOAD, counters, u32(player.drawPoints), chosen)
end
function luckyDraw.buy(type, count)
    local own, price = player.luckyDraws[type], 0
    for n = own.bought, own.bought + count - 1 do price = price + math.min(firstPrice + n * increase, priceLimit) end
    if trade({ Gold, price }, { "boxes", count }) then own.bought = own.bought + count end
    luckyDraw.tell(type)
end
function luckyDraw.openChest(type, chest)
    local own = player.luckyDraws[type]
    if isFull(own, chest) then
        own.opened[chest] = true
        grant("boxes", chests[chest][1])
    end
    luckyDraw.tell(type)
end
function luckyDraw.choose(type, message)
    for slot, options in ipairs(slots) do
        local option = message:u32()
        if options[option + 1] then player.luckyDraws[type].chosen[slot] = option end
    end
    luckyDraw.tell(type)
end
function luckyDraw.turnDial(event)
    if not charge("boxes", 1) then return luckyDraw.tell(event) end
    local slot = math.random(#dial)
    local type, value = unpack(dial[slot])
    grant(type, value * ((type == Silver or type == Merit) and playerLevel() or 1))
    send(S_2_C_ACTIVITY_ROTARY_DRAW, u32(0), u32(slot - 1))
end
function luckyDraw.turnWheel(type)
    if not charge("boxes", 1) then return luckyDraw.tell(type) end
    local slot = math.random(#slots)
    local option = player.luckyDraws[type].chosen[slot]
    grant { slots[slot][option + 1], { "drawPoints", pointsOfDraw }, type == Activity.NewSevenDayWheel and extra or nil }
    send(S_2_C_ACTIVITY_ROTARY_DRAW_THIRD, u32(slot - 1), u32(option), u32(player.drawPoints))
end
