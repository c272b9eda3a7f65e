#include "state/general_soul.h"

#include <algorithm>
#include <functional>

#include "config/game_str.h"
#include "config/lookups/generals.h"
#include "engine/CCSprite.h"
#include "engine/Clock.h"
#include "net/messages/character.h"
#include "net/messages/general_soul.h"
#include "net/messages/generals.h"
#include "state/CCDataUitls.h"
#include "state/fightForce.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

// The player has 5000 souls. With five of them, he can inject one point of experience into a random beast. His Dragon
// and his Tiger have level 2, his Phoenix and his Turtle level 1, and his Roc level 0. He can also reset the beasts:
// all their experience is distributed anew. This costs 2000 * (1 + the sum of their levels)² silver. The beasts are
// unlocked.
struct GeneralSouls : VeteranTest {
    static constexpr CCPoint Turtle{510, 200};
    static constexpr int32_t Locked = -1;
    static inline const std::string areLocked = "player.soulLock = -1 ";
    // Returns a script after which the beasts stay locked for this many seconds.
    static std::string unlockIn(int seconds) { return "player.soulLock = now() + " + to_str(seconds) + " "; }
    static inline const std::string allHaveTheHighestLevel = "player.beasts = { 45000, 45000, 45000, 45000, 45000 } ";
    static inline const std::string sendsCurrentBeasts = "asks(C_2_S_GENERAL_SOUL_INFO) ";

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
    using Inject = Packet_C2S_GeneralSoulLevelUp;
    using Reset = Packet_C2S_GeneralSoulReset;
    using Lock = Packet_C2S_GeneralSoulLock;  // this message also unlocks the beasts
};

TEST_F(GeneralSouls, TheDialogShowsTheBonusOfEachBeast) {
    openSouls();
    expect({"+5%", "+20"});        // Dragon and Tiger have level 2. Each level adds 2.5% or 10.
    expect({"+15", "-2%", "+0"});  // Phoenix and Turtle have level 1, and the Roc has level 0.
}

TEST_F(GeneralSouls, TheDialogShowsThePlayersMoney) {
    openSouls();
    expect({to_str(G::charInfo.silver).c_str(), to_str(G::charInfo.gold).c_str()});
}

TEST_F(GeneralSouls, TheRulesCanBeRead) {
    const struct {
        const char *dialog, *button, *rules;
    } cases[] = {{"CCNewGeneralSoulDialog", "Rules", "CCNewGeneralSoulInstructionDialog"},
                 {"CCGeneralSoulDialog", "Rites", "feteSoulNoticeDialog"}};
    for (const auto& [dialog, button, rules] : cases) {
        open(dialog);
        stage.run(0.3f);
        tap(button);
        expect({rules});
        closeScreens();
    }
}

TEST_F(GeneralSouls, AFingerOnABeastShowsItsBonusNowAndAtTheNextLevel) {
    const char* const cardOfTurtle = "xwh004_2.png";
    openSouls("local turtle = 4 player.beasts[turtle] = 90");  // points of experience
    stage.touchDown(Turtle);
    expect(
        {cardOfTurtle, "Turtle  LV1", "Now: Damage taken -2%", "Next level: Damage taken -4%", "Next level: 90/320"});
    stage.touchUp(Turtle);
    EXPECT_FALSE(stage.shows(cardOfTurtle));
    EXPECT_FALSE(stage.shows("Next level: 90/320"));
}

TEST_F(GeneralSouls, ThreeBillionSoulsAreShownInFull) {
    openSouls("player.souls = 3000000000 sendStocks()");
    expect({"3000000000"});
    tap("Inject");
    tap(Plus);  // adds 1000 experience
    expect({"Spend 5000 souls on 1000 experience"});
    tap("OK");
    EXPECT_EQ(stage.lastSent<Inject>().count, 1000u);
    expect({"2999995000"});
}

TEST_F(GeneralSouls, BeastsThatLoseAllTheirExperienceLoseTheirLevels) {
    openSouls();
    const Packet_S2C_GeneralSoulInfo withoutExperience;
    arrives(sendsBeasts(withoutExperience));
    stage.run(0.3f);
    EXPECT_EQ(timesShown("LV0"), 5);
}

