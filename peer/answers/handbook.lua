-- The special materials: how many the player has, and their exchange, two for one.
local counted = { 26, 27, 28, 0, 39, 40, 41, 55, 56, 57 }
local offers = { { 26, 27 }, { 27, 28 }, { 28, 26 } }

start(function() player.materials = { [26] = byPlayer(0, 25, 250), [27] = byPlayer(0, 8, 80), [28] = byPlayer(0, 1, 40) } end)

function sendMaterials()
    local counts = ""
    for _, id in ipairs(counted) do counts = counts .. u32(player.materials[id] or 0) end
    send(2336, counts)
end
atLogin(sendMaterials)
on(220, sendMaterials)
stock({ 26, 27, 28, 36, 39, 40, 41, 55, 56, 57 }, function(_, type) return player.materials, type == 36 and 0 or type end, sendMaterials)
on(1305, function(message)
    local ident, count = message:i32(), message:i32()
    local given, received = unpack(offers[ident] or {})
    if not given or count < 1 or not trade({ given, 2 * count }, { received, count }) then return send(3601, u32(0), u32(0)) end
    send(3601, u32(ident), u32(count))
end)
