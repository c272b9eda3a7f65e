
#include "state/ancient_battle.h"

#include "config/game_str.h"
#include "engine/CCSprite.h"
#include "engine/Screen.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/formations.h"
#include "net/MyThread.h"
#include "net/send.h"
#include "state/daily_missions.h"
#include "state/formations.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"
#include "support/tables.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct AncientBattles : VeteranTest {
    static constexpr const char *FindTeam = "d960.png", *FirstAttack = "d981.png", *SecondAttack = "d982.png",
                                *BuyAttack = "d1072.png", *Help = "c322_1.png";
    static constexpr CCPoint Rewards{650, 445};
    static constexpr CCPoint Stages[] = {{80, 120}, {190, 230}, {330, 170}, {440, 280}, {580, 210}, {690, 300}};

    AncientBattles() { dontAskAgain(CostNotice::BareGenerals); }
    // `received` makes the server act as if the game had sent this request.
    void openBoard(const std::string& state = "") {
        open("CCAncientBattleDialog",
             "received(player.link, u32(C_2_S_CROSS_INSTANCE_ENTER)) local battle = player.ancientBattle " + state);
        stage.run(0.3f);
    }
    void lookUp(int index) {
        stage.tap(Stages[index]);
        stage.run(0.3f);
    }
    void fight(const char* button) {
        tap(button);
        stage.run(0.3f);
        ASSERT_TRUE(stage.shows("CCPersonerBattleScene"));
        CCDirector::shared().popScene();
        stage.run(0.3f);
    }
    bool reads(const std::string& text) { return std::ranges::count(stage.texts(), text) > 0; }
    enum Member { Self, Mate, OtherMate };
    using Battle = Packet_S2C_CrossInstanceBattleResultNotice;
    // Values for `clearKind`, `outcome` and `specialIndex`. `Clears` clears the stage even without a victory.
    static constexpr int32_t Clears = 3, Won = 1, NoReward = -1;
    // A member of the team has fought.
    static std::string sendsBattle(Member member, Battle battle) {
        const CrossInsPlayerInfo& player = G::s_crossInstancePlayerInfo.players[member];
        battle.playerId = player.id;
        battle.serverId = player.serverId;
        return sends(S_2_C_CROSS_INSTANCE_BATTLE_RESULT_NOTICE, battle);
    }
    static int64_t sum(const std::map<std::string, int32_t>& tally) {
        return tally.empty() ? 0 : tally.begin()->second;
    }
};

TEST_F(AncientBattles, ATeamIsFoundAndClearsSixStages) {
    open("CCEnterAncientBattleDialog");
    EXPECT_TRUE(reads("0/6") && reads("VIP: 100% more"));
    tap(FindTeam);
    stage.run(0.2f);
    EXPECT_TRUE(reads("Cancel"));
    stage.run(6);
    ASSERT_TRUE(stage.shows("CCAncientBattleDialog"));
    EXPECT_FALSE(stage.shows("CCEnterAncientBattleDialog"));

    lookUp(1);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossInstanceLookUp>());
    const int64_t silver = G::charInfo.silver, gold = G::charInfo.gold;
    MyThread::REPORT_SEA_IP = "elsewhere";
    for (int i = 0; i < 6; ++i) {
        lookUp(i);
        fight(SecondAttack);
        EXPECT_TRUE(stage.shows(to_str(i + 1) + "/6")) << i;
    }
    EXPECT_TRUE(std::ranges::none_of(
        stage.asked, [](const WebRequest& request) { return request.url.starts_with("http://elsewhere"); }));
    EXPECT_EQ(G::s_crossInstanceBattleReward.clearedMask, 0b111111u);
    // The player's VIP level doubles the rewards.
    EXPECT_EQ(G::charInfo.silver - silver, 2 * 420000);
    EXPECT_EQ(G::charInfo.gold - gold, 2 * 50);
    stage.tap(Rewards);
    EXPECT_TRUE(reads("Your own") && reads("The team's") && reads("Special"));
    EXPECT_TRUE(reads(G::s_crossInstanceTeamReward.begin()->first + "*840000"));
    EXPECT_TRUE(reads("Orange jade*480"));
    stage.tap(Rewards);
    EXPECT_FALSE(reads("Your own"));
}

TEST_F(AncientBattles, ASecondRequestForATeamKeepsTheVictoriesOfTheRunningBattle) {
    openBoard("battle.cleared = 1");
    Protocol::send(Packet_C2S_CrossInstanceMatching{});
    stage.run(6);
    EXPECT_EQ(stage.atServer("player.ancientBattle.cleared"), "1");
}

