#include "state/challenge_cup.h"

#include <set>

#include "config/game_str.h"
#include "engine/CCScrollView.h"
#include "engine/Clock.h"
#include "engine/Screen.h"
#include "features/challenge_cup/CCChallengeCupDialog.h"
#include "net/messages/challenge_cup.h"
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
    // Captions, which are pictures, too
    static constexpr char Fighting[] = "d718.png", Last64[] = "d720.png", Last8[] = "d719.png";
    // Buttons, whose captions are pictures
    static constexpr char Join[] = "d704.png", HasJoined[] = "d741.png", Dare[] = "d744.png";
    static constexpr char Stake[] = "d706.png", Collect[] = "d705.png", Reports[] = "d703.png";
    static constexpr uint8_t RingCup = CCChallengeCupDialog::Ring, KingsCup = CCChallengeCupDialog::Throne;

    // Sends a fight that "Hua" has lost. `winner` and `report` are Lua expressions.
    static std::string sendsFight(int cup, int round, const std::string& winner, const std::string& report) {
        return fillText(
            "local fight = u8({1}) .. u8(1) .. text(36, {2}) .. u8(2) .. text(36, 'Hua') .. u64({3}) "
            "send(S_2_C_CUP_BATTLE_INFO, u8({0}), text(1800, fight))",
            {to_str(cup), to_str(round), winner, report});
    }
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
        stage.tap(CCPoint{122, 200});  // the first of the last eight players
        tap(Stake);
        tap("OK");
    }
};

TEST_F(ChallengeCups, AfterJoiningTheCupThePlayerSeesTheReplayOfHisFight) {
    openAt(1);
    const uint32_t general = std::exchange(G::allGeneralInfo.mainGeneralId, 0);
    tap(Join);
    expect({"Choose your fighter first"});
    G::allGeneralInfo.mainGeneralId = general;
    tap(Join);
    expect({"You have a place in the cup"});
    stage.run(1.1f);
    expect({HasJoined});
    G::challengeCupInfo.applyTime = {};
    goTo(2);
    stage.run(1);
    expect({Fighting, Last64, "Qian Bo"});
    goTo(3);
    expect({"CChallengeBattleSence"});
    EXPECT_EQ(G::challengeBattles32.size(), 32u);
    EXPECT_EQ(std::ranges::count_if(G::challengePlayers, [](auto& place) { return place.second.has_value(); }), 32);
}

TEST_F(ChallengeCups, ThePlayerTakesTheBeatenOpponentsPlaceInTheFullKingsCup) {
    openAt(1, CCChallengeCupDialog::Throne);
    const char* const rules = "d707.png";
    EXPECT_FALSE(stage.shows(Stake) || stage.shows(rules) || stage.shows(Join));
    tap(Dare);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_DareChallenger>()) << "nobody has been chosen";
    const CCPoint firstPlace{195, 365}, secondPlace{360, 365};
    stage.tap(firstPlace);
    stage.tap(secondPlace);  // this opponent has to rest, so he can't be chosen
    G::challengeKingDareTime.start(2);
    tap(Dare);
    expect({"Rest before you dare again"});
    stage.run(2);
    tap(Dare);
    EXPECT_EQ(stage.lastSent<Packet_C2S_DareChallenger>().place, 0);
    stage.run(0.2f);
    expect({"CCPersonerBattleScene"});
    CCDirector::shared().popScene();
    stage.run(1.2f);
    EXPECT_EQ(G::challengeKingTop64.myPos, 0);
    expect({HasJoined, G::accinfo.roleName.str().c_str()});
    const Packet_S2C_DareChallenger lostHisPlace{.cupType = KingsCup, .side = 1, .result = 1, .reportId = 1};
    arrives(sends(S_2_C_DARE_CHALLENGER, lostHisPlace));
    constexpr int noPlace = 255;
    EXPECT_EQ(G::challengeKingTop64.myPos, noPlace);
    EXPECT_FALSE(G::challengeCupInfo.joined);
}

TEST_F(ChallengeCups, TheServerReportsTheKingsCupAsClosedBetweenItsFinalAndTheNextSignUp) {
    const auto isOpen = [] { return G::kingCupStatus <= 1; };
    EXPECT_TRUE(isOpen());
    openAt(7, CCChallengeCupDialog::Throne);
    goTo(8);
    EXPECT_FALSE(isOpen());
    goTo(1);
    EXPECT_TRUE(isOpen());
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
        tap(CloseDialog);
    }
}

