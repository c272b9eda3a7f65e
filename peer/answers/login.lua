-- The login, and what the game loads before it shows the city. The account "beginner" has no character yet.
on(64, function(message)
    message:u64()
    local account = message:text(60)
    enter(account)
    send(2113, u8(0), u8(account == "beginner" and 0 or 1), chars(38))
end)
on(71, function() send(2164) end)
