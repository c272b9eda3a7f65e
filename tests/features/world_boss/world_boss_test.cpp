// Tests the battle against a boss that threatens all servers.
#include "state/world_boss.h"

#include "config/game_str.h"
#include "engine/CCSprite.h"
#include "engine/Screen.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "state/formations.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"
#include "support/tables.h"
#include "ui/CCProgress.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

// The boss is awake from eight in the morning until midnight. A player has five attacks a day.
struct WorldBoss : VeteranTest {
    static void setClock(int hour, int minute) {
        const time_t now = Arrived::now();
        const tm local = *localtime(&now);
        G::s_serverTimeDeltaT = (hour - local.tm_hour) * 3600 + (minute - local.tm_min) * 60 - local.tm_sec;
    }
    // Opens the screen at noon. `state` is a script that first changes something on the server.
    void openFight(const std::string& state = "") {
        setClock(12, 0);
        open("WorldBossBattle", state);
        stage.run(1.1f);  // the screen shows new numbers each second
    }
    static std::string sendsStatus(bool isAwake) {
        return sends(S_2_C_CROSS_SERVER_WORLD_BOSS_STATUS, Packet_S2C_CrossServerWorldBossStatus{.state = isAwake});
    }
    static std::string sendsBoss(int32_t id) {
        return sends(S_2_C_CROSS_SERVER_WORLD_BOSS_INFO,
                     Packet_S2C_CrossServerWorldBossInfo{.bossId = id, .bossLevel = 120});
    }
    // The reply to an attack
    const std::string sendsBattle =
        sends(S_2_C_CROSS_SERVER_WORLD_BOSS_BATTLE, Packet_S2C_CrossServerWorldBossBattle{.attacksUsed = 1});

    static constexpr const char *Ranking = "c358_1.png", *BuyAttacks = "c375_1.png", *Achievements = "d905.png",
                                *SaveFormation = "d904.png", *Formation = "d900.png", *Replay = "CCPersonerBattleScene";
    // The button "Claim" of the first achievement, and the check box that doubles its reward for gold
    static constexpr CCPoint ClaimFirst{631, 210};
    static constexpr const char* DoubleReward = "c206_3.png";
    // Deals enough damage for the first achievement, which brings 21000 silver.
    static constexpr const char* DealEnoughDamage = "player.boss.damage = 2400000 ";
};

TEST_F(WorldBoss, TheReplayOpensAfterTheScreenHasShownTheAttack) {
    openFight();
    tap("Attack");
    stage.run(2);
    EXPECT_FALSE(stage.shows(Replay));
    EXPECT_TRUE(stage.until([&] { return stage.shows(Replay); }));
}

TEST_F(WorldBoss, AfterAnAttackTheRankingShowsThePlayersRankAndDamage) {
    openFight();
    EXPECT_FALSE(stage.shows("None"));  // the ranking is still closed
    tap(Ranking);
    expect({"None"});  // he has no rank yet
    tap("Attack");
    ASSERT_TRUE(stage.until([&] { return stage.shows(Replay); }));
    CCDirector::shared().popScene();  // closes the replay
    stage.run(2);
    EXPECT_FALSE(stage.shows("None"));
    EXPECT_GT(G::s_crossServerWorldBossRankInfo.myRank, 0);
    const int64_t damage = G::s_crossServerWorldBossPlayerInfo.damage;
    EXPECT_GT(damage, 0);
    EXPECT_EQ(std::ranges::count(stage.texts(), to_str(damage)), 2);  // in his row, and below the list
}

TEST_F(WorldBoss, AnAttackUsesUpOneOfFive) {
    openFight();
    expect({"5"});  // attacks left
    tap("Attack");
    stage.run(1);
    expect({"4"});
    ASSERT_TRUE(stage.until([&] { return stage.shows(Replay); }));
    CCDirector::shared().popScene();  // closes the replay
    stage.run(0.4f);
    tap("Attack");
    stage.run(1);
    expect({"3"});
}

