-- The settings for automatic actions in the tavern and in the harem, and for automatic patrols. The server only stores
-- this JSON text, and returns it at the next login.
unanswered(C_2_S_GAME_CONFIG, function(message) player.settings = message:text(2048) end)
atLogin(function()
    if player.settings then send(S_2_C_GAME_CONFIG, counted(player.settings)) end
end)
