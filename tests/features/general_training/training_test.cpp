// Tests the training, rewards, skills and bonds of generals, and "insight", which raises a general to his next level
// for merit or gold.
#include <algorithm>

#include "features/general_training/CCGeneralLinkPanle.h"
#include "features/general_training/CCGeneralsPanel.h"
#include "net/messages/campaign.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/general_training.h"
#include "net/messages/items.h"
#include "net/messages/soldiers.h"
#include "net/Until.h"
#include "state/CCDataUitls.h"
#include "state/GlobelValue.h"
#include "state/items.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct TrainDialog : PlayerTest {
    TrainDialog() { setMainBuilding(100); }  // generals of this level or above can't train
    void setMainBuilding(int level) { G::buildings[0]->level = uint16_t(level); }
    SGeneralInfo& first() { return *G::generalList.front(); }
    int64_t secondsLeft(SGeneralInfo& general) { return general.trainTimeLeft.left(); }
    bool isTraining(size_t placeInTheList) { return secondsLeft(*G::generalList[placeInTheList]) > 0; }
    // Starts the training, and waits until the next tap on this button no longer counts as part of a double tap.
    void startTraining() {
        tap("Train");
        stage.run(0.6f);
    }

    enum Time : uint8_t { EightHours = 3, TwelveHours };
    enum Effort : uint8_t { Easy = 1, Steady };
    static constexpr uint32_t Price = 500;  // in silver, for 8 hours of easy training
    static constexpr int Places = 4;        // so many generals of the newcomer can train at the same time
    static constexpr int MostPlaces = 30;   // so many places can be bought
    static constexpr const char* QuestionBeforeAStop = "He has not finished yet. Shall he stop?";

    static constexpr CCPoint FirstGeneral{71, 390}, AnotherGeneral{71, 210};  // in the list at the left
    // In the dialog that trains many generals
    static constexpr CCPoint SelectAll{120, 309}, SelectSecond{220, 259};
};

TEST_F(TrainDialog, LongerAndHarderTrainingCostsMoreSilver) {
    open("CCTrainDialog");
    expect({"8 hours", "500"});  // the time and its price
    expect({"Easy", "0"});       // the effort and its price
    tap("8 hours");              // changes to the next longer time
    tap("Easy");                 // changes to the next harder effort
    expect({"12 hours", "1000"});
    expect({"Steady", "2000"});
    EXPECT_FALSE(stage.shows("Gold"));  // the currency of harder training
}

TEST_F(TrainDialog, HardTrainingCosts5Gold) {
    open("CCTrainDialog");
    tap("Easy");
    tap("Steady");
    expect({"Hard", "Gold", "5"});
    G::charInfo.gold = 4;
    tap("Train");
    expect({"You do not have enough gold"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_AddTrainGeneral>());
    stage.run(0.6f);  // until the next tap no longer counts as part of a double tap
    G::charInfo.gold = 5;
    tap("Train");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_AddTrainGeneral>());
}

TEST_F(TrainDialog, TheExperienceOfAGeneralIsShownWithWhatHisNextLevelNeeds) {
    first().level = 50, first().exp = 1234;
    open("CCTrainDialog");
    expect({"1234", "2500000"});  // the next level needs 1000 * 50²
}

TEST_F(TrainDialog, AGeneralTrainsForTheChosenTime) {
    open("CCTrainDialog");
    tap("8 hours");  // changes to 12 hours
    tap("Easy");     // changes to "Steady"
    tap("Train");
    const auto sent = stage.lastSent<Packet_C2S_AddTrainGeneral>();
    EXPECT_EQ(sent.timeType, TwelveHours);
    EXPECT_EQ(sent.intensity, Steady);
    EXPECT_NEAR(secondsLeft(first()), 12 * 3600, 1);
}

TEST_F(TrainDialog, TheDialogCountsDownTheTimeLeft) {
    open("CCTrainDialog");
    tap("Train");
    first().trainTimeLeft.value = 3 * 3600;
    stage.run(2);
    expect({"02:59:58"});
}

TEST_F(TrainDialog, ATrainingGeneralTakesOneOfTheTrainingPlaces) {
    open("CCTrainDialog");
    expect({"0/4"});
    startTraining();
    expect({"1/4"});
}

TEST_F(TrainDialog, TheTimeAndTheEffortCannotBeChangedDuringTheTraining) {
    open("CCTrainDialog");
    startTraining();
    tap("8 hours");  // before the training, this would have changed the time to 12 hours
    EXPECT_FALSE(stage.shows("12 hours"));
    tap("Easy");
    EXPECT_FALSE(stage.shows("Steady"));
}

TEST_F(TrainDialog, StoppingATrainingMustBeConfirmed) {
    open("CCTrainDialog");
    startTraining();
    tap("Stop");
    expect({QuestionBeforeAStop});
    EXPECT_GT(secondsLeft(first()), 0);
    tap("OK");
    EXPECT_EQ(secondsLeft(first()), 0);
    expect({"Train"});
}

