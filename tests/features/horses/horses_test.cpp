
#include "config/lookups/horses.h"

#include <algorithm>

#include "config/game_str.h"
#include "engine/Clock.h"
#include "features/chat/ChatChannel.h"
#include "features/horses/Horses.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/generals.h"
#include "net/messages/horses.h"
#include "state/fightForce.h"
#include "state/GlobelValue.h"
#include "state/horses.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct Stable : VeteranTest {
    static constexpr char ListHorses[] = "c335_1.png";
    static constexpr char Unlock[] = "c336_1.png", BuyPlace[] = "c295_1.png";
    static inline const std::string sendsHorses = "received(player.link, u32(C_2_S_HORSE_INFO)) ";
    // The reply to a rush of Grey wind, without luck. `exp` is his new experience.
    static std::string sendsRush(uint64_t exp, uint32_t horse = 12) {
        return sends(S_2_C_HORSE_TRAIN_RUSH, Packet_S2C_HorseTrainRush{.unknown0 = horse, .exp = exp, .rate = 1});
    }

    // Opens the stable with these horses on the server: "{ id = 12, exp = 250, since = now() }". `since` is only set
    // for a horse in training. The first digit of an `id` is the horse's blood: 1 is Grey, 2 is Red, and 3 is Dusk. The
    // second digit is its level.
    void openWith(const std::string& horses, const std::string& more = "") {
        open("HorseDialog", "player.stable.horses = {" + horses + "} " + more);
        stage.run(0.3f);
    }
    void press(const char* name, float seconds = 0.4f) {
        stage.tap(name);
        stage.run(seconds);
    }
    void choose(const char* name) {
        press(ListHorses);
        press(name);
    }
    void confirm(float seconds = 0.4f) { press("OK", seconds); }
    void beginRun(const char* count) {
        press("Auto rush");
        stage.tap(CCPoint{400, 260});  // the field for the number of rushes
        stage.type(count);
        press("Confirm");
        confirm();
    }
    static uint32_t gold() { return G::charInfo.gold; }
};

TEST_F(Stable, AHorseWithAllStarsCanLevelUp) {
    openWith("{ id = 12, exp = 250 }");
    // The experience towards the next star, and the bonuses of Grey wind
    expect({"Grey wind", "50/100", "+22", "+23", "+2%", "+10", "At rest", "Places 0/1", "Left: 40"});
    choose("Red");
    press("Train");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_HorseTrain>());
    press(Unlock, 1.5f);
    EXPECT_TRUE(CCDataTools::isHaveHorse(20));

    press("Train");
    expect({"In training", "Places 1/1", "An hour: 720 + 0", "By achievements: 1035"});
    const uint32_t before = gold();
    for (const char* gained : {"Experience +60", "Experience +60", "Experience +30 (luck x2)"}) {
        press("Rush");
        confirm();
        expect({gained, "CCProgress"});
        stage.run(1.6f);
    }
    EXPECT_EQ(before - gold(), 15u);  // the first rush is free, and the others cost 5 and 10
    expect({"All stars", "--", "Left: 37", "An hour: 720 + 360"});
    press("Level up");
    EXPECT_EQ(G::s_horseId, 21);
    expect({"0/100", "d1001_1.png"});  // the picture shows level 1

    press("Show");
    press("Area");
    EXPECT_EQ(stage.lastSent<Packet_C2S_ShowHorse>().channel, 4);
    EXPECT_EQ(stage.lastSent<Packet_C2S_ShowHorse>().blood, 2u);
    EXPECT_FALSE(stage.shows("Show it to"));
}

TEST_F(Stable, TheShowButtonSharesTheVisibleHorseInTheChat) {
    openWith("{ id = 12, exp = 250 }, { id = 21, exp = 0 }");
    press("Show");
    choose("Red");
    press("Area");
    EXPECT_EQ(stage.lastSent<Packet_C2S_ShowHorse>().blood, 2u);
    EXPECT_EQ(stage.lastSent<Packet_C2S_ShowHorse>().channel, ChatChannel::Area);
    EXPECT_FALSE(stage.shows("Show it to"));
    press("Show");
    choose("Dusk");  // the player hasn't unlocked Dusk, so he can't show it in the chat
    EXPECT_FALSE(stage.shows("Show it to"));
}

