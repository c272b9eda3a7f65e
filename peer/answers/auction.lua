-- The auction across servers. Nobody has bid yet.
on(1629, function() send(3880, u32(0), u32(0)) end)
