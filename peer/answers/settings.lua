-- The settings for automatic actions in the tavern and in the harem, and for automatic patrols. The server only stores
-- this JSON text, and returns it at the next login.
unanswered(90, function(message) player.settings = message:text(2048) end)
atLogin(function()
    if player.settings then send(2139, counted(player.settings)) end
end)
