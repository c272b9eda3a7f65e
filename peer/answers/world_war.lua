-- The player has taken no reward of the war yet.
unanswered(1075)
