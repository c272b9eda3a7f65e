-- The warehouse: amounts by their type, and lists of materials, stones and scrolls.
start(function()
    player.resources = { ["11"] = 12, ["15"] = 4, ["16"] = 2, ["26"] = 30, ["27"] = 18, ["28"] = 7, ["33"] = 640,
        ["51"] = 15, ["58"] = 1, ["24"] = { { 1, 40 }, { 2, 260 }, { 20, 3 }, { 50, 6 } }, ["53"] = { { 1, 2 }, { 3, 1 } } }
end)
on(1341, function()
    local stock = { ["12"] = player.souls, ["13"] = 9, ["37"] = player.feats, ["50"] = {} }
    for kind, count in pairs(player.resources) do stock[kind] = count end
    for id = 1, 19 do table.insert(stock["50"], { id, player.stones[id] or 0 }) end
    send(3640, text(2000, json(stock)))
end)
on(982, function()
    if player.resources["58"] < 1 then return end
    player.resources["58"] = player.resources["58"] - 1
    player.vip = player.vip + 1
    send(3231, u32(500), u32(player.vip))
end)
