-- What the hub of the daily activities asks for.
on(8001, function() send(8002, u32(3600), u16(1), u32(0), u16(0), u32(0), u32(0), u32(0)) end)
