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

// The schedule of both cups. After the sign-up, 64 players fight, and half of them are left after each round.
enum Step { SignUp = 1, Last64, Last32, Last16, Last8, Last4, Last2, Closed };

// There are two cups: the challenge cup and the king's cup.
struct ChallengeCups : VeteranTest {
    // Captions and buttons that are pictures
    static constexpr char FightingCaption[] = "d718.png", OutCaption[] = "d742.png", Last64Caption[] = "d720.png",
                          Last8Caption[] = "d719.png";
    static constexpr char Join[] = "d704.png", HasJoined[] = "d741.png", Dare[] = "d744.png";
    static constexpr char Stake[] = "d706.png", Collect[] = "d705.png", Reports[] = "d703.png", Rules[] = "d707.png";
    // The replays of fights in the two cups
    static constexpr char ChallengeCupReplay[] = "CChallengeBattleSence", KingsCupReplay[] = "CCPersonerBattleScene";

    static constexpr uint8_t ChallengeCupId = CCChallengeCupDialog::Ring, KingsCupId = CCChallengeCupDialog::Throne;
    // The dialog waits this many seconds for its data. Then it reports that the server doesn't answer.
    static constexpr float UntilNoAnswer = 14;

    // Sends the result of a fight. The first round is 0, and `report` is the number of the fight's replay.
    static std::string sendsFight(int cup, int round, const std::string& winner, uint64_t report = 7,
                                  const std::string& loser = "Hua") {
        return fillText(
            "local round, report, country = {1}, {3}, u8(1) "
            "local winner, loser = country .. text(36, '{2}'), country .. text(36, '{4}') "
            "send(S_2_C_CUP_BATTLE_INFO, u8({0}), text(1800, u8(round) .. winner .. loser .. u64(report)))",
            {to_str(cup), to_str(round), winner, to_str(report), loser});
    }
    // Somebody has challenged the player in the king's cup, and beaten him.
    static std::string sendsLossOfPlace() {
        const uint8_t wasChallenged = 1, hasLost = 1;
        const Packet_S2C_DareChallenger defeat{
            .cupType = KingsCupId, .side = wasChallenged, .result = hasLost, .reportId = 7};
        return sends(S_2_C_DARE_CHALLENGER, defeat);
    }
    // Both cups reached this step `ago` seconds ago.
    static std::string begins(Step step, int ago = 0) {
        return "challengeCup.begin(" + to_str(int(step)) + "," + to_str(ago) + ")";
    }
    // Opens the dialog of a cup that has just reached this step.
    void openAt(Step step, int cup = ChallengeCupId) {
        stage.server(begins(step));
        addToScene(make<CCChallengeCupDialog>(cup));
        stage.run(2.1f);
    }
    void goTo(Step step) {
        stage.server(begins(step));
        stage.run(2.5f);
    }
    void waitForUpdate() { stage.run(1.1f); }  // the dialog updates once per second
    void join() {
        tap(Join);
        waitForUpdate();
    }
    const std::string ownName = G::accinfo.roleName.str();
    // Lets the player win a fight of this round, and closes its replay.
    void winFight(int round) {
        arrives(sendsFight(ChallengeCupId, round, ownName));
        stage.run(1);
        Screen::find(ChallengeCupReplay).node->removeFromParent();
        stage.run(1);
    }
};

