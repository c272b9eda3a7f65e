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
#include "support/lose.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

// Each horse belongs to a bloodline. With all the stars of its level, it can reach the next one, up to level 3.
struct Stable : VeteranTest {
    static constexpr char ListHorses[] = "c335_1.png";
    static constexpr char Unlock[] = "c336_1.png", BuyPlace[] = "c295_1.png";
    static constexpr char ForceNotice[] = "UI/a/a636.png";  // announces a change of the fight force
    static inline const std::string sendsHorses = "asks(C_2_S_HORSE_INFO) ";
    // A script: the player has bought a second training place.
    static inline const std::string buysPlace = "player.stable.places = 1 ";

    enum Blood { Grey = 1, Red, Dusk };
    // The experience that a horse needs. On level 0, a star needs only 50, and there are only three.
    static constexpr int Star = 100, AllStars = 5 * Star;
    // The id has a digit for the bloodline, and one for the level.
    static constexpr int idOf(Blood blood, int level) { return blood * 10 + level; }
    // A horse for `openWith`
    static std::string atRest(Blood blood, int level, int exp) {
        return fillText("{ id = {0}, exp = {1} }, ", {to_str(idOf(blood, level)), to_str(exp)});
    }
    // The server adds the experience that the horse gains from the time `since` on.
    static std::string inTraining(Blood blood, int level, int exp, const char* since = "now()") {
        return fillText("{ id = {0}, exp = {1}, since = {2} }, ", {to_str(idOf(blood, level)), to_str(exp), since});
    }
    static constexpr const char* WithoutGain = "now() + 9999";  // as `since`: the horse gains nothing during the test

    // Opens the stable, which then shows the first of these horses.
    void openWith(const std::string& horses, const std::string& more = "") {
        open("HorseDialog", "player.stable.horses = {" + horses + "} " + more);
        stage.run(0.3f);
    }
    // Chooses another horse, by the name of its bloodline.
    void showHorse(const char* blood) {
        tapBriefly(ListHorses);
        tapBriefly(blood);
    }
    // Unlike `tap`, this doesn't wait until all replies have arrived.
    void tapBriefly(const char* name, float seconds = 0.4f) {
        stage.tap(name);
        stage.run(seconds);
    }
    void tapOk(float seconds = 0.4f) { tapBriefly("OK", seconds); }
    // Lets the shown horse inspire the others. The stable shows this within a second.
    void inspire() {
        tapBriefly("Inspire");
        tapOk(1.5f);
    }
    // Begins automatic rushes, one after each second.
    void beginAutoRush(const char* count) {
        tapBriefly("Auto rush");
        const CCPoint numberOfRushes{400, 260};
        stage.tap(numberOfRushes);
        stage.type(count);
        tapBriefly("Confirm");
        tapOk();
    }
    // The reply to a rush of Grey wind, without luck. `exp` is his new experience.
    static std::string sendsRush(uint64_t exp, uint32_t horse = idOf(Grey, 2)) {
        return sends(S_2_C_HORSE_TRAIN_RUSH, Packet_S2C_HorseTrainRush{.unknown0 = horse, .exp = exp, .rate = 1});
    }
    // `expect` can't find these texts, because the middle of their wide boxes is outside the screen.
    void expectInBiography(std::initializer_list<const char*> values) {
        for (const char* value : values) EXPECT_EQ(std::ranges::count(stage.texts(), value), 1) << value;
    }
    static constexpr char StarFrame[] = "d997_1.png", LitStar[] = "d997_2.png";
    static long timesShown(const std::string& picture) {
        return std::ranges::count_if(Stage::items(), [&](const Screen::Item& item) {
            return item.visible && item.node->pictureName() == picture;
        });
    }
    static uint32_t gold() { return G::charInfo.gold; }
    static int32_t fightForce() { return CCDataTools::resetFormationPower(); }
    int32_t forceOnServer() { return std::stoi(stage.atServer("playerForce()")); }
};

