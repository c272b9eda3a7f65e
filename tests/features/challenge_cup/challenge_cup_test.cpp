#include "state/challenge_cup.h"

#include <set>

#include "config/game_str.h"
#include "engine/CCScrollView.h"
#include "engine/Clock.h"
#include "engine/Screen.h"
#include "features/challenge_cup/CCChallengeCupDialog.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "state/ChallengeCup.h"
#include "state/GlobelValue.h"
#include "state/nation.h"
#include "support/lose.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct ChallengeCups : VeteranTest {
    // Opens the cup at a step of the server's schedule. Step 1 is the sign-up. Steps 3 to 7 each follow a round, and 8
    // follows the final.
    void openAt(int step, int mode = CCChallengeCupDialog::Ring) {
        stage.server("challengeCup.begin(" + to_str(step) + ")");
        addToScene(make<CCChallengeCupDialog>(mode));
        stage.run(2.1f);
    }
    void goTo(int step) {
        stage.server("challengeCup.begin(" + to_str(step) + ")");
        stage.run(2.5f);
    }
    void stakeOnFirst() {
        stage.tap(CCPoint{122, 200});
        tap("d706.png");
        tap("OK");
    }
    bool says(const std::string& key) { return stage.shows(game_str("dialog.challenge." + key)); }
};

TEST_F(ChallengeCups, AfterJoiningTheCupThePlayerSeesTheReplayOfHisFight) {
    openAt(1);
    const uint32_t general = std::exchange(G::allGeneralInfo.mainGeneralId, 0);
    tap("d704.png");
    EXPECT_TRUE(says("error6"));
    G::allGeneralInfo.mainGeneralId = general;
    tap("d704.png");
    EXPECT_TRUE(says("text12"));
    stage.run(1.1f);
    expect({"d741.png"});
    G::challengeCupInfo.applyTime = {};
    goTo(2);
    stage.run(1);
    expect({"d718.png", "d720.png", "Qian Bo"});
    goTo(3);
    expect({"CChallengeBattleSence"});
    EXPECT_EQ(G::challengeBattles32.size(), 32u);
    EXPECT_EQ(std::ranges::count_if(G::challengePlayers, [](auto& place) { return place.second.has_value(); }), 32);
}

TEST_F(ChallengeCups, ThePlayerTakesTheBeatenOpponentsPlaceInTheFullKingsCup) {
    openAt(1, CCChallengeCupDialog::Throne);
    EXPECT_FALSE(stage.shows("d706.png") || stage.shows("d707.png") || stage.shows("d704.png"));
    tap("d744.png");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_DareChallenger>()) << "nobody has been chosen";
    stage.tap(CCPoint{195, 365});
    stage.tap(CCPoint{360, 365});  // this opponent has to rest, so he can't be chosen
    G::challengeKingDareTime.start(2);
    tap("d744.png");
    EXPECT_TRUE(says("error2"));
    stage.run(2);
    tap("d744.png");
    EXPECT_EQ(stage.lastSent<Packet_C2S_DareChallenger>().place, 0);
    stage.run(0.2f);
    expect({"CCPersonerBattleScene"});
    CCDirector::shared().popScene();
    stage.run(1.2f);
    EXPECT_EQ(G::challengeKingTop64.myPos, 0);
    expect({"d741.png", G::accinfo.roleName.str().c_str()});
    arrives("send(S_2_C_DARE_CHALLENGER, u8(1), u8(1), u8(1), u64(1), u32(0))");
    EXPECT_EQ(G::challengeKingTop64.myPos, 255);
    EXPECT_FALSE(G::challengeCupInfo.joined);
}

TEST_F(ChallengeCups, TheServerReportsTheKingsCupAsClosedBetweenItsFinalAndTheNextSignUp) {
    EXPECT_LE(G::kingCupStatus, 1);
    openAt(7, CCChallengeCupDialog::Throne);
    goTo(8);
    EXPECT_GT(G::kingCupStatus, 1);
    goTo(1);
    EXPECT_LE(G::kingCupStatus, 1);
}

