on(1001, function(message) send(3248, u32(message:u32()), u32(5), u32(0), u32(1)) end)