TEST_F(WorldBoss, AnAttackCanBeRepeatedIfNoReplyArrives) {
    openFight("unanswered(C_2_S_CROSS_SERVER_WORLD_BOSS_ATTACK)");
    tap("Attack");
    stage.run(Timeout);
    stage.sent.clear();
    tap("Attack");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CrossServerWorldBossAttack>());
}

TEST_F(WorldBoss, TheWaitIndicatorStaysUntilTheReplyToTheAttack) {
    openFight("unanswered(C_2_S_CROSS_SERVER_WORLD_BOSS_ATTACK)");
    EXPECT_FALSE(CCProgress::isOpen());
    tap("Attack");
    EXPECT_TRUE(CCProgress::isOpen());
    arrives(sendsBoss(1));  // not the reply
    stage.run(0.3f);
    EXPECT_TRUE(CCProgress::isOpen());
    arrives(sendsBattle);
    EXPECT_FALSE(CCProgress::isOpen());
}

TEST_F(WorldBoss, ARefusedAttackDoesNotBlockTheScreen) {
    openFight();
    stage.server("player.boss.used = 5");  // as if the player had made all five attacks on another device
    tap("Attack");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CrossServerWorldBossAttack>());
    EXPECT_FALSE(CCProgress::isOpen());
}

TEST_F(WorldBoss, ASleepingBossRefusesTheAttackWithoutBlockingTheScreen) {
    openFight(on(C_2_S_CROSS_SERVER_WORLD_BOSS_ATTACK, sendsStatus(false)));
    tap("Attack");
    EXPECT_FALSE(CCProgress::isOpen());
}

// The battle is the reply to the attack. The status of the boss, which arrives before it, is not.
TEST_F(WorldBoss, ImpatientTapsCostNoSecondAttackIfTheBattleArrivesLate) {
    openFight("unanswered(C_2_S_CROSS_SERVER_WORLD_BOSS_ATTACK)");
    const CCPoint button = stage.placeOf("Attack");
    tap(button);
    arrives(sendsStatus(true));
    stage.run(11);  // after ten seconds, the button is enabled again
    tap(button);    // does nothing, because the game still waits for the battle
    arrives(sendsBattle);
    stage.run(0.3f);
    tap(button);  // before the replay opens
    EXPECT_TRUE(stage.until([&] { return stage.shows(Replay); }));
    EXPECT_EQ(stage.timesSent<Packet_C2S_CrossServerWorldBossAttack>(), 1);
}

TEST_F(WorldBoss, AnImpossibleAttackShowsTheReason) {
    openFight();
    G::s_crossServerWorldBossPlayerInfo.attacksUsed = 5;
    tap("Attack");
    expect({"No attack is left."});
    G::s_crossServerWorldBossPlayerInfo.attacksUsed = 4;
    setClock(23, 55);
    tap("Attack");
    expect({"The boss is about to leave."});
    setClock(12, 0);
    G::formations.at(G::allFormationInfo.activeId)->places.clear();
    tap("Attack");
    expect({"No general is in your formation."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossServerWorldBossAttack>());
}

TEST_F(WorldBoss, TheScreenClosesWhenTheBossLeavesAtMidnight) {
    openFight();
    setClock(0, 0);
    stage.run(1.1f);
    expect({"The boss has left for today."});
    EXPECT_FALSE(stage.shows("WorldBossBattle"));
}

// Five more attacks cost 20 gold, and the next five cost 50.
TEST_F(WorldBoss, MoreAttacksCanBeBoughtOnlyTwice) {
    openFight("player.boss.used = 3");  // two are left
    const uint32_t gold = G::charInfo.gold;
    const struct {
        uint32_t price;
        const char *question, *left;
    } cases[] = {{20, "Buy five more attacks for 20 gold?", "7"}, {50, "Buy five more attacks for 50 gold?", "12"}};
    for (const auto& [price, question, left] : cases) {
        G::charInfo.gold = price - 1;
        tap(BuyAttacks);
        expect({question});
        tap("OK");
        expect({"Not enough gold."});
        G::charInfo.gold = price;
        tap(BuyAttacks), tap("OK");
        expect({left});
    }
    EXPECT_EQ(G::charInfo.gold, gold - 20 - 50);
    tap(BuyAttacks);
    expect({"No more attacks can be bought today."});
}

TEST_F(WorldBoss, HastyTapsBuyAttacksOnlyOnceEvenIfAStatusArrivesMeanwhile) {
    openFight();
    const uint32_t gold = G::charInfo.gold;
    stage.moveServer(0.5);
    stage.server(sendsStatus(true));
    for (int i = 0; i < 2; ++i) {
        stage.run(0.3f);
        stage.tap(BuyAttacks);
        stage.tap("OK");
    }
    stage.settle();
    EXPECT_EQ(G::charInfo.gold, gold - 20);  // the price of five attacks
}

TEST_F(WorldBoss, AttacksCanBeBoughtWithLessGoldIfTheirPriceHasFallenMeanwhile) {
    openFight();
    G::s_crossServerWorldBossPlayerInfo.timesBought = 1;  // the next attacks cost 50 gold
    tap(BuyAttacks);
    G::s_crossServerWorldBossPlayerInfo.timesBought = 0;  // a new day has begun, and they cost 20
    G::charInfo.gold = 20;
    tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CrossServerWorldBossBuyTimes>());
}

