-- The pay services, the rewards for payments, the renaming of the player, and the feedback form. The sample services
-- take no money. They check the signature of an order, and book it at once.
local GoldPerCoin, RenamingFee = 10, 200
-- The amount for orders that don't name one.
local UsualAmount = 100
ownPay = os.getenv("SAMPLE_OWN_PAY") == "1" -- if false, the game pays through its distribution channel

-- A reward is { type, id, count }. For silver, food and the like, the id 1 multiplies the count by the player's level.
local monthCards = {
    { money = 30, gold = 300, reward = { { Gold, 0, 100 }, { Merit, 0, 50 }, { Food, 1, 10 } } },
    { money = 68, gold = 680, reward = { { Gold, 0, 250 }, { Merit, 0, 150 }, { Food, 1, 25 }, { Item, 28, 1 } } },
}
eventDetails[Activity.MonthCards] = json { ["1"] = monthCards[1], ["2"] = monthCards[2] }

local firstGift = { { Item, 380, 1 }, { Item, 381, 1 }, { Item, 382, 1 }, { Silver, 100000 }, { Merit, 100000 } }
-- A veteran starts with 99800 gold bought. So the first of these gifts and his next VIP level are only 200 gold away.
local greatGifts = {
    { total = 100000, silver = 50000, food = 20000, item = 22 },
    { total = 101000, silver = 200000, food = 50000, item = 383 },
}
local details = { lvllimit = 250 }
for _, gift in ipairs(greatGifts) do
    details[tostring(gift.total)] = { [tostring(Silver)] = { gift.silver, 0 }, [tostring(Food)] = { gift.food, 0 },
        [tostring(Item)] = { { id = gift.item, level = 1 } } }
end
eventDetails[Activity.SuperFirstRecharge] = json(details)

start(function()
    player.vipBoxes, player.greatGifts = 0, 0
    player.monthCards = { { ends = 0 }, { ends = 0 } }
end)

local function sendMonthCards()
    local first, second = unpack(player.monthCards)
    send(S_2_C_MONTH_CARD_INFO, u32(first.isClaimed and 1 or 0), u32(second.isClaimed and 1 or 0), i32(first.ends), i32(second.ends))
end
daily(function()
    for _, card in ipairs(player.monthCards) do card.isClaimed = false end
    sendMonthCards()
end)
atLogin(function()
    sendMonthCards()
    send(S_2_C_BUY_VIP_REWARD_GIFT, u32(player.vipBoxes))
    send(S_2_C_MODITY_ACCNAME_COST, u32(RenamingFee))
end)

-- Payments

local function greatGiftsReached()
    local reached = 0
    for level, gift in ipairs(greatGifts) do reached = done(Task.Recharge) >= gift.total and level or reached end
    return reached
end
eventStatus[Activity.SuperFirstRecharge] = function() return greatGiftsReached() + 256 * (2 ^ player.greatGifts - 1) end

-- Raises the VIP level if the player has paid enough gold for it.
function raiseVip()
    for _, row in ipairs(tableOf("VipCfg")) do
        if done(Task.Recharge) >= row.pay then player.vip = math.max(player.vip, row.level) end
    end
    updateRole()
end
local function book(amount, cardType)
    local card = monthCards[cardType]
    local gold = card and card.gold or amount * GoldPerCoin
    grant(Gold, gold)
    countRecharge(gold)
    raiseVip()
    sendAccount()
    sendEvent(Activity.SuperFirstRecharge)
    if card then
        player.monthCards[cardType].ends = math.max(now(), player.monthCards[cardType].ends) + 30 * Day
        sendMonthCards()
    end
    return gold
end
-- Books a payment for the player with this login name, and returns the text of the service's page. If the same order
-- comes again, the player isn't paid twice, and the page is the same.
local thanks = {}
local function credit(request, server, login, amount, cardType)
    local order = request.headers.order
    if thanks[order] then return thanks[order] end
    local before, payer = player, playerOf(server, login)
    amount = tonumber(amount)
    if not payer or not amount or amount <= 0 then return "This order is for nobody who plays here.", {}, 404 end
    player = payer
    local gold = book(amount, tonumber(cardType))
    player = before
    local words = "Thank you! " .. gold .. " gold are yours."
    if order then thanks[order] = words end
    return words
end