TEST_F(ChallengeCups, EachNewRoundAppearsInTheOpenDialog) {
    for (const int mode : {CCChallengeCupDialog::Ring, CCChallengeCupDialog::Throne}) {
        openAt(3, mode);
        std::set<std::string> players;
        for (const ChallengeBattleInfo& fight : ChallengeCup::of(mode)->fightsOf(0))
            players.insert({fight.winnerName.str(), fight.loserName.str()});
        players.erase("");
        const auto shown = [&] {
            const auto names = std::ranges::count_if(stage.texts(), [&](auto& text) { return players.contains(text); });
            return names - (mode == CCChallengeCupDialog::Ring);  // the ring also shows the name of the cup's holder
        };
        // First, a list shows the players who are left: 32, then 16. Then a bracket shows the last 8, and each round
        // adds the names of its winners: 4, 2 and 1.
        std::vector<long> counts{shown()};
        for (const int step : {4, 5, 6, 7, 8}) {
            goTo(step);
            stage.run(1);
            counts.push_back(shown());
        }
        EXPECT_EQ(counts, (std::vector<long>{32, 16, 8, 12, 14, 15})) << mode;
        tap("c52_1.png");
    }
}

TEST_F(ChallengeCups, AStakeOf5000SilverPays10000IfTheChosenPlayerReachesTheLastFour) {
    openAt(5);
    EXPECT_EQ(stage.lastSent<Packet_C2S_LoadCupBattle>().roundMask, 7);
    const uint32_t silver = std::exchange(G::charInfo.silver, 4999);
    stakeOnFirst();
    EXPECT_TRUE(says("text19"));
    EXPECT_FALSE(stage.hasSent<Packet_C2S_ChipMoney>());
    tap("OK");
    G::charInfo.silver = silver;
    tap("Qian Bo");
    tap("d706.png");
    tap("OK");
    EXPECT_TRUE(says("text14"));
    tap("d706.png");
    EXPECT_TRUE(says("text37"));
    EXPECT_EQ(G::charInfo.silver, silver - 5000);

    goTo(6);
    expect({"c226_2.png"});  // the highlighted slot of the player on whom the test has bet
    tap("d705.png");
    tap("OK");
    stage.run(1.1f);
    EXPECT_EQ(G::charInfo.silver, silver + 5000);
    expect({"Your stake pays 10000 silver 0 merit 0 prestige", "d706.png"});

    goTo(8);
    expect({"Your stake pays 10000 silver 0 merit 0 prestige"});
    goTo(1);
    EXPECT_FALSE(stage.shows("Your stake pays 10000 silver 0 merit 0 prestige")) << "that was another cup";
    EXPECT_FALSE(G::challengeCupInfo.staked);
    EXPECT_TRUE(G::challengeBattles8.empty());
}

