-- The player's generals.

-- Gives the general an occupation, and the types of soldiers that belong to it.
function takeUp(one, job)
    local row = rowOf(tableOf("Types", "Occupation"), job)
    one.occupation, one.kind, one.second, one.leads = job, row.soldierId1, row.soldierId2, row.soldierId1
end
function newGeneral(id, level)
    local row = assert(rowOf(tableOf("General"), id), "General.xml has no general " .. tostring(id))
    local one = { id = id, name = row.name, skill = row.skillId, level = level, rebirths = 0, exp = 0, skillLevel = 0, reward = { level = 0, exp = 0 },
        -- Training on land (0) and at sea: when it ends, and which duration and intensity the player chose last.
        training = { [0] = { ends = 0, time = 3, intensity = 1 }, { ends = 0, time = 3, intensity = 1 } } }
    takeUp(one, row.occupationType)
    return one
end
start(function()
    player.generals = {}
    if player.kind == "beginner" then
        player.generals[1] = newGeneral(1, 1)
        return
    end
    local young = { [11] = 16, [13] = 22, [14] = 18 }
    for id = 1, 14 do
        local one = newGeneral(id, young[id] or byPlayer(0, math.min(29, 19 + id), 150 + id))
        one.exp, one.skillLevel, one.reward = 1500, 1, { level = 2, exp = 30 }
        player.generals[id] = one
    end
    player.generals[9].rebirths, player.generals[10].rebirths = 1, 3
    -- The newcomer's generals 2 and 3 have better skills. Otherwise he would lose most battles for fields.
    for id = 2, byPlayer(0, 3, 0) do player.generals[id].skillLevel = 13 end
end)

function general(one)
    local function trained(kind)
        local it = one.training[kind]
        return u32(math.max(0, it.ends - now())), u8(it.time) .. u8(it.intensity)
    end
    local leader, strength, intellect = talentsOf(one)
    local attributes = ""
    for _, amount in ipairs(equipmentOf(one)) do attributes = attributes .. u16(amount) end
    local left, ways = trained(0)
    local leftAtSea, waysAtSea = trained(1)
    return u32(one.id) .. u16(one.level) .. u16(leader) .. u16(strength) .. u16(intellect) .. u32(soldiersOf(one)) .. u32(mostSoldiers(one))
        .. u32(one.kind) .. u32(one.second)
        -- The types of soldiers on offer for a rebuild of this general's army, or 0.
        .. u32(one.offers and one.offers[1] or 0) .. u32(one.offers and one.offers[2] or 0)
        .. u32(one.exp) .. left
        .. u8(one.rebirths) .. u16(80 + one.rebirths) .. u32(one.leads)
        .. ways .. u32(one.seaLevel or 1) .. u32(one.seaExp or 0) .. leftAtSea .. waysAtSea
        .. u8(one.isRebornInTraining and 1 or 0) .. u32(one.skill) .. text(36, one.name) .. i16(one.wound or 0)
        .. u32(one.soldiersLearnt or 0) .. u32(one.intellectLearnt or 0) .. u32(one.leaderLearnt or 0) .. u32(one.strengthLearnt or 0)
        .. attributes .. u8(one.advances or 0) .. u32(one.skillLevel) .. u32(one.limit or 0)
end

-- Sends a general whose record has changed, for example because he wears another item.
function sendGeneral(id)
    if player.generals[id] then send(S_2_C_GENERALINFOS, u8(0), general(player.generals[id])) end
end

