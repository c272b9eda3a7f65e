// Everything that the tables have is given to a player who can pay for all, and taken through what the screens let him
// do with it, up to the top. An error in an answer fails, and so does a silence: the screen would wait for ever.
#include <gtest/gtest.h>

#include "peer/Peer.h"

namespace {

struct EveryRow : testing::Test {
    double time = 1.7e9;
    Peer peer{[this] { return time; }, [](const std::string& line) { ADD_FAILURE() << line; }};

    EveryRow() {
        peer.run(R"(
            local transmitted, tell = 0, transmit
            function transmit(...) transmitted = transmitted + 1 tell(...) end
            local purse = { Silver, Gold, Merit, Prestige, Food, Souls, Orders, Feats, Soldiers, PurpleJade, OrangeJade, 26, 27, 28, 36 }
            function asks(id, ...)
                for _, type in ipairs(purse) do
                    if owned(type) < 1e9 then grant(type, 0, 1e9) end
                end
                transmitted = 0
                assert(received(1, u32(id) .. table.concat { ... }), "nobody answers " .. id)
                if transmitted == 0 then error(id .. " is met with silence", 2) end
            end
            function same(is, wanted, what)
                if is ~= wanted then error(("%s is %s instead of %s"):format(what, tostring(is), tostring(wanted)), 2) end
            end
            -- All that is wrong is told at once, by the row's name.
            function each(list, walk)
                local faults, count = {}, 0
                for _, row in ipairs(list) do
                    count = count + 1
                    local isFine, why = pcall(walk, row)
                    if not isFine then faults[#faults + 1] = tostring(row.name or row.ident) .. ": " .. tostring(why) end
                end
                assert(count > 0, "no rows")
                assert(#faults == 0, "\n" .. table.concat(faults, "\n"))
            end
            player = { link = 1 }
            enter("veteran"))");
    }
};

TEST_F(EveryRow, OfEquipmentIsWornStrengthenedRecastEtchedAndSold) {
    peer.run(R"(
        local pieces = {}
        for _, row in ipairs(tableOf("Items")) do
            if row.type <= 7 then pieces[#pieces + 1] = row end
        end
        each(pieces, function(row)
            giveItem(row.ident)
            local one = player.items[#player.items]
            local id = u32(one.uniqueId)
            asks(173, id)
            asks(171, u32(1), id)
            for _, level in ipairs { 1, 9, 150, 199, 205 } do
                one.level = level
                for _ = 1, 2 do asks(169, id, u8(1), u8(0), u32(1)) end
                assert(one.level > level, "it stays at level " .. level)
            end
            asks(169, id, u8(2), u8(0), u32(0))
            asks(169, id, u8(3), u8(0), u32(0))
            same(one.level, 1, "the level")
            asks(553, u64(one.uniqueId), u8(1))
            for kind = 0, 3 do
                asks(555, u8(kind))
                asks(550, u64(one.uniqueId), u8(0), u64(0), u32(0), u32(0))
                asks(552)
            end
            for kind = 29, 31 do
                grant(kind, 7, 1)
                asks(873, id, u32(kind), u32(7))
                same(one.etched[kind - 28], 7, "the notch")
                asks(874, id, u32(kind))
            end
            asks(172, u32(1), id)
            asks(180, id, u8(1))
            asks(206, id)
        end))");
}

TEST_F(EveryRow, OfGeneralsIsRecruitedTrainedRewardedAndGivenUp) {
    peer.run(R"(
        player.mostGenerals = 1000
        each(childrenOf(tableOf("General"), "General"), function(row)
            local id = u32(row.ident)
            if not player.generals[row.ident] then
                grant(General, row.ident)
                asks(192, id)
                asks(190, id)
            end
            local one = assert(player.generals[row.ident], "he does not come")
            asks(221, id)
            while one.reward.level < 200 do
                one.reward.exp = 1e6
                asks(222, id, u32(3))
            end
            if one.skill > 0 then
                while one.skillLevel < 100 do
                    grant(SkillCard, 17, 1e6)
                    asks(237, id, u8(1))
                end
            end
            for _ = 1, 3 do asks(197, id, u8(0), u8(0)) asks(197, id, u8(1), u8(0)) end
            asks(195, id, u8(0), u8(3), u8(3))
            asks(196, id, u8(0))
            for _ = 1, 4 do
                one.level = 100
                asks(187, id)
            end
            asks(229, id)
            asks(188, id, u8(1))
            asks(188, id, u8(0))
            asks(201, id)
            asks(431)
            local letter = newItem(240)
            asks(240, u32(letter.uniqueId), id)
            asks(191, id)
            assert(not player.generals[row.ident], "he stays")
        end))");
}

}  // namespace
