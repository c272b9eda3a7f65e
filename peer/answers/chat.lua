-- The chat. The server returns each message to the player who wrote it. If `others` has lines for the channel, the
-- server sends the next of these lines a second later.
local world, country, legion, area, private, power = 1, 2, 3, 4, 5, 10
local spoken, invited = 1, "multibattle.label.attackLink"

local function say(channel, name, words, kind, form)
    send(S_2_C_CHAT_MSG, u8(0), u32(0), u8(channel), u8(name == "" and 0 or player.country), u8(0), u8(0), u8(0), u8(0), u8(0), text(30),
        text(48), u8(0), u8(form or 0), text(36, name), u16(1), u16(kind or spoken), text(906, words))
end
local function link(target, words)
    return ("<a href='event:%s'><font color='#66ccff'>%s</font></a>"):format(target, words or "")
end
local function report(channel, name, kind, ...)
    say(channel, name, table.concat({ ... }, ","), kind)
end
local host = "http://" .. setting("debug_server") .. "/BattleReport/"

local others = {
    [world] = {
        function()
            report(world, "Cao Ren", 27, "/" .. famousDuel, "/" .. famousBattle, "Cao Ren", "Zhao Li")
            report(world, "Cao Ren", 28, host .. reportName(11), legions[1].name, legions[2].name)
        end,
    },
    [country] = {
        function() say(country, "Mei Lan", "Long live the country! &10 &20") end,
        function() say(country, "", "Han Duo was given the medal <font color='#ff9933'><a href='event:25,3,1'></a></font>.") end,
        function() say(country, "", "Han Duo has found <font color='#66ccff'><a href='event:26,2,5'></a></font> again. Nobody knows how.") end,
        function() say(country, "", "Lu Heng has tamed <font color='#ff99ff'><a href='event:30,22,250'></a></font>!") end,
        function() say(country, lords[11].name, "Who fights the gate keeper with us? " .. invited .. "19,1,s1,801") end,
    },
    [legion] = {
        function() say(legion, "Xun Bai", "We meet at the ferry when the sun is down, and whoever comes late pays for the wine of all who were there in time.") end,
        function() say(legion, lords[11].name, "Who comes along to the rope bridge? " .. invited .. "18,2,s1,77,2,0,0,0") end,
    },
    [area] = {
        function() say(area, "Cao Ren", "Not so loud, I am asleep &18") end,
        function() report(area, "Cao Ren", 6, host .. famousBattle, "Cao Ren", "Zhao Li") end,
        function() report(area, "Cao Ren", 8, host .. famousDuel, "Cao Ren", "Zhao Li") end,
        function() report(area, "Cao Ren", 27, "/" .. famousDuel, "/" .. famousBattle, "Cao Ren", "Zhao Li") end,
        function() report(area, "Cao Ren", 7, host .. reportName(10), legions[1].name, legions[2].name) end,
        function() report(area, "Cao Ren", 28, host .. reportName(11), legions[1].name, legions[2].name) end,
    },
    [power] = { function() say(power, "", "The city " .. link("325,3", "Linzi") .. " is attacked!") end },
}

start(function() player.heard = {} end)
on(C_2_S_CHAT_MSG, function(message)
    local channel, _, receiver, _ = message:u8(), message:text(30), message:text(36), message:u16()
    local kind, words = message:u16(), message:text(906)
    if channel == private then
        say(private, receiver, words, kind, 2)
        return after(1, function() say(private, receiver, "I hear you.", spoken, 1) end)
    end
    say(channel, player.name, words, kind)
    if words:find(invited .. "19,", 1, true) then answerPrisonCall() end
    local lines = others[channel]
    if not lines then return end
    local heard = player.heard[channel] or 0
    player.heard[channel] = heard + 1
    after(1, lines[heard % #lines + 1])
end)

-- Posts a link to an item, a general or a woman that the player wants to show.
function showInChat(channel, target, name) say(channel, "", player.name .. " shows " .. link(target, "[" .. name .. "]")) end
on(C_2_S_SHOW_EQUIPMENT, function(message)
    local channel, uniqueId = message:u8(), message:u32()
    for _, item in ipairs(player.items) do
        if item.uniqueId == uniqueId then
            local more = item.extra
            local target = table.concat({ 3, uniqueId, item.itemId, item.level, more[1], more[2], more[3], unpack(item.etched) }, ",")
            showInChat(channel, target, rowOf(tableOf("Items"), item.itemId).name)
        end
    end
end)
on(C_2_S_SHOW_GENERAL, function(message)
    local channel, one = message:u8(), player.generals[message:u32()]
    if not one then return end
    local target = table.concat({ 10, one.id, one.name, one.level, one.rebirths, -1, one.skill, 0, 0, 0, 0, 0, 0, 0, one.seaLevel or 1, mostSoldiers(one),
        one.leaderLearnt or 0, one.strengthLearnt or 0, one.intellectLearnt or 0 }, ",")
    showInChat(channel, target, one.name)
end)
-- Posts a link to a horse or a medal. The link has no text, because the chat window adds the name.
local function showNamed(channel, kind, id, value)
    say(channel, "", ("%s shows <font color='#66ccff'><a href='event:%d,%d,%d'></a></font>"):format(player.name, kind, id, value))
end
on(C_2_S_SHOW_HORSE, function(message)
    local channel, blood = message:u8(), message:u32()
    for _, horse in ipairs(player.stable.horses) do
        if rowOf(tableOf("Horses"), horse.id).blood == blood then showNamed(channel, 30, horse.id, horse.exp) end
    end
end)
unanswered(C_2_S_SHOW_MEDAL, function(message)
    local channel, id = message:u8(), message:u32()
    if player.ownMedals[id] then showNamed(channel, 25, id, player.ownMedals[id].level or 1) end
end)

-- The player has tapped an invitation to a team, which attacks an army of a campaign. The server refuses him if he
-- hasn't reached this campaign.
on(C_2_S_MUTI_NPC_BATTLE_QUERY, function(message)
    local _, campaign = message:u32(), message:u32()
    send(S_2_C_MUTI_NPC_BATTLE_QUERY, u8(holds(player.campaigns, campaign) and 1 or 2), u8(1))
end)