TEST_F(ChallengeCups, AWinMovesThePlayerToTheNextStage) {
    openAt(1);
    expect({"-"});
    tap("d704.png");
    stage.run(1);
    expect({"Last 64"});
    const char* stages[] = {"Last 32", "Last 16"};
    for (int round = 0; round < 2; ++round) {
        arrives(
            fillText(R"(local fight = u8({0}) .. u8(1) .. text(36, player.name) .. u8(2) .. text(36, "Hua") .. u64(0)
                   send(S_2_C_CUP_BATTLE_INFO, u8(0), u16(#fight), fight, ("\0"):rep(1800 - #fight)))",
                     {to_str(round)}));
        stage.run(1);
        Screen::find("CChallengeBattleSence").node->removeFromParent();  // closes the replay of the fight
        stage.run(1);
        expect({stages[round]});
    }
    goTo(8);
    goTo(1);
    expect({"-"});
}

TEST_F(ChallengeCups, AfterTheFinalTheDialogShowsTheWinsOfTheNewCupHolder) {
    openAt(1);
    expect({"Qian Bo", "3 won"});
    tap("d704.png");
    stage.server("challengeCup.begin(7, 29)");
    stage.run(3);
    EXPECT_EQ(stage.atServer("player.cupHolder.name .. player.cupHolder.wins"), "veteran1");
    expect({"1 won"});
}

TEST_F(ChallengeCups, TheOpenDialogShowsTheCupHoldersNewWinsOnTheNextDay) {
    stage.moveServer(0);
    Clock::advance(19 * 3600 - 10);  // ten seconds before the new day begins
    stage.run(1);
    openAt(3);
    const auto players = [&] {
        return std::ranges::count_if(stage.texts(),
                                     [](auto& text) { return ChallengeCup::of(0)->playerPos.contains(text); });
    };
    const auto before = players();
    EXPECT_GT(before, 30);
    stage.server("player.cupHolder.wins = 9");
    Clock::advance(10);
    stage.run(3);
    expect({"9 won"});
    EXPECT_EQ(players(), before);
}

TEST_F(ChallengeCups, StakesAreRefusedUnlessEightPlayersAreLeft) {
    openAt(4);
    tap("d706.png");
    EXPECT_TRUE(says("text16"));
    goTo(5);
    tap("d706.png");
    EXPECT_FALSE(stage.shows("CCOKDialog")) << "nobody is chosen";
    goTo(6);
    EXPECT_FALSE(stage.shows("d705.png")) << "he has neither a place nor a stake";
    tap("d706.png");
    EXPECT_TRUE(says("text17"));
}

TEST_F(ChallengeCups, StakingCanBeTriedAgainAfterARefusal) {
    openAt(5);
    stage.server("on(C_2_S_CHIP_MONEY, function() send(S_2_C_CHIP_MONEY, u8(0), u8(1)) end)");
    stakeOnFirst();
    EXPECT_TRUE(says("text15"));
    EXPECT_EQ(G::challengeCupInfo.stakedName.str(), "");
    tap("d706.png");
    EXPECT_TRUE(says("text42"));
}

TEST_F(ChallengeCups, TheAlwaysStakeOptionPlacesAtMostOneStakeADay) {
    openAt(1);
    tap({280, 90});
    tap("c52_1.png");
    const auto silver = [this] { return std::stoi(stage.atServer("player.silver")); };
    const int before = silver();
    for (int cups = 0; cups < 3; ++cups) {
        Clock::advance(245);
        stage.run(2);
        EXPECT_EQ(silver(), before - 5000);
    }
}

TEST_F(ChallengeCups, ANewKingsCupDoesNotCancelTheStakeInTheChallengeCup) {
    openAt(5);
    stakeOnFirst();
    arrives("send(S_2_C_CHALLENGE_CUP_RESULT, u8(1), u8(0), u32(0), u32(90), u32(80), u32(0))");
    stage.run(1.1f);
    expect({"d719.png", "Qian Bo"});
    EXPECT_TRUE(G::challengeCupInfo.staked);
    arrives("send(S_2_C_DARE_CHALLENGER, u8(1), u8(1), u8(1), u64(7), u32(0))");
    stage.run(0.5f);
    EXPECT_FALSE(stage.shows("CChallengeBattleSence"));
}

TEST_F(ChallengeCups, EachFightIsListedOnceEvenIfTheServerSendsItTwice) {
    openAt(8);
    // the server sends all fights a second time
    arrives("received(player.link, u32(C_2_S_LOAD_CUP_BATTLE) .. u8(0) .. u8(63))");
    EXPECT_FALSE(stage.shows("d708.png"));
    tap("d703.png");
    EXPECT_EQ(std::ranges::count(stage.texts(), "Watch"), 63);
    stage.tap(CCPoint{400, 50});  // a row that is scrolled out of sight
    EXPECT_FALSE(stage.shows("CChallengeBattleSence"));
    stage.tap(CCPoint{400, 355});
    expect({"CChallengeBattleSence"});
}

TEST_F(ChallengeCups, TheReportsOfTheKingsCupContainNoFightsOfTheChallengeCup) {
    openAt(8);
    tap("c52_1.png");
    stage.server("unanswered(C_2_S_ENTER_CHALLENGE_CUP)");
    openAt(8, CCChallengeCupDialog::Throne);
    stage.run(14);
    tap("d703.png");
    EXPECT_FALSE(stage.shows("Watch"));
}

TEST_F(ChallengeCups, TheDialogCanBeClosedIfTheServerDoesNotReply) {
    stage.server("unanswered(C_2_S_ENTER_CHALLENGE_CUP)");
    openAt(1);
    stage.run(13.2f);
    EXPECT_TRUE(stage.shows(game_str("notice.socket.error4")));
    tap("c52_1.png");
    EXPECT_FALSE(stage.shows("CCChallengeCupDialog"));
}

TEST_F(ChallengeCups, ALostRequestIsRepeatedAfter30Seconds) {
    lose(stage, C_2_S_REQUEST_TOP64);
    openAt(1);
    stage.run(31);
    tap("d704.png");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_JoinChallengeCup>());
    tap("c52_1.png");
    // Let this step begin before the dialog opens. Otherwise the server would send the fights without a request.
    goTo(5);
    lose(stage, C_2_S_LOAD_CUP_BATTLE);
    openAt(5);
    stage.run(31);
    EXPECT_EQ(G::challengeBattles8.size(), 8u);
}

TEST_F(ChallengeCups, TheNumberOfStakesOnAPlayerCarriesOverToTheNextRound) {
    arrives(
        R"(send(S_2_C_CHIP_IN_COUNT, u8(0), u8(3), text(36, "Hua"), u32(1)) send(S_2_C_CHIP_IN_COUNT, u8(0), u8(4), text(36, "Hua"), u32(7))
               send(S_2_C_CHIP_IN_COUNT, u8(0), u8(9), text(36, "Hua"), u32(2)) send(S_2_C_CHIP_IN_COUNT, u8(2), u8(3), text(36, "Hua"), u32(3)))");
    EXPECT_EQ(G::challengeChipPlayers["Hua"].counts, (std::array<uint32_t, 3>{1, 7, 7}));
    EXPECT_TRUE(G::challengeKingChipPlayers.empty());
}

TEST_F(ChallengeCups, ASecondOpponentCannotBeChallengedBeforeTheReply) {
    G::challengeKingDareTime = {};  // the player may challenge at once
    openAt(1, CCChallengeCupDialog::Throne);
    stage.moveServer(1);
    for (const float x : {195.f, 525.f}) {
        stage.tap(CCPoint{x, 365});
        stage.tap("d744.png");
        stage.run(0.1f);
    }
    stage.run(3);
    EXPECT_EQ(G::challengeKingTop64.myPos, 0);
}

TEST_F(ChallengeCups, AFightInTheKingsCupIsNotReplayedInTheDialogOfTheChallengeCup) {
    openAt(5);
    arrives(R"(local fight = u8(0) .. u8(1) .. text(36, player.name) .. u8(2) .. text(36, "Hua") .. u64(7)
               send(S_2_C_CUP_BATTLE_INFO, u8(1), u16(#fight), fight, ("\0"):rep(1800 - #fight)))");
    stage.run(1);
    EXPECT_FALSE(stage.shows("CChallengeBattleSence") || stage.shows("CCPersonerBattleScene"));
}

TEST_F(ChallengeCups, AFightOfTheKingsCupCanBeReplayedFromTheChat) {
    openAt(5, CCChallengeCupDialog::Throne);
    arrives(
        R"(local fight = u8(0) .. u8(1) .. text(36, player.name) .. u8(2) .. text(36, "Hua") .. u64(battleReport(me(), me(), true))
               send(S_2_C_CUP_BATTLE_INFO, u8(1), u16(#fight), fight, ("\0"):rep(1800 - #fight)))");
    stage.run(1);
    expect({"CCPersonerBattleScene"});
    CCDirector::shared().popScene();
    stage.run(0.3f);
    tap("d702.png");
    tap("View");
    expect({"CCPersonerBattleScene"});
}

TEST_F(ChallengeCups, AStakeGoesToTheChosenPlayerEvenIfTheListOfFightsChanges) {
    openAt(5);
    tap("Qian Bo");
    // Qian Bo has already won a fight of this round. The new fight replaces it, and comes last in the game's list.
    arrives(R"(local fight = u8(2) .. u8(1) .. text(36, "Qian Bo") .. u8(2) .. text(36, "Hua") .. u64(7)
               send(S_2_C_CUP_BATTLE_INFO, u8(0), u16(#fight), fight, ("\0"):rep(1800 - #fight)))");
    tap("d706.png");
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_ChipMoney>().name.str(), "Qian Bo");
}

TEST_F(ChallengeCups, TheOpenListOfReportsShowsFightsThatArriveLater) {
    stage.server("challengeCup.begin(8)");
    addToScene(make<CCChallengeCupDialog>(CCChallengeCupDialog::Ring));
    stage.run(0.1f);
    stage.moveServer(1);
    for (int frame = 0; frame < 200 && !stage.hasSent<Packet_C2S_LoadCupBattle>(); ++frame) stage.run(0.02f);
    stage.tap("d703.png");
    stage.run(3);
    EXPECT_EQ(std::ranges::count(stage.texts(), "Watch"), 63);
}

TEST_F(ChallengeCups, TheListOfReportsKeepsItsScrollPositionWhenNewFightsArrive) {
    openAt(3);
    tap("d703.png");
    const auto count = [&] { return std::ranges::count(stage.texts(), "Watch"); };
    EXPECT_EQ(count(), 32);
    dragVia({400, 200}, {400, 230}, {400, 260});
    stage.run(2);
    const auto scrolled = [] {
        for (const CCNode* child : Screen::find("CCChallengeBattleDialog").node->getChildren())
            if (auto* list = dynamic_cast<const CCScrollView*>(child))
                return list->getContentOffset().y - list->minOffset().y;
        return 0.f;
    };
    const float before = scrolled();
    EXPECT_GT(before, 50);
    goTo(4);
    EXPECT_EQ(count(), 48);
    EXPECT_NEAR(scrolled(), before, 1);
}

}  // namespace