TEST_F(Stable, ShowsTheHorsesValues) {
    openWith(atRest(Grey, 2, 250), "player.gold = 4321 sendCharacter()");
    expect({"Grey wind", "50/100"});  // he has two stars, and half of the experience for the third
    EXPECT_EQ(timesShown(LitStar), 2);
    expect({"L.atk", "+22", "+23"});                // attack with two stars (20 + 2), and with the third
    expect({"Food up", "+2%", "Lead", "+10"});      // the bonuses of level 2
    expect({"At rest", "Places 0/1", "Left: 40"});  // the training places, and the rushes left today
    expect({"4321"});                               // the player's gold
}

TEST_F(Stable, AHorseCanBeTrainedOnlyAfterThePlayerUnlocksIt) {
    openWith(atRest(Grey, 2, 250));  // is trained enough to unlock Red
    showHorse("Red");
    tapBriefly("Train");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_HorseTrain>());
    tapBriefly(Unlock, 1.5f);
    expect({"The horse is yours!"});
    tapBriefly("Train");
    expect({"The training has begun.", "In training", "Places 1/1"});
}

TEST_F(Stable, OnlyTheFirstTrainingRushOfTheDayIsFree) {
    openWith(inTraining(Red, 1, 0));
    const uint32_t before = gold();
    for (const uint32_t paid : {0, 5, 5 + 10}) {
        tapBriefly("Rush");
        tapOk();
        EXPECT_EQ(before - gold(), paid);
        expect({"CCProgress"});  // the wait indicator, until the stable has loaded the horses again
        stage.run(1.6f);
    }
    expect({"Left: 37"});  // of 40 rushes a day
}

TEST_F(Stable, EveryThirdTrainingRushBringsTwiceTheExperience) {
    openWith(inTraining(Red, 1, 0));
    for (const char* gained : {"Experience +60", "Experience +60", "Experience +120 (luck x2)"}) {
        tapBriefly("Rush");
        tapOk();
        expect({gained});
        stage.run(1.6f);  // until the wait indicator has disappeared
    }
}

TEST_F(Stable, EachRushRaisesTheHourlyExperienceFromTraining) {
    openWith(inTraining(Red, 1, 0));
    expect({"An hour: 720 + 0"});  // 10 experience a minute, and 20% more because of the large city
    tapBriefly("Rush");
    tapOk(2);                        // until the stable has loaded the horses again
    expect({"An hour: 720 + 120"});  // 2 more a minute
}

TEST_F(Stable, AchievementsBringAHorseInTrainingMoreExperience) {
    openWith(atRest(Grey, 2, 0));
    EXPECT_FALSE(stage.shows("By achievements: 1140"));
    tapBriefly("Train");
    expect({"By achievements: 1140"});  // in an hour: 0.6 for each of the player's 1900 achievement points
}

TEST_F(Stable, AHorseWithAllStarsCanLevelUp) {
    openWith(atRest(Red, 0, 3 * 50));  // all stars of level 0
    EXPECT_EQ(timesShown(StarFrame), 3);
    expect({"All stars", "--"});  // no attribute grows with another star
    tapBriefly("Level up");
    EXPECT_EQ(G::s_horseId, idOf(Red, 1));
    expect({"The horse has gained a level!"});
    expect({"0/100", "d1001_1.png"});  // the picture shows level 1
}

TEST_F(Stable, AHorseThatLacksAStarCannotLevelUp) {
    openWith(atRest(Grey, 2, AllStars - 1));
    tapBriefly("Level up");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_HorseLevelUp>());
}

TEST_F(Stable, AHorseSelectedAfterTappingTheShowButtonIsSharedInTheChat) {
    openWith(atRest(Grey, 2, 250) + atRest(Red, 1, 0));
    tapBriefly("Show");
    showHorse("Red");
    tapBriefly("Area");
    EXPECT_EQ(stage.lastSent<Packet_C2S_ShowHorse>().blood, Red);
    EXPECT_EQ(stage.lastSent<Packet_C2S_ShowHorse>().channel, ChatChannel::Area);
    EXPECT_FALSE(stage.shows("Show it to"));  // the list of channels has closed
}

TEST_F(Stable, ALockedHorseCannotBeSharedInTheChat) {
    openWith(atRest(Grey, 2, 250));  // his only horse. The others are locked.
    tapBriefly("Show");
    expect({"Show it to"});
    showHorse("Red");
    EXPECT_FALSE(stage.shows("Show it to"));
}

