-- The game itself does the assistant's daily chores. The server stores the assistant's settings.
local function sendSettings()
    send(S_2_C_ASSISTANT_SETTING, text(1800, player.assistant), u8(hasTakenSalary("rank") and 1 or 0),
        u32(player.patrol.free), u32(player.sea.voyages), u32(productionsLeft()), u32(player.tavern.talks),
        u32(player.freeDrafts), u32(player.levy.allowed), u32(player.levy.used), u32(0):rep(6),
        u32(hasTakenSalary("office") and 1 or 0), u32(0), u32(0), u32(player.repairsShips and 1 or 0), u32(0):rep(3))
end
atLogin(function() if player.assistant or playerLevel() >= 110 then sendSettings() end end)
on(C_2_S_ASSISTANT_SETTING, function(message)
    player.assistant = message:text(1800)
    sendSettings()
end)
unanswered(C_2_S_SHIP_AUTO_REPAIR, function() player.repairsShips = not player.repairsShips end)