TEST_F(ChallengeCups, APlayerMustChooseAFighterBeforeHeCanJoin) {
    openAt(SignUp);
    G::allGeneralInfo.mainGeneralId = 0;
    tap(Join);
    expect({"Choose your fighter first"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_JoinChallengeCup>());
    tap("Choose");  // opens the list of his generals
    tap("Cai Ying");
    tap("Choose");
    expect({"Strength 72"});
    tap(Join);
    expect({"You have a place in the cup"});
}

TEST_F(ChallengeCups, TheJoinButtonShowsThatThePlayerHasJoined) {
    openAt(SignUp);
    expect({"00:00:59"});                      // left of the 60 seconds for the sign-up
    EXPECT_TRUE(stage.mentions("Strength "));  // of the player's fighter
    tap(Join);
    expect({"You have a place in the cup"});
    waitForUpdate();
    expect({HasJoined});
}

TEST_F(ChallengeCups, AfterTheSignUpTheDialogShowsThatThePlayerFights) {
    openAt(SignUp);
    join();
    Clock::advance(60);  // the duration of the sign-up
    stage.run(1);
    expect({FightingCaption, Last64Caption});
}

TEST_F(ChallengeCups, ThePlayerSeesTheReplayOfHisFightInTheFirstRound) {
    openAt(SignUp);
    join();
    goTo(Last32);  // the first round is over
    expect({ChallengeCupReplay});
}

TEST_F(ChallengeCups, AWinMovesThePlayerToTheNextStage) {
    openAt(SignUp);
    join();
    expect({"Last 64"});
    winFight(0);
    expect({"Last 32"});
    winFight(1);
    expect({"Last 16"});
}

TEST_F(ChallengeCups, APlayerWhoHasLostAFightIsOut) {
    openAt(SignUp);
    join();
    goTo(Last32);
    expect({FightingCaption});
    arrives(sendsFight(ChallengeCupId, 1, "Hua", 7, ownName));
    waitForUpdate();
    expect({OutCaption});
}

TEST_F(ChallengeCups, AmongTheLastFourThePlayerCanCollectTheRewardOfThisStage) {
    openAt(SignUp);
    join();
    stage.server(begins(Last4));
    stage.run(3);
    Screen::find(ChallengeCupReplay).node->removeFromParent();  // his last fight
    tap(Collect);
    tap("OK");
    expect({"You reached: Last 4,You receive 10000 silver 500 merit 20 gold 200 prestige"});
}

TEST_F(ChallengeCups, TheRulesListTheRewardsOfAllStages) {
    openAt(SignUp);
    tap(Rules);
    expect({"Last 64", "2000", "Winner", "14000"});  // the silver of the lowest and the highest stage
}

TEST_F(ChallengeCups, ThePlayerHasNoStageBeforeHeJoinsANewCup) {
    const char* const noStage = "-";
    openAt(SignUp);
    expect({ownName.c_str(), noStage});
    join();
    EXPECT_FALSE(stage.shows(noStage));
    goTo(Closed);
    goTo(SignUp);
    expect({noStage});
}

// In the king's cup, all 64 places are taken. To get one, the player must beat the lord who holds it.
struct KingsCupSignUp : ChallengeCups {
    static constexpr CCPoint Places[] = {{195, 365}, {360, 365}, {525, 365}};  // the first of the 64

    KingsCupSignUp() {
        G::challengeKingDareTime = {};  // the player may challenge somebody at once
        openAt(SignUp, KingsCupId);
    }
    static constexpr int FirstPlace = 0;
    // Beats the lord on the first place, and closes the replay.
    void takeFirstPlace() {
        stage.tap(Places[0]);
        tap(Dare);
        expect({KingsCupReplay});
        CCDirector::shared().popScene();
        stage.run(1.2f);
    }
};

TEST_F(KingsCupSignUp, OffersNoStakesNoRulesAndNoFreePlace) {
    expect({Dare});
    EXPECT_FALSE(stage.shows(Stake) || stage.shows(Rules));
    EXPECT_FALSE(stage.shows(Join));  // this button only appears while a place is free
}

TEST_F(KingsCupSignUp, ThePlayerTakesThePlaceOfTheOpponentWhomHeBeats) {
    takeFirstPlace();
    EXPECT_EQ(stage.lastSent<Packet_C2S_DareChallenger>().place, FirstPlace);
    EXPECT_EQ(G::challengeKingTop64.myPos, FirstPlace);
    expect({"You have taken the place", HasJoined, ownName.c_str()});
}

TEST_F(KingsCupSignUp, ALostChallengeBringsNoPlace) {
    const uint8_t hasChallenged = 0, hasLost = 1;
    arrives(sends(
        S_2_C_DARE_CHALLENGER,
        Packet_S2C_DareChallenger{.cupType = KingsCupId, .side = hasChallenged, .result = hasLost, .reportId = 7}));
    CCDirector::shared().popScene();  // closes the replay
    stage.run(0.3f);
    expect({"Your dare has failed", Dare});
    EXPECT_EQ(G::challengeKingTop64.myPos, NoCupPlace);
}

TEST_F(KingsCupSignUp, ThePlayerLosesHisPlaceIfSomebodyBeatsHim) {
    takeFirstPlace();
    arrives(sendsLossOfPlace());
    EXPECT_EQ(G::challengeKingTop64.myPos, NoCupPlace);
    EXPECT_FALSE(G::challengeCupInfo.joined);
    CCDirector::shared().popScene();  // closes the replay
    stage.run(0.3f);
    expect({"You have lost your place"});
}

TEST_F(KingsCupSignUp, NobodyIsChallengedBeforeThePlayerHasChosenAnOpponent) {
    tap(Dare);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_DareChallenger>());
}

