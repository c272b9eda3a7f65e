-- The smithy strengthens equipment, recasts its extra attributes, raises them with stones, and casts pieces into better
-- ones. It also combines utensils, which help the whole army.
start(function()
    player.jades = byPlayer({ 0, 0 }, { 60, 230 }, { 2000, 2000 }) -- purple jades, orange jades
    player.stones = { [1] = 45, [2] = 3, [8] = 7, [9] = 20, [15] = 19 }
    if player.kind == "beginner" then player.stones = {} end
    player.recast = { equip = 0, kind = 0, material = 0, rolls = 0 }
    player.worn = { 0, 0, 0, 0, 0 } -- the ids of the utensils: two that are being combined, then three that are in use
end)
daily(function() player.recast.free = 0 end)

function sendJades() send(S_2_C_SHOW_JADES_NUM, rows(u32, player.jades, u32)) end
on(C_2_S_SHOW_JADES_NUM, function()
    sendJades()
    sendJadeRate()
end)
stock({ PurpleJade, OrangeJade }, function(_, type) return player.jades, type - PurpleJade + 1 end, sendJades)

local function rowOfItem(item) return rowOf(tableOf("Items"), item.itemId) end
-- Rounds to single precision, in which the game calculates the price of strengthening. Otherwise the price would
-- sometimes differ from that on the screen.
local function single(value) return (numberAt("f32", f32(value), 1)) end
-- Returns the basic price in silver for raising an item from this level to the next. The function `price` below adds
-- the surcharge and the discounts.
local function cost(item, level)
    local row, sum = rowOfItem(item), 1
    local type, quality = rowOf(tableOf("Types", "Item"), row.type), rowOf(tableOf("Types", "ItemQuality"), row.qualityType)
    local steepness = single(level * level / 600) + single(0.22)
    for _, factor in ipairs { growthOf(row), type.costCoefficient, level, steepness, quality.coef } do sum = single(sum * single(factor)) end
    return sum
end
-- Returns the price of strengthening an item, as the screen shows it. From item level 200 on, the price is doubled.
-- Items of a quality above 6 cost 5 percent less if the main building is above level 200, and another 5 percent less if
-- it is above level 300.
local function price(item, level)
    local sum = cost(item, level) * (level >= 200 and 2 or 1)
    for _, discountLevel in ipairs { 200, 300 } do
        if rowOfItem(item).qualityType > 6 and playerLevel() > discountLevel then sum = single(sum * 0.95) end
    end
    return sum
end

-- The step to level 10, 20, 30 and so on fails at the first attempt.
local function strengthen(item)
    local level = item.level
    if not trade({ { Silver, price(item, level) }, { OrangeJade, level >= 200 and level + 1 or 0 } }, nil, Task.Strengthen) then return false end
    item.tried = level % 10 == 9 and not item.tried
    if not item.tried then item.level = level + 1 end
    return not item.tried
end
on(C_2_S_EQUIPMENT_ACTION, function(message)
    local item, action = findItem(message:u32()), message:u8()
    if not item then return end
    local done, brought = item.level > 1, 0
    if action == 1 then
        done = strengthen(item)
    elseif done then
        local level = action == 2 and item.level - 1 or 1
        for i = level, item.level - 1 do
            brought = brought + math.floor(rowOfItem(item).qualityType <= 5 and cost(item, i) or single(price(item, i + 1) * single(0.8)))
        end
        item.level = level
        grant(Silver, brought)
    end
    send(S_2_C_EQUIPMENT_ACTION, u8(done and 0 or 1), u32(item.uniqueId), u8(action), u32(0), u32(item.level), u32(brought))
end)

