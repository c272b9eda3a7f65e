
#include "state/general_soul.h"

#include <algorithm>

#include "config/game_str.h"
#include "config/lookups/generals.h"
#include "engine/CCSprite.h"
#include "engine/Clock.h"
#include "net/messages/character.h"
#include "net/messages/general_soul.h"
#include "net/messages/generals.h"
#include "state/fightForce.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

// The player's five beasts have 210, 420, 160, 90 and 0 experience. That makes the levels 2, 2, 1, 1 and 0. The lock of
// the beasts has expired.
struct GeneralSouls : VeteranTest {
    static constexpr CCPoint Turtle{510, 200};
    static constexpr int32_t Locked = -1;
    static inline const std::string allHaveTheHighestLevel = "player.beasts = { 45000, 45000, 45000, 45000, 45000 } ";
    static inline const std::string sendsCurrentBeasts = "received(player.link, u32(C_2_S_GENERAL_SOUL_INFO)) ";

    static std::string sendsBeasts(const Packet_S2C_GeneralSoulInfo& experience) {
        return sends(S_2_C_GENERAL_SOUL_INFO, experience);
    }
    // The reply to an injection or a reset: the experience that each beast has received. In these messages, `basaltic`
    // is the turtle, `suzaku` the phoenix, and `kunpeng` the roc.
    static std::string sendsGains(const Packet_S2C_GeneralSoulEquipInfo& experience) {
        return sends(S_2_C_GENERAL_SOUL_EQUIP_INFO, experience);
    }

    void openSouls(const std::string& before = "") {
        open("CCNewGeneralSoulDialog", before);
        stage.run(0.3f);
    }
    long timesShown(const char* text) { return std::ranges::count(stage.texts(), text); }
    void countRequests(int id) { stage.server("asked = 0 on(" + to_str(id) + ", function() asked = asked + 1 end)"); }
    void expectRequests(int count) { stage.server("assert(asked == " + to_str(count) + ")"); }
};

TEST_F(GeneralSouls, HoldingABeastShowsItsBonusNowAndAtTheNextLevel) {
    const char* const cardOfTurtle = "xwh004_2.png";
    openSouls();
    expect({"+5%", "+20", "+15", "-2%", "+0", "5000"});
    stage.touchDown(Turtle);
    expect(
        {cardOfTurtle, "Turtle  LV1", "Now: Damage taken -2%", "Next level: Damage taken -4%", "Next level: 90/320"});
    stage.touchUp({400, 400});
    EXPECT_FALSE(stage.shows(cardOfTurtle));
    EXPECT_FALSE(stage.shows("Next level: 90/320"));
}

TEST_F(GeneralSouls, ThreeBillionSoulsAreShownInFull) {
    openSouls("player.souls = 3000000000 sendStocks()");
    expect({"3000000000"});
    tap("Inject");
    tap(Plus);
    expect({"Spend 5000 souls on 1000 experience"});
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_GeneralSoulLevelUp>().count, 1000u);
    expect({"2999995000"});
}

TEST_F(GeneralSouls, ABeastThatLosesAllItsExperienceLosesItsLevel) {
    openSouls();
    arrives(sendsBeasts({.lockTimestamp = Locked}));
    stage.run(0.3f);
    EXPECT_EQ(timesShown("LV0"), 5);
}

TEST_F(GeneralSouls, NoMoreSoulsCanBeInjectedThanThePlayerHas) {
    openSouls("grant(Souls, 2999)");
    tap("Inject");
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_GeneralSoulLevelUp>());
    for (const auto& [button, count] : {std::pair{Plus, 1000}, {Plus, 1599}, {Minus, 599}}) {
        tap(button);
        expect({("Spend " + to_str(5 * count) + " souls on " + to_str(count) + " experience").c_str()});
    }
    tap("OK");
    stage.run(0.3f);
    EXPECT_EQ(stage.lastSent<Packet_C2S_GeneralSoulLevelUp>().count, 599u);
    EXPECT_FALSE(stage.shows("CCNewGeneralSoulInjectDialog"));
    expect({"5004"});
    tap("OK");
    tap("Inject");
    expect({"599"});
}