TEST_F(GeneralSouls, NoMoreSoulsCanBeInjectedThanThePlayerHas) {
    openSouls("player.souls = 7999 sendStocks()");
    tap("Inject");
    tap(Plus), tap(Plus);  // each tap adds 1000 experience, if he has enough souls
    expect({"Spend 7995 souls on 1599 experience"});
    tap(Minus);
    expect({"Spend 2995 souls on 599 experience"});
}

TEST_F(GeneralSouls, NothingIsInjectedBeforeThePlayerHasChosenAnAmount) {
    openSouls();
    tap("Inject");
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Inject>());
}

TEST_F(GeneralSouls, TheNextInjectionSuggestsTheSameAmount) {
    openSouls("player.souls = 20000 sendStocks()");  // enough for two injections
    tap("Inject");
    tap(Plus);  // adds 1000 experience
    tap("OK");
    EXPECT_FALSE(stage.shows("CCNewGeneralSoulInjectDialog"));
    tap("OK");  // closes the result
    tap("Inject");
    expect({"Spend 5000 souls on 1000 experience"});
}

TEST_F(GeneralSouls, ASecondTapDoesNotInjectSoulsAgain) {
    openSouls("unanswered(C_2_S_GENERAL_SOUL_LEVELUP)");
    tap("Inject");
    tap("Max");
    tap("OK");
    tap("OK");
    EXPECT_EQ(stage.timesSent<Inject>(), 1);
}

TEST_F(GeneralSouls, TheResultOfAnInjectionShowsTheExperienceOfEachBeast) {
    openSouls("unanswered(C_2_S_GENERAL_SOUL_LEVELUP)");
    tap("Inject");
    tap("Max");
    tap("OK");
    tap(Minus);  // must not change the amount in the result
    arrives(sendsGains({.dragon = 10, .tiger = 20, .basaltic = 30, .suzaku = 40, .kunpeng = 50}));
    stage.run(0.2f);
    expect({"5000 souls have become experience:\nDragon 10, Tiger 20, Phoenix 40,\nTurtle 30, Roc 50"});
}

TEST_F(GeneralSouls, AnInjectionWaitsForItsOwnResultEvenIfAnEarlierOneHasArrivedLate) {
    openSouls("unanswered(C_2_S_GENERAL_SOUL_LEVELUP)");
    tap("Inject");
    arrives(sendsGains({9, 9, 9, 9, 9}));  // the late result of an earlier injection
    stage.run(0.2f);
    tap("Max");
    tap("OK");
    EXPECT_FALSE(stage.shows("5000 souls have become experience:\nDragon 9, Tiger 9, Phoenix 9,\nTurtle 9, Roc 9"));
}

TEST_F(GeneralSouls, AnInjectionCanBeRepeatedIfNoReplyArrives) {
    openSouls("unanswered(C_2_S_GENERAL_SOUL_LEVELUP)");
    tap("Inject");
    tap("Max");
    tap("OK");
    stage.run(Timeout);
    tap("OK");  // the dialog is still open
    EXPECT_EQ(stage.timesSent<Inject>(), 2);
}

TEST_F(GeneralSouls, ThePlayerCanTypeHowMuchExperienceToInject) {
    openSouls();
    tap("Inject");
    const CCPoint amount{300, 300};
    stage.tap(amount);
    stage.type("300");
    stage.run(0.2f);
    tap("OK");
    EXPECT_EQ(stage.lastSent<Inject>().count, 300u);
}

TEST_F(GeneralSouls, TheBeastsShowTheirNewLevelsEvenIfTheReplyToAnInjectionIsLost) {
    // The server takes 4990 of the player's 5000 souls, but doesn't reply.
    openSouls(on(C_2_S_GENERAL_SOUL_LEVELUP, allHaveTheHighestLevel + "charge(Souls, 4990)"));
    tap("Inject");
    tap("Max");
    tap("OK");
    stage.run(Timeout);
    expect({"Spend 10 souls on 2 experience"});  // the dialog is still open, and this is the new highest amount
    tap("Cancel");
    EXPECT_EQ(timesShown("LV30"), 5);
}

