-- The school, for the player's children (`player.children`, see family.lua). The stage of a child: 1 has no name, 2
-- takes lessons, 3 needs a portrait, 4 trains a skill, 5 is trained, 6 is a general, 7 takes further lessons to awaken,
-- 8 chooses a new skill, 9 is awakened.
-- `former` has the results of an earlier study, to which the player can return. Most answers can't express a refusal.
-- They repeat the old state instead.
local free, lessons, skillLessons, complete = 30, 120, 48, 600
local offers = { { 1, 2, 4, 5 }, { 2, 3, 1, 4 }, { 6, 1, 3, 2 }, { 3, 7, 1, 2 } }
local studies = { { 1, 2, 3 }, { 4, 5, 6 }, { 7, 8, 9 } }

start(function()
    player.school = { offer = 0, names = 0 }
    if player.kind == "veteran" then player.children[1].progress = 112 end
end)
daily(function()
    local school = player.school
    school.lessons, school.refreshes, school.studies, school.awakeRefreshes = 0, 0, 0, 0
end)

local function sendChild(child) send(S_2_C_GENERAL_SCHOOL_CHILD_INFO, childRecord(child)) end
local function onChild(id, answer)
    on(id, function(message)
        local child = player.children[message:u32() + 1]
        if child then answer(child, message, player.school) end
    end)
end
local function risingPrice(done) return done < free and 0 or math.min(20 + 10 * math.floor((done - free) / 12), 50) end
onChild(C_2_S_GENERAL_SCHOOL_CHILD_INFO, sendChild)

-- Names

local function isTaken(name) return name == "" or lordNamed(name) or rowOf(player.children, name, "name") end
onChild(C_2_S_GENERAL_SCHOOL_CHILD_NAME, function(child, _, school)
    school.names = school.names + 1
    send(S_2_C_GENERAL_SCHOOL_CHILD_NAME, u32(child.number), text(36, ({ "Ming", "Jun", "Lian" })[school.names % 3 + 1]))
end)
onChild(C_2_S_GENERAL_SCHOOL_CHILD_CREATE, function(child, message)
    local name = message:text(36)
    local isRefused = child.stage > 1 or name ~= child.name and isTaken(name)
    if not isRefused then child.name, child.stage = name, 2 end
    send(S_2_C_GENERAL_SCHOOL_CHILD_CREATE, u32(isRefused and 1 or 0), u32(child.number), text(36, name))
end)
onChild(C_2_S_GENERAL_SCHOOL_CHILD_RENAME, function(child, message)
    local name = message:text(36)
    local isDone = not isTaken(name) and charge(Gold, 200)
    if isDone then child.name = name end
    if isDone and player.generals[child.general] then player.generals[child.general].name = name end
    send(S_2_C_GENERAL_SCHOOL_CHILD_RENAME, u32(isDone and 0 or 1), u32(child.number))
end)

-- Lessons