TEST_F(GeneralSouls, ASecondTapDoesNotInjectSoulsAgain) {
    openSouls();
    countRequests(C_2_S_GENERAL_SOUL_LEVELUP);
    tap("Inject");
    arrives(sendsGains({9, 9, 9, 9, 9, 9}));  // from an earlier injection
    stage.run(0.2f);
    tap("Max");
    tap("OK");
    tap("OK");
    tap(Minus);  // must not change the announced amount
    expectRequests(1);
    arrives(sendsGains({.dragon = 10, .tiger = 20, .basaltic = 30, .suzaku = 40, .kunpeng = 50, .extra = 60}));
    stage.run(0.2f);
    expect({"5000 souls have become experience:\nDragon 10, Tiger 20, Phoenix 40,\nTurtle 30, Roc 50"});
}

TEST_F(GeneralSouls, AnInjectionCanBeRepeatedIfTheReplyIsLost) {
    openSouls();
    countRequests(C_2_S_GENERAL_SOUL_LEVELUP);
    tap("Inject");
    tap("Max");
    tap("OK");
    stage.run(Timeout);
    tap("OK");
    expectRequests(2);
}

TEST_F(GeneralSouls, ThePlayerCanTypeHowMuchExperienceToInject) {
    openSouls();
    tap("Inject");
    const CCPoint amount{300, 300};
    stage.tap(amount);
    stage.type("300");
    stage.run(0.2f);
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_GeneralSoulLevelUp>().count, 300u);
}

TEST_F(GeneralSouls, TheBeastsShowTheirNewLevelsEvenIfTheReplyToAnInjectionIsLost) {
    openSouls(on(C_2_S_GENERAL_SOUL_LEVELUP, allHaveTheHighestLevel + "charge(Souls, 4990)"));
    tap("Inject");
    tap("Max");
    tap("OK");
    stage.run(Timeout);
    expect({"Spend 10 souls on 2 experience"});
    tap("Cancel");
    EXPECT_EQ(timesShown("LV30"), 5);
}

TEST_F(GeneralSouls, AnInjectionRaisesTheBeastsLevelsAndTheFightForce) {
    openSouls(on(C_2_S_GENERAL_SOUL_LEVELUP, allHaveTheHighestLevel + sendsGains({1, 1, 1, 1, 1, 1})));
    const int32_t force = CCDataTools::resetFormationPower();
    tap("Inject");
    tap("Max");
    tap("OK");
    stage.run(0.3f);
    EXPECT_EQ(timesShown("LV30"), 5);
    EXPECT_GT(CCDataTools::resetFormationPower(), force);
    expect({ForceArrow});
}

TEST_F(GeneralSouls, AResetKeepsTheLevelOfTheSelectedBeast) {
    openSouls();
    const auto before = G::charInfo;
    tap("Reset");
    expect({"Price: 98000 silver"});
    tap("Keep Tiger LV2");
    expect({"Price: 98000 silver and 20 gold"});
    tap("Reset now");
    stage.run(0.3f);
    EXPECT_EQ(stage.lastSent<Packet_C2S_GeneralSoulReset>().type, 20u);
    EXPECT_EQ(before.silver - G::charInfo.silver, 98000u);
    EXPECT_EQ(before.gold - G::charInfo.gold, 20u);
    EXPECT_EQ(timesShown("LV0"), 4);
    EXPECT_EQ(timesShown("LV2"), 1);
}

TEST_F(GeneralSouls, AfterAResetTheBeastsNewLevelsAppearStepByStep) {
    openSouls();
    countRequests(C_2_S_GENERAL_SOUL_RESET);
    tap("Reset");
    tap("Reset now");
    tap("Reset now");
    expectRequests(1);
    arrives(sendsGains({.dragon = 1, .tiger = 2, .basaltic = 3, .suzaku = 4, .kunpeng = 100}) +
            sendsBeasts({.dragon = 450,
                         .tiger = 400,
                         .basaltic = 80,
                         .kunpeng = 120,
                         .lockTimestamp = int32_t(Clock::now() - 60)}));
    stage.run(0.3f);
    expect({"Four beasts share 10 experience:\nDragon 1, Tiger 2, Phoenix 4, Turtle 3.\nThe Roc receives 100."});
    EXPECT_EQ(timesShown("LV0"), 5);
    EXPECT_EQ(G::rankPowerAtriInfo.generalSoulValue, 60);
    stage.run(0.7f);
    EXPECT_EQ(timesShown("LV1"), 4);
    stage.run(5);
    for (const auto& [level, beasts] : {std::pair{"LV0", 1}, {"LV1", 2}, {"LV2", 1}, {"LV3", 1}})
        EXPECT_EQ(timesShown(level), beasts) << level;
}

