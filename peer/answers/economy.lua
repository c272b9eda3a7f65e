-- The goods in the warehouse, by the number of their type. The materials (24) are a list of { id, count }.
start(function()
    player.resources = { ["11"] = 12, ["33"] = byPlayer(640, 640, 2400), ["58"] = 1,
        ["24"] = { { 1, 40 }, { 2, 260 }, { 20, 3 }, { 50, 6 } } }
    if player.kind ~= "beginner" then return end
    for kind, amount in pairs(player.resources) do player.resources[kind] = type(amount) == "table" and {} or 0 end
end)
stock(DefencePoints, function() return player.resources, "33" end, sendCharacter)
function sendShipMaterials()
    send(S_2_C_MATERIALS_COUNT, rows(u16, player.resources["24"], function(material) return u16(material[1]), u32(material[2]) end))
end
stock({ Material, OtherMaterial, RareMaterial, ShipMaterial }, function(id) return pairIn(player.resources["24"], id) end, sendShipMaterials)

on(C_2_S_LOAD_RESOURCE_WAREHOUSE, function()
    local stock = { ["50"] = {}, ["53"] = player.skillCards }
    for kind, count in pairs(player.resources) do stock[kind] = count end
    for _, kind in ipairs { Souls, TowerOrders, PurpleJade, OrangeJade, 26, 27, 28, 36, Feats, 39, 40, 41, 43, 44, 45, 46, ArenaPoints, 55, 56, 57 } do
        stock[tostring(kind)] = owned(kind)
    end
    for id = 1, 21 do table.insert(stock["50"], { id, player.stones[id] or 0 }) end
    send(S_2_C_LOAD_RESOURCE_WAREHOUSE, text(2000, json(stock)))
end)
-- A gold voucher raises the total of the player's payments. It doesn't count as a payment of this day or of this week.
on(C_2_S_USE_CASH_GIFT, function()
    local gold = 500
    if not charge(CashGift, 1) then return end
    player.counts.ever[Task.Recharge] = done(Task.Recharge) + gold
    raiseVip()
    send(S_2_C_USE_CASH_GIFT, u32(gold), u32(player.vip))
end)