TEST_F(Stable, AnInspirationSpeedsUpTrainingEvenIfItEndsBeforeTheExperienceIsAdded) {
    // `inspiration` is the blood of the horse that inspires the others, or 0.
    const auto gained = [this](const char* inspiration) {
        stage.server("player.stable.horses = { { id = 13, exp = 0, since = now() } } player.stable.inspired = " +
                     std::string(inspiration) + " player.stable.inspiredUntil = now() + 300");
        Clock::advance(600);
        stage.run(1.1f);
        arrives(sendsHorses);
        return std::stoi(stage.atServer("player.stable.horses[1].exp"));
    };
    const int plain = gained("0");
    EXPECT_GT(gained("2"), plain);
}

TEST_F(Stable, TheFightForceRisesWhenAHorseLevelsUp) {
    arrives("received(player.link, u32(C_2_S_ALLGENERAL_INFO))");
    const int32_t told = CCDataTools::resetFormationPower();
    openWith("{ id = 12, exp = 250 }");
    EXPECT_EQ(CCDataTools::resetFormationPower(), told);
    arrives("player.stable.horses[1].id = 13 " + sendsHorses);
    stage.run(0.3f);
    EXPECT_GT(CCDataTools::resetFormationPower(), told);
    stage.server("assert(playerForce() == " + to_str(CCDataTools::resetFormationPower()) + ")");
}

TEST_F(Stable, AHorsesNewStarRaisesTheFightForceEvenIfTheStableClosesAtOnce) {
    openWith("{ id = 12, exp = 250, since = now() }");
    beginRun("1");
    expect({"UI/a/a636.png"});  // the notice about the fight force
    stage.run(0.8f);
    press("Leave");
    EXPECT_FALSE(stage.shows("HorseDialog"));
    EXPECT_EQ(to_str(CCDataTools::resetFormationPower()), stage.atServer("playerForce()"));
}

TEST_F(Stable, TrainingRaisesTheFightForceEvenIfTheStableIsClosed) {
    arrives("player.stable.horses = { { id = 12, exp = 0, since = now() } } sendForce()");
    const int32_t told = CCDataTools::resetFormationPower();
    Clock::advance(3600);
    stage.run(1.1f);
    stage.settle();
    EXPECT_GT(CCDataTools::resetFormationPower(), told);
    EXPECT_EQ(to_str(CCDataTools::resetFormationPower()), stage.atServer("playerForce()"));
}

