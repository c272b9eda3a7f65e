// Tests hunting against peer/answers/hunting.lua. Three hunts are left, and the player hasn't chosen a general as the
// hunter yet. The main building has level 30.
#include "state/hunting.h"

#include "engine/Screen.h"
#include "features/hunting/CCHuntingDialog.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/generals.h"
#include "net/messages/hunting.h"
#include "net/Until.h"
#include "state/events.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"

using namespace Protocol;

namespace {

struct Hunting : PlayerTest {
    // The game adds up what the player wins in all hunts since his login. Each test begins with an empty bag.
    Hunting() { forget(GlobelValue::huntingMoney, GlobelValue::huntingZG, GlobelValue::huntingJL); }

    void openHunting(const std::string& before = "") { open("CCHuntingDialog", before); }
    static constexpr char WaitIndicator[] = "CCProgress";
    enum Animal : uint32_t { Stag = 2, Tiger, Unknown = 77 };
    static constexpr uint32_t MeiLan = 3;  // a general
    // Opens the dialog and begins a hunt in which these animals appear.
    void hunt(std::initializer_list<uint32_t> animals) {
        const Packet_S2C_HuntingStart started{.animalIds = animals};
        openHunting(on(C_2_S_HUNTING_START, sends(S_2_C_HUNTING_START, started)));
        tap("Free");
        stage.run(1);
    }
    // From now on, the server answers this request after 12 seconds. The game waits for ten.
    void answerLate(uint32_t request, const std::string& reply) {
        stage.server(on(request, "after(12, function() " + reply + " end)"));
    }
    void shootAnimal() {
        stage.tap(Stage::find("CCAnimalSprite").middle);
        stage.run(0.3f);
    }
    void killStag() {
        for (int hit = 0; hit < 3; ++hit) shootAnimal();  // it needs three hits
    }
    // Waits until the animals have run across the whole screen.
    void letAnimalsEscape() { stage.run(11); }
    // Takes away some of the 70 points that a hunt allows. Each shot costs one.
    static void losePoints(int points) { dialog()->reduceJS(points); }
    static CCHuntingDialog* dialog() { return static_cast<CCHuntingDialog*>(Screen::find("CCHuntingDialog").node); }
};

// A triple hunt also needs a main building of level 140.
TEST_F(Hunting, DoubleAndTripleHuntsNeedAHigherVipLevel) {
    const struct {
        uint8_t vip;
        uint16_t mainLevel;
        bool hasDouble, hasTriple;
    } cases[] = {{0, 140, false, false}, {1, 140, true, false}, {3, 139, true, false}, {3, 140, true, true}};
    for (const auto& [vip, mainLevel, hasDouble, hasTriple] : cases) {
        GlobelValue::charInfo.vipLevel = vip;
        GlobelValue::buildings[0]->level = mainLevel;
        openHunting();
        expect({"Free", "Quick"});
        EXPECT_EQ(stage.shows("Double"), hasDouble) << int(vip) << " " << mainLevel;
        EXPECT_EQ(stage.shows("Triple"), hasTriple) << int(vip) << " " << mainLevel;
        tap(CloseDialog);
    }
}

TEST_F(Hunting, AnAnimalThatNeedsThreeHitsDiesAtTheThird) {
    hunt({Stag});
    shootAnimal();
    expect({"2/3"});  // the hits that it still needs
    shootAnimal();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_HuntingAnimalKill>());
    shootAnimal();
    EXPECT_EQ(stage.lastSent<Packet_C2S_HuntingAnimalKill>().animalId, Stag);
}

TEST_F(Hunting, AKilledAnimalBringsSilverAndMerit) {
    hunt({Stag});
    killStag();
    // A stag brings 20 silver and 2 merit for each of the main building's 30 levels.
    expect({"You get 600 Silver", "You get 60 Merit"});
    expect({"Bag:", "600", "60"});         // what the player has won in all hunts
    EXPECT_EQ(GlobelValue::huntingJL, 0);  // the military orders in the bag
}

TEST_F(Hunting, AKilledAnimalDoesNotEscape) {
    hunt({Stag});
    killStag();
    letAnimalsEscape();                           // a living stag would have run away by now
    EXPECT_FALSE(stage.shows("CCAnimalSprite"));  // the dead one has disappeared
    EXPECT_FALSE(stage.hasSent<Packet_C2S_HuntingAnimalGetAway>());
}

TEST_F(Hunting, AnEscapedAnimalCostsOnePointForEachHitItNeeded) {
    hunt({Tiger});
    letAnimalsEscape();
    EXPECT_EQ(stage.lastSent<Packet_C2S_HuntingAnimalGetAway>().animalId, Tiger);
    expect({"64"});  // a hunt begins with 70 points, and a tiger needs six hits
}

