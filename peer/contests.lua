-- The details of events, and the stages and invented opponents of contests and wars.

-- The scripts in answers/ fill these tables for their own events. The key is the type of the event.
eventDetails = {}  -- the details of the event as JSON: eventDetails[Activity.MonthCards] = "{…}"
eventAsked = {}    -- a function that runs before the server sends the details
eventStatus = {}   -- functions that return the current status. Without one, the status in events.lua applies

start(function() player.began, player.reached = {}, {} end)

-- Creates a contest whose stages last `lengths` seconds. After the last stage, the first one begins again.
-- `changed(stage, left, round)` runs after a change of the stage, also while the player is away.
function stages(name, lengths, changed)
    local course, total = {}, 0
    for _, length in ipairs(lengths) do total = total + length end

    -- Sets the clock of the contest, so that `stage` began `ago` seconds ago.
    function course.begin(stage, ago)
        local began = now() - (ago or 0)
        for before = 1, (stage or 1) - 1 do began = began - lengths[before] end
        player.began[name] = began
        if changed then player.reached[name] = player.reached[name] or course.count() end
    end
    -- Returns the current stage, the seconds that are left of it, and the round. Stages and rounds count from 1.
    function course.now()
        if not player.began[name] then course.begin() end
        local passed = now() - player.began[name]
        local into = passed % total
        for stage, length in ipairs(lengths) do
            if into < length then return stage, length - into, math.floor(passed / total) + 1 end
            into = into - length
        end
    end
    -- Returns a number that grows by one with each stage.
    function course.count()
        local stage, _, round = course.now()
        return round * #lengths + stage
    end
    -- Returns the time at which a stage of the current round begins.
    function course.timeOf(stage)
        local time = (select(3, course.now()) - 1) * total + player.began[name]
        for before = 1, stage - 1 do time = time + lengths[before] end
        return time
    end

    if changed then
        every(1, function()
            if not player.began[name] then return end
            local before = player.reached[name]
            player.reached[name] = course.count()
            if before and before ~= player.reached[name] then changed(course.now()) end
        end)
    end
    return course
end

-- The invented opponents, who are the same for every player. If something happens to a lord, store it in `player`.

realms, legions, lords = {}, {}, {}
for id, name in ipairs { "Red Cliffs", "Yellow River", "White Peak", "Jade Gate", "Mount Ding" } do
    realms[id] = { id = id, name = name, tag = "s" .. id }
end
for id, name in ipairs { "Red Banner", "Iron Wolves", "River Guard", "White Cranes", "Tiger Camp", "Night Riders", "Jade Lotus",
    "Old Pines", "East Wind" } do
    legions[id] = { id = id, name = name, country = id % 3 + 1, level = 11 - id, force = 0, members = {} }
end
local families = { "Qian", "Sun", "Li", "Zhou", "Wu", "Zheng", "Wang", "Feng", "Chen", "Chu", "Zhao" }
local names = { "Bo", "Xiu", "Wan", "Ming", "Chen", "He", "Lei", "Du", "An", "Yan", "Ning" }
for id = 1, 99 do
    local legion, place = legions[(id - 1) % #legions + 1], id - 1
    lords[id] = { id = id, name = families[place % 11 + 1] .. " " .. names[(place + math.floor(place / 11)) % 11 + 1],
        level = 120 - id, force = forceAt(120 - id), country = legion.country, general = id % 14 + 1, vip = id % 10,
        legion = legion.id, realm = place % #realms + 1 }
    table.insert(legion.members, lords[id])
    legion.leader, legion.force = legion.members[1], legion.force + lords[id].force
end

-- Returns the player in the same form as the other `lords`.
function me()
    return { id = player.id, name = player.name, level = playerLevel(), force = playerForce(), country = player.country,
        general = player.generals[player.mainGeneral] and player.mainGeneral or 1, vip = player.vip, legion = player.legionId,
        realm = 1, isMe = true }
end
function lordNamed(name) return player and name == player.name and me() or (rowOf(lords, name, "name")) end
-- Returns up to `count` lords, the strongest first. Leaves out those for whom `fits(lord)` is false.
function others(count, fits)
    local list = {}
    for _, lord in ipairs(lords) do
        if #list < count and lord.name ~= player.name and (not fits or fits(lord)) then list[#list + 1] = lord end
    end
    return list
end
-- Sorts lords or teams, the highest `score(one)` first.
function byScore(list, score)
    local scores = {}
    for _, one in ipairs(list) do scores[one] = score(one) end
    table.sort(list, function(one, other)
        if scores[one] ~= scores[other] then return scores[one] > scores[other] end
        return one.id < other.id
    end)
    return list
end
-- Returns the player together with the `count - 1` strongest lords, sorted by `score(lord)` or by force, and his place
-- among them.
function ranking(count, score)
    local list = others(count - 1)
    list[#list + 1] = me()
    byScore(list, score or function(lord) return lord.force end)
    return list, select(2, rowOf(list, true, "isMe"))
end
