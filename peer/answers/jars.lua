start(function() player.jars = { free = 3, paid = 0 } end)
on(789, function() send(2997, u32(player.jars.free), u32(player.jars.paid), u32(0), u32(0), u32(0), u32(0), u32(100)) end)
