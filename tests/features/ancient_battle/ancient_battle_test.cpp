
#include "state/ancient_battle.h"

#include "config/game_str.h"
#include "engine/CCSprite.h"
#include "engine/Screen.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/MyThread.h"
#include "state/daily_missions.h"
#include "state/formations.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"
#include "support/tables.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct AncientBattles : VeteranTest {
    static constexpr CCPoint Stages[] = {{80, 120}, {190, 230}, {330, 170}, {440, 280}, {580, 210}, {690, 300}};

    AncientBattles() { G::isHasCostNotice[CostNotice::BareGenerals] = true; }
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
    bool says(int text) { return reads(game_str("dialog.ancientBattle.text" + to_str(text))); }
    // A script that reports a battle to the game: notice("3, 0, 0, -1, 2"). The kind 3 clears the stage even without a
    // victory. The outcome 1 is a victory. -1 means no special reward. `id` is the player who has fought.
    static std::string notice(const std::string& battle) {
        return "do local kind, stage, outcome, special, id = " + battle +
               R"( local lord = id == me().id and me() or lords[id]
            send(S_2_C_CROSS_INSTANCE_BATTLE_RESULT_NOTICE, u32(kind), i32(stage), u32(outcome), u32(0), u32(0), i32(special), u32(0),
                u32(0), u64(id),
                text(30, realms[lord.realm].tag)) end )";
    }
    static int64_t sum(const std::map<std::string, int32_t>& tally) {
        return tally.empty() ? 0 : tally.begin()->second;
    }
};

TEST_F(AncientBattles, ATeamIsFoundAndClearsSixStages) {
    open("CCEnterAncientBattleDialog");
    EXPECT_TRUE(reads("0/6") && reads("VIP: 100% more"));
    tap("d960.png");
    stage.run(0.2f);
    EXPECT_TRUE(says(19));
    stage.run(6);
    ASSERT_TRUE(stage.shows("CCAncientBattleDialog"));
    EXPECT_FALSE(stage.shows("CCEnterAncientBattleDialog"));

    lookUp(1);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossInstanceLookUp>());
    const int64_t silver = G::charInfo.silver, gold = G::charInfo.gold;
    MyThread::REPORT_SEA_IP = "elsewhere";
    for (int i = 0; i < 6; ++i) {
        lookUp(i);
        fight("d982.png");
        EXPECT_TRUE(stage.shows(to_str(i + 1) + "/6")) << i;
    }
    EXPECT_TRUE(std::ranges::none_of(
        stage.asked, [](const WebRequest& request) { return request.url.starts_with("http://elsewhere"); }));
    EXPECT_EQ(G::s_crossInstanceBattleReward.clearedMask, 63u);
    EXPECT_EQ(G::charInfo.silver - silver, 2 * 420000);
    EXPECT_EQ(G::charInfo.gold - gold, 2 * 50);
    stage.tap(CCPoint{650, 445});
    EXPECT_TRUE(says(27) && says(28) && says(29));
    EXPECT_TRUE(reads(G::s_crossInstanceTeamReward.begin()->first + "*840000"));
    EXPECT_TRUE(reads("Orange jade*480"));
    stage.tap(CCPoint{650, 445});
    EXPECT_FALSE(says(27));
}

TEST_F(AncientBattles, ASecondRequestForATeamKeepsTheVictoriesOfTheRunningBattle) {
    openBoard("battle.cleared = 1");
    arrives("received(player.link, u32(C_2_S_CROSS_INSTANCE_MATCHING))");
    stage.run(6);
    EXPECT_EQ(stage.atServer("player.ancientBattle.cleared"), "1");
}

TEST_F(AncientBattles, TheShortcutToTheSmithyWorksOnlyFromMainBuildingLevel110) {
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
    tap("d981.png");
    EXPECT_TRUE(says(20));
    G::s_crossInstancePlayerInfo.clearedStages = cleared;
    G::formations.at(G::allFormationInfo.activeId)->places.clear();
    tap("d981.png");
    EXPECT_TRUE(says(30));
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossInstanceAttack>());
}

TEST_F(AncientBattles, TheSearchForATeamCanBeCancelled) {
    open("CCEnterAncientBattleDialog");
    tap("d960.png");
    stage.run(0.2f);
    tap("Cancel");
    stage.run(6);
    expect({"d960.png"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossInstanceEnter>());
}

TEST_F(AncientBattles, AnotherAttackCanBeBoughtOnlyAfterADefeat) {
    openBoard("battle.cleared, battle.bought = 2, 2");
    lookUp(2);
    tap("d1072.png");
    EXPECT_TRUE(says(37));
    tap("c272_1.png");
    stage.server("player.ancientBattle.beatenAt = now()");
    lookUp(2);
    EXPECT_FALSE(stage.shows("d981.png"));
    const uint32_t gold = std::exchange(G::charInfo.gold, 59);
    tap("d1072.png");
    expect({"Buy another attack for 60 gold?"});
    tap("OK");
    EXPECT_TRUE(says(35));
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossInstanceBuyTimes>());

    G::charInfo.gold = gold;
    tap("d1072.png");
    stage.tap("OK");
    stage.tap("d1072.png");
    EXPECT_FALSE(stage.shows("OK"));
    stage.run(0.3f);
    EXPECT_TRUE(says(36));
    EXPECT_EQ(G::charInfo.gold, gold - 60);
    EXPECT_EQ(G::s_crossInstancePlayerInfo.boughtTimes, 3u);
}

