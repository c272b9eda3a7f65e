-- The game sends this keep-alive right after its login, and whenever it has sent nothing else for ten seconds.
on(0, function() send(4, u32(now()), u32(0)) end)
