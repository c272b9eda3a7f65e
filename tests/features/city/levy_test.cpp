// Tests the levy, the draft of soldiers and other parts of src/features/city/, mostly against peer/answers/city.lua.
#include "features/city/Levy.h"

#include "engine/Clock.h"
#include "engine/Screen.h"
#include "features/city/CFeudatoryInfoDialog.h"
#include "net/messages/assistant.h"
#include "net/messages/character.h"
#include "net/Until.h"
#include "state/city.h"
#include "state/city_life.h"
#include "state/GlobelValue.h"
#include "state/world.h"
#include "support/lose.h"
#include "support/PlayerTest.h"

using namespace Protocol;

namespace {

struct Levy : PlayerTest {
    // The silver of a levy without special bonuses. It depends on the levels of the main building and the market, and
    // includes 5% that each lord gets.
    static constexpr uint32_t UsualSilver = 17283;
    // Scripts can use these names for the events, in which the people ask for a decision.
    static constexpr char Events[] = "local caravan, flood = 1, 2 ";
    static constexpr char Success[] = "The levy brought ";  // the amount is a text of its own

    const uint32_t silver = GlobelValue::charInfo.silver, gold = GlobelValue::charInfo.gold;  // before the test

    Levy() {
        stage.run(0.1f);  // waits for the levy's data, which the game requests at the login
    }
    // Opens the levy. `changes` is a script that first changes the player's data on the server, like "levy.used = 6".
    void openLevy(const std::string& changes = "") {
        open("CCCollectionDialog", "local levy = player.levy player.ownMedals = {} " + std::string(Events) + changes);
    }
    // The dialog must show this amount, and the levy must bring it.
    void expectSilver(uint32_t amount) {
        expect({std::to_string(amount).c_str()});
        tap("Levy");
        EXPECT_EQ(GlobelValue::charInfo.silver, silver + amount);
    }
};

TEST_F(Levy, BringsTheSilverThatTheDialogShows) {
    openLevy();
    expectSilver(UsualSilver);
    expect({Success});
}
TEST_F(Levy, LowersThePeoplesTrustAndStartsACoolDownOfTenMinutes) {
    openLevy();
    expect({"80", "6/6"});  // the trust, and the levies left today
    tap("Levy");
    expect({"79", "5/6", "10:00"});
}
TEST_F(Levy, TheDialogShowsTheCitysTradeAndThePriceOfAForcedLevy) {
    openLevy();
    expect({"375"});  // the trade: 300, and 3 for each of the market's 25 levels
    expect({"20"});   // the price in gold of today's first forced levy
}
TEST_F(Levy, BringsMoreSilverWithTheLordSkillFairTaxes) {
    openLevy("local economy, fairTaxes, points = 3, 10, 10 player.lord.points[economy] = { { fairTaxes, points } }");
    expectSilver(20575);  // UsualSilver / 1.05 * 1.25: the 5% of each lord, and 2% from each of the ten points
}
TEST_F(Levy, BringsMoreSilverWithTheGoldenWolfMedal) {
    openLevy("local goldenWolf = 1001 player.ownMedals[goldenWolf] = { slot = 2, level = 1 }");
    expectSilver(18929);  // UsualSilver / 1.05 * 1.15: the 5% of each lord, and 10% from this medal
}
TEST_F(Levy, BringsAQuarterMoreSilverDuringTheFestival) {
    // The sample server has the festival only for veterans. The game normally asks for it at the login.
    openLevy("player.kind = 'veteran' asks(C_2_S_LOAD_FESTIVAL_INFO)");
    expectSilver(UsualSilver * 5 / 4 + 1);  // rounded up
}
TEST_F(Levy, BringsMoreSilverWithTheLegionTechnologyTithes) {
    logIn("veteran");
    // A legion adds 10% without this technology, and 1% more for each of its levels.
    openLevy("local tithes = 2 player.guild.techs[tithes].level = 0");
    const int64_t without = ::Levy::income(), before = GlobelValue::charInfo.silver;
    openLevy("local tithes = 2 player.guild.techs[tithes].level = 11");
    EXPECT_NEAR(double(::Levy::income()), double(without) * 1.21 / 1.1, 2);
    tap("Levy");
    EXPECT_NEAR(double(GlobelValue::charInfo.silver), double(before) + double(without) * 1.21 / 1.1, 2);
}
TEST_F(Levy, ShowsTheSameSilverWhileThePlayerLooksAtAnotherArea) {
    // A levy brings more in an area with a higher yield, but only the area of the player's city counts.
    GlobelValue::worldAreaInfo.worldId = 8;
    GlobelValue::worldAreaInfo.yield = 3000;
    openLevy();
    expect({std::to_string(UsualSilver).c_str()});
}

TEST_F(Levy, AfterTheDailyLimitOnlyForcedLeviesForGoldArePossible) {
    openLevy("levy.used = 6");
    expect({"0/6"});  // the levies left today
    tap("Levy");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_Collection>());
    tap("Force");
    EXPECT_EQ(GlobelValue::charInfo.gold, gold - 20);  // the price of the first forced levy
}
TEST_F(Levy, EachForcedLevyCosts5GoldMoreThanTheLastOne) {
    openLevy();
    expect({"20", "80"});  // the price of the next forced levy, and the people's trust
    tap("Force");
    expect({"25", "79"});
}
TEST_F(Levy, AForcedLevyNeedsEnoughGold) {
    openLevy();
    GlobelValue::charInfo.gold = 19;  // the first one of a day costs 20
    stage.sent.clear();
    tap("Force");
    expect({"You have too little gold."});
    EXPECT_TRUE(stage.sent.empty());
    GlobelValue::charInfo.gold = 20;
    tap("Force");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_ForceCollection>());
}
TEST_F(Levy, IsImpossibleWithoutRoomForTheSilver) {
    constexpr uint32_t treasuryHolds = 2450000;
    openLevy();
    GlobelValue::charInfo.silver = treasuryHolds - UsualSilver + 1;
    stage.sent.clear();
    tap("Levy"), tap("Force");
    expect({"You have no room for more silver."});
    EXPECT_TRUE(stage.sent.empty());
    GlobelValue::charInfo.silver = treasuryHolds - UsualSilver;
    tap("Levy");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_Collection>());
}
TEST_F(Levy, IgnoresFurtherTapsBeforeTheReply) {
    openLevy("unanswered(C_2_S_FORCE_COLLECTION)");
    tap("Force");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_ForceCollection>());
    stage.sent.clear();
    tap("Force");
    tap("Levy");
    EXPECT_TRUE(stage.sent.empty());
}
TEST_F(Levy, TheDialogCanBeClosedBeforeTheReply) {
    openLevy("unanswered(C_2_S_FORCE_COLLECTION)");
    tap("Force");
    tap(CloseDialog);
    EXPECT_FALSE(stage.shows("CCCollectionDialog"));
}

