-- What a player says comes back to him as everybody in the channel hears it.
on(84, function(message)
    local channel, server, receiver, count = message:u8(), message:text(30), message:text(36), message:u16()
    local kind, words = message:u16(), message:text(906)
    send(2132, u8(0), u32(0), u8(channel), u8(player.country), u8(0), u8(0), u8(0), u8(0), u8(0), text(30), text(48),
        u8(0), u8(receiver ~= "" and 2 or 0), text(36, player.name), u16(count), u16(kind), text(906, words))
end)
