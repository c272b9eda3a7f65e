-- The fight force of the player's generals. The game calculates it as well, from the parts that the server sends. So
-- both must use the same formula.

-- The force of an army or a lord, if only the level is known.
function forceAt(level) return 150 + 20 * level + level * level end

-- Returns leadership, strength and intellect, without what a general has learnt in the tavern. A general who is a child
-- of the player stores his own `talents`. Those of other generals are in the table.
function talentsOf(one)
    local row, talents = rowOf(tableOf("General"), one.id) or {}, {}
    for i, name in ipairs { "leader", "strength", "intellect" } do
        local own, growth = row[name] or 50, row[name .. "Increase"] or 1
        if one.talents then own, growth = one.talents[i], one.talents[i + 3] end
        talents[i] = math.floor(own + one.rebirths * growth + 1e-6)
    end
    return unpack(talents)
end
-- Returns how many soldiers a general can lead.
function mostSoldiers(one)
    local row, book = rowOf(tableOf("General"), one.id), 0
    local occupation = rowOf(tableOf("Types", "Occupation"), one.occupation or row.occupationType)
    for _, item in ipairs(player.items) do
        if item.general == one.id and typeOf(item) == 7 then book = effectsOf(item) end
    end
    return row.soldierNum + (one.level - 1) * occupation.soldierNumIncrease + (one.soldiersLearnt or 0)
        + rowOf(tableOf("ArmiesLevel"), one.reward.level, "level").troop + book + bonusOf(7) + soulSoldiers()
end
-- Returns how many soldiers a general leads: as many as he can, or as the player allows.
function soldiersOf(one)
    local most, limit = mostSoldiers(one), one.limit or 0
    return limit > 0 and math.min(limit, most) or most
