#include "state/ancient_battle.h"

#include "config/game_str.h"
#include "engine/CCSprite.h"
#include "engine/Clock.h"
#include "engine/Screen.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/formations.h"
#include "net/MyThread.h"
#include "net/send.h"
#include "state/daily_missions.h"
#include "state/formations.h"
#include "state/GlobelValue.h"
#include "state/Reward.h"
#include "support/PlayerTest.h"
#include "support/tables.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

// A team of three players has to clear six stages. The first one has the index 0. It brings 20,000 silver, and each
// further stage brings 20,000 more than the one before. The fifth stage also brings 1000 feats and 50 gold. The
// player's VIP level doubles these rewards.
struct AncientBattles : VeteranTest {
    // An open stage has two attack buttons. On the sample server, `StrongAttack` makes the army 30% stronger.
    static constexpr const char *FindTeam = "d960.png", *Attack = "d981.png", *StrongAttack = "d982.png",
                                *BuyAttack = "d1072.png", *Help = "c322_1.png";
    static constexpr float UntilTeamIsFound = 6;  // seconds. Then the battle begins at once.
    static constexpr CCPoint Rewards{650, 445};   // a tap opens or closes the list of rewards
    static constexpr CCPoint Stages[] = {{80, 120}, {190, 230}, {330, 170}, {440, 280}, {580, 210}, {690, 300}};

    // Opens the board of a running battle. The script `state` can change this battle. The game must enter it once so
    // that it exists, and again to learn the changes.
    void openBoard(const std::string& state = "") {
        const std::string enters = "asks(C_2_S_CROSS_INSTANCE_ENTER) ";
        open("CCAncientBattleDialog", enters + "local battle = player.ancientBattle " + state + " " + enters);
        stage.run(0.3f);
    }
    void openStage(int index) {
        stage.tap(Stages[index]);
        stage.run(0.3f);
    }
    // Attacks the enemy in the open stage. The player wins, and the battle is shown.
    void fight() {
        tap(StrongAttack);
        stage.run(0.3f);
        ASSERT_TRUE(stage.shows("CCPersonerBattleScene"));
        CCDirector::shared().popScene();
        stage.run(0.3f);
    }
    // `expect` ignores texts outside the screen, but this function finds them, too.
    bool hasText(const std::string& text) { return std::ranges::count(stage.texts(), text) > 0; }
    // A script for `openBoard`: the player has lost in the first stage. To go on, he must buy another attack, or a
    // teammate must win.
    static constexpr const char* PlayerHasLost = "battle.beatenAt = now()";

    enum Member { Self, Mate, OtherMate };
    using Battle = Packet_S2C_CrossInstanceBattleResultNotice;
    // Values for `clearKind`, `outcome`, `teamFlag` and `specialIndex`. `Clears` clears the stage even without a
    // victory.
    static constexpr int32_t Clears = 3, Won = 1, WithTeamReward = 1, NoReward = -1;
    // A member of the team has fought.
    static std::string sendsBattle(Member member, Battle battle) {
        const CrossInsPlayerInfo& player = G::s_crossInstancePlayerInfo.players[member];
        battle.playerId = player.id;
        battle.serverId = player.serverId;
        return sends(S_2_C_CROSS_INSTANCE_BATTLE_RESULT_NOTICE, battle);
    }
    // A member of the team clears the first stage. This can also bring the team a special reward.
    static std::string clearsFirstStage(Member member, int32_t specialReward = NoReward) {
        return sendsBattle(member, {.clearKind = Clears, .stageIndex = 0, .specialIndex = specialReward});
    }
    // Returns the amount of the only reward in this list.
    static int64_t amountOf(const std::map<std::string, int32_t>& rewards) {
        return rewards.size() == 1 ? rewards.begin()->second : 0;
    }
};

// The entrance, where the player searches for a team

TEST_F(AncientBattles, TheEntranceShowsTheProgressAndTheVipBonus) {
    for (const auto& [vipLevel, twice, threeTimes] : {std::tuple{6, 0, 0}, {7, 1, 0}, {11, 1, 0}, {12, 0, 1}}) {
        SCOPED_TRACE(vipLevel);
        G::charInfo.vipLevel = uint8_t(vipLevel);
        open("CCEnterAncientBattleDialog");
        EXPECT_TRUE(hasText("0/6"));
        EXPECT_EQ(hasText("VIP: 100% more"), twice);
        EXPECT_EQ(hasText("VIP: 200% more"), threeTimes);
        closeScreens();
    }
}