// After a levy, the player must wait for ten minutes. One gold pays for two of them.
TEST_F(Levy, GoldEndsTheCoolDownBetweenTwoLevies) {
    openLevy();
    tap("Levy");
    tap("Levy");
    expect({"5 gold"});
    GlobelValue::charInfo.gold = 4;
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_DeleteCDTime>());
    GlobelValue::charInfo.gold = 5;
    tap("Levy"), tap("OK");
    EXPECT_EQ(GlobelValue::charInfo.gold, gold - 5);
    expect({"5/6"});  // the levies left today: the player has only paid
    tap("Levy");
    expect({"4/6"});
}
TEST_F(Levy, APlayerWhoIsNotAskedPaysForTheCoolDownAndLeviesWithOneTap) {
    dontAskAgain(CostNotice::LevyCoolDown);
    openLevy();
    tap("Levy");
    tap("Levy");
    EXPECT_EQ(GlobelValue::charInfo.gold, gold - 5);  // one for every two minutes of the cool-down
    expect({"4/6"});                                  // two of today's six levies are used up
}
TEST_F(Levy, TickingTheBoxInTheQuestionSwitchesItOff) {
    openLevy();
    tap("Levy");
    tap("Levy");  // asks whether he wants to pay for the cool-down after the first levy
    tap(CheckBox);
    tap("OK");
    const bool isSwitchedOff = GlobelValue::isHasCostNotice[CostNotice::LevyCoolDown];
    EXPECT_TRUE(isSwitchedOff);
}
TEST_F(Levy, NoGoldIsPaidIfTheCoolDownEndsBeforeThePlayerConfirms) {
    openLevy();
    tap("Levy");
    tap("Levy");  // asks whether he wants to pay for the cool-down after the first levy
    Clock::advance(600);
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_DeleteCDTime>());
    stage.run(3);  // until he can surely levy again
    tap("Levy");
    expect({"4/6"});  // two of today's six levies are used up
}

