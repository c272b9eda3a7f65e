-- The player's items, like equipment, gems and chests. To give him something, use `grant`. Only call `giveItem` and
-- `takeItem` if you need one particular item.
local firstId = 5000

function findItem(uniqueId) return rowOf(player.items, uniqueId, "uniqueId") end
function storageUsed()
    local used = 0
    for _, item in ipairs(player.items) do
        if item.general == 0 and not item.place and item.ready <= now() then used = used + 1 end
    end
    return used
end

function newItem(itemId, more)
    assert(rowOf(tableOf("Items"), itemId), "Items.xml has no item " .. tostring(itemId))
    player.lastItem = (player.lastItem or firstId) + 1
    local item = { uniqueId = player.lastItem, itemId = itemId, general = 0, ready = 0, bind = 0, level = 1, extra = { 0, 0, 0 },
        lock = 0, etched = { 0, 0, 0 } }
    for key, value in pairs(more or {}) do item[key] = value end
    player.items[#player.items + 1] = item
    return item
end
-- Returns how much each level adds to the first effect of a piece of equipment, or 0 for other items. `effectsOf`
-- rounds this number down.
function growthOf(row)
    for _, one in ipairs(tableOf("Intensify")) do
        if one.qualityType == row.qualityType and one.itemType == row.type then return one.increase end
    end
    return 0
end
-- Returns both effects of an item at its present level. Strengthening gives both effects of a book the same value.
function effectsOf(item)
    local row, steps = rowOf(tableOf("Items"), item.itemId), item.level - 1
    local first, second = row.effectValue + steps * math.floor(growthOf(row)), childrenOf(row, "SubEffect")[1]
    if row.type == 7 and steps > 0 then return first, first end
    return first, second and second.value + steps * second.increase or 0
end
local function effects(item)
    local first, second = effectsOf(item)
    return f64(first) .. u32(second) .. f64(item.extra[1]) .. f64(item.extra[2]) .. f64(item.extra[3])
end
function giveItem(itemId, more)
    local item = newItem(itemId, more)
    send(S_2_C_ADD_NEW_EQUIPMENT, u32(item.uniqueId), u32(itemId), u16(item.level), effects(item), u32(0), u32(math.max(0, item.ready - now())),
        u32(item.etched[1]), u32(item.etched[2]), u32(item.etched[3]))
    return item
end
-- Removes an item without a message to the game. Use it if the game removes the item by itself when it gets the answer.
function dropItem(uniqueId)
    local item, place = findItem(uniqueId)
    if item then table.remove(player.items, place) end
end
function takeItem(uniqueId)
    dropItem(uniqueId)
    send(S_2_C_EQUIPMENT_DELETE, u32(uniqueId))
end

start(function()
    player.items = {}
    if player.kind == "beginner" then return newItem(1) end
    newItem(2, { general = 1, level = 12, extra = { 12, 0, 5 }, etched = { 2, 0, 0 } })
    newItem(5, { general = 1, level = 8 })
    newItem(3, { level = 30, extra = { 30, 25, 18 }, etched = { 3, 2, 1 }, lock = -1, bind = 2 })
    newItem(24, { level = 5, extra = { 40, 0, 0 } })
    newItem(8, { level = 3 })
    newItem(13)
    newItem(12, { lock = now() + 5400, bind = 1 })
    for _, itemId in ipairs { 23, 1, 4 } do newItem(itemId) end
    newItem(11, { ready = now() + 7200 })
    for _, itemId in ipairs { 25, 25, 25, 26, 27 } do newItem(itemId) end
    for _, itemId in ipairs { 14, 15, 16, 17, 18, 19, 20, 28, 22, 29 } do newItem(itemId) end
    -- A veteran's generals 2 to 5 wear equipment at the highest level that his storehouse allows.
    for general = 2, byPlayer(0, 0, 5) do
        for itemId = 179, 184 do newItem(itemId, { general = general, level = building(9).level }) end
    end
    if player.kind == "veteran" then
        newItem(240, { uniqueId = 4900 }) -- the item "Demotion order"
        -- This item has a fixed id. Lower the counter again, so that no id is skipped.
        player.lastItem = player.lastItem - 1
    end
end)

-- Returns the seconds until an item is unlocked, or -1 if it stays locked.
function lockOf(item) return item.lock < 0 and item.lock or math.max(0, item.lock - now()) end
-- Returns the kind of lock, or 0 if the item is unlocked.
local function bindOf(item) return lockOf(item) == 0 and 0 or item.bind end
local function sendDetails(item)
    send(S_2_C_LOAD_SINGLE_EQUIPMENT_INFO, u32(item.uniqueId), u16(item.level), effects(item), i32(lockOf(item)), u32(item.etched[1]),
        u32(item.etched[2]), u32(item.etched[3]), u8(bindOf(item)))
end
on(C_2_S_EQUIPMENT_LOADALL, function()
    send(S_2_C_EQUIPMENT_LOADALL_BEGIN)
    local records = {}
    for i, item in ipairs(player.items) do
        records[i] = u32(item.uniqueId) .. u16(item.itemId) .. u16(item.general) .. u32(math.max(0, item.ready - now()))
            .. u8(bindOf(item)) .. u16(0)
    end
    for first = 1, math.max(1, #records), 120 do
        local block = table.concat(records, "", first, math.min(first + 119, #records))
        send(S_2_C_EQUIPMENT_LOADALL, u16(#block), chars(1800, block))
    end
    -- Only the details contain the time until an item is unlocked. Without them, the game could treat the item as locked
    -- until the next login.
    for _, item in ipairs(player.items) do
        if lockOf(item) > 0 then sendDetails(item) end
    end
    send(S_2_C_EQUIPMENT_LOADALL_END)
end)
on(C_2_S_LOAD_SINGLE_EQUIPMENT_INFO, function(message)
    local item = findItem(message:u32())
    if item then sendDetails(item) end
end)

function typeOf(item) return rowOf(tableOf("Items"), item.itemId).type end
local nobody = 2 ^ 32 - 1
on(C_2_S_EQUIP_ITEM, function(message)
    local general, item = message:u32(), findItem(message:u32())
    local replaced = nobody
    for _, other in ipairs(player.items) do
        if item and other.general == general and typeOf(other) == typeOf(item) then
            other.general, replaced = 0, other.uniqueId
        end
    end
    local former = item and item.general
    if item then item.general = general end
    for _, id in ipairs { general, former ~= general and former or nil } do sendGeneral(id) end
    send(S_2_C_ITEM_CHAGE_RES, u8(item and 0 or 1), u32(general), u32(item and item.uniqueId or 0), u8(0), u32(replaced), u8(0))
end)
on(C_2_S_UNEQUIP_ITEM, function(message)
    local general, uniqueId = message:u32(), message:u32()
    local taken = 0
    for _, item in ipairs(player.items) do
        if item.general == general and (uniqueId == nobody or item.uniqueId == uniqueId) then
            item.general, taken = 0, taken + 1
        end
    end
    sendGeneral(general)
    send(S_2_C_ITEM_CHAGE_RES, u8(taken > 0 and 2 or 3), u32(general), u32(uniqueId), u8(0), u32(nobody), u8(0))
end)
-- Exchanges the equipment of two generals, type by type. If a general's level is too low for his new piece, both
-- generals keep their pieces of this type.
on(C_2_S_EXCHANGE_ITEM, function(message)
    local left, right = message:u16(), message:u16()
    local function wornBy(general, type)
        for _, item in ipairs(player.items) do
            if item.general == general and typeOf(item) == type then return item end
        end
    end
    local function fits(item, general)
        return not item or player.generals[general].level >= (rowOf(tableOf("Items"), item.itemId).needLevel or 0)
    end
    for type = 1, 7 do
        local one, other = wornBy(left, type), wornBy(right, type)
        if fits(one, right) and fits(other, left) then
            if one then one.general = right end
            if other then other.general = left end
        end
    end
    sendGeneral(left)
    sendGeneral(right)
    send(S_2_C_EXCHANGE_ITEM, u8(0))
end)

-- Locks an item, or begins to unlock it, which takes two hours. A request in this time locks the item again.
on(C_2_S_EQUIP_BIND, function(message)
    local item, bind = findItem(message:u32()), message:u8()
    if not item then return end
    item.lock = item.lock == -1 and now() + 7200 or -1
    item.bind = bind
    send(S_2_C_EQUIP_BIND, u32(item.uniqueId), i32(lockOf(item)), u8(bind))
end)

-- The player buys an item at the price in the table "Items". Some items are limited to a few pieces a day.
on(C_2_S_BUY_EQUIPMENT, function(message)
    local row = rowOf(tableOf("Items"), message:u32())
    local bought = row and player.limitedBought[row.ident] or 0
    local isOnOffer = row and bought < (row.qtyLimit or math.huge)
    if not isOnOffer or not charge(row.costType or Silver, row.cost) then return send(S_2_C_BUY_EQUIPMENT, u8(1), u8(0), u32(0), u32(0),
        chars(24)) end
    if row.costType == 33 then send(S_2_C_CITY_DEFENSE_BATTLE_SHOW_CREDIT, u32(owned(33))) end
    if row.qtyLimit then player.limitedBought[row.ident] = bought + 1 end
    send(S_2_C_BUY_EQUIPMENT, u8(0), u8(0), u32(newItem(row.ident).uniqueId), u32(row.ident), chars(24))
end)