TEST_F(ChallengeCups, AStakeOf5000SilverPays10000IfTheChosenPlayerReachesTheLastFour) {
    openAt(5);
    EXPECT_EQ(stage.lastSent<Packet_C2S_LoadCupBattle>().roundMask, 0b111);  // the first three rounds
    const uint32_t silver = std::exchange(G::charInfo.silver, 4999);
    stakeOnFirst();
    expect({"A stake needs 5000 silver"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_ChipMoney>());
    tap("OK");
    G::charInfo.silver = silver;
    tap("Qian Bo");
    tap(Stake);
    tap("OK");
    expect({"Your stake is placed"});
    tap(Stake);
    expect({"You have staked already"});
    EXPECT_EQ(G::charInfo.silver, silver - 5000);

    goTo(6);
    expect({"c226_2.png"});  // the highlighted slot of the player on whom the test has bet
    tap(Collect);
    tap("OK");
    stage.run(1.1f);
    EXPECT_EQ(G::charInfo.silver, silver + 5000);
    expect({"Your stake pays 10000 silver 0 merit 0 prestige", Stake});

    goTo(8);
    expect({"Your stake pays 10000 silver 0 merit 0 prestige"});
    goTo(1);
    EXPECT_FALSE(stage.shows("Your stake pays 10000 silver 0 merit 0 prestige")) << "that was another cup";
    EXPECT_FALSE(G::challengeCupInfo.staked);
    EXPECT_TRUE(G::challengeBattles8.empty());
}

TEST_F(ChallengeCups, AWinMovesThePlayerToTheNextStage) {
    openAt(1);
    expect({"-"});  // the player's stage, before he has joined
    tap(Join);
    stage.run(1);
    expect({"Last 64"});
    const char* stages[] = {"Last 32", "Last 16"};
    for (int round = 0; round < 2; ++round) {
        arrives(sendsFight(RingCup, round, "player.name", "0"));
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
    tap(Join);
    stage.server("challengeCup.begin(7, 29)");  // one second before step 8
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
    tap(Stake);
    expect({"Stakes open with the last eight"});
    goTo(5);
    tap(Stake);
    EXPECT_FALSE(stage.shows("CCOKDialog")) << "nobody is chosen";
    goTo(6);
    EXPECT_FALSE(stage.shows(Collect)) << "he has neither a place nor a stake";
    tap(Stake);
    expect({"Stakes are closed"});
}

TEST_F(ChallengeCups, StakingCanBeTriedAgainAfterARefusal) {
    openAt(5);
    stage.server(on(C_2_S_CHIP_MONEY, sends(S_2_C_CHIP_MONEY, Packet_S2C_ChipMoney{.result = 1})));
    stakeOnFirst();
    expect({"Your stake was refused"});
    EXPECT_EQ(G::challengeCupInfo.stakedName.str(), "");
    tap(Stake);
    expect({"Stake 5000 silver on the lord whom you have chosen?"});
}

TEST_F(ChallengeCups, TheAlwaysStakeOptionPlacesAtMostOneStakeADay) {
    openAt(1);
    tap({280, 90});  // the box "Always stake"
    tap(CloseDialog);
    const auto silver = [this] { return std::stoi(stage.atServer("player.silver")); };
    const int before = silver();
    for (int cups = 0; cups < 3; ++cups) {
        Clock::advance(245);  // one cup
        stage.run(2);
        EXPECT_EQ(silver(), before - 5000);
    }
}

TEST_F(ChallengeCups, ANewKingsCupDoesNotCancelTheStakeInTheChallengeCup) {
    openAt(5);
    stakeOnFirst();
    const Packet_S2C_ChallengeCupResult signUp{.cupType = KingsCup, .roundTime = {90}, .applyTime = {80}};
    arrives(sends(S_2_C_CHALLENGE_CUP_RESULT, signUp));
    stage.run(1.1f);
    expect({Last8, "Qian Bo"});
    EXPECT_TRUE(G::challengeCupInfo.staked);
    const Packet_S2C_DareChallenger lostHisPlace{.cupType = KingsCup, .side = 1, .result = 1, .reportId = 7};
    arrives(sends(S_2_C_DARE_CHALLENGER, lostHisPlace));
    stage.run(0.5f);
    EXPECT_FALSE(stage.shows("CChallengeBattleSence"));
}

TEST_F(ChallengeCups, EachFightIsListedOnceEvenIfTheServerSendsItTwice) {
    openAt(8);
    // The server sends the fights of all six rounds again.
    arrives(
        "local ringCup, rounds = 0, 63 received(player.link, u32(C_2_S_LOAD_CUP_BATTLE) .. u8(ringCup) .. u8(rounds))");
    EXPECT_FALSE(stage.shows("d708.png"));  // an empty place
    tap(Reports);
    EXPECT_EQ(std::ranges::count(stage.texts(), "Watch"), 63);
    stage.tap(CCPoint{400, 50});  // a row that is scrolled out of sight
    EXPECT_FALSE(stage.shows("CChallengeBattleSence"));
    stage.tap(CCPoint{400, 355});  // a visible row
    expect({"CChallengeBattleSence"});
}

TEST_F(ChallengeCups, TheReportsOfTheKingsCupContainNoFightsOfTheChallengeCup) {
    openAt(8);
    tap(CloseDialog);
    stage.server("unanswered(C_2_S_ENTER_CHALLENGE_CUP)");
    openAt(8, CCChallengeCupDialog::Throne);
    stage.run(14);
    tap(Reports);
    EXPECT_FALSE(stage.shows("Watch"));
}

TEST_F(ChallengeCups, TheDialogCanBeClosedIfTheServerDoesNotReply) {
    stage.server("unanswered(C_2_S_ENTER_CHALLENGE_CUP)");
    openAt(1);
    stage.run(13.2f);
    expect({"The server does not answer"});
    tap(CloseDialog);
    EXPECT_FALSE(stage.shows("CCChallengeCupDialog"));
}

TEST_F(ChallengeCups, ALostRequestIsRepeatedAfter30Seconds) {
    lose(stage, C_2_S_REQUEST_TOP64);
    openAt(1);
    stage.run(Timeout);
    tap(Join);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_JoinChallengeCup>());
    tap(CloseDialog);
    // Let this step begin before the dialog opens. Otherwise the server would send the fights without a request.
    goTo(5);
    lose(stage, C_2_S_LOAD_CUP_BATTLE);
    openAt(5);
    stage.run(Timeout);
    EXPECT_EQ(G::challengeBattles8.size(), 8u);
}

TEST_F(ChallengeCups, TheNumberOfStakesOnAPlayerCarriesOverToTheNextRound) {
    const auto sendsStakes = [](uint8_t cup, uint8_t round, uint32_t count) {
        const Packet_S2C_ChipInCount stakes{.cupType = cup, .status = round, .name = "Hua", .count = count};
        return sends(S_2_C_CHIP_IN_COUNT, stakes);
    };
    const uint8_t unknownRound = 9, unknownCup = 2;
    arrives(sendsStakes(RingCup, 3, 1) + sendsStakes(RingCup, 4, 7) + sendsStakes(RingCup, unknownRound, 2) +
            sendsStakes(unknownCup, 3, 3));
    EXPECT_EQ(G::challengeChipPlayers["Hua"].counts, (std::array<uint32_t, 3>{1, 7, 7}));
    EXPECT_TRUE(G::challengeKingChipPlayers.empty());
}

TEST_F(ChallengeCups, ASecondOpponentCannotBeChallengedBeforeTheReply) {
    G::challengeKingDareTime = {};  // the player may challenge at once
    openAt(1, CCChallengeCupDialog::Throne);
    stage.moveServer(1);
    const CCPoint firstPlace{195, 365}, thirdPlace{525, 365};
    for (const CCPoint opponent : {firstPlace, thirdPlace}) {
        stage.tap(opponent);
        stage.tap(Dare);
        stage.run(0.1f);
    }
    stage.run(3);
    EXPECT_EQ(G::challengeKingTop64.myPos, 0);
}

TEST_F(ChallengeCups, AFightInTheKingsCupIsNotReplayedInTheDialogOfTheChallengeCup) {
    openAt(5);
    arrives(sendsFight(KingsCup, 0, "player.name", "7"));
    stage.run(1);
    EXPECT_FALSE(stage.shows("CChallengeBattleSence") || stage.shows("CCPersonerBattleScene"));
}

TEST_F(ChallengeCups, AFightOfTheKingsCupCanBeReplayedFromTheChat) {
    openAt(5, CCChallengeCupDialog::Throne);
    arrives(sendsFight(KingsCup, 0, "player.name", "battleReport(me(), me(), true)"));
    stage.run(1);
    expect({"CCPersonerBattleScene"});
    CCDirector::shared().popScene();
    stage.run(0.3f);
    tap("d702.png");  // the chat
    tap("View");
    expect({"CCPersonerBattleScene"});
}

TEST_F(ChallengeCups, AStakeGoesToTheChosenPlayerEvenIfTheListOfFightsChanges) {
    openAt(5);
    tap("Qian Bo");
    // Qian Bo has already won a fight of this round. The new fight replaces it, and comes last in the game's list.
    arrives(sendsFight(RingCup, 2, "'Qian Bo'", "7"));
    tap(Stake);
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_ChipMoney>().name.str(), "Qian Bo");
}

TEST_F(ChallengeCups, TheOpenListOfReportsShowsFightsThatArriveLater) {
    stage.server("challengeCup.begin(8)");
    addToScene(make<CCChallengeCupDialog>(CCChallengeCupDialog::Ring));
    stage.run(0.1f);
    stage.moveServer(1);
    for (int frame = 0; frame < 200 && !stage.hasSent<Packet_C2S_LoadCupBattle>(); ++frame) stage.run(0.02f);
    stage.tap(Reports);
    stage.run(3);
    EXPECT_EQ(std::ranges::count(stage.texts(), "Watch"), 63);
}

TEST_F(ChallengeCups, TheListOfReportsKeepsItsScrollPositionWhenNewFightsArrive) {
    openAt(3);
    tap(Reports);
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