TEST_F(AncientBattles, TheBoardOpensWhenATeamHasBeenFound) {
    open("CCEnterAncientBattleDialog");
    tap(FindTeam);
    expect({"Cancel"});
    EXPECT_FALSE(stage.shows(FindTeam));
    EXPECT_TRUE(stage.mentions("Finding a team: 1/3"));
    stage.run(UntilTeamIsFound);
    expect({"CCAncientBattleDialog"});
    EXPECT_FALSE(stage.shows("CCEnterAncientBattleDialog"));
}

TEST_F(AncientBattles, TheSearchForATeamCanBeCancelled) {
    open("CCEnterAncientBattleDialog");
    tap(FindTeam);
    tap("Cancel");
    stage.run(UntilTeamIsFound);
    expect({FindTeam});
    EXPECT_FALSE(stage.mentions("Finding a team"));
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossInstanceEnter>());
}

TEST_F(AncientBattles, ClosingTheEntranceCancelsTheSearchForATeam) {
    open("CCEnterAncientBattleDialog");
    tap(FindTeam);
    tap(CloseDialog);
    EXPECT_FALSE(stage.shows("CCEnterAncientBattleDialog"));
    stage.run(UntilTeamIsFound);
    EXPECT_EQ(stage.atServer("player.ancientBattle == nil"), "true");
}

TEST_F(AncientBattles, TheEntranceListsTheSpecialRewards) {
    open("CCEnterAncientBattleDialog");
    const char* const specialRewards = "d875.png";
    tap(specialRewards);
    expect({"Gold*50"});
}

TEST_F(AncientBattles, CancellingTheSearchForATeamHidesTheCountdownToTheBattle) {
    const Packet_S2C_CrossInstanceMatching found{.matchedCount = 2, .startTime = int32_t(Clock::now() + 12)};
    const Packet_S2C_CrossInstanceInfo noBattle{.isReady = 0};
    // The server finds teammates at once. After "Cancel", it only says that the player has no battle.
    open("CCEnterAncientBattleDialog", on(C_2_S_CROSS_INSTANCE_MATCHING, sends(S_2_C_CROSS_INSTANCE_MATCHING, found)) +
                                           on(C_2_S_CROSS_INSTANCE_LEAVE, sends(S_2_C_CROSS_INSTANCE_INFO, noBattle)));
    const auto countsDown = [&] { return stage.mentions("The battle begins"); };
    tap(FindTeam);
    stage.run(1.5f);
    EXPECT_TRUE(countsDown());
    tap("Cancel");
    stage.run(1.5f);
    EXPECT_FALSE(countsDown());
}

// Checks the sample server, on which other tests rely.
TEST_F(AncientBattles, ASecondRequestForATeamKeepsTheVictoriesOfTheRunningBattle) {
    openBoard("battle.cleared = 1");
    Protocol::send(Packet_C2S_CrossInstanceMatching{});
    stage.run(UntilTeamIsFound);
    EXPECT_EQ(stage.atServer("player.ancientBattle.cleared"), "1");
}

TEST_F(AncientBattles, AfterARefusedEntryThePlayerCanJoinAnotherTeam) {
    const Packet_S2C_CrossInstanceInfo noBattle{.isReady = 0};
    const std::string refusal = "player.ancientBattle = nil " + sends(S_2_C_CROSS_INSTANCE_INFO, noBattle) +
                                " send(S_2_C_CROSS_INSTANCE_ENTER_ERROR)";
    open("CCEnterAncientBattleDialog", on(C_2_S_CROSS_INSTANCE_ENTER, refusal));
    tap(FindTeam);
    stage.run(UntilTeamIsFound);
    expect({"CCEnterAncientBattleDialog"});
    const Packet_S2C_CrossInstancePlayerInfo otherTeam{.endTime = int32_t(Clock::now() + 60)};
    stage.server(on(C_2_S_CROSS_INSTANCE_ENTER, sends(S_2_C_CROSS_INSTANCE_PLAYER_INFO, otherTeam)));
    tap(FindTeam);
    stage.run(UntilTeamIsFound);
    expect({"CCAncientBattleDialog"});
}

// The board

TEST_F(AncientBattles, TheBoardListsTheTeamWithItsRemainingAttacks) {
    openBoard(PlayerHasLost);
    EXPECT_TRUE(hasText(" Lv200 [s1]veteran Attacks 0"));
    const auto isTeammate = [](const std::string& text) { return text.ends_with("Attacks 1"); };
    EXPECT_EQ(std::ranges::count_if(stage.texts(), isTeammate), 2);
}