TEST_F(Stable, APlayerWithoutHorsesSeesTheFirstHorseToUnlock) {
    openWith("");
    expect({"Main building 160", "0/50"});
    choose("Dusk");
    press(Unlock);
    expect({"You cannot tame this horse yet."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_HorseUnLock>());
    press(ListHorses);
    const CCPoint inEmptyPartOfList{400, 60}, besideList{100, 400};
    stage.tap(inEmptyPartOfList);
    EXPECT_TRUE(stage.shows("CCHorseListDialog"));
    stage.tap(besideList);
    EXPECT_FALSE(stage.shows("CCHorseListDialog"));
}

TEST_F(Stable, AHorseCannotBeUnlockedBeforeTheRequiredHorseIsTrainedEnough) {
    // Red needs a Grey horse of level 1 with 300 experience, or of a higher level.
    const struct {
        HorseInfo own;  // its id, and its experience
        bool isOpen;
    } cases[] = {
        {{11, 299, 0}, false}, {{11, 300, 0}, true}, {{12, 0, 0}, true}, {{1, 900, 0}, false}, {{31, 900, 0}, false}};
    const int red = 20;
    for (const auto& [own, isOpen] : cases) {
        G::s_horseInfo.horses = {own};
        EXPECT_EQ(Horses::isUnlockHorse(red), isOpen) << own.horseId << " with " << own.exp;
    }
}

TEST_F(Stable, ManyAchievementPointsBringMoreTrainingExperiencePerPoint) {
    for (const auto& [points, gain] : {std::pair{1500u, 900}, {3001u, 1801}, {5000u, 4200}, {6000u, 7200}}) {
        G::s_horseInfo.achieveNum = points;
        EXPECT_EQ(Horses::getAchieveNum(), gain);
    }
}

TEST_F(Stable, AHorseWhoseStarsNeedNoExperienceCannotBeTrained) {
    openWith("{ id = 11, exp = 300 }");
    const CCXMLData entry = CCDataTools::getHorseCfgByIdent(11);
    entry.overwrite("starExp", "0");
    const int red = 20;
    EXPECT_FALSE(Horses::isUnlockHorse(red));
    press("Train");
    expect({"This horse can go no further."});
    entry.restoreTable();
}

TEST_F(Stable, TheRushButtonRefusesAHorseThatIsNotInTraining) {
    openWith("{ id = 12, exp = 0 }", sendsHorses + "player.stable.rushes = 5");
    press("Rush");
    expect({"This horse is not in training."});
    press("Train");
    G::charInfo.gold = 9;
    press("Rush");
    expect({"You have not enough gold."});
    G::s_horseInfo.trainNum = 40;
    press("Rush");
    expect({"No rushes are left today."});
    press("Auto rush");
    EXPECT_FALSE(stage.shows("OneKeyTrain"));
    EXPECT_FALSE(stage.hasSent<Packet_C2S_HorseTrainRush>());
}

TEST_F(Stable, ASecondHorseCanTrainAfterThePlayerBuysATrainingPlace) {
    openWith("{ id = 21, exp = 0 }, { id = 12, exp = 0, since = now() }", "grant(Gold, 1000)");
    press("Train");
    expect({"No training place is free."});
    const uint16_t level = std::exchange(G::buildings[0]->level, uint16_t(174));
    press(BuyPlace);
    expect({"The second place needs main building 175."});
    G::buildings[0]->level = level;
    const uint32_t before = gold();
    press(BuyPlace);
    confirm();
    EXPECT_EQ(before - gold(), 1000u);
    press("Train");
    expect({"Places 2/2"});

    G::charInfo.gold = 2499;
    press(BuyPlace);
    expect({"Buy a training place for 2500 gold?"});
    confirm();
    expect({"You have not enough gold for a place."});
    G::s_horseInfo.buyTrainNum = 2;
    press(BuyPlace);
    expect({"You have all training places."});
}

TEST_F(Stable, AutomaticTrainingRushesStopAfterTheChosenNumber) {
    openWith("{ id = 12, exp = 0, since = now() }");
    beginRun("2");
    EXPECT_FALSE(stage.shows("Leave"));
    stage.run(4);
    expect({"Leave", "Left: 38"});
    beginRun("9");
    press("Halt", 4);
    expect({"Leave", "Left: 37"});
}

TEST_F(Stable, AutomaticTrainingRushesStopWhenTheHorseHasAllStars) {
    openWith("{ id = 12, exp = 450, since = now() }");
    beginRun("9999999999");
    stage.sent.clear();
    stage.run(3);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_HorseTrainRush>());
    expect({"All stars", "Leave"});
    press("Auto rush");
    expect({"This horse can go no further."});
    press("Rush");  // a single rush also speeds up the training of the other horses
    confirm(2);
    expect({"An hour: 720 + 240", "Left: 38"});
}

TEST_F(Stable, AWeakerHorseCannotInspireWhileAStrongerInspirationLasts) {
    openWith("{ id = 23, exp = 500 }, { id = 13, exp = 500 }");
    press("Level up");
    expect({"This horse can go no further."});
    press("Inspire");
    confirm(1.5f);
    expect({"Inspired +25%"});
    choose("Grey");
    press("Inspire");
    expect({"A stronger inspiration is running."});
    G::s_serverTimeDeltaT += 3601;  // an hour later
    stage.run(1.1f);
    EXPECT_FALSE(stage.shows("Inspired +25%"));
    EXPECT_EQ(G::s_horseInspire.blood, 0u);
}

TEST_F(Stable, AWeakerInspirationIsOfferedAfterTheStrongerOneEnds) {
    openWith("{ id = 31, exp = 0 }, { id = 13, exp = 500 }");
    const uint32_t red = 2;
    arrives(sends(S_2_C_HORSE_INSPIRE, Packet_S2C_HorseInspire{red, uint32_t(Clock::now() + 5)}));
    stage.run(10);
    press(ListHorses, 0.2f);
    press("Grey", 0.2f);
    press("Inspire", 0.1f);
    EXPECT_FALSE(stage.shows("A stronger inspiration is running."));
    expect({"CCOKDialog"});
}

