-- The files of battles between two groups. Each of these gives the number of a report:
--
--     groupReport({ name = "Red Banner", me(), lords[2] }, { name = "Bandits", "Archers", "Riders" }, isWon,
--         { gains = { { Merit, 200 } }, item = 16 })
--     newerGroupReport({ name = "Red Banner,s1", country = 1, … }, { … }, isWon)      -- across servers
--
-- A team is a lord or a name. The last argument may tell what each attacker gets, `wins`, after how many victories a
-- team leaves the field, `atSea`, for an older battle of ships, and `inspiration`, for a newer one. Booking it is the
-- caller's matter.
local function nameOf(team) return type(team) == "table" and team.name or team end

-- The winners share the losers among them; of more than two, the last one falls first. Teams count from 0 in the file.
local function duels(attackers, defenders, isWon, between, atSea)
    local winners, losers = isWon and attackers or defenders, isWon and defenders or attackers
    local standing, all = #winners > 2 and #winners - 1 or #winners, {}
    local function fight(winner, loser, asExpected)
        local attacker, defender = isWon and winner or loser, isWon and loser or winner
        all[#all + 1] = u8(attacker - 1) .. u8(defender - 1) .. between
            .. u64(battleReport(attackers[attacker], defenders[defender], isWon == asExpected, nil, atSea))
    end
    if #winners == 0 or #losers == 0 then return all, 0 end
    if standing < #winners then fight(#winners, 1, false) end
    for loser = 1, #losers do fight((loser - 1) % standing + 1, loser, true) end
    return all, math.ceil(#losers / standing)
end
local function gain(one) return u8(one[1]), i32(one[2]) end

function groupBattle(attackers, defenders, isWon, terms)
    terms = terms or {}
    local fights, needed = duels(attackers, defenders, isWon, "", terms.atSea)
    local function side(teams)
        return counted(teams.name .. " ") .. rows(u8, teams, function(team) -- the title joins the number of teams to it
            return counted(nameOf(team)), u8(math.max(terms.wins or 5, needed)), u8(0), u8(0)
        end)
    end
    local reward = terms.gains and u8(0) .. rows(u8, terms.gains, gain) .. u16(terms.item or 0) .. u16(0) or ""
    return u8(#fights) .. u8(terms.atSea and 4 or 3) .. side(attackers) .. side(defenders) .. table.concat(fights)
        .. u8(isWon and 3 or 4) .. reward:rep(#attackers)
end
function newerGroupBattle(attackers, defenders, isWon, terms)
    terms = terms or {}
    local fights, rewards = duels(attackers, defenders, isWon, u8(0)), ""
    local function side(teams, country)
        return u8(teams.country or country) .. counted(teams.name) .. rows(u8, teams, function(team, place)
            return counted(nameOf(team)), u8(5), u8(terms.inspiration or 30), u8(terms.inspiration or 25), u8(place - 1)
        end)
    end
    for slot = 0, terms.gains and #attackers - 1 or -1 do
        rewards = rewards .. u8(slot) .. table.concat { gain(terms.gains[1]) } .. u16(terms.item or 0) .. u16(0)
    end
    return u8(#fights) .. u8(5) .. side(attackers, 1) .. side(defenders, 2) .. table.concat(fights) .. u8(isWon and 3 or 4)
        .. rewards
end
function groupReport(...) return fileReport(groupBattle(...)) end
function newerGroupReport(...) return fileReport(newerGroupBattle(...)) end

-- The two legions whose battle is talked about. Those who wait stand at the screen's edge, so they go by "Q. Bo".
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
    return side(legions[1]), side(defender or legions[2]), true
end
atLogin(function()
    reports[reportName(10)], reports[reportName(11)] = groupBattle(famousSides()), newerGroupBattle(famousSides())
    local attackers, defenders = famousSides()
    reports[reportName(12)] = groupBattle(defenders, attackers, true, { atSea = true })
end)