TEST_F(GeneralSouls, AnInjectionRaisesTheBeastsLevelsAndTheFightForce) {
    const std::string reply = sendsGains({});  // The levels aren't in the reply. The game requests them separately.
    openSouls(on(C_2_S_GENERAL_SOUL_LEVELUP, allHaveTheHighestLevel + reply));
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
    expect({"Price: 98000 silver"});  // 2000 * (1 + 2 + 2 + 1 + 1)²
    tap("Keep Tiger LV2");
    expect({"Price: 98000 silver and 20 gold"});  // 10 gold for each level that the Tiger keeps
    tap("Reset now");
    stage.run(0.3f);
    const uint32_t keepsTiger = 20;  // the number of this option in the message
    EXPECT_EQ(stage.lastSent<Reset>().type, keepsTiger);
    EXPECT_EQ(before.silver - G::charInfo.silver, 98000u);
    EXPECT_EQ(before.gold - G::charInfo.gold, 20u);
    EXPECT_EQ(timesShown("LV0"), 4);  // their new levels appear later
    EXPECT_EQ(timesShown("LV2"), 1);
}

// The player has just reset his beasts. The new levels are 3 for the Dragon, 2 for the Tiger, 1 for the Turtle and the
// Roc, and 0 for the Phoenix.
struct ResetSouls : GeneralSouls {
    ResetSouls() {
        openSouls("unanswered(C_2_S_GENERAL_SOUL_RESET)");
        tap("Reset");
        tap("Reset now");
        tap("Reset now");  // must not reset them again
        arrives(sendsGains({.dragon = 1, .tiger = 2, .basaltic = 3, .suzaku = 4, .kunpeng = 100}) +
                sendsBeasts({.dragon = 450, .tiger = 400, .basaltic = 80, .kunpeng = 120}));
        stage.run(0.3f);
    }
};

TEST_F(ResetSouls, ASecondTapDoesNotResetTheBeastsAgain) {
    EXPECT_EQ(stage.timesSent<Reset>(), 1);  // although the fixture has tapped "Reset now" twice
}

TEST_F(ResetSouls, TheResultShowsTheExperienceOfEachBeast) {
    expect({"Four beasts share 10 experience:\nDragon 1, Tiger 2, Phoenix 4, Turtle 3.\nThe Roc receives 100."});
}

TEST_F(ResetSouls, TheNewLevelsAppearStepByStep) {
    EXPECT_EQ(timesShown("LV0"), 5);
    stage.run(0.7f);
    EXPECT_EQ(timesShown("LV1"), 4);  // all except the Phoenix, which stays at level 0
    stage.run(5);
    for (const auto& [level, beasts] : {std::pair{"LV0", 1}, {"LV1", 2}, {"LV2", 1}, {"LV3", 1}})
        EXPECT_EQ(timesShown(level), beasts) << level;
}

TEST_F(ResetSouls, TheFightForceCountsTheNewLevelsAtOnce) {
    EXPECT_EQ(timesShown("LV0"), 5);  // the animation hasn't shown the new levels yet
    // Each level of these beasts adds 10 to the fight force. The Roc strengthens the soldiers instead.
    const int dragon = 3, tiger = 2, turtle = 1;
    EXPECT_EQ(G::rankPowerAtriInfo.generalSoulValue, 10 * (dragon + tiger + turtle));
}

TEST_F(GeneralSouls, TheResultOfAnInjectionIsShownEvenIfItsDialogIsClosed) {
    openSouls("unanswered(C_2_S_GENERAL_SOUL_LEVELUP)");
    for (const char* button : {"Inject", "Max", "OK", "Cancel"}) tap(button);
    for (const char* button : {"Inject", "OK", "Cancel"}) tap(button);  // does nothing before the reply
    EXPECT_EQ(stage.timesSent<Inject>(), 1);
    arrives(sendsGains({10, 10, 10, 10, 10}));
    stage.run(0.3f);
    expect({"5000 souls have become experience:\nDragon 10, Tiger 10, Phoenix 10,\nTurtle 10, Roc 10"});
}

TEST_F(GeneralSouls, ARefusedResetLeavesTheLevelsUnchanged) {
    openSouls(on(C_2_S_GENERAL_SOUL_RESET, sendsCurrentBeasts));  // the server refuses without saying so
    tap("Reset");
    tap("Reset now");
    stage.run(0.2f);
    tap("Cancel");
    stage.run(0.2f);
    EXPECT_EQ(timesShown("LV2"), 2);  // the Dragon and the Tiger
}

