-- The size of the warehouse, and what the player does with its contents.
start(function() player.storage = { size = 60, cell = byPlayer(1, 3, 10), since = now() } end)

local function wholeWait(cell) return 60 * (cell < 28 and cell * (cell - 1) + 5 or 720) end
local function wholePrice(cell) return math.min(5 * cell, 50) end
local function waitLeft(storage) return math.max(0, storage.since + wholeWait(storage.cell) - now()) end
atLogin(function()
    local storage = player.storage
    send(S_2_C_LOAD_WAREHOUSE_CELL_INFO, u32(storage.cell), u32(now() - storage.since), u32(wholePrice(storage.cell)))
end)

on(C_2_S_ACCELERATE_WAREHOUSE_CELL, function()
    local storage = player.storage
    local price = math.ceil(wholePrice(storage.cell) * waitLeft(storage) / wholeWait(storage.cell))
    if not charge(Gold, price) then return end
    storage.since = now() - wholeWait(storage.cell)
    send(S_2_C_ACCELERATE_WAREHOUSE_CELL, u32(price))
end)
-- Opens the next place after its waiting time. After place 49, `cell` is 0, and all further places cost gold.
on(C_2_S_UNBIND_WAREHOUSE_CELL, function()
    local storage = player.storage
    if storage.cell == 0 or waitLeft(storage) > 2 then return end
    storage.size, storage.cell, storage.since = storage.size + 1, storage.cell < 49 and storage.cell + 1 or 0, now()
    send(S_2_C_UNBIND_WAREHOUSE_CELL, u32(storage.cell))
end)
on(C_2_S_ADD_WAREHOUSE_NUM, function()
    local storage = player.storage
    if not charge(Gold, math.min(5 * storage.size - 45, 50)) then return send(S_2_C_ADD_WAREHOUSE_NUM, u8(1)) end
    storage.size = storage.size + 1
    send(S_2_C_ADD_WAREHOUSE_NUM, u8(0))
end)

on(C_2_S_DRAW_EQUIPMENT, function(message)
    local uniqueId = message:u32()
    local item = findItem(uniqueId)
    local fits = item and item.ready > now() and storageUsed() < player.storage.size
    if fits then item.ready = 0 end
    send(S_2_C_DRAW_EQUIPMENT, u8(fits and 0 or 1), u32(uniqueId))
end)
on(C_2_S_USE_CHEST, function(message)
    local item = findItem(message:u32())
    local row = item and rowOf(tableOf("Items"), item.itemId)
    local contents = row and row.needLevel <= playerLevel() and goods(row) or {}
    if #contents > 0 then takeItem(item.uniqueId) end
    grant(contents)
    send(S_2_C_ACTIVITY_USE_CHEST, rows(u32, contents, function(one)
        return u32(one.type), u32(one.id > 0 and one.id or one.count), u32(one.id > 0 and one.count or 0)
    end))
end)
-- Gives the player a reward for the items that merchants have brought him. The game counts these items, not the
-- server.
on(C_2_S_RECEIVE_STORE_REWARD, function(message)
    local itemId = ({ 92, 94, 148, 150, 120, 122, 176, 178 })[message:u32()]
    if itemId then send(S_2_C_RECEIVE_STORE_REWARD, u32(newItem(itemId).uniqueId), u32(itemId), f64(0):rep(3), u32(0)) end
end)
