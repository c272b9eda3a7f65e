-- The area map, which shows where the lords live: the 99 `lords`, and many others that `lesserLord` invents.
local pages, ownPage, ownSlot, Sword = 3, 1, 5, 1
local families = { "Ma", "Gan", "Lu", "Xun", "Huang", "Wei", "Jia", "Pang", "Tai", "Ding", "Cao" }
local names = { "Chao", "Ning", "Meng", "Yu", "Tai", "Yan", "Xu", "Tong", "Ci", "Feng", "Jin", "Dang", "Ren" }
local endings, lesser = { "", "hou", "ping", "zhi", "lin", "bao" }, {}
local function lesserLord(level, country)
    local place = #lesser
    local name = families[place % 11 + 1] .. " " .. names[place % 13 + 1] .. endings[math.floor(place / 143) + 1]
    lesser[place + 1] = { id = #lords + place + 1, name = name, level = level, force = forceAt(level), country = country,
        general = place % 14 + 1, legion = (country + 1) % 3 + 1 + 3 * (place % 3) }
    return lesser[place + 1]
end
function lordWith(id) return lords[id] or lesser[id - #lords] end

local homes, left = {}, #lords
for _, world in ipairs(tableOf("WorldMap")) do
    for page = 1, pages do
        for slot = 0, 14 - page do
            local lord
            if page == ownPage and slot < ownSlot then
                lord, left = lords[left], left - 1
            elseif slot % 3 ~= page % 3 and (page ~= ownPage or slot ~= ownSlot) then
                lord = lesserLord(math.floor(world.maxLevel * (0.4 + 0.04 * slot)), (slot + page) % 3 + 1)
            end
            if lord then homes[#homes + 1] = { name = lord.name, lord = lord, world = world.ident, page = page, slot = slot } end
        end
    end
end
-- Until the player changes his flag, it shows the first letter of his name.
function ownFlag() return player.flag or player.name:match("^.[\128-\191]*") end
local function homeOf(name)
    if name == player.name then return { lord = me(), world = player.world, page = ownPage, slot = ownSlot, flag = ownFlag(), shape = player.shape } end
    return (rowOf(homes, name, "name"))
end
function homeAt(lord)
    local home = homeOf(lord.name)
    return u32(home.world) .. u32(home.page)
end
-- Returns for how many seconds a city can't be attacked. Some cities are protected half of the time.
local function protection(home) return home.slot % 7 == 4 and math.max(0, 5400 - now() % 10800) or 0 end
local function attacksOn(home) return protection(home) > 0 and 5 or home.lord.isMe and 0 or home.slot % 3 end
local function row(home)
    local lord, slot = home.lord, home.slot
    return u8(slot), text(36, lord.name), text(9, home.flag or slot % 4 == 1 and lord.name:sub(1, 1) or ""), u8(0),
        u8(math.min(5, 1 + math.floor(lord.level / 20))), u8(lord.country), u32(attacksOn(home)), u32(protection(home)), u8(0),
        u32(home.shape or slot % 8 == 3 and 2 or slot % 8 == 6 and 1 or 0), u32(lord.level)
end

start(function() player.page, player.slot, player.shape, player.exiles = ownPage, ownSlot, 0, {} end)
on(C_2_S_AREA_GETMAXSEQNO, function(message) send(S_2_C_AREA_MAXSEQNO, u8(message:u32()), u32(pages)) end)
on(C_2_S_AREA_PARTLOAD, function(message)
    local world, page = message:u32(), message:u32()
    local list = filtered(homes, function(home)
        return home.world == world and home.page == page and not holds(player.exiles, home.name)
    end)
    if world == player.world and page == ownPage then list[#list + 1] = homeOf(player.name) end
    send(S_2_C_AREA_PARTINFO, u8(world), u32(page), rows(u8, list, row))
end)
local function portraitOf(lord)
    if lord.isMe then return u8(player.portrait.type) .. u32(player.portrait.id) end
    return u8(0) .. u32(27 + lord.general % 3)
end
function prestigeOf(lord) return lord.isMe and player.prestige or lord.level * 120 end
-- Sends data about a lord. There is no answer if he has no city.
unanswered(C_2_S_FOLLOWER_INFO, function(message)
    local name = message:text(36)
    local home = homeOf(name)
    if not home then return end
    local lord = home.lord
    send(S_2_C_FOLLOWER_INFO, text(36, name), u16(lord.level), u32(prestigeOf(lord)), u32(0), u32(home.world), u32(home.page), portraitOf(lord),
        text(30, legions[lord.legion] and legions[lord.legion].name))
end)
-- Sends data about a lord's city, with the names of his overlord and his vassals.
unanswered(C_2_S_AREA_CITYINFO, function(message)
    message:chars(9)
    local home = homeOf(message:text(36))
    if not home then return end
    local lord, vassals, above = home.lord, {}, ""
    if lord.isMe then
        for place, id in ipairs(player.vassals) do vassals[place] = lordWith(id).name end
        above = player.kind ~= "beginner" and lords[1].name or ""
    elseif holds(player.vassals, lord.id) then
        above = player.name
    elseif lord == lords[1] and player.kind ~= "beginner" then
        vassals[1] = player.name
    end
    local five = ""
    for place = 1, 5 do five = five .. text(36, vassals[place]) end
    send(S_2_C_AREA_ZONE_INFO, text(90, "Welcome to my city, stranger."), u32(0), u32(0), u8(0), u16(lord.level), text(36, above), five, u32(0),
        portraitOf(lord))
end)
unanswered(C_2_S_CHANGE_LEAVE_MSG)
unanswered(C_2_S_CHANGE_PALYER_FLAG, function(message)
    message:chars(9)
    player.flag = message:text(9)
end)
on(C_2_S_KICK_PLAYER, function(message)
    message:u32()
    local home = homeOf(message:text(36))
    if not home then return send(S_2_C_KICK_PLAYER, u8(1)) end
    table.insert(player.exiles, home.name)
    send(S_2_C_AREA_PLAYER_DEL, u8(home.world), u32(home.page), u8(home.slot))
    send(S_2_C_KICK_PLAYER, u8(0))
end)

-- Battles against other lords. The player can conquer lords, who then become his vassals. From level 120 on, he can
-- have one vassal, from level 180 on two, and from level 240 on three.
local function fight(home)
    if home and protection(home) > 0 then return send(S_2_C_BATTLE_FAILED, u8(6)) end
    if not attacks(home and { Orders, 1 }) then return end
    local isWon, report = fightOut(me(), home.lord, { gains = goods(Item, Sword) })
    sendBattle(isWon, report)
    return isWon
end
on(C_2_S_REQUEST_BATLE_PVP, function(message) fight(homeOf(message:text(36))) end)
on(C_2_S_CONQUER_CHARAC, function(message)
    message:chars(9)
    local home = homeOf(message:text(36))
    local isFree = home and home.lord.level < playerLevel() and not holds(player.vassals, home.lord.id)
    if not isFree or #player.vassals >= math.min(3, math.floor(playerLevel() / 60) - 1) then return send(S_2_C_CONQUER_RES, u8(1)) end
    send(S_2_C_CONQUER_RES, u8(0))
    if fight(home) then table.insert(player.vassals, home.lord.id) end
end)

-- The player's trade in wares. Sales lower the prices until the next day.
start(function() player.wares = { { count = 3 }, { count = 1 }, { count = 0 }, { count = 8 } } end)
daily(function()
    for place, price in ipairs { 1.25, 1, 0.75, 0.5 } do player.wares[place].price = price end
end)
local function ofWares(write)
    local bytes = ""
    for _, ware in ipairs(player.wares) do bytes = bytes .. write(ware) end
    return bytes
end
local function prices() return ofWares(function(ware) return f32(ware.price) end) end
on(C_2_S_SALE_2_PLAYER, function() send(S_2_C_LOAD_WORKHOURSE_INFO, prices(), ofWares(function(ware) return u32(ware.count) end), u64(1)) end)
on(C_2_S_SALEITEM_2_PLAYER, function(message)
    message:u64()
    local index = message:u8()
    local ware = player.wares[index + 1]
    if ware.count == 0 then return send(S_2_C_WORKHOURSE_SALEITEM_RES, u8(1), u8(index), prices(), u32(0)) end
    local income = math.floor(800 * ware.price)
    ware.count, ware.price = ware.count - 1, math.max(0.25, ware.price - 0.125)
    grant(Silver, income)
    send(S_2_C_WORKHOURSE_SALEITEM_RES, u8(0), u8(index), prices(), u32(income))
end)
