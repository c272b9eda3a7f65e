-- The two jar games. Each has jars and prizes of its own, but the free hits are for both together.
local function freshDeal() return { broken = {}, won = {} } end
start(function() player.jarDeals = { freshDeal(), freshDeal() } end)
daily(function() player.jars = { free = 3, paid = 0 } end)

local function prizesOf(game) return childrenOf(rowOf(tableOf("Jug"), game, "state"), "Reward") end
local function mask(set)
    local bits = 0
    for place in pairs(set) do bits = bits + 2 ^ (place - 1) end
    return u32(bits)
end
local function missing(set)
    local list = {}
    for place = 1, 16 do
        if not set[place] then list[#list + 1] = place end
    end
    return list
end
local function priceOf(hitsBefore) return math.min(10 + 5 * (player.jars.paid + hitsBefore), 50) end
local function win(game, jar, prize)
    local deal, hits = player.jarDeals[game + 1], player.jars
    deal.broken[jar], deal.won[prize] = true, true
    if hits.free > 0 then hits.free = hits.free - 1 else hits.paid = hits.paid + 1 end
    trade(nil, prizesOf(game)[prize], Task.Jars)
end

on(C_2_S_PLAY_JAR_INFO, function()
    local usual, high = unpack(player.jarDeals)
    send(S_2_C_PLAY_JAR_INFO, u32(player.jars.free), u32(player.jars.paid), mask(usual.broken), mask(usual.won), mask(high.broken),
        mask(high.won), u32(100))
    send(S_2_C_PLAY_JAR_RECORD, rows(u32, others(3), function(lord, i) return text(36, lord.name), u32(Gold), u32(10 * i) end))
end)
-- If the player can't break a jar, he gets no answer.
unanswered(C_2_S_PLAY_JAR_HIT, function(message)
    local jar, game = message:u32() + 1, message:u32()
    local deal = player.jarDeals[game + 1]
    if not deal or jar > 16 or deal.broken[jar] then return end
    if player.jars.free == 0 and not charge(Gold, discounted(26, priceOf(0))) then return end
    local left = missing(deal.won)
    local prize = left[math.random(#left)]
    win(game, jar, prize)
    send(S_2_C_PLAY_JAR_HIT, u32(prize - 1), u32(jar - 1), u32(game))
end)
unanswered(C_2_S_PLAY_JAR_BOMB, function(message)
    local game, sum = message:u32(), 0
    local deal = player.jarDeals[game + 1]
    if not deal or me().vip < 6 then return end
    local jars, prizes = missing(deal.broken), missing(deal.won)
    for hit = 0, #jars - player.jars.free - 1 do sum = sum + priceOf(hit) end
    if not charge(Gold, discounted(26, math.floor(math.min(sum, 800) * 85 / 100))) then return end
    for i, jar in ipairs(jars) do win(game, jar, prizes[i]) end
    send(S_2_C_PLAY_JAR_BOMB, u32(0))
end)
on(C_2_S_PLAY_JAR_RESET, function(message)
    player.jarDeals[math.min(message:u32(), 1) + 1] = freshDeal()
    send(S_2_C_PLAY_JAR_RESET, u32(0))
end)
unanswered(C_2_S_PLAY_JAR_LEAVE)