TEST_F(AncientBattles, AShortcutToAnotherDialogWorksOnlyFromItsRequiredLevel) {
    const struct {
        const char *button, *opened;
        uint16_t level;
    } cases[] = {{"c287_1.png", "CCIntensifyDialog", 110}, {"c288_1.png", "CCNewGeneralSoulDialog", 120}};
    for (const auto& [button, opened, level] : cases)
        for (const bool isOpen : {false, true}) {
            CCDirector::shared().replaceScene(make<CCScene>());
            G::buildings[0]->level = uint16_t(level - !isOpen);
            openBoard();
            tap(button);
            EXPECT_EQ(stage.shows(opened), isOpen) << opened;
        }
}

TEST_F(AncientBattles, AStageCannotBeAttackedBeforeThePreviousOneIsCleared) {
    openBoard("battle.cleared = 1 received(player.link, u32(C_2_S_CROSS_INSTANCE_ENTER))");
    lookUp(1);
    const uint32_t cleared = std::exchange(G::s_crossInstancePlayerInfo.clearedStages, 0);
    tap(FirstAttack);
    EXPECT_TRUE(reads("Clear the stage before this one first"));
    G::s_crossInstancePlayerInfo.clearedStages = cleared;
    G::formations.at(G::allFormationInfo.activeId)->places.clear();
    tap(FirstAttack);
    EXPECT_TRUE(reads("No general is in your formation."));
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossInstanceAttack>());
}

TEST_F(AncientBattles, TheSearchForATeamCanBeCancelled) {
    open("CCEnterAncientBattleDialog");
    tap(FindTeam);
    stage.run(0.2f);
    tap("Cancel");
    stage.run(6);
    expect({FindTeam});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossInstanceEnter>());
}

TEST_F(AncientBattles, AnotherAttackCanBeBoughtOnlyAfterADefeat) {
    openBoard("battle.cleared, battle.bought = 2, 2");
    lookUp(2);
    tap(BuyAttack);
    EXPECT_TRUE(reads("You still have an attack"));
    tap(ClosePanel);
    stage.server("player.ancientBattle.beatenAt = now()");
    lookUp(2);
    EXPECT_FALSE(stage.shows(FirstAttack));
    const uint32_t gold = std::exchange(G::charInfo.gold, 59);
    tap(BuyAttack);
    expect({"Buy another attack for 60 gold?"});
    tap("OK");
    EXPECT_TRUE(reads("Not enough gold"));
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossInstanceBuyTimes>());

    G::charInfo.gold = gold;
    tap(BuyAttack);
    stage.tap("OK");
    stage.tap(BuyAttack);
    EXPECT_FALSE(stage.shows("OK"));
    stage.run(0.3f);
    EXPECT_TRUE(reads("You may attack again"));
    EXPECT_EQ(G::charInfo.gold, gold - 60);
    EXPECT_EQ(G::s_crossInstancePlayerInfo.boughtTimes, 3u);
}

TEST_F(AncientBattles, AfterADefeatATeammatesVictoryOpensTheNextStage) {
    openBoard("battle.beatenAt = now()");
    const int64_t silver = G::charInfo.silver;
    stage.run(62);  // a teammate wins after a minute
    expect({"1/6"});
    EXPECT_EQ(G::charInfo.silver, silver);
    EXPECT_EQ(G::s_crossInstanceBattleReward.clearedMask, 0u);
    lookUp(1);
    fight(SecondAttack);
    EXPECT_EQ(G::s_crossInstanceBattleReward.clearedMask, 0b10u);  // only the second stage
}

TEST_F(AncientBattles, TwoSimultaneousVictoriesAdvanceTheTeamByTwoStages) {
    openBoard();
    G::s_crossInstanceTeamReward.clear();
    std::string battles;
    for (const int32_t stageIndex : {0, 77, -1, 1})  // two of these don't exist
        battles += sendsBattle(Mate, {.stageIndex = stageIndex, .outcome = Won, .teamFlag = 1, .specialIndex = 9});
    arrives(battles);
    stage.run(0.3f);
    expect({"2/6"});
    EXPECT_EQ(sum(G::s_crossInstanceTeamReward), 2 * (20000 + 40000));  // the VIP level doubles it
    EXPECT_EQ(G::s_crossInstancePlayerInfo.players[1].progress, 2);
    EXPECT_EQ(G::s_crossInstancePlayerInfo.players[0].progress, 0);
}