TEST_F(Levy, ATapAtTheEndOfTheCoolDownNeitherCostsGoldNorBlocksTheButtons) {
    dontAskAgain(CostNotice::LevyCoolDown);
    openLevy();
    tap("Levy");
    stage.server("player.levy.again = player.levy.again + 1");  // the server's clock is a little behind
    Clock::advance(600);
    tap("Levy");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_DeleteCDTime>());
    stage.run(3);
    tap("Levy");
    expect({"4/6"});  // two of today's six levies are used up
}

TEST_F(Levy, TheFirstEventIsDescribedWithItsAnswers) {
    openLevy("levy.events = { caravan, flood }");
    expect({"<Caravan>", "Merchants ask to pass the gate after dark.", "A:Let them in"});
}
TEST_F(Levy, AnAnswerToAnEventBringsItsRewardAndEndsTheEvent) {
    openLevy("levy.events = { caravan, flood, caravan }");
    tap("<Flood>");
    tap("B:Reap early");
    const auto answer = stage.lastSent<Packet_C2S_EventSelect>();
    EXPECT_EQ(answer.option, 2);     // answer B
    EXPECT_EQ(answer.position, 1u);  // the second event, because the first one has the position 0
    expect({"You get 400 Food"});    // the reward of answer B
    expect({"A:Let them in"});       // the next event, a caravan, is selected
    EXPECT_FALSE(stage.shows("<Flood>"));
    EXPECT_EQ(GlobelValue::collectionInfo.events.size(), 2u);
}
TEST_F(Levy, ARefusedAnswerBringsNoRewardAndKeepsTheEvent) {
    const std::string refuses = "send(S_2_C_EVENT_SELECT, u8(1))";
    openLevy("levy.events = { caravan } " + on(C_2_S_EVENT_SELECT, refuses));
    tap("A:Let them in");
    EXPECT_FALSE(stage.shows("You get 9000 Silver"));  // 300 for each of the player's 30 levels
    expect({"<Caravan>"});
}
TEST_F(Levy, ATapRightAfterTheReplyDoesNotAnswerTheNextEvent) {
    openLevy("levy.events = { caravan, flood }");
    const CCPoint answerA = stage.placeOf("A:Let them in");
    stage.moveServer(0.5);
    stage.tap(answerA);
    stage.run(0.6f);  // the reply has just arrived
    tap(answerA);
    expect({"<Flood>"});
}
TEST_F(Levy, ThreeTapsASecondAnswerAllEvents) {
    openLevy("levy.events = { caravan, flood, caravan, flood }");
    const CCPoint answerA = stage.placeOf("A:Let them in");
    for (int i = 0; i < 12; ++i) {
        stage.tap(answerA);
        stage.run(0.3f);
    }
    EXPECT_EQ(GlobelValue::collectionInfo.events.size(), 0u);
}
TEST_F(Levy, AnEventThatWasAnsweredOnAnotherDeviceDisappearsAfterTheRefusal) {
    openLevy("levy.events = { caravan }");
    stage.server("player.levy.events = {}");  // he has answered it on the other device
    tap("A:Let them in");
    EXPECT_FALSE(stage.shows("<Caravan>"));
    EXPECT_FALSE(stage.mentions("A:"));  // the buttons for the answers have disappeared, too
}
TEST_F(Levy, TheSelectedEventStaysSelectedWhenTheSilverArrives) {
    openLevy("levy.events = { caravan, flood }");
    stage.tap("Levy");
    stage.tap("<Flood>");
    stage.settle();
    expect({Success});
    expect({"B:Reap early"});  // an answer to the flood
}
TEST_F(Levy, AnAnsweredEventIsOfferedAgainIfTheConnectionBreaksBeforeTheReply) {
    openLevy("levy.events = { caravan, flood }");
    lose(stage, C_2_S_EVENT_SELECT);
    tap("A:Let them in");
    Until::reached(EachLogin);  // as if the game had connected again
    tap(CloseDialog);
    open("CCCollectionDialog");
    expect({"<Caravan>", "<Flood>"});
}

// Answers can also bring trust, up to 100, or another levy. The game adds these rewards itself, when the server accepts
// the answer.
struct LevyRewards : Levy {
    enum Reward { Trust = 5, OneLevyMore = 9 };