TEST_F(TrainDialog, ADoubleTapOnTheTrainButtonDoesNotStopTheTraining) {
    open("CCTrainDialog");
    tap("Train");
    tap("Stop");  // the second tap of the double tap meets this button, which has replaced "Train"
    EXPECT_FALSE(stage.shows(QuestionBeforeAStop));
    tap("Stop");  // a third tap isn't part of the double tap
    expect({QuestionBeforeAStop});
}

// A second finger rests on another general, and lifts while the question is open.
TEST_F(TrainDialog, OnlyTheGeneralForWhomThePlayerWasAskedStopsHisTraining) {
    open("CCTrainDialog");
    tap("Train");
    tap(AnotherGeneral);
    tap("Train");
    tap(FirstGeneral);
    stage.touchDown(AnotherGeneral, 1);
    tap("Stop");
    stage.touchUp(AnotherGeneral, 1);
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_OverGeneralTrain>().generalId, first().generalId);
}

TEST_F(TrainDialog, StoppingATrainingThatHasJustEndedSendsNothing) {
    open("CCTrainDialog");
    startTraining();
    tap("Stop");
    first().trainTimeLeft.start(0);  // the training ends while the question is open
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_OverGeneralTrain>());
}

TEST_F(TrainDialog, TheButtonsForTimeAndEffortSkipChoicesAboveTheVipLevel) {
    G::charInfo.vipLevel = 3;  // too low for "48 hours" and "Merciless"
    open("CCTrainDialog");
    // Each tap changes to the next choice, and after the last one to the first.
    for (const char* time : {"8 hours", "12 hours", "24 hours"}) tap(time);
    for (const char* effort : {"Easy", "Steady", "Hard", "Harsh"}) tap(effort);
    expect({"8 hours", "Easy"});
}

TEST_F(TrainDialog, TheLongestAndHardestTrainingIsFreeFromAHighVipLevelOn) {
    // Players below the VIP level `freeFrom` pay the price in gold. Each tap changes to the next choice.
    const struct {
        int freeFrom;
        std::vector<const char*> taps;
        const char* price;
    } cases[] = {{7, {"8 hours", "12 hours"}, "10"},                // 24 hours
                 {10, {"8 hours", "12 hours", "24 hours"}, "20"},   // 48 hours
                 {11, {"Easy", "Steady", "Hard", "Harsh"}, "20"}};  // a merciless effort
    for (const auto& [freeFrom, taps, price] : cases)
        for (const int vip : {freeFrom - 1, freeFrom}) {
            G::charInfo.vipLevel = uint8_t(vip);
            open("CCTrainDialog");
            for (const char* choice : taps) tap(choice);
            EXPECT_EQ(stage.shows(price), vip < freeFrom) << vip;
            closeScreens();
        }
}

TEST_F(TrainDialog, TheTrainButtonShowsWhyAGeneralCannotTrain) {
    open("CCTrainDialog");
    const struct {
        std::function<void()> prepare;
        const char* answer;
    } cases[] = {
        {[&] { setMainBuilding(first().level); }, "First the main building has to grow"},
        {[&] { G::charInfo.silver = Price - 1; }, "You do not have enough silver"},
        {[&] { G::charInfo.trainSlots = 0; }, "All places are taken. Do you want one more?"},
        {[&] { G::charInfo.landTrainCount = G::charInfo.trainSlots = MostPlaces; },
         "You have all places that there are"},
    };
    for (const auto& [prepare, answer] : cases) {
        const auto player = G::charInfo;
        prepare();
        tap("Train");
        expect({answer});
        if (stage.shows("Cancel")) tap("Cancel");  // closes the question whether he wants another place
        G::charInfo = player;
        setMainBuilding(100);
    }
    EXPECT_FALSE(stage.hasSent<Packet_C2S_AddTrainGeneral>());
    G::charInfo.silver = Price;
    tap("Train");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_AddTrainGeneral>());
}

struct TrainManyDialog : TrainDialog {
    void openIt(const std::string& before = "") {
        open("CCTrainDialog", before);
        tap("Train many");
    }
    static size_t generalsInTraining() { return G::charInfo.landTrainCount; }
};

TEST_F(TrainManyDialog, NobodyTrainsIfNoGeneralIsChosen) {
    openIt();
    tap("Confirm");
    expect({"Nobody is chosen"});
    tap("Not now");
    EXPECT_FALSE(stage.shows("CCAKeyTrainDialog"));
}

TEST_F(TrainManyDialog, OnlyTheChosenGeneralTrains) {
    openIt();
    tap("8 hours");  // changes to 12 hours
    tap("Easy");     // changes to "Steady"
    tap(SelectSecond);
    tap("Confirm");
    expect({"Shall they train for 12 hours? Effort: Steady"});
    tap("OK");
    stage.run(1);
    EXPECT_EQ(stage.lastSent<Packet_C2S_AddTrainGeneral>().timeType, TwelveHours);
    EXPECT_EQ(stage.lastSent<Packet_C2S_AddTrainGeneral>().intensity, Steady);
    EXPECT_FALSE(stage.shows("CCAKeyTrainDialog"));
    for (size_t i = 0; i < G::generalList.size(); ++i) EXPECT_EQ(isTraining(i), i == 1) << i;
}