TEST_F(Stable, TheOpenStableShowsTheExperienceGainedByTraining) {
    openWith("{ id = 12, exp = 150, since = now() + 600 }");
    arrives("player.stable.horses[1].exp = 360");
    stage.run(30);
    expect({"Experience +210", "60/100"});

    // The server's list of horses may arrive while the screen shows a horse that isn't unlocked. Later lists must still
    // update the screen.
    choose("Red");
    stage.run(33);
    press(Unlock, 1.5f);
    press("Train");
    expect({"No training place is free."});
    arrives("player.stable.places = 1 " + sendsHorses);
    stage.run(0.3f);
    expect({"Places 1/2"});
}

TEST_F(Stable, TheTotalsButtonShowsTheSumOfAllHorsesBonuses) {
    openWith("{ id = 12, exp = 250 }, { id = 31, exp = 500 }");
    press("Totals");
    expect({"+67", "+42", "+25", "+5%", "Food up"});
}

TEST_F(Stable, TheBiographyRatesEachHorseByItsGradeAndStars) {
    openWith("{ id = 12, exp = 250 }, { id = 31, exp = 500 }");
    const auto reads = [&](std::initializer_list<const char*> values) {
        for (const char* value : values) EXPECT_EQ(std::ranges::count(stage.texts(), value), 1) << value;
    };
    press("Biography");
    reads({"2 grade/3 grade", "2 stars", "D class", "Good"});
    press("Red");
    reads({"Good"});
    press("Dusk");
    reads({"1 grade/3 grade", "5 stars", "A class", "Legendary"});
}

TEST_F(Stable, ADoubleTapOnTheTrainButtonDoesNotEndTheTraining) {
    openWith("{ id = 12, exp = 250 }");
    const CCPoint button = stage.placeOf("Train");
    stage.tap(button);
    stage.run(0.25f);
    stage.tap(button);
    stage.settle();
    expect({"In training"});
}

TEST_F(Stable, ASecondInspirationCannotBeRequestedBeforeTheReplyToTheFirst) {
    openWith("{ id = 23, exp = 500 }", "unanswered(C_2_S_HORSE_INSPIRE)");
    press("Inspire");
    confirm();
    arrives(sendsHorses);
    stage.run(0.2f);
    press("Inspire");
    confirm();
    EXPECT_EQ(stage.timesSent(C_2_S_HORSE_INSPIRE), 1);
}

TEST_F(Stable, AfterAPurchaseTheNextTrainingPlaceShowsItsHigherPrice) {
    openWith("{ id = 12, exp = 0 }", "grant(Gold, 1000)");
    press(BuyPlace);
    confirm(0.25f);
    press(BuyPlace);
    expect({"Buy a training place for 2500 gold?"});
}

TEST_F(Stable, AHorseNeverLooksLockedAfterLevellingUp) {
    openWith("{ id = 11, exp = 500 }");
    stage.tap("Level up");
    for (int i = 0; i < 60; ++i) {
        stage.frame();
        ASSERT_FALSE(stage.shows(Unlock)) << i;
    }
    // If the answer gets lost and the player opens the stable again, the horse must not look locked.
    arrives("player.stable.horses[1].exp = 500 unanswered(C_2_S_HORSE_LEVEL_UP)");
    stage.run(30);
    press("Level up", 31);
    press("Leave");
    openWith("{ id = 13, exp = 0 }");
    EXPECT_FALSE(stage.shows(Unlock));
}

TEST_F(Stable, AutomaticTrainingRushesStopAtTheLastStarEvenIfTheServerIsSlow) {
    openWith("{ id = 12, exp = 400, since = now() }");  // two rushes bring the last star
    stage.moveServer(2.5);                              // normally, the next rush begins after a second
    beginRun("3");
    stage.run(7);
    EXPECT_EQ(stage.timesSent(C_2_S_HORSE_TRAIN_RUSH), 2);
}

TEST_F(Stable, ALateReplyToATrainingRushAddsNoExperienceToAnotherHorse) {
    openWith("{ id = 12, exp = 50, since = now() }, { id = 21, exp = 0 }", "unanswered(C_2_S_HORSE_TRAIN_RUSH)");
    press("Rush");
    confirm(31);
    choose("Red");
    arrives(sendsRush(110));
    stage.run(0.3f);
    expect({"0/100"});
    EXPECT_EQ(CCDataTools::getHorseInfoByIdent(12)->exp, 110u);
}

