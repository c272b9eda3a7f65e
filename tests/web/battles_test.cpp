/*
 * Downloads binary battle reports from a scripted server and checks how they are decoded. A test
 * describes the bytes of a file as a Lua expression, `read` stores them under one fixed report id
 * and runs the request, and the test then inspects the record, or the null pointer that stands for
 * a rejected file. Personal fights, duels and two formats of team battles pass through this same
 * path. A team battle can name further reports, which are downloaded before its record is handed
 * over.
 */
#include "state/battles.h"

#include <gtest/gtest.h>
#include <zlib.h>

#include "net/BattleRecords.h"
#include "net/MyThread.h"
#include "support/BadWeb.h"
#include "support/Stage.h"
#include "web/CCMyCurlTools.h"
#include "web/Transfer.h"

namespace {

// The addresses and the report id are static and outlive a test, so the constructor sets them
// again each time. The second address must be empty at first, because it takes precedence over
// `REPORT_IP` when it is set.
struct BattleReports : testing::Test {
    Stage stage;
    BattleReports() {
        MyThread::REPORT_IP = "report.host";
        MyThread::REPORT_SEA_IP = "";
        GlobelValue::reportId = "12ab34567890123";
    }
    // Reads a battle report. `file` is a Lua expression for the contents of its file.
    template <class Record>
    std::shared_ptr<Record> read(const std::string& file, auto fetch) {
        // The file must be in place before `fetch` sends the request. With `nil` there is no entry
        // for the id, and the server replies with a fight of its own.
        stage.server("reports['12ab34567890123'] = " + file);
        std::shared_ptr<Record> got;
        int calls = 0;
        // The callback writes to local variables, so it has to be called before `read` returns. It
        // must come exactly once, also for a rejected report, which is passed as a null pointer.
        fetch([&](std::shared_ptr<Record> record) { got = std::move(record), ++calls; });
        stage.run(0.2f);
        EXPECT_EQ(calls, 1);
        return got;
    }
    auto personal(const std::string& file) {
        return read<PersonalBattleData>(file, CCMyCurlTools::getPersonalBattleData);
    }
    auto duel(const std::string& file) { return read<ChallengeBattle>(file, CCMyCurlTools::getChallengeBattle); }
    auto group(const std::string& file) {
        return read<GroupBattleData>(file, [](auto done) { CCMyCurlTools::getGroupBattle({}, done); });
    }
    auto newGroup(const std::string& file) {
        return read<GroupBattleDataNew>(file, [](auto done) { CCMyCurlTools::getGroupBattleNew({}, done); });
    }
};

TEST_F(BattleReports, AreDownloadedFromTheServerThatStoresThem) {
    const auto fight = personal("nil");
    ASSERT_TRUE(fight);
    // The folder is made of the first six characters of the report id.
    EXPECT_EQ(stage.asked.back().url, "http://report.host:5280/BattleReport/12ab34/12ab34567890123.dat");
    // The last personal report is also shared through this global pointer. A failed download
    // resets it, as the next test shows.
    EXPECT_EQ(GlobelValue::data, fight);
    EXPECT_EQ(fight->defender.name, "Bandits");
    ASSERT_EQ(fight->attacker.generals.size(), 4u);
    EXPECT_EQ(fight->attacker.generals[1].soldiers, 12600u);
    ASSERT_GT(fight->rounds.size(), 8u);
    EXPECT_TRUE(fight->rounds[4].isEndRound);
    EXPECT_EQ(fight->rounds[6].targets[0].loss, 6300);
    EXPECT_EQ(fight->result, 3);
    EXPECT_EQ(fight->rewardValue, 800u);
    EXPECT_EQ(fight->source, 1);

    MyThread::REPORT_SEA_IP = "sea.host";
    personal("nil");
    EXPECT_EQ(stage.asked.back().url, "http://sea.host:5280/BattleReport/12ab34/12ab34567890123.dat");
}

TEST_F(BattleReports, AnEmptyOrUnsupportedReportIsRejected) {
    // The rest of the file is equal in these cases, so the first two bytes decide: 100 followed by
    // 12 is accepted, 100 followed by 13 is not.
    const auto fight = [this](const std::string& kind) {
        return personal(kind + " .. chars(12) .. chars(6) .. chars(6) .. u8(3)");
    };
    EXPECT_TRUE(fight("u8(100) .. u8(12)"));
    EXPECT_FALSE(fight("u8(100) .. u8(13)"));
    EXPECT_FALSE(fight("u8(5)"));
    EXPECT_FALSE(personal("''"));
    // Both readers get the same bytes here, and just the newer one accepts a 5 in the second
    // place.
    EXPECT_FALSE(group("u8(0) .. u8(5) .. chars(8) .. u8(3)"));
    EXPECT_TRUE(newGroup("u8(0) .. u8(5) .. chars(8) .. u8(3)"));
    // The body of an error page must not be decoded as a report, whatever bytes it contains.
    stage.server("page('/BattleReport/', function() return 'gone', nil, 404 end)");
    EXPECT_FALSE(personal("nil"));
    EXPECT_FALSE(GlobelValue::data);
}

TEST_F(BattleReports, AReportIsRejectedIfOnlyHalfOfItOrAWebPageArrives) {
    for (const auto& [kind, name] : BadWeb::kinds) {
        SCOPED_TRACE(name);
        const BadWeb reports("/BattleReport/", kind);
        EXPECT_FALSE(personal("(battleFile('Ann', 'Bob', true))"));
        EXPECT_FALSE(duel("duel('Ann', 'Bob', true)"));
        EXPECT_FALSE(group("u8(1) .. u8(3) .. chars(6) .. u8(0) .. u8(0) .. u64(1) .. u8(3)"));
    }
}

TEST_F(BattleReports, ReadingTheStepsOfABattleStopsAtItsResult) {
    const auto stepsOf = [&](int hasRounds, const std::string& steps) {
        const std::string side = "u16(0), u8(0), u8(0), ";
        const auto fight = personal("table.concat { u8(1), u32(0), u32(0), u16(0), u16(" + std::to_string(hasRounds) +
                                    "), " + side + side + steps + ", u32(77) }");
        // The 77 directly follows the steps and the result. If the reader took one byte too many
        // or too few, it would find another number here, so this also checks where reading stops.
        EXPECT_EQ(fight->attackerLoss, 77u) << steps;
        return fight->rounds.size();
    };
    EXPECT_EQ(stepsOf(0, "u8(5)"), 0u);
    // With this field set, a leading 5 no longer ends the battle as it does in the line above.
    // Reading goes on to the 4.
    EXPECT_EQ(stepsOf(1, "u8(5), u8(1), u8(4)"), 1u);
    EXPECT_EQ(stepsOf(0, "u8(0), u8(3)"), 0u);
    EXPECT_EQ(stepsOf(0, "u8(0), u8(1), u8(9), u8(3)"), 2u);
    // The step has more targets than the game stores.
    EXPECT_EQ(stepsOf(0, "u8(1), u8(2), u8(7), chars(35), u8(3)"), 1u);
}

TEST_F(BattleReports, AReportInTheExtendedFormatCanContainSeveralRewards) {
    // The last u32 that is not zero packs the level into its upper half: 0x120034 gives level
    // 0x12, which is 18.
    const std::string general = "u8(1) .. u16(9) .. u32(0x120034) .. u16(0) .. chars(12)";
    // The level 300 does not fit into one byte, so it shows that the extended format reads two.
    const std::string side = "u16(0) .. u16(300) .. u16(8) .. u8(0) .. u8(1) .. " + general + " .. ";
    // Rewards follow the result as a list that ends with 255. Kind 24 has an id and an amount,
    // here 5 and 6, while kind 23 has just an amount, here 7. `rewardValue` takes the amount of
    // the first reward, and the last byte is the source.
    const auto fight = personal("u8(101) .. u8(12) .. chars(12) .. " + side + side +
                                "u8(99) .. u8(4) .. chars(9) .. u8(24) .. u16(5) .. u32(6) .. u8(23) .. u32(7) .. "
                                "u8(255) .. u8(1) .. u8(2)");
    ASSERT_TRUE(fight);
    EXPECT_EQ(fight->defender.level, 300);
    EXPECT_EQ(fight->defender.strategyId, 8);
    EXPECT_EQ(fight->defender.generals.at(0).generalId, 9u);
    EXPECT_EQ(fight->defender.generals.at(0).level, 0x12);
    EXPECT_EQ(fight->result, 4);
    ASSERT_EQ(fight->materials.size(), 2u);
    EXPECT_EQ(fight->materials[0].materialId, 5);
    EXPECT_EQ(fight->materials[1].materialCount, 7u);
    EXPECT_EQ(fight->rewardValue, 6u);
    EXPECT_EQ(fight->source, 2);
}

TEST_F(BattleReports, BattlesWithVeryManyStepsDoNotFillTheMemory) {
    const auto steps = [](int count) {
        return "u8(1) .. chars(12) .. chars(4) .. chars(4) .. chars(" + std::to_string(count) + ") .. u8(3)";
    };
    // A single report with too many steps is rejected as a whole and not cut short.
    EXPECT_FALSE(personal(steps(200'000)));
    std::string fights;
    for (int fight = 1; fight <= 40; ++fight) {
        fights += ".. u8(0) .. u8(0) .. u64(" + std::to_string(fight) + ")";
        stage.server("reports['000000000000" + std::to_string(fight) + "'] = " + steps(19'000));
    }
    const auto battle = group("u8(40) .. u8(3) .. u16(0) .. u8(0) .. u16(0) .. u8(0)" + fights + " .. u8(3)");
    ASSERT_TRUE(battle);
    size_t kept = 0;
    // A fight can be without a record and then adds nothing. The checks below require that some
    // steps are kept, but that their total for one team battle stays limited.
    for (const BattleReport& fight : battle->fights) kept += fight.record ? fight.record->rounds.size() : 0;
    EXPECT_GT(kept, 0u);
    EXPECT_LT(kept, 500'000u);
}

TEST_F(BattleReports, ATeamBattleContainsTheReportsOfItsFights) {
    // The first byte is the number of fights. Each fight ends with its report id as a u64, and
    // after the result come the rewards, whose gains are pairs of a kind and an amount.
    const auto battle = group(
        "u8(2) .. u8(3) .. counted('A') .. u8(1) .. counted('Zhao,1') .. chars(3) .. counted('B') .. u8(0)"
        ".. u8(0) .. u8(1) .. u64(1) .. u8(0) .. u8(1) .. u64(2) .. u8(4) .. u8(0) .. u8(2) .. u8(1) .. u32(5)"
        ".. u8(2) .. u32(6) .. u16(7) .. u16(8)");
    ASSERT_TRUE(battle);
    EXPECT_EQ(battle->attackerTeams.at(0).name, "Zhao,1");
    ASSERT_EQ(battle->fights.size(), 2u);
    EXPECT_EQ(battle->fights[1].record->attacker.name, "Zhao");
    // The number 2 is filled up with zeros to 13 digits to form the id of the report.
    EXPECT_EQ(battle->fights[1].record->reportId, "0000000000002");
    EXPECT_EQ(battle->rewards.at(0).gains.at(1).amount, 6);
    EXPECT_EQ(battle->rewards.at(0).extraAmount, 8);

    // The last byte is the key of the team and is read as signed, so 200 becomes 200 - 256 = -56.
    // Both teams below have this key, so the map contains one entry.
    const std::string team = "counted('Mei') .. u8(1) .. u8(2) .. u8(3) .. u8(200)";
    const auto next = newGroup("u8(0) .. u8(5) .. u8(1) .. counted('A') .. u8(2) .. " + team + " .. " + team +
                               " .. u8(2) .. counted('B') .. u8(0) .. u8(5)");
    ASSERT_TRUE(next);
    EXPECT_EQ(next->attackerTeams.size(), 1u);
    EXPECT_EQ(next->attackerTeams.at(-56).secondInspiration, 3);
    EXPECT_EQ(next->result, 5);
}

TEST_F(BattleReports, NoFurtherReportsAreRequestedIfTheServerDoesNotReply) {
    for (const bool breaksOff : {false, true}) {
        int asked = 0;
        // Keeps the normal server, which still has to deliver the team battle itself.
        const auto good = Transfer::standIn;
        Transfer::standIn = [&](const WebRequest& request) {
            // The ids of the fights are small numbers filled up with zeros, so their folder is
            // `000000`, while the team battle is in `12ab34`.
            const bool isFight = request.url.find("/000000/") != request.url.npos;
            // Because of the order of the conditions, `asked` counts requests for fights and not
            // the one for the team battle.
            return isFight && ++asked == 1 ? WebReply{0, {}, "", breaksOff} : good(request);
        };
        const std::string fights = ".. u8(0) .. u8(0) .. u64(1) .. u8(0) .. u8(0) .. u64(2) .. u8(3)";
        const auto battle = group("u8(2) .. u8(3) .. u16(0) .. u8(0) .. u16(0) .. u8(0)" + fights);
        // The replacement refers to local variables of this round. It must be removed before the
        // first `ASSERT`, which can leave the function.
        Transfer::standIn = good;
        ASSERT_TRUE(battle);
        ASSERT_EQ(battle->fights.size(), 2u);
        EXPECT_FALSE(battle->fights[0].record);
        EXPECT_EQ(battle->fights[1].record != nullptr, breaksOff);  // only the first report is damaged
        // Without any reply, the second fight is not requested at all. After a broken connection,
        // the client still tries it.
        EXPECT_EQ(asked, breaksOff ? 2 : 1);
    }
}

TEST_F(BattleReports, TheReportOfADuelNamesTheAttackersGeneral) {
    // Only the attacker has a second text, the name of his general, between his level and his
    // health. The level is the lower part of its number, so 0x10005 gives 5.
    const auto battle = duel(
        "counted('Zhao') .. u32(30) .. u32(4) .. u32(0x10005) .. counted('Big Han') .. u32(7) .. u32(8)"
        ".. counted('Mei') .. u32(31) .. u32(3) .. u32(5) .. u32(7) .. u32(9) .. u8(1) .. u32(6) .. u8(3)");
    ASSERT_TRUE(battle);
    EXPECT_EQ(battle->attacker.generalLevel, 5);
    EXPECT_EQ(battle->attacker.generalName, "Big Han");
    EXPECT_EQ(battle->defender.health, 9);
    EXPECT_EQ(battle->actions.size(), 1u);
    EXPECT_EQ(battle->result, 3);
}

TEST_F(BattleReports, ADuelEndsWhenTheLoserHasNoHealthLeft) {
    for (const bool isWon : {false, true}) {
        const auto battle = duel(isWon ? "duel('Ann', 'Bob', true)" : "duel('Ann', 'Bob', false)");
        ASSERT_TRUE(battle);
        int64_t health[] = {battle->attacker.health, battle->defender.health};
        for (size_t i = 0; i < battle->actions.size(); ++i) {
            EXPECT_GT(std::min(health[0], health[1]), 0) << "before " << i;
            // The sides take turns and the attacker begins: action 0 lowers the health of the
            // defender (index 1), action 1 that of the attacker (index 0). Before each action both
            // must still be alive, so nothing may follow the deadly blow.
            health[1 - i % 2] -= battle->actions[i].value;
            EXPECT_LE(battle->actions[i].kind, 5) << "the others look like wounds";
        }
        // `isWon` serves as the index of the loser: true is 1, the defender, and false is 0, the
        // attacker.
        EXPECT_LE(health[isWon], 0);
        EXPECT_GT(health[!isWon], 0);
    }
}

TEST_F(BattleReports, CompressedReportsCanBeRead) {
    // An action takes five bytes, one for its kind and four for its value, so 10,000 actions take
    // up 50,000 bytes.
    const std::string file = std::string(44, '\0') + std::string(50001, '\x07');
    std::string packed(1000, '\0');
    z_stream stream{};
    // Adding 16 to the window size of 15 bits makes zlib write a gzip header and trailer.
    deflateInit2(&stream, 9, Z_DEFLATED, 15 + 16, 8, Z_DEFAULT_STRATEGY);
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(file.data()));
    stream.avail_in = uInt(file.size());
    stream.next_out = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_out = uInt(packed.size());
    // With `Z_FINISH`, one call is enough if the output fits. Any other result would mean that the
    // 1000 bytes were too few.
    ASSERT_EQ(deflate(&stream, Z_FINISH), Z_STREAM_END);
    packed.resize(stream.total_out);
    deflateEnd(&stream);
    std::string script = "'";
    // Writes each byte as a Lua escape with three digits: 7 becomes 1007 and then `\007`. Without
    // the cast, bytes above 127 could be negative and give wrong digits. Each byte takes four
    // characters, so the cut at the end of the test keeps the opening quote and 40 bytes.
    for (const char byte : packed) script += "\\" + std::to_string(1000 + uint8_t(byte)).substr(1);
    const auto battle = duel(script + "'");
    ASSERT_TRUE(battle);
    EXPECT_EQ(battle->actions.size(), 10'000u);
    // A damaged file must not be shown, although its beginning can be unpacked.
    EXPECT_FALSE(duel(script.substr(0, 4 * 40 + 1) + "'"));
}

}  // namespace