TEST_F(GeneralSouls, IfTheAnimationIsSkippedAResetShowsTheNewLevelsAtOnce) {
    const std::string reply = sendsGains({.dragon = 450}), dragonHasLevel3 = sendsBeasts({.dragon = 450});
    openSouls(on(C_2_S_GENERAL_SOUL_RESET, reply + dragonHasLevel3));
    tap(CheckBox);  // "Skip the animation"
    tap("Reset");
    tap("Reset now");
    stage.run(0.3f);
    expect({"LV3"});
    expect({Tick});            // the dialog is rebuilt, but the box stays ticked
    tap("OK");                 // closes the result, which covers the box
    tap(CheckBox);             // from now on, animations are played again
    arrives(dragonHasLevel3);  // rebuilds the dialog
    stage.run(0.2f);
    expect({"LV3"});  // the skipped animation isn't played later
}

TEST_F(GeneralSouls, AResetThatCannotBePaidIsNotSent) {
    // The player lacks one silver and one gold.
    openSouls("charge { { Silver, owned(Silver) - 98000 + 1 }, { Gold, owned(Gold) - 20 + 1 } }");
    tap("Reset");
    tap("Keep Dragon LV2");
    expect({"Price: 98000 silver and 20 gold"});
    tap("Reset now");
    expect({"You have not enough silver."});
    arrives("grant(Silver, 1)");
    tap("Reset now");
    expect({"You have not enough gold."});
    EXPECT_FALSE(stage.hasSent<Reset>());
    arrives("grant(Gold, 1)");
    tap("Reset now");
    EXPECT_TRUE(stage.hasSent<Reset>());
}

TEST_F(GeneralSouls, TheBeastsAreLockedAfterAnAnimation) {
    openSouls();
    tap("Lock");
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Lock>());
    stage.run(1.3f);
    EXPECT_TRUE(stage.hasSent<Lock>());
    expect({"Unlock"});
}

TEST_F(GeneralSouls, LockedBeastsCanBeResetOnlyAfterTheCountdownForUnlocking) {
    openSouls(areLocked);
    tap("Reset");
    expect({"Unlock the souls before you reset them."});
    tap("Unlock");
    expect({"Unlock the souls? The lock opens after a countdown."});
    tap("OK");
    EXPECT_TRUE(stage.until([this] { return timesShown("00:00:10") == 1; }));  // half of the countdown is over
    EXPECT_FALSE(stage.shows("Unlock the souls before you reset them."));      // this has faded out
    tap("Reset");
    expect({"Unlock the souls before you reset them."});
    stage.run(20);  // until the countdown has ended
    tap("Reset");
    expect({"CCNewGeneralSoulResetDialog"});
}

TEST_F(GeneralSouls, TheCountdownForUnlockingCanBeStopped) {
    openSouls(unlockIn(10));
    tap("Unlock");
    expect({"Stop the countdown and keep the souls locked?"});
    tap("OK");
    stage.run(0.3f);
    EXPECT_EQ(G::generalSoulInfo.lockTimestamp, Locked);
}

TEST_F(GeneralSouls, ThePlayerCanLockTheBeastsAgainEvenIfTheyUnlockBeforeHeConfirms) {
    openSouls(unlockIn(3));
    tap("Unlock");
    expect({"Stop the countdown and keep the souls locked?"});
    stage.run(6);  // meanwhile, the beasts unlock
    tap("OK");
    stage.run(0.3f);
    EXPECT_EQ(G::generalSoulInfo.lockTimestamp, Locked);
}

TEST_F(GeneralSouls, ASecondTapOnUnlockDoesNothingBeforeTheReply) {
    openSouls(areLocked + "unanswered(C_2_S_GENERAL_SOUL_WORSHIP)");  // the request to unlock them
    tap("Unlock");
    tap("OK");
    tap("Unlock");
    EXPECT_FALSE(stage.shows("Unlock the souls? The lock opens after a countdown."));
    EXPECT_EQ(stage.timesSent<Lock>(), 1);
}