// Checks the sample server, on which other tests rely.
TEST_F(Stable, AnInspirationSpeedsUpTrainingEvenIfItEndsBeforeTheExperienceIsAdded) {
    // Returns the experience from ten minutes of training. For the first five, a horse of `blood` inspires the others.
    const auto trainInspiredBy = [this](int blood) {
        stage.server("player.stable.horses = {" + inTraining(Grey, 3, 0) +
                     "} player.stable.inspired = " + to_str(blood) + " player.stable.inspiredUntil = now() + 300");
        Clock::advance(600);
        arrives(sendsHorses);
        return std::stoi(stage.atServer("player.stable.horses[1].exp"));
    };
    const int nobody = 0;
    EXPECT_GT(trainInspiredBy(Red), trainInspiredBy(nobody));
}

TEST_F(Stable, TheFightForceRisesWhenAHorseLevelsUp) {
    openWith(atRest(Grey, 2, 250));
    const int32_t before = fightForce();
    arrives("player.stable.horses[1].id = " + to_str(idOf(Grey, 3)) + " " + sendsHorses);
    stage.run(0.3f);
    EXPECT_GT(fightForce(), before);
    EXPECT_EQ(fightForce(), forceOnServer());
}

TEST_F(Stable, AHorsesNewStarRaisesTheFightForceEvenIfTheStableClosesAtOnce) {
    openWith(inTraining(Grey, 2, 250));
    beginAutoRush("1");  // brings 60 experience, and so the third star
    expect({ForceNotice});
    stage.run(0.8f);  // until the buttons are visible again
    tapBriefly("Leave");
    EXPECT_FALSE(stage.shows("HorseDialog"));
    EXPECT_EQ(fightForce(), forceOnServer());
}

TEST_F(Stable, TrainingRaisesTheFightForceEvenIfTheStableIsClosed) {
    stage.server("player.stable.horses[1].since = now()");  // the training begins
    const int32_t before = fightForce();
    Clock::advance(3600);
    stage.settle();
    EXPECT_GT(fightForce(), before);
    EXPECT_EQ(fightForce(), forceOnServer());
}

TEST_F(Stable, APlayerWithoutHorsesSeesTheFirstHorseToUnlock) {
    openWith("");
    expect({"Main building 160", "0/50"});  // the condition, and the experience for the first star
}

TEST_F(Stable, TheFirstHorseCanBeUnlockedFromMainBuilding160On) {
    openWith("");
    G::buildings[0]->level = 159;
    tapBriefly(Unlock);
    expect({"You cannot tame this horse yet."});
    G::buildings[0]->level = 160;
    tapBriefly(Unlock);
    expect({"The horse is yours!"});
}

