// Tests the levy, the draft of soldiers and other parts of src/features/city/, mostly against peer/answers/city.lua.
#include "features/city/Levy.h"

#include "engine/Clock.h"
#include "engine/Screen.h"
#include "features/city/CFeudatoryInfoDialog.h"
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
    Levy() {
        stage.run(0.1f);  // waits for the levy's data, which the game requests at the login
    }
    // Opens the levy. `changes` is a script that first changes the player's data on the server: enter("levy.used = 6").
    void enter(const std::string& changes = "") {
        open("CCCollectionDialog", "local levy = player.levy player.ownMedals = {} " + changes);
    }
};

TEST_F(Levy, BringsTheSilverThatTheDialogShows) {
    enter();
    // The people's support, another statistic, the silver, the levies left, and the price of a forced levy in gold
    expect({"80", "375", "17283", "6/6", "20"});
    tap("Levy");
    EXPECT_EQ(GlobelValue::charInfo.silver, 250000u + 17283);
    expect({"The levy brought ", "79", "5/6", "10:00"});
}
TEST_F(Levy, BringsMoreSilverWithTheLordSkillFairTaxes) {
    enter("local fairTaxes, points = 10, 10 player.lord.points[3] = { { fairTaxes, points } }");
    expect({"20575"});  // the silver is multiplied by 1.25 instead of 1.05
    tap("Levy");
    EXPECT_EQ(GlobelValue::charInfo.silver, 250000u + 20575);
}
TEST_F(Levy, BringsMoreSilverWithTheGoldenWolfMedal) {
    enter("local goldenWolf = 1001 player.ownMedals[goldenWolf] = { slot = 2, level = 1 }");
    expect({"18929"});  // the silver is multiplied by 1.15 instead of 1.05
    tap("Levy");
    EXPECT_EQ(GlobelValue::charInfo.silver, 250000u + 18929);
}
TEST_F(Levy, BringsAQuarterMoreSilverDuringTheFestival) {
    enter("player.kind = 'veteran' received(player.link, u32(C_2_S_LOAD_FESTIVAL_INFO))");
    expect({"21604"});
    tap("Levy");
    EXPECT_EQ(GlobelValue::charInfo.silver, 250000u + 21604);
}
TEST_F(Levy, BringsMoreSilverWithTheLegionTechnologyTithes) {
    PlayerTest::enter("veteran");
    // A legion adds 10% without this technology, and 1% more for each of its levels.
    enter("player.guild.techs[2].level = 0");
    const int64_t without = ::Levy::income(), before = GlobelValue::charInfo.silver;
    enter("player.guild.techs[2].level = 11");
    EXPECT_NEAR(double(::Levy::income()), double(without) * 1.21 / 1.1, 2);
    tap("Force");
    EXPECT_NEAR(double(GlobelValue::charInfo.silver), double(before) + double(without) * 1.21 / 1.1, 2);
}
TEST_F(Levy, ShowsTheSameSilverWhileThePlayerLooksAtAnotherArea) {
    GlobelValue::worldAreaInfo.worldId = 8;
    GlobelValue::worldAreaInfo.yield = 3000;
    enter();
    expect({"17283"});
}
TEST_F(Levy, AfterTheDailyLimitOnlyForcedLeviesForGoldArePossible) {
    enter("levy.used = 6");
    tap("Levy");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_Collection>());
    tap("Force");
    expect({"0/6", "25"});
    GlobelValue::charInfo.gold = 24;
    stage.sent.clear();
    tap("Force");
    expect({"You have too little gold."});
    GlobelValue::charInfo.silver = 4000000;
    tap("Force");
    expect({"You have no room for more silver."});
    EXPECT_TRUE(stage.sent.empty());
}
TEST_F(Levy, IgnoresFurtherTapsBeforeTheReply) {
    enter("on(C_2_S_FORCE_COLLECTION, function() end)");
    tap("Force");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_ForceCollection>());
    stage.sent.clear();
    tap("Force");
    tap("Levy");
    EXPECT_TRUE(stage.sent.empty());
    tap(CloseDialog);
    EXPECT_FALSE(stage.shows("CCCollectionDialog"));
}
TEST_F(Levy, GoldEndsTheCoolDownBetweenTwoLevies) {
    enter();
    tap("Levy");
    tap("Levy");
    expect({"5 gold"});
    tap(CheckBox);
    tap("OK");
    EXPECT_EQ(GlobelValue::charInfo.gold, 4795u);
    expect({"5/6"});
    tap("Levy");
    tap("Levy");                                   // the game doesn't ask again
    EXPECT_EQ(GlobelValue::charInfo.gold, 4791u);  // minus 5 for the wait, plus 1 that the third levy has brought
    expect({"3/6"});
}
TEST_F(Levy, NoGoldIsPaidIfTheCoolDownEndsBeforeThePlayerConfirms) {
    enter();
    tap("Levy");
    tap("Levy");
    Clock::advance(600);
    tap("OK");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_DeleteCDTime>());
    tap("Levy");
    expect({"4/6"});
}

