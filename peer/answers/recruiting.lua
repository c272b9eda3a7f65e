-- The generals whom the player can recruit. Dismissed generals can be recruited again.
start(function()
    player.offers = {}
    for i, id in ipairs { 21, 22, 23, 24, 25, 26, 285, 267, 1028, 1965 } do player.offers[i] = newGeneral(id, 1) end
    -- Every player can recruit this general from the start, except beginners. A beginner can recruit him after the
    -- first campaign, and only in country 2.
    if player.kind ~= "beginner" then table.insert(player.offers, 10, newGeneral(1050, 1)) end
end)
local function offerOf(id)
    for i, one in ipairs(player.offers) do if one.id == id then return i, one end end
end
function isKnown(id) return player.generals[id] or offerOf(id) end
-- Lets the player recruit a general, unless he already has him or can recruit him.
function offerGeneral(id)
    if isKnown(id) then return end
    player.offers[#player.offers + 1] = newGeneral(id, 1)
    send(S_2_C_ADD_GENARAL_CRUITED, u32(id))
end

on(C_2_S_GETRECRUIT_GENERAL_IDS, function() send(S_2_C_CRUITEGENRALIDS, rows(u32, player.offers, function(one) return u32(one.id) end)) end)
on(C_2_S_GENERAL_INFOS, function(message)
    local _, one = offerOf(message:u32())
    if one then send(S_2_C_GENERALINFOS, u8(0), general(one)) end
end)
on(C_2_S_RECRUIT_GENRAL, function(message)
    local id = message:u32()
    local place, one = offerOf(id)
    if not one or not charge(Silver, rowOf(tableOf("General"), id).cost) then return send(S_2_C_CRUITEGENERAL_RES, u8(1), u32(id)) end
    table.remove(player.offers, place)
    player.generals[id] = one
    did(Task.Recruit)
    send(S_2_C_CRUITEGENERAL_RES, u8(0), u32(id))
    sendForce()
end)
on(C_2_S_DISMISSGENERAL, function(message)
    local id = message:u32()
    local one = player.generals[id]
    if not one then return send(S_2_C_DISMISSGENERAL_RES, u8(1), u32(id)) end
    player.generals[id] = nil
    player.offers[#player.offers + 1] = one
    replaceGeneral(id)
    send(S_2_C_DISMISSGENERAL_RES, u8(0), u32(id))
    sendForce()
end)