TEST_F(AncientBattles, TheAnimationOfADefeatedCreatureIsDrawnBelowItsNewPicture) {
    openBoard();
    arrives(sendsBattle(Mate, {.clearKind = Clears, .specialIndex = NoReward}));
    stage.run(0.15f);
    std::string drawn;
    for (const Screen::Item& item : Screen::items()) {
        const std::string name = item.node->pictureName();
        if (name.starts_with("QT154_1_")) drawn += "falling ";
        if (name == "UI/a/a757.png") drawn += "map ";
        if (name == "d971.png") drawn += "new ";
    }
    EXPECT_EQ(drawn, "map falling new ");
}

TEST_F(AncientBattles, TheLastTappedStageIsShownEvenIfTheRepliesAreSlow) {
    openBoard("battle.cleared = 4 received(player.link, u32(C_2_S_CROSS_INSTANCE_ENTER))");
    stage.moveServer(0.5);
    stage.tap(Stages[0]);
    stage.run(0.2f);
    stage.tap(Stages[4]);
    stage.run(2);
    expect({"d977_5.png"});  // the title of the fifth stage
}

TEST_F(AncientBattles, TheBoardClosesByItselfWhenTheTimeIsUp) {
    openBoard("battle.endTime = now() + 3");
    tap(Help);
    stage.run(4);
    EXPECT_FALSE(stage.shows("CCAncientBattleDialog"));
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossInstanceLeave>());
    tap(ClosePanel);
    EXPECT_FALSE(reads("The ancient battle"));
}

TEST_F(AncientBattles, TheAttackButtonDisappearsWhenTheTimeIsUp) {
    openBoard("battle.endTime = now() + 3");
    lookUp(0);
    expect({SecondAttack});
    stage.run(4);
    EXPECT_FALSE(stage.shows(SecondAttack) || stage.shows("CCAncientBattleDialog"));
}

TEST_F(AncientBattles, AnEnemysFormationIsShownEvenIfItContainsInvalidValues) {
    CrossInsEnemy enemy{.playerId = 1, .detailValue1 = -1, .detailValue2 = 44, .portraitKind = 3, .formationId = 1};
    enemy.playerName = "Hua";
    enemy.generals.assign(6, {.position = 200, .generalId = 1});    // more than a formation has places
    enemy.generals.push_back({.position = 2, .generalId = 99999});  // this general doesn't exist
    openBoard(on(C_2_S_CROSS_INSTANCE_LOOKUP,
                 sends(S_2_C_CROSS_INSTANCE_LOOKUP, Packet_S2C_CrossInstanceLookup{.enemies = {enemy}})));
    lookUp(0);
    stage.tap(CCPoint{170, 240});                                         // the enemy's portrait
    expect({"CCAncientBattleHeroInfoDialog", "-1", "44", "c202_1.png"});  // the last is an empty place
}

// When a technology is upgraded, the game loads the formations again. Without them, the player could not attack.
TEST_F(AncientBattles, ThePlayerCanAttackRightAfterUpgradingATechnology) {
    arrives(sends(S_2_C_TECHNOLOGY_INTERSIFY, Packet_S2C_TechnologyIntersify{.techId = 1, .techLevel = 61}));
    openBoard();
    lookUp(0);
    fight(SecondAttack);
}

TEST_F(AncientBattles, CancellingTheSearchForATeamHidesTheCountdownToTheBattle) {
    open("CCEnterAncientBattleDialog",
         R"(local found, isReady = 2, 0
        on(C_2_S_CROSS_INSTANCE_MATCHING, function() send(S_2_C_CROSS_INSTANCE_MATCHING, u32(0), u32(found), u32(now() + 12)) end)
        on(C_2_S_CROSS_INSTANCE_LEAVE, function() send(S_2_C_CROSS_INSTANCE_INFO, i32(isReady), i32(now())) end))");
    const auto countsDown = [&] {
        return std::ranges::any_of(stage.texts(),
                                   [](const auto& text) { return text.starts_with("The battle begins"); });
    };
    tap(FindTeam);
    stage.run(1.5f);
    EXPECT_TRUE(countsDown());
    tap("Cancel");
    stage.run(1.5f);
    EXPECT_FALSE(countsDown());
}

