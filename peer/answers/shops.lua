-- The shops. If the player buys an item by its id, items.lua answers.

-- The limited mall

daily(function() player.limitedBought = {} end)
on(C_2_S_LOAD_LIMIT_EQUIPMENT_NUM, function()
    local ids = {}
    for id = 185, 204 do ids[#ids + 1] = id end
    send(S_2_C_LOAD_LIMIT_EQUIPMENT_NUM, rows(u32, ids, function(id) return u32(id),
        u32(rowOf(tableOf("Items"), id).qtyLimit - (player.limitedBought[id] or 0)) end))
end)

-- Jades

local purpleForOrange = 3
function sendJadeRate() send(S_2_C_EXCHANGE_JADE_INFO, u32(purpleForOrange), u32(0)) end
on(C_2_S_EXCHANGE_JADE_ORANGE, function(message)
    local count = message:u32()
    if count == 0 or not trade({ PurpleJade, purpleForOrange * count }, { OrangeJade, count }) then
        count = 0
        sendJades()
    end
    send(S_2_C_EXCHANGE_JADE_ORANGE, u32(count))
end)

-- The shelves of the mall and of the points shop

-- Returns the six goods that are on the shelf, out of `count`. Each renewal brings the next six.
local function deal(shelf, count)
    local idents = {}
    for place = 0, 5 do idents[#idents + 1] = (shelf.deals * 6 + place) % count + 1 end
    return idents
end
local function isOnOffer(shelf, count, ident)
    for _, one in ipairs(deal(shelf, count)) do
        if one == ident then return not shelf.sold[ident] end
    end
end
local function renew(shelf) shelf.deals, shelf.sold = shelf.deals + 1, {} end
start(function()
    player.mall, player.pointsShop = { deals = 0, sold = {} }, { deals = 0, sold = {} }
end)
daily(function() player.mall.renewals, player.pointsShop.renewals = 0, 0 end)

-- The mall whose goods change

local function sendMall()
    local mall = player.mall
    send(S_2_C_SHOP_ITEM_INFO, u32(mall.renewals), rows(u32, deal(mall, #tableOf("ShopItem")), function(ident)
        return u32(ident), u32(rowOf(tableOf("ShopItem"), ident).num), u32(mall.sold[ident] and 1 or 0)
    end))
end
on(C_2_S_SHOP_ITEM_INFO, sendMall)
on(C_2_S_SHOP_ITEM_REFRESH, function()
    local mall = player.mall
    if charge(Gold, math.min(10 * (mall.renewals + 1), 100)) then
        mall.renewals = mall.renewals + 1
        renew(mall)
    end
    sendMall()
end)
on(C_2_S_SHOP_ITEM_BUY, function(message)
    local mall, ident, all = player.mall, message:u32(), tableOf("ShopItem")
    local row = rowOf(all, ident)
    if not isOnOffer(mall, #all, ident) or not trade({ row.buyType, row.buyCost }, { row.resourceType, row.value, row.num }) then
        return sendMall()
    end
    mall.sold[ident] = true
    send(S_2_C_SHOP_ITEM_BUY, u32(ident))
    for _, other in ipairs(deal(mall, #all)) do
        if not mall.sold[other] then return end
    end
    renew(mall)
    sendMall()
end)

-- The points shop. An entry has its number, its price, the type, value and amount of the goods, and the three extra
-- attributes of equipment.

local catalogue = {}
for i, good in ipairs { { 20, Silver, 0, 5000 }, { 30, Item, 16, 1 }, { 40, Food, 0, 3000 }, { 60, Item, 17, 1 }, { 80, Merit, 1, 10 },
    { 500, Item, 3, 1 }, { 50, PurpleJade, 0, 10 }, { 90, Item, 21, 1 } } do
    catalogue[i] = { i - 1, good[1], good[2], good[3], good[4], 0, 0, 0 }
end
eventDetails[Activity.PointsShop] = json(catalogue)

local function sendPointsShop()
    local shop = player.pointsShop
    send(S_2_C_SHOP_ITEM_INTERGATE_INFO, u32(shop.renewals), u32(player.drawPoints), rows(u32, deal(shop, #catalogue), function(entry)
        return u32(entry - 1), u32(catalogue[entry][5]), u32(shop.sold[entry] and 1 or 0)
    end))
end
on(C_2_S_SHOP_ITEM_INTERGATE_INFO, sendPointsShop)
on(C_2_S_SHOP_ITEM_INTERGATE_REFRESH, function()
    local shop = player.pointsShop
    if charge("drawPoints", math.min(20 + 10 * shop.renewals, 100)) then
        shop.renewals = shop.renewals + 1
        renew(shop)
    end
    sendPointsShop()
end)
on(C_2_S_SHOP_ITEM_INTERGATE_BUY, function(message)
    local shop, entry = player.pointsShop, message:u32() + 1
    local good = catalogue[entry]
    if not isOnOffer(shop, #catalogue, entry) or not trade({ "drawPoints", good[2] }, { good[3], good[4], good[5] }) then
        return sendPointsShop()
    end
    shop.sold[entry] = true
    send(S_2_C_SHOP_ITEM_INTERGATE_BUY, u32(entry - 1), u32(player.drawPoints))
end)

-- The mall and the points shop restock at these hours.
every(60, function()
    local date = os.date("*t", now())
    if not holds({ 930, 1230, 1900, 2100 }, 100 * date.hour + date.min) then return end
    renew(player.mall)
    renew(player.pointsShop)
    sendMall()
    sendPointsShop()
end)

-- The discount shop

local packs = {}
for i = 1, 7 do
    packs[i] = { limitNum = 2, count = 100, level = i == 7 and 250 or 10, viplevel = i - 1, price = 40 * i + 40, discount = 8,
        name = "Pack " .. i, bag = (i - 1) % 6, reward = { "1x0x" .. 10000 * i, "6x16x" .. i } }
end
eventDetails[Activity.DiscountShop] = json(packs)
local function boughtByOthers(pack) return pack == 3 and 100 or 7 * pack end

local function beginSale() player.packsBought = { 0, 0, 0, 0, 0, 0, 0 } end
start(beginSale)
eachSeason(beginSale)
on(C_2_S_DISCOUNT_SHOP_INFO, function()
    send(S_2_C_DISCOUNT_SHOP_INFO, rows(u32, player.packsBought, function(count, pack) return u32(pack - 1), u32(count) end))
    send(S_2_C_DISCOUNT_SHOP_GIFT_BUY_NUM, rows(u32, player.packsBought, function(count, pack) return u32(pack - 1),
        u32(count + boughtByOthers(pack)) end))
end)
-- The answer can't express a refusal. So there is no answer if the player can't buy the pack.
unanswered(C_2_S_DISCOUNT_SHOP_GIFT_BUY, function(message)
    local index = message:u32() + 1
    local pack, bought = packs[index], player.packsBought
    if not pack or bought[index] >= pack.limitNum or bought[index] + boughtByOthers(index) >= pack.count then return end
    if playerLevel() < pack.level or me().vip < pack.viplevel or not trade({ Gold, pack.price }, pack.reward) then return end
    bought[index] = bought[index] + 1
    send(S_2_C_DISCOUNT_SHOP_GIFT_BUY, u32(index - 1), u32(bought[index]))
    send(S_2_C_DISCOUNT_SHOP_GIFT_BUY_TOTAL_NUM, u32(index - 1), u32(bought[index] + boughtByOthers(index)))
end)
