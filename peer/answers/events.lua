-- Events that are open, and the states that the icons over the maps show.

-- By type: the name, the status, and the days that are left.
start(function()
    player.events = {
        [5] = { "First recharge", 1, 30 }, [6] = { "Single recharge", 1, 7 }, [7] = { "Lucky dial", 1, 5 },
        [18] = { "Discounts", 1, 3 }, [22] = { "Rider", 1, 4 }, [23] = { "Great first recharge", 1, 30 },
        [25] = { "Gifts for staying", 1, 7 }, [27] = { "Investment", 0, 12 }, [28] = { "Step by step", 6, 20 },
        [31] = { "Tavern feast", 1, 6 }, [37] = { "Recharge of the day", 1, 1 }, [38] = { "Sign-in", 1, 20 },
        [42] = { "Welcome", 1, 7 }, [46] = { "Skill books", 2, 5 }, [52] = { "Month card", 1, 60 },
        [61] = { "Discount shop", 1, 3 },
    }
    player.boxes = 3
end)

-- Their details are texts in JSON, which the features bring along: eventDetails[52] = "{…}".
eventDetails = { [23] = '{"lvllimit":60}' }

function sendEvents()
    for type, event in pairs(player.events) do
        send(2908, u8(type), text(99, event[1]), i32(event[2]), i32(0), u32(now() + event[3] * 86400))
    end
    send(2667, u32(1), u32(3), u32(600))
    send(3704, u16(1), u16(1))
    sendOnlineReward()
    sendLoginDays()
    send(2887, u8(1), u32(2), u32(1), u32(35), u32(0), u8(0))
end

on(722, function(message)
    local type = message:u32()
    local event = player.events[type] or { "", 0, 0 }
    send(2922, u32(type), i64(now()), i64(now() + event[3] * 86400), text(1998, eventDetails[type] or "{}"))
end)
on(716, function(message)
    local counters = u32(0) .. i32(player.boxes) .. u32(1200) .. u32(300) .. u32(0) .. u8(1) .. u8(0)
    local type = message:u32()
    if type == 7 or type == 26 then return send(2916, counters) end
    send(2925, counters, u32(40), u32(0):rep(10))
end)
unanswered(848)

-- What every map asks for.
start(function() player.experience = 140 end)
function sendLevel() send(3700, u16(playerLevel()), u32(player.experience)) end
on(1432, sendLevel)
stock(Experience, function() return player, "experience" end, sendLevel)
on(1463, function() send(3735, i32(-1), u32(0), u32(0), u32(0)) end)
-- These belong to areas that the sample world does not have yet.
unanswered({ 928, 946, 1320, 1429, 1504, 1511 })
