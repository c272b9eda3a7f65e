-- The area map: who lives where. The first page of the player's own world is where his city stands.
local families = { "Ma", "Gan", "Lu", "Xun", "Zhou", "Wei", "Jia", "Pang", "Tai", "Ding", "Yue" }
local names = { "Chao", "Ning", "Meng", "Yu", "Tai", "Yan", "Xu", "Tong", "Ci", "Feng", "Jin", "Dang", "Xing" }
local pages, Sword = 3, 1

local function city(slot, page)
    if page == player.page and slot == player.slot then
        return { player.name, player.country, 3, playerLevel(), 0, player.shape, flag = player.flag }
    end
    if slot % 3 == page % 3 or slot + page > 14 then return nil end
    local family = families[1 + (slot + 5 * page) % #families]
    local name = family .. " " .. names[1 + (7 * slot + 4 * page) % #names]
    local size, attacks = 1 + slot % 5, slot % 7 == 4 and 5 or slot % 3
    return { name, 1 + (slot + page) % 3, size, 10 * size + 7 + slot, attacks, slot % 8 == 3 and 2 or slot % 8 == 6 and 1 or 0,
        flag = slot % 4 == 1 and family:sub(1, 1) or "" }
end
local function findCity(name)
    for page = 1, pages do
        for slot = 0, 15 do
            local one = city(slot, page)
            if one and one[1] == name then return one end
        end
    end
end
local function row(slot, one)
    local protected = one[5] == 5 and 5400 or 0  -- after many attacks nobody may come for a while
    return u8(slot) .. text(36, one[1]) .. text(9, one.flag) .. u8(0) .. u8(one[3]) .. u8(one[2]) .. u32(one[5])
        .. u32(protected) .. u8(0) .. u32(one[6] or 0) .. u32(one[4])
end

start(function() player.page, player.slot, player.flag, player.shape = 1, 5, "Z", 0 end)
on(105, function(message) send(2144, u8(message:u32()), u32(pages)) end)
on(104, function(message)
    local world, page, list = message:u32(), message:u32(), {}
    for slot = 0, 15 do list[#list + 1] = city(slot, page) and row(slot, city(slot, page)) end
    send(2143, u8(world), u32(page), rows(u8, list, function(one) return one end))
end)
on(109, function(message)
    message:chars(9)
    local name = message:text(36)
    local one, isOwn = findCity(name) or { name, 1, 1, 1, 0 }, name == player.name
    local vassals = isOwn and { "Pang Tong", "Jia Xu", "" } or { "", "Mi Zhu", "" }
    send(2149, text(90, "Welcome to my city, stranger."), u32(0), u32(0), u8(0), u16(one[4]),
        text(36, isOwn and "" or "Liu Bei"), text(36, vassals[1]), text(36, vassals[2]), text(36, vassals[3]), text(36),
        text(36), u32(0), u8(0), u32(isOwn and 28 or 27 + #name % 3))
end)
unanswered(130)
on(129, function(message)
    message:chars(9)
    player.flag = message:text(9)
end)
on(152, function() send(2181, u8(0)) end)

-- Battles against other lords. The strongest cannot be beaten.
local function fight(name)
    local one = findCity(name)
    if player.soldiers == 0 then return send(2264, u8(0)) end
    if one and one[5] == 5 then return send(2264, u8(6)) end
    if not one or not charge(Orders, 1) then return send(2264, u8(3)) end
    local isWon = one[4] < 60
    if isWon then grant(Item, Sword) end
    player.battleAgain = now() + 300
    send(2263, u8(isWon and 0 or 1), u64(battleReport(me(), { name = name, level = one[4] }, isWon, Sword)), u32(300), text(30))
end
on(244, function(message) fight(message:text(36)) end)
on(111, function(message)
    message:chars(9)
    local name = message:text(36)
    local one = findCity(name)
    if not one or one[4] > 70 then return send(2200, u8(1)) end
    send(2200, u8(0))
    fight(name)
end)

-- Another city's market takes tea, china, salt and silk; each sale lowers its price.
start(function() player.wares = { { count = 3, price = 1.25 }, { count = 1, price = 1 }, { count = 0, price = 0.75 }, { count = 8, price = 0.5 } } end)
local function ofWares(write)
    local bytes = ""
    for _, ware in ipairs(player.wares) do bytes = bytes .. write(ware) end
    return bytes
end
local function prices() return ofWares(function(ware) return f32(ware.price) end) end
on(363, function() send(2381, prices(), ofWares(function(ware) return u32(ware.count) end), u64(1)) end)
on(364, function(message)
    message:u64()
    local index = message:u8()
    local ware = player.wares[index + 1]
    if ware.count == 0 then return send(2382, u8(1), u8(index), prices(), u32(0)) end
    local income = math.floor(800 * ware.price)
    ware.count, ware.price = ware.count - 1, math.max(0.25, ware.price - 0.125)
    grant(Silver, income)
    send(2382, u8(0), u8(index), prices(), u32(income))
end)
