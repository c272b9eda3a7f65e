-- The files of recorded battles. Whatever a report is called, it tells of the same fight, unless a script has put another
-- file there: reports["12ab34567890123"] = u8(1) .. u8(5) .. …
reports = {}

local function general(pos, id, soldiers)
    return u8(pos) .. u32(id) .. u32(30) .. counted("") .. i16(1) .. u16(1) .. u32(soldiers) .. u32(soldiers)
end
-- A step of the attacker (1) or of the defender (2).
local function launch(side, pos, skill) return u8(side) .. u8(1) .. u8(pos) .. u32(skill) .. u8(1) end
local function hit(side, pos, loss) return u8(side) .. u8(2) .. u8(1) .. u8(pos) .. i32(loss) end

local fight = u8(1) .. u32(1) .. u32(0) .. u16(0) .. u16(0)
    .. counted("Zhao") .. u8(30) .. u8(2) .. general(1, 1, 900) .. general(2, 3, 700)
    .. counted("Bandits") .. u8(28) .. u8(2) .. general(1, 4, 600) .. general(5, 5, 500)
    .. launch(1, 1, 1) .. hit(2, 1, 350) .. launch(2, 5, 5) .. hit(1, 2, 120) .. u8(0)
    .. launch(1, 2, 3) .. hit(2, 1, 250) .. hit(2, 5, 500)
    .. u8(3) .. u32(120) .. u32(1100) .. u8(1) .. u8(1) .. u32(800) .. u32(0) .. u8(1)

page("/BattleReport/", function(request) return reports[request.path:match("([^/]*)%.dat$")] or fight end)
