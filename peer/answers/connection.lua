-- The game sends this keep-alive if it hasn't sent anything else for ten seconds.
on(0, function() send(4, u32(now()), u32(0)) end)
