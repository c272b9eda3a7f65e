-- The harem. A woman whom the player knows is { id, level, exp, happiness }. His confidants are in `player.friends`,
-- all others in `player.harem.known`. In `player.children`, `born` is the time of birth, which may be in the future.
local top, freeTalks, gift, critical = 120, 10, 32, 4
local crowds = { { 5, 24, 39, 6 }, { 25, 3, 2 }, { 40, 1, 7, 24 }, { 39, 25 } }

local function newChild(number, born)
    return { name = "", number = number, sex = 1 - number % 2, temperament = 1, hobby = 1, teacher = 0,
        talents = { 40, 40, 40, 0.9, 0.9, 0.8 }, progress = 0, stage = 1, general = 0, occupation = 0, skill = 0, born = born }
end

start(function()
    local isVeteran = player.kind == "veteran"
    player.friends = player.kind == "beginner" and {} or { { id = 1, level = 15, exp = 0, happiness = 30 } }
    player.harem = { wife = isVeteran and 4 or 0, bride = 0, place = 1, found = { unpack(crowds[1]) }, searches = 0,
        searchAgain = 0, wifeTalks = 0,
        gifts = isVeteran and { { 1, 30 }, { 2, 12 }, { 3, 5 } } or {},
        known = isVeteran and { { id = 4, level = 44, exp = 60, happiness = 0 }, { id = 5, level = 14, exp = 165, happiness = 0 },
            { id = 6, level = 39, exp = 880, happiness = 4 } } or {} }
    player.children = isVeteran and { newChild(0, 0) } or {}
    if isVeteran then player.children[1].name, player.children[1].stage = "Kai", 2 end
end)
daily(function() player.harem.talks, player.harem.paidSearches = 0, 0 end)
start(function() player.harem.talks = byPlayer(0, 3, 3) end)

local function recordOf(id) return rowOf(tableOf("Women_1_3_7_0"), id) end
local function known(id) return rowOf(player.friends, id, "id") or rowOf(player.harem.known, id, "id") end
local function stranger(id) return { id = id, level = 0, exp = 0, happiness = 0 } end
local function meet(id)
    if not known(id) then table.insert(player.harem.known, stranger(id)) end
    return known(id)
