-- Campaigns: maps with armies. On most maps, a victory over the last army opens further maps. Some armies have the
-- numbers for which the guides of the game wait.
local maps = {
    [1] = { opens = { 2, 10001 }, armies = {
        "Road guards", "Guards of the palisade", "Supply camp", "Watch on the hill", "Bandits of the fort",
        [73] = "Fleeing bandits", [75] = "Camp in the woods", [77] = "The armourers", [79] = "Carts full of loot",
        [82] = "The lookout", [83] = "The bandit chief" } },
    [2] = { opens = { 3, 10002 }, armies = {
        "Landing stage", "Rope bridge", "Watch fire", "Boatmen", "The ferry" } },
    [3] = { opens = { 4 }, armies = { "The south gate", "The market", "The zither player" } },
    [4] = { opens = { 9 }, armies = { "The toll bridge", "The road warden" } },
    [9] = { opens = { 13 }, armies = { "The eel fishers", "The marsh king" } },
    [13] = { opens = { 17 }, armies = { "Salt smugglers", "The salt baron" } },
    [17] = { opens = { 18 }, armies = { "The stokers", "The master smith" } },
    [18] = { opens = { 19 }, armies = { "The stone cutters", "The overseer" } },
    [100] = { opens = {}, atSea = true, armies = { "Smugglers", "The corsair" } },
    [147] = { opens = {}, armies = { "The book thieves", "The false scholar" } },
    [10001] = { opens = {}, armies = { "The night watch", "The stables", "The bandit king" } },
    [10002] = { opens = {}, armies = { "The fire ships", "The chain", "The admiral" } },
}
-- Short campaigns with two armies each. Some of them must be passed before the main building can rise further.
local later = { 19, 32, 37, 40, 46, 52, 60, 62, 64, 66, 70, 74, 79, 83, 86, 90, 94, 98, 99 }
for i, id in ipairs(later) do
    maps[id] = { merit = 200, level = id + (id > 40 and 20 or 10), opens = { later[i + 1] }, armies = { "The vanguard", "The warlord" } }
end
maps[19].armies[547] = "The prison guards"
for _, map in pairs(maps) do
    map.numbers = {}
    for number in pairs(map.armies) do table.insert(map.numbers, number) end
    table.sort(map.numbers)
end
local attacksADay = 5

