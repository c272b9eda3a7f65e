-- The files of recorded battles, by their names. Under any other name, the game gets the same default battle. To add a
-- file:
--     reports["12ab34567890123"] = u8(1) .. u8(5) .. …
reports = {}

-- Returns the file name of the report with this number.
function reportName(id)
    local function byte(place) return math.floor(id / 256 ^ place) % 256 end
    return ("%02d%02x%02d%02d%02d%02d%d"):format(byte(7), byte(6), byte(5), byte(4), byte(3), byte(2), id % 65536)
end

-- Returns the lord with the name `who`. If `who` is already a lord or an army, returns it unchanged.
local function lordOf(who) return type(who) == "table" and who or lordNamed(who) or { name = who, level = 45 } end

-- Returns how many soldiers the city can send to the generals. Up to level 15, there are always enough, because the
-- game only requires soldiers from level 16 on.
LevelOfSoldiers = 16
local function replacements() return playerLevel() < LevelOfSoldiers and math.huge or player.soldiers end
-- Gives the player soldiers for his first battles from that level on. A beginner has hardly any left.
function raiseTroops()
    grant(Soldiers, 50000)
    writeLetter("Troops", "Your city is now so large that it must replace the soldiers whom your generals lose. "
        .. "Here are 50000. Draft more in the barracks before they run out.")
end
function hasSoldiers() return replacements() > 0 end
local function strengthOfRanks()
    local men = 0
    for _, one in ipairs((fighting())) do men = men + soldiersOf(one) end
    return replacements() < men and replacements() / men or 1
end
-- Returns the force with which a side fights. An army without a `force` has the force of its level.
local function forceOf(side)
    local spirit = (side.spirit or 0) + (side.isMe and lordSpirit() + utensilSpirit() + confidantSpirit() or 0)
    return (side.force or forceAt(side.level)) * (1 + spirit / 100) * (side.isMe and strengthOfRanks() or 1)
end
function isStronger(attacker, defender) return forceOf(lordOf(attacker)) >= forceOf(lordOf(defender)) end
-- Returns the lord with this bonus on his force, in percent. A negative number makes him weaker.
function inspired(lord, percent) return setmetatable({ spirit = percent }, { __index = lord }) end

-- Every recorded battle shows the same fight, won by the attacker or by the defender. Each side has these four roles in
-- it: { position, general, type of soldiers, relative number of soldiers }. Positions 1 to 9 form three rows, with 3, 6
-- and 9 in front.
local winners = { { 3, 1, 3, 900 }, { 6, 2, 4, 700 }, { 5, 3, 6, 600 }, { 7, 6, 8, 400 } }
local losers = { { 3, 4, 1, 900 }, { 6, 5, 5, 800 }, { 9, 7, 2, 700 }, { 5, 8, 7, 500 } }
local armies

-- Returns the player's generals in the formation. If the city has too few soldiers, the last generals have fewer.
local function ownGenerals()
    local own, standing = fighting()
    local left, list = replacements(), {}
    for i, one in ipairs(own) do
        list[i] = { pos = standing[i], id = one.id, kind = one.leads or one.kind, men = math.min(left, soldiersOf(one)), level = one.level }
        left = left - list[i].men
    end
    return list
