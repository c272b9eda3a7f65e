-- The events: which ones each player has, and when they begin and end.

-- Each event by its type: its name, its status, and how many days it runs. The sample player "veteran" has all events
-- of this list, the others only a few.
local events = {
    [2] = { "The empty city", 3, 7 }, [3] = { "Pirate trader", 1, 7 },
    [6] = { "Top-up", 1, 7 }, [7] = { "Lucky dial", 1, 7 }, [10] = { "Rising city", 1, 7 },
    [11] = { "Renown", 1, 7 }, [12] = { "City race", 1, 7 }, [14] = { "Tower race", 1, 7 },
    [15] = { "Login gifts", 1, 7 }, [17] = { "Legion race", 1, 7 }, [18] = { "Discounts", 1, 3 }, [19] = { "Spending", 1, 7 },
    [20] = { "Bonuses", 1, 7 }, [21] = { "VIP gifts", 1, 7 }, [22] = { "Rider", 1, 4 },
    [23] = { "Great first recharge", 1, 7 }, [25] = { "Gifts for staying", 1, 7 }, [27] = { "Investment", 0, 7 },
    [28] = { "Step by step", 6, 7 }, [29] = { "City facades", 1, 7 }, [30] = { "Exchange", 1, 7 },
    [31] = { "Tavern feast", 1, 6 }, [32] = { "Retirement", 1, 5 }, [33] = { "Smelting", 1, 7 },
    [34] = { "Silver investment", 0, 7 }, [35] = { "Seven-day dial", 1, 7 }, [36] = { "Epiphany", 1, 7 },
    [37] = { "Recharge of the day", 1, 1 }, [38] = { "Sign-in", 1, 7 }, [39] = { "Dial exchange", 1, 7 },
    [40] = { "Gift days", 1, 7 }, [42] = { "Welcome", 1, 7 }, [43] = { "New dial", 1, 7 },
    [44] = { "Battle of the legions", 1, 7 }, [45] = { "Farewells", 1, 5 }, [46] = { "Skill books", 147, 5 },
    [47] = { "Mastery", 1, 7 }, [48] = { "Battle dial", 1, 7 }, [49] = { "New steps", 6, 7 },
    [50] = { "Red envelopes", 1, 3 }, [51] = { "Splendour", 1, 7 }, [52] = { "Month card", 1, 7 },
    [53] = { "Orders", 1, 7 }, [54] = { "Recharge every day", 1, 7 }, [55] = { "Double spoils", 1, 3 },
    [56] = { "Auction", 1, 3 }, [57] = { "War of the countries", 1, 7 }, [61] = { "Discount shop", 1, 3 },
    [65] = { "Honours", 1, 7 },
}
local handful = { [18] = true, [25] = true, [31] = true, [38] = true, [40] = true, [45] = true }
start(function()
    player.events, player.boxes = {}, 3
    for type, event in pairs(events) do
        if player.kind == "veteran" or handful[type] then player.events[type] = { unpack(event) } end
    end
    -- The first recharge has two events, 5 and 23. The game claims their rewards with the same message, so a player
    -- only has one of them.
    if player.kind ~= "veteran" then player.events[5] = { "First recharge", 1, 7 } end
    -- In the game, the lucky dial (7) and the lucky wheel (26) share one state. So no sample player has both.
    if player.kind == "newcomer" then player.events[26] = { "Lucky wheel", 1, 7 } end
end)

-- All events begin together, and each runs for its number of days. After a week and six hours, they begin again with
-- new counts. To reset something at that time:
--     eachSeason(function() player.hub.taken = {} end)
local seasonBegins = {}
function eachSeason(action) seasonBegins[#seasonBegins + 1] = action end
local season
-- Returns the end of an event. Without a type, returns the end of the week in which the events run.
function eventEnd(type) return season.timeOf(1) + (type and player.events[type][3] or 7) * Day end
function eventRuns(type) return player.events[type] ~= nil and now() < eventEnd(type) end
function sendEvent(type)
    local event, work = player.events[type], eventStatus[type]
    if not event then return end
    send(S_2_C_ACTIVITY_DAY, u8(type), text(99, event[1]), i32(not eventRuns(type) and -1 or work and work() or event[2]), i32(0),
        u32(eventEnd(type)))
end
season = stages("events", { 7 * Day, 6 * 3600 }, function(stage)
    sendTotalRecharge()
    sendFestival()
    if stage ~= 1 then return end
    for _, action in ipairs(seasonBegins) do action() end
    countAnew("events")
    for type in pairs(player.events) do sendEvent(type) end
end)
start(function() season.begin() end)
every(60, function()
    for type in pairs(player.events) do
        if not eventRuns(type) and now() - eventEnd(type) < 60 then sendEvent(type) end
    end
end)
atLogin(function()
    for type in pairs(player.events) do
        if eventRuns(type) then sendEvent(type) end
    end
    sendOnlineReward()
    sendLoginDays()
end)

function sendEventDetails(type)
    if eventAsked[type] then eventAsked[type]() end
    send(S_2_C_ACTIVITY_INFO, u32(type), i64(season.timeOf(1)), i64(player.events[type] and eventEnd(type) or now()),
        text(1998, eventDetails[type] or "{}"))
end
on(C_2_S_ACTIVITY_INFO, function(message)
    local type = message:u32()
    player.shownEvent = type
    if type == 48 then player.wheel = type end
    sendEventDetails(type)
end)
on(C_2_S_ACTIVITY_ROTARY_DRAW_LOAD, function(message)
    local type = message:u32()
    player.shownEvent = type
    if type ~= 7 and type ~= 26 then player.wheel = type end
    if player.luckyDraws[type] then return luckyDraw.tell(type) end
    sendSpecialBattle()
end)

-- The player's level is that of his main building.
start(function() player.experience = byPlayer(0, 140, 140) end)
function sendLevel() send(S_2_C_MASTER_LOAD_EXP, u16(playerLevel()), u32(player.experience)) end
on(C_2_S_MASTER_LOAD_EXP, sendLevel)
stock(Experience, function() return player, "experience" end, sendLevel)