TEST_F(Levy, AnEventDisappearsAfterThePlayerHasAnsweredIt) {
    enter("levy.events = { 1, 2, 1 }");
    expect({"<Caravan>", "Merchants ask to pass the gate after dark.", "A:Let them in"});
    tap("<Flood>");
    tap("B:Reap early");
    const auto answer = stage.lastSent<Packet_C2S_EventSelect>();
    EXPECT_EQ(std::pair(int(answer.option), int(answer.position)), std::pair(2, 1));
    expect({"You get 400Food", "A:Let them in"});
    EXPECT_FALSE(stage.shows("<Flood>"));
    EXPECT_EQ(GlobelValue::collectionInfo.events.size(), 2u);

    const std::string refuses = "send(S_2_C_EVENT_SELECT, u8(1))";
    stage.server(on(C_2_S_EVENT_SELECT, refuses));
    tap("A:Let them in");
    EXPECT_FALSE(stage.shows("You get 9000Silver"));
    EXPECT_EQ(GlobelValue::collectionInfo.events.size(), 2u);
    stage.server("player.levy.events = {}");  // as if the player had answered the events on another device
    tap("A:Let them in");
    EXPECT_FALSE(stage.shows("<Caravan>"));
}
TEST_F(Levy, TheSelectedEventStaysSelectedWhenTheSilverArrives) {
    enter("levy.events = { 1, 2 }");
    stage.tap("Levy");
    stage.tap("<Flood>");
    stage.settle();
    expect({"The levy brought ", "B:Reap early"});
}
TEST_F(Levy, AnAnsweredEventIsOfferedAgainIfTheConnectionBreaksBeforeTheReply) {
    enter("levy.events = { 1, 2 }");
    lose(stage, C_2_S_EVENT_SELECT);
    tap("A:Let them in");
    Until::reached(EachLogin);
    tap(CloseDialog);
    open("CCCollectionDialog");
    expect({"<Caravan>", "<Flood>"});
}
TEST_F(Levy, AnAnswerToAnEventIsRewardedOnlyIfTheServerAcceptsIt) {
    constexpr int32_t Support = 5, OneLevyMore = 9;  // types of rewards
    auto& city = GlobelValue::collectionInfo;
    city.stat0 = 10;  // the people's support, which is at most 100
    city.leviesUsed = 3;
    // The answers that wait for the server's reply: the event, and up to two rewards
    GlobelValue::levyAnswers = {{1, {Support, 50}}, {1, {Support, 20, OneLevyMore, 1}}, {2, {Support, 95}}, {2}};
    const struct {
        bool isRefused;
        int support, leviesUsed;
    } replies[] = {{true, 10, 3}, {false, 30, 2}, {false, 100, 2}, {false, 100, 2}};
    for (const auto& [isRefused, support, leviesUsed] : replies) {
        arrives("send(S_2_C_EVENT_SELECT, u8(" + std::to_string(isRefused) + "))");
        EXPECT_EQ(std::pair(int(city.stat0), int(city.leviesUsed)), std::pair(support, leviesUsed));
    }
}

struct Conscription : PlayerTest {
    static constexpr CCPoint Amount{223, 340};  // the field for the number of soldiers
    static constexpr char All[] = "d388.png", None[] = "d386.png";

    Conscription() {
        GlobelValue::draftNum = 0;
        arrives("player.soldiers = 146200 sendStocks()");
    }
};