TEST_F(Stable, TheHorsesAppearEvenIfTheFirstReplyIsLost) {
    openWith("{ id = 12, exp = 250 }", "unanswered(C_2_S_HORSE_INFO)");
    stage.run(29);
    const Packet_S2C_HorseInfo horses{.horses = {{.horseId = 12, .exp = 150}}};
    stage.server(on(C_2_S_HORSE_INFO, sends(S_2_C_HORSE_INFO, horses)));
    stage.run(2);
    expect({"Grey wind", "50/100"});
}

TEST_F(Stable, TheStableCanBeLeftAfterUnexpectedReplies) {
    openWith("{ id = 12, exp = 250 }");
    const uint32_t unknownHorse = 999, unknownBlood = 77;
    for (const std::string& reply :
         {sends(S_2_C_HORSE_LEVEL_UP, Packet_S2C_HorseLevelUp{.newHorseId = unknownHorse}), sendsRush(70, 0),
          sends(S_2_C_HORSE_UNLOCK, Packet_S2C_HorseUnLock{}),
          sends(S_2_C_HORSE_INSPIRE, Packet_S2C_HorseInspire{.blood = unknownBlood, .endTime = 4'000'000'000})}) {
        arrives(reply);
        stage.run(2);
    }
    expect({"50/100"});
    press("Leave");
    EXPECT_FALSE(stage.shows("HorseDialog"));
}

// The late answer to an earlier request raises the price while the question is open. The game must ask again instead of
// paying the new price.
TEST_F(Stable, APriceThatRisesBeforeThePlayerConfirmsItMustBeConfirmedAgain) {
    openWith("{ id = 12, exp = 0, since = now() }",
             "unanswered(C_2_S_HORSE_TRAIN_RUSH) unanswered(C_2_S_HORSE_BUY_TRAIN_NUM)");
    const struct {
        const char* button;
        uint32_t request;
        std::string answer;
        const char *first, *second;
    } cases[] = {
        {"Rush", C_2_S_HORSE_TRAIN_RUSH, "player.stable.rushes = 1 " + sendsRush(60), "Rush this horse for 0 gold?",
         "Rush this horse for 5 gold?"},
        {BuyPlace, C_2_S_HORSE_BUY_TRAIN_NUM, "player.stable.places = 1 send(S_2_C_HORSE_BUY_TRAIN_NUM, u32(1))",
         "Buy a training place for 1000 gold?", "Buy a training place for 2500 gold?"}};
    G::charInfo.gold = 9000;
    for (const auto& [button, request, answer, first, second] : cases) {
        press(button);
        confirm(31);
        press(button);
        expect({first});
        arrives(answer);
        stage.run(0.2f);
        confirm();
        expect({second});
        EXPECT_EQ(stage.timesSent(request), 1);
        press("Cancel");
    }
}

TEST_F(Stable, TheExperienceFromATrainingRushIsAnnouncedOnlyOnce) {
    dontAskAgain(CostNotice::HorseRush);
    openWith("{ id = 12, exp = 0, since = now() + 9999 }");
    stage.moveServer(0.5);
    // The game requests the horses every 30 seconds. This test rushes just before such a request.
    for (stage.sent.clear(); !stage.timesSent(C_2_S_HORSE_INFO);) stage.frame();
    stage.run(29.7f);
    stage.sent.clear();
    press("Rush", 1.2f);
    ASSERT_EQ(stage.timesSent(C_2_S_HORSE_INFO), 1);
    EXPECT_EQ(std::ranges::count(stage.texts(), "Experience +60"), 1);
}

TEST_F(Stable, TheInspireButtonAppearsWhenTheHorseGetsItsLastStar) {
    openWith("{ id = 13, exp = 450, since = now() + 9999 }");
    stage.moveServer(0.5);
    beginRun("9");
    for (int i = 0; i < 180 && !stage.shows("Leave"); ++i) stage.frame();
    expect({"Leave", "Inspire"});
    press("Inspire");
    expect({"A weaker inspiration ends."});
}

}  // namespace