    static constexpr uint8_t TrustBefore = 10, LeviesBefore = 3;  // before the answer
    uint8_t& trust = GlobelValue::collectionInfo.trust;

    LevyRewards() {
        trust = TrustBefore;
        GlobelValue::collectionInfo.leviesUsed = LeviesBefore;
    }
    void serverAccepts() { arrives("send(S_2_C_EVENT_SELECT, u8(0))"); }
    void serverRefuses() { arrives("send(S_2_C_EVENT_SELECT, u8(1))"); }
};

TEST_F(LevyRewards, AnAcceptedAnswerBringsAllItsRewards) {
    GlobelValue::levyAnswers = {{.eventId = 1, .rewards = {Trust, 20, OneLevyMore, 1}}};
    serverAccepts();
    EXPECT_EQ(trust, TrustBefore + 20);
    EXPECT_EQ(GlobelValue::collectionInfo.leviesUsed, LeviesBefore - 1);
}
TEST_F(LevyRewards, AnAcceptedAnswerWithoutRewardsChangesNothing) {
    GlobelValue::levyAnswers = {{.eventId = 1}};
    serverAccepts();
    EXPECT_EQ(trust, TrustBefore);
    EXPECT_EQ(GlobelValue::collectionInfo.leviesUsed, LeviesBefore);
}
TEST_F(LevyRewards, TheTrustNeverExceeds100) {
    GlobelValue::levyAnswers = {{.eventId = 1, .rewards = {Trust, 95}}};
    serverAccepts();
    EXPECT_EQ(trust, 100);
}
TEST_F(LevyRewards, TheRepliesBelongToTheAnswersInTheSameOrder) {
    GlobelValue::levyAnswers = {{.eventId = 1, .rewards = {Trust, 50}}, {.eventId = 2, .rewards = {Trust, 20}}};
    serverRefuses();
    EXPECT_EQ(trust, TrustBefore);
    serverAccepts();
    EXPECT_EQ(trust, TrustBefore + 20);
}

// The barracks hold 156000 soldiers, so 9800 more have room. Four soldiers cost one food.
struct Conscription : PlayerTest {
    static constexpr CCPoint Amount{223, 340};  // the field for the number of soldiers
    static constexpr uint32_t SoldiersBefore = 146200, Room = 9800;

    Conscription() {
        GlobelValue::draftNum = 0;
        arrives("player.soldiers = " + to_str(SoldiersBefore) + " sendStocks()");
    }
};

