-- The web services for the game's edition on a social platform: friends, ranks and gifts. Also the rewards for sharing
-- and paying, and the forum.
local friends = { { "70000000001", "Mei" }, { "70000000002", "Jun" } }
local gifts = { { user_id = friends[1][1], pelto_nick = "Mei", gift_sid = "5", gift_title = "A basket of peaches" } }
local invited, days = {}, {}
-- Counts the invitations and gifts of today. `given` has the friends to whom the player has sent a gift.
local function ofToday()
    local day = dayNumber()
    days[day] = days[day] or { invited = 0, received = 0, given = {} }
    return days[day]
end

on(C_2_S_RANK_POWER_SELF_INFO, function() send(S_2_C_RANK_POWER_SELF_INFO, u32(playerForce()), u32(0)) end)
-- Of the requests about friends and gifts, only /player_info names the player. The server assumes that the later ones
-- come from the same player.
local own, ownLogin, takesGifts = nil, nil, true
local function as(one, action, ...)
    local before, result = player, nil
    player = one
    if player then result = action(...) end
    player = before
    return result
end
page("/player_info", function(request)
    own = nil
    for login, one in pairs(players) do
        if one.name == request.form.nickname then own, ownLogin = one, login:match("[^@]*") end
    end
    return { result = 1000 }
end)
page("/ranking", function()
    local ranks, counts = {}, ofToday()
    for i, friend in ipairs(friends) do
        ranks[i] = {
            loginname = friend[1], serverid = "1", serverno = "1", name = friend[2], pelto_nick = friend[2],
            nickname = friend[2], fighting_power = forceAt(145 - 5 * i), estimated_time = 0,
            message_blocked = counts.given[friend[1]] and 4 or 3,
        }
    end
    if own then
        ranks[#ranks + 1] = {
            loginname = ownLogin, serverid = "1", serverno = "1", name = own.name, pelto_nick = own.name,
            nickname = own.name, fighting_power = as(own, playerForce), estimated_time = 0, message_blocked = takesGifts and 1 or 2,
        }
    end
    table.sort(ranks, function(one, other) return one.fighting_power > other.fighting_power end)
    for rank, one in ipairs(ranks) do one.rank, one.fighting_power = rank, tostring(one.fighting_power) end
    return {
        rank_count = #ranks, invite_count_today = counts.invited, gift_count = #gifts, gift_count_today = counts.received,
        notice_text = "Friends fight better together", notice_url = setting("forum_page"), rank_data = ranks, giftdata = gifts,
    }
end)
page("/message_block", function(request)
    takesGifts = request.form.message_blocked ~= "false"
    return { message_blocked = request.form.message_blocked }
end)
page("/send_gift", function(request)
    local given = ofToday().given
    if given[request.form.user_id] then return { result = 1001 } end
    given[request.form.user_id] = true
    return { result = 1000 }
end)
page("/receive_gift", function(request)
    for i, gift in ipairs(gifts) do
        if gift.gift_sid == request.form.gift_sid then
            table.remove(gifts, i)
            local counts = ofToday()
            counts.received = counts.received + 1
            as(own, grant, Food, 100)
            return { result = 1000, resultdata = { gift_count = counts.received, item_name = "Peaches" } }
        end
    end
    return { result = 1001, error = "The gift has gone" }
end)
page("/invite_friend", function(request)
    invited[#invited + 1] = { user_id = request.form.user_id }
    local counts = ofToday()
    counts.invited = counts.invited + 1
    as(own, grant, Silver, 1000)
    return { result = 1000, resultdata = { invite_count = #invited, item_name = "Silver" } }
end)
page("/invite_list", function() return invited end)

-- Gives gold to the player with this login name, once for each `deed`.
local function award(login, server, deed, gold)
    local doer = playerOf(server, login)
    if not doer or doer.shared[deed] then return end
    doer.shared[deed] = true
    as(doer, grant, Gold, gold)
end
start(function() player.shared = {} end)

local awarded = {}
page("/restnew/shareawardssystem", function(request)
    local name, server, ident, sign = request.path:match("/login_name/(.-)/gameid/kep/server_id/(.-)/share_ident/(.-)/sign/(.*)")
    signed(sign, name, "kep", server, ident, setting("phone_signing_key"))
    if ident ~= "0" then awarded[ident] = "2" end
    local node = rowOf(tableOf("Shared1"), tonumber(ident))
    if node then award(name, server, ident, node.gold) end
    local nodes = {}
    for one, status in pairs(awarded) do nodes[#nodes + 1] = { share_ident = one, status = status } end
    return { status = 0, data = nodes }
end)
page("/restnew/shareawards/", function(request)
    local name, server, agent, sign = request.path:match("/login_name/(.-)/gameid/kep/server_id/(.-)/share_agent/(.-)/sign/(.*)")
    signed(sign, name, "kep", server, agent, setting("phone_signing_key"))
    award(name, server, agent, 20)
    return { status = 0, info = "" }
end)
page("/restnew/payAwardsByJp", function(request)
    local query = request.query
    signed(query.sign, query.type, query.login_name, "kep", query.server_id, query.role_name, setting("japanese_reward_key"))
    return { status = 0 }
end)
page("/restnew/getCreateTime", function() return { status = 0, data = "1700000000" } end)
page("/mobileapi/getServerInfo", function() return { status = 1, is_pay = 1 } end)
page("/Kepwjdc/submit", function() return "0" end)

-- The battle reports that players have published in the forum, the newest first.
local reports = {}
page("/plugin.php", function(request)
    local query = request.query
    signed(query.sign, setting("forum_plugin_key"), query.action)
    if query.action == "post" then
        local id = tostring(#reports + 1)
        table.insert(reports, 1, { id = id, tid = id, fid = "2", npcid = query.npcid, country = query.country,
            data = json(query) })
    elseif query.action == "getform" then
        local found = {}
        for _, report in ipairs(reports) do
            local isOfCountry = report.country == query.country or (report.country or "") == ""
            if report.npcid == query.npcid and isOfCountry then found[#found + 1] = report end
        end
        if #found == 0 then return sharedVictories(tonumber(query.npcid) or 0, tonumber(query.country) or 0) end
        return found
    end
    return ""
end)