TEST_F(KingsCupSignUp, AnOpponentWhoHasJustFoughtCannotBeChosen) {
    stage.tap(Places[0]);
    stage.tap(Places[1]);  // The sample server lets this opponent rest for 20 seconds.
    tap(Dare);
    EXPECT_EQ(stage.lastSent<Packet_C2S_DareChallenger>().place, FirstPlace);
}

TEST_F(KingsCupSignUp, ThePlayerMustRestBetweenTwoChallenges) {
    stage.tap(Places[0]);
    G::challengeKingDareTime.start(20);  // as if he had just challenged somebody
    waitForUpdate();
    EXPECT_TRUE(stage.mentions("00:1"));  // 18 or 19 seconds are left
    tap(Dare);
    expect({"Rest before you dare again"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_DareChallenger>());
    stage.run(20);
    tap(Dare);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_DareChallenger>());
}

TEST_F(KingsCupSignUp, ASecondOpponentCannotBeChallengedBeforeTheReply) {
    stage.moveServer(1);
    for (const int opponent : {0, 2}) {  // the one between them is resting
        stage.tap(Places[opponent]);
        stage.tap(Dare);
        stage.run(0.1f);
    }
    stage.run(3);
    EXPECT_EQ(stage.timesSent<Packet_C2S_DareChallenger>(), 1);
    EXPECT_EQ(G::challengeKingTop64.myPos, FirstPlace);
}

TEST_F(ChallengeCups, TheIconOfTheKingsCupIsHiddenBetweenItsFinalAndTheNextSignUp) {
    const auto isIconShown = [] { return G::kingCupStatus <= 1; };  // the maps show it at 0 and 1
    EXPECT_TRUE(isIconShown());
    openAt(Last2, KingsCupId);
    goTo(Closed);
    EXPECT_FALSE(isIconShown());
    goTo(SignUp);
    EXPECT_TRUE(isIconShown());
}

// First, a list shows the players who are left. Then a bracket shows the last eight, and each round adds the names of
// its winners above them.
TEST_F(ChallengeCups, EachNewRoundAppearsInTheOpenDialog) {
    const std::pair<Step, long> names[] = {{Last32, 32},   {Last16, 16},       {Last8, 8},
                                           {Last4, 8 + 4}, {Last2, 8 + 4 + 2}, {Closed, 8 + 4 + 2 + 1}};
    for (const uint8_t cup : {ChallengeCupId, KingsCupId}) {
        openAt(Last32, cup);
        std::set<std::string> players;
        for (const ChallengeBattleInfo& fight : ChallengeCup::of(cup)->fightsOf(0))
            players.insert({fight.winnerName.str(), fight.loserName.str()});
        players.erase("");  // the name of a free place
        for (const auto& [step, count] : names) {
            goTo(step);
            stage.run(1);
            const long shown = std::ranges::count_if(stage.texts(), [&](auto& text) { return players.contains(text); });
            const long cupHolder = cup == ChallengeCupId;  // its dialog also shows who won the previous cup
            EXPECT_EQ(shown, count + cupHolder) << "cup " << int(cup) << ", step " << step;
        }
        tap(CloseDialog);
    }
}