TEST_F(WorldBoss, AutomaticAttacksNeedVipLevel5AndOneAttackByHand) {
    openFight();
    G::charInfo.vipLevel = 4;
    tap("Auto");
    expect({"Attacking automatically takes VIP 5."});
    G::charInfo.vipLevel = 5;
    tap("Auto");
    expect({"Attack once by yourself first."});
}

TEST_F(WorldBoss, TheAutoButtonMakesAllRemainingAttacks) {
    openFight("player.boss.used = 1");  // the first attack must be made by hand
    tap("Auto");
    expect({"Your generals have made the remaining attacks."});
    EXPECT_EQ(G::s_crossServerWorldBossPlayerInfo.attacksUsed, 5);
}

TEST_F(WorldBoss, AnAchievementCanBeClaimedWhenThePlayerHasDealtEnoughDamage) {
    openFight("player.boss.damage = 2399999");  // one too little
    const uint32_t silver = G::charInfo.silver;
    tap(Achievements);
    expect({"2400000 damage", "21000"});
    tap(ClaimFirst);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_WorldBossAchieveReward>());
    arrives(DealEnoughDamage + std::string("asks(C_2_S_CROSS_SERVER_WORLD_BOSS_LOAD)"));
    stage.run(0.3f);
    tap(ClaimFirst);
    expect({"Silver*21000", "Claimed"});
    EXPECT_EQ(G::charInfo.silver, silver + 21000);
}

TEST_F(WorldBoss, GoldDoublesTheRewardOfAnAchievement) {
    openFight(DealEnoughDamage);
    const uint32_t silver = G::charInfo.silver;
    tap(Achievements);
    tap(DoubleReward);
    tap(ClaimFirst);
    expect({"Silver*42000"});
    EXPECT_EQ(G::charInfo.silver, silver + 2 * 21000);
    tap(ClosePanel);
    tap(Achievements);
    expect({Tick});     // the game remembers the choice
    tap(DoubleReward);  // otherwise it would also apply to the next test
}

TEST_F(WorldBoss, ADoubleTapClaimsAnAchievementOnce) {
    openFight(DealEnoughDamage);
    tap(Achievements);
    stage.moveServer(1);
    for (int twice = 0; twice < 2; ++twice) {
        stage.tap(ClaimFirst);
        stage.run(0.3f);
    }
    stage.settle();
    EXPECT_EQ(stage.timesSent<Packet_C2S_WorldBossAchieveReward>(), 1);
}

