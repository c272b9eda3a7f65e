-- Generals who offer their service. Whoever is sent away can be recruited again.
local offers = {
    { 21, "Bao Ning", 4, 800 }, { 22, "Chu Mo", 3, 4000 }, { 23, "Deng Yao", 5, 4000 }, { 24, "Fu Shan", 8, 9000 }, { 25, "Gu Xi", 9, 9000 },
    { 26, "Hua Zhen", 1, 800 }, { 285, "Tao Jin", 11, 16000 }, { 267, "Bei Lan", 12, 16000 }, { 1028, "Hou Sheng", 10, 16000 },
    { 1050, "Jiang Wu", 4, 25000 }, { 1965, "Yu Qing", 11, 16000 },
}
start(function()
    player.offers = {}
    for i, offer in ipairs(offers) do
        local id, name, skill, price = unpack(offer)
        player.offers[i] = newGeneral(id, name, skill, 1)
        player.offers[i].price = price
    end
end)
local function offerOf(id)
    for i, one in ipairs(player.offers) do if one.id == id then return i, one end end
end
function isKnown(id) return player.generals[id] or offerOf(id) end
-- A general who is won offers his service, unless he serves or waits already.
function offerGeneral(id)
    if isKnown(id) then return end
    local row = assert(rowOf(tableOf("General"), id), "no such general")
    local one = newGeneral(id, row.name, row.skillId, 1)
    one.price, player.offers[#player.offers + 1] = row.cost, one
    send(2241, u32(id))
end

on(189, function() send(2212, rows(u32, player.offers, function(one) return u32(one.id) end)) end)
on(192, function(message)
    local _, one = offerOf(message:u32())
    if one then send(2215, u8(0), general(one)) end
end)
on(190, function(message)
    local id = message:u32()
    local place, one = offerOf(id)
    if not one or not charge(Silver, one.price) then return send(2213, u8(1), u32(id)) end
    table.remove(player.offers, place)
    player.generals[id] = one
    did(Task.Recruit)
    send(2213, u8(0), u32(id))
end)
on(191, function(message)
    local id = message:u32()
    local one = player.generals[id]
    if not one then return send(2214, u8(1), u32(id)) end
    one.price, player.generals[id] = one.price or 1000, nil
    player.offers[#player.offers + 1] = one
    for _, formation in ipairs(player.formations) do
        for place, general in pairs(formation.places) do
            if general == id then formation.places[place] = nil end
        end
    end
    send(2214, u8(0), u32(id))
end)