TEST_F(Conscription, TheDialogOffersAsManySoldiersAsTheBarracksHaveRoomFor) {
    open("CCDraftDialog");
    expect({"0/9800"});
    tap(Plus);                      // one tap adds up to 10000
    expect({"9800/9800", "2450"});  // the soldiers, and their price in food
    tap(Minus);
    expect({"0/9800"});
}
TEST_F(Conscription, ATypedNumberIsLoweredToTheMaximum) {
    const CCPoint besideTheKeyboard{400, 20};
    open("CCDraftDialog");
    stage.tap(Amount);
    stage.type("99999");
    stage.tap(besideTheKeyboard);
    expect({"9800/9800"});  // the barracks have room for 9800 more soldiers
}
TEST_F(Conscription, TurnsFoodIntoSoldiers) {
    const uint32_t food = GlobelValue::charInfo.food;
    open("CCDraftDialog");
    tap("All");
    tap("Draft");
    EXPECT_EQ(stage.lastSent<Packet_C2S_Draft>().amount, Room);
    EXPECT_EQ(GlobelValue::charInfo.soldiers, SoldiersBefore + Room);
    EXPECT_EQ(GlobelValue::charInfo.food, food - Room / 4);  // four soldiers cost one food
    expect({"0/0"});                                         // the barracks are full now
}
TEST_F(Conscription, ADoubleTapDraftsOnlyOnce) {
    open("CCDraftDialog");
    tap("All");
    stage.tap("Draft");
    tap("Draft");
    EXPECT_EQ(stage.timesSent<Packet_C2S_Draft>(), 1);
}
TEST_F(Conscription, TypingANumberEnablesTheDraftButton) {
    open("CCDraftDialog");
    stage.tap(Amount);
    stage.type("400");
    stage.run(0.2f);
    tap("Draft");
    EXPECT_EQ(stage.lastSent<Packet_C2S_Draft>().amount, 400u);
}
TEST_F(Conscription, DraftsTheTypedNumberEvenIfTheKeyboardIsStillOpen) {
    open("CCDraftDialog");
    tap("All");  // enables the button "Draft"
    stage.tap(Amount);
    stage.type("80");
    tap("Draft");
    EXPECT_EQ(stage.lastSent<Packet_C2S_Draft>().amount, 80u);
}
TEST_F(Conscription, AReopenedDialogStartsAtZeroEvenIfTheLastDraftGotNoReply) {
    open("CCDraftDialog", "unanswered(C_2_S_DRAFT)");
    tap("All");
    tap("Draft");
    tap(CloseDialog);
    open("CCDraftDialog");
    expect({"0/9800"});  // the barracks have room for 9800 more soldiers
}
TEST_F(Conscription, TheMessageForAFreeDraftDoesNotCountSoldiersPaidWithFood) {
    open("CCDraftDialog");
    expect({"2 left"});  // free drafts of today
    stage.tap(Amount);
    stage.type("400");
    stage.run(0.2f);
    stage.tap("Draft");  // the paid soldiers arrive only after the next tap
    tap("Free draft");
    // A free draft brings 60 soldiers for each of the barracks' 25 levels.
    EXPECT_EQ(GlobelValue::charInfo.soldiers, SoldiersBefore + 400 + 1500);
    expect({"1500 soldiers have joined you."});
}
TEST_F(Conscription, TwoFreeDraftsADayArePossibleHalfAnHourApart) {
    open("CCDraftDialog");
    for (const int drafts : {1, 2, 2}) {  // the third time, none is left
        tap("Free draft");
        tap("Free draft");  // too early
        EXPECT_EQ(stage.timesSent<Packet_C2S_Draft>(), drafts);
        Clock::advance(30 * 60 + 2);  // the server's clock may be a little behind
        stage.run(1);
    }
}
TEST_F(Conscription, TheOpenDialogOffersMoreSoldiersAfterSomeAreLost) {
    open("CCDraftDialog", "player.soldiers = 156000 sendStocks()");  // the barracks are full
    expect({"0/0"});
    arrives("player.soldiers = 155000 sendStocks()");
    stage.run(0.2f);
    expect({"0/1000"});  // there is room for 1000 again
}
TEST_F(Conscription, FoodAndRoomInTheBarracksLimitTheDraft) {
    const struct {
        uint32_t soldiers, food;
        const char *most, *answer;
    } cases[] = {{146200, 100, "0/400", nullptr},  // each food pays four soldiers
                 {146200, 0, "0/0", "There is no food left to pay soldiers with."},
                 {156000, 100, "0/0", "The barracks are full."},
                 {156500, 100, "0/0", "The barracks are full."}};  // more soldiers than the barracks can hold
    for (const auto& [soldiers, food, most, answer] : cases) {
        GlobelValue::charInfo.soldiers = soldiers;
        GlobelValue::charInfo.food = food;
        open("CCDraftDialog");
        expect({most});
        if (answer) {
            tap("All");
            expect({answer});
            tap("OK");
        }
        tap(CloseDialog);
    }
}

// The player can pay gold to end a cool-down. The message names its kind by a number.
struct PaidCoolDowns : ServerTest {
    using Timers = Packet_S2C_CharTimeInfo;
    enum Kind : uint8_t { Building, Levy, Strengthening, Unused = 8, CityMove, Harvest = 16, Dice = 32, Unknown };
    static constexpr std::pair<Kind, Timers::Timer> TimersOfKinds[] = {{Levy, Timers::Levy},
                                                                       {Strengthening, Timers::Strengthening},
                                                                       {CityMove, Timers::CityMove},
                                                                       {Harvest, Timers::Harvest},
                                                                       {Dice, Timers::Dice}};

    std::array<MarkedCoolDown, 27>& timers = GlobelValue::charTimeInfo.timers;

    PaidCoolDowns() { startAll(); }
    void startAll() {
        for (MarkedCoolDown& one : timers) one.start(60);
    }
    std::vector<int> ended() const {
        std::vector<int> result;
        for (int timer = 0; timer < int(timers.size()); ++timer)
            if (timers[size_t(timer)].left() == 0) result.push_back(timer);
        return result;
    }
    void pay(Kind kind, bool isRefused = false) {
        arrives(sends(S_2_C_DELETE_CD_TIME, Packet_S2C_DeleteCDTime{.result = isRefused, .kind = kind}));
    }
};

