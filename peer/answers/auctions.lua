-- The auction between servers begins again every ten minutes. The player can bid on a lot from `from` to `till`, in
-- seconds after the beginning. The first two lots are open from the start.
local lots = {
    { from = -60, till = 180, cost = 100, reward = "6x18x3", rival = 900 },
    { from = -60, till = 180, cost = 50, reward = "6x17x5", rival = 20 },
    { from = 120, till = 300, cost = 80, reward = "1x0x500000", rival = 150 },
    { from = 240, till = 540, cost = 60, reward = "10x0x9000", rival = 240 },
}
local function hasEnded(id) return now() > player.auction.began + lots[id].till end
local function isLeading(id) return (player.auction.bids[id] or 0) > lots[id].rival end

local function begin() player.auction = { began = now(), bids = {}, settled = {} } end
start(begin)
-- When a lot has ended, a player who has bid gets the lot or his gold back.
every(1, function()
    local auction = player.auction
    for id, bid in pairs(auction.bids) do
        if hasEnded(id) and not auction.settled[id] then
            auction.settled[id] = true
            grant(isLeading(id) and lots[id].reward or { Gold, bid + lots[id].cost })
            writeLetter("Lot", isLeading(id) and "The lot is yours: it has been delivered."
                or "Another lord has bid more. You have your gold back.")
            send(S_2_C_CROSS_SERVER_SHOP_AUCTION_OTHER, u32(0))
        end
    end
    if now() >= auction.began + 600 then
        begin()
        if eventRuns(Activity.ShopAuction) then
            sendEventDetails(Activity.ShopAuction)
            send(S_2_C_CROSS_SERVER_SHOP_AUCTION_OTHER, u32(0))
        end
    end
end)

eventAsked[Activity.ShopAuction] = function()
    local described = {}
    for id, lot in ipairs(lots) do
        described[tostring(id)] = { startTime = player.auction.began + lot.from, endTime = player.auction.began + lot.till,
            cost = lot.cost, reward = lot.reward }
    end
    eventDetails[Activity.ShopAuction] = json(described)
end

on(C_2_S_CROSS_SERVER_SHOP_AUCTION_INFO, function()
    local own, ended = {}, {}
    for id in ipairs(lots) do
        if player.auction.bids[id] then own[#own + 1] = id end
        if hasEnded(id) then ended[#ended + 1] = id end
    end
    send(S_2_C_CROSS_SERVER_SHOP_AUCTION_SELF_INFO, rows(u32, own, function(id) return u32(id), u32(player.auction.bids[id]) end))
    send(S_2_C_CROSS_SERVER_SHOP_AUCTION_OTHER_INFO, u32(0), rows(u32, ended, function(id)
        local winner = isLeading(id) and me() or lords[id]
        return u32(id), u32(math.max(player.auction.bids[id] or 0, lots[id].rival)), text(36, winner.name), text(48, realms[winner.realm].name)
    end))
end)
on(C_2_S_CROSS_SERVER_SHOP_AUCTION, function(message)
    local id, bid, auction = message:u32(), message:u32(), player.auction
    local isOpen = lots[id] and now() >= auction.began + lots[id].from and not hasEnded(id) and not auction.bids[id]
    if isOpen and bid > 0 and charge(Gold, bid + lots[id].cost) then auction.bids[id] = bid end
    send(S_2_C_CROSS_SERVER_SHOP_AUCTION, u32(0))
end)
