-- The player has taken no reward of the war yet.
on(1075, function() end)