TEST_F(PaidCoolDowns, PayingEndsOnlyTheChosenCoolDown) {
    for (const auto& [kind, timer] : TimersOfKinds) {
        startAll();
        pay(kind);
        EXPECT_EQ(ended(), std::vector<int>{timer});
    }
}
TEST_F(PaidCoolDowns, ARefusedPaymentEndsNoCoolDown) {
    const bool isRefused = true;
    for (const auto& [kind, timer] : TimersOfKinds) pay(kind, isRefused);
    EXPECT_TRUE(ended().empty());
}
TEST_F(PaidCoolDowns, APaymentOfAnUnknownKindEndsNoCoolDown) {
    pay(Unused);
    pay(Unknown);
    EXPECT_TRUE(ended().empty());
}
TEST_F(PaidCoolDowns, APaymentForAnUnknownBuilderFreesNoOtherBuilder) {
    auto& builders = GlobelValue::buildTime.builders;
    for (auto& builder : builders) builder.start(60);
    arrives(sends(S_2_C_DELETE_CD_TIME, Packet_S2C_DeleteCDTime{.kind = Building, .builder = 200}));
    EXPECT_TRUE(std::ranges::all_of(builders, [](const auto& builder) { return builder.left() > 0; }));
}

// Lists the questions before payments. A tick switches a question off. Their captions begin with blanks.
struct PaymentQuestions : PlayerTest {
    static constexpr char Levy[] = "      Levy", Fights[] = "         Fights", Horses[] = "          Horses",
                          Armour[] = "            Armour";
    static constexpr CCPoint TickAll{60, 370}, TickBuilders{98, 330};

    void openSettings() {
        open("CCDefaltSettingsDialog");
        stage.run(0.6f);  // the list appears after half a second
    }
    static bool isOff(CostNotice question) { return GlobelValue::isHasCostNotice[question]; }
};

TEST_F(PaymentQuestions, OnlyQuestionsForThePlayersLevelAreListed) {
    GlobelValue::buildings[0]->level = 20;  // just enough for the question about fights
    openSettings();
    expect({Levy, Fights});
    EXPECT_FALSE(stage.shows(Horses));
}
TEST_F(PaymentQuestions, AQuestionThatIsAlreadySwitchedOffHasATick) {
    openSettings();
    EXPECT_FALSE(stage.shows(Tick));
    tap(CloseDialog);
    dontAskAgain(CostNotice::LevyCoolDown);
    openSettings();
    expect({Tick});
}
TEST_F(PaymentQuestions, OneCheckBoxSwitchesAllListedQuestionsOffAndOn) {
    using enum CostNotice;
    openSettings();
    stage.tap(TickAll);
    for (const CostNotice question : {BuildingCoolDown, LevyCoolDown, AppointingCoolDown, ArenaAttempts, ArenaCoolDown})
        EXPECT_TRUE(isOff(question)) << int(question);
    EXPECT_FALSE(isOff(HorseRun));  // not listed
    stage.run(0.4f);                // otherwise the next tap would be ignored as half of a double tap
    stage.tap(TickAll);
    EXPECT_FALSE(isOff(ArenaAttempts));
}
TEST_F(PaymentQuestions, OneCheckBoxSwitchesTheRemainingQuestionsOff) {
    openSettings();
    stage.tap(TickAll);
    stage.tap(TickBuilders);  // switches the question about builders on again
    EXPECT_FALSE(isOff(CostNotice::BuildingCoolDown));
    stage.tap(TickAll);
    EXPECT_TRUE(isOff(CostNotice::BuildingCoolDown));
    EXPECT_TRUE(isOff(CostNotice::LevyCoolDown));
}
TEST_F(PaymentQuestions, TheQuestionAboutArmourAppearsWhenThePlayerReachesCampaign2) {
    for (const bool isReached : {false, true}) {
        GlobelValue::charInfo.campaigns = {1};
        if (isReached) GlobelValue::charInfo.campaigns.push_back(2);
        openSettings();
        EXPECT_EQ(stage.shows(Armour), isReached);
        tap(CloseDialog);
    }
}

struct PlayerCards : PlayerTest {
    void showCard(const std::string& name) {
        addToScene(make<CFeudatoryInfoDialog>(PlayerName(name)), 100);
        stage.settle();
    }
};

