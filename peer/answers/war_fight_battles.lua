-- The battles of the war for the world. Invented players fight on both sides. The player's armies join the battle in
-- their city if his lord takes part in it.
local muster, beat, lineLength, meeting, wall = 45, 4, 3, 5, 10
local block, truce, flags = 8, 9, 17

local function battleAt(cityId) return rowOf(player.worldWar.battles, cityId, "city") end
local function fighter(lord) return { lord = lord.id, general = lord.general, fights = 2 } end
local function ownerOf(one) return one.lord and lords[one.lord] or me() end
local function armyOf(one) return not one.lord and rowOf(player.worldWar.armies, one.general, "id") end
local function newBattle(cityId, attacker)
    local war = player.worldWar
    local function troops(lord, count)
        local list = {}
        for at, one in ipairs(others(count, function(one) return worldWar.lordOf(one) == lord or lord == 0 and one.id > 80 end)) do
            list[at] = fighter(one)
        end
        return list
    end
    local defender = war.cities[cityId].lord
    local battle = { city = cityId, lords = { attacker, defender }, starts = now() + muster, step = lineLength,
        sides = { troops(attacker, 5), troops(defender, 4) }, totals = { 5, 4 } }
    table.insert(war.battles, battle)
    return battle
end

local function named(one) return text(36, ownerOf(one).name) .. text(30, worldWar.home) end
local function waiting(one) return named(one) .. u32(0) .. u8(0) .. u8(0) end
local function standing(one, step)
    local army = armyOf(one) or {}
    return named(one) .. text(36, army.name or ownerOf(one).name) .. u32(one.general) .. u32(ownerOf(one).force) .. u32(one.general % 10 + 1) ..
        u8(step) .. u8(army.first or one.general % 3) .. u8(army.second or 0) .. u8(one.fights)