TEST_F(AncientBattles, ThePlayerLeavesTheTeamWhenHeClosesTheBoard) {
    openBoard();
    tap(CloseDialog);
    EXPECT_FALSE(stage.shows("CCAncientBattleDialog"));
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CrossInstanceLeave>());
}

TEST_F(AncientBattles, ADoubleTapThatClosesTheFormationDoesNotLeaveTheBattle) {
    openBoard();
    const char* const formation = "c286_1.png";
    tap(formation);
    expect({"CCFormationDialog"});
    stage.tapTwice(stage.placeOf(CloseDialog));
    stage.settle();
    EXPECT_FALSE(stage.shows("CCFormationDialog"));
    expect({"CCAncientBattleDialog"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossInstanceLeave>());
}

// The stages

TEST_F(AncientBattles, AStageCanBeOpenedOnlyAfterThePreviousOneIsCleared) {
    openBoard();
    openStage(1);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossInstanceLookUp>());
    openStage(0);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CrossInstanceLookUp>());
}

TEST_F(AncientBattles, SixVictoriesClearAllStages) {
    openBoard();
    for (int i = 0; i < 6; ++i) {
        openStage(i);
        fight();
        EXPECT_TRUE(stage.shows(to_str(i + 1) + "/6")) << i;
    }
    EXPECT_EQ(G::s_crossInstanceBattleReward.clearedMask, 0b111111u);
}

TEST_F(AncientBattles, AVictoryAnnouncesItsRewards) {
    openBoard("battle.cleared = 4");
    openStage(4);
    fight();
    for (const char* text : {"The stage is cleared", "Your own reward:", "You receive Feats*2000",
                             "The team's reward:", "You receive Silver*200000"})
        EXPECT_TRUE(hasText(text)) << text;
}

TEST_F(AncientBattles, TheReplayIsNotLoadedFromTheHostOfAnEarlierBattle) {
    openBoard();
    openStage(0);
    MyThread::REPORT_SEA_IP = "elsewhere";  // the host of the last replay that the player has watched
    fight();
    EXPECT_TRUE(std::ranges::none_of(
        stage.asked, [](const WebRequest& request) { return request.url.starts_with("http://elsewhere"); }));
}

// Checks the sample server, on which other tests rely.
TEST_F(AncientBattles, TheServerDoublesTheRewardsOfTheVeteran) {
    openBoard("battle.cleared = 4");
    const int64_t silver = G::charInfo.silver, gold = G::charInfo.gold;
    openStage(4);
    fight();
    EXPECT_EQ(G::charInfo.silver - silver, 2 * 5 * 20000);  // the fifth stage brings 5 * 20,000 silver and 50 gold
    EXPECT_EQ(G::charInfo.gold - gold, 2 * 50);
}

TEST_F(AncientBattles, ATapOnTheRewardsListsWhatThePlayerHasWon) {
    openBoard("battle.cleared = 4");
    openStage(4);
    fight();
    stage.tap(Rewards);
    // The fifth stage brings 1000 feats, 5 * 20,000 silver and 50 gold. His VIP level doubles them.
    for (const char* text : {"Your own", "Feats*2000", "The team's", "Silver*200000", "Special", "Gold: 100"})
        EXPECT_TRUE(hasText(text)) << text;
    stage.tap(Rewards);
    EXPECT_FALSE(hasText("Your own"));
}

TEST_F(AncientBattles, AShortcutToAnotherDialogWorksOnlyFromItsRequiredLevel) {
    const struct {
        const char *button, *dialog;
        int level;
    } cases[] = {{"c287_1.png", "CCIntensifyDialog", 110}, {"c288_1.png", "CCNewGeneralSoulDialog", 120}};
    for (const auto& [button, dialog, requiredLevel] : cases)
        for (const int level : {requiredLevel - 1, requiredLevel}) {
            closeScreens();
            G::buildings[0]->level = uint16_t(level);  // the main building's level is the player's level
            openBoard();
            tap(button);
            EXPECT_EQ(stage.shows(dialog), level == requiredLevel) << dialog;
        }
}