TEST_F(TrainManyDialog, GeneralsTrainUntilAllTrainingPlacesAreTaken) {
    openIt();
    tap(SelectAll);
    tap("Confirm");
    tap("OK");
    stage.run(1);
    expect({"All places to train are taken.", "4/4"});
    for (size_t i = 0; i < G::generalList.size(); ++i) EXPECT_EQ(isTraining(i), i < Places) << i;
}

TEST_F(TrainManyDialog, GeneralsWhoAlreadyTrainAreLeftOut) {
    open("CCTrainDialog");
    tap("Train");  // the first general
    tap("Train many");
    tap(SelectAll);
    tap("Confirm");
    tap("OK");
    stage.run(1);
    EXPECT_EQ(stage.timesSent<Packet_C2S_AddTrainGeneral>(), Places);  // one request for each place
}

TEST_F(TrainManyDialog, TheSilverIsPaidOncePerGeneral) {
    openIt("player.trainSlots = 20 player.silver = 100000 sendCharacter()");  // enough places for all generals
    tap(SelectAll);
    tap("Confirm");
    tap("OK");
    stage.run(3);  // until the generals have begun one after another
    EXPECT_EQ(generalsInTraining(), G::generalList.size());
    EXPECT_EQ(stage.atServer("player.silver"), to_str(100000 - Price * G::generalList.size()));
}

TEST_F(TrainManyDialog, GeneralsWhoStillWaitKeepTheirEffortEvenIfThePlayerChangesItMeanwhile) {
    openIt();
    tap(SelectAll);
    tap("Confirm");
    // The reply for the first general takes so long that the game lets the player tap again.
    stage.moveServer(Timeout + 1);
    stage.tap("OK");
    stage.run(Timeout);
    stage.tap(AnotherGeneral);  // the first general already trains, so his effort is fixed
    stage.tap("Easy");          // changes to "Steady"
    stage.moveServer(Distance);
    stage.settle();
    EXPECT_EQ(stage.lastSent<Packet_C2S_AddTrainGeneral>().intensity, Easy);
    EXPECT_EQ(generalsInTraining(), size_t(Places));
}

TEST_F(TrainManyDialog, TheTrainingStopsWhenTheSilverRunsOut) {
    const std::string enoughForOne = "player.silver = " + to_str(Price + 100);
    openIt("changesLast = true " + enoughForOne);  // the new amount of silver arrives after the reply
    tap(SelectAll);
    tap("Confirm");
    tap("OK");
    stage.run(1.5f);
    EXPECT_EQ(generalsInTraining(), 1u);
    expect({"You do not have enough silver for all of them"});
}

struct TrainingPlaces : TrainDialog {};

TEST_F(TrainingPlaces, TheFifthPlaceCosts100Gold) {
    open("CCTrainDialog");
    G::charInfo.gold = 99;
    tap("Add place");
    expect({"Another place to train costs ", "100 gold"});
    tap("OK");
    expect({"You do not have enough gold"});
    tap("OK");
    G::charInfo.gold = 100;
    tap("Add place");
    tap("OK");
    expect({"One more general can train now", "0/5"});  // nobody trains in the five places
}

TEST_F(TrainingPlaces, TheVipLevelLimitsHowManyCanBeBought) {
    open("CCTrainDialog");
    const struct {
        int vip, places;
        const char* answer;
    } refusals[] = {{0, 5, "Players of VIP1 can have more than your 5 places"},
                    {9, 25, "Players of VIP10 can have more than your 25 places"},
                    {16, MostPlaces, "You have all places that there are"}};
    for (const auto& [vip, places, answer] : refusals) {
        G::charInfo.vipLevel = uint8_t(vip);
        G::charInfo.trainSlots = uint8_t(places);
        tap("Add place");
        expect({answer});
    }
}

TEST_F(TrainingPlaces, ARefusedPurchaseShowsNoSuccessMessage) {
    const Packet_S2C_AddTrainSoltRes refused{.result = 1, .slots = Places};
    open("CCTrainDialog", on(C_2_S_ADD_TRAIN_SOLT, sends(S_2_C_ADD_TRAINSOLT_RES, refused)));
    tap("Add place");
    tap("OK");
    EXPECT_FALSE(stage.shows("One more general can train now"));
}