TEST_F(AncientBattles, AfterADefeatATeammatesVictoryOpensTheNextStage) {
    openBoard("battle.beatenAt = now()");
    const int64_t silver = G::charInfo.silver;
    stage.run(62);
    expect({"1/6"});
    EXPECT_EQ(G::charInfo.silver, silver);
    EXPECT_EQ(G::s_crossInstanceBattleReward.clearedMask, 0u);
    lookUp(1);
    fight("d982.png");
    EXPECT_EQ(G::s_crossInstanceBattleReward.clearedMask, 2u);
}

TEST_F(AncientBattles, TwoSimultaneousVictoriesAdvanceTheTeamByTwoStages) {
    openBoard();
    G::s_crossInstanceTeamReward.clear();
    arrives(R"(for _, stage in ipairs { 0, 77, -1, 1 } do
        send(S_2_C_CROSS_INSTANCE_BATTLE_RESULT_NOTICE, u32(0), i32(stage), u32(1), u32(0), u32(1), i32(9), u32(0), u32(0), u64(2),
            text(30, "s2")) end)");
    stage.run(0.3f);
    expect({"2/6"});
    EXPECT_EQ(sum(G::s_crossInstanceTeamReward), 2 * (20000 + 40000));
    EXPECT_EQ(G::s_crossInstancePlayerInfo.players[1].progress, 2);
    EXPECT_EQ(G::s_crossInstancePlayerInfo.players[0].progress, 0);
}

TEST_F(AncientBattles, TheAnimationOfADefeatedCreatureIsDrawnBelowItsNewPicture) {
    openBoard();
    arrives(
        R"(send(S_2_C_CROSS_INSTANCE_BATTLE_RESULT_NOTICE, u32(3), u32(0), u32(0):rep(3), i32(-1), u32(0), u32(0), u64(2), text(30, "s2")))");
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
    expect({"d977_5.png"});
}

TEST_F(AncientBattles, TheBoardClosesByItselfWhenTheTimeIsUp) {
    openBoard("battle.endTime = now() + 3");
    tap("c322_1.png");
    stage.run(4);
    EXPECT_FALSE(stage.shows("CCAncientBattleDialog"));
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossInstanceLeave>());
    tap("c272_1.png");
    EXPECT_FALSE(says(14));
}

TEST_F(AncientBattles, TheAttackButtonDisappearsWhenTheTimeIsUp) {
    openBoard("battle.endTime = now() + 3");
    lookUp(0);
    expect({"d982.png"});
    stage.run(4);
    EXPECT_FALSE(stage.shows("d982.png") || stage.shows("CCAncientBattleDialog"));
}

TEST_F(AncientBattles, AnEnemysFormationIsShownEvenIfItContainsInvalidValues) {
    openBoard(
        R"(on(C_2_S_CROSS_INSTANCE_LOOKUP, function() send(S_2_C_CROSS_INSTANCE_LOOKUP, u32(0), u16(1), u64(1), text(30, ""), i32(-1), i32(44), u32(0), u32(3),
        u32(0), u32(1), text(36, "Hua"), text(48, ""), u16(7), (u8(200) .. u32(1)):rep(6), u8(2), u32(99999)) end))");
    lookUp(0);
    stage.tap(CCPoint{170, 240});
    expect({"CCAncientBattleHeroInfoDialog", "-1", "44", "c202_1.png"});
}

// When a technology is upgraded, the game loads the formations again. Without them, the player could not attack.
TEST_F(AncientBattles, ThePlayerCanAttackRightAfterUpgradingATechnology) {
    arrives("send(S_2_C_TECHNOLOGY_INTERSIFY, u16(1), u16(61), u32(0))");
    openBoard();
    lookUp(0);
    fight("d982.png");
}