TEST_F(AncientBattles, AStageCannotBeAttackedBeforeThePreviousOneIsCleared) {
    openBoard("battle.cleared = 1");
    openStage(1);
    G::s_crossInstancePlayerInfo.clearedStages = 0;  // The game now believes that no stage is cleared.
    tap(Attack);
    expect({"Clear the stage before this one first"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossInstanceAttack>());
}

TEST_F(AncientBattles, AStageCannotBeAttackedWithoutAGeneral) {
    openBoard();
    openStage(0);
    G::formations.at(G::allFormationInfo.activeId)->places.clear();
    tap(Attack);
    expect({"No general is in your formation."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossInstanceAttack>());
}

TEST_F(AncientBattles, AnAttackWithoutSoldiersMustBeConfirmed) {
    openBoard();
    openStage(0);
    G::charInfo.soldiers = 0;
    tap(StrongAttack);
    expect({"You have no soldiers. Attack all the same?"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossInstanceAttack>());
    tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CrossInstanceAttack>());
}

TEST_F(AncientBattles, AGeneralWithoutEquipmentCanBeEquippedBeforeTheAttack) {
    openBoard();
    openStage(0);
    const uint32_t withoutEquipment = 99;
    G::formations.at(G::allFormationInfo.activeId)->places[0].generalId = withoutEquipment;
    tap(Attack);
    expect({"Equip the bare general first? (Cancel: fight)"});
    tap("OK");
    expect({"CCEquipmentDialog"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossInstanceAttack>());
}

TEST_F(AncientBattles, AnotherAttackCanBeBoughtOnlyAfterADefeat) {
    openBoard();
    openStage(0);
    tap(BuyAttack);
    expect({"You still have an attack"});
}

// The first further attack costs 20 gold, the second one 40, and the third one 60.

TEST_F(AncientBattles, TheThirdFurtherAttackCosts60Gold) {
    openBoard(std::string("battle.bought = 2 ") + PlayerHasLost);
    openStage(0);
    EXPECT_FALSE(stage.shows(Attack));
    const uint32_t gold = G::charInfo.gold;
    tap(BuyAttack);
    expect({"Buy another attack for 60 gold?"});
    G::charInfo.gold = 60;
    tap("OK");
    stage.run(0.3f);
    expect({"You may attack again"});
    EXPECT_EQ(G::charInfo.gold, gold - 60);
    EXPECT_EQ(G::s_crossInstancePlayerInfo.boughtTimes, 3u);
}

TEST_F(AncientBattles, AnotherAttackCannotBeBoughtWithTooLittleGold) {
    openBoard(PlayerHasLost);
    openStage(0);
    G::charInfo.gold = 19;  // The first further attack costs 20.
    tap(BuyAttack);
    tap("OK");
    expect({"Not enough gold"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossInstanceBuyTimes>());
}

TEST_F(AncientBattles, ASecondFurtherAttackCannotBeBoughtBeforeTheReply) {
    openBoard(PlayerHasLost);
    openStage(0);
    tap(BuyAttack);
    stage.tap("OK");
    stage.tap(BuyAttack);
    EXPECT_FALSE(stage.shows("CCOKDialog"));  // the game doesn't ask for a confirmation again
}

TEST_F(AncientBattles, AfterADefeatATeammatesVictoryOpensTheNextStage) {
    openBoard(PlayerHasLost);
    stage.run(62);  // A teammate wins after a minute.
    expect({"1/6"});
    openStage(1);
    expect({StrongAttack});  // a button of the second stage
}

TEST_F(AncientBattles, ATeammatesVictoryBringsThePlayerNoReward) {
    openBoard(PlayerHasLost);
    const int64_t silver = G::charInfo.silver;
    stage.run(62);  // A teammate wins after a minute.
    EXPECT_EQ(G::charInfo.silver, silver);
    EXPECT_EQ(G::s_crossInstanceBattleReward.clearedMask, 0u);
    openStage(1);
    fight();
    EXPECT_EQ(G::s_crossInstanceBattleReward.clearedMask, 0b10u);  // only the second stage
}

TEST_F(AncientBattles, TwoSimultaneousVictoriesAdvanceTheTeamByTwoStages) {
    openBoard();
    std::string victories;
    for (const int32_t stageIndex : {0, 1})
        victories += sendsBattle(
            Mate, {.stageIndex = stageIndex, .outcome = Won, .teamFlag = WithTeamReward, .specialIndex = NoReward});
    arrives(victories);
    stage.run(0.3f);
    expect({"2/6"});
    EXPECT_EQ(G::s_crossInstancePlayerInfo.players[Mate].progress, 2);
    EXPECT_EQ(G::s_crossInstancePlayerInfo.players[Self].progress, 0);
    // The silver for the first two stages, which the VIP level doubles
    EXPECT_EQ(amountOf(G::s_crossInstanceTeamReward), 2 * (20000 + 40000));
}

TEST_F(AncientBattles, AVictoryInAnUnknownStageOrWithAnUnknownRewardIsIgnored) {
    openBoard();
    const int32_t unknownReward = 9;
    std::string battles;
    for (const int32_t unknownStage : {77, -1})
        battles += sendsBattle(Mate, {.stageIndex = unknownStage, .outcome = Won, .specialIndex = unknownReward});
    arrives(battles);
    stage.run(0.3f);
    expect({"0/6"});
    EXPECT_TRUE(G::s_crossInstanceSpecialReward.empty());
}

TEST_F(AncientBattles, TheAnimationOfADefeatedCreatureIsDrawnBelowItsNewPicture) {
    openBoard();
    arrives(clearsFirstStage(Mate));
    stage.run(0.15f);
    std::string drawn;  // in drawing order
    for (const Screen::Item& item : Screen::items()) {
        const std::string name = item.node->pictureName();
        if (name == "UI/a/a757.png") drawn += "map ";
        if (name.starts_with("QT154_1_")) drawn += "animation ";
        if (name == "d971.png") drawn += "new picture";
    }
    EXPECT_EQ(drawn, "map animation new picture");
}

TEST_F(AncientBattles, TheLastTappedStageIsShownEvenIfTheRepliesAreSlow) {
    openBoard("battle.cleared = 4");
    stage.moveServer(0.5);
    stage.tap(Stages[0]);
    stage.run(0.2f);
    stage.tap(Stages[4]);
    stage.run(2);
    const char* const titleOfFifthStage = "d977_5.png";
    expect({titleOfFifthStage});
}

TEST_F(AncientBattles, TheBoardClosesByItselfWhenTheTimeIsUp) {
    openBoard("battle.endTime = now() + 3");
    stage.run(4);
    EXPECT_FALSE(stage.shows("CCAncientBattleDialog"));
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossInstanceLeave>());  // the player hasn't left the battle
}

TEST_F(AncientBattles, TheRulesCanBeClosedEvenIfTheTimeIsUp) {
    openBoard("battle.endTime = now() + 3");
    tap(Help);
    stage.run(4);
    expect({"The ancient battle"});
    tap(ClosePanel);
    EXPECT_FALSE(stage.shows("The ancient battle"));
}

TEST_F(AncientBattles, TheAttackButtonDisappearsWhenTheTimeIsUp) {
    openBoard("battle.endTime = now() + 3");
    openStage(0);
    expect({StrongAttack});
    stage.run(4);
    EXPECT_FALSE(stage.shows(StrongAttack) || stage.shows("CCAncientBattleDialog"));
}

TEST_F(AncientBattles, AnEnemysFormationIsShownEvenIfItContainsInvalidValues) {
    const int32_t force = -1, level = 44, lordsPortrait = 3;
    CrossInsEnemy enemy{.detailValue1 = force, .detailValue2 = level, .portraitKind = lordsPortrait, .formationId = 1};
    enemy.generals.assign(6, {.position = 200, .generalId = 1});    // more than a formation has places
    enemy.generals.push_back({.position = 2, .generalId = 99999});  // this general doesn't exist
    openBoard(on(C_2_S_CROSS_INSTANCE_LOOKUP,
                 sends(S_2_C_CROSS_INSTANCE_LOOKUP, Packet_S2C_CrossInstanceLookup{.enemies = {enemy}})));
    openStage(0);
    const CCPoint enemysPortrait{170, 240};
    stage.tap(enemysPortrait);
    const char* const emptyPlace = "c202_1.png";
    expect({"CCAncientBattleHeroInfoDialog", "-1", "44", emptyPlace});
}

// When a technology is upgraded, the game loads the formations again. Without them, the player could not attack.
TEST_F(AncientBattles, ThePlayerCanAttackRightAfterUpgradingATechnology) {
    arrives(sends(S_2_C_TECHNOLOGY_INTERSIFY, Packet_S2C_TechnologyIntersify{.techId = 1, .techLevel = 61}));
    openBoard();
    openStage(0);
    fight();  // fails if no battle begins
}

TEST_F(AncientBattles, ARefusedAttackCanBeTriedAgain) {
    openBoard(on(C_2_S_CROSS_INSTANCE_ATTACK, "send(S_2_C_CROSS_INSTANCE_ENTER_ERROR)"));
    openStage(0);
    for (int i = 0; i < 2; ++i) tap(StrongAttack);
    EXPECT_EQ(stage.timesSent<Packet_C2S_CrossInstanceAttack>(), 2);
}

TEST_F(AncientBattles, TheRewardOfAVictoryIsAddedToTheTeamsTotalOnlyOnce) {
    openBoard();
    openStage(0);
    fight();                                                       // the server sends two messages about this victory
    EXPECT_EQ(amountOf(G::s_crossInstanceTeamReward), 2 * 20000);  // the first stage's silver, doubled by the VIP level
}

TEST_F(AncientBattles, TwoTapsOnAStageOpenItsDialogOnlyOnce) {
    openBoard();
    stage.moveServer(0.5);
    stage.tap(Stages[0]);
    stage.run(0.4f);
    stage.tap(Stages[0]);
    stage.run(0.3f);  // The reply to the first tap arrives.
    stage.tap(ClosePanel);
    stage.run(1);
    EXPECT_FALSE(stage.shows("CCAncientBattleItemDialog"));
}

TEST_F(AncientBattles, ATapOnTheListOfRewardsDoesNotOpenTheStageBelow) {
    openBoard("battle.cleared = 5");
    stage.tap(Rewards);  // opens the list
    openStage(5);        // the list covers this stage
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossInstanceLookUp>());
    stage.tap(Rewards);  // closes it
    openStage(5);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CrossInstanceLookUp>());
}

TEST_F(AncientBattles, ATapOnAStageIsNotLostEvenIfATeammateClearsItMeanwhile) {
    openBoard();
    stage.touchDown(Stages[0]);
    arrives(clearsFirstStage(Mate));
    stage.run(0.2f);
    const char* const clearedStage = "d970_1.png";
    expect({clearedStage});
    stage.touchUp(Stages[0]);
    stage.run(0.3f);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CrossInstanceLookUp>());
}

