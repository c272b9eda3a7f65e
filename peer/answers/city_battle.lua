on(930, function() send(3165, u8(3)) end)
on(934, function() send(3151, u8(1), u32(0), u32(0), u32(0)) end)