TEST_F(GeneralSouls, TheResultOfAnInjectionIsShownEvenIfItsDialogIsClosed) {
    openSouls();
    countRequests(C_2_S_GENERAL_SOUL_LEVELUP);
    for (const char* button : {"Inject", "Max", "OK", "Cancel", "Inject", "OK", "Cancel"}) tap(button);
    expectRequests(1);
    arrives(sendsGains({10, 10, 10, 10, 10, 10}) + "grant(Souls, 7)");
    stage.run(0.3f);
    expect({"5000 souls have become experience:\nDragon 10, Tiger 10, Phoenix 10,\nTurtle 10, Roc 10", "5007"});
}

TEST_F(GeneralSouls, ARefusedResetLeavesTheLevelsUnchanged) {
    openSouls(on(C_2_S_GENERAL_SOUL_RESET, sendsCurrentBeasts));
    tap("Reset");
    tap("Reset now");
    stage.run(0.2f);
    tap("Cancel");
    stage.run(0.2f);
    EXPECT_EQ(timesShown("LV2"), 2);
}

TEST_F(GeneralSouls, IfTheAnimationIsSkippedAResetShowsTheNewLevelsAtOnce) {
    const char* const animationSwitch = "c206_1.png";
    const std::string dragonHasLevel3 = sendsBeasts({.dragon = 450});
    openSouls(on(C_2_S_GENERAL_SOUL_RESET, sendsGains({}) + dragonHasLevel3));
    tap(animationSwitch);
    tap("Reset");
    tap("Reset now");
    stage.run(0.3f);
    expect({"LV3", Tick});  // the box is ticked
    tap(animationSwitch);
    arrives(sendsCurrentBeasts + dragonHasLevel3);
    stage.run(0.2f);
    expect({"LV3"});  // the skipped animation isn't played later
}

TEST_F(GeneralSouls, AResetThatCannotBePaidIsNotSent) {
    openSouls("charge { { Silver, owned(Silver) - 97999 }, { Gold, owned(Gold) - 19 } }");
    tap("Reset");
    tap("Keep Dragon LV2");
    tap("Reset now");
    expect({"You have not enough silver."});
    arrives("grant(Silver, 1)");
    tap("Reset now");
    expect({"You have not enough gold."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_GeneralSoulReset>());
}

TEST_F(GeneralSouls, LockedBeastsCanBeResetOnlyAfterTheCountdownForUnlocking) {
    openSouls();
    tap("Lock");
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_GeneralSoulLock>());  // the animation comes first
    stage.run(1.3f);
    tap("Reset");
    expect({"Unlock the souls before you reset them."});
    tap("Unlock");
    expect({"Unlock the souls? The lock opens after a countdown."});
    tap("OK");
    EXPECT_TRUE(stage.until([this] { return timesShown("00:00:10") == 1; }));
    EXPECT_FALSE(stage.shows("Unlock the souls before you reset them."));
    tap("Reset");
    expect({"Unlock the souls before you reset them."});
    tap("Unlock");
    expect({"Stop the countdown and keep the souls locked?"});
    stage.run(20);  // until the countdown has ended
    tap("Cancel");
    tap("Reset");
    expect({"CCNewGeneralSoulResetDialog"});
}

TEST_F(GeneralSouls, ThePlayerCanLockTheBeastsAgainEvenIfTheyUnlockBeforeHeConfirms) {
    openSouls("player.soulLock = now() + 3");
    tap("Unlock");
    stage.run(12);
    tap("OK");
    stage.run(0.3f);
    EXPECT_EQ(G::generalSoulInfo.lockTimestamp, Locked);
}

// The same message locks and unlocks the beasts. If the game sent it twice, the second one would undo the player's
// choice.
TEST_F(GeneralSouls, RepeatedTapsSwitchTheLockOnlyOnce) {
    openSouls("player.soulLock = -1");
    countRequests(C_2_S_GENERAL_SOUL_WORSHIP);
    tap("Unlock");
    tap("OK");
    tap("Unlock");
    EXPECT_FALSE(stage.shows("OK"));
    arrives(sendsCurrentBeasts);
    stage.run(0.2f);
    tap("Unlock");
    arrives("player.soulLock = now() + 9 " + sendsCurrentBeasts);
    stage.run(0.2f);
    tap("OK");
    expectRequests(1);
}

