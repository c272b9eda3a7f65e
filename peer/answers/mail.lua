-- The mailbox: letters from players, from the legion and from the game. Some have attachments.
local Player, System, Battle, Legion = 0, 1, 2, 3

-- Adds a letter at the top of the list. Its attachments are in `goods`, by type:
-- { ["1"] = 5000, ["6"] = { { id, count } } }
local function add(letter)
    player.lastMail = player.lastMail + 1
    local date = os.date("*t", now())
    letter.id, letter.read, letter.taken = player.lastMail, 0, 0
    letter.day, letter.time = player.day, 3600 * date.hour + 60 * date.min + date.sec
    table.insert(player.mails, 1, letter)
    return letter
end
-- Tells the game that a letter has come, which makes the mail button glow.
local function announce(letter)
    letter.isNew = true
    send(S_2_C_NEW_MAIL, u64(letter.id), u8(letter.kind))
end
-- Sends the player a letter, with the reward as attachments if there is one. Use it if no open screen can show him the
-- result:
--     writeLetter("Coast", "The coast is held.", { Silver, 200 })
-- The list of letters only shows the first six characters of the title.
function writeLetter(title, words, reward)
    local attached = reward and {}
    for _, one in ipairs(goods(reward)) do
        local kind = tostring(one.type)
        if one.id > 0 then
            attached[kind] = attached[kind] or {}
            table.insert(attached[kind], { one.id, one.count })
        elseif one.count > 0 then
            attached[kind] = (attached[kind] or 0) + one.count
        end
    end
    announce(add { kind = System, sender = "The court", title = title, text = words, goods = attached })
end
local function find(id) return rowOf(player.mails, id, "id") end
local function doneFlag(letter) return (not letter.goods or letter.taken == 1) and 1 or 0 end

local ambush = "0000a1b2c3d4e5"
reports[ambush] = (battleFile("Xun Meng", "Caravan guards", true))

start(function()
    player.mails, player.lastMail = {}, 100
    if player.kind == "beginner" then return end
    local function link(kind, value, caption) return ("<a href='event:%d,%s'>%s</a>"):format(kind, value, caption) end
    add { kind = Legion, sender = "The legion", title = "Muster", text = "The whole legion gathers on the seventh day. Bring food for three days." }
    add { kind = Player, sender = "Wu Chen", title = "Rain", text = "It rains all day in Jiangling & the river is < 3 feet below the wall." }
    add { kind = Battle, sender = "The scouts", title = "Ambush",
        text = "Your caravan was attacked by " .. link(5, "Xun Meng", "Xun Meng") .. ". See " .. link(6, ambush, "the battle")
            .. " or " .. link(9, "Xun Meng", "take revenge") .. "." }
    add { kind = System, sender = "The court", title = "Crops", text = "The good emperor shares the harvest with those who kept the peace.",
        goods = { ["1"] = 5000, ["2"] = 20 } }
    add { kind = Player, sender = "Qian Bo", title = "Hello", text = "I have heard of your city. Shall we trade?" }
    add { kind = System, sender = "The court", title = "Arms", text = "Old arms, found in the palace.",
        goods = { ["1"] = 800, ["6"] = { { 2, 1 }, { 13, 2 } } } }
    add { kind = System, sender = "The court", title = "Find", text = "On your way home you have found &$6x3x1&$. It is in your store." }
    if player.kind ~= "veteran" then return end
    add { kind = Battle, sender = "The scouts", title = "Clash", text = "See " .. link(7, reportName(10), "their battle") .. "." }
    add { kind = Battle, sender = "The scouts", title = "Revenge", text = "See " .. link(7, reportName(12), "the revenge at sea") .. "." }
end)

-- The newest letter may have come while the player was away.
atLogin(function()
    local newest = player.mails[1]
    if newest and newest.isNew then announce(newest) end
end)
on(C_2_S_MAIL_INFO, function()
    send(S_2_C_MAILLIST_ID, rows(u8, { unpack(player.mails, 1, 50) }, function(letter)
        return u64(letter.id), u32(0), u8(letter.kind), u8(0), u8(doneFlag(letter))
    end))
end)

on(C_2_S_RECV_MAIL, function(message)
    local records = {}
    for _ = 1, message:u8() do
        local letter = find(message:u64())
        if letter then
            letter.isNew = nil
            local year, season = calendar(letter.day)
            records[#records + 1] = u64(letter.id) .. counted(letter.sender) .. u8(letter.read) .. u8(letter.taken)
                .. u8(letter.kind) .. counted(letter.title) .. counted(letter.text)
                .. counted(letter.goods and json(letter.goods) or "") .. u32(year) .. u8(season) .. u32(letter.time)
        end
    end
    send(S_2_C_MAIL_BEGIN)
    send(S_2_C_MAIL_INFO, counted(table.concat(records)))
    send(S_2_C_MAIL_END)
end)

unanswered(C_2_S_READL_MAIL, function(message)
    local letter = find(message:u64())
    if letter then letter.read = 1 end
end)
on(C_2_S_DEL_MAIL, function(message)
    local id = message:u64()
    local letter, place = find(id)
    if not letter or doneFlag(letter) == 0 then return send(S_2_C_DELMAIL_RES, u8(2), u64(id)) end
    table.remove(player.mails, place)
    send(S_2_C_DELMAIL_RES, u8(0), u64(id))
end)
on(C_2_S_DEL_ALLMAIL, function(message)
    local kind = message:i8()
    for place = #player.mails, 1, -1 do
        local letter = player.mails[place]
        if (kind == -1 or letter.kind == kind) and doneFlag(letter) == 1 then table.remove(player.mails, place) end
    end
    send(S_2_C_DELMAIL_RES, u8(1), u64(0))
end)

on(C_2_S_MAIL_REWARD, function(message)
    local id = message:u64()
    local letter = find(id)
    if not letter or doneFlag(letter) == 1 then return send(S_2_C_GET_REWARD_REPLY, u64(id), u8(0)) end
    letter.taken = 1
    for kind, amount in pairs(letter.goods) do
        for _, thing in ipairs(type(amount) == "table" and amount or { { amount } }) do grant(tonumber(kind), unpack(thing)) end
    end
    send(S_2_C_GET_REWARD_REPLY, u64(id), u8(1))
end)

-- The recipient answers after five seconds.
on(C_2_S_SEND_MAIL, function(message)
    local recipient, title = message:text(36), message:text(135)
    after(5, function()
        announce(add { kind = Player, sender = recipient, title = title, text = "Thank you kindly for your letter." })
    end)
end)