// The same message locks and unlocks the beasts. Here, it would stop the countdown that the player wants.
TEST_F(GeneralSouls, ConfirmingAnUnlockThatHasAlreadyBegunDoesNotStopIt) {
    openSouls(areLocked);
    tap("Unlock");
    arrives(unlockIn(9) + sendsCurrentBeasts);
    stage.run(0.2f);
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Lock>());
}

TEST_F(GeneralSouls, TheBeastsAreLockedEvenIfTheAnimationIsInterrupted) {
    const std::function<void()> interruptions[] = {
        [this] { tap("Close"); }, [this] { arrives(sendsCurrentBeasts); },  // rebuilds the dialog
    };
    for (const auto& interrupt : interruptions) {
        openSouls(unlockIn(-60));  // they have been unlocked for a minute
        tap("Lock");
        tap("OK");
        EXPECT_NE(stage.atServer("player.soulLock"), to_str(Locked));  // the animation comes first
        interrupt();
        stage.run(0.4f);
        EXPECT_EQ(stage.atServer("player.soulLock"), to_str(Locked)) << &interrupt - interruptions;
    }
}

TEST_F(GeneralSouls, TheLockOpensWhenItsCountdownEndsEvenIfTheDeviceSleeps) {
    for (const double asleep : {0, 60}) {
        openSouls(unlockIn(2));
        expect({"Unlock"});
        const int requests = stage.timesSent<Packet_C2S_GeneralSoulInfo>();
        Clock::advance(asleep);
        stage.run(6);
        expect({"Lock"});
        EXPECT_EQ(stage.timesSent<Packet_C2S_GeneralSoulInfo>(), requests + 1);  // asks only once for the open lock
        tap("Close");
    }
}

TEST_F(GeneralSouls, ClosingTheDialogRemovesItsPicturesFromMemory) {
    const auto hasLoaded = [](const char* picture) { return bool(SpriteFrameCache::shared().find(picture)); };
    const char *const animation = "QT146_0001.png", *const beast = "xwh005.png";
    openSouls();
    EXPECT_TRUE(hasLoaded(animation) && hasLoaded(beast));
    tap("Close");
    stage.run(0.1f);
    EXPECT_FALSE(hasLoaded(animation) || hasLoaded(beast));
}

TEST_F(GeneralSouls, IfAllBeastsHaveTheHighestLevelTheyCannotGetSoulsOrBeReset) {
    openSouls(allHaveTheHighestLevel);
    tap("Inject");
    tap("Reset");
    EXPECT_EQ(timesShown("All five beasts have reached their highest level."), 2);
    stage.touchDown(Turtle);  // shows its bonus, but no next level
    const auto tellsNext = [](const std::string& text) { return text.starts_with("Next level"); };
    EXPECT_TRUE(std::ranges::none_of(stage.texts(), tellsNext));
}

TEST_F(GeneralSouls, TheDialogCanBeClosedEvenIfTheServerDoesNotReply) {
    openSouls("unanswered(C_2_S_GENERAL_SOUL_INFO)");
    stage.run(3);  // until the button appears
    tap("Close");
    EXPECT_FALSE(stage.shows("CCNewGeneralSoulDialog"));
}

// CCGeneralSoulDialog shows six stars. The player pays souls to attack one that is lit, and can win experience for his
// beasts. An automatic attack goes to the highest lit star.
struct SoulStars : GeneralSouls {
    static constexpr CCPoint Protection{30, 30};  // the box "Protection: a sure win for 10 gold"
    // The server sends the lit stars in the same number as the lock of the beasts. Each bit lights a star.
    static constexpr int AllStars = -1, ThreeStars = 0b111;
    static constexpr char FirstStar[] = "I", SecondStar[] = "II";
    void openStars(const std::string& before = "", int lit = AllStars) {
        open("CCGeneralSoulDialog", "player.soulLock = " + to_str(lit) + " " + before);
    }
    void attackAutomatically(const char* count) {
        tap("Auto fight");
        stage.tap(CCPoint{250, 280});  // the field for the number of attacks
        stage.type(count);
        stage.run(0.2f);
        tap("OK");
    }
};

