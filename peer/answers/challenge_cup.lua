-- The challenge cup (0) and the king's cup (1), which follow the same schedule. In the challenge cup, the last place is
-- free for the player. In the king's cup, he only gets a place if he beats the lord who holds it.
local Statuses, Stake = { 0, 0, 1, 2, 3, 4, 5, 255 }, 5000

local function own(cup)
    local round = select(3, challengeCup.now())
    player.cups = player.cups or {}
    if not player.cups[cup + 1] or player.cups[cup + 1].round ~= round then player.cups[cup + 1] = { round = round } end
    return player.cups[cup + 1]
end
local function status() return Statuses[challengeCup.now()] end
local function fought() return math.min(status(), 6) end
local function taken(cup) return (cup == 1 or own(cup).place) and 64 or 63 end

-- Returns who is left after so many rounds, in the order of their places. An empty place is false.
local function field(cup, rounds)
    local rivals, left = others(64), {}
    for place = 0, 63 do
        left[place + 1] = place == own(cup).place and me() or place < taken(cup) and rivals[(place * 37 + 63) % 64 + 1]
    end
    for _ = 1, rounds do
        local winners = {}
        for index = 1, #left, 2 do
            local one, other = left[index], left[index + 1]
            winners[#winners + 1] = other and not isStronger(one, other) and other or one
        end
        left = winners
    end
    return left
end
local function isLeft(cup, name, rounds)
    for _, lord in ipairs(field(cup, rounds)) do
        if lord and lord.name == name then return true end
    end
    return false
end
local function ownStage(cup)
    local stage = 0
    while stage < fought() and isLeft(cup, player.name, stage + 1) do stage = stage + 1 end
    return stage
end
local function report(cup, winner, loser, isWon) return u64((cup == 0 and duelReport or battleReport)(winner, loser, isWon)) end
local function stakesOn(lord) return lord.id % 9 + (own(0).favourite == lord.name and 1 or 0) end

local function sendBlocks(id, cup, records, most)
    for first = 1, #records, most do
        local block = table.concat(records, "", first, math.min(first + most - 1, #records))
        send(id, u8(cup), u16(#block), block, ("\0"):rep(1800 - #block))
    end
end
local function sendNames(cup)
    local records = {}
    for place, lord in ipairs(field(cup, 0)) do
        if lord and isLeft(cup, lord.name, fought()) then records[#records + 1] = u8(place - 1) .. text(36, lord.name) end
    end
    send(S_2_C_CHALLENGE_NAME_BEGIN, u8(cup))
    sendBlocks(S_2_C_CHALLENGE_NAME, cup, records, 46)
    send(S_2_C_CHALLENGE_NAME_END)
end
local function sendFights(cup, mask)
    local records = {}
    for round = 0, fought() - 1 do
        local before = field(cup, round)
        for index, winner in ipairs(math.floor(mask / 2 ^ round) % 2 == 1 and field(cup, round + 1) or {}) do
            local loser = before[2 * index - 1].name == winner.name and before[2 * index] or before[2 * index] and before[2 * index - 1]
            records[#records + 1] = u8(round) .. u8(winner.country) .. text(36, winner.name) .. u8(loser and loser.country or 0)
                .. text(36, loser and loser.name or "") .. (loser and report(cup, winner, loser, true) or u64(0))
        end
    end
    send(S_2_C_CUP_BATTLE_INFO_BEGIN)
    sendBlocks(S_2_C_CUP_BATTLE_INFO, cup, records, 20)
    send(S_2_C_CUP_BATTLE_INFO_END)
end
-- Returns the seconds until the next cup, until the next round, and until the end of the sign-up. A time that doesn't
-- apply to the current stage is 0.
local function times()
    local stage, left = challengeCup.now()
    return stage == 8 and left or 0, stage == 1 and left + 10 or stage < 8 and left or 0, stage == 1 and left or 0
end
local function sendStatus(cup)
    local closed, round, apply = times()
    send(S_2_C_CHALLENGE_CUP_RESULT, u8(cup), u8(status()), u32(closed), u32(round), u32(apply), u32(0))
end
-- The maps show an icon for the king's cup until the final is over.
local function sendKingsCup() send(S_2_C_KING_CUP_STATE, u8(player.began.challengeCup and status() == 255 and 3 or 0)) end
atLogin(function()
    if playerLevel() >= 130 then sendKingsCup() end
end)
local function stakeOn(name)
    if status() ~= 3 or own(0).favourite or not isLeft(0, name, 3) or not charge(Silver, Stake) then return false end
    own(0).favourite = name
    if player.watches.cup then send(S_2_C_CHIP_IN_COUNT, u8(0), u8(3), text(36, name), u32(stakesOn(lordNamed(name)))) end
    return true
end
-- Returns the player's prize so far, and how many rounds he has won. Returns nil if there is no prize, or if he has got
-- it already.
local function prizeOf(cup)
    local state, stage = own(cup), ownStage(cup)
    local hasWon = state.favourite and isLeft(cup, state.favourite, fought())
    if state.isSettled or not (hasWon or state.place) then return end
    local share = state.place and stage + 1 or 0
    return { { Silver, 2000 * share + (hasWon and Stake * (fought() - 2) or 0) }, { Gold, 10 * math.max(0, stage - 2) },
        { Merit, 100 * share }, { Prestige, 50 * stage } }, stage
end

-- Sends a cup's stage and times, how far the player has come, the bets, and who won the last challenge cup.
local function sendCup(cup)
    local state, closed, round, apply = own(cup), times()
    local function flag(value) return u8(value and 1 or 0) end
    send(S_2_C_ENTER_CHALLENGE_CUP, u8(cup), u8(status()), u32(closed), u32(round), flag(state.place), u32(apply), flag(state.favourite), u32(0),
        flag(state.isSettled), u8(0), text(36, state.favourite or ""), text(36, player.cupHolder.name), u32(player.cupHolder.wins),
        u8(state.place and ownStage(cup) or 255), rows(u16, cup == 0 and fought() >= 3 and field(0, 3) or {}, function(lord)
            return text(36, lord.name) .. u32(stakesOn(lord)):rep(3)
        end))
end

local function tellStage(cup, stage)
    if stage == 2 then return sendNames(cup) end
    if stage > 2 then sendFights(cup, 2 ^ (fought() - 1)) end
    if stage == 8 then sendCup(cup) else sendStatus(cup) end
    for _, lord in ipairs(cup == 0 and status() == 3 and field(0, 3) or {}) do
        send(S_2_C_CHIP_IN_COUNT, u8(0), u8(3), text(36, lord.name), u32(stakesOn(lord)))
    end
end
-- If the player has switched on the automatic bet, the server only bets for him once a day, because there are hundreds
-- of cups each day.
daily(function() player.hasStaked = false end)
start(function() player.cupHolder = { name = lords[1].name, wins = 3 } end)
challengeCup = stages("challengeCup", { 60, 10, 20, 20, 45, 30, 30, 30 }, function(stage)
    local watched, state = player.watches.cup, own(0)
    if stage == 8 then
        local winner, before = field(0, 6)[1].name, player.cupHolder
        player.cupHolder = { name = winner, wins = winner == before.name and before.wins + 1 or 1 }
    end
    for cup = 0, 1 do
        if cup ~= watched and (stage == 1 or stage == 8) then sendStatus(cup) end
        local prize = stage == 8 and prizeOf(cup)
        if prize then
            own(cup).isSettled = true
            writeLetter("Cup", "You have not taken what you won.", prize)
        end
    end
    if stage == 1 or stage == 8 then sendKingsCup() end
    if watched then tellStage(watched, stage) end
    if player.alwaysStakes and not player.hasStaked and status() == 3 and stakeOn(field(0, 3)[1].name) then
        player.hasStaked = true
        if watched == 0 then send(S_2_C_CHIP_MONEY, u8(0), u8(0)) end
    end
    if state.favourite and not state.place and not state.isSettled and stage < 8 and not isLeft(0, state.favourite, fought()) then
        state.isSettled = true
        if watched == 0 then send(S_2_C_CHIP_IN_STAT, u8(0), u8(1)) end
    end
end)

on(C_2_S_ENTER_CHALLENGE_CUP, function(message)
    local cup = message:u8()
    player.watches.cup = cup
    sendCup(cup)
    send(S_2_C_AUTO_CHIP_MONEY_STATE, u32(player.alwaysStakes and 1 or 0), u32(0))
end)
unanswered(C_2_S_CLOSE_CHALLENGE_CUP, function() player.watches.cup = nil end)
on(C_2_S_LOAD_CUP_BATTLE, function(message)
    local cup = message:u8()
    sendFights(cup, message:u8())
end)
on(C_2_S_REQUEST_TOP64, function(message)
    local cup = message:u8()
    send(S_2_C_REQUEST_TOP64, u8(cup), u8(own(cup).place or 255), u8(taken(cup)), u32(0), u32(20), u32(0):rep(taken(cup) - 2))
    if challengeCup.now() > 1 then sendNames(cup) end
end)
on(C_2_S_JOIN_CHALLENGE_CUP, function(message)
    local cup = message:u8()
    if challengeCup.now() > 1 or taken(cup) == 64 then return send(S_2_C_JOIN_CHALLENGE_CUP, u8(cup), u8(1), u8(255)) end
    own(cup).place = 63
    did(Task.Event)
    send(S_2_C_JOIN_CHALLENGE_CUP, u8(cup), u8(0), u8(63))
    send(S_2_C_CHALLENGE_COUNT, u8(cup), u8(64))
end)
-- Attacks the holder of a place. The reply can't express a refusal. So an impossible attack gets no answer.
unanswered(C_2_S_DARE_CHALLENGER, function(message)
    local cup = message:u8()
    local place, state = message:u8(), own(cup)
    local holder = field(cup, 0)[place + 1]
    if challengeCup.now() > 1 or not holder or state.place or (state.restsUntil or 0) > now() then return end
    local isWon, battle = fightOut(me(), holder)
    state.place, state.restsUntil = isWon and place or nil, now() + 10
    send(S_2_C_DARE_CHALLENGER, u8(cup), u8(0), u8(isWon and 0 or 1), cup == 0 and report(cup, me(), holder, isWon) or u64(battle), u32(10))
    send(S_2_C_UPDATE_CHALLENGER_CDTIME, u8(cup), u8(place), u32(10))
end)
on(C_2_S_CHIP_MONEY, function(message)
    local cup = message:u8()
    send(S_2_C_CHIP_MONEY, u8(cup), u8(cup == 0 and stakeOn(message:text(36)) and 0 or 1))
end)
on(C_2_S_AUTO_CHIP_MONEY, function()
    player.alwaysStakes = not player.alwaysStakes
    send(S_2_C_AUTO_CHIP_MONEY_STATE, u32(player.alwaysStakes and 1 or 0), u32(0))
end)
on(C_2_S_GET_CHALLENGECUP_REWARD, function(message)
    local cup = message:u8()
    local prize, stage = prizeOf(cup)
    if not prize or fought() < 4 or fought() > 5 then return send(S_2_C_GET_CHALLENGECUP_REWARD, u8(cup), u8(0), u8(2), u8(0), u32(0):rep(5)) end
    own(cup).isSettled = true
    grant(prize)
    send(S_2_C_GET_CHALLENGECUP_REWARD, u8(cup), u8(0), u8(own(cup).place and 1 or 0), u8(stage), u32(prize[1][2]), u32(prize[2][2]),
        u32(prize[3][2]), u32(0),
        u32(prize[4][2]))
end)

on(C_2_S_SET_MAIN_GENERAL, function(message)
    player.mainGeneral = message:u32()
    send(S_2_C_SET_MAIN_GENERAL, u8(0), u32(player.mainGeneral))
end)
