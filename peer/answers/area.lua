-- The area map. A new message for visitors is not answered.
on(130, function() end)