TEST_F(SoulStars, TheSoulsWonAreAnnouncedBeforeTheNewAmountsAppear) {
    openStars("local tiger = 2 player.beasts[tiger], player.souls = 420, 30 sendStocks()");
    tap(SecondStar);
    expect({"You have won the souls of the Tiger."});
    expect({"420"});  // the Tiger's experience before the attack
    stage.run(1.6f);
    expect({"426", "0"});  // the attack has brought 6 experience, and has cost all 30 souls
}

TEST_F(SoulStars, ARefusedAttackDoesNotAnnounceThePreviousWinAgain) {
    openStars();
    tap(FirstStar);
    expect({"You have won the souls of the Dragon."});
    stage.run(6);                                                     // until the announcement has faded out
    stage.server(on(C_2_S_GENERAL_SOUL_ATTACK, sendsCurrentBeasts));  // the server refuses without saying so
    tap(FirstStar);
    EXPECT_FALSE(stage.shows("You have won the souls of the Dragon."));
}

TEST_F(SoulStars, AutomaticAttacksStopAtADefeat) {
    openStars();
    attackAutomatically("3");  // attacks the sixth star, which is too strong for the player
    stage.run(1);
    expect({"The Tiger has beaten you."});
    expect({"Auto fight"});  // this button says "Stop" during the attacks
    expect({"4200"});        // of 5000 souls. An attack on the sixth star costs 800
}

TEST_F(SoulStars, ProtectedAutomaticAttacksContinueToTheEnd) {
    openStars();
    const uint32_t gold = G::charInfo.gold;
    stage.tap(Protection);
    attackAutomatically("3");
    expect({"Stop"});  // the button "Auto fight" during the attacks
    stage.run(8);
    expect({"Auto fight", to_str(5000 - 3 * 800).c_str()});  // each attack on the sixth star costs 800 souls
    EXPECT_EQ(gold - G::charInfo.gold, 3 * 10u);             // each protection costs 10 gold
}