TEST_F(ChallengeCups, TheDialogLoadsTheFightsOfAllFinishedRounds) {
    openAt(Last8);
    const int firstThreeRounds = 0b111;
    EXPECT_EQ(stage.lastSent<Packet_C2S_LoadCupBattle>().roundMask, firstThreeRounds);
}

// When eight players are left, the player can stake 5000 silver on one of them. He wins 10000 if this player reaches
// the last four.
struct CupStakes : ChallengeCups {
    static constexpr char Question[] = "Stake 5000 silver on the lord whom you have chosen?";
    static constexpr char Prize[] = "Your stake pays 10000 silver 0 merit 0 prestige";
    static constexpr CCPoint FirstPlayer{122, 200},  // Li Wan, who wins the next fight
        SecondPlayer{122, 150};                      // Zheng He, his opponent
    const uint32_t silver = G::charInfo.silver;

    void stakeOnFirst() {
        stage.tap(FirstPlayer);
        tap(Stake);
        tap("OK");
    }
};

TEST_F(CupStakes, AStakeCosts5000Silver) {
    openAt(Last8);
    G::charInfo.silver = 5000;
    stakeOnFirst();
    expect({"Your stake is placed"});
    EXPECT_EQ(G::charInfo.silver, silver - 5000);
}

TEST_F(CupStakes, ThePlayerCanReturnToHisFirstChoiceBeforeHeStakes) {
    openAt(Last8);
    stage.tap(FirstPlayer);
    stage.tap(SecondPlayer);
    stakeOnFirst();
    EXPECT_EQ(stage.lastSent<Packet_C2S_ChipMoney>().name.str(), "Li Wan");
}

