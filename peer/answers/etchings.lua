-- The player's etchings, which he sets into the notches of his equipment. A fine etching is of the same kind and level
-- as the plain one, but of quality 2.
local kinds = { 29, 30, 31 }

start(function()
    player.etchings = { ["29"] = {}, ["30"] = {}, ["31"] = {} }
    if player.kind ~= "veteran" then return end
    player.etchings = { ["29"] = { { 3, 1 }, { 8, 1 }, { 109, 1 } }, ["30"] = { { 1, 2 } }, ["31"] = { { 9, 1 } } }
end)
stock(kinds, function(id, kind) return pairIn(player.etchings[tostring(kind)], id) end)

local function levelsOf(kind) return rowOf(tableOf("Etcheds"), kind, "type") or {} end
local function etching(kind, level, quality)
    for _, row in ipairs(levelsOf(kind)) do
        if row.level == level and row.quality == quality then return row end
    end
end
local function sendStore()
    local stacks = {}
    for _, kind in ipairs(kinds) do
        for _, stack in ipairs(player.etchings[tostring(kind)]) do
            if stack[2] > 0 then stacks[#stacks + 1] = u32(kind) .. u32(stack[1]) .. u32(stack[2]) end
        end
    end
    send(S_2_C_ETCHED_HOUSE_MIX, u32(#stacks), table.concat(stacks))
end
on(C_2_S_ETCHED_HOUSE_INFO, sendStore)

local function setInto(item, kind, id)
    if item.etched[kind - 28] > 0 then grant(kind, item.etched[kind - 28], 1) end
    item.etched[kind - 28] = id
end
on(C_2_S_ETCHED_HOUSE_BRAND, function(message)
    local item, kind, id = findItem(message:u32()), message:u32(), message:u32()
    if not item or not charge(kind, id, 1) then return end
    setInto(item, kind, id)
    send(S_2_C_ETCHED_HOUSE_BRAND, u32(item.uniqueId), u32(kind), u32(id))
end)
on(C_2_S_ETCHED_HOUSE_UNBRAND, function(message)
    local item, kind = findItem(message:u32()), message:u32()
    if not item then return end
    setInto(item, kind, 0)
    send(S_2_C_ETCHED_HOUSE_UNBRAND, u32(item.uniqueId), u32(kind))
end)

local function split(kind, id, jades)
    local row = rowOf(levelsOf(kind), id)
    local lower = etching(kind, row.level - 1, row.quality)
    return lower and trade({ { kind, id, 1 }, { OrangeJade, jades } }, { kind, lower.ident, 2 })
end
on(C_2_S_ETCHED_HOUSE_DECOMPOSE, function(message)
    split(message:u32(), message:u32(), 0)
    sendStore()
end)
on(C_2_S_ETCHED_HOUSE_STAMP_DEGRADE, function(message)
    local kind, id = message:u32(), message:u32()
    local level = rowOf(levelsOf(kind), id).level
    if split(kind, id, 2 * etching(kind, level - 1, 1).jade - etching(kind, level, 1).jade) then
        send(S_2_C_ETCHED_HOUSE_STAMP_DEGRADE, u32(0), u32(kind), u32(id))
    end
end)
on(C_2_S_ETCHED_HOUSE_AUTO_UPGRADE, function(message)
    local quality = message:u32()
    for _, kind in ipairs(kinds) do
        for level = 1, 17 do
            local row, higher = etching(kind, level, quality), etching(kind, level + 1, quality)
            while row and higher and trade({ kind, row.ident, 2 }, { kind, higher.ident, 1 }) do end
        end
    end
    send(S_2_C_ETCHED_HOUSE_AUTO_UPGRADE, u32(quality))
end)
on(C_2_S_ETCHED_HOUSE_STAMP_UPGRADE, function(message)
    local uniqueId, kind, id = message:u32(), message:u32(), message:u32()
    local item, row = findItem(uniqueId), rowOf(levelsOf(kind), id)
    local fine, price = etching(kind, row.level, 2), { { Silver, row.coin }, { OrangeJade, row.jade } }
    if item then
        if item.etched[kind - 28] ~= id or not charge(price) then return end
        item.etched[kind - 28] = fine.ident
    elseif not trade({ price, { kind, id, 1 } }, { kind, fine.ident, 1 }) then
        return
    end
    send(S_2_C_ETCHED_HOUSE_STAMP_UPGRADE, u32(uniqueId), u32(kind), u32(fine.ident))
end)