TEST_F(GeneralSouls, TheBeastsAreLockedEvenIfTheAnimationIsInterrupted) {
    for (const bool isClosed : {true, false}) {
        openSouls("player.soulLock = now() - 60");
        tap("Lock");
        tap("OK");
        EXPECT_EQ(stage.atServer("player.soulLock == -1"), "false");
        if (isClosed)
            tap("Close");
        else
            arrives(sendsCurrentBeasts);
        stage.run(0.4f);
        EXPECT_EQ(stage.atServer("player.soulLock == -1"), "true") << isClosed;
    }
}

TEST_F(GeneralSouls, TheLockOpensWhenItsCountdownEndsEvenIfTheDeviceSleeps) {
    for (const double asleep : {0, 60}) {
        const std::string sendsLock = "send(S_2_C_GENERAL_SOUL_INFO, u32(0):rep(5), i32(player.soulLock))";
        openSouls("player.soulLock = now() + 2 " + on(C_2_S_GENERAL_SOUL_INFO, sendsLock));
        expect({"Unlock"});
        countRequests(C_2_S_GENERAL_SOUL_INFO);
        Clock::advance(asleep);
        stage.run(6);
        expect({"Lock"});
        expectRequests(1);
        tap("Close");
    }
}

TEST_F(GeneralSouls, ClosingTheDialogRemovesItsPicturesFromMemory) {
    openSouls();
    EXPECT_TRUE(SpriteFrameCache::shared().find("QT146_0001.png"));
    tap("Close");
    stage.run(0.1f);
    for (const char* frame : {"QT146_0001.png", "xwh005.png"}) EXPECT_FALSE(SpriteFrameCache::shared().find(frame));
}

TEST_F(GeneralSouls, IfAllBeastsHaveTheHighestLevelTheyCannotGetSoulsOrBeReset) {
    openSouls(allHaveTheHighestLevel);
    tap("Inject");
    tap("Reset");
    EXPECT_EQ(timesShown("All five beasts have reached their highest level."), 2);
    stage.touchDown(Turtle);
    const auto tellsNext = [](const std::string& text) { return text.starts_with("Next level"); };
    EXPECT_TRUE(std::ranges::none_of(stage.texts(), tellsNext));
}

TEST_F(GeneralSouls, TheDialogCanBeClosedEvenIfTheServerDoesNotReply) {
    openSouls("on(C_2_S_GENERAL_SOUL_INFO, function() end)");
    stage.run(3);
    tap("Close");
    EXPECT_FALSE(stage.shows("CCNewGeneralSoulDialog"));
}

// CCGeneralSoulDialog shows six stars. Each of the lowest six bits of `soulLock` lights one, so -1 lights all stars.
struct SoulStars : GeneralSouls {
    static constexpr CCPoint Protection{30, 30};  // the box "Protection: a sure win for 10 gold"
    void openStars(const std::string& before = "") { open("CCGeneralSoulDialog", "player.soulLock = -1 " + before); }
    void attackAutomatically(const char* count) {
        tap("Auto fight");
        stage.tap(CCPoint{250, 280});  // the field for the number of attacks
        stage.type(count);
        stage.run(0.2f);
        tap("OK");
    }
};

TEST_F(SoulStars, TheSoulsWonAreAnnouncedBeforeTheNewAmountsAppear) {
    openStars();
    tap("II");
    expect({"You have won the souls of the Tiger.", "420"});
    stage.run(1.6f);
    expect({"426", "4970"});
}

TEST_F(SoulStars, ARefusedAttackDoesNotAnnounceThePreviousWinAgain) {
    openStars();
    tap("I");
    stage.run(6);
    const std::string refuses = sendsBeasts({.lockTimestamp = -1});
    stage.server(on(C_2_S_GENERAL_SOUL_ATTACK, refuses));
    tap("I");
    EXPECT_FALSE(stage.shows("You have won the souls of the Dragon."));
}