TEST_F(CupStakes, AStakeIsRefusedWithoutEnoughSilver) {
    openAt(Last8);
    G::charInfo.silver = 4999;
    stakeOnFirst();
    expect({"A stake needs 5000 silver"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_ChipMoney>());
}

TEST_F(CupStakes, OnlyOneStakeIsPossibleInACup) {
    openAt(Last8);
    stakeOnFirst();
    tap(Stake);
    expect({"You have staked already"});
}

TEST_F(CupStakes, AStakeNeedsAChosenPlayer) {
    openAt(Last8);
    tap(Stake);
    EXPECT_FALSE(stage.shows(Question));
}

TEST_F(CupStakes, StakesAreOnlyPossibleWhileEightPlayersAreLeft) {
    openAt(Last16);
    tap(Stake);
    expect({"Stakes open with the last eight"});
    goTo(Last4);
    tap(Stake);
    expect({"Stakes are closed"});
}

TEST_F(CupStakes, AStakePays10000SilverIfTheChosenPlayerReachesTheLastFour) {
    openAt(Last8);
    stakeOnFirst();
    goTo(Last4);
    EXPECT_FALSE(stage.shows(Stake));
    tap(Collect);
    expect({"Take your reward now? It grows while you or your favourite are in the cup."});
    tap("OK");
    waitForUpdate();
    EXPECT_EQ(G::charInfo.silver, silver - 5000 + 10000);
    expect({Prize});
    expect({Stake});  // this button is back in the place of "Collect"
    EXPECT_FALSE(stage.shows(Collect));
}

TEST_F(CupStakes, AStakeIsLostIfTheChosenPlayerLoses) {
    openAt(Last8);
    stage.tap(SecondPlayer);
    tap(Stake);
    tap("OK");
    goTo(Last4);
    expect({"Your favourite fell before the last four. The stake is lost."});
    EXPECT_FALSE(stage.shows(Collect));
}

TEST_F(CupStakes, TheChosenPlayerIsHighlightedInTheNextRound) {
    const char* const highlightedSlot = "c226_2.png";
    openAt(Last8);
    stakeOnFirst();
    goTo(Last4);
    expect({highlightedSlot});
}

TEST_F(CupStakes, NothingCanBeCollectedWithoutAStake) {
    openAt(Last4);
    EXPECT_FALSE(stage.shows(Collect));
}

TEST_F(CupStakes, AStakeIsForgottenWhenTheNextCupBegins) {
    openAt(Last8);
    stakeOnFirst();
    goTo(Last4);
    tap(Collect);
    tap("OK");
    goTo(Closed);
    expect({Prize});
    goTo(SignUp);
    EXPECT_FALSE(stage.shows(Prize));
    EXPECT_FALSE(G::challengeCupInfo.staked);
}

TEST_F(CupStakes, StakingCanBeTriedAgainAfterARefusal) {
    openAt(Last8);
    const Packet_S2C_ChipMoney refusal{.result = 1};
    stage.server(on(C_2_S_CHIP_MONEY, sends(S_2_C_CHIP_MONEY, refusal)));
    stakeOnFirst();
    expect({"Your stake was refused"});
    EXPECT_EQ(G::challengeCupInfo.stakedName.str(), "");
    tap(Stake);
    expect({Question});
}

TEST_F(CupStakes, TheAlwaysStakeOptionPlacesAtMostOneStakeADay) {
    openAt(SignUp);
    const CCPoint alwaysStake{280, 90};
    tap(alwaysStake);
    tap(CloseDialog);
    for (int cups = 0; cups < 3; ++cups) {
        Clock::advance(245);  // the duration of a cup
        stage.run(2);
        EXPECT_EQ(stage.atServer("player.silver"), to_str(silver - 5000));  // his prizes wait in letters
    }
}

TEST_F(CupStakes, ANewKingsCupDoesNotCancelTheStakeInTheChallengeCup) {
    openAt(Last8);
    stakeOnFirst();
    // The sign-up ends in 80 seconds, and the first round begins in 90.
    const Packet_S2C_ChallengeCupResult signUp{.cupType = KingsCupId, .roundTime = {90}, .applyTime = {80}};
    arrives(sends(S_2_C_CHALLENGE_CUP_RESULT, signUp));
    waitForUpdate();
    expect({Last8Caption, "Qian Bo"});
    EXPECT_TRUE(G::challengeCupInfo.staked);
}

TEST_F(CupStakes, AStakeGoesToTheChosenPlayerEvenIfTheListOfFightsChanges) {
    openAt(Last8);
    tap("Qian Bo");
    // Qian Bo has already won a fight of the third round. The new fight replaces it, and comes last in the game's list.
    const int thirdRound = 2;
    arrives(sendsFight(ChallengeCupId, thirdRound, "Qian Bo"));
    tap(Stake);
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_ChipMoney>().name.str(), "Qian Bo");
}

TEST_F(CupStakes, TheNumberOfStakesOnAPlayerIsShown) {
    openAt(Last8);
    const Packet_S2C_ChipInCount stakes{.cupType = ChallengeCupId, .status = 3, .name = "Qian Bo", .count = 54321};
    arrives(sends(S_2_C_CHIP_IN_COUNT, stakes));
    stage.run(0.6f);
    expect({"54321"});
}

// The server tells how many stakes there are on a player after the rounds 3, 4 and 5.
TEST_F(CupStakes, TheNumberOfStakesOnAPlayerCarriesOverToTheNextRound) {
    const auto sendsStakes = [](uint8_t cup, uint8_t round, uint32_t count) {
        const Packet_S2C_ChipInCount stakes{.cupType = cup, .status = round, .name = "Hua", .count = count};
        return sends(S_2_C_CHIP_IN_COUNT, stakes);
    };
    const uint8_t unknownRound = 9, unknownCup = 2;
    arrives(sendsStakes(ChallengeCupId, 3, 1) + sendsStakes(ChallengeCupId, 4, 7) +
            sendsStakes(ChallengeCupId, unknownRound, 2) + sendsStakes(unknownCup, 3, 3));
    // The server hasn't sent the stakes after round 5 yet, so the 7 from round 4 still count.
    EXPECT_EQ(G::challengeChipPlayers["Hua"].counts, (std::array<uint32_t, 3>{1, 7, 7}));
    EXPECT_TRUE(G::challengeKingChipPlayers.empty());  // the unknown cup isn't taken for the king's cup

    // When the player enters the cup, the server tells the stakes after all rounds at once.
    Packet_S2C_EnterChallengeCup afterRound3{.cupType = ChallengeCupId, .status = 3};
    afterRound3.stakes = {{.name = "Hua", .counts = {5, 0, 0}}};
    arrives(sends(S_2_C_ENTER_CHALLENGE_CUP, afterRound3));
    EXPECT_EQ(G::challengeChipPlayers["Hua"].counts, (std::array<uint32_t, 3>{5, 5, 5}));
}