start(function()
    player.campaigns, player.passed = { 1 }, byPlayer({}, { [1] = { 1, 2 } }, {})
    if player.kind == "veteran" then
        player.campaigns = {}
        for id, map in pairs(maps) do
            player.campaigns[#player.campaigns + 1], player.passed[id] = id, { unpack(map.numbers) }
        end
        table.sort(player.campaigns)
        player.passed[147] = {} -- the campaign of an event; the player hasn't beaten any of its armies yet
    end
    player.elite, player.battleAgain, player.campaign, player.seaCampaign, player.victories = {}, 0, 1, 100, {}
end)
daily(function()
    player.attacks, player.resets, player.ordersBought = {}, {}, 0
    send(S_2_C_SEND_BUY_MILITORY_ORDER_TIMES, u16(0)) -- how many orders the player has bought today
end)

local function passedOn(campaign)
    player.passed[campaign] = player.passed[campaign] or {}
    return player.passed[campaign]
end
local function sendNumbers(campaign, army)
    local key = campaign .. "/" .. army
    local left = math.max(0, attacksADay - (player.attacks[key] or 0))
    send(S_2_C_INSTANCE_NPCINFO, u32(campaign), u32(army), u8(left), u16(player.resets[key] or 0), u8(left == 0 and 1 or 0))
end

local function rowOfArmy(campaign, army, element)
    if maps[campaign].merit then return { lv = maps[campaign].level, baseMerit = maps[campaign].merit } end
    local map = campaign > 10000 and campaign - 10000 .. "_1" or campaign
    return (rowOf(childrenOf(tableOf("Campaign/campaign" .. map), element or "Object"), army))
end

-- Returns how often the player has beaten an army, and his best grade. Grade 1 is the best.
function victoriesOver(campaign, army)
    return player.victories[campaign .. "/" .. army] or { won = holds(passedOn(campaign), army) and 1 or 0, grade = 4 }
end
local function countVictory(campaign, army)
    local victories, odds = victoriesOver(campaign, army), playerForce() / forceAt(rowOfArmy(campaign, army).lv)
    local grade = odds >= 3 and 1 or odds >= 2 and 2 or odds >= 1.5 and 3 or 4
    player.victories[campaign .. "/" .. army] = { won = victories.won + 1, grade = math.min(grade, victories.grade) }
end

-- Stores a victory. The first victory over the last army of a map also brings the map's reward, if it has one.
local function pass(campaign, army)
    countVictory(campaign, army)
    local passed = passedOn(campaign)
    if holds(passed, army) then return end
    passed[#passed + 1] = army
    local isLast, opened = army == maps[campaign].numbers[#maps[campaign].numbers], {}
    if isLast then grant(childrenOf(rowOf(tableOf("CampaignCfg"), campaign), "Reward")[1]) end
    send(S_2_C_ADD_PASS_NPCID, u32(campaign), u32(army))
    -- If `inTavern` is 1, the player can now recruit the general of this army.
    local troop = rowOfArmy(campaign, army, "Troop")
    if troop.inTavern == 1 then offerGeneral(troop.generalId) end
    -- When a player chooses his country, the game promises him this general for winning the first campaign.
    if campaign == 1 and isLast then offerGeneral(({ 1597, 1050, 369 })[player.country]) end
    for _, next in ipairs(isLast and maps[campaign].opens or {}) do
        if not holds(player.campaigns, next) then opened[#opened + 1] = next end
    end
    for _, next in ipairs(opened) do player.campaigns[#player.campaigns + 1] = next end
    if #opened > 0 then send(S_2_C_ADD_NEW_INSTANCE, rows(u8, opened, u32)) end
end

passArmy = pass
-- The merit for a victory depends on the levels of the army and the player.
local function meritOf(army)
    local level, own = army.lv or 0, playerLevel()
    return math.floor((level - own > 10 and 1.5 or math.max(0.75, level / own)) * army.baseMerit)
end
-- Draws the goods for a victory over an army. The `rate` of each entry is its chance.
local function dropsOf(army)
    local drops = {}
    for _, one in ipairs(army) do
        if one.rate and math.random() < one.rate then
            table.insert(drops, one.itemId and { type = Item, id = one.itemId, count = 1 } or goods(one)[1])
        end
    end
    return drops
end
-- Counts an attack for the daily limit of this army.
function countAttack(campaign, army)
    local key = campaign .. "/" .. army
    player.attacks[key] = (player.attacks[key] or 0) + 1
end
function campaignDrops(campaign, army) return dropsOf(rowOfArmy(campaign, army)) end
-- Returns the army, the merit that each member of a team gets for it, and true if the player has beaten it.
function campaignArmy(campaign, army)
    local map = maps[campaign]
    if not map or not map.armies[army] then return end
    local row = rowOfArmy(campaign, army)
    return { name = map.armies[army], level = row.lv }, row.baseMerit, holds(passedOn(campaign), army)
end

-- Fights an army. Sends the battle if `showsBattle` is true, otherwise only the result and the rewards.
local function fightArmy(campaign, name, army, showsBattle)
    local merit, drops = festive(FestivalBattle, meritOf(army)), dropsOf(army)
    if campaign > 10000 and eventRuns(Activity.DoubleSpoils) then
        merit = 2 * merit
        for _, one in ipairs(drops) do one.count = 2 * one.count end
    end
    local gains = goods { { Merit, merit }, drops }
    local isWon, report = fightOut(me(), { name = name, level = army.lv },
        { campaign = campaign, atSea = maps[campaign] and maps[campaign].atSea, gains = gains })
    if isWon then did(Task.Campaign) end
    if showsBattle then
        sendBattle(isWon, report)
        return isWon
    end
    local item, material, card = 0, 0, { id = 0, count = 0 }
    for _, one in ipairs(isWon and gains or {}) do
        if one.type == Item then item = one.id elseif one.type == SkillCard then card = one elseif one.id > 0 then material = one.id end
    end
    send(S_2_C_BATTLE_DROPED_INFO, i32(isWon and 3 or 4), i32(isWon and merit or 0), i32(item), i32(0), i32(material), i32(card.id), i32(card.count))
    return isWon
end
-- Returns 0 for a victory, 2 for a defeat, and 1 if the attack wasn't possible.
local function fight(campaign, army, orders, gold, showsBattle)
    local map = maps[campaign]
    if not attacks(map and map.armies[army] and { { Orders, orders }, { Gold, gold } }) then return 1 end
    countAttack(campaign, army)
    local isWon = fightArmy(campaign, map.armies[army], rowOfArmy(campaign, army), showsBattle)
    if isWon then pass(campaign, army) end
    return isWon and 0 or 2
end

on(C_2_S_ENTER_INSTANCE, function(message)
    message:u8()
    local campaign = message:u32()
    if maps[campaign] then player[maps[campaign].atSea and "seaCampaign" or "campaign"] = campaign end
    send(S_2_C_INSTANCE_INFO, u32(campaign), rows(u8, passedOn(campaign), u32))
end)
on(C_2_S_LOOKUP_INSTANCE_NPC_INFO, function(message) sendNumbers(message:u32(), message:u32()) end)
on(C_2_S_LOOKUP_INSTANCE_NPC_RESET, function(message)
    local campaign, army = message:u32(), message:u32()
    local key = campaign .. "/" .. army
    if charge(Gold, 20) then player.attacks[key], player.resets[key] = 0, (player.resets[key] or 0) + 1 end
    sendNumbers(campaign, army)
end)
on(C_2_S_REQUEST_BATTLE_PVE, function(message)
    message:u8()
    local campaign, army, isOrdinary, showsBattle = message:u32(), message:u32(), message:u8(), message:u8()
    local resets = player.resets[campaign .. "/" .. army] or 0
    fight(campaign, army, 1, isOrdinary == 1 and 0 or (resets + 3) * 2, showsBattle == 1)
end)
on(C_2_S_REQUEST_BATTLE_HARD_PVE, function(message)
    local campaign, army, isSweep = message:u32(), message:u32(), message:u8()
    local outcome = fight(campaign, army, 3, 0, isSweep == 0)
    if isSweep == 1 then send(S_2_C_BATTLE_DROPED_STATE, u32(army), u32(outcome)) end
end)
on(C_2_S_BUY_MILITARY_ORDERS, function()
    local bought = player.ordersBought
    local price = bought == 0 and 0 or math.min(500, 50 + 50 * math.floor((bought - 1) / 3))
    if not trade({ Gold, price }, { Orders, 1 }) then return send(S_2_C_BUY_MILITYORDER_RES, u8(1), u32(0)) end
    player.ordersBought = bought + 1
    send(S_2_C_BUY_MILITYORDER_RES, u8(0), u32(0))
end)

-- The campaigns of events, and the elite maps
local eliteMaps = { "heiyaoshi", "huoyanshan", "penglaixianshan", "moyu", "mingyu", "bingshuangxueyu" }
on(C_2_S_ACTIVITY_INSTANCE_INFO, function(message)
    local event = player.events[message:u32()]
    local campaign = event and event[2] or 0
    send(S_2_C_ACTIVITY_INSTANCE_INFO, u32(campaign), rows(u8, passedOn(campaign), u32))
end)
on(C_2_S_ELITE_INSTANCE_ENTER, function(message)
    local layer = message:u32()
    send(S_2_C_ELITE_INSTANCE_PROCESS, u32(layer), u32(player.elite[layer] or 0))
end)
on(C_2_S_ELITE_INSTANCE_ATTACK, function(message)
    local layer, showsBattle = message:u32(), message:u8() == 1
    local passed = player.elite[layer] or 0
    local army = eliteMaps[layer] and childrenOf(tableOf("Elite/" .. eliteMaps[layer]), "Object")[passed + 1]
    if not attacks(army and {}) then return end
    if not fightArmy(0, army.name, army, showsBattle) then return end
    player.elite[layer] = (passed + 1) % 10
    if player.elite[layer] == 0 then eliteMapCleared(layer) end
    send(S_2_C_ELITE_INSTANCE_ATTACK, u32(layer), u32(0), u32(1))
end)