// The messages call an insight "sudden flight" or "sudden training".
struct Insight : TrainDialog {
    // Sets how much experience the first general lacks for his next level.
    void setMissingExperience(int32_t missing) {
        first().exp = CCDataUitls::getGeneralLvlUpExp(first().level) - missing;
        stage.server("player.generals[" + std::to_string(first().generalId) + "].exp = " + std::to_string(first().exp));
    }
    // Opens the dialog and trains the first general, because only a general in training can have an insight.
    void openAndTrain() {
        open("CCTrainDialog");
        tap("Train");
        setMissingExperience(240);         // an insight costs 2 merit
        first().reincarnationLevel = 200;  // so that the game doesn't suggest to reincarnate him
    }
    // From now on, the first general has the level for a reincarnation.
    void allowReincarnation() { first().reincarnationLevel = first().level; }
    std::string questionBeforeReincarnation() {
        return first().name.str() + " can be reincarnated now, and begins at level 1 again. Shall he?";
    }

    static constexpr CCPoint ForMerit{676, 131}, ForGold{676, 61};  // the buttons that raise the general by one level
};

TEST_F(Insight, IsRefusedToAGeneralWhoIsNotInTraining) {
    open("CCTrainDialog");
    tap(ForMerit);
    expect({"He is not in training"});
}

TEST_F(Insight, CostsOneMeritFor120Experience) {
    openAndTrain();
    setMissingExperience(12345);
    const int level = first().level;
    G::charInfo.merit = 101;
    tap(ForMerit);
    expect({"You do not have enough merit"});
    expect({"101", "102"});  // the player's merit, and the price: 12345 / 120, rounded down
    G::charInfo.merit = 102;
    tap(ForMerit);
    EXPECT_EQ(first().level, level + 1);
}

TEST_F(Insight, CannotRaiseAGeneralAboveTheLevelOfTheMainBuilding) {
    openAndTrain();
    setMainBuilding(first().level);
    tap(ForMerit);
    expect({"First the main building has to grow"});
}

TEST_F(Insight, RaisesLevelAfterLevelWhileTheFingerStaysOnTheButton) {
    openAndTrain();
    arrives("player.merit = 1000000 sendStocks()");
    stage.moveServer(0.2);
    const int before = first().level;
    stage.touchDown(ForMerit);
    stage.run(2);
    stage.touchUp(ForMerit);
    stage.settle();
    const int reached = first().level;
    EXPECT_GT(reached, before + 2);   // several levels within two seconds
    EXPECT_LE(reached, before + 10);  // each level waits for the reply to the previous one, which takes 0.2 seconds
    stage.run(0.5f);
    EXPECT_EQ(first().level, reached);  // no more levels after the finger has left
}

TEST_F(Insight, KeepsItsCoolDownAfterAReplyWithoutOne) {
    arrives(sends(S_2_C_SUDDLEN_RES, Packet_S2C_SuddlenRes{.coolDown = 90}));
    arrives(sends(S_2_C_SUDDLEN_RES, Packet_S2C_SuddlenRes{}));
    EXPECT_EQ(G::charTimeInfo[Packet_S2C_CharTimeInfo::SuddenTraining].left(), 90);
}