local function projects() return offers[player.school.offer % #offers + 1] end
local function sendProjects(child)
    local school = player.school
    send(S_2_C_GENERAL_SCHOOL_PROJECT_INFO, u32(child.teacher), u32(school.refreshes), u32(0), u32(school.lessons), u32(child.number),
        u32(child.isBlessed and 1 or 0), rows(u32, projects(), u32))
end
local function payLesson(child, school)
    if not charge(Gold, risingPrice(school.lessons) + (child.stage == 2 and child.isBlessed and 10 or 0)) then return false end
    school.lessons, child.progress = school.lessons + 1, child.progress + 1
    return true
end
onChild(C_2_S_GENERAL_SCHOOL_CHILD_TEACHER, function(child, message)
    local id = message:u32()
    if id ~= child.teacher and player.generals[id] and (child.teacher == 0 or charge(Gold, 20)) then child.teacher = id end
    sendProjects(child)
end)
onChild(C_2_S_GENERAL_SCHOOL_PROJECT_REFRESH, function(child, _, school)
    if school.refreshes == 0 or charge(Gold, 20) then school.refreshes, school.offer = school.refreshes + 1, school.offer + 1 end
    sendProjects(child)
end)
unanswered(C_2_S_GENERAL_SCHOOL_USE_GOD_BLESS, function(message)
    local child = player.children[message:u32() + 1]
    if child then child.isBlessed = message:u32() == 1 end
end)
-- Raises a talent and rounds it. Otherwise a screen that cuts decimals off could show a value that is too low.
local function add(talents, i, gain) talents[i] = math.floor(10000 * (talents[i] + gain) + 0.5) / 10000 end
onChild(C_2_S_GENERAL_SCHOOL_PROJECT_TRAIN, function(child, message, school)
    local slot, kind, wentWell = message:u32(), 0, false
    local project = projects()[slot + 1] and rowOf(tableOf("Hobby"), projects()[slot + 1])
    if child.stage == 2 and project and payLesson(child, school) then
        local talent, gain = project.effectType - 26, project.effectValue * (1 + 0.04 * lordSkill(40))
        local teacher = player.generals[child.teacher]
        local isMaster = teacher and select(talent, talentsOf(teacher)) >= 90
        kind, wentWell, school.offer = 2, child.isBlessed or isMaster or school.lessons % 4 > 0, school.offer + 1
        if wentWell then
            add(child.talents, talent, 0.25 * gain)
            add(child.talents, talent + 3, 0.005 * gain)
        end
        if child.progress >= lessons then
            kind, slot = child.general == 0 and 3 or 4, child.number
            child.stage, child.progress = kind, 0
        end
    end
    send(S_2_C_GENERAL_SCHOOL_PROJECT_TRAIN, u32(wentWell and 1 or 0), u32(0), u32(kind), u32(slot))
    sendProjects(child)
end)
onChild(C_2_S_GENERAL_SCHOOL_PROJECT_TRAIN_STAGE4, function(child, message, school)
    local series = message:u32()
    if child.stage == 4 and payLesson(child, school) and child.progress >= skillLessons then
        child.stage = 5
        if child.occupation == 0 then child.occupation = series % 4 + 1 end
        for _, row in ipairs(tableOf("ChildSkill")) do
            if child.skill == 0 and row.seriesId == series and row.countryId == player.country then child.skill = row.skillId end
        end
    end
    sendProjects(child)
end)

-- Graduating, breaking off an awakening, and studying anew

-- Makes the child a general with its present name, skill and talents. If it was a general before, it keeps its level. A
-- new occupation changes its soldiers.
local function enlist(child)
    local one = player.generals[child.general] or child.served or newGeneral(child.general, 1)
    one.name, one.skill, one.talents = child.name, child.skill, { unpack(child.talents) }
    if one.occupation ~= child.occupation then takeUp(one, child.occupation) end
    player.generals[child.general], child.served = one, nil
    sendGeneral(child.general)
end
onChild(C_2_S_GENERAL_SCHOOL_CHILD_OLD_INFO, function(child)
    local talents = ""
    for _, talent in ipairs((child.former or child).talents) do talents = talents .. f64(talent) end
    send(S_2_C_GENERAL_SCHOOL_CHILD_OLD_INFO, u8(0), talents)
end)
onChild(C_2_S_GENERAL_SCHOOL_MAKE_GENERAL, function(child, message)
    local former = child.former
    if child.stage == 5 then
        if message:u32() == 1 and former then
            child.talents, child.occupation, child.skill = { unpack(former.talents) }, former.occupation, former.skill
        end
        child.stage = 6
        enlist(child)
    end
    sendChild(child)
end)

local function breakOff(child)
    if not charge(Gold, 10) then return end
    local share = (child.awake or { progress = 0 }).progress / complete
    for type, most in pairs { [26] = 500, [27] = 200, [28] = 50, [39] = 670, [40] = 270, [41] = 110 } do grant(type, most * share) end
    child.stage, child.awake = 6, nil
    enlist(child)
end
onChild(C_2_S_GENERAL_SCHOOL_CHILD_REBUILD, function(child, message)
    local kind, isGrown = message:u32(), child.stage == 6 or child.stage == 9
    if kind == 4 then
        if child.stage == 7 then
            breakOff(child)
        elseif child.stage == 9 and charge(Gold, 100) then
            child.stage, child.awake = 7, nil
        end
        return sendChildren()
    end
    local price = isGrown and ({ 50, 2000, 500 })[kind] or kind == 1 and child.stage < 5 and 200
    if price and charge(Gold, price) then
        if isGrown then
            child.former = { talents = { unpack(child.talents) }, occupation = child.occupation, skill = child.skill }
            child.served, player.generals[child.general], child.awake = player.generals[child.general], nil, nil
            replaceGeneral(child.general)
        end
        if kind ~= 3 then child.talents, child.occupation = { 40, 40, 40, 0.9, 0.9, 0.8 }, 0 end
        if kind ~= 2 then child.skill = 0 end
        child.stage, child.progress, child.teacher = kind == 3 and 4 or 2, 0, 0
    end
    if kind == 1 then send(S_2_C_GENERAL_SCHOOL_CHILD_REBUILD, u32(child.number), u32(child.general)) else sendChildren() end
end)

-- Awakening

local function awakeOf(child)
    child.awake = child.awake or { progress = 0, offer = 0, chain = {}, skills = { 10 } }
    return child.awake
end
local function specialOf(awake)
    local special = ({ [2] = 6, [4] = -1, [5] = 7 })[awake.offer % 6] or 0
    return holds(awake.skills, special) and 0 or special
end
local function sendAwake(child)
    local awake, school, chain = awakeOf(child), player.school, ""
    for i = 1, 5 do chain = chain .. u32(awake.chain[i] or 0) end
    send(S_2_C_GENERAL_SCHOOL_AWAKE_INFO, u32(child.number), u32(awake.progress), u32(school.awakeRefreshes), u32(math.min(school.studies, free)),
        u32(math.max(0, school.studies - free)), u32(0), u16(#awake.chain), chain,
        rows(u16, studies[awake.offer % #studies + 1], u32), i32(specialOf(awake)), rows(u16, awake.skills, u32))
end
onChild(C_2_S_GENERAL_SCHOOL_AWAKE_INFO, function(child, message, school)
    if child.stage == 6 then child.stage = 7 end
    if message:u32() == 1 and (school.awakeRefreshes == 0 or charge(Gold, 20)) then
        school.awakeRefreshes, awakeOf(child).offer = school.awakeRefreshes + 1, awakeOf(child).offer + 1
    end
    sendAwake(child)
end)

-- Adds an event to the chain, which is complete after five events. If a row of the table "EventHit" has the same five
-- events in the same order, grants the reward of this row and returns its id. Otherwise returns 0.
local function extendChain(awake, event)
    table.insert(awake.chain, event)
    if #awake.chain < 5 then return 0 end
    local events = table.concat(awake.chain)
    awake.chain = {}
    for _, hit in ipairs(tableOf("EventHit")) do
        if events == hit.event1 .. hit.event2 .. hit.event3 .. hit.event4 .. hit.event5 then
            if hit.eventRewardType == 1 then awake.progress = awake.progress + hit.eventRewardValue end
            for _, reward in ipairs(childrenOf(hit, "Reward")) do grant(reward.costType, reward.minValue) end
            return hit.ident
        end
    end
    return 0
end
onChild(C_2_S_GENERAL_SCHOOL_AWAKE_TRAIN, function(child, message, school)
    local slot, awake, hit, event = message:u32(), awakeOf(child), 0, 0
    local special, price = specialOf(awake), { { Gold, risingPrice(school.studies) } }
    local study = slot < 3 and rowOf(tableOf("Awake"), studies[awake.offer % #studies + 1][slot + 1])
    if study then
        for _, cost in ipairs(childrenOf(study, "Cost")) do table.insert(price, { cost.costType, cost.minValue }) end
    elseif special ~= 0 then
        table.insert(price, { Gold, special == -1 and 50 or rowOf(tableOf("ChildAwakeSkill"), special, "skillId").cost })
    end
    if child.stage == 7 and (study or special ~= 0) and charge(price) then
        school.studies, awake.offer = school.studies + 1, awake.offer + 1
        if study then
            awake.progress, child.talents[study.effectType] = awake.progress + 15 * study.effectValue, child.talents[study.effectType] + 1
            hit = extendChain(awake, study.effectType)
            if school.studies % 4 == 0 then event = school.studies / 4 % 2 + 1 end
            local outcome = event > 0 and rowOf(rowOf(tableOf("SpeicalEvt"), event), child.temperament, "type")
            awake.progress = awake.progress + (outcome and outcome.maxValue * complete / 100 or 0)
        elseif special == -1 then
            child.occupation = child.occupation % 4 + 1
        else
            table.insert(awake.skills, special)
        end
        child.awakening = (child.awakening or 0) + 50000
        if awake.progress >= complete then awake.progress, child.stage = complete, 8 end
    end
    send(S_2_C_GENERAL_SCHOOL_AWAKE_TRAIN, u32(child.number), u32(slot), u32(hit), u32(event), u32(0))
    sendAwake(child)
end)
onChild(C_2_S_GENERAL_SCHOOL_AWAKE_SKILL_CHOOSE, function(child, message)
    local skill = message:u32()
    for _, offered in ipairs(awakeOf(child).skills) do
        if child.stage == 8 and offered == skill then
            child.skill, child.stage = skill, 9
            enlist(child)
            learn({ player.generals[child.general] }, child.awakening or 0)
            child.awakening = 0
        end
    end
    sendChild(child)
end)
