-- The files of recorded battles. Whatever a report is called, it tells of the same fight, unless a script has put another
-- file there: reports["12ab34567890123"] = u8(1) .. u8(5) .. …
reports = {}

-- What the file is called whose number a message has.
function reportName(id)
    local function byte(place) return math.floor(id / 256 ^ place) % 256 end
    return ("%02d%02x%02d%02d%02d%02d%d"):format(byte(7), byte(6), byte(5), byte(4), byte(3), byte(2), id % 65536)
end

-- Positions 1 to 9 are three rows; 3, 6 and 9 stand in front. The older files have longer numbers for generals.
local function army(number, generals)
    local text = u8(#generals)
    for _, general in ipairs(generals) do
        local pos, id, soldierType, soldiers, level = unpack(general)
        text = text .. u8(pos) .. number(id) .. u32(level or 30) .. counted("") .. i16(soldierType) .. u16(3) .. u32(soldiers)
            .. u32(soldiers)
    end
    return text
end
-- The steps of the attacker (1) or of the defender (2). Hits and morale have a number for each position. Who stands in
-- a formation of his own acts from there.
local moved = { {}, {} }
local function at(side, pos) return u8(moved[side][pos] or pos) end
local function numbers(side, kind, list)
    local text = u8(#list / 2)
    for i = 1, #list, 2 do text = text .. at(side, list[i]) .. kind(list[i + 1]) end
    return text
end
local function launch(side, pos, skill, style)
    return u8(side) .. u8(1) .. at(side, pos) .. u32(skill) .. u8(style or 0)
end
local function hit(side, ...) return u8(side) .. u8(2) .. numbers(side, i32, { ... }) end
local function buff(side, kind, on, ...)
    local text = u8(side) .. u8(3) .. u8(kind) .. u8(on) .. u8(select("#", ...))
    for _, pos in ipairs { ... } do text = text .. at(side, pos) end
    return text
end
local function morale(side, ...) return u8(side) .. u8(4) .. numbers(side, i16, { ... }) end
local function revive(side, pos, count) return u8(side) .. u8(5) .. at(side, pos) .. i32(-count) end
local function round(number) return u8(5) .. u8(number) end
local done = u8(0)

-- The same fight whoever wins it: 1 for the attacker, 2 for the defender.
local winners = { { 3, 1, 3, 900 }, { 6, 2, 4, 700 }, { 5, 3, 6, 600 }, { 7, 6, 8, 400 } }
local losers = { { 3, 4, 1, 900 }, { 6, 5, 5, 800 }, { 9, 7, 2, 700 }, { 5, 8, 7, 500 } }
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

-- The player's own generals take the places of those in the fight. Where he has fewer, one stands for several.
local function ownArmy(side, generals)
    local own, standing = fighting()
    if #own == 0 then return generals end
    local army = {}
    for i, one in ipairs(own) do army[i] = { standing[i], one.id, one.leads or one.kind, i > #generals and 500 or 0, one.level } end
    for i, general in ipairs(generals) do
        local one = army[(i - 1) % #army + 1]
        moved[side][general[1]], one[4] = one[1], one[4] + general[4]
    end
    return army
end

-- A side is a lord, or just a name.
local function lordOf(who) return type(who) == "table" and who or lordNamed(who) or { name = who, level = 45 } end

local function onShips(generals)
    local fleet = {}
    for i, one in ipairs(generals) do fleet[i] = { one[1], one[2], 101 + one[2] % 6, one[4], one[5] } end
    return fleet
end

-- Between two players, whose strategies are shown first. The attacker who wins may get an item.
function lordsBattle(attacker, defender, isWon, item, atSea)
    attacker, defender = lordOf(attacker), lordOf(defender)
    local function side(lord, strategy, generals)
        return counted(lord.name) .. u16(lord.level) .. u16(strategy) .. u8(1) .. army(u16, atSea and onShips(generals) or generals)
    end
    local first, second = winners, losers
    if not isWon then first, second = second, first end
    if attacker.name == player.name then first = ownArmy(1, first) end
    if defender.name == player.name then second = ownArmy(2, second) end
    local fight = u8(101) .. u8(atSea and 4 or 12) .. u32(0) .. u32(0) .. u16(0) .. u16(1)
        .. side(attacker, 21, first) .. side(defender, 22, second) .. steps(isWon and 1 or 2) .. u8(99)
        .. u8(isWon and 3 or 4) .. u32(isWon and 1550 or 3100) .. u32(isWon and 3100 or 1550) .. u8(2)
        .. (isWon and item and u8(Item) .. u16(item) .. u32(1) or "") .. u8(255) .. u8(1) .. u8(0)
    moved = { {}, {} }
    return fight
end

-- The player against an army of a campaign, with the goods that he has won. The first of them is shown.
function campaignBattle(campaign, defender, isWon, gains, atSea)
    local first, second, won = winners, losers, ""
    if not isWon then first, second = second, first end
    first = ownArmy(1, first)
    if atSea then first, second = onShips(first), onShips(second) end
    for _, one in ipairs(gains) do
        local hasId = one.type == Item or one.type == Material or one.type == 42
        won = won .. u8(one.type) .. (hasId and u16(one.id) or "") .. u32(one.count)
    end
    local fight = u8(100) .. u8(atSea and 4 or 1) .. u32(campaign) .. u32(0) .. u16(0) .. u16(1)
        .. counted(player.name) .. u16(playerLevel()) .. u8(1) .. army(u16, first)
        .. counted(defender) .. u16(28) .. u8(1) .. army(u16, second) .. steps(isWon and 1 or 2) .. u8(99)
        .. u8(isWon and 3 or 4) .. u32(1550) .. u32(3100) .. u8(1) .. won .. u8(255) .. u8(0) .. u8(1)
    moved = { {}, {} }
    return fight
end
-- The same fight in the older form of the files, which tells of merit alone.
local function olderBattle()
    return u8(1) .. u32(1) .. u32(0) .. u16(0) .. u16(1) .. counted("Zhao") .. u8(30) .. army(u32, winners)
        .. counted("Bandits") .. u8(28) .. army(u32, losers) .. steps(1)
        .. u8(3) .. u32(1550) .. u32(3100) .. u8(1) .. u8(Merit) .. u32(800) .. u32(0) .. u8(1)
end

-- Two generals before a battle. They strike in turn, each time in another way, until one falls.
function duel(attacker, defender, isWon, general)
    local function side(who, id, health)
        local lord = lordOf(who)
        return counted(lord.name) .. u32(lord.level) .. u32(id) .. u32(60) .. u32(90 + id) .. u32(health)
    end
    local fight = side(attacker, general or 2, 500) .. side(defender, 3, 480)
    for strike = 0, isWon and 8 or 9 do
        fight = fight .. u8(strike % 9) .. u32((strike % 2 == 0) == isWon and 100 or 70)
    end
    return fight .. u8(isWon and 3 or 4)
end

-- Each of these puts a file on the report server and gives its number. The numbers of two starts differ, since the game
-- may remember a file.
local lastReport = 100000 + now() % 1000000 * 1000
function fileReport(bytes)
    lastReport = lastReport + 1
    reports[reportName(lastReport)] = bytes
    return lastReport
end
function battleReport(...) return fileReport(lordsBattle(...)) end
function duelReport(attacker, defender, isWon, general) return fileReport(duel(attacker, defender, isWon, general)) end

-- The one that is talked about
famousDuel = reportName(9)
reports[famousDuel] = duel("Cao Ren", "Zhao Li", true)

page("/BattleReport/", function(request)
    return reports[request.path:match("([^/]*)%.dat$")] or olderBattle()
end)