TEST_F(PlayerCards, ACardShowsThePlayersLevelRankLegionAndCity) {
    showCard("Ma Chao");
    expect({"Ma Chao", "25", "Governor", "Red Banner", "Northgate1"});  // page 1 of the area Northgate
}
TEST_F(PlayerCards, ThePlayersOwnCardShowsHisNewRankAndCity) {
    arrives("local riverbend, prestigeOfAClerk = 2, 60 player.world, player.prestige = riverbend, prestigeOfAClerk");
    showCard("newcomer");
    expect({"newcomer", "30", "Clerk", "Riverbend1"});  // page 1 of the area Riverbend
}

using CardsOnAPhone = PhoneTest;

TEST_F(CardsOnAPhone, APlayersCardIsStretchedLikeTheRestOfTheScreen) {
    open("CFeudatoryInfoDialog");
    const char* const card = "UI/a/a830.png";
    const CCSize design = makeSprite(card)->getContentSize(), shown = Stage::find(card).size;
    EXPECT_EQ(shown.width, design.width);
    EXPECT_EQ(shown.height, design.height);
}

// When the player has used up a daily limit, he can buy more for gold, once a day.
struct IncomeFinder : PlayerTest {
    static constexpr char Buy[] = "c208_1.png";  // `tap` finds the button in the last row
    static constexpr char UsesUpTalks[] = "player.tavern.talks = 6 sendCharacter() ";
    static constexpr char UsesUpHarvests[] = "player.harvests = 0 sendCharacter() ";

    IncomeFinder() {
        stage.run(0.1f);  // waits for the answers to the login's requests
    }
};

TEST_F(IncomeFinder, UsedUpTavernTalksCanBeBoughtBackForGold) {
    const uint32_t gold = GlobelValue::charInfo.gold;
    open("CCFindSysDialog", UsesUpTalks);
    expect({"An evening at the inn"});
    tap(Buy);
    expect({"Pay 10 gold to bring in: Inn?"});
    tap("OK");
    expect({"Bring in An evening at the inn"});
    EXPECT_EQ(GlobelValue::charInfo.tavernCount, 0);  // the talks that he has used up today
    EXPECT_EQ(GlobelValue::charInfo.gold, gold - 10);
}
TEST_F(IncomeFinder, InWinterSevenHarvestsCanBeBoughtInsteadOfFive) {
    // Each day is a season, and the player's first day was in summer.
    open("CCFindSysDialog", std::string("player.firstDay = player.day - 2 ") + UsesUpHarvests);
    expect({"7 harvests"});
    tap(Buy);
    tap("OK");
    EXPECT_EQ(GlobelValue::charInfo.harvestCount, 7);
}
TEST_F(IncomeFinder, LeviesAreNotOfferedIfTheServerDoesNotSellThem) {
    // The player has used up his levies, too, but the sample server doesn't sell new ones. The game learns from the
    // assistant's settings how many he has used.
    const Packet_S2C_AssistantSetting sixOfSix{.perDayCollectionTotalNum = 6, .perDayCollectionNum = 6};
    arrives(sends(S_2_C_ASSISTANT_SETTING, sixOfSix));
    open("CCFindSysDialog", UsesUpTalks);
    expect({"An evening at the inn"});
    EXPECT_FALSE(stage.shows("12 levies"));  // the text that would offer them
}
TEST_F(IncomeFinder, TheSameIncomeCanBeBoughtOnlyOnceADay) {
    open("CCFindSysDialog", UsesUpTalks);
    tap(Buy);
    tap("OK");
    arrives(UsesUpTalks);  // the bought talks, too
    stage.run(0.1f);
    EXPECT_FALSE(stage.shows(Buy));
}
TEST_F(IncomeFinder, ABoughtIncomeIsNotOfferedAgainEvenIfTheReplyIsVeryLate) {
    open("CCFindSysDialog", UsesUpHarvests);
    stage.server("unanswered(C_2_S_INCOME_FIND)");
    tap(Buy);
    tap("OK");
    stage.run(Timeout);
    tap(CloseDialog);
    arrives("local harvests = 2 send(S_2_C_INCOME_FIND, u32(harvests))");  // the late reply: harvests were bought
    open("CCFindSysDialog");
    EXPECT_FALSE(stage.shows(Buy));
}

}  // namespace