// A claim loads the ranking and the achievements again. Both lists must stay where the player has scrolled them.
struct WorldBossLists : WorldBoss {
    WorldBossLists() { openFight("player.boss.damage = 99000000"); }  // enough for all achievements
    static float heightOf(const std::string& text) { return Stage::find(text).middle.y; }
    void scrollAchievements() {
        dragVia({300, 130}, {300, 160}, {300, 190});
        stage.run(1);
    }
    static constexpr char SecondAchievement[] = "7200000 damage";
    void claimSecond() {
        tap(CCPoint{ClaimFirst.x, heightOf(SecondAchievement)});
        stage.run(0.5f);
        expect({"Claimed"});
    }
};

TEST_F(WorldBossLists, TheListOfAchievementsStaysScrolledAfterAClaim) {
    tap(Achievements);
    const float unscrolled = heightOf(SecondAchievement);
    scrollAchievements();
    const float scrolled = heightOf(SecondAchievement);
    EXPECT_GT(scrolled, unscrolled + 10);
    claimSecond();
    EXPECT_NEAR(heightOf(SecondAchievement), scrolled, 1);
}

TEST_F(WorldBossLists, TheRankingStaysScrolledAfterAClaim) {
    const auto& seventh = G::s_crossServerWorldBossRankInfo.rows.at(6);  // stays visible when the list scrolls
    const std::string lord = "[" + seventh.prefix.str() + "]" + seventh.name.str();
    tap(Ranking);
    const float unscrolled = heightOf(lord);
    dragVia({690, 200}, {690, 215}, {690, 240});
    const float scrolled = heightOf(lord);
    EXPECT_GT(scrolled, unscrolled + 10);
    tap(Achievements);
    claimSecond();
    tap(ClosePanel);
    EXPECT_NEAR(heightOf(lord), scrolled, 1);
}

TEST_F(WorldBossLists, TwoQuicklyClaimedAchievementsAreBothAnnounced) {
    tap(Achievements);
    stage.tap(ClaimFirst);
    stage.tap(CCPoint{ClaimFirst.x, heightOf(SecondAchievement)});
    stage.settle();
    const std::string first = "Silver*21000", second = "Silver*42000";
    expect({first.c_str(), second.c_str()});
}

TEST_F(WorldBossLists, AnAchievementBelowTheVisiblePartOfTheListIgnoresTaps) {
    const CCPoint claimThird{631, 48};
    tap(Achievements);
    tap(claimThird);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_WorldBossAchieveReward>());
}

TEST_F(WorldBoss, AnAchievementIsMarkedAsClaimedEvenIfTheListClosesBeforeTheReply) {
    openFight(DealEnoughDamage);
    tap(Achievements);
    stage.moveServer(0.5);
    stage.tap(ClaimFirst);
    stage.tap(ClosePanel);
    stage.settle();
    tap(Achievements);
    expect({"Claimed"});
}

// The game invites the player when he enters his city.
struct WorldBossInvitation : WorldBoss {
    bool isInvitedInCity() {
        open("CCMainCtiyScene");
        stage.run(2);
        return stage.shows("A giant threatens all servers. Fight it?");
    }
};

TEST_F(WorldBossInvitation, ThePlayerIsInvitedOnceToEachBossBattle) {
    arrives(sendsStatus(true));
    ASSERT_TRUE(isInvitedInCity());
    tap("Cancel");
    arrives(sendsStatus(true));
    EXPECT_FALSE(isInvitedInCity());
    arrives(sendsStatus(false) + sendsStatus(true));  // the next battle
    EXPECT_TRUE(isInvitedInCity());
}

TEST_F(WorldBossInvitation, ThePlayerIsInvitedAgainAfterANightWithoutConnection) {
    arrives(sendsStatus(true));
    ASSERT_TRUE(isInvitedInCity());
    tap("Cancel");
    sleepOffline();
    for (const int hour : {7, 8}) {  // the boss wakes at eight
        setClock(hour, 0);
        EXPECT_EQ(isInvitedInCity(), hour == 8);
    }
}

