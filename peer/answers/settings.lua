-- The player's settings, as JSON. The server only stores them and returns them at the next login.
unanswered(90, function(message) player.settings = message:text(2048) end)
atLogin(function()
    if player.settings then send(2139, counted(player.settings)) end
end)