end
local function sendSides(battle)
    for side, all in ipairs(battle.sides) do
        local step = battle.step + 1
        send(S_2_C_WORLD_CITY_BATTLE_PLAYER, u32(0), u8(side - 1), u32(battle.lords[side]), u32(#all), u32(battle.totals[side]),
            rows(u16, { unpack(all, lineLength + 1, math.min(#all, lineLength + 9)) }, waiting),
            rows(u16, { unpack(all, 1, math.min(#all, lineLength)) }, function(one)
                step = step - 1
                return standing(one, step)
            end))
    end
    send(S_2_C_WORLD_CITY_BATTLE_STEP_SYNC, u32(battle.step))
end
local function sendClock(battle, starts)
    send(S_2_C_WORLD_CITY_BATTLE_START_CUR_TIME, u32(battle.city), u32(battle.starts + (battle.runs and 5400 or 0) - now()),
        u32(battle.runs and 1 or 0), u32(starts and 1 or 0))
end
local function sendApplications(cityId)
    send(S_2_C_WORLD_CITY_BATTLE_APPLY_INFO, u32(cityId), rows(u16, { (battleAt(cityId)) },
        function(battle) return u32(battle.lords[1]) .. u32(battle.starts) end))
end
local function sendFields()
    send(S_2_C_WORLD_CITY_BATTLE_FIELD_INFO, rows(u16, player.worldWar.battles, function(battle)
        return u16(battle.city) .. u16(battle.lords[1]) .. u16(#battle.sides[1] + #battle.sides[2]) .. u32(0)
    end))
end
on(C_2_S_WORLD_CITY_BATTLE_FIELD_INFO, sendFields)
on(C_2_S_WORLD_CITY_BATTLE_APPLY_INFO, function(message) sendApplications(message:u32()) end)
on(C_2_S_WORLD_CITY_INFO, function(message)
    local id = message:u32()
    local city = player.worldWar.cities[id]
    if city then
        send(S_2_C_WORLD_CITY_INFO, u32(id), u32(city.lord), u32(worldWar.defence(id)), u32(battleAt(id) and 1 or 0), u32(worldWar.armiesIn(id)),
            u32(worldWar.basesIn(id)), u16(0))
    end
    sendApplications(id)
end)
on(C_2_S_WORLD_CITY_BATTLE_ENTER, function(message)
    local war, id = player.worldWar, message:u32()
    local battle = battleAt(id)
    player.watches.warBattle = id
    sendSides(battle or { sides = { {}, {} }, lords = { 0, war.cities[id] and war.cities[id].lord or 0 }, totals = { 0, 0 }, step = 0 })
    if battle then sendClock(battle) else send(S_2_C_WORLD_CITY_BATTLE_START_CUR_TIME, u32(id), u32(0):rep(3)) end
end)
unanswered(C_2_S_WORLD_CITY_BATTLE_EXIT, function() player.watches.warBattle = nil end)
on(C_2_S_WORLD_CITY_BATTLE_APPLY, function(message)
    local war, id, isPaid = player.worldWar, message:u32(), message:u32() == 1
    local price = 100 + 50 * war.paidApplications
    if not war.cities[id] or war.cities[id].lord == war.lord or battleAt(id) then return send(S_2_C_WORLD_CITY_ERRINFO, u32(1)) end
    if isPaid then
        if not charge(Gold, price) then return send(S_2_C_WORLD_CITY_ERRINFO, u32(1)) end
        war.paidApplications, war.contribution = war.paidApplications + 1, war.contribution + 2 * price
    elseif war.freeApplications > 0 then
        return send(S_2_C_WORLD_CITY_ERRINFO, u32(1))
    else
        war.freeApplications = 1
    end
    local battle = newBattle(id, war.lord)
    send(S_2_C_WORLD_CITY_BATTLE_APPLY, u32(war.lord), u32(id), u32(isPaid and 1 or 0), u32(battle.starts))
    send(S_2_C_WORLD_CITY_BATTLE_APPLY_NOTIFY, u32(war.lord), u32(id), u32(battle.starts))
    sendFields()
end)

local function enlist(battle)
    local war = player.worldWar
    local side = battle.lords[1] == war.lord and 1 or battle.lords[2] == war.lord and 2
    local hasJoined = false
    for _, army in ipairs(side and worldWar.armies() or {}) do
        if army.city == battle.city and not army.arrives and not army.fights then
            army.fights, hasJoined, battle.totals[side] = true, true, battle.totals[side] + 1
            table.insert(battle.sides[side], 1, { general = army.id, fights = math.max(1, army.wins + army.bonus) })
            worldWar.sendMove(army)
        end
    end
    if hasJoined and player.watches.warBattle == battle.city then sendSides(battle) end
end
-- Stores how many more fights one of the player's armies can win. At least one is always left.
local function tire(army, fights)
    fights = math.max(1, fights)
    army.wins, army.bonus = math.min(army.wins, fights), math.max(0, fights - army.wins)
    worldWar.sendArmies()
end
local function report(one, other, isWon, id, fight)
    if one.lord then return end
    local war = player.worldWar
    war.contribution = war.contribution + (isWon and 100 * (worldWar.helps(flags) and 2 or 1) or 20)
    local army = armyOf(one)
    if not army then return end
    local line = ("%s %s %s."):format(army.name, isWon and "has beaten" or "has lost to", ownerOf(other).name)
    table.insert(war.reports, { time = now(), day = player.day, text = line, file = reportName(id), fight = fight })
    send(S_2_C_WORLD_CITY_BATTLE_REPORT, worldWar.reportRecord(war.reports[#war.reports]))
    if not isWon then army.injury = math.min(3, army.injury + 1) end
    tire(army, one.fights)
    worldWar.sendPlayer()
end
-- Removes the front army of each side for which `leaves[side]` is true. The first waiting army of that side moves into
-- the line.
local function stepDown(battle, leaves, isWatched)
    local mask, joining = 0, ""
    for side, all in ipairs(battle.sides) do
        if leaves[side] then
            table.remove(all, 1)
            if all[lineLength] then mask, joining = mask + side, joining .. standing(all[lineLength], battle.step - lineLength + 1) end
        end
    end
    if mask > 0 and isWatched then after(1, function() send(S_2_C_WORLD_CITY_BATTLE_PLAYER_ALTERNATE, u8(mask), u8(0), joining) end) end
end
-- The plots (actions that the player buys) that strengthen all of his armies, and by how many percent.
local strengthening = { [11] = 5, [14] = 5, [15] = 5, [19] = 10, [20] = 10, [21] = 15 }
-- Returns the bonus of an army's strength in percent. Only the player's armies have one. It depends on the army's
-- boosts and wounds, the player's plots, and the might of his lord.
local function spiritOf(one)
    local army = armyOf(one)
    if not army then return 0 end
    local spirit = 3 * (army.first + army.second) - 20 * army.injury + 100 * worldWar.favour(30) - 100
    for plot, percent in pairs(strengthening) do spirit = spirit + (worldWar.helps(plot) and percent or 0) end
    return spirit
end
local function duel(battle, isWatched)
    local attacker, defender = battle.sides[1][1], battle.sides[2][1]
    local terms = { atSea = worldWar.cityRow(battle.city).isNavy == 1 }
    local isWon, id, lost, beaten = fightOut(inspired(ownerOf(attacker), spiritOf(attacker)), inspired(ownerOf(defender), spiritOf(defender)), terms)
    local winner = isWon and attacker or defender
    winner.fights = winner.fights - 1
    local leaves = { not isWon or attacker.fights < 1, isWon or defender.fights < 1 }
    if isWatched then
        local function count(side) return u32(#battle.sides[side] - (leaves[side] and 1 or 0)) end
        local function block(one) return named(one) .. u32(one.general) .. u32(one.fights) end
        send(S_2_C_WORLD_CITY_BATTLE_RESULT, u16(isWon and 1 or 0), count(1), count(2), u64(id), text(30, worldWar.home), block(attacker),
            block(defender),
            u32(lost), u32(beaten))
    end
    local fight = { ownerOf(attacker).name, ownerOf(defender).name, isWon, terms }
    report(attacker, defender, isWon, id, fight)
    report(defender, attacker, not isWon, id, fight)
    stepDown(battle, leaves, isWatched)
end
local function finish(battle, isTaken)
    local war = player.worldWar
    local city, attacker, defender = war.cities[battle.city], unpack(battle.lords)
    for at, one in ipairs(war.battles) do
        if one == battle then table.remove(war.battles, at) end
    end
    for _, army in ipairs(war.armies) do
        if army.city == battle.city then army.fights = nil end
    end
    if isTaken then
        city.lord, city.defence = attacker, worldWar.cityRow(battle.city).defend / 2
        send(S_2_C_WORLD_CITY_CHANGE_MASTER, u32(battle.city), u32(attacker), u32(0), u32(city.defence), u32(0))
        if defender ~= 0 and #worldWar.citiesOf(defender) == 0 then send(S_2_C_WORLD_CITY_MASTER_LOST, u32(attacker), u32(defender)) end
    else
        send(S_2_C_WORLD_CITY_BATTLE_OVER, u32(2), u32(battle.city), u32(worldWar.defence(battle.city)))
    end
    sendFields()
end
local function advance(battle)
    local war = player.worldWar
    local isWatched, attackers, defenders = player.watches.warBattle == battle.city, unpack(battle.sides)
    if not battle.runs then
        battle.runs = true
        worldWar.sendWalls(1, battle.starts, { { battle.city, 0, 1 } })
        if isWatched then sendClock(battle, true) end
        return enlist(battle)
    end
    enlist(battle)
    if #attackers == 0 then return finish(battle, false) end
    if battle.step < (#defenders > 0 and meeting or wall) then
        battle.step = battle.step + 1
        if isWatched then send(S_2_C_WORLD_CITY_BATTLE_STEP_SYNC, u32(battle.step)) end
    elseif #defenders > 0 then
        duel(battle, isWatched)
    else
        local city = war.cities[battle.city]
        local damage = math.min(worldWar.defence(battle.city), worldWar.cityRow(battle.city).defend / 2)
        city.defence = worldWar.defence(battle.city) - damage
        if isWatched then send(S_2_C_WORLD_CITY_BATTLE_ATTACK_WALL, u32(0), named(attackers[1]), u32(attackers[1].general), i16(damage)) end
        local army = armyOf(attackers[1])
        if army then tire(army, attackers[1].fights - 1) end
        stepDown(battle, { true }, isWatched)
        if city.defence == 0 then finish(battle, true) end
    end
end

-- Every three minutes, one of the other lords attacks a neighbour if he can. He spares the player's lord, and lords
-- with a single city.
local function attackSomewhere()
    local war, fronts = player.worldWar, {}
    for from, home in ipairs(war.cities) do
        local isQuiet = math.max(home.plots[block] or 0, home.plots[truce] or 0) > now()
        for to, city in ipairs(isQuiet and {} or war.cities) do
            local areRivals = home.lord ~= 0 and home.lord ~= war.lord and city.lord ~= war.lord and city.lord ~= home.lord
            if areRivals and city.lord ~= 0 and #worldWar.citiesOf(city.lord) > 1 and worldWar.borders(from, to) and not battleAt(to) then
                fronts[#fronts + 1] = { to, home.lord }
            end
        end
    end
    war.attacks, war.nextAttack = (war.attacks or 0) + 1, now() + 180
    if #fronts == 0 then return end
    local battle = newBattle(unpack(fronts[war.attacks * 7 % #fronts + 1]))
    if not player.watches.worldWar then return end
    send(S_2_C_WORLD_CITY_BATTLE_APPLY_NOTIFY, u32(battle.lords[1]), u32(battle.city), u32(battle.starts))
    sendFields()
end
every(beat, function()
    local war = player.worldWar
    if not war or war.lord == 0 then return end
    worldWar.armies()
    if (war.nextAttack or 0) <= now() then attackSomewhere() end
    for _, battle in ipairs { unpack(war.battles) } do
        if battle.starts <= now() then advance(battle) end
    end
end)