local function ownGenerals()
    local list = {}
    for _, one in pairs(player.generals) do list[#list + 1] = one end
    table.sort(list, function(one, other) return one.id < other.id end)
    return list
end
-- Sends how many conditions of a general's bonds are met. The game needs this to calculate his fight force.
local function tellBonds(one) send(S_2_C_SWORN_CONDITION_INFO, u32(one.id),
    rows(u32, bondsMet(one), function(met) return u32(met[1].ident), u32(met[2]) end)) end
function sendBonds(one)
    if #bondsMet(one) > 0 then tellBonds(one) end
end
on(C_2_S_SWORN_CONDITION_INFO, function(message)
    local one = player.generals[message:u32()]
    if one then tellBonds(one) end
end)
on(C_2_S_ALLGENERAL_INFO, function()
    send(S_2_C_ALLGENERAL_INFO, u8(math.min(player.rebuilds, 1)), u32(math.max(player.rebuilds - 1, 0)), u32(player.flights),
        u32(player.mainGeneral or 1), u8(255), rows(u8, ownGenerals(), general))
    for _, one in ipairs(ownGenerals()) do sendBonds(one) end
    sendForce()
end)

-- Limits how many soldiers a general leads. 0 means no limit.
on(C_2_S_GENERAL_LIMIT_SOLDIER_NUM, function(message)
    local one, limit = player.generals[message:u32()], message:i32()
    if not one then return end
    one.limit = limit
    sendSoldiers(one)
    send(S_2_C_GENERAL_LIMIT_SOLDIER_NUM, u32(one.id), i32(limit))
end)
on(C_2_S_GENERAL_BATTLE_DEMO, function() sendBattle(true, 7) end)

-- The game requests what the player has given to a general: first the rewards, then the reinforced soldiers.
on(C_2_S_LOAD_REWARD_GENERAL_INFO, function(message)
    local reward = player.generals[message:u32()].reward
    send(S_2_C_LOAD_REWARD_GENERAL_INFO, u32(0), u32(reward.level), i32(reward.exp))
end)
on(C_2_S_REINFORCED_SOLDIER_INFO, function(message)
    local types = {}
    for i, row in ipairs(reinforcedOf(player.generals[message:u32()])) do types[i] = row.oriId .. "," .. row.toId end
    send(S_2_C_REINFORCED_SOLDIER_INFO, u32(0), counted(table.concat(types, "|")))
end)

-- The trials tower. After the player has reached a general's floor, he can pay souls for that general, and then recruit
-- him.
start(function() player.tower = { layer = byPlayer(0, 12, 120), last = byPlayer(0, 3, 3) } end)
on(C_2_S_LOAD_TOWER_RECRUIT_INFO, function()
    send(S_2_C_LOAD_TOWER_RECRUIT_INFO, u32(player.souls), u32(player.tower.layer), u32(player.tower.last))
end)
on(C_2_S_RECRUIT_TOWER_GENERAL, function(message)
    local tower, id = player.tower, message:u32()
    local card = rowOf(tableOf("GeneralCardCfg"), id, "generalId")
    local isNew = card and tower.last ~= id and tower.layer >= card.preLayerId
    if not isNew or not trade({ Souls, card.needSoul }, { General, id }) then return send(S_2_C_RECRUIT_TOWER_GENERAL, u8(1)) end
    tower.last = id
    send(S_2_C_RECRUIT_TOWER_GENERAL, u8(0))
end)

-- During the event `Rebuild`, the player can reset some generals to level 1. For each of them, `generallist` has the
-- price in gold and the refund in percent.
eventDetails[Activity.Rebuild] = '{"paygold":100,"costgold":200,"generallist":[{"1":[500,60]},{"4":[300,50]},{"5":[0,80]}]}'
start(function() player.givenUp = {} end)
on(C_2_S_REBUILD_GENERAL_INFO, function()
    send(S_2_C_REBUILD_GENERAL_INFO, i32(done(Task.Recharge, "events")), i32(done(spending(Gold), "events")), rows(i16, player.givenUp, u32))
end)
on(C_2_S_REBUILD_GENERAL, function(message)
    local one = player.generals[message:u32()]
    local cost, percent = eventDetails[Activity.Rebuild]:match(('"%d":%%[(%%d+),(%%d+)%%]'):format(one and one.id or 0))
    if not cost or holds(player.givenUp, one.id) or not charge(Gold, tonumber(cost)) then return end
    giveUp(one, tonumber(percent))
    table.insert(player.givenUp, one.id)
    send(S_2_C_REBUILD_GENERAL, u32(0), u32(0), general(one))
end)