TEST_F(SoulStars, AutomaticAttacksStopAtADefeatUnlessThePlayerPaysForProtection) {
    openStars();
    attackAutomatically("3");
    stage.run(1);
    expect({"The Tiger has beaten you.", "Auto fight", "4200"});  // an attack costs 800 of the 5000 souls
    const uint32_t gold = G::charInfo.gold;
    stage.tap(Protection);
    attackAutomatically("3");
    expect({"Stop"});
    stage.run(8);
    expect({"Auto fight", "1800"});
    EXPECT_EQ(gold - G::charInfo.gold, 30u);
}

TEST_F(SoulStars, WithoutEnoughSilverOrGoldAMessageSaysWhatIsMissing) {
    // Lights three stars, and leaves the player 250 souls, no silver and 9 gold.
    openStars("player.soulLock = 7 charge { { Souls, 4750 }, { Silver, owned(Silver) }, { Gold, owned(Gold) - 9 } }");
    tap("Sacrifice");
    tap("Pray");
    stage.tap(Protection);
    tap("I");
    tap("Auto fight");
    tap("Most");
    expect({"A sacrifice needs 200000 silver.", "You have not enough gold for a prayer.", "Protection needs 10 gold.",
            "200", "2"});  // 200 souls for two automatic attacks
    EXPECT_FALSE(stage.hasSent<Packet_C2S_GeneralSoulAttack>());
}

TEST_F(SoulStars, TheSlotsOfAGeneralShowTheLevelsOfHisBeasts) {
    const int32_t experience = 3 << 8;  // the lowest byte is for the level
    const Packet_S2C_GeneralSoulEquipInfo beasts{.dragon = experience + 1, .tiger = 2, .basaltic = 3, .suzaku = 4};
    openStars(on(C_2_S_GENERAL_SOUL_EQUIP_INFO, sends(S_2_C_GENERAL_SOUL_EQUIP_INFO, beasts)));
    tap("Generals");
    stage.run(0.3f);
    EXPECT_EQ(stage.lastSent<Packet_C2S_GeneralSoulEquipInfo>().generalId, G::generalList[0]->generalId);
    expect({"Dragon LV1", "Tiger LV2", "Turtle LV3", "Phoenix LV4", "Gold reset"});
}

// The four slots have 210 of the 450 points for the next level, 420 of 900, 90 of 320 and 160 of 600.
TEST_F(SoulStars, ABeastsProgressIsItsShareOfThePointsForTheNextLevel) {
    openStars();
    tap("Generals");
    expect({"Dragon LV2", "Tiger LV2", "Turtle LV1", "Phoenix LV1"});
    const auto& slots = G::generalSoulEquipInfo;
    const std::pair<int32_t, float> cases[] = {
        {slots.dragon, 0.467f}, {slots.tiger, 0.467f}, {slots.basaltic, 0.281f}, {slots.suzaku, 0.267f}};
    for (const auto& [packed, share] : cases) EXPECT_NEAR(CCDataTools::getSoulPreBill(packed), share, 0.01f);
}

TEST_F(SoulStars, TheSlotsShowTheBeastsOfTheLastSelectedGeneral) {
    // In each reply, the beasts' levels are one higher. The dialog requests the first general's when it opens.
    openStars(
        "level = 0 on(C_2_S_GENERAL_SOUL_EQUIP_INFO, function() level = level + 1 "
        "send(S_2_C_GENERAL_SOUL_EQUIP_INFO, u32(level):rep(6)) end)");
    tap("Generals");
    const CCPoint secondGeneral{75, 280}, thirdGeneral{75, 180};
    stage.tap(secondGeneral);
    stage.run(0.05f);
    stage.tap(thirdGeneral);
    stage.settle();
    expect({"Dragon LV3"});
}

TEST_F(SoulStars, NewNumbersOfSoulsAppearWhileTheDialogOfTheSlotsIsOpen) {
    openStars();
    tap("Generals");
    arrives(sendsBeasts({77777, 77777, 77777, 77777, 77777, -1}));
    stage.run(0.1f);
    EXPECT_EQ(timesShown("77777"), 4);
}

TEST_F(GeneralSouls, AResetDoesNotStartIfItsPriceRisesDuringTheTap) {
    openSouls();
    tap("Reset");
    expect({"Price: 98000 silver"});
    stage.touchDown(stage.placeOf("Reset now"));
    arrives(allHaveTheHighestLevel + sendsCurrentBeasts);
    stage.touchUp(stage.placeOf("Reset now"));
    stage.run(0.3f);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_GeneralSoulReset>());
    expect({"Price: 45602000 silver"});
}

}  // namespace
