-- The events: which ones each player has, and when they begin and end.

-- Each event by its type: its name, its status, and how many days it runs. The sample player "veteran" has all events
-- of this list, the others only a few.
local events = {
    [Activity.Campaign] = { "The empty city", 3, 7 }, [Activity.PirateTrader] = { "Pirate trader", 1, 7 },
    [Activity.SingleRecharge] = { "Top-up", 1, 7 }, [Activity.LuckyBox] = { "Lucky dial", 1, 7 },
    [Activity.CityLevel] = { "Rising city", 1, 7 }, [Activity.Prestige] = { "Renown", 1, 7 },
    [Activity.CityRanking] = { "City race", 1, 7 }, [Activity.TowerRanking] = { "Tower race", 1, 7 },
    [Activity.LoginDays] = { "Login gifts", 1, 7 }, [Activity.Legion] = { "Legion race", 1, 7 },
    [Activity.Discounts] = { "Discounts", 1, 3 }, [Activity.Spending] = { "Spending", 1, 7 },
    [Activity.SpendingWithGift] = { "Bonuses", 1, 7 }, [Activity.VipLevel] = { "VIP gifts", 1, 7 },
    [Activity.Rider] = { "Rider", 1, 4 }, [Activity.SuperFirstRecharge] = { "Great first recharge", 1, 7 },
    [Activity.OnlineRewards] = { "Gifts for staying", 1, 7 }, [Activity.Investment] = { "Investment", 0, 7 },
    [Activity.EveryStep] = { "Step by step", 6, 7 }, [Activity.CityShapes] = { "City facades", 1, 7 },
    [Activity.Exchange] = { "Exchange", 1, 7 }, [Activity.TavernFeast] = { "Tavern feast", 1, 6 },
    [Activity.Demotion] = { "Retirement", 1, 5 }, [Activity.Smelting] = { "Smelting", 1, 7 },
    [Activity.SilverInvestment] = { "Silver investment", 0, 7 }, [Activity.SevenDayWheel] = { "Seven-day dial", 1, 7 },
    [Activity.Epiphany] = { "Epiphany", 1, 7 }, [Activity.DailyRecharge] = { "Recharge of the day", 1, 1 },
    [Activity.SignIn] = { "Sign-in", 1, 7 }, [Activity.PointsShop] = { "Dial exchange", 1, 7 },
    [Activity.MoreLogin] = { "Gift days", 1, 7 }, [Activity.NewLogin] = { "Welcome", 1, 7 },
    [Activity.NewSevenDayWheel] = { "New dial", 1, 7 }, [Activity.TeamBattle] = { "Battle of the legions", 1, 7 },
    [Activity.Rebuild] = { "Fresh starts", 1, 5 }, [Activity.SkillBooks] = { "Skill books", 147, 5 },
    [Activity.MasterLevel] = { "Mastery", 1, 7 }, [Activity.SpecialBattle] = { "Battle dial", 1, 7 },
    [Activity.NewEveryStep] = { "New steps", 6, 7 }, [Activity.RedEnvelopes] = { "Red envelopes", 1, 3 },
    [Activity.GreatSpending] = { "Splendour", 1, 7 }, [Activity.MonthCards] = { "Month card", 1, 7 },
    [Activity.OrdersSpent] = { "Orders", 1, 7 }, [Activity.ContinuousRecharge] = { "Recharge every day", 1, 7 },
    [Activity.DoubleSpoils] = { "Double spoils", 1, 3 }, [Activity.ShopAuction] = { "Auction", 1, 3 },
    [Activity.CountryBattle] = { "War of the countries", 1, 7 }, [Activity.DiscountShop] = { "Discount shop", 1, 3 },
    [Activity.Announced] = { "Honours", 1, 7 },
}
local handful = { Activity.Discounts, Activity.OnlineRewards, Activity.TavernFeast, Activity.SignIn, Activity.MoreLogin, Activity.Rebuild }
start(function()
    player.events, player.boxes = {}, 3
    for type, event in pairs(events) do
        if player.kind == "veteran" or holds(handful, type) then player.events[type] = { unpack(event) } end
    end
    -- The first recharge has two events. The game claims their rewards with the same message, so each player only
    -- has one of them.
    if player.kind ~= "veteran" then player.events[Activity.FirstRecharge] = { "First recharge", 1, 7 } end
    -- In the game, the lucky dial (`LuckyBox`) and the lucky wheel share one state. So no sample player has both.
    if player.kind == "newcomer" then player.events[Activity.LuckyWheel] = { "Lucky wheel", 1, 7 } end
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
    if type == Activity.SpecialBattle then player.wheel = type end
    sendEventDetails(type)
end)
on(C_2_S_ACTIVITY_ROTARY_DRAW_LOAD, function(message)
    local type = message:u32()
    player.shownEvent = type
    if type ~= Activity.LuckyBox and type ~= Activity.LuckyWheel then player.wheel = type end
    if player.luckyDraws[type] then return luckyDraw.tell(type) end
    sendSpecialBattle()
end)

-- The player's level is that of his main building.
start(function() player.experience = byPlayer(0, 140, 140) end)
function sendLevel() send(S_2_C_MASTER_LOAD_EXP, u16(playerLevel()), u32(player.experience)) end
on(C_2_S_MASTER_LOAD_EXP, sendLevel)
stock(Experience, function() return player, "experience" end, sendLevel)