TEST_F(Stable, AHorseWhoseConditionIsNotMetCannotBeUnlocked) {
    openWith("");
    showHorse("Dusk");  // needs a trained Red horse
    tapBriefly(Unlock);
    expect({"You cannot tame this horse yet."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_HorseUnLock>());
}

TEST_F(Stable, ATapBesideTheListOfHorsesClosesIt) {
    openWith("");
    tapBriefly(ListHorses);
    const CCPoint inEmptyPartOfList{400, 60}, besideList{100, 400};
    stage.tap(inEmptyPartOfList);
    EXPECT_TRUE(stage.shows("CCHorseListDialog"));
    stage.tap(besideList);
    EXPECT_FALSE(stage.shows("CCHorseListDialog"));
}

TEST_F(Stable, AHorseCannotBeUnlockedBeforeTheRequiredHorseIsTrainedEnough) {
    // Red needs a Grey horse of level 1 with three stars, or of a higher level.
    const struct {
        Blood blood;
        int level;
        uint64_t exp;
        bool canUnlockRed;
    } cases[] = {{Grey, 1, 3 * Star - 1, false},
                 {Grey, 1, 3 * Star, true},
                 {Grey, 2, 0, true},
                 {Grey, 0, 900, false},
                 {Dusk, 1, 900, false}};
    for (const auto& [blood, level, exp, canUnlockRed] : cases) {
        G::s_horseInfo.horses = {{.horseId = uint32_t(idOf(blood, level)), .exp = exp}};
        EXPECT_EQ(Horses::isUnlockHorse(idOf(Red, 0)), canUnlockRed) << idOf(blood, level) << " with " << exp;
    }
}

// An hour of training brings 0.6 experience for each of the first 3000 points, 1.2 for each of the next 2000, and 3 for
// each one above. The game rounds the sum down.
TEST_F(Stable, ManyAchievementPointsBringMoreTrainingExperiencePerPoint) {
    for (const auto& [points, gain] :
         {std::pair{1500u, 900}, {3001u, 1800 + 1}, {5000u, 1800 + 2400}, {6000u, 4200 + 3000}}) {
        G::s_horseInfo.achieveNum = points;
        EXPECT_EQ(Horses::getAchieveNum(), gain);
    }
}

// A mistake in the table must not lead to a division by zero.
TEST_F(Stable, AHorseWhoseStarsNeedNoExperienceCannotBeTrained) {
    openWith(atRest(Grey, 1, 3 * Star));  // these three stars would unlock Red
    const CCXMLData entry = CCDataTools::getHorseCfgByIdent(idOf(Grey, 1));
    entry.overwrite("starExp", "0");
    EXPECT_FALSE(Horses::isUnlockHorse(idOf(Red, 0)));  // the game can't count the stars any more
    tapBriefly("Train");
    expect({"This horse can go no further."});
    entry.restoreTable();
}

TEST_F(Stable, TheRushButtonRefusesAHorseThatIsNotInTraining) {
    openWith(atRest(Grey, 2, 0));
    tapBriefly("Rush");
    expect({"This horse is not in training."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_HorseTrainRush>());
}

TEST_F(Stable, ATrainingRushWithoutEnoughGoldIsRefused) {
    openWith(inTraining(Grey, 2, 0), "player.stable.rushes = 2");
    G::charInfo.gold = 9;  // the third rush costs 10
    tapBriefly("Rush");
    expect({"You have not enough gold."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_HorseTrainRush>());
    G::charInfo.gold = 10;
    tapBriefly("Rush");
    expect({"Rush this horse for 10 gold?", "An hour's gain grows by 120, up to 3000."});  // by 2 a minute, up to 50
    tapOk();
    EXPECT_TRUE(stage.hasSent<Packet_C2S_HorseTrainRush>());
}

TEST_F(Stable, NoRushIsPossibleWhenNoneAreLeftToday) {
    openWith(inTraining(Grey, 2, 0), "player.stable.rushes = 40");
    expect({"An hour: 720 + 3000Max"});  // rushes can't raise this any further
    for (const char* button : {"Rush", "Auto rush"}) {
        tapBriefly(button);
        expect({"No rushes are left today."});
        EXPECT_FALSE(stage.shows("OneKeyTrain"));  // the dialog for automatic rushes
        stage.run(4);                              // until the message has disappeared
    }
    EXPECT_FALSE(stage.hasSent<Packet_C2S_HorseTrainRush>());
}

TEST_F(Stable, ASecondHorseCanTrainAfterThePlayerBuysATrainingPlace) {
    openWith(atRest(Red, 1, 0) + inTraining(Grey, 2, 0), "grant(Gold, 1000)");
    tapBriefly("Train");
    expect({"No training place is free."});
    const uint32_t before = gold();
    tapBriefly(BuyPlace);
    tapOk();
    expect({"You have one more training place."});
    EXPECT_EQ(before - gold(), 1000u);  // the price of the second place
    tapBriefly("Train");
    expect({"Places 2/2"});
}

TEST_F(Stable, AThirdHorseCanTrainFromMainBuilding190On) {
    openWith(atRest(Dusk, 1, 0) + inTraining(Red, 1, 0) + inTraining(Grey, 2, 0), "player.stable.places = 2");
    G::buildings[0]->level = 189;
    tapBriefly("Train");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_HorseTrain>());
    stage.run(0.6f);  // until the next tap no longer counts as part of a double tap
    G::buildings[0]->level = 190;
    tapBriefly("Train");
    expect({"Places 3/3"});
}

TEST_F(Stable, TheSecondTrainingPlaceNeedsMainBuilding175) {
    openWith(atRest(Grey, 2, 0));
    G::buildings[0]->level = 174;
    tapBriefly(BuyPlace);
    expect({"The second place needs main building 175."});
    G::buildings[0]->level = 175;
    tapBriefly(BuyPlace);
    expect({"Buy a training place for 1000 gold?"});
}

TEST_F(Stable, ATrainingPlaceCannotBeBoughtWithoutEnoughGold) {
    openWith(atRest(Grey, 2, 0), buysPlace);  // the next place costs 2500 gold
    G::charInfo.gold = 2499;
    tapBriefly(BuyPlace);
    expect({"Buy a training place for 2500 gold?"});
    tapOk();
    expect({"You have not enough gold for a place."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_HorseBuyTrainNum>());
    G::charInfo.gold = 2500;
    tapBriefly(BuyPlace);
    tapOk();
    EXPECT_TRUE(stage.hasSent<Packet_C2S_HorseBuyTrainNum>());
}

TEST_F(Stable, OnlyTwoTrainingPlacesCanBeBought) {
    openWith(atRest(Grey, 2, 0));
    G::s_horseInfo.buyTrainNum = 2;
    tap(BuyPlace);
    expect({"You have all training places."});
}

TEST_F(Stable, AutomaticTrainingRushesNeedVipLevel6) {
    for (const uint8_t vip : {5, 6}) {
        G::accinfo.vipLevel = vip;
        openWith(inTraining(Grey, 2, 0));
        EXPECT_EQ(stage.shows("Auto rush"), vip == 6);
        closeScreens();
    }
}

TEST_F(Stable, AutomaticTrainingRushesStopWhenTheGoldIsSpent) {
    openWith(inTraining(Grey, 2, 0), "player.gold = 5 sendCharacter()");
    beginAutoRush("9");
    stage.run(4);
    expect({"Leave", "Left: 38"});  // the first rush is free, and the second has cost 5 gold
}

TEST_F(Stable, AutomaticTrainingRushesStopAfterTheChosenNumber) {
    openWith(inTraining(Grey, 2, 0));
    expect({"Left: 40"});
    beginAutoRush("2");
    EXPECT_FALSE(stage.shows("Leave"));  // the buttons are hidden meanwhile
    stage.run(4);
    expect({"Leave", "Left: 38"});
}

TEST_F(Stable, TheHaltButtonStopsAutomaticTrainingRushes) {
    openWith(inTraining(Grey, 2, 0));
    expect({"Left: 40"});
    beginAutoRush("9");
    tapBriefly("Halt", 4);
    expect({"Leave"});     // this button is hidden during the rushes
    expect({"Left: 39"});  // only one rush has taken place
}

TEST_F(Stable, AutomaticTrainingRushesStopWhenTheHorseHasAllStars) {
    openWith(inTraining(Grey, 2, AllStars - 50));
    beginAutoRush("9999999999");  // the game lowers this to the number of rushes left
    expect({"Experience +50"});   // a rush normally brings 60
    stage.sent.clear();
    stage.run(3);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_HorseTrainRush>());
    expect({"All stars", "Leave"});
    tapBriefly("Auto rush");
    expect({"This horse can go no further."});
}

// A rush also speeds up the training of the other horses, by 2 experience a minute.
TEST_F(Stable, AHorseWithAllStarsCanStillRush) {
    openWith(inTraining(Grey, 2, AllStars));
    expect({"All stars", "An hour: 720 + 0", "Left: 40"});  // 12 a minute, and nothing from rushes yet
    tapBriefly("Rush");
    tapOk(2);  // until the stable has loaded the horses again
    expect({"An hour: 720 + 120", "Left: 39"});
}

TEST_F(Stable, AHorseOfLevel3CannotLevelUp) {
    openWith(atRest(Red, 3, AllStars));
    tapBriefly("Level up");
    expect({"This horse can go no further."});
}

TEST_F(Stable, AWeakerHorseCannotInspireWhileAStrongerInspirationLasts) {
    openWith(atRest(Red, 3, AllStars) + atRest(Grey, 3, AllStars));
    inspire();
    expect({"Inspired +25%"});  // by Red
    showHorse("Grey");
    tapBriefly("Inspire");
    expect({"A stronger inspiration is running."});
}

TEST_F(Stable, AStrongerInspirationReplacesAWeakerOne) {
    openWith(atRest(Grey, 3, AllStars) + atRest(Red, 3, AllStars));
    inspire();
    expect({"Inspired +15%"});  // by Grey
    showHorse("Red");
    tapBriefly("Inspire");
    expect({"A weaker inspiration ends."});
    tapOk(1.5f);
    expect({"Inspired +25%"});  // by Red
}

TEST_F(Stable, AHorseCanInspireAgainBeforeItsInspirationEnds) {
    openWith(atRest(Red, 3, AllStars));
    inspire();
    inspire();
    EXPECT_EQ(stage.timesSent<Packet_C2S_HorseInspire>(), 2);
}

TEST_F(Stable, AnInspirationEndsAfterAnHour) {
    openWith(atRest(Red, 3, AllStars));
    inspire();
    expect({"Inspired +25%"});
    Clock::advance(3600);
    stage.run(1.1f);  // the stable looks at the time every second
    EXPECT_FALSE(stage.shows("Inspired +25%"));
    EXPECT_EQ(G::s_horseInspire.blood, 0u);  // no horse inspires the others any more
}

// The stable only watches the time of an inspiration while it shows a horse that can inspire. Dusk can't.
TEST_F(Stable, AWeakerInspirationIsOfferedAfterTheStrongerOneHasEndedUnnoticed) {
    openWith(atRest(Dusk, 1, 0) + atRest(Grey, 3, AllStars));
    arrives(sends(S_2_C_HORSE_INSPIRE, Packet_S2C_HorseInspire{Red, uint32_t(Clock::now() + 5)}));
    stage.run(10);
    tapBriefly(ListHorses, 0.2f);
    tapBriefly("Grey", 0.2f);
    tapBriefly("Inspire", 0.1f);  // within a second, before the stable looks at the time
    EXPECT_FALSE(stage.shows("A stronger inspiration is running."));
    expect({"Inspire the stable for 0 gold?"});  // the first inspiration or rush of the day is free
}

TEST_F(Stable, TheOpenStableShowsTheExperienceGainedByTraining) {
    openWith(inTraining(Grey, 2, 150, WithoutGain));
    arrives("player.stable.horses[1].exp = 360");
    stage.run(30);                          // the stable requests the horses every 30 seconds
    expect({"Experience +210", "60/100"});  // 360 - 150, and 360 without three whole stars
}

TEST_F(Stable, AChangeIsShownAtOnceEvenIfTheLastUpdateArrivedWhileALockedHorseWasShown) {
    openWith(inTraining(Grey, 2, 150, WithoutGain));
    showHorse("Red");  // is still locked
    stage.run(30);     // the stable requests the horses every 30 seconds
    showHorse("Grey");
    expect({"Places 1/1"});
    arrives(buysPlace + sendsHorses);
    stage.run(0.3f);
    expect({"Places 1/2"});
}

TEST_F(Stable, TheTotalsButtonShowsTheSumOfAllHorsesBonuses) {
    openWith(atRest(Grey, 2, 2 * Star) + atRest(Dusk, 1, AllStars));
    tapBriefly("Totals");
    expect({"+67", "+42"});                                // two attributes: Grey 22 + Dusk 45, and Grey 16 + Dusk 26
    expect({"+25"});                                       // 10 + 15 leadership
    expect({"+5%", "Food up"});                            // 2% + 3% more food
    expect({"Owned", "2", "Wild", "Places"});              // the player owns two of the three bloodlines
    EXPECT_EQ(std::ranges::count(stage.texts(), "1"), 2);  // one wild horse, and one training place
}

// The class and the quality belong to the bloodline. Grey is a good D class, and Dusk a legendary A class.
TEST_F(Stable, TheBiographyShowsTheGradeStarsAndClassOfTheChosenHorse) {
    openWith(atRest(Grey, 2, 2 * Star) + atRest(Dusk, 1, AllStars));
    tapBriefly("Biography");
    expectInBiography({"2 grade/3 grade", "2 stars", "D class", "Good"});
    EXPECT_TRUE(stage.mentions("Swift and steady."));  // the biography itself
    tapBriefly("Dusk");
    expectInBiography({"1 grade/3 grade", "5 stars", "A class", "Legendary"});
    tapBriefly("Grey");
    expectInBiography({"2 grade/3 grade", "2 stars"});
}

TEST_F(Stable, TheBiographyOfALockedHorseCannotBeOpened) {
    openWith(atRest(Grey, 2, 2 * Star));
    tapBriefly("Biography");
    tapBriefly("Dusk");
    expectInBiography({"2 grade/3 grade", "Good"});  // still those of Grey wind
}

TEST_F(Stable, ADoubleTapOnTheTrainButtonDoesNotEndTheTraining) {
    openWith(atRest(Grey, 2, 250));
    const CCPoint button = stage.placeOf("Train");
    stage.tap(button);
    stage.run(0.4f);
    stage.tap(button);
    stage.settle();
    expect({"In training"});
}

TEST_F(Stable, ASecondInspirationCannotBeRequestedBeforeTheReplyToTheFirst) {
    openWith(atRest(Red, 3, AllStars), "unanswered(C_2_S_HORSE_INSPIRE)");
    tapBriefly("Inspire");
    tapOk();
    arrives(sendsHorses);  // closes the wait indicator, which covers the buttons
    stage.run(0.2f);
    tapBriefly("Inspire");
    tapOk();
    EXPECT_EQ(stage.timesSent(C_2_S_HORSE_INSPIRE), 1);
}

TEST_F(Stable, AfterAPurchaseTheNextTrainingPlaceShowsItsHigherPrice) {
    openWith(atRest(Grey, 2, 0), "grant(Gold, 1000)");
    stage.server("unanswered(C_2_S_HORSE_INFO)");  // this reply would also contain the number of places
    tapBriefly(BuyPlace);
    expect({"Buy a training place for 1000 gold?"});
    tapOk();
    tapBriefly(BuyPlace);
    expect({"Buy a training place for 2500 gold?"});
}

TEST_F(Stable, AHorseNeverLooksLockedAfterLevellingUp) {
    openWith(atRest(Grey, 1, AllStars));
    stage.tap("Level up");
    for (int i = 0; i < 60; ++i) {
        stage.frame();
        ASSERT_FALSE(stage.shows(Unlock)) << i;
    }
    EXPECT_EQ(G::s_horseId, idOf(Grey, 2));  // he has reached the next level
}

TEST_F(Stable, AHorseDoesNotLookLockedIfTheReplyToItsLevelUpWasLost) {
    openWith(atRest(Grey, 2, AllStars));
    loseReply(stage, S_2_C_HORSE_LEVEL_UP);
    tapBriefly("Level up", Timeout);  // meanwhile, the stable requests the horses again
    expect({"0/100"});                // the horse has no star on its new level
    EXPECT_FALSE(stage.shows(Unlock));
}

TEST_F(Stable, AutomaticTrainingRushesStopAtTheLastStarEvenIfTheServerIsSlow) {
    openWith(inTraining(Grey, 2, AllStars - 100));  // two rushes bring the last star
    stage.moveServer(2.5);                          // normally, the next rush begins after a second
    beginAutoRush("3");
    stage.run(7);  // long enough for a third rush
    EXPECT_EQ(stage.timesSent(C_2_S_HORSE_TRAIN_RUSH), 2);
}

TEST_F(Stable, ALateReplyToATrainingRushAddsNoExperienceToAnotherHorse) {
    openWith(inTraining(Grey, 2, 50) + atRest(Red, 1, 0), "unanswered(C_2_S_HORSE_TRAIN_RUSH)");
    tapBriefly("Rush");
    tapOk(Timeout);  // until the player can tap again
    showHorse("Red");
    arrives(sendsRush(50 + 60));
    stage.run(0.3f);
    expect({"0/100"});  // the experience of the red horse
    EXPECT_EQ(CCDataTools::getHorseInfoByIdent(idOf(Grey, 2))->exp, 50u + 60);
}

TEST_F(Stable, TheHorsesAppearEvenIfTheFirstReplyIsLost) {
    loseReply(stage, S_2_C_HORSE_INFO);
    openWith(atRest(Grey, 2, 150));
    EXPECT_FALSE(stage.shows("50/100"));
    stage.run(31);  // the stable requests the horses every 30 seconds
    expect({"50/100"});
}

TEST_F(Stable, TheStableCanBeLeftAfterUnexpectedReplies) {
    openWith(atRest(Grey, 2, 250));
    const uint32_t unknownHorse = 999, unknownBlood = 77, noHorse = 0;
    for (const std::string& reply :
         {sends(S_2_C_HORSE_LEVEL_UP, Packet_S2C_HorseLevelUp{.newHorseId = unknownHorse}), sendsRush(70, noHorse),
          sends(S_2_C_HORSE_UNLOCK, Packet_S2C_HorseUnLock{}),
          sends(S_2_C_HORSE_INSPIRE, Packet_S2C_HorseInspire{.blood = unknownBlood, .endTime = 4'000'000'000})}) {
        arrives(reply);
        stage.run(2);
    }
    expect({"50/100"});  // the experience of Grey wind has not changed
    tapBriefly("Leave");
    EXPECT_FALSE(stage.shows("HorseDialog"));
}

// The late answer to an earlier request raises the price while the question is open. The game must ask again instead of
// paying the new price.
TEST_F(Stable, APriceThatRisesBeforeThePlayerConfirmsItMustBeConfirmedAgain) {
    openWith(inTraining(Grey, 2, 0), "unanswered({ C_2_S_HORSE_TRAIN_RUSH, C_2_S_HORSE_BUY_TRAIN_NUM })");
    const struct {
        const char* button;
        uint32_t request;
        std::string lateAnswer;
        const char *question, *newQuestion;
    } cases[] = {{"Rush", C_2_S_HORSE_TRAIN_RUSH, "player.stable.rushes = 1 " + sendsRush(60),
                  "Rush this horse for 0 gold?", "Rush this horse for 5 gold?"},
                 {BuyPlace, C_2_S_HORSE_BUY_TRAIN_NUM, buysPlace + "send(S_2_C_HORSE_BUY_TRAIN_NUM, u32(1))",
                  "Buy a training place for 1000 gold?", "Buy a training place for 2500 gold?"}};
    for (const auto& [button, request, lateAnswer, question, newQuestion] : cases) {
        tapBriefly(button);
        tapOk(Timeout);  // until the player can tap again
        tapBriefly(button);
        expect({question});
        arrives(lateAnswer);
        stage.run(0.2f);
        tapOk();
        expect({newQuestion});
        EXPECT_EQ(stage.timesSent(request), 1);
        tapBriefly("Cancel");
    }
}

TEST_F(Stable, TheExperienceFromATrainingRushIsAnnouncedOnlyOnce) {
    dontAskAgain(CostNotice::HorseRush);
    openWith(inTraining(Grey, 2, 0, WithoutGain));
    stage.moveServer(0.5);
    // The reply to a rush and the list of horses both contain the new experience. The stable requests this list every
    // 30 seconds. The player rushes just before, so both are on their way at the same time.
    stage.sent.clear();
    for (int i = 0; i < 31 * 60 && !stage.timesSent(C_2_S_HORSE_INFO); ++i) stage.frame();
    stage.run(29.7f);
    stage.sent.clear();
    tapBriefly("Rush", 1.2f);
    ASSERT_EQ(stage.timesSent(C_2_S_HORSE_INFO), 1);
    EXPECT_EQ(std::ranges::count(stage.texts(), "Experience +60"), 1);  // a rush brings 60
}

TEST_F(Stable, TheInspireButtonAppearsWhenTheHorseGetsItsLastStar) {
    openWith(inTraining(Grey, 3, AllStars - 50, WithoutGain));
    EXPECT_FALSE(stage.shows("Inspire"));
    stage.moveServer(0.5);  // The button must appear before the game has loaded the list of horses again.
    beginAutoRush("9");
    for (int i = 0; i < 180 && !stage.shows("Leave"); ++i) stage.frame();  // is hidden until the rushes stop
    expect({"Leave", "Inspire"});
    tapBriefly("Inspire");                       // this button was called "Rush" before
    expect({"Inspire the stable for 5 gold?"});  // only the first rush or inspiration of the day is free
}

}  // namespace