local function check(fields, names, key)
    local words = {}
    for name in names:gmatch("%S+") do words[#words + 1] = fields[name] end
    signed(fields.sign, table.concat(words), setting(key or "card_pay_signing_key"))
end

page("/mobilepay/logincheck", function(request)
    check(request.form, "agent game server_id sid")
    return { status = 1, data = request.form.sid }
end)
page("/mobilepay/amountlist", function(request)
    check(request.form, "game paytype cardtype")
    return '["30","300","50","500","100","1000"]'
end)
-- Accepts an order from a payment link (GET) or with a phone card (POST). Each card works once. Cards whose number or
-- password begins with 0000 are refused.
local usedCards = kept("usedCards", {}) -- by the digest of the number and the password
page("/mobilepay/order", function(request)
    local order = request.method == "GET" and request.query or request.form
    check(order, "agent game server_id username login_name amount paytype cardtype privatefield cardinfo")
    if not order.cardinfo then
        return credit(request, order.server_id, order.login_name, order.amount, order.month_card_type)
    end
    local secret = order.cardinfo:match("@.*")
    local card, refusal = md5(secret), { status = 2, data = "" }
    if usedCards[card] or secret:find("@0000", 1, true) then return refusal end
    local _, _, failure = credit(request, order.server_id, order.login_name, order.amount)
    if failure then return refusal end
    usedCards[card] = true
    return { status = 1, data = "" }
end)
page("/Mobpay/index", function(request)
    local order = {}
    for key, value in request.path:sub(#"/Mobpay/index" + 1):gmatch("/([^/]+)/([^/]*)") do
        if key == "role_name" then value = value:gsub("+", " ") end
        order[key] = value:gsub("%%(%x%x)", function(code) return string.char(tonumber(code, 16)) end)
    end
    check(order, "username login_name role_name gameid serverid time agent client", "web_pay_signing_key")
    return credit(request, order.serverid, order.login_name, UsualAmount, order.month_card_type)
end)
-- The pay services of the distribution channels. On the desktop, the game opens this page instead of their screens.
page("/channel/pay", function(request)
    local order = request.query
    check(order, "server_id login_name amount paytype")
    local amount = order.amount == "0" and UsualAmount or order.amount
    return credit(request, order.server_id, order.login_name, amount, order.paytype)
end)

-- The rewards for payments

on(C_2_S_MONTH_CARD_DRAW_REWARD, function(message)
    local type = message:u32()
    local card = player.monthCards[type]
    if not card or card.ends <= now() or card.isClaimed then return send(S_2_C_MONTH_CARD_DRAW_REWARD, u32(0)) end
    card.isClaimed = true
    grant(monthCards[type].reward)
    send(S_2_C_MONTH_CARD_DRAW_REWARD, u32(type))
end)

-- The rewards of the two events for the first recharge
on(C_2_S_ONLINE_REWARD_FIRST_PAY, function()
    local first, great = player.events[Activity.FirstRecharge], player.events[Activity.SuperFirstRecharge]
    if great and player.greatGifts < greatGiftsReached() then
        player.greatGifts = player.greatGifts + 1
        local gift = greatGifts[player.greatGifts]
        grant { { Silver, gift.silver }, { Food, gift.food }, { Item, gift.item, 1 } }
        return send(S_2_C_ONLINE_REWARD_OK, u32(5), u32(eventStatus[Activity.SuperFirstRecharge]()))
    end
    if first and first[2] ~= 0 and done(Task.Recharge) >= 100 then
        first[2] = 0 -- the player gets this reward only once
        grant(firstGift)
        return send(S_2_C_ONLINE_REWARD_OK, u32(4), u32(0))
    end
    send(S_2_C_ONLINE_REWARD_OK, u32(5), u32(great and eventStatus[Activity.SuperFirstRecharge]() or 0))
end)

on(C_2_S_BUY_VIP_REWARD_GIFT, function(message)
    local level = message:u32()
    local gift = level <= player.vip and rowOf(tableOf("VipShopGift"), level, "viplevel")
    if gift and math.floor(player.vipBoxes / 2 ^ level) % 2 == 0 and charge(Gold, gift.nowCost) then
        player.vipBoxes = player.vipBoxes + 2 ^ level
        grant(gift)
    end
    send(S_2_C_BUY_VIP_REWARD_GIFT, u32(player.vipBoxes))
end)

-- The renaming of the player, and the feedback form

on(C_2_S_MODIFY_ACCOUNT_NAME, function(message)
    local name = message:text(36)
    if name == "" or isNameTaken(name) or not charge(Gold, RenamingFee) then return send(S_2_C_MODITY_ACCOUNT_NAME, u8(0)) end
    player.name = name
    updateRole()
    send(S_2_C_MODITY_ACCOUNT_NAME, u8(1))
end)

page("/SendFeedBack", function() return "" end)
