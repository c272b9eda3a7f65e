-- The farms and mines outside the cities of the world map, twenty on each page. Every city has the same ones. The
-- player begins with one.
local holders = { 242, 101, 106 } -- ids of lords on the area map
local Doubled, Patrolled, Term = 1, 2, 4 * 3600
-- The yield of each field on a page: first for page 1, then for all other pages. The numbers are those of `Yield` in
-- Types.xml.
local yields = { { 111, 109, 108, 107, 106, 104, 6, 4, 6, 5, 3, 8, 8, 8, 101, 102, 103, 105, 2, 1 },
    { 120, 119, 118, 117, 116, 114, 7, 8, 8, 8, 8, 8, 8, 8, 103, 105, 113, 115, 5, 4 } }
local function taken() return { since = now(), endsAt = now() + Term, flags = 0 } end
start(function() player.fields = { [107] = taken() } end)
daily(function() player.plunders = 0 end)

local function fieldAt(page, slot)
    local own = player.fields[page * 100 + slot]
    if own and own.endsAt > now() then return own, me() end
    return nil, slot % 4 == 1 and lordWith(holders[1 + (slot + page) % 3]) or nil
end
local function yieldOf(key) return rowOf(tableOf("Types", "Yield"), yields[math.min(2, math.floor(key / 100))][key % 100 + 1]) end
-- Returns how many farms ("Food") or mines ("Silver") the player holds.
local function held(kind)
    local count = 0
    for key, field in pairs(player.fields) do
        if field.endsAt > now() and yieldOf(key).name == kind then count = count + 1 end
    end
    return count
end
local function sendHeld() send(S_2_C_UPDATE_RES_NUMS, u8(held("Food")), u8(held("Silver"))) end
atLogin(sendHeld)
local function sendFields(world, page)
    local slots = {}
    for slot = 0, 19 do slots[#slots + 1] = slot end
    send(S_2_C_AREA_RES_INFO, u32(world), u32(page), rows(u8, slots, function(slot)
        local own, holder = fieldAt(page, slot)
        return u32(page * 100 + slot), text(36, holder and holder.name), text(9, own and ownFlag() or holder and holder.name:sub(1, 1)), u8(slot == 5 and 1 or 0),
            u32(own and own.endsAt - now() or 0)
    end))
    sendHeld()
end
-- Pays the income from the player's fields. The yields in Types.xml are for one minute. In autumn, they double.
every(600, function()
    local _, season = calendar(dayNumber())
    for key, field in pairs(player.fields) do
        local row = yieldOf(key)
        local amount = income(field, row.value * (field.flags > 0 and 2 or 1) * (season == 2 and 2 or 1), field.endsAt)
        if amount > 0 then grant(row.name == "Food" and Food or Silver, amount) end
        if field.endsAt <= now() then
            player.fields[key] = nil
            -- Tell the game. Otherwise the map would still show the field as the player's.
            sendFields(player.world, math.floor(key / 100))
        end
    end
end)
on(C_2_S_REQUEST_AREA_RES_INDO, function(message) sendFields(message:u32(), message:u32()) end)

-- Like `on`, but for requests about a single field. `answer` gets this field instead of the message.
local function onField(id, answer)
    on(id, function(message)
        local world, page, slot = message:u32(), message:u32(), message:u8()
        local own, holder = fieldAt(page, slot)
        answer { own = own, holder = holder, key = page * 100 + slot, address = u32(world) .. u32(page) .. u8(slot),
            tell = function() sendFields(world, page) end }
    end)
end
onField(C_2_S_REQUEST_RES_OWNER_INFO, function(field)
    local own, holder = field.own, field.holder
    send(S_2_C_RES_OWNER_INFO, field.address, u32(0), u32(own and own.endsAt - now() or holder and 3600 or 0), u32(own and own.isLonger and 1 or 0),
        u16(holder and holder.level or 0), text(36, holder and holder.name), u32(0), u32(0), u8(own and own.flags or holder and Doubled or 0))
end)
onField(C_2_S_REQUEST_OOCCUPY_RES, function(field)
    if not attacks(not field.own and { Orders, 1 }) then return end
    local isWon, report = fightOut(me(), field.holder or { name = "Peasants", level = 30 })
    if isWon then player.fields[field.key] = taken() end
    sendBattle(isWon, report)
    field.tell()
end)
onField(C_2_S_REQUEST_ABANDON_RES, function(field)
    player.fields[field.key] = nil
    field.tell()
end)
onField(C_2_S_DOUBLE_RES_PRODUCT, function(field)
    local level = playerLevel()
    local isDone = field.own and field.own.flags == 0 and charge(Silver, level > 80 and 25000 or level > 60 and 20000 or 15000)
    if isDone then field.own.flags = Doubled end
    send(S_2_C_DOUBLE_RES_PRODUCT, u8(isDone and 0 or 1))
end)
onField(C_2_S_PATROL_RES, function(field)
    local isDone = field.own and field.own.flags == Doubled and charge(Gold, player.vip > 2 and 0 or 10)
    if isDone then field.own.flags = Doubled + Patrolled end
    send(S_2_C_PATROL_RES, u8(isDone and 0 or 1))
end)
onField(C_2_S_PLUNDER_RES_TIME_ADD, function(field)
    local isDone = field.own and not field.own.isLonger and charge(Gold, 20)
    if isDone then field.own.endsAt, field.own.isLonger = field.own.endsAt + 3600, true end
    send(S_2_C_PLUNDER_RES_TIME_ADD, field.address, u32(0), i32(isDone and 3600 or 0))
end)
onField(C_2_S_PLUNDER_RES, function(field)
    if field.own or not field.holder or player.plunders >= 10 then return send(S_2_C_BATTLE_FAILED, u8(3)) end
    player.plunders = player.plunders + 1
    grant(Silver, 3000)
    send(S_2_C_PLUNDER_RES, u8(0), u8(3), u32(60), u32(player.plunders), u32(3000))
end)
