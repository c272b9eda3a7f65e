-- Special materials. `offers` lists what the player can exchange: two of the first kind for one of the second.
local counted = { 26, 27, 28, 0, 39, 40, 41, 55, 56, 57 }
local offers = { { 26, 27 }, { 27, 28 }, { 28, 26 } }

start(function()
    player.materials = { [0] = byPlayer(0, 3, 30), [26] = byPlayer(0, 25, 250), [27] = byPlayer(0, 8, 80), [28] = byPlayer(0, 1, 40) }
    for _, type in ipairs { 39, 40, 41, 55, 56, 57 } do player.materials[type] = byPlayer(0, 0, 20) end
end)

function sendMaterials()
    local counts = ""
    for _, id in ipairs(counted) do counts = counts .. u32(player.materials[id] or 0) end
    send(S_2_C_LOAD_REWARD_GENERAL_RESOURCE_INFO, counts)
end
atLogin(sendMaterials)
on(C_2_S_LOAD_REWARD_RESOURCE_INFO, sendMaterials)
stock({ 26, 27, 28, 36, 39, 40, 41, 55, 56, 57 }, function(_, type) return player.materials, type == 36 and 0 or type end, sendMaterials)
on(C_2_S_EPIPHANY_MATERIAL_EXCHANGE, function(message)
    local ident, count = message:i32(), message:i32()
    local given, received = unpack(offers[ident] or {})
    if not given or count < 1 or not trade({ given, 2 * count }, { received, count }) then return send(S_2_C_EPIPHANY_MATERIAL_EXCHANGE,
        u32(0), u32(0)) end
    send(S_2_C_EPIPHANY_MATERIAL_EXCHANGE, u32(ident), u32(count))
end)

-- The handbook shows how often players use each general, and which tags they have given him.
local countedPlayers, generalsInAPart = 800, 25

start(function() player.evaluations = {} end) -- the tag that the player has given to each general

atLogin(function()
    local count, ids = 0, ""
    for id in pairs(player.evaluations) do count, ids = count + 1, ids .. u32(id) end
    send(S_2_C_GENERAL_EVALUATE, u32(count), ids)
    send(S_2_C_GENERAL_USER_NUM, u32(countedPlayers))
end)
on(C_2_S_GENERAL_USED_INFO, function()
    local generals = childrenOf(tableOf("General"), "General")
    for first = 1, #generals, generalsInAPart do
        local last, rows = math.min(first + generalsInAPart - 1, #generals), ""
        for i = first, last do
            local general = generals[i]
            rows = rows .. u32(general.ident) .. u32(general.qualityType * general.qualityType * 16 + general.ident % 97)
        end
        send(S_2_C_GENERAL_USED_INFO, i32(last == #generals and -1 or 0), u32(last - first + 1), rows)
    end
end)
on(C_2_S_GENERAL_EVALUATE_INFO, function(message)
    local id, count, rows = message:i32(), 0, ""
    for i, tag in ipairs(childrenOf(tableOf("Types", "GeneralTag"), "Type")) do
        local given = (i > 1 and id * tag.ident * 7 % 23 or 0) + (player.evaluations[id] == tag.ident and 1 or 0)
        if given > 0 then count, rows = count + 1, rows .. u32(tag.ident) .. u32(given) end
    end
    send(S_2_C_GENERAL_EVALUATE_INFO, u32(count), rows)
end)
-- The reply can't express a refusal. So the server ignores a second evaluation of the same general, and unknown ids.
on(C_2_S_GENERAL_EVALUATE_ADD, function(message)
    local id, tag = message:i32(), message:i32()
    if player.evaluations[id] or not rowOf(tableOf("General"), id) or not rowOf(tableOf("Types", "GeneralTag"), tag) then return end
    player.evaluations[id] = tag
    send(S_2_C_GENERAL_EVALUATE_ADD, u32(id), u32(tag))
end)
