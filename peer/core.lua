-- The scripts in answers/ read messages and reply with these functions:
--
--     on(C_2_S_ATHLETICS_SAVE, function(message)
--         player.arena.defence = message:u32()
--         send(S_2_C_ATHLETICS_SAVE, u32(player.arena.defence))
--     end)
--
-- src/net/commands.inc lists the names of all messages. src/state/Activity.inc lists the events, like Activity.SignIn.
--
-- Numbers: i8 u8 i16 u16 i32 u32 i64 u64 f32 f64
-- Texts:   text(36, …)     the length of the text, then always 36 bytes
--          chars(36, …)    36 bytes without a length
--          counted(…)      the length of the text, then just as many bytes
--
-- To read a message, use the methods of the same names, like message:text(36). `counted` has none.

local handlers, starts, timers, links, pages = {}, {}, {}, {}, {}
local Message = {}
Message.__index = Message

for _, kind in ipairs { "i8", "u8", "i16", "u16", "i32", "u32", "i64", "u64", "f32", "f64" } do
    _G[kind] = function(value) return number(kind, value) end
    Message[kind] = function(self)
        local value, after = numberAt(kind, self.bytes, self.at)
        self.at = after
        return value
    end
end

function chars(size, words)
    words = (words or ""):sub(1, size)
    return words .. ("\0"):rep(size - #words)
end
function text(size, words)
    words = (words or ""):sub(1, size)
    return u16(#words) .. chars(size, words)
end
function counted(words) return u16(#words) .. words end
function Message:chars(size)
    local bytes = self.bytes:sub(self.at, self.at + size - 1)
    self.at = self.at + size
    return (bytes:gsub("%z.*", ""))
end
function Message:text(size)
    local length = self:u16()
    local bytes = self.bytes:sub(self.at, self.at + size - 1)
    self.at = self.at + size
    return bytes:sub(1, math.min(length, size))
end

-- Writes a list: its length in the number type `count`, then the result of `row` for each entry.
--     rows(u16, player.items, function(item) return u32(item.id), u8(item.level) end)
function rows(count, list, row)
    local out = { count(#list) }
    for i, entry in ipairs(list) do out[#out + 1] = table.concat { row(entry, i) } end
    return table.concat(out)
end

function holds(list, value)
    for _, one in ipairs(list) do
        if one == value then return true end
    end
    return false
end
-- Removes the value from the list. Returns the value, or nil if the list doesn't contain it.
function takeOut(list, value)
    for place, one in ipairs(list) do
        if one == value then return table.remove(list, place) end
    end
end

-- Returns the entries for which `fits(entry)` is true, in the same order.
function filtered(list, fits)
    local found = {}
    for _, entry in ipairs(list) do
        if fits(entry) then found[#found + 1] = entry end
    end
    return found
end

-- A day of the game begins at four in the morning, local time. `today()` returns its date as a table, and
-- `dayNumber()` grows by one each day. If the day of a feature begins at another hour, pass that hour: today(21.5).
Day = 86400
function today(begins)
    local date = os.date("*t", now())
    local isYesterdays = date.hour + date.min / 60 < (begins or 4)
    return os.date("*t", os.time { year = date.year, month = date.month, day = date.day - (isYesterdays and 1 or 0), hour = 12 })
end
function dayNumber() return math.floor((os.time(today()) - os.time { year = 1970, month = 1, day = 1, hour = 12 }) / Day + 0.5) end

-- Sets the function that answers one message id, or several.
function on(ids, answer)
    for _, id in ipairs(type(ids) == "table" and ids or { ids }) do handlers[id] = answer end
end
-- For messages that may get no reply: unanswered(C_2_S_HUNTING_ANIMAL_GETAWAY), or unanswered(C_2_S_SHOW_MEDAL, function(message) … end). Otherwise the test
-- in tests/walk/ reports the missing reply.
silent = {}
function unanswered(ids, action)
    on(ids, function(message)
        silent[message.id] = true
        if action then action(message) end
    end)
end
-- With `changesLast`, the server sends changes after its answer, for example those of amounts, generals and builders.
-- The game must work with either order.
changesLast = false  -- if true, updates of the player's data follow the answer; "sometimes" is random for each request
local changes = { [S_2_C_CITY_BUILD_TIME] = true, [S_2_C_UPDATE_GENARALINFO] = true, [S_2_C_RANK_POWER_ATTRI_INFO] = true }
local later
local isBooking = false
function booking(action)
    isBooking = true
    action()
    isBooking = false
end
-- Sends a message to `player`, the player whose request or timer is being processed. Does nothing while he is offline.
function send(id, ...)
    if player.link == 0 then return end
    local bytes = u32(id) .. table.concat { ... }
    if later and (isBooking or changes[id]) then later[#later + 1] = { player.link, bytes } else transmit(player.link, bytes) end
end
-- Runs `action` once for the current player, after this number of seconds. The timer is lost when the servers stop, so
-- don't use it for anything that the player must get.
function after(seconds, action)
    timers[#timers + 1] = { due = now() + seconds, action = action, player = player }
end
-- Runs `action` again and again for each player who has logged in since the servers started, also while he is away:
-- every(2, function() … end). Call it at the top level of a script, never in an answer.
--
-- If the servers were down or the machine was asleep, the actions catch up later, second by second, for at most one
-- day. Meanwhile `now()` returns the missed second, and `player.watches` is empty.
-- An action of every(1, …) may then run 86400 times at once for each player, so it must be quick.
local repeated, lived = {}, {}  -- `lived`: until when the actions have run, for each player
function every(seconds, action) repeated[#repeated + 1] = { seconds = seconds, action = action } end
local clock, moment = now, nil
function now() return moment or clock() end
-- Calls `tell`, a function that sends a current value, for example how much gold the player has. While the actions of
-- `every` catch up on missed seconds, the call waits until they are done. Otherwise the game could get a message for
-- each of these seconds.
local owed = {}
function tellOnce(tell)
    if not moment or moment == clock() then return tell() end
    if not holds(owed, tell) then owed[#owed + 1] = tell end
end
local function live()
    local name, present, watches = player.login, clock(), player.watches
    for second = math.max(lived[name] + 1, present - Day), present do
        lived[name], moment, player.watches = second, second, second == present and watches or {}
        for _, one in ipairs(repeated) do
            if second % one.seconds == 0 then one.action() end
        end
    end
    lived[name], moment = present, nil
    for _, tell in ipairs(owed) do tell() end
    owed = {}
end
-- Returns what a source has produced since the last call, at most until the time `ends`:
--     grant(Food, income(field, 150, field.endsAt))
-- `source.since` is the time up to which the income has been returned.
function income(source, perMinute, ends)
    source.since = source.since or now()
    local amount = math.max(0, math.floor((math.min(now(), ends) - source.since) * perMinute / 60))
    if amount > 0 then source.since = source.since + amount * 60 / perMinute end
    return amount
end
-- Saves a table under this name, so that it survives a restart of the servers:
--     accounts = kept("accounts", { newcomer = { … } })
local keeps, keepsIn, lastKept, keptAt, isFull = {}, nil, nil, nil, false
function kept(name, initially)
    keeps[name] = initially
    return initially
end

-- Gives each player what he begins with in a feature: start(function() player.arena = 0 end)
function start(action)
    starts[#starts + 1] = action
    if player then action() end
end
-- Sets daily limits, for a new player and at the beginning of each day: daily(function() player.hunts = 3 end). If the
-- player is away when the day begins, the action runs at his next login, but what it sends is dropped.
local dawns = {}
function daily(action)
    dawns[#dawns + 1] = action
    start(action)
end
local function beginDay()
    if player.day == dayNumber() then return end
    player.day = dayNumber()
    for _, action in ipairs(dawns) do action() end
    sendCharacter() -- this message contains several daily limits
end
every(60, function() if player.link ~= 0 then beginDay() end end)

-- Chooses one of three values by the kind of player: player.merit = byPlayer(0, 620, 90000)
function byPlayer(beginner, newcomer, veteran)
    return ({ beginner = beginner, newcomer = newcomer, veteran = veteran })[player.kind]
end
-- Adds a function that runs at every login, after the server has sent the player's record and his city.
local greetings = {}
function atLogin(action) greetings[#greetings + 1] = action end
function greet()
    for _, action in ipairs(greetings) do action() end
end

-- Copies plain data. Leaves out functions, and references from a table to itself or to its parents.
local function copied(value, above)
    if type(value) ~= "table" then return value end
    local copy = {}
    above = above or {}
    above[value] = true
    for key, entry in pairs(value) do
        if type(entry) ~= "function" and not above[entry] then copy[key] = copied(entry, above) end
    end
    above[value] = nil
    return copy
end
local function isList(value)
    local count = 0
    for _ in pairs(value) do count = count + 1 end
    for i = 1, count do
        if value[i] == nil then return false end
    end
    return true
end
-- Adds the fields that are new in the `start` functions to a saved player. `given` is what these functions set last
-- time. Without it, a field that the player has lost since then would come back.
local function catchUp(has, given, fresh)
    for key, value in pairs(fresh) do
        if has[key] == nil and given[key] == nil then
            if not isList(fresh) then has[key] = copied(value) end
        elseif type(has[key]) == "table" and type(value) == "table" then
            catchUp(has[key], type(given[key]) == "table" and given[key] or {}, value)
        end
    end
end

-- `players` has those who have logged in since the servers started. `records` has all players: `has` is the player's
-- data, and `given` is what the `start` functions set.
players = {}
local records = kept("players", {})
local function begin(name, kind)
    local record = records[name]
    kind = record and record.has.kind or kind or (name == "beginner" or name == "veteran") and name or "newcomer"
    player = { login = name, name = name, kind = kind, link = 0, day = dayNumber() }
    for _, action in ipairs(starts) do action() end
    local fresh = copied(player)
    if record then
        catchUp(record.has, record.given, fresh)
        for key in pairs(fresh) do player[key] = nil end
        for key, value in pairs(record.has) do player[key] = value end
        player.link = 0  -- the saved connection ended with the last run of the servers
    end
    players[name], records[name] = player, { has = player, given = fresh }
    lived[name] = lived[name] or now()
end
-- The key in `players` of the player with this login name on this server.
function keyOf(server, login) return server == "1" and login or login .. "@" .. server end
-- Returns the player with this login name on this server, or nil if he has never played there. He may be offline.
function playerOf(server, login)
    local name, before = keyOf(server, login), player
    if not players[name] and records[name] then begin(name) end
    player = before
    return players[name]
end
-- `player.watches` marks screens that the player has open, like player.watches.sea = true. It is empty after a login
-- and while he is offline. So use it in timers only to decide what to send, never to decide what happens.
function disconnected(link)
    local one = links[link]
    if one then one.link, one.watches, links[link] = 0, {}, nil end
end
-- Logs a player in on the current connection, with his saved data. A new player begins as `kind`. If no `kind` is
-- given, the players "beginner" and "veteran" begin as their names say, and all others as newcomers.
function enter(name, kind)
    local link = player.link
    disconnected(link)
    if not players[name] then begin(name, kind) end
    player = players[name]
    disconnected(player.link)
    player.link, player.watches = 0, {}
    live()
    beginDay()
    player.link, links[link] = link, player
end
function forget(name) players[name], records[name], lived[name] = nil, nil, nil end

-- Ignores all messages of a connection without a player, except the keep-alive and the login. A connection loses its
-- player when he logs in on another one.
local KeepAlive, Login = 0, 64
function received(link, bytes)
    keptAt = nil
    local message = setmetatable({ bytes = bytes, at = 1 }, Message)
    message.id = message:u32()
    if not links[link] and message.id ~= KeepAlive and message.id ~= Login then return true end
    player = links[link] or { link = link }
    if links[link] then live() end
    local answer = handlers[message.id]
    later = (changesLast == true or changesLast == "sometimes" and math.random(2) == 1) and {} or nil
    if answer then answer(message) end
    local told = later or {}
    later = nil
    for _, one in ipairs(told) do transmit(unpack(one)) end
    return answer ~= nil
end

-- For scripts: handles a request as if the player's game had sent it, like asks(C_2_S_OPEN_WAR_WINDOW, u8(1)).
function asks(id, ...) return received(player.link, u32(id) .. table.concat { ... }) end

local function written(value)
    if type(value) == "string" then return ("%q"):format(value) end
    if type(value) == "number" then
        return value ~= value and "0/0" or math.abs(value) == math.huge and (value > 0 and "1/0" or "-1/0") or ("%.17g"):format(value)
    end
    if type(value) ~= "table" then return tostring(value) end
    local parts = {}
    for key, entry in pairs(value) do parts[#parts + 1] = "[" .. written(key) .. "]=" .. written(entry) end
    table.sort(parts)
    return "{" .. table.concat(parts, ",") .. "}"
end
function books() return written(copied(keeps)) end
function keepIn(file)
    keepsIn = file
    local _, all, times = pcall(loadfile(file))
    if type(all) ~= "table" then
        local aside = file .. ".damaged"
        if os.rename(file, aside) then complain(file .. " is damaged. It is now called " .. aside .. ", and all players start again.") end
        return
    end
    players, links, lived = {}, {}, times or {}
    for name, entries in pairs(all) do
        keeps[name] = keeps[name] or {}
        for key, value in pairs(entries) do keeps[name][key] = value end
    end
end
-- Saves the data of the servers in a file. Runs after every request, and once a second because timers change data, too.
-- A new file replaces the old one only when it is complete. Otherwise the file would be damaged if the servers are
-- killed while they write it.
local function keep()
    if keptAt == now() then return end
    keptAt = now()
    local all = books()
    if all == lastKept then return end
    local file = io.open(keepsIn .. ".new", "w")
    if not file then return end
    local isWritten = file:write("return " .. all .. "," .. written(lived))
    if file:close() and isWritten and os.rename(keepsIn .. ".new", keepsIn) then
        lastKept, isFull = all, false
    elseif not isFull then
        isFull = true
        complain("cannot write " .. keepsIn .. ": what is played now will be lost")
    end
end

function tick()
    later, isBooking, moment = nil, false, nil -- an answer that failed with an error may have left these set
    if keepsIn then keep() end
    local due, waiting = {}, {}
    for _, timer in ipairs(timers) do table.insert(timer.due <= now() and due or waiting, timer) end
    timers = waiting
    for _, timer in ipairs(due) do
        player = timer.player
        timer.action()
    end
    local before = player
    for _, one in pairs(players) do
        player = one
        live()
    end
    player = before
end

-- Answers requests to the web services: page("/path", function(request) return body, headers, status end).
-- If several paths match the beginning of the request's path, the longest one answers. A table as body is sent as JSON.
-- The status -1 closes the connection without an answer. `request` has method, path, query, form, body, headers by
-- their names in small letters, and the user and password of the Authorization header.
function page(path, answer) pages[path] = answer end

local function plain(encoded)
    return (encoded:gsub("+", " "):gsub("%%(%x%x)", function(code) return string.char(tonumber(code, 16)) end))
end
local function fields(encoded)
    local all = {}
    for key, value in encoded:gmatch("([^&=]+)=([^&]*)") do all[key] = plain(value) end
    return all
end

-- Fails unless `sign` is the MD5 digest of the other arguments.
function signed(sign, ...)
    if sign ~= md5(table.concat { ... }) then error("the signature of this request is wrong", 2) end
end

local letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/"
local function fromBase64(text)
    local bytes, bits, count = {}, 0, 0
    for letter in text:gmatch("[^=]") do
        bits, count = bits * 64 + letters:find(letter, 1, true) - 1, count + 6
        if count >= 8 then
            count = count - 8
            bytes[#bytes + 1] = string.char(math.floor(bits / 2 ^ count))
            bits = bits % 2 ^ count
        end
    end
    return table.concat(bytes)
end

-- Checks the signature in the request's headers, if there is one. Requests with a timestamp are signed with another
-- key.
local function checkSignature(request)
    local time, signature = request.headers.timestamp, request.headers.signature
    if not signature then return end
    local key, endings = setting("http_signing_key"), { "application/x-www-form-urlencoded" }
    if time then
        local words = request.method == "GET" and request.target:match("?(.*)") or request.body
        key, endings = setting("http_app_key"), { plain((words:gsub("&", ""))) .. time, time }
    end
    local digest = fromBase64(signature)
    -- The signature may cover the path, the complete address, or no address.
    for _, target in ipairs { request.target, "http://" .. request.headers.host .. request.target, "" } do
        for _, ending in ipairs(endings) do
            local hex = hmac(key, request.method .. target .. ending):gsub(".", function(byte)
                return ("%02x"):format(byte:byte())
            end)
            if digest == hex then return end
        end
    end
    error("the signature in the headers is wrong: " .. request.path)
end

local escapes = { ['"'] = '\\"', ["\\"] = "\\\\", ["\n"] = "\\n", ["\r"] = "\\r", ["\t"] = "\\t" }
function json(value)
    if type(value) == "string" then return '"' .. value:gsub('["\\%c]', escapes) .. '"' end
    if type(value) ~= "table" then return tostring(value) end
    local parts = {}
    if next(value) == nil or value[1] ~= nil then
        for i, entry in ipairs(value) do parts[i] = json(entry) end
        return "[" .. table.concat(parts, ",") .. "]"
    end
    for key, entry in pairs(value) do parts[#parts + 1] = json(key) .. ":" .. json(entry) end
    table.sort(parts)
    return "{" .. table.concat(parts, ",") .. "}"
end

function browse(method, target, headers, body)
    keptAt = nil
    local path, query = target:match("^([^?]*)%??(.*)$")
    local answer, longest = nil, -1
    for known, candidate in pairs(pages) do
        if #known > longest and path:sub(1, #known) == known then answer, longest = candidate, #known end
    end
    if not answer then return end
    local request = {
        method = method, target = target, path = path, query = fields(query), form = fields(body), body = body, headers = {},
    }
    for name, value in headers:gmatch("([^\r\n:]+): ?([^\r\n]*)") do request.headers[name:lower()] = value end
    request.user, request.password = fromBase64((request.headers.authorization or ""):match("^Basic (.*)") or ""):match("^([^:]*):(.*)")
    checkSignature(request)
    local content, more, status = answer(request)
    local lines = {}
    for name, value in pairs(more or {}) do lines[#lines + 1] = name .. ": " .. value .. "\r\n" end
    return type(content) == "table" and json(content) or content or "", table.concat(lines), status or 200
end
