-- The files of recorded battles. Whatever a report is called, it tells of the same fight, unless a script has put another
-- file there: reports["12ab34567890123"] = u8(1) .. u8(5) .. …
reports = {}

-- Positions 1 to 9 are three rows; 3, 6 and 9 stand in front.
local function general(pos, id, soldierType, soldiers)
    return u8(pos) .. u32(id) .. u32(30) .. counted("") .. i16(soldierType) .. u16(3) .. u32(soldiers) .. u32(soldiers)
end
-- The steps of the attacker (1) or of the defender (2). Hits and morale have a number for each position.
local function numbers(kind, list)
    local text = u8(#list / 2)
    for i = 1, #list, 2 do text = text .. u8(list[i]) .. kind(list[i + 1]) end
    return text
end
local function launch(side, pos, skill, style) return u8(side) .. u8(1) .. u8(pos) .. u32(skill) .. u8(style or 0) end
local function hit(side, ...) return u8(side) .. u8(2) .. numbers(i32, { ... }) end
local function buff(side, kind, on, ...)
    return u8(side) .. u8(3) .. u8(kind) .. u8(on) .. u8(select("#", ...)) .. string.char(...)
end
local function morale(side, ...) return u8(side) .. u8(4) .. numbers(i16, { ... }) end
local function revive(side, pos, count) return u8(side) .. u8(5) .. u8(pos) .. i32(-count) end
local function round(number) return u8(5) .. u8(number) end
local done = u8(0)

local fight = u8(1) .. u32(1) .. u32(0) .. u16(0) .. u16(1)
    .. counted("Zhao") .. u8(30) .. u8(4)
    .. general(3, 1, 3, 900) .. general(6, 2, 4, 700) .. general(5, 3, 6, 600) .. general(7, 6, 8, 400)
    .. counted("Bandits") .. u8(28) .. u8(4)
    .. general(3, 4, 1, 900) .. general(6, 5, 5, 800) .. general(9, 7, 2, 700) .. general(5, 8, 7, 500)
    .. launch(1, 3, 130, 1) .. morale(1, 3, 30, 6, 30) .. buff(1, 0, 1) .. buff(1, 1, 1, 3, 6) .. done
    .. launch(1, 5, 101) .. hit(2, 3, 350) .. done
    .. launch(2, 6, 1, 2) .. hit(1, 3, 260) .. done
    .. launch(2, 5, 601) .. buff(2, 5, 1, 5) .. hit(1, 6, 420) .. done
    .. launch(1, 7, 11) .. hit(2, 6, 150) .. done
    .. round(1)
    .. launch(1, 6, 440, 3) .. morale(1, 6, -60) .. hit(2, 3, 550, 6, 300, 9, 280) .. done
    .. launch(2, 9, 602) .. hit(1, 3, 300, 6, 280, 5, 200) .. done
    .. revive(2, 3, 200) .. launch(2, 3, 4) .. hit(1, 3, 90) .. done
    .. round(2)
    .. launch(1, 5, 101) .. hit(2, 3, 200) .. hit(2, 9, 420) .. buff(1, 1, 0, 3, 6) .. done
    .. launch(1, 3, 2) .. hit(2, 6, 350) .. launch(1, 7, 11) .. hit(2, 5, 500)
    .. u8(3) .. u32(1550) .. u32(3100) .. u8(1) .. u8(1) .. u32(800) .. u32(0) .. u8(1)

page("/BattleReport/", function(request) return reports[request.path:match("([^/]*)%.dat$")] or fight end)