TEST_F(Hunting, AnimalsThatTheGameDoesNotKnowAreLeftOut) {
    hunt({Unknown, Tiger});
    letAnimalsEscape();
    EXPECT_EQ(stage.timesSent<Packet_C2S_HuntingAnimalGetAway>(), 1);
    EXPECT_EQ(stage.lastSent<Packet_C2S_HuntingAnimalGetAway>().animalId, Tiger);
}

TEST_F(Hunting, ASecondShotAtTheSameMomentIsIgnored) {
    hunt({});  // each shot costs one of the 70 points, even if it hits nothing
    stage.tap({300, 300});
    stage.tap({500, 300});
    expect({"69"});
    stage.run(0.2f);
    stage.tap({500, 300});
    expect({"68"});
}

TEST_F(Hunting, EndsWhenAllPointsAreUsed) {
    hunt({Tiger});                      // begins with 70 points
    EXPECT_FALSE(stage.shows("Free"));  // the button that starts a hunt

    losePoints(69);
    shootAnimal();            // costs the last point
    expect({WaitIndicator});  // until the hunt ends, three seconds later
    losePoints(6);            // a tiger escapes while the hunt is already ending
    stage.run(3);
    expect({"The hunt is over."});
    expect({"Free", "2"});  // he can begin the next hunt, and has two left today
    EXPECT_FALSE(stage.shows("CCHuntingAnimalLayer"));
    EXPECT_FALSE(stage.shows(WaitIndicator));
    tap("Free");
    expect({"70"});  // the points for the next hunt
}

TEST_F(Hunting, LeavingARunningHuntNeedsAConfirmation) {
    hunt({Tiger});
    tap(CloseDialog);
    expect({"Do you want to leave the hunt?"});
    tap("OK");
    EXPECT_FALSE(stage.shows("CCHuntingDialog"));
}

// Quick hunts are free from VIP level 2, or with a main building of level 110.
TEST_F(Hunting, AQuickHuntCosts10GoldAtVipLevel1) {
    GlobelValue::charInfo.vipLevel = 1;
    GlobelValue::buildings[0]->level = 109;
    openHunting();
    GlobelValue::charInfo.gold = 9;
    tap("Quick");
    expect({"10 gold"});
    tap("OK");
    expect({"You have too little gold."});
    tap("OK");
    GlobelValue::charInfo.gold = 10;
    tap("Quick");
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_HuntingStart>().mode, FastHunt);
}

TEST_F(Hunting, ADoubleHuntCosts30GoldAndATripleHunt60) {
    GlobelValue::charInfo.vipLevel = 3;
    GlobelValue::buildings[0]->level = 140;
    openHunting();
    tap("Double");
    expect({"You bring home twice as much.", "30 gold"});
    tap("Cancel");
    tap("Triple");
    expect({"You bring home three times as much.", "60 gold"});
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_HuntingStart>().mode, TripleHunt);
}

TEST_F(Hunting, AQuickHuntBringsItsRewardsAtOnce) {
    const Packet_S2C_HuntingFinish rewards{.silver = 4000, .merit = 300, .orders = 1};
    const Packet_S2C_HuntingExp learnt{.generalId = MeiLan, .exp = 50000};
    openHunting(on(C_2_S_HUNTING_START, sends(S_2_C_HUNTING_FINISH, rewards) + " " + sends(S_2_C_HUNTING_EXP, learnt)));
    tap("Quick");
    tap("OK");
    expect({"You bring home 4000 silver,300 merit,1 orders", "Mei Lan has learnt 50000 exp"});
    expect({"4000", "300", "1"});  // the contents of the bag
}

TEST_F(Hunting, AfterTheLastHuntOfTheDayNoOtherIsOffered) {
    openHunting("player.hunts = 1");
    expect({"Hunts left", "1"});
    EXPECT_FALSE(stage.shows("There are no more hunts today."));
    tap("Quick");
    tap("OK");
    stage.run(2);  // until the dialog offers the next hunt, if one is left
    expect({"There are no more hunts today."});
    EXPECT_FALSE(stage.shows("Free"));
}

TEST_F(Hunting, AQuickHuntIsFreeAtVipLevel2) {
    GlobelValue::charInfo.vipLevel = 2;
    GlobelValue::charInfo.gold = 0;
    openHunting();
    tap("Quick");
    expect({"Do you want to go on a quick hunt?", "Your huntsmen shoot for you."});
    tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_HuntingStart>());
}

TEST_F(Hunting, TheEndOfADiscountDoesNotRepeatTheQuestionBeforeAFreeHunt) {
    GlobelValue::charInfo.vipLevel = 2;  // quick hunts are free
    openHunting();
    GlobelValue::s_isDiscountActivity = true;
    const int halfPrice = 50;
    GlobelValue::s_activityIdAndDiscount[int(Discount::Hunt)] = {true, halfPrice};
    tap("Quick");
    expect({"Do you want to go on a quick hunt?"});
    GlobelValue::s_isDiscountActivity = false;  // the price rises. A player who has to pay would be asked again
    tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_HuntingStart>());
}