end
-- Returns the army of a lord for a recorded battle, in which each side has four `roles`. If the lord has fewer than
-- four generals, some of them play several roles. If he has more, some of them share a role. `risk`, from 0 to 1, is a
-- factor for the losses of the army.
local function muster(lord, roles, risk, atSea)
    local generals, level = lord.isMe and ownGenerals() or {}, lord.level or 45
    -- A lord without generals of his own gets invented ones. The higher his level, the more soldiers they have.
    for i, role in ipairs(#generals == 0 and roles or {}) do
        generals[i] = { pos = role[1], id = role[2], kind = role[3], men = math.floor(role[4] * level * 0.4), level = level }
    end
    local army = { generals = generals, at = {}, risk = risk, lost = 0 }
    for i = 1, math.max(#roles, #generals) do
        local role, one = roles[(i - 1) % #roles + 1], generals[(i - 1) % #generals + 1]
        army.at[role[1]] = army.at[role[1]] or {}
        table.insert(army.at[role[1]], one)
        one.bears, one.harm, one.lost = (one.bears or 0) + role[4], 0, 0
        if atSea then one.kind = 101 + one.id % 6 end
    end
    return army
end
-- Writes an army. `number` is the type of a general's id in the file: u16, or u32 in the older files.
local function written(army, number)
    return rows(u8, army.generals, function(one)
        return u8(one.pos), number(one.id), u32(one.level), counted(""), i16(one.kind), u16(3), u32(one.men), u32(one.men)
    end)
end

-- Adds harm to a general, and returns how many soldiers this costs him. Negative harm brings soldiers back.
local function fallen(army, one, harm)
    one.harm = one.harm + harm
    local before = one.lost
    one.lost = math.floor(one.men * army.risk * one.harm / one.bears)
    army.lost = army.lost + one.lost - before
    return one.lost - before
end
-- Writes the positions of the generals who play the given roles. `positions` contains the roles, like { 3, 6 }. With
-- `number`, it also contains a value after each role, like { 3, 30, 6, 30 }. `each` then writes the result of
-- `number(general, value)` after the general's position.
local function each(side, positions, number)
    local list = {}
    for i = 1, #positions, number and 2 or 1 do
        for _, one in ipairs(armies[side].at[positions[i]]) do
            list[#list + 1] = u8(one.pos) .. (number and number(one, positions[i + 1]) or "")
        end
    end
    return rows(u8, list, function(entry) return entry end)
end
local function launch(side, pos, skill, style)
    return u8(side) .. u8(1) .. u8(armies[side].at[pos][1].pos) .. u32(skill) .. u8(style or 0)
end
local function hit(side, ...)
    return u8(side) .. u8(2) .. each(side, { ... }, function(one, harm) return i32(fallen(armies[side], one, harm)) end)
end
local function buff(side, kind, on, ...) return u8(side) .. u8(3) .. u8(kind) .. u8(on) .. each(side, { ... }) end
local function morale(side, ...) return u8(side) .. u8(4) .. each(side, { ... }, function(_, change) return i16(change) end) end
local function revive(side, pos, count)
    local steps = ""
    for _, one in ipairs(armies[side].at[pos]) do
        steps = steps .. u8(side) .. u8(5) .. u8(one.pos) .. i32(fallen(armies[side], one, -count))
    end
    return steps
end
local function round(number) return u8(5) .. u8(number) end
local done = u8(0)

local function steps(won)
    local lost = 3 - won
    return launch(won, 3, 130, 1) .. morale(won, 3, 30, 6, 30) .. buff(won, 0, 1) .. buff(won, 1, 1, 3, 6) .. done
        .. launch(won, 5, 101) .. hit(lost, 3, 350) .. done
        .. launch(lost, 6, 1, 2) .. hit(won, 3, 260) .. done
        .. launch(lost, 5, 601) .. buff(lost, 5, 1, 5) .. hit(won, 6, 420) .. done
        .. launch(won, 7, 11) .. hit(lost, 6, 150) .. done
        .. round(1)
        .. launch(won, 6, 440, 3) .. morale(won, 6, -60) .. hit(lost, 3, 550, 6, 300, 9, 280) .. done
        .. launch(lost, 9, 602) .. hit(won, 3, 300, 6, 280, 5, 200) .. done
        .. revive(lost, 3, 200) .. launch(lost, 3, 4) .. hit(won, 3, 90) .. done
        .. round(2)
        .. launch(won, 5, 101) .. hit(lost, 3, 200) .. hit(lost, 9, 420) .. buff(won, 1, 0, 3, 6) .. done
        .. launch(won, 3, 2) .. hit(lost, 6, 350) .. launch(won, 7, 11) .. hit(lost, 5, 500)
end

-- The share of the lost soldiers who are dead. The others are only wounded.
local Killed = 0.1
local function killed(army) return math.ceil(army.lost * Killed) end

local hasId = { [Item] = true, [Material] = true, [OtherMaterial] = true, [RareMaterial] = true, [ShipMaterial] = true,
    [AttributeStone] = true }
-- Returns the file of a battle, and how many soldiers of each side are killed. `terms` can have:
--
--     gains       what the attacker gets if he wins. The report only shows the first entry.
--     campaign    the number of the campaign
--     atSea       true for a battle of ships
--     atStake     the part of the attacker's soldiers who fall if he is beaten. Without it, all of them do.
function battleFile(attacker, defender, isWon, terms)
    attacker, defender, terms = lordOf(attacker), lordOf(defender), terms or {}
    local campaign, atSea, gains = terms.campaign, terms.atSea, ""
    local strong, weak = forceOf(isWon and attacker or defender), forceOf(isWon and defender or attacker)
    local risk = weak < strong and (weak / strong) ^ 1.5 or 1
    armies = { muster(attacker, isWon and winners or losers, isWon and risk or terms.atStake or 1, atSea),
        muster(defender, isWon and losers or winners, isWon and 1 or risk, atSea) }
    local function side(lord, place)
        return counted(lord.name) .. u16(lord.level) .. (campaign and "" or u16(20 + place)) .. u8(1) .. written(armies[place], u16)
    end
    for _, one in ipairs(isWon and terms.gains or {}) do
        gains = gains .. u8(one.type) .. (hasId[one.type] and u16(one.id) or "") .. u32(one.count)
    end
    local first, second = armies[1], armies[2]
    return u8(campaign and 100 or 101) .. u8(atSea and 4 or campaign and 1 or 12) .. u32(campaign or 0) .. u32(0) .. u16(0) .. u16(1)
        .. side(attacker, 1) .. side(defender, 2) .. steps(isWon and 1 or 2) .. u8(99)
        .. u8(isWon and 3 or 4) .. u32(killed(first)) .. u32(killed(second)) .. u8(campaign and 1 or 2) .. gains .. u8(255)
        .. u8(campaign and 0 or 1) .. u8(campaign and 1 or 0), killed(first), killed(second)
end
-- Returns the file of the default battle. Its format is older than that of the other battles.
local function olderBattle()
    armies = { muster({}, winners, 1), muster({}, losers, 1) }
    return u8(1) .. u32(1) .. u32(0) .. u16(0) .. u16(1) .. counted("Zhao") .. u8(30) .. written(armies[1], u32)
        .. counted("Bandits") .. u8(28) .. written(armies[2], u32) .. steps(1)
        .. u8(3) .. u32(killed(armies[1])) .. u32(killed(armies[2])) .. u8(1) .. u8(Merit) .. u32(800) .. u32(0) .. u8(1)
end

-- The file of a duel between two generals. They strike in turn, in five ways, until one falls.
function duel(attacker, defender, isWon)
    local function side(who, id, health)
        local lord = lordOf(who)
        local fighter = rowOf(tableOf("General"), lord.general or id)
        local level = (lord.isMe and player.generals[fighter.ident] or lord).level
        return counted(lord.name) .. u32(lord.level) .. u32(fighter.ident) .. u32(level) .. u32(fighter.strength) .. u32(health)
    end
    local fight = side(attacker, 2, 500) .. side(defender, 3, 480)
    for strike = 0, isWon and 8 or 9 do
        fight = fight .. u8(1 + strike % 5) .. u32((strike % 2 == 0) == isWon and 100 or 70)
    end
    return fight .. u8(isWon and 3 or 4)
end

-- These functions put a file on the report server and return its number. The first number depends on the time.
-- Otherwise a number that was saved before a restart could lead to another battle.
local lastReport = 100000 + now() % 1000000 * 1000
function fileReport(bytes)
    lastReport = lastReport + 1
    reports[reportName(lastReport)], reports[reportName(lastReport - 2000)] = bytes, nil
    return lastReport
end
-- Returns the number of the report, and how many soldiers of each side are killed.
function battleReport(...)
    local file, first, second = battleFile(...)
    return fileReport(file), first, second
end
function duelReport(...) return fileReport(duel(...)) end

-- Tells the player, once a day, that he has lost because his city has too few soldiers for his generals.
local function explainDefeat()
    if strengthOfRanks() == 1 or player.explainedOn == player.day then return end
    player.explainedOn = player.day
    writeLetter("Troops", ("You have lost a battle. Your city had only %d soldiers left, too few for all your generals. "
        .. "Draft more in the barracks, and enlarge them when they are full."):format(player.soldiers))
end
-- Applies the result of the player's battle. The experience for his generals depends on how many soldiers he loses.
function settleBattle(isWon, lost, gains)
    if not isWon then explainDefeat() end
    charge(Soldiers, math.min(player.soldiers, lost))
    learn((fighting()), math.floor(lost / Killed))
    player.battleAgain = isWon and 0 or now() + 60
    if not isWon then return end
    grant(gains or {})
    did(Task.Victory)
end
-- Lets two lords or armies fight. Returns true if the attacker wins, then the number of the report, and how many
-- soldiers of each side are killed. If the player is one of them, his losses and his generals' experience are booked at
-- once. If he wins as the attacker, he also gets `terms.gains`. For a battle in a longer war, pass the table of that
-- war as `terms.war`. Its field `fallen` adds up the player's losses.
function fightOut(attacker, defender, terms)
    local isWon = isStronger(attacker, defender)
    local report, first, second = battleReport(attacker, defender, isWon, terms)
    if attacker.isMe then settleBattle(isWon, first, terms and terms.gains) elseif defender.isMe then settleBattle(not isWon, second) end
    local war = terms and terms.war
    if war then war.fallen = (war.fallen or 0) + (attacker.isMe and first or defender.isMe and second or 0) end
    return isWon, report, first, second
end
-- Returns a sentence for a letter about battles: how many soldiers the player has lost. If he has lost none, the text
-- is empty.
function losses(fallen) return fallen and fallen > 0 and (" You have lost %d soldiers."):format(fallen) or "" end
-- Takes the price of an attack, and returns true if the attack can begin. Otherwise refuses the attack. If there is
-- nothing to attack, pass nil or false as the price.
function attacks(price)
    local hasArmy = #fighting() > 0
    if hasArmy and price and charge(price) then return true end
    send(S_2_C_BATTLE_FAILED, u8(hasArmy and 3 or 1))
end
function sendBattle(isWon, report) send(S_2_C_BATTLE_RES, u8(isWon and 0 or 1), u64(report), u32(math.max(0, player.battleAgain - now())),
    text(30)) end

-- A battle and the duel before it, which lords mention in the chat
famousDuel, famousBattle = reportName(9), reportName(8)
reports[famousDuel], reports[famousBattle] = duel("Cao Ren", "Zhao Li", true), (battleFile("Cao Ren", "Zhao Li", true))

page("/BattleReport/", function(request)
    return reports[request.path:match("([^/]*)%.dat$")] or olderBattle()
end)