TEST_F(AncientBattles, CancellingTheSearchForATeamHidesTheCountdownToTheBattle) {
    open(
        "CCEnterAncientBattleDialog",
        R"(on(C_2_S_CROSS_INSTANCE_MATCHING, function() send(S_2_C_CROSS_INSTANCE_MATCHING, u32(0), u32(2), u32(now() + 12)) end)
        on(C_2_S_CROSS_INSTANCE_LEAVE, function() send(S_2_C_CROSS_INSTANCE_INFO, i32(0), i32(now())) end))");
    const auto countsDown = [&] {
        return std::ranges::any_of(stage.texts(),
                                   [](const auto& text) { return text.starts_with("The battle begins"); });
    };
    tap("d960.png");
    stage.run(1.5f);
    EXPECT_TRUE(countsDown());
    tap("Cancel");
    stage.run(1.5f);
    EXPECT_FALSE(countsDown());
}

TEST_F(AncientBattles, AfterARefusedEntryThePlayerCanJoinAnotherTeam) {
    open("CCEnterAncientBattleDialog", R"(local told = send
        function send(id, ...)
            if id ~= S_2_C_CROSS_INSTANCE_PLAYER_INFO then return told(id, ...) end
            send, player.ancientBattle = told, nil
            send(S_2_C_CROSS_INSTANCE_INFO, i32(0), i32(now()))
            send(S_2_C_CROSS_INSTANCE_ENTER_ERROR)
        end)");
    for (const char* reached : {"CCEnterAncientBattleDialog", "CCAncientBattleDialog"}) {
        tap("d960.png");
        stage.run(6);
        expect({reached});
    }
}

TEST_F(AncientBattles, ARefusedAttackCanBeTriedAgain) {
    openBoard("on(C_2_S_CROSS_INSTANCE_ATTACK, function() send(S_2_C_CROSS_INSTANCE_ENTER_ERROR) end)");
    lookUp(0);
    tap("d982.png");
    stage.sent.clear();
    tap("d982.png");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CrossInstanceAttack>());
}

TEST_F(AncientBattles, TheRewardOfAVictoryIsAddedToTheTeamsTotalOnlyOnce) {
    openBoard();
    G::s_crossInstanceTeamReward.clear();
    lookUp(0);
    fight("d982.png");
    EXPECT_EQ(sum(G::s_crossInstanceTeamReward), 40000);
}

TEST_F(AncientBattles, TwoTapsOnAStageOpenItsDialogOnlyOnce) {
    openBoard();
    stage.moveServer(0.5);
    stage.tap(Stages[0]);
    stage.run(0.4f);
    stage.tap(Stages[0]);
    stage.run(0.3f);
    stage.tap("c272_1.png");
    stage.run(1);
    EXPECT_FALSE(stage.shows("CCAncientBattleItemDialog"));
}

TEST_F(AncientBattles, ATapOnTheListOfRewardsDoesNotOpenTheStageBelow) {
    openBoard("battle.cleared = 5 received(player.link, u32(C_2_S_CROSS_INSTANCE_ENTER))");
    stage.tap(CCPoint{650, 445});
    lookUp(5);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossInstanceLookUp>());
    stage.tap(CCPoint{650, 445});
    lookUp(5);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CrossInstanceLookUp>());
}

TEST_F(AncientBattles, ATapOnAStageIsNotLostEvenIfATeammateClearsItMeanwhile) {
    openBoard();
    stage.touchDown(Stages[0]);
    arrives(notice("3, 0, 0, -1, 2"));
    stage.run(0.2f);
    EXPECT_TRUE(stage.shows("d970_1.png"));
    stage.touchUp(Stages[0]);
    stage.run(0.3f);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CrossInstanceLookUp>());
}

TEST_F(AncientBattles, TheAnimationsOfTwoSimultaneousRewardsDisappearAfterwards) {
    openBoard();
    arrives(notice("3, 0, 0, 1, 2") + notice("3, 0, 0, 1, 3"));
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
    arrives(notice("3, 0, 0, 0, 2"));
    stage.run(0.3f);
    EXPECT_EQ(sum(G::s_crossInstanceSpecialReward), 1);
}

// The player loses, a teammate wins, and then the server sends the new state of the team. It already includes both
// battles, so the game must not count them again.
TEST_F(AncientBattles, OneVictoryEarnsTheTeamOnlyOneMoreAttack) {
    openBoard();
    arrives(notice("0, 0, 0, -1, me().id") + notice("0, 0, 1, -1, 2") + R"(
        send(S_2_C_CROSS_INSTANCE_PLAYER_INFO, u32(0), i32(now() + 900), i32(-1), i32(1), u32(0),
            rows(u32, { me(), lords[2], lords[3] }, function(lord)
            return u64(lord.id) .. i32(1) .. i32(9) .. i32(lord.isMe and -1 or 0) .. i32(1) .. text(36, lord.name)
                .. text(30, realms[lord.realm].tag) .. text(48, "") end)))");
    stage.run(0.3f);
    EXPECT_EQ(std::ranges::count(stage.texts(), game_str("dialog.ancientBattle.text21")), 1);
    EXPECT_TRUE(reads("1/6"));
    lookUp(1);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CrossInstanceLookUp>());
}

}  // namespace
