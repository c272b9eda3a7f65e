-- The sign of life that the game sends when it has nothing to say.
on(0, function() send(4, u32(now()), u32(0)) end)
