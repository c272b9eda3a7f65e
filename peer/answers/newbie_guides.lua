-- The game reports an entry of `player.guides`: its key and its value. The byte 255 stands for -1.
unanswered(409, function(message)
    local function signed(byte) return byte == 255 and -1 or byte end
    local key = signed(message:u8())
    player.guides[key] = signed(message:u8())
end)
