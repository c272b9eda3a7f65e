-- The game reports how far the player has come in an older guide. The byte 255 means -1.
unanswered(409, function(message)
    local function signed(byte) return byte == 255 and -1 or byte end
    local key = signed(message:u8())
    player.guides[key] = signed(message:u8())
end)