TEST_F(WorldBoss, TheFormationIsSavedOnlyAfterAConfirmation) {
    openFight();
    tap(SaveFormation);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CrossServerWorldBossSava>());
    tap("OK");
    expect({"The formation is saved."});
}

TEST_F(WorldBoss, TheFormationButtonOpensTheFormations) {
    openFight();
    tap(Formation);
    expect({"CCFormationDialog"});
}

TEST_F(WorldBoss, ATapOnTheBossesSkillDescribesTheBoss) {
    const char* const description = "It sleeps under the lake.";
    openFight();
    arrives(sendsBoss(1));  // the river giant
    stage.run(0.2f);
    expect({"The river giant LV:120"});
    EXPECT_FALSE(stage.shows(description));
    tap("[Flood]");
    expect({description});
}

TEST_F(WorldBoss, LongAndShortSkillNamesStartAtTheSamePosition) {
    openFight();
    setTable(XML_NAME::WorldBoss,
             "<Bosses><Boss ident='1' skillName='Hit'/><Boss ident='2' skillName='The falling mountain'/></Bosses>");
    const auto beginningOf = [&](int boss, const char* skill) {
        arrives(sendsBoss(boss));
        stage.run(0.2f);
        const Screen::Item text = Stage::find(skill);
        EXPECT_TRUE(text.node) << skill;
        return text.middle.x - text.size.width / 2;
    };
    EXPECT_NEAR(beginningOf(1, "[Hit]"), beginningOf(2, "[The falling mountain]"), 0.5);
}

TEST_F(WorldBoss, ASoldierFadesOnlyAfterHeHasFallen) {
    openFight();
    const char* const soldiers = "bing";  // their pictures begin with this
    std::string faded;
    for (int step = 0; step < 1200 && faded.empty(); ++step) {  // watches the fight for at most two minutes
        stage.run(0.1f);
        for (const Screen::Item& item : Screen::items())
            if (auto* sprite = dynamic_cast<CCSprite*>(item.node))
                if (sprite->pictureName().starts_with(soldiers) && sprite->getOpacity() < 255)
                    faded = sprite->pictureName();
    }
    EXPECT_TRUE(faded.ends_with("_4_0010.png")) << faded;  // the last picture of the fall
}

TEST_F(WorldBoss, RankAndDamageAreShownInsideTheResultsPanel) {
    arrives(sends(S_2_C_CROSS_SERVER_WORLD_BOSS_RANK_INFO,
                  Packet_S2C_CrossServerWorldBossRankInfo{.myRank = 2, .myDamage = 4321}));
    open("WorldBossRwardLayer");
    const Screen::Item panel = Stage::find("UI/a/a498.png");
    // The lines are 120 and 90 points above the middle of the panel.
    for (const auto& [text, above] : {std::pair{"4321", 120}, {"No. 2", 90}}) {
        const Screen::Item shown = Stage::find(text);
        ASSERT_TRUE(shown.node) << text;
        EXPECT_LT(std::abs(shown.middle.x - panel.middle.x), panel.size.width / 2) << text;
        EXPECT_NEAR(shown.middle.y, panel.middle.y + float(above), 1) << text;
    }
}

TEST_F(WorldBoss, LeftoverCharactersBehindANameInTheRankingAreIgnored) {
    // The name has three letters, although more follow.
    arrives(R"(
        local rank, ownDamage, rows, id, damage = -1, 7, 1, 1, 500
        send(S_2_C_CROSS_SERVER_WORLD_BOSS_RANK_INFO, u32(rank), u32(ownDamage), u32(rows), u32(id), u32(damage),
            u16(3), chars(36, 'Abcdef'), u16(2), chars(48, 'S7')))");
    const auto& ranks = G::s_crossServerWorldBossRankInfo;
    EXPECT_EQ(ranks.myRank, -1);
    ASSERT_EQ(ranks.rows.size(), 1u);
    EXPECT_EQ(ranks.rows[0].name.str() + ranks.rows[0].prefix.str(), "AbcS7");
    EXPECT_EQ(ranks.rows[0].damage, 500);
}

}  // namespace