TEST_F(Conscription, TurnsFoodIntoSoldiersUntilTheBarracksAreFull) {
    open("CCDraftDialog");  // the barracks have room for 9800 more soldiers
    expect({"0/9800"});
    tap(All);
    expect({"9800/9800", "2450"});
    tap(None);
    expect({"0/9800"});
    stage.tap(Amount);
    stage.type("99999");
    stage.tap({400, 20});  // closes the keyboard
    expect({"9800/9800"});
    stage.tap("Draft");
    tap("Draft");
    EXPECT_EQ(stage.lastSent<Packet_C2S_Draft>().amount, 9800u);
    EXPECT_EQ(GlobelValue::charInfo.soldiers, 156000u);
    EXPECT_EQ(GlobelValue::charInfo.food, 90000u - 2450);
    expect({"0/0"});
    tap("All");
    expect({"The barracks are full."});
}
TEST_F(Conscription, DraftsTheTypedNumberEvenIfTheKeyboardIsStillOpen) {
    const auto typeAndDraft = [this](const char* typed, float seconds) {
        stage.tap(Amount);
        stage.type(typed);
        stage.run(seconds);
        tap("Draft");
        return stage.lastSent<Packet_C2S_Draft>().amount;
    };
    open("CCDraftDialog");
    EXPECT_EQ(typeAndDraft("400", 0.2f), 400u);
    tap("All");
    EXPECT_EQ(typeAndDraft("80", 0), 80u);
}
TEST_F(Conscription, AReopenedDialogStartsAtZeroEvenIfTheLastDraftGotNoReply) {
    open("CCDraftDialog");
    stage.tap("All");
    stage.run(0.1f);
    stage.server("on(C_2_S_DRAFT, function() end)");
    stage.tap("Draft");
    tap(CloseDialog);
    open("CCDraftDialog");
    expect({"0/9800"});
}
TEST_F(Conscription, TheMessageForAFreeDraftDoesNotCountSoldiersPaidWithFood) {
    open("CCDraftDialog");
    stage.tap(Amount);
    stage.type("400");
    stage.run(0.2f);
    stage.tap("Draft");
    tap("Free draft");
    EXPECT_EQ(GlobelValue::charInfo.soldiers, 146200u + 400 + 1500);
    expect({"1500 soldiers have joined you."});
}
TEST_F(Conscription, TheOpenDialogOffersMoreSoldiersAfterSomeAreLost) {
    const Packet_S2C_DraftRes full{.soldiers = 156000, .food = 87550};
    stage.server(on(C_2_S_DRAFT, sends(S_2_C_DRAFT_RES, full)));
    open("CCDraftDialog");
    tap("All");
    tap("Draft");
    expect({"0/0"});
    arrives("player.soldiers, player.food = 155000, 87550 sendStocks()");
    stage.run(0.2f);
    expect({"0/1000"});
}
TEST_F(Conscription, FoodAndRoomInTheBarracksLimitTheDraft) {
    const struct {
        uint32_t soldiers, food;
        const char *most, *answer;
    } cases[] = {{146200, 100, "0/400", nullptr},
                 {146200, 0, "0/0", "There is no food left to pay soldiers with."},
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

struct PaidCoolDowns : ServerTest {};
TEST_F(PaidCoolDowns, PayingEndsOnlyTheChosenCoolDown) {
    using Timers = Packet_S2C_CharTimeInfo;
    auto& timers = GlobelValue::charTimeInfo.timers;
    const struct {
        int kind, timer;  // `timer` is -1 if this kind has no timer
    } cases[] = {{Packet_C2S_DeleteCDTime::Levy, Timers::Levy},
                 {2, Timers::Strengthening},
                 {9, Timers::CityMove},
                 {16, Timers::Harvest},
                 {32, Timers::Dice},
                 {8, -1},
                 {33, -1}};
    const auto sendsPayment = [](bool isRefused, int kind) {
        return sends(S_2_C_DELETE_CD_TIME, Packet_S2C_DeleteCDTime{.result = isRefused, .kind = uint8_t(kind)});
    };
    for (const auto& [kind, timer] : cases) {
        for (MarkedCoolDown& one : timers) one.start(60);
        arrives(sendsPayment(true, kind));
        EXPECT_TRUE(std::ranges::all_of(timers, [](const MarkedCoolDown& one) { return one.left() > 0; })) << kind;
        arrives(sendsPayment(false, kind));
        for (int i = 0; i < int(timers.size()); ++i)
            EXPECT_EQ(timers[size_t(i)].left() == 0, i == timer) << kind << " " << i;
    }
    const Packet_S2C_DeleteCDTime unknownBuilder{.kind = Packet_C2S_DeleteCDTime::Building, .builder = 200};
    arrives(sends(S_2_C_DELETE_CD_TIME, unknownBuilder));
}

struct CityPanels : PlayerTest {
    CityPanels() {
        stage.run(0.1f);  // waits for the answers to the login's requests
    }
};

TEST_F(CityPanels, OneCheckBoxSwitchesOffAllListedConfirmationDialogs) {
    dontAskAgain(CostNotice::LevyCoolDown);
    open("CCDefaltSettingsDialog");
    stage.run(0.6f);
    expect({"      Levy", "         Fights"});
    EXPECT_FALSE(stage.shows("          Horses"));  // this question needs a higher level
    const CCPoint all{60, 370}, first{98, 330};     // check boxes
    stage.tap(all);
    using enum CostNotice;
    for (const CostNotice kind : {BuildingCoolDown, LevyCoolDown, AppointingCoolDown, ArenaAttempts, ArenaCoolDown})
        EXPECT_TRUE(GlobelValue::isHasCostNotice[kind]) << int(kind);
    EXPECT_FALSE(GlobelValue::isHasCostNotice[CostNotice::HorseRun]);
    stage.tap(first);
    EXPECT_FALSE(GlobelValue::isHasCostNotice[CostNotice::BuildingCoolDown]);
    stage.tap(all);  // one question isn't ticked, so this tap ticks all of them
    EXPECT_TRUE(GlobelValue::isHasCostNotice[CostNotice::BuildingCoolDown]);
    stage.run(0.4f);
    stage.tap(all);
    EXPECT_FALSE(GlobelValue::isHasCostNotice[CostNotice::ArenaAttempts]);
}

TEST_F(CityPanels, TheArmourSettingAppearsOnlyAfterThePlayerReachesCampaign2) {
    for (const bool isReached : {false, true}) {
        GlobelValue::charInfo.campaigns = {1};
        if (isReached) GlobelValue::charInfo.campaigns.push_back(2);
        open("CCDefaltSettingsDialog");
        stage.run(0.6f);
        EXPECT_EQ(stage.shows("            Armour"), isReached);
        tap(CloseDialog);
    }
}

TEST_F(CityPanels, APlayersCardShowsHisLegionAndCity) {
    const auto show = [this](const std::string& name) {
        addToScene(make<CFeudatoryInfoDialog>(PlayerName(name)), 100);
        stage.settle();
    };
    show("Ma Chao");
    expect({"Ma Chao", "25", "Governor", "Red Banner", "Northgate1"});
    arrives("player.world, player.prestige = 2, 60");
    show(GlobelValue::accinfo.roleName.str());
    expect({"newcomer", "30", "Clerk", "Riverbend1"});
}

using CardsOnAPhone = PhoneTest;

TEST_F(CardsOnAPhone, APlayersCardIsStretchedLikeTheRestOfTheScreen) {
    open("CFeudatoryInfoDialog");
    const CCSize design = makeSprite("UI/a/a830.png")->getContentSize(), shown = Screen::find("UI/a/a830.png").size;
    EXPECT_EQ(shown.width, 3 * design.width);
    EXPECT_EQ(shown.height, 2.25f * design.height);
}

TEST_F(CityPanels, UsedUpHarvestsAndTavernTalksCanBeBoughtBackForGold) {
    const std::string lacksAll = "player.harvests, player.tavern.talks = 0, 6 sendCharacter()";
    arrives("player.firstDay = player.day - 2 " + lacksAll);
    GlobelValue::collectionInfo.leviesUsed = GlobelValue::collectionInfo.leviesAllowed;
    open("CCFindSysDialog");
    expect({"7 harvests", "An evening at the inn"});  // in winter, the dialog offers 7 harvests instead of 5
    EXPECT_FALSE(stage.shows("12 levies"));           // the sample server doesn't offer this income
    const char* const lastRow = "c208_1.png";
    tap(lastRow);
    expect({"Pay 10 gold to bring in: Inn?"});
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_IncomeFind>().type, 4u);
    EXPECT_EQ(GlobelValue::charInfo.tavernCount, 0);
    expect({"Bring in An evening at the inn", "7 harvests"});
    tap(lastRow);
    tap("OK");
    EXPECT_EQ(GlobelValue::charInfo.harvestCount, 7);

    // Each can be bought back only once a day.
    arrives(lacksAll);
    stage.run(0.1f);
    EXPECT_FALSE(stage.shows(lastRow));

    // Now only the harvests can be bought back again.
    arrives("local talks = 4 player.hadMore = { [talks] = true } on(C_2_S_INCOME_FIND, function() end) " + lacksAll);
    stage.run(0.1f);
    tap(lastRow);
    tap("OK");
    stage.run(Timeout);
    tap(CloseDialog);
    // The reply arrives after the game has stopped waiting for it.
    arrives("local harvests = 2 send(S_2_C_INCOME_FIND, u32(harvests))");
    open("CCFindSysDialog");
    EXPECT_FALSE(stage.shows("CCFindSysView"));
}

}  // namespace
