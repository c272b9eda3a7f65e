-- The generals that a player leads.
local known = {
    { "Zhao Li", 1 }, { "Guan Lie", 2 }, { "Mei Lan", 3 }, { "Han Duo", 4 }, { "Qiu Rong", 5 }, { "Ye Tao", 4 }, { "Wen Zhu", 5 },
    { "Lu Heng", 6 }, { "Xun Bai", 7 }, { "Dian Hu", 8 }, { "Gao Lin", 0, 16 }, { "Cai Ying", 9 }, { "Pang Su", 1, 22 }, { "Shi Kuan", 0, 18 },
}
function newGeneral(id, name, skill, level)
    return { id = id, name = name, skill = skill, level = level, soldiers = 200,
        kind = 1 + id % 9, second = 1 + (1 + id % 9) % 9, leads = 1 + id % 9, rebirths = ({ [9] = 1, [10] = 3 })[id] or 0,
        exp = 1500, skillLevel = 1, reward = { level = 2, exp = 30 },
        -- On land and at sea: until when he trains, for how long and how hard.
        training = { [0] = { ends = 0, time = 3, intensity = 1 }, { ends = 0, time = 3, intensity = 1 } } }
end
start(function()
    player.generals = {}
    for id = 1, byPlayer(1, #known, #known) do
        local name, skill, level = unpack(known[id])
        player.generals[id] = newGeneral(id, name, skill, byPlayer(1, level or 40 + id, level or 150 + id))
    end
    if player.kind == "beginner" then player.generals[1].exp = 0 end
end)

function general(one)
    local function trained(kind)
        local it = one.training and one.training[kind] or { ends = 0, time = 3, intensity = 1 }
        return u32(math.max(0, it.ends - now())), u8(it.time) .. u8(it.intensity)
    end
    local leader, strength, intellect = talentsOf(one)
    local attributes = ""
    for _, amount in ipairs(equipmentOf(one)) do attributes = attributes .. u16(amount) end
    local left, ways = trained(0)
    local leftAtSea, waysAtSea = trained(1)
    return u32(one.id) .. u16(one.level) .. u16(leader) .. u16(strength) .. u16(intellect) .. u32(one.soldiers) .. u32(mostSoldiers(one))
        .. u32(one.kind) .. u32(one.second or one.kind)
        .. u32(one.offers and one.offers[1] or 0) .. u32(one.offers and one.offers[2] or 0) -- other soldiers
        .. u32(one.exp or 1500) .. left
        .. u8(one.rebirths or 0) .. u16(80 + (one.rebirths or 0)) .. u32(one.leads or one.kind)
        .. ways .. u32(one.seaLevel or 1) .. u32(0) .. leftAtSea .. waysAtSea
        .. u8(one.endless or 0) .. u32(one.skill) .. text(36, one.name) .. i16(0)
        .. u32(one.soldiersLearnt or 0) .. u32(one.intellectLearnt or 0) .. u32(one.leaderLearnt or 0) .. u32(one.strengthLearnt or 0)
        .. attributes .. u8(one.advances or 0) .. u32(one.skillLevel or 1) .. u32(one.limit or 0)
end

-- What he wears, for one, has changed.
function sendGeneral(id)
    if player.generals[id] then send(2215, u8(0), general(player.generals[id])) end
end

local function ownGenerals()
    local list = {}
    for _, one in pairs(player.generals) do list[#list + 1] = one end
    table.sort(list, function(one, other) return one.id < other.id end)
    return list
end
-- The game counts the bonds of whom it has been told.
local function sendBonds(id) send(2374, u32(id), rows(u32, bondsMet(), function(bond) return u32(bond[1]), u32(bond[2]) end)) end
on(241, function(message) sendBonds(message:u32()) end)
on(184, function()
    send(2207, u8(math.min(player.rebuilds, 1)), u32(math.max(player.rebuilds - 1, 0)), u32(player.flights), u32(player.mainGeneral or 1), u8(255), rows(u8, ownGenerals(), general))
    for _, one in ipairs(ownGenerals()) do
        if bondsOf(one) > 0 then sendBonds(one.id) end
    end
    sendForce()
end)

-- The most soldiers that one may lead, and his skill in a battle.
-- The most soldiers that one leads, or 0 for no limit. Those above it go back to the city.
on(238, function(message)
    local one, limit = player.generals[message:u32()], message:i32()
    if not one then return end
    one.limit = limit
    if limit > 0 and one.soldiers > limit then
        grant(Soldiers, one.soldiers - limit)
        one.soldiers = limit
    end
    send(2950, u32(one.id), i32(limit))
end)
on(236, function() send(2263, u8(0), u64(7), u32(0), text(30)) end)

-- What has been spent on one: army orders and reinforced soldiers.
on(221, function(message)
    local reward = player.generals[message:u32()].reward
    send(2331, u32(0), u32(reward.level), i32(reward.exp))
end)
on(229, function(message)
    local types = {}
    for i, row in ipairs(reinforcedOf(player.generals[message:u32()])) do types[i] = row.oriId .. "," .. row.toId end
    send(2279, u32(0), counted(table.concat(types, "|")))
end)

-- The trials tower. Its generals join for souls, one after the other.
start(function() player.tower = { layer = byPlayer(0, 12, 120), last = byPlayer(0, 3, 3) } end)
on(504, function() send(2633, u32(player.souls), u32(player.tower.layer), u32(player.tower.last)) end)
on(505, function(message)
    local tower, id = player.tower, message:u32()
    local card = rowOf(tableOf("GeneralCardCfg"), id, "generalId")
    local isNew = card and tower.last ~= id and tower.layer >= card.preLayerId
    if not isNew or not trade({ Souls, card.needSoul }, { General, id }) then return send(2634, u8(1)) end
    tower.last = id
    send(2634, u8(0))
end)

-- The event in which generals can be given up, for gold and a share of what was spent on them.
eventDetails[45] = '{"paygold":100,"costgold":200,"generallist":[{"1":[500,60]},{"4":[300,50]},{"5":[0,80]}]}'
start(function() player.givenUp = {} end)
on(234, function()
    send(3061, i32(done(Task.Recharge, "events")), i32(done(spending(Gold), "events")), rows(i16, player.givenUp, u32))
end)
on(233, function(message)
    local one = player.generals[message:u32()]
    local cost, percent = eventDetails[45]:match(('"%d":%%[(%%d+),(%%d+)%%]'):format(one and one.id or 0))
    if not cost or holds(player.givenUp, one.id) or not charge(Gold, tonumber(cost)) then return end
    giveUp(one, tonumber(percent))
    table.insert(player.givenUp, one.id)
    send(3062, u32(0), u32(0), general(one))
end)