TEST_F(AncientBattles, AfterARefusedEntryThePlayerCanJoinAnotherTeam) {
    // The server finds a team, but then refuses the player.
    open("CCEnterAncientBattleDialog", R"(local told = send
        function send(id, ...)
            if id ~= S_2_C_CROSS_INSTANCE_PLAYER_INFO then return told(id, ...) end
            send, player.ancientBattle = told, nil
            send(S_2_C_CROSS_INSTANCE_INFO, i32(0), i32(now()))
            send(S_2_C_CROSS_INSTANCE_ENTER_ERROR)
        end)");
    for (const char* reached : {"CCEnterAncientBattleDialog", "CCAncientBattleDialog"}) {
        tap(FindTeam);
        stage.run(6);
        expect({reached});
    }
}

TEST_F(AncientBattles, ARefusedAttackCanBeTriedAgain) {
    openBoard("on(C_2_S_CROSS_INSTANCE_ATTACK, function() send(S_2_C_CROSS_INSTANCE_ENTER_ERROR) end)");
    lookUp(0);
    tap(SecondAttack);
    stage.sent.clear();
    tap(SecondAttack);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CrossInstanceAttack>());
}

TEST_F(AncientBattles, TheRewardOfAVictoryIsAddedToTheTeamsTotalOnlyOnce) {
    openBoard();
    G::s_crossInstanceTeamReward.clear();
    lookUp(0);
    fight(SecondAttack);
    EXPECT_EQ(sum(G::s_crossInstanceTeamReward), 40000);
}

TEST_F(AncientBattles, TwoTapsOnAStageOpenItsDialogOnlyOnce) {
    openBoard();
    stage.moveServer(0.5);
    stage.tap(Stages[0]);
    stage.run(0.4f);
    stage.tap(Stages[0]);
    stage.run(0.3f);
    stage.tap(ClosePanel);
    stage.run(1);
    EXPECT_FALSE(stage.shows("CCAncientBattleItemDialog"));
}

TEST_F(AncientBattles, ATapOnTheListOfRewardsDoesNotOpenTheStageBelow) {
    openBoard("battle.cleared = 5 received(player.link, u32(C_2_S_CROSS_INSTANCE_ENTER))");
    stage.tap(Rewards);
    lookUp(5);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossInstanceLookUp>());
    stage.tap(Rewards);
    lookUp(5);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CrossInstanceLookUp>());
}

TEST_F(AncientBattles, ATapOnAStageIsNotLostEvenIfATeammateClearsItMeanwhile) {
    openBoard();
    stage.touchDown(Stages[0]);
    arrives(sendsBattle(Mate, {.clearKind = Clears, .specialIndex = NoReward}));
    stage.run(0.2f);
    EXPECT_TRUE(stage.shows("d970_1.png"));  // the picture of a cleared stage
    stage.touchUp(Stages[0]);
    stage.run(0.3f);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CrossInstanceLookUp>());
}

TEST_F(AncientBattles, TheAnimationsOfTwoSimultaneousRewardsDisappearAfterwards) {
    openBoard();
    arrives(sendsBattle(Mate, {.clearKind = Clears, .specialIndex = 1}) +
            sendsBattle(OtherMate, {.clearKind = Clears, .specialIndex = 1}));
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
    setTable(XML_NAME::AncientBattle,
             R"(<A><SpecialRewards><SpecialReward costType="32" value="3"/></SpecialRewards></A>)");
    openBoard();
    arrives(sendsBattle(Mate, {.clearKind = Clears, .specialIndex = 0}));
    stage.run(0.3f);
    EXPECT_EQ(sum(G::s_crossInstanceSpecialReward), 1);
}

// The player loses, a teammate wins, and then the server sends the new state of the team. It already includes both
// battles, so the game must not count them again.
TEST_F(AncientBattles, OneVictoryEarnsTheTeamOnlyOneMoreAttack) {
    openBoard();
    Packet_S2C_CrossInstancePlayerInfo team = G::s_crossInstancePlayerInfo;
    team.count = -1;
    team.clearedStages = 1;
    for (CrossInsPlayerInfo& player : team.players) player.progress = 1, player.timeMark = 0;
    team.players[Self].timeMark = -1;
    arrives(sendsBattle(Self, {.specialIndex = NoReward}) +
            sendsBattle(Mate, {.outcome = Won, .specialIndex = NoReward}) +
            sends(S_2_C_CROSS_INSTANCE_PLAYER_INFO, team));
    stage.run(0.3f);
    EXPECT_EQ(std::ranges::count(stage.texts(), "One more attack"), 1);
    EXPECT_TRUE(reads("1/6"));
    lookUp(1);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CrossInstanceLookUp>());
}

}  // namespace