-- Recasting changes the extra attributes of equipment. The server only applies the changes when the player accepts
-- them. They are lost if he refuses them or recasts again.
on(C_2_S_REBUILD_EQUIPMENT_LOAD_INFO, function()
    local recast = player.recast
    local results = recast.results or { -100, -100, -100 }
    send(S_2_C_REBUILD_EQUIPMENT_LOAD_INFO, u64(recast.equip), u8(recast.kind), u64(recast.material), f64(results[1]), f64(results[2]),
        f64(results[3]), u32(0),
        u32(recast.free))
end)
on(C_2_S_REBUILD_EQUIPMENT_PUT, function(message)
    local uniqueId, slot = message:u64(), message:u8()
    player.recast[slot == 1 and "equip" or "material"] = uniqueId
    send(S_2_C_REBUILD_EQUIPMENT_PUT_RET, u8(findItem(uniqueId) and 0 or 1))
end)
on(C_2_S_REBUILD_EQUIPMENT_UNLOAD, function(message)
    player.recast[message:u8() == 1 and "equip" or "material"] = 0
    send(S_2_C_REBUILD_EQUIPMENT_UNLOAD_RET, u8(0))
end)
on(C_2_S_REBUILD_EQUIPMENT_CHANGE_TYPE, function(message)
    player.recast.kind = message:u8()
    if player.recast.kind ~= 4 then player.recast.material = 0 end
    send(S_2_C_REBUILD_EQUIPMENT_CHANGE_TYPE_RET, u8(0))
end)
local rolls = { { -2, 1, 4 }, { 2, 1, 5 }, { -1, 3, -4 } }
on(C_2_S_REBUILD_EQUIPMENT_REBUILD, function(message)
    local recast = player.recast
    local item, _, material, locked1, locked2 = findItem(message:u64()), message:u8(), message:u64(), message:u32(), message:u32()
    local fee, locks = rowOf(tableOf("Types", "Recast"), recast.kind), (locked1 > 0 and 1 or 0) + (locked2 > 0 and 1 or 0)
    local freeToday = player.vip >= 13 and 3 or player.vip >= 10 and 2 or player.vip >= 8 and 1 or 0
    local isFree = recast.kind == 3 and locks == 0 and recast.free < freeToday
    local price = isFree and 0 or discounted(27, fee.value) * (1 + locks)
    if not item or recast.kind == 4 and not findItem(material) or not charge(fee.costType, price) then
        return send(S_2_C_REBUILD_EQUIPMENT_REBUILD_RET, u8(1), f64(0), f64(0), f64(0), u32(0), u32(0), u32(recast.free))
    end
    dropItem(material)
    recast.material, recast.rolls = 0, recast.rolls + 1
    if isFree then recast.free = recast.free + 1 end
    recast.results = {}
    for i, change in ipairs(rolls[(recast.rolls - 1) % #rolls + 1]) do
        recast.results[i] = (locked1 == i + 7 or locked2 == i + 7) and 0 or math.max(change, -item.extra[i])
    end
    send(S_2_C_REBUILD_EQUIPMENT_REBUILD_RET, u8(0), f64(recast.results[1]), f64(recast.results[2]), f64(recast.results[3]), u32(0), u32(0),
        u32(recast.free))
end)
on(C_2_S_REBUILD_EQUIPMENT_RESET, function()
    player.recast.results = nil
    send(S_2_C_REBUILD_EQUIPMENT_RESET_RET, u8(0))
end)
on(C_2_S_REBUILD_EQUIPMENT_UPDATE, function()
    local item, results = findItem(player.recast.equip), player.recast.results
    for i = 1, item and results and 3 or 0 do item.extra[i] = item.extra[i] + results[i] end
    player.recast.results = nil
    send(S_2_C_REBUILD_EQUIPMENT_UPDATE_RET, u8(item and results and 0 or 1))
end)

-- Stones raise the three extra attributes of equipment. Each attribute has seven ids for its stones: the first has 1 to
-- 7. The player can exchange twenty stones of a kind for one of the next kind.
local function sendStones()
    local stones = {}
    for id = 1, 21 do
        if (player.stones[id] or 0) > 0 then stones[#stones + 1] = { id, player.stones[id] } end
    end
    send(S_2_C_BUY_BUSSINESS_MAN, rows(u16, stones, function(stone) return u32(stone[1]), u32(stone[2]) end))
end
-- The game sends the same request to load the stones and to hire a merchant in CCAppointDialog, which no button opens.
-- Nothing tells the two apart, so merchants are free here. Otherwise the player would pay whenever he looks at his stones.
on(C_2_S_BUY_BUSSINESS_MAN, sendStones)
stock(AttributeStone, function(id) return player.stones, id end, sendStones)
on(C_2_S_REBUILD_EQUIPMENT_ATT_STONE, function(message)
    local stone, item = message:u32(), findItem(player.recast.equip)
    if not item or not chargeUntold(AttributeStone, stone) then return end
    local attribute = math.floor((stone - 1) / 7) + 1
    item.extra[attribute] = item.extra[attribute] + 1
    send(S_2_C_REBUILD_EQUIPMENT_ATT_STONE, u32(item.uniqueId), u32(stone))
end)
on(C_2_S_ATT_STONE, function(message)
    local stone, count = message:u32(), message:u32()
    if count == 0 or not trade({ AttributeStone, stone, 20 * count }, { AttributeStone, stone + 1, count }) then sendStones() end
end)

-- Casts a piece of equipment into a better one. The silver spent on the levels of the old piece pays for levels of the
-- new piece, which are more expensive.
on(C_2_S_ETCHED_HOUSE_CASTING, function(message)
    local item, materials = findItem(message:u32()), { message:u32(), message:u32() }
    local cast = item and rowOf(tableOf("ItemCast"), item.itemId, "oriItemId")
    if not cast or not findItem(materials[1]) or not findItem(materials[2]) or not charge(cast.costType, cast.jugValue) then return end
    local used, spent, level, last = item.uniqueId, 0, 0, item.level - 1
    for i = 1, last do spent = spent + math.floor(cost(item, i)) end
    player.lastItem = player.lastItem + 1
    item.uniqueId, item.itemId = player.lastItem, cast.toItemId
    repeat
        level = level + 1
        spent = spent - math.floor(cost(item, level))
    until spent < 0 or level >= last
    item.level = level
    for _, material in ipairs(materials) do dropItem(material) end
    send(S_2_C_ETCHED_HOUSE_CASTING, u32(used), u32(materials[1]), u32(materials[2]), u32(item.uniqueId), u32(item.itemId), u16(level))
end)

-- Utensils help the whole army. Two war drums can be combined into a signal horn, and two signal horns into a golden
-- banner.
function wornUtensils()
    local worn = {}
    for i, uniqueId in ipairs(player.worn) do worn[i] = u32(uniqueId) end
    return table.concat(worn)
end
local function put(place, uniqueId)
    local former, item = findItem(player.worn[place]), findItem(uniqueId)
    if former then former.place = nil end
    if item then item.place = place end
    player.worn[place] = item and uniqueId or 0
    return u8((item or uniqueId == 0) and 0 or 1)
end
local function readPut(message, first)
    local slot, _, uniqueId = message:u8(), message:u8(), message:u32()
    return put(first + slot, uniqueId)
end
on(C_2_S_COMPOSITE_PUTIN_ITEM, function(message) send(S_2_C_COMPOSITE_PUTIN_ITEM, readPut(message, 1)) end)
on(C_2_S_COMPOSITE_TAKEOUT_ITEM, function(message) send(S_2_C_COMPOSITE_TAKEOUT_ITEM, put(1 + message:u8(), 0)) end)
on(C_2_S_EQUIP_GF_ITEM, function(message) send(S_2_C_EQUIP_GF_ITEM, readPut(message, 3)) end)
on(C_2_S_UNEQUIP_GF_ITEM, function(message) send(S_2_C_UNEQUIP_GF_ITEM, put(3 + message:u8(), 0)) end)

-- Returns how much stronger the utensils in use make the whole army, in percent.
function utensilSpirit()
    local sum = 0
    for place = 3, 5 do
        local item = findItem(player.worn[place])
        sum = sum + (item and effectsOf(item) or 0) / 10
    end
    return sum
end

local function combine(one, other)
    if not one or not other or one.itemId ~= other.itemId or one.itemId < 25 or one.itemId > 26 then return end
    dropItem(one.uniqueId)
    dropItem(other.uniqueId)
    return newItem(one.itemId + 1)
end
on(C_2_S_COMPOSITE_ITEM, function(message)
    local made = combine(findItem(message:u32()), findItem(message:u32()))
    if made then player.worn = { 0, 0, unpack(player.worn, 3) } end
    if made then put(1, made.uniqueId) end
    send(S_2_C_COMPOSITE_ITEM, u8(made and 0 or 1), u32(made and made.uniqueId or 0))
end)
on(C_2_S_ONE_KEY_COMPOSITE_ITEM, function()
    local used, made, waiting = {}, {}, {}
    for _, item in ipairs { unpack(player.items) } do
        local other = waiting[item.itemId]
        if not item.place and item.itemId >= 25 and item.itemId <= 26 then
            waiting[item.itemId] = not other and item or nil
            if other then
                local new = combine(other, item)
                used[#used + 1], used[#used + 2] = other.uniqueId, item.uniqueId
                made[#made + 1] = new.uniqueId .. "," .. new.itemId
            end
        end
    end
    send(S_2_C_UPDATE_ONE_KEY_COMPOSITE_ITEM, u8(0), counted(table.concat(used, ",") .. ";"))
    send(S_2_C_UPDATE_ONE_KEY_COMPOSITE_ITEM, u8(255), counted(table.concat(made, ",")))
end)