TEST_F(Insight, MustBeConfirmedIfItCostsGold) {
    openAndTrain();
    const int level = first().level;
    const uint32_t gold = G::charInfo.gold;
    tap(ForGold);
    expect({"This insight costs 1 gold. Do you want it?"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_SuddenFlight>());
    tap("OK");
    expect({"Paid with 1 gold"});
    EXPECT_EQ(first().level, level + 1);
    EXPECT_EQ(G::charInfo.gold, gold - 1);
}

TEST_F(Insight, CostsAtMost10Gold) {
    openAndTrain();
    dontAskAgain(CostNotice::SuddenFlight);
    G::allGeneralInfo.goldFlightCount = 10;  // each of these insights has raised the price by one
    G::charInfo.gold = 9;
    tap(ForGold);
    expect({"You do not have enough gold"});
    G::charInfo.gold = 10;
    tap(ForGold);
    expect({"Paid with 10 gold"});
}

TEST_F(Insight, ShowsTheNextPriceEvenIfTheServerSendsTheNewLevelLate) {
    stage.server("changesLast = true");  // the level arrives after the reply
    openAndTrain();
    tap(ForMerit);
    stage.run(0.2f);
    const int32_t missing = CCDataUitls::getGeneralLvlUpExp(first().level) - first().exp;
    expect({to_str(missing).c_str(), to_str(missing / 120).c_str()});  // the experience, and its price in merit
}

TEST_F(Insight, IsCheapAgainIfANewDayBeginsBeforeThePlayerAgrees) {
    openAndTrain();
    G::allGeneralInfo.goldFlightCount = 2;  // each of today's insights has raised the price by one
    tap(ForGold);
    expect({"This insight costs 3 gold. Do you want it?"});
    Until::reached(NewDay);
    tap("OK");
    expect({"Paid with 1 gold"});
    tap(ForGold);
    expect({"This insight costs 2 gold. Do you want it?"});
}

TEST_F(Insight, ADoubleTapPaysForOnlyOneInsight) {
    openAndTrain();
    dontAskAgain(CostNotice::SuddenFlight);
    stage.hasFinger = true;  // the finger is down again when the reply arrives
    stage.tapTwice(ForGold);
    stage.settle();
    EXPECT_EQ(G::allGeneralInfo.goldFlightCount, 1u);
}

TEST_F(Insight, AsksOnlyOnceWhetherToReincarnateTheGeneral) {
    openAndTrain();
    allowReincarnation();
    tap(ForMerit);
    expect({questionBeforeReincarnation().c_str()});
    tap("Cancel");
    const int level = first().level;
    tap(ForMerit);
    EXPECT_EQ(first().level, level + 1);
}

TEST_F(Insight, ReincarnatesTheGeneralInsteadIfThePlayerAgrees) {
    openAndTrain();
    allowReincarnation();
    tap(ForMerit);
    tap("OK");
    EXPECT_EQ(first().reincarnationCount, 1);
    EXPECT_EQ(first().level, 1);
}

TEST_F(Insight, AsksAgainWhenTheGeneralHasTheLevelForHisSecondReincarnation) {
    openAndTrain();
    allowReincarnation();
    tap(ForMerit);
    tap("OK");  // his first reincarnation
    allowReincarnation();
    tap(ForMerit);
    expect({questionBeforeReincarnation().c_str()});
}

TEST_F(Insight, CannotBeUsedWhileTheGeneralIsBeingReincarnated) {
    openAndTrain();
    allowReincarnation();
    tap(ForMerit);    // asks whether to reincarnate him instead
    stage.tap("OK");  // reincarnates him
    tap(ForMerit);    // before the reply
    EXPECT_FALSE(stage.shows(questionBeforeReincarnation()));
    EXPECT_FALSE(stage.hasSent<Packet_C2S_SuddenFlight>());
    EXPECT_EQ(first().reincarnationCount, 1);
}

// The player rewards a general with gifts and silver. This raises his reward level.
struct GeneralRewards : TrainDialog {
    static constexpr CCPoint Meat{292, 130}, Wine{384, 130}, Silver{476, 130}, RewardItem{568, 130}, Help{681, 30};
    static constexpr int MeatOfThePlayer = 8;
    // Returns a script that sets the reward level of all generals, and their experience towards the next one.
    static std::string setsRewards(int level, int exp) {
        return "for _, general in pairs(player.generals) do general.reward = { level = " + to_str(level) +
               ", exp = " + to_str(exp) + " } end ";
    }
    void hold(CCPoint at, float seconds) {
        stage.touchDown(at);
        stage.run(seconds);
        stage.touchUp(at);
        stage.run(0.2f);
    }
    int given() const { return stage.timesSent<Packet_C2S_RewardGeneral>(); }
};

TEST_F(GeneralRewards, TheDialogShowsHowManyGiftsThePlayerHas) {
    open("CCAwardDialog");
    expect({"25", "8", "1", "3"});  // the newcomer's buns, meat, wine and reward items
}

TEST_F(GeneralRewards, TheNextRewardLevelLetsTheGeneralLead50MoreSoldiers) {
    open("CCAwardDialog", setsRewards(2, 475));
    expect({"2", "475/500"});  // the reward level and its experience
    expect({"100", "150"});    // the extra soldiers at this level and at the next
    const int32_t before = first().maxSoldiers;
    tap(Meat);                 // brings 30 experience
    expect({"0/700", "150"});  // the next level begins without experience
    EXPECT_EQ(first().maxSoldiers, before + 50);
}

TEST_F(GeneralRewards, ANewRewardLevelIsCelebratedWithAnAnimation) {
    open("CCAwardDialog", setsRewards(2, 475));
    stage.tap(Meat);  // brings 30 experience. The general lacks 25
    const char* const firstPictureOfTheAnimation = "JYT_01.png";
    EXPECT_TRUE(stage.until([&] { return stage.shows(firstPictureOfTheAnimation); }));
}

TEST_F(GeneralRewards, AMeatThatWasGivenIsNoLongerInStock) {
    open("CCAwardDialog");
    tap(Meat);
    expect({to_str(MeatOfThePlayer - 1).c_str()});
}

TEST_F(GeneralRewards, AShortTouchOfTheMeatButtonGivesOneMeat) {
    open("CCAwardDialog");
    hold(Meat, 0.5f);
    EXPECT_EQ(given(), 1);
}

TEST_F(GeneralRewards, RewardingStopsWhenTheFingerLeavesTheButton) {
    open("CCAwardDialog");
    hold(Meat, 1.5f);
    const int before = given();
    EXPECT_GT(before, 1);
    stage.run(1);
    EXPECT_EQ(given(), before);
}

TEST_F(GeneralRewards, HoldingTheMeatButtonGivesMeatUntilNoneIsLeft) {
    const char* const question = "You have no meat left. Jars hold some. Do you want to open one?";
    open("CCAwardDialog");
    hold(Meat, 5);
    EXPECT_EQ(given(), MeatOfThePlayer);
    expect({question});
    tap("Cancel");
    EXPECT_FALSE(stage.shows(question));  // it has opened only once
}

TEST_F(GeneralRewards, ARewardIsRefusedIfThePlayerLacksSilverOrRewardItems) {
    open("CCAwardDialog");
    G::charInfo.silver = 39999;
    tap(Silver);
    expect({"This takes 40000 silver"});
    constexpr int placeOfRewardItems = 3;  // after buns, meat and wine
    G::g_RewardGeneralResourceInfo.counts[placeOfRewardItems] = 0;
    tap(RewardItem);
    expect({"You have no reward items left"});
    EXPECT_EQ(given(), 0);
    G::charInfo.silver = 40000;
    G::g_RewardGeneralResourceInfo.counts[placeOfRewardItems] = 1;
    tap(Silver), tap(RewardItem);
    EXPECT_EQ(given(), 2);
}

TEST_F(GeneralRewards, APlayerWithoutWineCanOpenJarsToWinSome) {
    open("CCAwardDialog");
    tap(Wine);  // the newcomer's only one
    tap(Wine);
    expect({"You have no wine left. Jars hold some. Do you want to open one?"});
    tap("OK");
    expect({"CCPlayJarDialog"});
    EXPECT_FALSE(stage.shows("CCAwardDialog"));
}

TEST_F(GeneralRewards, AGeneralOfRewardLevel200CannotBeRewarded) {
    open("CCAwardDialog", setsRewards(200, 0));
    expect({"200/200"});  // the level and the highest level
    tap(Silver);
    expect({"He cannot be rewarded any higher"});
    EXPECT_EQ(given(), 0);
}

TEST_F(GeneralRewards, BunsReceivedWhileTheDialogIsOpenAreShownAtOnce) {
    open("CCAwardDialog");
    expect({"25"});  // the newcomer's buns
    arrives("grant(Bun, 300)");
    expect({"325"});
}

TEST_F(GeneralRewards, HoldingTheSilverButtonGivesSilverUntilNoneIsLeft) {
    open("CCAwardDialog");
    // With `changesLast`, the new amount of silver arrives after the reply.
    arrives("local rewards = 2 player.silver = rewards * 40000 sendStocks() changesLast = true");
    hold(Silver, 3);
    EXPECT_EQ(given(), 2);
    expect({"This takes 40000 silver"});
}

TEST_F(GeneralRewards, RewardingStopsIfTheTouchIsCancelled) {
    open("CCAwardDialog");
    stage.touchDown(Meat);
    stage.run(1.5f);
    // Switching the touches off ends this touch without a release. A scene that fades in does the same.
    TouchDispatcher::shared().setEnabled(false), TouchDispatcher::shared().setEnabled(true);
    stage.run(0.2f);
    const int before = given();
    EXPECT_GT(before, 1);
    stage.run(1);
    EXPECT_EQ(given(), before);
}

TEST_F(GeneralRewards, AGeneralCanBeRewardedEvenIfThePreviousOneHasTheHighestRewardLevel) {
    open("CCAwardDialog", "player.generals[" + std::to_string(first().generalId) + "].reward.level = 200");
    expect({"200/200"});
    stage.moveServer(1);
    stage.tap(AnotherGeneral);
    stage.run(0.1f);
    expect({"-/-"});  // the reward level of this general is still on its way
    tap(Meat);
    EXPECT_EQ(given(), 1);
}

TEST_F(GeneralRewards, TheGeneralTappedLastIsShownEvenIfAnotherWasTappedJustBefore) {
    // The experience of each general tells who is shown.
    open("CCAwardDialog", "for id, general in pairs(player.generals) do general.reward = { level = 2, exp = id } end");
    const CCPoint fourthInTheList{71, 90}, thirdInTheList{71, 170};
    stage.tap(fourthInTheList);
    stage.run(0.05f);
    tap(thirdInTheList);
    expect({(to_str(G::generalList[2]->generalId) + "/500").c_str()});
    const std::string name = G::generalList[2]->name.str();
    EXPECT_EQ(std::ranges::count(stage.texts(), name), 2);  // in the list of generals, and above his reward level
}

TEST_F(GeneralRewards, TwoRewardsInQuickSuccessionBothAddExperience) {
    open("CCAwardDialog", setsRewards(2, 0));
    stage.tap(Meat);
    stage.run(0.05f);
    tap(Silver);
    expect({"55/500"});  // 30 for the meat, and 25 for the silver
}

TEST_F(GeneralRewards, HoldingTheHelpButtonOpensTheExplanationOnce) {
    open("CCAwardDialog");
    hold(Help, 1.5f);
    expect({"There are 200 levels."});
    tap("OK");
    EXPECT_FALSE(stage.shows("There are 200 levels."));
}

// The panel raises the skill "Spear Storm" of general 1. The player has 30 cards of this skill, and 40 common cards,
// which fit every skill.
struct SkillCards : TrainDialog {
    SkillCards() { G::charInfo.campaigns = {FortAtNight, FerryInFlames}; }  // the campaigns that he has passed
    static constexpr uint16_t FortAtNight = 10001, FerryInFlames = 10002;   // hard campaigns, which drop cards
    static constexpr const char* CardCount = "30/25";  // a tap on it lists the campaigns that drop the cards
    static constexpr CCPoint PayWithCommonCards{200, 143};
    // Return scripts that change the number of the player's cards of this skill, and of his common cards.
    static std::string setsOwnCards(int count) {
        return "player.skillCards[2][2] = " + to_str(count) + " sendSkillCards()";
    }
    static std::string setsCommonCards(int count) {
        return "player.skillCards[3][2] = " + to_str(count) + " sendSkillCards()";
    }
};

TEST_F(SkillCards, ThePanelShowsTheSkillAndTheCardsForItsNextLevel) {
    open("GeneralSkillUpgradePanel");
    expect({"Spear Storm, level 1", "Damage +0.5 and 10% for each soldier"});
    expect({"Damage +0.8 and 20% for each soldier"});  // for every tenth level
    expect({"30/25", "40/25"});                        // level 2 costs 25 cards of the skill, or 25 common cards
}

TEST_F(SkillCards, RaisingASkillCostsSkillCards) {
    open("GeneralSkillUpgradePanel");
    expect({"30/25"});
    tap("Raise");
    expect({"The skill has risen", "Spear Storm, level 2", "5/50"});  // the next level costs 50 cards
}

TEST_F(SkillCards, ASkillCanBeRaisedWithCommonCards) {
    open("GeneralSkillUpgradePanel", setsCommonCards(25));
    tap(PayWithCommonCards);
    tap("Raise");
    expect({"Spear Storm, level 2", "30/50", "0/50"});  // the cards of the skill are left, but no common ones
}

TEST_F(SkillCards, WithTooFewCardsTheRaiseButtonListsTheCampaignsThatDropThem) {
    open("GeneralSkillUpgradePanel", setsOwnCards(24));
    tap("Raise");
    expect({"Where cards are won", "The bandit king", "The admiral"});  // armies of both hard campaigns
    EXPECT_FALSE(stage.shows("The stables"));                           // this army drops another card
}

TEST_F(SkillCards, CommonCardsReceivedWhileThePanelIsOpenAreShownAtOnce) {
    open("GeneralSkillUpgradePanel");
    arrives("local commonCard = 17 grant(SkillCard, commonCard, 3)");
    expect({"43/25"});  // 40 + 3
}

TEST_F(SkillCards, TheRaiseButtonIgnoresTapsWhileTheSkillIsBeingRaised) {
    open("GeneralSkillUpgradePanel", setsCommonCards(90));
    stage.moveServer(1);
    stage.tap("Raise");
    stage.tap(PayWithCommonCards);
    stage.tap("Raise");
    stage.settle();
    expect({"Spear Storm, level 2", "90/50"});  // the player still has all common cards
}

TEST_F(SkillCards, AReopenedPanelShowsTheRaisedSkillWhenTheReplyArrives) {
    open("GeneralSkillUpgradePanel");
    stage.moveServer(0.5);
    stage.tap("Raise");
    stage.run(0.1f);
    stage.tap("Close");
    open("GeneralSkillUpgradePanel");
    stage.settle();
    expect({"Spear Storm, level 2", "5/50"});  // 25 of the 30 cards were spent. The next level costs 50
}

TEST_F(SkillCards, ASkillOfLevel100CannotBeRaised) {
    G::generalMap.at(1).skillLevel = 100;
    open("GeneralSkillUpgradePanel");
    expect({"-/-"});
    tap("Raise");
    expect({"The skill cannot rise any further"});
}

// The button "Attack all" attacks every army that drops the cards of this skill.
struct AttackAll : SkillCards {
    // With this fight force, the player can beat only one army of the hard campaigns: the first one.
    static constexpr const char* WeakArmy = "playerForce = function() return 1100 end ";
    // Opens the list of the armies.
    void openList(const std::string& before = "") {
        G::charInfo.vipLevel = 6;
        open("GeneralSkillUpgradePanel", before);
        tap(CardCount);
    }
};

TEST_F(AttackAll, NeedsVipLevel6) {
    G::charInfo.vipLevel = 5;
    open("GeneralSkillUpgradePanel");
    tap(CardCount);
    expect({"From VIP 6 on, attack all at once"});
    EXPECT_FALSE(stage.shows("Attack all"));
}

TEST_F(AttackAll, FightsOneArmyAfterAnother) {
    openList(WeakArmy);
    tap("Attack all");
    expect({"1-Fort at night has been beaten", "[River scroll*50]"});  // the cards that he has won
    stage.run(1.5f);                                                   // until the next attack
    expect({"1-Fort at night could not be beaten"});                   // another army of the same campaign
    stage.run(1.5f);
    expect({"2-Ferry in flames could not be beaten"});
    stage.run(1.5f);
    stage.sent.clear();
    tap("Attack all");  // This is possible again.
    EXPECT_TRUE(stage.hasSent<Packet_C2S_RequestBattleHard_PVE>());
}

TEST_F(AttackAll, EndsWhenThePlayerHasTooFewMilitaryOrders) {
    openList("local attacks, price = 2, 3 player.orders = attacks * price");
    tap("Attack all");
    stage.run(3);  // until the third attack
    expect({"You cannot attack any more today"});
}

TEST_F(AttackAll, ADefeatIsReportedForTheRightCampaignEvenIfTheServerIsSlow) {
    openList(WeakArmy);
    stage.moveServer(2);
    stage.tap("Attack all");
    stage.run(4);  // Three attacks have begun, but only two replies have arrived.
    EXPECT_EQ(stage.timesSent<Packet_C2S_RequestBattleHard_PVE>(), 3);
    expect({"1-Fort at night could not be beaten"});  // its second army. The first has been beaten
    EXPECT_FALSE(stage.shows("2-Ferry in flames could not be beaten"));
    stage.run(1.5f);
    expect({"2-Ferry in flames could not be beaten"});
}

TEST_F(AttackAll, ShowsAMessageIfThePlayerHasTooFewSoldiers) {
    openList(
        on(C_2_S_REQUEST_BATTLE_HARD_PVE, "local tooFewSoldiers = 0 send(S_2_C_BATTLE_FAILED, u8(tooFewSoldiers))"));
    tap("Attack all");
    expect({"You have too few soldiers."});
}

TEST_F(SkillCards, TheGoThereButtonOpensTheCampaignOfItsRow) {
    open("GeneralSkillUpgradePanel");
    tap(CardCount);
    tap("Go there");  // this button belongs to the last campaign in the list, "2-Ferry in flames"
    stage.run(2);
    expect({"CCGameCampainSence"});
    EXPECT_EQ(G::charInfo.campaignId, FerryInFlames);
    EXPECT_FALSE(stage.shows("Where cards are won"));
}

struct BondsOfGenerals : TrainDialog {
    static void openPanelOf(uint32_t generalId) { CCGeneralLinkPanle::create(generalId); }
    // Returns the node that shows this text.
    const CCNode* nodeWith(const std::string& text, const CCNode* from) {
        if (from->shownText() == text) return from;
        for (const CCNode* child : from->getChildren())
            if (const CCNode* found = nodeWith(text, child)) return found;
        return nullptr;
    }
    const CCNode* nodeWith(const std::string& text) { return nodeWith(text, stage.scene()); }
};

TEST_F(BondsOfGenerals, ThePanelListsTheBondsAndTheirConditions) {
    open("CCGeneralLinkPanle");
    expect({"Oath", "Brothers", "Trust", "Quality: Epic", "Level: 50"});
}

TEST_F(BondsOfGenerals, ClosingTheHelpLeavesThePanelOpen) {
    open("CCGeneralLinkPanle");
    tap("Help");
    tap(CloseDialog);
    expect({"CCGeneralLinkPanle"});
}

TEST_F(BondsOfGenerals, ConditionsMetByOneGeneralAreNotShownAsMetForAnother) {
    constexpr ccColor3B met{97, 244, 48}, unmet{177, 175, 175};
    const Packet_S2C_SwornConditionInfo noneMet{.generalId = 2};
    arrives(sends(S_2_C_SWORN_CONDITION_INFO, noneMet));  // what the game knows about the second general at first
    openPanelOf(1);
    stage.settle();
    EXPECT_EQ(nodeWith("Quality: Epic")->getColor(), met);
    tap("Close");
    stage.moveServer(3);
    openPanelOf(2);
    stage.run(1);
    EXPECT_EQ(nodeWith("Quality: Epic")->getColor(), unmet);
    stage.settle();  // The reply arrives. By now, the second general meets this condition, too.
    EXPECT_EQ(nodeWith("Quality: Epic")->getColor(), met);
}

TEST_F(BondsOfGenerals, TheListOfBondsStaysScrolledWhenTheReplyArrives) {
    stage.moveServer(3);
    openPanelOf(1);
    stage.run(0.5f);
    const auto heightOfFirstBond = [this] { return Stage::toPoints(nodeWith("Oath")->convertToScreen({})).y; };
    const float before = heightOfFirstBond();
    dragVia({400, 200}, {400, 220}, {400, 300});
    stage.run(1);
    const float scrolled = heightOfFirstBond();
    EXPECT_GT(scrolled, before + 50);
    stage.settle();  // until the reply arrives
    EXPECT_EQ(heightOfFirstBond(), scrolled);
}

TEST_F(BondsOfGenerals, TheBondsButtonIgnoresTapsWhileItIsScrolledOutOfView) {
    open("CCGeneralDialog");
    const int generalWithBonds = 6;  // his place in the list
    CCGeneralsPanel::pThis->select(generalWithBonds);
    stage.settle();
    tap({223, 5});  // the place of the button, which is scrolled out of view
    EXPECT_FALSE(stage.shows("CCGeneralLinkPanle"));
    dragVia({200, 120}, {200, 140}, {200, 300});  // scrolls it into view
    stage.run(1);
    tap("Bonds");
    expect({"CCGeneralLinkPanle"});
}

}  // namespace
