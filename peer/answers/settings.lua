-- What the game does for the player by itself: the server only keeps it.
unanswered(90, function(message) player.settings = message:text(2048) end)
atLogin(function()
    if player.settings then send(2139, counted(player.settings)) end
end)
