-- The files of battles between two groups. These functions return the number of the report, true if the attackers have
-- won, and how many soldiers the player has lost:
--
--     groupReport({ name = "Red Banner", me(), lords[2] }, { name = "Bandits", "Archers", "Riders" },
--         { gains = { { Merit, 200 } }, item = 16 })
--     newerGroupReport({ name = "Red Banner,s1", country = 1, … }, { … })      -- across servers
--
-- A team is a lord or a name. The last argument is optional:
--
--     gains, item    what the report shows as the reward for each attacker. The caller must give it to the player.
--     wins           after so many victories, a team leaves the field
--     atSea          a battle of ships, only for groupReport
--     inspiration    how strongly each team is inspired in the report, only for newerGroupReport
local function nameOf(team) return type(team) == "table" and team.name or team end
local mostWins = 5

-- Returns the duels of two groups, and true if the attackers win. One team of each side fights at a time. The winner
-- stays in the field until it has won `wins` duels.
function groupDuels(attackers, defenders, wins)
    local all, front, victories = {}, { 1, 1 }, { 0, 0 }
    while attackers[front[1]] and defenders[front[2]] do
        local isWon = isStronger(attackers[front[1]], defenders[front[2]])
        local winner, loser = isWon and 1 or 2, isWon and 2 or 1
        all[#all + 1] = { front[1], front[2], isWon = isWon }
        front[loser], victories[loser], victories[winner] = front[loser] + 1, 0, victories[winner] + 1
        if victories[winner] == (wins or mostWins) then front[winner], victories[winner] = front[winner] + 1, 0 end
    end
    return all, attackers[front[1]] ~= nil or not defenders[front[2]] and #all > 0 and all[#all].isWon
end
-- The file of a report has an older and a newer form. Returns the parts that both forms have in common, and the result
-- of the battle. The file numbers the teams from 0.
local function fought(attackers, defenders, between, terms)
    local all, isWon = groupDuels(attackers, defenders, terms.wins)
    local lost = 0
    local list = rows(u8, all, function(one)
        local attacker, defender = attackers[one[1]], defenders[one[2]]
        local report, first, second = battleReport(attacker, defender, one.isWon, { atSea = terms.atSea })
        lost = lost + (attacker.isMe and first or defender.isMe and second or 0)
        return u8(one[1] - 1), u8(one[2] - 1), between, u64(report)
    end)
    return list:sub(1, 1), list:sub(2), isWon, lost
end
local function gain(one) return u8(one[1]), i32(one[2]) end
local LostSoldiers = 46 -- the game shows lost soldiers as a negative amount of this type

function groupBattle(attackers, defenders, terms)
    terms = terms or {}
    local count, fights, isWon, lost = fought(attackers, defenders, "", terms)
    local function side(teams)
        -- The game appends numbers to this name, like "3/8".
        return counted(teams.name .. " ") .. rows(u8, teams, function(team)
            return counted(nameOf(team)), u8(terms.wins or mostWins), u8(0), u8(0)
        end)
    end
    -- Writes the row of an attacker. The player's row also shows how many soldiers he has lost.
    local function result(team)
        local list = { unpack(isWon and terms.gains or {}) }
        if team.isMe and lost > 0 then list[#list + 1] = { LostSoldiers, -lost } end
        return u8(0), rows(u8, list, gain), u16(isWon and terms.item or 0), u16(0)
    end
    local results = (isWon and terms.gains or lost > 0) and rows(function() return "" end, attackers, result) or ""
    return count .. u8(terms.atSea and 4 or 3) .. side(attackers) .. side(defenders) .. fights
        .. u8(isWon and 3 or 4) .. results, isWon, lost
end
function newerGroupBattle(attackers, defenders, terms)
    terms = terms or {}
    local count, fights, isWon, lost = fought(attackers, defenders, u8(0), terms)
    local rewards = ""
    local function side(teams, country)
        return u8(teams.country or country) .. counted(teams.name) .. rows(u8, teams, function(team, place)
            return counted(nameOf(team)), u8(mostWins), u8(terms.inspiration or 30), u8(terms.inspiration or 25), u8(place - 1)
        end)
    end
    for slot = 0, isWon and terms.gains and #attackers - 1 or -1 do
        rewards = rewards .. u8(slot) .. table.concat { gain(terms.gains[1]) } .. u16(terms.item or 0) .. u16(0)
    end
    return count .. u8(5) .. side(attackers, 1) .. side(defenders, 2) .. fights .. u8(isWon and 3 or 4) .. rewards, isWon, lost
end
local function filed(file, ...) return fileReport(file), ... end
function groupReport(...) return filed(groupBattle(...)) end
function newerGroupReport(...) return filed(newerGroupBattle(...)) end

-- Returns two legions as the sides of a battle, each with at most eight lords. Shortens their names, like "Q. Bo",
-- because the battle screen has little room.
function famousSides(defender)
    local taken = {}
    local function side(legion)
        local teams = { name = legion.name, country = legion.country }
        for _, lord in ipairs { unpack(legion.members, 1, 8) } do
            local name = lord.name:gsub("%l+ ", ". ")
            if not taken[name] then teams[#teams + 1] = setmetatable({ name = name }, { __index = lord }) end
            taken[name] = true
        end
        return teams
    end
    return side(legions[1]), side(defender or legions[2])
end
atLogin(function()
    local attackers, defenders = famousSides()
    reports[reportName(10)], reports[reportName(11)] = groupBattle(attackers, defenders), (newerGroupBattle(attackers, defenders))
    reports[reportName(12)] = groupBattle(defenders, attackers, { atSea = true })
end)