TEST_F(SoulStars, WithoutEnoughSilverOrGoldAMessageSaysWhatIsMissing) {
    // The buttons "Sacrifice" and "Pray" are disabled while the fourth and the fifth star are lit.
    openStars("charge { { Silver, owned(Silver) }, { Gold, owned(Gold) - 9 } }", ThreeStars);  // leaves 9 gold
    tap("Sacrifice");
    expect({"A sacrifice needs 200000 silver."});
    tap("Pray");
    expect({"You have not enough gold for a prayer."});
    stage.tap(Protection);
    tap(FirstStar);
    expect({"Protection needs 10 gold."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_GeneralSoulAttack>());
    G::charInfo.gold = 10;
    tap(FirstStar);
    EXPECT_TRUE(stage.hasSent<Packet_C2S_GeneralSoulAttack>());
}

TEST_F(SoulStars, ThePlayersSoulsLimitTheNumberOfAutomaticAttacks) {
    openStars("player.souls = 250 sendStocks()");
    tap("Auto fight");
    tap("Most");
    expect({"By souls", "2", "200"});  // two attacks. The dialog reckons with 100 souls for each.
}

TEST_F(SoulStars, TheNumberOfAutomaticAttacksCanDependOnSilverOrGold) {
    openStars("player.silver, player.gold = 3 * 200000, 2 * 10 sendStocks()");
    const struct {
        const char *before, *after;  // the text of the button that changes the kind of attacks
        const char *cost, *attacks, *kind;
    } cases[] = {{"By souls", "By silver", "60", "3", " sacrifices"},  // The silver is shown in units of 10,000.
                 {"By silver", "By gold", "20", "2", " prayers"}};
    for (const auto& [before, after, cost, attacks, kind] : cases) {
        tap(before);
        tap("Auto fight");
        tap("Most");
        expect({after, cost, attacks, kind});
        tap("Cancel");
    }
}

TEST_F(SoulStars, ThePlayerCanWatchHisBattle) {
    openStars();
    const CCPoint watchTheBattle{500, 30};
    stage.tap(watchTheBattle);
    tap(FirstStar);
    ASSERT_TRUE(stage.until([this] { return stage.shows("CCPersonerBattleScene"); }));
    const std::string report = CCDataUitls::convertReportIdToStr(G::generalsoulBattle.battle_report_id);
    EXPECT_NE(stage.asked.back().url.find(report), std::string::npos) << stage.asked.back().url;
}

TEST_F(SoulStars, TheSlotsOfAGeneralShowTheLevelsOfHisBeasts) {
    // In this message, the lowest byte is the level, and the others are the experience.
    const auto packed = [](int32_t level, int32_t experience) { return experience << 8 | level; };
    const Packet_S2C_GeneralSoulEquipInfo beasts{
        .dragon = packed(1, 3), .tiger = packed(2, 0), .basaltic = packed(3, 0), .suzaku = packed(4, 0)};
    openStars(on(C_2_S_GENERAL_SOUL_EQUIP_INFO, sends(S_2_C_GENERAL_SOUL_EQUIP_INFO, beasts)));
    tap("Generals");
    stage.run(0.3f);
    EXPECT_EQ(stage.lastSent<Packet_C2S_GeneralSoulEquipInfo>().generalId, G::generalList[0]->generalId);
    expect({"Dragon LV1", "Tiger LV2", "Turtle LV3", "Phoenix LV4"});
}

TEST_F(SoulStars, ThePrayerAndTheGoldResetOfTheSlotsAppearFromVipLevel6On) {
    for (const uint8_t vip : {5, 6}) {
        G::charInfo.vipLevel = vip;
        openStars();
        EXPECT_EQ(stage.shows("Pray"), vip == 6);
        tap("Generals");
        EXPECT_EQ(stage.shows("Gold reset"), vip == 6);
    }
}

TEST_F(SoulStars, ABeastsProgressIsItsShareOfThePointsForTheNextLevel) {
    openStars(
        "local dragon, tiger, phoenix, turtle, roc = 210, 420, 160, 90, 0 "
        "player.beasts = {dragon, tiger, phoenix, turtle, roc}");
    tap("Generals");
    expect({"Dragon LV2", "Tiger LV2", "Turtle LV1", "Phoenix LV1"});
    const auto& slots = G::generalSoulEquipInfo;
    const struct {
        int32_t beast;
        float points, neededForNextLevel;
    } cases[] = {
        {slots.dragon, 210, 450}, {slots.tiger, 420, 900}, {slots.basaltic, 90, 320}, {slots.suzaku, 160, 600}};
    for (const auto& [beast, points, needed] : cases)
        EXPECT_NEAR(CCDataTools::getSoulPreBill(beast), points / needed, 0.01f) << points;
}

TEST_F(SoulStars, TheSlotsShowTheBeastsOfTheLastSelectedGeneral) {
    // In each reply, all beasts have a level more. The dialog requests those of the first general when it opens.
    openStars("level = 0 " + on(C_2_S_GENERAL_SOUL_EQUIP_INFO,
                                "level = level + 1 local fiveBeasts, unused = u32(level):rep(5), u32(0) "
                                "send(S_2_C_GENERAL_SOUL_EQUIP_INFO, fiveBeasts, unused)"));
    tap("Generals");
    const CCPoint secondGeneral{75, 280}, thirdGeneral{75, 180};
    stage.tap(secondGeneral);
    stage.run(0.05f);
    stage.tap(thirdGeneral);
    stage.settle();
    expect({"Dragon LV3"});
}

TEST_F(SoulStars, TheBeastsNewExperienceAppearsWhileTheDialogOfTheSlotsIsOpen) {
    openStars();
    tap("Generals");
    arrives(sendsBeasts({77777, 77777, 77777, 77777, 77777}));
    stage.run(0.1f);
    EXPECT_EQ(timesShown("77777"), 4);  // there is no slot for the Roc
}

TEST_F(GeneralSouls, AResetDoesNotStartIfItsPriceRisesDuringTheTap) {
    openSouls();
    tap("Reset");
    expect({"Price: 98000 silver"});
    stage.touchDown(stage.placeOf("Reset now"));
    arrives(allHaveTheHighestLevel + sendsCurrentBeasts);
    stage.touchUp(stage.placeOf("Reset now"));
    stage.run(0.3f);
    EXPECT_FALSE(stage.hasSent<Reset>());
    expect({"Price: 45602000 silver"});  // 2000 * (1 + 5 * 30)²
}

}  // namespace