TEST_F(AncientBattles, TheAnimationsOfTwoSimultaneousRewardsDisappearAfterwards) {
    openBoard();
    const int32_t anyReward = 1;
    arrives(clearsFirstStage(Mate, anyReward) + clearsFirstStage(OtherMate, anyReward));
    const auto sparkles = [] {
        return std::ranges::count_if(
            Screen::items(), [](const Screen::Item& item) { return item.node->pictureName().starts_with("QT158_"); });
    };
    stage.run(0.3f);
    EXPECT_EQ(sparkles(), 2);
    stage.run(3);
    EXPECT_EQ(sparkles(), 0);
}

TEST_F(AncientBattles, TheVipBonusDoesNotDoubleAFamousPersonWonAsAReward) {
    // Here, `value` is the id of the person, not an amount.
    const std::string famousPerson = "<SpecialReward costType='" + to_str(int(Reward::FamousPerson)) + "' value='3'/>";
    setTable(XML_NAME::AncientBattle, "<A><SpecialRewards>" + famousPerson + "</SpecialRewards></A>");
    openBoard();
    const int32_t onlyReward = 0;  // its index in the table
    arrives(clearsFirstStage(Mate, onlyReward));
    stage.run(0.3f);
    EXPECT_EQ(amountOf(G::s_crossInstanceSpecialReward), 1);
}

// The player loses, a teammate wins, and then the server sends the new state of the team. It already includes both
// battles, so the game must not count them again.
TEST_F(AncientBattles, OneVictoryEarnsTheTeamOnlyOneMoreAttack) {
    openBoard();
    Packet_S2C_CrossInstancePlayerInfo team = G::s_crossInstancePlayerInfo;
    team.clearedStages = 1;
    team.count = -1;  // minus the number of victories
    for (CrossInsPlayerInfo& player : team.players) {
        player.progress = 1;
        // "One more attack" only appears in empty rows of the list of members. Empties all three rows, so that there is
        // room for a second one.
        player.timeMark = 0;
    }
    arrives(sendsBattle(Self, {.specialIndex = NoReward}) +
            sendsBattle(Mate, {.outcome = Won, .specialIndex = NoReward}) +
            sends(S_2_C_CROSS_INSTANCE_PLAYER_INFO, team));
    stage.run(0.3f);
    EXPECT_EQ(std::ranges::count(stage.texts(), "One more attack"), 1);
    expect({"1/6"});
    openStage(1);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CrossInstanceLookUp>());  // the second stage is open
}

}  // namespace
