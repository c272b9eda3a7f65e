// Tests the battles of the sample server.
#include "state/battles.h"

#include "net/messages/character.h"
#include "state/campaign.h"
#include "state/formations.h"
#include "state/GlobelValue.h"
#include "state/medals.h"
#include "support/PlayerTest.h"

namespace {

// Runs Lua scripts in the sample server and compares its state with the state that the game has
// learned from its messages.
struct Battles : PlayerTest {
    // The expression must give text that begins with a whole number, because `std::stoll` throws
    // otherwise.
    int64_t atServer(const char* number) { return std::stoll(stage.atServer(number)); }
    // Creates the sample player "veteran" again, gives each of his generals this fight force, and runs the script.
    void fight(int force, const char* script) {
        // The old player must be forgotten before the login, so that losses and progress from an
        // earlier battle don't carry over.
        stage.server("forget('veteran')");
        logIn("veteran");
        // `men` and `victories` are global in Lua, so expressions in later calls can compare them
        // with the state after the battle. They must be set before `script` runs. `files` is
        // emptied so that it holds only the reports of this battle.
        arrives("player.orders, files = 100, '' generalForce = function() return " + std::to_string(force) +
                " end men, victories = player.soldiers, done(Task.Victory) " + script);
        // Some battles aren't fought at once. The league's, for example, is only made due by its
        // script and starts while this time passes.
        stage.run(2);
        stage.server("player = players.veteran");
    }
};

TEST_F(Battles, AreWonByTheStrongerSide) {
    // Replaces the server's function with one that also collects the bytes of each report in
    // `files`, and then calls the former one. `files` may still be nil if a report comes before
    // the first call of `fight`.
    stage.server(R"(local keep = fileReport
        function fileReport(bytes) files = (files or '') .. bytes return keep(bytes) end)");
    // Each script leads the player into one kind of battle. Many send a message that creates the
    // server's tables, then write a rival, a place or a time into them, and only then attack. The
    // order matters, since the attack relies on these values.
    constexpr struct {
        const char *kind, *script;
    } cases[] = {
        {"campaign", "asks(C_2_S_REQUEST_BATTLE_PVE, u8(0), u32(99), u32(1), u8(1), u8(1))"},
        {"hard campaign", "asks(C_2_S_REQUEST_BATTLE_HARD_PVE, u32(10001), u32(3), u8(0))"},
        {"elite campaign", "asks(C_2_S_ELITE_INSTANCE_ATTACK, u32(6), u8(1))"},
        {"stolen library", "asks(C_2_S_REQUEST_BATTLE_HARD_PVE, u32(147), u32(1), u8(0))"},
        {"a neighbour", "asks(C_2_S_REQUEST_BATLE_PVP, text(36, 'Ma Chao'))"},
        {"a field", "asks(C_2_S_REQUEST_OOCCUPY_RES, u32(1), u32(1), u8(1))"},
        {"arena",
         "player.arena.used = 0 "
         "asks(C_2_S_ATHLETICS_CHALLENGE_PLAYER, text(48), text(36, lords[14].name))"},
        {"tower",
         "asks(C_2_S_ENTER_TRIALS_TOWER, u8(0), u32(100)) "
         "asks(C_2_S_ATTACK_TRIALS_TOWER_NPC, u32(100), u32(1))"},
        {"ancient city",
         "asks(C_2_S_ANCIENT_CITY_ENTER_SCENE, u16(1), u8(1), u8(0)) player.ancientRun.stage = 5 "
         "asks(C_2_S_ANCIENT_CITY_ATTACK)"},
        {"ancient battle",
         "asks(C_2_S_CROSS_INSTANCE_ENTER) asks(C_2_S_CROSS_INSTANCE_LOOKUP, u32(0)) "
         "asks(C_2_S_CROSS_INSTANCE_ATTACK, u32(0))"},
        {"king's cup", "challengeCup.begin() asks(C_2_S_DARE_CHALLENGER, u8(1), u8(3))"},
        {"pirates",
         "asks(C_2_S_SEA_AGGRESSION_LOAD_MAIN_INFO) player.raid.waves[1] = { row = 0, lands = now() + 9, sunk = {} } "
         "asks(C_2_S_SEA_AGGRESSION_ATTACK_PIRATE, u32(0), u32(0))"},
        {"robbers",
         "for step = 0, 23 do player.travel.step, player.travel.isDone = step, false "
         "asks(C_2_S_TRAVEL_BATTLE, u8(4)) end"},
        {"a soul star", "grant(Souls, 1000) asks(C_2_S_GENERAL_SOUL_ATTACK, u32(5), u8(0))"},
        {"prison", R"(asks(C_2_S_KNIGHT_TOWER_TEAM_CREATE, u32(1), u32(0), u8(0)) local team = player.prisonTeam
            team.endsAt, team.damage, team.attacks, team.isWalking = now() + 99, 700, 0, true asks(C_2_S_KNIGHT_TOWER_TEAM_ATTACK))"},
        {"league", R"(local league = player.league
            league.state, league.due, league.opponent, league.formation = 2, now(), 14, { generals = { { id = 1 } } })"},
        {"scourge", R"(local war = player.worldWar
            war.orders, war.scourges[1] = 20, { city = 1, event = 1 } asks(C_2_S_WORLD_CITY_BATTLE_SCOURGE, u32(1), u32(0)))"},
        {"a resource point", R"(local war = player.worldWar
            war.lord, war.bases[1] = 1, { city = 1, point = 1 } asks(C_2_S_WORLD_CITY_BASE_OCCUPY, u32(1), u32(2)))"},
        {"city battle", R"(asks(C_2_S_CITY_DEFENSE_BATTLE_RE_ENTER) local lords = player.defence.battle.lords
            for _, lord in ipairs(lords) do lord.restsUntil = lord.isMe and 0 or now() + 999 end
            lords[1].tile, lords[2].tile = '8,7', '9,7' asks(C_2_S_CITY_DEFENSE_BATTLE_MOVE, u8(9), u8(7)))"},
        {"between servers", R"(asks(C_2_S_CROSS_SERVER_BATTLE_ATTEND) local battle = player.crossBattle
            battle.standStill, battle.armies[8].country = true, battle.armies[1].country % 3 + 1
            placeInCrossBattle(1, 4, 5, 6) placeInCrossBattle(8, 4, 5, 7)
            asks(C_2_S_CROSS_SERVER_BATTLE_MOVE, u8(4), u8(5), u8(6), u8(4), u8(5), u8(7)))"},
    };
    for (const auto& [kind, script] : cases)
        for (const bool isStrong : {false, true}) {
            SCOPED_TRACE(std::string(kind) + (isStrong ? ", strong" : ", weak"));
            // A general's force is 60 or 20000, so far apart that it alone decides each of these
            // battles.
            fight(isStrong ? 20000 : 60, script);
            // `isStrong` counts as 1 or 0 here. So a victory must be counted exactly once, and a
            // defeat not at all.
            EXPECT_EQ(atServer("done(Task.Victory) - victories"), isStrong);
            // The winner must lose soldiers, too.
            EXPECT_GT(atServer("men - player.soldiers"), 0);
            EXPECT_EQ(GlobelValue::charInfo.soldiers, atServer("player.soldiers"));
            // The recording must contain the outcome and how many soldiers the attacker has lost.
            EXPECT_EQ(stage.atServer("files:find(u8(99) .. u8(" + std::string(isStrong ? "3" : "4") +
                                     ") .. u32(men - player.soldiers), 1, true) ~= nil"),
                      "true");
        }
}

TEST_F(Battles, ABossThatSurvivesAnAttackKillsOnlyFewSoldiers) {
    // In the prison, `damage` starts at 0 here, while the test above starts it at 700. So the boss
    // has all his strength left and survives the attack.
    constexpr struct {
        const char *kind, *script;
    } cases[] = {
        {"prison",
         R"(asks(C_2_S_KNIGHT_TOWER_TEAM_CREATE, u32(1), u32(0), u8(0)) local team = player.prisonTeam
            team.endsAt, team.damage, team.attacks, team.isWalking = now() + 99, 0, 0, true
                asks(C_2_S_KNIGHT_TOWER_TEAM_ATTACK))"},
        {"world boss", "asks(C_2_S_CROSS_SERVER_WORLD_BOSS_ATTACK)"},
    };
    for (const auto& [kind, script] : cases) {
        SCOPED_TRACE(kind);
        fight(60, script);
        const int64_t lost = atServer("men - player.soldiers");
        EXPECT_GT(lost, 0);
        // The loss must stay below a fifth of the soldiers of all fighting generals. If they lead
        // 1000 together, fewer than 200 may fall. The double parentheses keep only the first
        // result of `fighting()`.
        EXPECT_LT(lost, atServer("(function() local sum = 0 for _, one in ipairs((fighting())) do "
                                 "sum = sum + soldiersOf(one) end return math.floor(sum / 5) end)()"));
        EXPECT_EQ(GlobelValue::charInfo.soldiers, atServer("player.soldiers"));
    }
}

TEST_F(Battles, APlayerWithTooFewSoldiersLosesUntilHeDraftsMore) {
    arrives("player.soldiers = 30 sendStocks()");
    const char* const attack = "asks(C_2_S_REQUEST_BATTLE_PVE, u8(0), u32(1), u32(3), u8(1), u8(1))";
    arrives(attack);
    EXPECT_EQ(stage.atServer("holds(player.passed[1], 3)"), "false");
    EXPECT_LT(GlobelValue::charInfo.soldiers, 30u);
    // The mail names the 30 soldiers from before the battle, not the number left after it.
    EXPECT_EQ(stage.atServer("player.mails[1].text:match('only (%d+) soldiers')"), "30");
    arrives("player.soldiers = 0 sendStocks()");
    // An accepted attack brings a new report. So a changed id shows that the battle has taken
    // place, even though it can't be won.
    const std::string lastBattle = GlobelValue::reportId;
    // The game asks the player before he attacks without soldiers. So the server must accept the attack.
    arrives(attack);
    EXPECT_NE(GlobelValue::reportId, lastBattle);
    arrives("asks(C_2_S_DRAFT, u8(0), u32(10000))");
    // The draft starts from 0 soldiers, so the stock equals the drafted amount.
    EXPECT_EQ(GlobelValue::charInfo.soldiers, 10000u);
    arrives(attack);
    EXPECT_EQ(stage.atServer("holds(player.passed[1], 3)"), "true");
}

TEST_F(Battles, AnAttackWithAnEmptyFormationIsRefused) {
    // The stocks are noted in a script of their own, before the attack, so that the last check can
    // show that the refusal costs neither soldiers nor orders.
    arrives("player.formations[1].places = {} men, orders = player.soldiers, owned(Orders)");
    arrives("asks(C_2_S_REQUEST_BATTLE_PVE, u8(0), u32(1), u32(3), u8(1), u8(1))");
    EXPECT_TRUE(GlobelValue::s2c_msg[S_2_C_BATTLE_FAILED]);
    EXPECT_EQ(GlobelValue::battleFailed.reason, 1);
    EXPECT_EQ(stage.atServer("player.soldiers == men and owned(Orders) == orders"), "true");
}

// Until the city reaches level 16, the generals fight with all their soldiers, even if the city has none to replace the
// fallen.
TEST_F(Battles, BelowCityLevel16ThePlayerCanWinWithoutSoldiers) {
    const char* const attack = "asks(C_2_S_REQUEST_BATTLE_PVE, u8(0), u32(1), u32(3), u8(1), u8(1))";
    // Level 16 must come first. The victory at level 15 marks the army as beaten for good, and the
    // check for level 16 would then find it beaten as well.
    for (const int level : {16, 15}) {
        arrives("building(0).level, player.soldiers = " + std::to_string(level) + ", 0 " + attack);
        EXPECT_EQ(stage.atServer("holds(player.passed[1], 3)"), level == 15 ? "true" : "false") << level;
    }
}

TEST_F(Battles, ABeginnerGetsSoldiersForTwoBattlesWhenHisCityReachesLevel16) {
    logIn("beginner");
    // The city is one level short, with no soldiers and enough silver to build. The generals 1 to
    // 4 take the places 3 to 6 of the formation. Since the stock starts at 0, all soldiers counted
    // below come from the rise to level 16.
    arrives(R"(building(0).level, player.soldiers, player.silver = 15, 0, 1e7
        for id = 1, 4 do
            player.generals[id] = newGeneral(id, 16)
            player.formations[1].places[id + 2] = id
        end
        asks(C_2_S_CITY_LVLUP, u32(0)))");
    // Adds up the soldiers of all fighting generals, which is the most that one battle can cost.
    // If they lead 4000, the player must have received more than 8000.
    const int64_t ranks = atServer(
        "(function() local sum = 0 for _, one in ipairs((fighting())) do "
        "sum = sum + soldiersOf(one) end return sum end)()");
    EXPECT_EQ(atServer("building(0).level"), 16);
    EXPECT_GT(GlobelValue::charInfo.soldiers, 2 * ranks);
}

// A beginner meets these campaigns while his city rises from level 16 on.
TEST_F(Battles, FromCityLevel16OnABeginnerMustStrengthenHisGeneralsToWin) {
    // Each row names a campaign, the level of all buildings, the number of generals, and the level
    // that they and their equipment need to win.
    constexpr struct {
        int campaign, city, generals, level;
    } cases[] = {{13, 16, 3, 14}, {17, 20, 4, 14}, {18, 22, 4, 16}, {19, 24, 4, 18}};
    logIn("beginner");
    for (const auto& [campaign, city, generals, level] : cases)
        for (const bool isTrained : {false, true}) {
            // The last value is 5 for untrained generals. For the first row, this gives "13, 16,
            // 3, 5" and then "13, 16, 3, 14".
            const std::string values = std::to_string(campaign) + ", " + std::to_string(city) + ", " +
                                       std::to_string(generals) + ", " + std::to_string(isTrained ? level : 5);
            // Items and formation are emptied, so nothing from the round before helps. Above level
            // 5, each general gets the items 34 to 39. At level 5 the loop ends at 0 and gives
            // none. The 50000 soldiers are there so that strength decides and not a lack of men.
            arrives("local campaign, city, generals, level = " + values + R"(
                for _, one in ipairs(player.buildings) do one.level = city end
                player.soldiers, player.items, player.formations[1].places = 50000, {}, {}
                for place, id in ipairs { 1, 24, 285, 1050 } do
                    if place > generals then break end
                    player.generals[id], player.formations[1].places[place] = newGeneral(id, level), id
                    for itemId = 34, level > 5 and 39 or 0 do newItem(itemId, { general = id, level = level }) end
                end
                asks(C_2_S_REQUEST_BATTLE_PVE, u8(0), u32(campaign), u32(1), u8(1), u8(1)))");
            EXPECT_EQ(stage.atServer("holds(player.passed[" + std::to_string(campaign) + "] or {}, 1)"),
                      isTrained ? "true" : "false")
                << values;
        }
}

TEST_F(Battles, ThePlayerGetsAMedalForHisFiftiethVictory) {
    // Brings the count to exactly 49, whatever the player has won before: after 12 victories, it
    // adds 37. The medals are requested first, because `at(1)` throws if the game doesn't know the
    // medal.
    arrives("asks(C_2_S_MEDAL_INFO) did(Task.Victory, 49 - done(Task.Victory))");
    EXPECT_NE(GlobelValue::medalMap.at(1)->slot, 0);
    arrives("did(Task.Victory)");
    // The slot becomes 0 when the medal is won, so any other value means that it is still missing.
    EXPECT_EQ(GlobelValue::medalMap.at(1)->slot, 0);
}

}  // namespace