TEST_F(Hunting, TheSelectedGeneralBecomesTheHunter) {
    GlobelValue::generalMap.at(MeiLan).reincarnationLevel = 95;  // the highest level that she can reach
    openHunting();
    expect({"Hunter"});  // stands in the place of the name while no general is selected
    const char* const chooseHunter = "c295_1.png";
    tap(chooseHunter);
    tap("Mei Lan");
    tap("Choose");
    EXPECT_EQ(stage.lastSent<Packet_C2S_HuntingSelectHunter>().generalId, MeiLan);
    EXPECT_FALSE(stage.shows("CCAthleticsChooseDialog"));
    expect({"Mei Lan", "Top 95"});
}

TEST_F(Hunting, ATapBesideTheHuntersPictureDoesNotOpenTheListOfGenerals) {
    openHunting();
    const CCPoint beside{400, 300};
    tap(beside);
    EXPECT_FALSE(stage.shows("CCAthleticsChooseDialog"));
}

TEST_F(Hunting, ShowsAnErrorAfter10SecondsWithoutAReply) {
    openHunting("unanswered(C_2_S_HUNTING_START)");
    tap("Free");
    EXPECT_FALSE(stage.shows("Free"));  // the button is hidden while the game waits
    stage.run(10);
    expect({"The server does not answer.", "Free"});
}

TEST_F(Hunting, NoErrorAppearsAfter10SecondsIfTheServerHasReplied) {
    openHunting();
    stage.run(10);
    EXPECT_FALSE(stage.shows("The server does not answer."));
    tap("Free");
    stage.run(10);
    EXPECT_FALSE(stage.shows("The server does not answer."));
}

TEST_F(Hunting, CanBeClosedAfter10SecondsIfItsDataDoesNotArrive) {
    openHunting("unanswered(C_2_S_HUNTING_COUNT_INFO)");
    expect({WaitIndicator});
    stage.run(10);
    EXPECT_FALSE(stage.shows(WaitIndicator));
    EXPECT_FALSE(stage.shows("Free"));
    tap(CloseDialog);
    EXPECT_FALSE(stage.shows("CCHuntingDialog"));
}

TEST_F(Hunting, TheHuntsAreOfferedEvenIfTheirNumberArrivesLate) {
    answerLate(C_2_S_HUNTING_COUNT_INFO, sends(S_2_C_HUNTING_COUNT_INFO, Packet_S2C_HuntingCountInfo{.left = 1}));
    openHunting();
    stage.run(11);  // the game waits for ten seconds
    EXPECT_FALSE(stage.shows("Free"));
    stage.run(2);  // the number arrives after 12 seconds
    expect({"Free"});
}

TEST_F(Hunting, AHuntStartsEvenIfTheReplyIsLate) {
    openHunting("player.hunts = 1");  // the last one of the day
    answerLate(C_2_S_HUNTING_START, sends(S_2_C_HUNTING_START, Packet_S2C_HuntingStart{.animalIds = {Tiger}}));
    tap("Free");
    stage.run(11);  // the game waits for ten seconds
    expect({"There are no more hunts today."});
    stage.run(2);             // the reply arrives after 12 seconds
    expect({"DL_sj_1.png"});  // the sight of the bow
    EXPECT_FALSE(stage.shows("There are no more hunts today."));
}

TEST_F(Hunting, LeavingAtTheEndOfAHuntRemovesTheWaitIndicator) {
    hunt({Tiger});
    tap(CloseDialog);         // asks whether the player wants to leave
    losePoints(70);           // all points. The hunt ends three seconds later
    expect({WaitIndicator});  // during these three seconds
    tap("OK");                // leaves before they have passed
    EXPECT_FALSE(stage.shows(WaitIndicator));
}

TEST_F(Hunting, AHunterWhoGetsNoExperienceCanLearnNoMore) {
    openHunting();
    arrives(sends(S_2_C_HUNTING_EXP, Packet_S2C_HuntingExp{.generalId = MeiLan, .exp = 0}));
    expect({"Mei Lan can learn no more."});
}

TEST_F(Hunting, ShowsTheHuntersNewLevelEvenIfItArrivesAfterHisExperience) {
    openHunting("player.hunter = " + to_str(MeiLan));
    arrives(sends(S_2_C_HUNTING_EXP, Packet_S2C_HuntingExp{.generalId = MeiLan, .exp = 500}));
    const Packet_S2C_UpdateGeneralInfo newLevel{
        .changes = {{.generalId = MeiLan, .kind = Packet_S2C_UpdateGeneralInfo::Level, .value = 77}}};
    arrives(sends(S_2_C_UPDATE_GENARALINFO, newLevel));
    expect({"Lv 77"});
}

}  // namespace
