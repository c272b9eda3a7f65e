-- The account services. The password of the sample accounts is "welcome". A role is a list: server, login name, name,
-- level, country (0 for none), VIP level.
accounts = kept("accounts", {
    newcomer = { secret = md5("welcome"), roles = { { "1", "newcomer", "Newcomer", "30", "1", "0" } } },
    veteran = { secret = md5("welcome"), roles = { { "1", "veteran", "Veteran", "200", "2", "9" } } },
    beginner = { secret = md5("welcome"), roles = {} },
    merged = { secret = md5("welcome"), roles = { { "1", "merged", "Merged", "30", "2", "3" } } },
    wanderer = { secret = md5("welcome"), roles = { { "1", "wanderer", "Wanderer", "30", "0", "3" } } },
})
guestRoles = kept("guestRoles", {}) -- roles that don't belong to an account yet, like those of guests
local phoneCode = "1234"

function findRole(fits)
    local lists = { guestRoles }
    for _, account in pairs(accounts) do lists[#lists + 1] = account.roles end
    for _, roles in ipairs(lists) do
        for place, role in ipairs(roles) do
            if fits(role) then return role, roles, place end
        end
    end
end
function roleOf(server, login)
    return findRole(function(role) return role[1] == server and role[2] == login end)
end
function isNameTaken(name)
    return rowOf(lords, name, "name") or findRole(function(role) return role[3]:lower() == name:lower() end)
end
-- Copies the player's name, level and VIP level into his entry in the list of roles.
function updateRole()
    local role = roleOf(player.server, player.account)
    if role then role[3], role[4], role[6] = player.name, ("%d"):format(playerLevel()), ("%d"):format(player.vip) end
end

-- Returns the address of a game server. Each server has its own address, so the address of a connection shows to which
-- server it belongs.
function addressOf(id)
    return (setting("debug_server"):gsub("%.(%d+)", function(part) return (".%d"):format(part + 100 * (id - 1)) end, 1))
end
-- An entry in the list of servers. `state` is 0 for running, 1 for stopped, and 2 for maintenance.
local function record(id, name, state, takesThisClient, message)
    return { id, name, addressOf(id), setting("debug_port"), "KEP", "KEP", "0", "9.9", "", state or "0", takesThisClient or "1",
             message or "", "", "", "0" }
end
local servers = {
    record("1", "Red Cliffs"), record("2", "Yellow River"), record("3", "White Peak", "2"),
    record("4", "Jade Gate", "1", "1", "Jade Gate is closed"), record("5", "Mount Ding", "0", "0"),
}
chosenServer = "1" -- the server to which the game has connected last
local function serversOf(account)
    local list = {}
    for _, role in ipairs(account.roles) do
        for _, server in ipairs(servers) do
            if server[1] == role[1] then list[#list + 1] = server end
        end
    end
    return list
end

local done = { ErrorCode = 1000, ErrorMessage = "Success" }
local function refused(why, code) return "", { ErrorCode = code or 1002, ErrorMessage = why } end
-- Returns the account that the request names, if the password is right. The newcomer has a second password, because the
-- channel logs him in at the first start.
local function owner(request)
    local account = accounts[request.user]
    local isByChannel = request.user == "newcomer" and request.password == "newcomer" .. setting("channel_password_suffix")
    return account and (isByChannel or account.secret == md5(request.password)) and account
end
-- Creates an account. If a guest has played under this name, the account gets his role.
local function register(name, secret)
    local role, roles, place = findRole(function(role) return role[2] == name end)
    local isGuest = roles == guestRoles
    accounts[name] = { secret = secret, roles = isGuest and { table.remove(roles, place) } or {} }
end

local function player(request)
    if request.method == "POST" then
        if accounts[request.form.name] then return refused("username exists") end
        if (request.form.name or "") == "" then return refused("username missing") end
        register(request.form.name, md5(request.form.password))
        return "", done
    end
    local account = owner(request)
    if not account then return refused("Basic Auth Failed") end
    if request.method == "PUT" then
        account.secret = md5(request.form.password)
        return "", done
    end
    if request.query.sign then signed(request.query.sign, request.user, setting("login_signing_key")) end
    return serversOf(account), done
end
page("/restnew/player", player)
page("/rest/player", player)
page("/restnew/othername", function(request)
    local name = request.query.platform .. request.query.openid
    if not accounts[name] then
        local passwords = { yox = "messenger_password", sina = "microblog_password", dorx = "second_messenger_password" }
        register(name, md5(setting(passwords[request.query.platform])))
    end
    return { name = name }, done
end)

-- Gives the account the role `name` on the server `id`, if there is such a role.
local function bind(account, id, name)
    for _, role in ipairs(account.roles) do
        if role[1] == id and role[2] == name then return end
    end
    local role, roles, place = roleOf(id, name)
    if roles == guestRoles then table.remove(roles, place) end
    if role then table.insert(account.roles, 1, role) end
end
page("/restnew/mobileserverex", function(request)
    return request.query.recommond == "1" and servers[1] or servers, done
end)
page("/restnew/server", function(request)
    local account = owner(request)
    if not account then return refused("Basic Auth Failed") end
    if request.method == "PUT" then
        local id, sign = request.path:match("^/restnew/server/(.-)/agent/.*/sign/(.*)")
        signed(sign, request.user, setting("login_signing_key"))
        bind(account, id, request.form.login_name)
        return "", done
    end
    signed(request.query.sign, request.user, setting("login_signing_key"))
    return filtered(account.roles, function(role) return role[1] == request.query.server_id end), done
end)
page("/restnew/unbindrole", function(request)
    local name, id, login, sign = request.path:match("/username/(.-)/serverid/(.-)/login_name/(.-)/sign/(.*)")
    signed(sign, "kep", name, id, login, setting("role_signing_key"))
    for i, role in ipairs(accounts[name] and accounts[name].roles or {}) do
        if role[1] == id and role[2] == login then
            table.remove(accounts[name].roles, i)
            return { status = 0, info = "" }
        end
    end
    return { status = 1, info = "The account has no such role" }
end)

-- Returns a server in the form that the older dialogs expect. Pass the login name that the account has there, if any.
local function older(server, ...)
    local row = { server[1], server[2], ... }
    for _, word in ipairs { server[3], server[4], "KEP", "1", server[7], server[8], "" } do row[#row + 1] = word end
    return row
end
page("/rest/server", function(request)
    local account, rows = owner(request), {}
    if not account then return refused("Basic Auth Failed") end
    if request.method == "PUT" then
        bind(account, request.path:match("^/rest/server/(.*)"), request.form.login_name)
        return "", done
    end
    for _, role in ipairs(account.roles) do
        for _, server in ipairs(servers) do
            if server[1] == role[1] then rows[#rows + 1] = older(server, role[2]) end
        end
    end
    return rows, done
end)
page("/rest/mobileserver", function()
    local rows = {}
    for i, server in ipairs(servers) do rows[i] = older(server) end
    return rows, done
end)

page("/mobile/enterMobileServer", function() return "" end)
-- Each game server answers this request at its own address. So the request's host shows which server is meant.
page("/public/account_query/loginname", function(request)
    local server = rowOf(servers, request.headers.host:match("[^:]*"), 3)
    local role = server and roleOf(server[1], request.query.name)
    return { account_info = { role and { acc_name = role[3], login_name = role[2], country_id = tonumber(role[5]),
        level = tonumber(role[4]), vip_lvl = tonumber(role[6]) } } }
end)

-- Requests that link a phone number to an account. Their path contains the account's name. The code from the text
-- message is always 1234.
local function bound(request) return accounts[request.path:match("/username/(.-)/")] end
page("/restnew/checkBindPhone", function(request)
    local account = bound(request)
    return { status = account and account.phone and 1 or 0 }
end)
page("/restnew/getPhoneCode", function() return { status = 0, data = { smsid = 7 } } end)
page("/restnew/bindPhone", function(request)
    local account, phone, code = bound(request), request.path:match("/mobile/(.-)/vdcode/(.-)/")
    if not account or code ~= phoneCode then return { status = 1 } end
    account.phone = phone
    return { status = 0 }
end)

-- The publisher's services. They get the MD5 digest of a password, not the password itself, except when somebody
-- registers with a phone code.
page("/mobileapi/login", function(request)
    local name, secret = request.form.username, request.form.password
    signed(request.query.sign, "1", name, secret, request.query.time, setting("publisher_key"))
    local account = accounts[name]
    if not account or account.secret ~= secret then return { status = 13 } end
    return { status = 1, data = { fcm = 1, servers = serversOf(account) } }
end)
page("/mobileapi/register", function(request)
    local name, secret = request.form.username, request.form.password
    if request.form.mobilecode then
        if request.form.mobilecode ~= phoneCode then return { status = 3 } end
        if accounts[name] then return { status = 2 } end
        register(name, md5(secret))
        return { status = 0 }
    end
    signed(request.query.sign, "1", name, secret, request.query.time, setting("publisher_key"))
    if accounts[name] then return { status = 3 } end
    register(name, secret)
    return { status = 1, data = { fcm = 1 } }
end)
page("/mobileapi/password", function(request)
    local query = request.query
    signed(query.sign, "1", query.username, query.oldpwd, query.newpwd, query.time, setting("publisher_key"))
    local account = accounts[query.username]
    if not account or account.secret ~= query.oldpwd then return { status = 32 } end
    account.secret = query.newpwd
    return { status = 1 }
end)
page("/mobileapi/changename", function(request)
    local query = request.query
    signed(query.sign, "1", query.tmpname, query.username, query.serverid, query.time, setting("publisher_key"))
    if accounts[query.username] then return { status = 44, data = 4, info = "The name is taken" } end
    accounts[query.username], accounts[query.tmpname] = accounts[query.tmpname] or { roles = {} }, nil
    return { status = 1, info = "" }
end)
page("/mobileapi/getSmsCode/", function() return { status = 0, data = "7" } end)
page("/mobileapi/idcard", function(request)
    local query = request.query
    signed(query.sign, "1", query.idcard, query.uid, query.time, setting("real_name_key"))
    return { status = #query.idcard == 18 and 0 or 1 }
end)
page("/mobileapi/servers", function(request)
    signed(request.query.sign, "11", request.query.username, request.query.time, setting("publisher_key"))
    return servers
end)
page("/mobileapi/history", function(request)
    local query = request.query
    signed(query.sign, "11", query.username, query.serverid, query.time, setting("publisher_key"))
    return ""
end)

-- The account service of another edition. It also creates accounts for guests. The paths of its pages are in
-- content/settings.ini.
local guests = 0
local function entered(name)
    local list = {}
    for i, server in ipairs(servers) do
        list[i] = { serverid = server[1], name = server[2], address = server[3], port = server[4], iswalled = 0 }
    end
    return { account_name = name, token = md5(name), servers = list }, done
end
page(setting("temporary_account_path"), function()
    guests = guests + 1
    return entered("guest" .. guests)
end)
page(setting("login_path"), function(request)
    local account = accounts[request.form.name]
    if not account or account.secret ~= md5(request.form.password) then return refused("Basic Auth Failed") end
    return entered(request.form.name)
end)
page(setting("register_path"), function(request)
    if accounts[request.form.name] then return refused("username exists") end
    register(request.form.name, md5(request.form.password))
    return "", done
end)
page(setting("password_path"), function(request)
    local account = accounts[request.form.name]
    if not account or account.secret ~= md5(request.form.oldpwd) then return refused("Basic Auth Failed") end
    account.secret = md5(request.form.password)
    return "", done
end)
page(setting("bind_path"), function(request)
    if request.form.token ~= md5(request.form.name) then return refused("Unknown token") end
    return "", done
end)
page(setting("server_list_path"), function() return servers end)
page(setting("last_server_path"), function() return "", done end)

-- Only the edition on a social platform uses these services. More of them are in platform.lua.
page("/check", function() return { result = 1000, gift_message = "A gift for you", invite_message = "Join me" }, done end)
page("/event_alive", function() return { url = setting("forum_page") }, done end)
page("/unregister", function() return { result = 1000 } end)