TEST_F(ChallengeCups, AfterTheFinalTheDialogShowsTheWinsOfTheNewCupHolder) {
    openAt(SignUp);
    expect({"Qian Bo", "3 won"});  // the present cup holder
    join();
    const int lengthOfFinal = 30;
    stage.server(begins(Last2, lengthOfFinal - 1));  // The player is in the final, and will win it.
    stage.run(3);
    EXPECT_EQ(stage.atServer("player.cupHolder.name"), ownName);
    expect({"1 won"});
}

TEST_F(ChallengeCups, TheOpenDialogShowsTheCupHoldersNewWinsOnTheNextDay) {
    const double untilFour = 19 * 3600;  // Tests begin at nine o'clock, and the game's new day begins at four.
    // Meanwhile, the server plays hundreds of cups. Their messages must arrive together, not one in each frame.
    // Otherwise they would delay the dialog's data.
    stage.moveServer(0);
    Clock::advance(untilFour - 10);
    stage.run(1);
    openAt(Last32);
    const auto shownPlayers = [&] {
        return std::ranges::count_if(
            stage.texts(), [](auto& text) { return ChallengeCup::of(ChallengeCupId)->playerPos.contains(text); });
    };
    const auto before = shownPlayers();
    EXPECT_GE(before, 32);
    stage.server("player.cupHolder.wins = 9");
    Clock::advance(10);
    stage.run(3);
    expect({"9 won"});
    EXPECT_EQ(shownPlayers(), before);
}

// The reports of a cup list its fights, each with a button "Watch".
struct CupReports : ChallengeCups {
    static constexpr int AllFights = 32 + 16 + 8 + 4 + 2 + 1;
    int listed() { return int(std::ranges::count(stage.texts(), "Watch")); }
};

TEST_F(CupReports, EachFightIsListedOnceEvenIfTheServerSendsItTwice) {
    openAt(Closed);
    const char* const emptyPlace = "d708.png";
    const int allSixRounds = 0b111111;
    arrives("asks(C_2_S_LOAD_CUP_BATTLE, u8(" + to_str(ChallengeCupId) + "), u8(" + to_str(allSixRounds) + "))");
    EXPECT_FALSE(stage.shows(emptyPlace));  // the bracket is still complete
    tap(Reports);
    EXPECT_EQ(listed(), AllFights);
    const std::string firstLoser = ChallengeCup::of(ChallengeCupId)->fightsOf(0).front().loserName.str();
    ASSERT_NE(firstLoser, "");
    expect({" beat ", firstLoser.c_str(), ", round 1"});
}

TEST_F(CupReports, OnlyVisibleRowsReactToTaps) {
    openAt(Closed);
    tap(Reports);
    const CCPoint visibleRow{400, 355}, rowBelowTheList{400, 50};
    stage.tap(rowBelowTheList);
    EXPECT_FALSE(stage.shows(ChallengeCupReplay));
    stage.tap(visibleRow);
    expect({ChallengeCupReplay});
}

TEST_F(CupReports, ANewCupHasNoReportsOfTheLastOne) {
    openAt(Closed);
    goTo(SignUp);
    tap(Reports);
    EXPECT_EQ(listed(), 0);
}
TEST_F(CupReports, TheReportsOfTheKingsCupContainNoFightsOfTheChallengeCup) {
    openAt(Closed);
    tap(CloseDialog);
    stage.server("unanswered(C_2_S_ENTER_CHALLENGE_CUP)");  // The game gets no data of the king's cup.
    openAt(Closed, KingsCupId);
    stage.run(UntilNoAnswer);
    tap(Reports);
    EXPECT_EQ(listed(), 0);
}

