-- A rebuild exchanges a general's soldiers for the types on offer. The first offer of a day is free.
daily(function() player.rebuilds = 0 end)
-- Returns the best soldiers of this type up to this rank. If all have a higher rank, returns the first of them.
local function ofRank(type, rank)
    local best
    for _, row in ipairs(tableOf("Soldier")) do
        local isCloser = not best or row.level <= rank and (best.level > rank or row.level > best.level)
        if row.type == type and isCloser then best = row end
    end
    return best.ident
end
on(C_2_S_REBUILD_SOLDIER, function(message)
    local one = player.generals[message:u32()]
    if not charge(Gold, 5 * math.min(player.rebuilds, 4)) then return end
    player.rebuilds = player.rebuilds + 1
    local own = rowOf(tableOf("Soldier"), one.kind)
    local type, rank = (own.type + player.rebuilds) % 4 + 1, math.min(own.level, 4)
    one.offers = { ofRank(type, rank), ofRank(type % 4 + 1, rank) }
    send(S_2_C_REBUILD_SOLDIER_IDS, u32(one.id), u16(one.offers[1]), u16(one.offers[2]))
end)
on(C_2_S_REBUILD_SOLDIER_RES, function(message)
    local one = player.generals[message:u32()]
    if not one.offers then return send(S_2_C_REBUILD_SOLDIER_RES, u32(one.id), u8(1), u16(0), u16(0)) end
    local leadsFirst = one.leads == one.kind
    one.kind, one.second, one.offers = one.offers[1], one.offers[2], nil
    one.leads = leadsFirst and one.kind or one.second
    send(S_2_C_REBUILD_SOLDIER_RES, u32(one.id), u8(0), u16(one.kind), u16(one.second))
end)