end
local function move(id, from, to)
    local woman = takeOut(from, rowOf(from, id, "id"))
    to[#to + 1] = woman
    return woman
end

local function sendInfo()
    local harem = player.harem
    send(S_2_C_BOSOM_FRIEND_INFO, u32(harem.place), u32(math.max(0, harem.searchAgain - now())), u32(harem.talks), u32(harem.paidSearches),
        rows(u32, harem.found, u32),
        rows(u32, player.friends, function(woman) return u32(woman.id), u32(woman.level), u32(woman.happiness) end))
end
local function sendGifts()
    send(S_2_C_BOSOM_FRIEND_FAMOUS_INFO, rows(u32, player.harem.gifts, function(held) return u32(held[1]), u32(held[2]) end))
end
stock(gift, function(id) return pairIn(player.harem.gifts, id) end, sendGifts)

function childRecord(child)
    local talents, former = "", child.former or { occupation = 0, skill = 0 }
    for _, talent in ipairs(child.talents) do talents = talents .. f64(talent) end
    return text(36, child.name), u8(child.number), u8(child.sex), u32(child.temperament), u32(child.hobby),
        u32(child.teacher), talents, u32(child.progress), u32(child.stage), u32(child.general), u32(child.occupation),
        u32(child.skill), u32(former.occupation), u32(former.skill), u32(math.max(0, child.born - now())),
        i32(child.farewell or 0), u32(child.awakening or 0)
end
function sendChildren() send(S_2_C_GENERAL_SCHOOL_CHILDREN_INFO, rows(u32, player.children, childRecord)) end
local function childrenBorn()
    local count = 0
    for _, child in ipairs(player.children) do count = count + (child.born <= now() and 1 or 0) end
    return count
end

on(C_2_S_BOSOM_FRIEND_INFO, sendInfo)
on(C_2_S_BOSOM_FRIEND_FAMOUS_INFO, sendGifts)
on(C_2_S_GENERAL_SCHOOL_CHILDREN_INFO, sendChildren)
local function sendFamily() send(S_2_C_BOSOM_FRIEND_SYS_INFO, u32(player.harem.wife), u32(childrenBorn())) end
on(C_2_S_BOSOM_FRIEND_SYS_INFO, sendFamily)
every(1, function()
    if not rowOf(player.children, now(), "born") then return end
    sendFamily()
    sendChildren()
end)
on(C_2_S_BOSOM_FRIEND_PERSONAL_INFO, function(message)
    local id = message:u32()
    local woman = known(id) or stranger(id)
    send(S_2_C_BOSOM_FRIEND_PERSONAL_INFO, u32(id), u32(woman.level), u32(woman.exp or 0), u32(woman.happiness), i32(0))
end)
on(C_2_S_BOSOM_FRIEND_NPC_INFO, function()
    local records = {}
    for _, list in ipairs { player.friends, player.harem.known } do
        for _, woman in ipairs(list) do records[#records + 1] = woman.id .. "," .. (woman.exp or 0) * 256 + woman.level end
    end
    send(S_2_C_BOSOM_FRIEND_NPC_INFO, counted(table.concat(records, ";")))
end)

-- The search for women to talk to

local function moveOn()
    local harem = player.harem
    harem.searches = harem.searches + 1
    harem.place = harem.searches % 2 + 1
    harem.found = { unpack(crowds[harem.searches % #crowds + 1]) }
    takeOut(harem.found, harem.wife)
end
on(C_2_S_BOSOM_FRIEND_SEARCH, function()
    if player.harem.searchAgain <= now() then
        moveOn()
        player.harem.searchAgain = now() + 120
    end
    sendInfo()
end)
on(C_2_S_BOSOM_FRIEND_ADVANCED_SEARCH, function()
    if charge(Gold, player.harem.paidSearches + 2) then
        moveOn()
        player.harem.paidSearches = player.harem.paidSearches + 1
    end
    sendInfo()
end)

-- Talking. If the player can't talk to somebody, the answer contains 0 instead of the person's id.

local function payTalk(most)
    local harem = player.harem
    if harem.talks >= freeTalks and not charge(Gold, math.min(2 * (harem.talks - 7), most)) then return false end
    harem.talks = harem.talks + 1
    did(Task.Home)
    return true
end
on(C_2_S_BOSOM_FRIEND_NPC_REWARD, function(message)
    local id, isThere = message:u32(), false
    for _, one in ipairs(player.harem.found) do isThere = isThere or one == id end
    if not isThere or not payTalk(20) then return send(S_2_C_BOSOM_FRIEND_NPC_REWARD, u32(0), u32(0)) end
    takeOut(player.harem.found, id)
    local events = childrenOf(recordOf(id), "Event")
    local event = events[player.harem.talks % #events + 1]
    grant(event)
    send(S_2_C_BOSOM_FRIEND_NPC_REWARD, u32(id), u32(event.ident))
end)

local function addLove(woman, gain)
    local levelType, needs = recordOf(woman.id).iconType, {}
    for _, row in ipairs(tableOf("WomanLevel")) do
        if row.levelType == levelType then needs[row.level] = row.exp end
    end
    woman.exp = (woman.exp or 0) + gain
    while woman.level < top and woman.exp >= needs[woman.level + 1] do
        woman.exp, woman.level = woman.exp - needs[woman.level + 1], woman.level + 1
    end
end
-- Follows up a talk or a gift. The woman may want to marry the player, or his wife may expect a child.
local function follow(woman)
    local harem = player.harem
    if harem.wife == 0 and woman.level >= 40 then
        harem.bride = woman.id
        send(S_2_C_BOSOM_FRIEND_MARRY_PROMISE, u32(1), u32(woman.id))
    elseif harem.wife == woman.id and woman.level >= 43 and childrenBorn() == #player.children and #player.children < 3 then
        harem.wifeTalks = harem.wifeTalks + 1
        if harem.wifeTalks % 3 > 0 then return end
        table.insert(player.children, newChild(#player.children, now() + 120))
        send(S_2_C_BOSOM_FRIEND_PREGNANCY)
        sendChildren()
    end
end
on(C_2_S_BOSOM_FRIEND_TALK, function(message)
    local id, item, count = message:u32(), message:i32(), message:u32()
    local function answer(who, happiness, factor, crit) send(S_2_C_BOSOM_FRIEND_TALK, u32(who), u32(0), u32(1), u32(happiness), u32(factor),
        u16(crit)) end
    if item == -1 then
        takeOut(player.harem.found, id)
        return answer(id, (known(id) or stranger(id)).happiness, 0, 0)
    end
    if not recordOf(id) or item == 0 and not payTalk(50) or item > 0 and not charge(gift, item, count) then
        return answer(0, 0, 0, 0)
    end
    local woman = meet(id)
    if item > 0 then
        addLove(woman, rowOf(tableOf("Famous"), item).effect * count)
        answer(id, woman.happiness, count, 0)
    else
        local score, isCritical = rowOf(tableOf("Types", "IntimacyType"), 1).score, player.harem.talks % critical == 0
        if isCritical then woman.happiness = math.min(top, woman.happiness + 1) end
        addLove(woman, isCritical and 4 * score or score)
        answer(id, woman.happiness, 0, isCritical and 8 * score + 1 or 0)
    end
    follow(woman)
end)

-- Confidants, marriage and children

on(C_2_S_BOSOM_FRIEND_FAMOUS_DEAL_WITH, function(message)
    local id, mode, others = message:u32(), message:i32(), player.harem.known
    local isDone
    if mode == 1 then
        isDone = (rowOf(others, id, "id") or stranger(id)).level >= 15 and move(id, others, player.friends)
    elseif rowOf(player.friends, id, "id") and (mode == 0 or charge(Gold, 100)) then
        isDone = move(id, player.friends, others)
        releaseFriend(id)
        if mode == 0 then isDone.level = math.max(0, isDone.level - 1) end
    end
    send(S_2_C_BOSOM_FRIEND_FAMOUS_DEAL_WITH, u32(isDone and id or 0), i32(mode))
end)
on(C_2_S_BOSOM_FRIEND_MARRY, function()
    local harem, brother = player.harem, { name = "Her brother", level = 60, general = 4 }
    local bride, isWon = harem.bride, harem.bride > 0 and isStronger(me(), brother)
    if isWon then
        harem.wife, harem.bride = bride, 0
        takeOut(harem.found, bride)
        if rowOf(player.friends, bride, "id") then
            move(bride, player.friends, harem.known)
            releaseFriend(bride)
        end
    end
    send(S_2_C_BOSOM_FRIEND_MARRY, u32(isWon and 1 or 0), u32(bride), u64(duelReport(me(), brother, isWon)))
end)
on(C_2_S_BOSOM_FRIEND_DIVORCE, function(message)
    local keepsLevel, wife = message:u32() == 1, known(player.harem.wife)
    if not wife or not charge(Gold, keepsLevel and 700 or 200) then return end
    wife.level, wife.exp, player.harem.wife = math.max(0, wife.level - (keepsLevel and 0 or 5)), 0, 0
    send(S_2_C_BOSOM_FRIEND_DIVORCE)
end)

on(C_2_S_SHOW_BOSOM_FRIEND, function(message)
    local channel, woman = message:u8(), known(message:u32())
    if not woman then return end
    local name = recordOf(woman.id).name
    showInChat(channel, table.concat({ woman.id == player.harem.wife and 11 or 12, woman.id, name, woman.level, woman.happiness }, ","), name)
end)

on(C_2_S_GENERAL_SCHOOL_CHILD_HEAD, function(message)
    local index, head = message:u32(), message:u32()
    local child = player.children[index + 1]
    if child then child.general, child.stage, child.progress = head, 4, 0 end
    send(S_2_C_GENERAL_SCHOOL_CHILD_HEAD, u32(index), u32(0), u32(child and head or 0))
end)
