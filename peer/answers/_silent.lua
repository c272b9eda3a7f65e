-- The game asks for these at every login, and goes on without them. Areas that have something to say answer in files of
-- their own, which are read after this one.
unanswered({ 170, 220, 315 })