end
-- Tells the game how many soldiers a general leads, and how many he can lead. Without `one`, does so for all generals.
function sendSoldiers(one)
    local changes = {}
    for _, each in pairs(one and { one } or player.generals) do
        changes[#changes + 1] = u32(each.id) .. u8(5) .. u32(soldiersOf(each))
        changes[#changes + 1] = u32(each.id) .. u8(6) .. u32(mostSoldiers(each))
    end
    send(S_2_C_UPDATE_GENARALINFO, rows(u8, changes, function(change) return change end))
end

-- Returns what a general's equipment adds to the 12 numbers of `combatAttrs` in the game's record of him.
function equipmentOf(one)
    local sums, places = { 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0 }, { 1, 2, 5, 3, 6, 4 }
    for _, item in ipairs(player.items) do
        if item.general == one.id then
            local place = places[typeOf(item)]
            if place then sums[place] = sums[place] + effectsOf(item) end
            for i, extra in ipairs(item.extra) do sums[6 + i] = sums[6 + i] + extra end
            for notch = 1, 2 do
                local etching = rowOf(rowOf(tableOf("Etcheds"), 28 + notch, "type"), item.etched[notch])
                for i = notch, 6, 2 do sums[i] = sums[i] + (etching and etching.value or 0) end
            end
        end
    end
    return sums
end

-- A bond connects the general `one` with other generals. It has a list of conditions, each for a quality or a level.
-- For each of the other generals, counts the conditions before the first one that he doesn't meet. Returns the highest
-- count.
local function reached(bond, one)
    local most = 0
    for member in rowOf(tableOf("GeneralLinkCfg"), bond.linkId).general:gmatch("%d+") do
        local other, count = player.generals[tonumber(member)], 0
        while other and other ~= one and bond[count + 1] do
            local condition = bond[count + 1]
            local has = condition.condition == 1 and rowOf(tableOf("General"), other.id).qualityType or other.level
            if has < condition.conditionValue then break end
            count = count + 1
        end
        most = math.max(most, count)
    end
    return most
end
function bondsMet(one)
    local met = {}
    for _, group in ipairs(tableOf("GeneralLinkCfg")) do
        if ("|" .. group.general .. "|"):find("|" .. one.id .. "|", 1, true) then
            for _, bond in ipairs(tableOf("GeneralLinkData")) do
                if bond.generalId == group.ident then met[#met + 1] = { bond, reached(bond, one) } end
            end
        end
    end
    return met
end
-- Returns what the bonds add to a general's talents.
function bondsOf(one)
    local sum = 0
    for _, met in ipairs(bondsMet(one)) do
        for i = 1, met[2] do sum = sum + met[1][i].value end
    end
    return sum
end

-- Returns an entry of a list like "10|20|30". After its end, the last entry is repeated.
local function entryOf(values, place)
    local list = {}
    for value in tostring(values):gmatch("[^|]+") do list[#list + 1] = tonumber(value) end
    return list[math.min(place, #list)] or 0
end
local function isRate(effect) return effect >= 11 and effect <= 16 or effect >= 19 and effect <= 23 end
-- Returns the effect of a medal, as its type and value. A senior medal has two effects.
local function effectsOfMedal(id, medal)
    if not medal.level then
        local effect = childrenOf(rowOf(tableOf("Medal_1403"), id), "Effects")[1][1]
        return { effect.effectType, effect.value }
    end
    local row = rowOf(tableOf("SeniorMedal"), id)
    local second = entryOf(row.effectValue2, medal.level)
    for ten = 1, row.actType == row.attrType2 and medal.level / 10 or 0 do second = second + entryOf(row.actAttr, ten) end
    return { row.attrType, row.effectValue }, { row.attrType2, second }
end
local function medalBonuses()
    local amount, rate = 0, 0
    for id, medal in pairs(playerLevel() >= 80 and player.ownMedals or {}) do
        if medal.slot > 0 then
            local first, second = effectsOfMedal(id, medal)
            second = second or first
            if isRate(first[1]) and first[2] < 0.1 then rate = rate + first[2] end
            if not isRate(second[1]) and second[1] ~= 7 and second[1] ~= 18 then amount = amount + second[2] end
        end
    end
    return amount, rate
end
-- Returns how much the worn medals and the horses add to an effect, like the number of soldiers (7).
function bonusOf(effect)
    local sum = horseBonus(effect)
    for id, medal in pairs(player.ownMedals) do
        for _, one in ipairs(medal.slot > 0 and { effectsOfMedal(id, medal) } or {}) do
            if one[1] == effect then sum = sum + one[2] end
        end
    end
    return sum
end
local function confidantBonuses()
    local amount, wife = 0, player.harem.wife
    if playerLevel() < 120 then return 0, 0 end
    for _, woman in ipairs(player.friends) do
        local row = rowOf(tableOf("Women_1_3_7_0"), woman.id)
        amount = amount + entryOf(row.effectValue, woman.level + 1) + entryOf(row.effectValue2, woman.happiness + 1)
    end
    if wife == 0 then return amount, 0 end
    return amount, rowOf(player.harem.known, wife, "id").level * (rowOf(tableOf("Women_1_3_7_0"), wife).iconType == 1 and 0.007 or 0.005)
end
local function rankBonus()
    local rate = 0
    for _, rank in ipairs(tableOf("PrestigeCfg")) do
        if rank.prestige <= player.prestige then rate = rank.atkDamageRate / 2 end
    end
    return rate
end
-- Returns the bonuses that all generals share.
local function sharedBonuses()
    local shared = { horses = horseBonuses(), souls = soulBonus(), technologies = technologyRate(), rank = rankBonus() }
    shared.medals, shared.medalRate = medalBonuses()
    shared.confidants, shared.wife = confidantBonuses()
    return shared
end

function generalForce(one, shared)
    shared = shared or sharedBonuses()
    local leader, strength, intellect = talentsOf(one)
    local learnt, skill, equipment, horses = (one.leaderLearnt or 0) + (one.strengthLearnt or 0) + (one.intellectLearnt or 0),
        one.skillLevel, equipmentOf(one), shared.horses
    local fighting, recast = 0, 0
    for i = 1, 6 do fighting = fighting + equipment[i] end
    for i = 7, 9 do recast = recast + equipment[i] end
    local force = leader + strength + intellect + learnt + bondsOf(one) + horses[1] + horses[2] + horses[3]
        + (fighting + horses[4] + shared.medals + shared.confidants + shared.souls) / 150 + (recast + horses[5]) / 4
        + mostSoldiers(one) / 250 + 35 * (shared.technologies + shared.medalRate)
    local growth = 1 + playerLevel() / 200 + 0.2 * (one.advances or 0) + shared.wife + shared.rank
    return math.floor(force * growth) + 20 * (skill + 4 * math.floor(skill / 10))
end
function playerForce()
    local total, shared = 0, sharedBonuses()
    for _, one in ipairs((fighting())) do total = total + generalForce(one, shared) end
    return total
end
function sendForce()
    for _, one in ipairs((fighting())) do sendBonds(one) end
    local shared = sharedBonuses()
    local horses = shared.horses
    send(S_2_C_RANK_POWER_ATTRI_INFO, u32(playerForce()), u32(shared.medals), u32(shared.confidants), u32(shared.souls),
        u32(horses[1]), u32(horses[2]), u32(horses[3]), u32(horses[4]), u32(horses[5]),
        f64(shared.medalRate), f64(shared.technologies), f64(shared.wife), f64(shared.rank),
        rows(i16, (fighting()), function(one) return u32(one.id), u32(generalForce(one, shared)) end))
end