TEST_F(CupReports, TheOpenListShowsFightsThatArriveLater) {
    stage.server(begins(Closed));
    addToScene(make<CCChallengeCupDialog>(ChallengeCupId));
    stage.run(0.1f);
    stage.moveServer(1);
    EXPECT_TRUE(stage.until([&] { return stage.hasSent<Packet_C2S_LoadCupBattle>(); }));
    stage.tap(Reports);  // the fights are still on their way
    stage.run(0.1f);
    EXPECT_EQ(listed(), 0);
    stage.run(3);
    EXPECT_EQ(listed(), AllFights);
}

TEST_F(CupReports, TheListKeepsItsScrollPositionWhenNewFightsArrive) {
    openAt(Last32);
    tap(Reports);
    EXPECT_EQ(listed(), 32);
    dragVia({400, 200}, {400, 230}, {400, 260});
    stage.run(2);
    const auto scrolled = [] {
        for (const CCNode* child : Screen::find("CCChallengeBattleDialog").node->getChildren())
            if (auto* list = dynamic_cast<const CCScrollView*>(child))
                return list->getContentOffset().y - list->minOffset().y;
        return 0.f;
    };
    const float before = scrolled();
    EXPECT_GT(before, 50);  // the finger has moved by 60
    goTo(Last16);
    EXPECT_EQ(listed(), 32 + 16);
    EXPECT_NEAR(scrolled(), before, 1);
}

TEST_F(ChallengeCups, TheDialogCanBeClosedIfTheServerDoesNotReply) {
    stage.server("unanswered(C_2_S_ENTER_CHALLENGE_CUP)");
    openAt(SignUp);
    stage.run(UntilNoAnswer);
    expect({"The server does not answer"});
    tap(CloseDialog);
    EXPECT_FALSE(stage.shows("CCChallengeCupDialog"));
}

TEST_F(ChallengeCups, ALostRequestForThePlacesIsRepeatedAfter30Seconds) {
    lose(stage, C_2_S_REQUEST_TOP64);
    openAt(SignUp);
    stage.run(Timeout);
    tap(Join);  // is only enabled when the places have arrived
    EXPECT_TRUE(stage.hasSent<Packet_C2S_JoinChallengeCup>());
}

TEST_F(ChallengeCups, ALostRequestForTheFightsIsRepeatedAfter30Seconds) {
    lose(stage, C_2_S_LOAD_CUP_BATTLE);
    openAt(Last8);
    EXPECT_TRUE(G::challengeBattles8.empty());
    stage.run(Timeout);
    EXPECT_EQ(G::challengeBattles8.size(), 8u);  // the fights that have left eight players
}

TEST_F(ChallengeCups, AFightInTheKingsCupIsNotReplayedInTheDialogOfTheChallengeCup) {
    openAt(Last8);
    arrives(sendsFight(KingsCupId, 0, ownName));
    stage.run(1);
    EXPECT_FALSE(stage.shows(ChallengeCupReplay) || stage.shows(KingsCupReplay));
    arrives(sendsLossOfPlace());  // also a fight in the king's cup
    stage.run(1);
    EXPECT_FALSE(stage.shows(ChallengeCupReplay) || stage.shows(KingsCupReplay));
}

TEST_F(ChallengeCups, AFightOfTheKingsCupCanBeReplayedFromTheChat) {
    const char* const chat = "d702.png";
    openAt(Last8, KingsCupId);
    const uint64_t report = std::stoull(stage.atServer("battleReport(me(), me(), true)"));  // of a new replay
    arrives(sendsFight(KingsCupId, 0, ownName, report));
    stage.run(1);
    expect({KingsCupReplay});
    CCDirector::shared().popScene();
    stage.run(0.3f);
    tap(chat);
    tap("View");
    expect({KingsCupReplay});
}

}  // namespace
