-- Stores how far the player has come in the older guides. The game sends a key of `player.guides` and its new value.
-- The byte 255 stands for -1.
unanswered(C_2_S_UPDATE_TUTORIAL_STEP, function(message)
    local function signed(byte) return byte == 255 and -1 or byte end
    local key = signed(message:u8())
    player.guides[key] = signed(message:u8())
end)
