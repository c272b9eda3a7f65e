on(380, function() send(2398, u8(2), u16(1), u8(5), u8(1), u8(10), u8(3)) end)
