#include "state/tavern.h"

#include "engine/Clock.h"
#include "features/tavern/CCTarvernDialog.h"
#include "net/messages/activities.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/generals.h"
#include "net/messages/tavern.h"
#include "net/Until.h"
#include "state/Activity.h"
#include "state/event_details.h"
#include "state/events.h"
#include "state/GameConfig.h"
#include "state/GlobelValue.h"
#include "support/lose.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

constexpr uint32_t GuanLie = 2, XunBai = 9, DianHu = 10;

// At first, three guests are there: the innkeeper, the sergeant, who is a teacher, and the general Shen Zhou. A teacher
// raises an attribute of one of the player's generals. Only generals who have been reincarnated can learn, like Xun Bai
// and Dian Hu.
struct TavernTest : PlayerTest {
    static constexpr CCPoint Pupil{400, 290};  // one of the generals who can learn

    const uint32_t gold = G::charInfo.gold;  // before the test

    // `before` is a script that first changes something on the server.
    void openTavern(const std::string& before = "") { open("CCTarvernDialog", before); }
    const SGeneralInfo& general(uint32_t id) const { return G::generalMap.at(id); }
    int learntLeadership() const { return general(DianHu).addLeader + general(XunBai).addLeader; }
    // Talks to the sergeant. Then a list opens, in which the player chooses who learns from him.
    void talkToSergeant() {
        tap("Sergeant");
        tap("OK");
    }
};

TEST_F(TavernTest, TheInnkeeperPromises100SilverForEachLevelOfThePlayer) {
    G::buildings[0]->level = 40;  // the level of his main building is the player's level
    openTavern();
    tap("Innkeeper");
    expect({"Have you heard of the red steed?", "Silver+4000"});
}

TEST_F(TavernTest, AGuestLeavesAfterHisTalkWhichUsesUpAFreeOne) {
    openTavern();
    expect({"6"});  // free talks
    tap("Innkeeper");
    tap("OK");
    EXPECT_FALSE(stage.shows("Innkeeper"));
    EXPECT_FALSE(stage.shows("Who is to learn?"));  // only a teacher asks this
    expect({"5"});
}

TEST_F(TavernTest, AGeneralOffersHisService) {
    openTavern();
    tap("Shen Zhou");
    expect({"My sword is yours. Send for me."});
    EXPECT_EQ(stage.lastSent<Packet_C2S_TavernTalkWithNpc>().guest.kind, TavernNpcInfo::General);
}

TEST_F(TavernTest, TheFirstTalkAfterTheFreeOnesCosts5Gold) {
    openTavern("player.tavern.talks = 6");  // today's free talks are used up
    tap("Innkeeper");
    expect({"This talk costs ", "5 gold"});
    G::charInfo.gold = 5;
    tap("OK");
    EXPECT_EQ(G::charInfo.gold, gold - 5);
    expect({to_str(gold - 5).c_str()});
}

TEST_F(TavernTest, AGuestStaysIfThePlayerCannotPayForTheTalk) {
    openTavern("player.tavern.talks = 7");  // the next talk costs 10 gold
    G::charInfo.gold = 9;
    tap("Shen Zhou");
    tap("OK");
    expect({"You do not have enough gold", "Shen Zhou"});
}

TEST_F(TavernTest, OnlyReincarnatedGeneralsCanLearn) {
    openTavern();
    G::generalMap.at(DianHu).reincarnationCount = 7;
    tap("Sergeant");
    expect({"Leadership+1"});
    tap("OK");
    expect({"Who is to learn?", "Dian Hu", "7", "Xun Bai"});
    EXPECT_FALSE(stage.shows("Cai Ying"));  // one of the other generals
}

TEST_F(TavernTest, ATeacherTrainsOneGeneralAndLeaves) {
    openTavern();
    talkToSergeant();
    stage.tap(Pupil);
    tap("OK");
    tap("OK");  // confirms who learns
    EXPECT_EQ(learntLeadership(), 1);
    expect({"He has learnt it."});
    EXPECT_EQ(G::charInfo.tavernCount, 1);  // one talk is used up
    stage.run(1);                           // until the list of generals has closed
    EXPECT_FALSE(stage.shows("Who is to learn?"));
    EXPECT_FALSE(stage.shows("Sergeant"));
}

// A second finger rests on another general, and lifts while the question is open.
TEST_F(TavernTest, ATeacherTrainsTheGeneralInTheQuestionEvenIfAnotherIsSelectedBehindIt) {
    openTavern();
    talkToSergeant();
    tap("Dian Hu");
    const CCPoint other = stage.placeOf("Xun Bai");
    const int secondFinger = 1;
    stage.touchDown(other, secondFinger);
    tap("OK");
    stage.touchUp(other, secondFinger);
    tap("OK");  // confirms that Dian Hu learns
    EXPECT_EQ(general(DianHu).addLeader, 1);
    EXPECT_EQ(general(XunBai).addLeader, 0);
}

TEST_F(TavernTest, ATeacherStaysUntilHeHasTaughtAGeneral) {
    openTavern();
    talkToSergeant();
    tap(CloseDialog);  // closes the list without a choice
    tap("Leave");
    openTavern();
    expect({"Sergeant"});
    talkToSergeant();
    tap("OK");     // the first general in the list is selected
    tap("OK");     // confirms who learns
    stage.run(1);  // until the list of generals has closed
    tap("Leave");
    openTavern();
    EXPECT_FALSE(stage.shows("Sergeant"));
}

TEST_F(TavernTest, ATeacherLeavesAfterHisLessonEvenIfAnotherGuestIsTapped) {
    openTavern();
    talkToSergeant();
    stage.tap(Pupil);
    tap("OK");
    stage.moveServer(2);
    stage.tap("OK");   // confirms who learns
    stage.run(1);      // until the list of generals has closed
    tap("Innkeeper");  // before the reply arrives
    EXPECT_EQ(learntLeadership(), 1);
    EXPECT_FALSE(stage.shows("Sergeant"));
    expect({"Shen Zhou"});  // stays, because the player has not talked to him
}

TEST_F(TavernTest, IfTwoGuestsAreAlikeTheOneWhoTalkedLeaves) {
    openTavern("local innkeeper = { 1, 1 } player.tavern.guests = { innkeeper, innkeeper }");
    const CCPoint second{200, 360};
    tap(second);
    tap("OK");
    expect({"Innkeeper"});  // the first one
    stage.sent.clear();
    tap(second);                                                  // an empty place now
    EXPECT_FALSE(stage.hasSent<Packet_C2S_TavernTalkWithNpc>());  // no second talk begins
}

// During the event "Tavern feast", the lantern maker brings a steel glaive, a lesson for two points of leadership, and
// 500 silver.
struct TavernFeast : TavernTest {
    static constexpr char LanternMakerIsThere[] = "player.tavern.table = 4";
};

TEST_F(TavernFeast, TheGuestBringsAnItemALessonAndSilver) {
    openTavern(LanternMakerIsThere);
    tap("Lantern maker");
    expect({"Steel glaive*1  Leadership+2  Silver*500  "});
    tap("OK");
    expect({"Leadership +2", "Dian Hu"});  // the list of generals who can learn
    tap("OK");                             // Dian Hu is selected
    tap("OK");                             // confirms that he learns
    EXPECT_EQ(general(DianHu).addLeader, 2);
    expect({"5"});  // the free talks left. The three presents have used up only one of six
}

TEST_F(TavernFeast, AFeastThatBeginsWhileTheTavernIsOpenBringsPresents) {
    openTavern(LanternMakerIsThere);
    G::g_tavernActivityState = false;
    G::s_travelActivityInfo.endTime = 1;  // the last feast ended long ago
    stage.moveServer(1.2);  // the tavern looks for a feast each second, so also before the presents arrive
    const uint32_t tomorrow = uint32_t(Clock::now() + 86400);
    stage.server(sends(S_2_C_ACTIVITY_DAY,
                       Packet_S2C_ActivityDay{
                           .type = Activity::TavernFeast, .name = "Tavern feast", .status = 1, .endTime = tomorrow}));
    stage.settle();
    stage.run(1.1f);  // until the tavern looks again
    expect({"Guests in a feast dress bring presents."});
    tap("Lantern maker");
    tap("OK");
    expect({"Leadership +2"});
}

TEST_F(TavernFeast, TheTimeLeftIsShown) {
    openTavern();
    G::s_travelActivityInfo.endTime = uint32_t(Clock::now() + 3600);
    stage.run(1.1f);  // the tavern updates the time each second
    EXPECT_TRUE(stage.mentions("The feast ends in 0 d 0 h 59 min"));
}

TEST_F(TavernFeast, AfterTheFeastAGuestGivesTheShownAmountOfSilver) {
    const char* const endFeast =
        "local feast, days = Activity.TavernFeast, 3 player.events[feast][days] = 0 sendEvent(feast)";
    stage.server(endFeast);
    openTavern(LanternMakerIsThere);
    const uint32_t silver = G::charInfo.silver;
    tap("Lantern maker");
    const uint32_t brought = G::charInfo.silver - silver;
    EXPECT_GT(brought, 0u);
    expect({("Silver+" + std::to_string(brought)).c_str()});
}

// The player can move on to another tavern, or buy a round of drinks. Both bring new guests, and the immortal comes
// closer. The player can call him at 100.
struct NewGuests : TavernTest {
    static constexpr char SpecialGuest[] = "A special guest sits here.\nDo you want to go on without a talk?";
};

TEST_F(NewGuests, ThePlayerIsAskedBeforeHeLeavesASpecialGuest) {
    const struct {
        const char* guest;  // his kind and his id
        bool isSpecial;
    } cases[] = {{"{ 2, 1458 }", true},  // the general Shen Zhou
                 {"{ 3, 4 }", true},     // the sergeant, who is a teacher
                 {"{ 1, 1 }", false}};   // the innkeeper
    for (const auto& [guest, isSpecial] : cases) {
        openTavern("player.tavern.guests = { " + std::string(guest) + " }");
        tap("Move on");
        expect({"Do you want to go on to the tavern of another city? It is free today."});
        tap("OK");
        EXPECT_EQ(stage.shows(SpecialGuest), isSpecial) << guest;
        EXPECT_EQ(stage.hasSent<Packet_C2S_lookForOtherCity>(), !isSpecial) << guest;
        closeScreens();
    }
}

TEST_F(NewGuests, HigherLevelsHaveMoreFreeMovesRoundsAndTalks) {
    const struct {
        int level, moves, rounds;
        const char* talks;
    } cases[] = {{209, 3, 1, "6"}, {210, 6, 1, "6"}, {240, 6, 2, "6"}, {270, 6, 2, "10"}, {290, 6, 3, "10"}};
    const auto isFree = [&](const char* button) {
        tap(button);
        const bool isFree = std::ranges::any_of(
            stage.texts(), [](const std::string& text) { return text.ends_with("It is free today."); });
        tap("Cancel");
        return isFree;
    };
    for (const auto& [level, moves, rounds, talks] : cases) {
        G::buildings[0]->level = level;
        openTavern();
        expect({talks});
        G::s_tavernFreeExpireTime = {.searchesUsed = moves - 1, .drinksUsed = rounds - 1};
        EXPECT_TRUE(isFree("Move on") && isFree("Drinks")) << level;
        G::s_tavernFreeExpireTime = {.searchesUsed = moves, .drinksUsed = rounds};
        EXPECT_FALSE(isFree("Move on") || isFree("Drinks")) << level;
        closeScreens();
    }
}

TEST_F(NewGuests, MovingOnToAnotherTavernBringsTheImmortalGuestCloser) {
    openTavern("player.tavern.progress = 85");
    expect({"The dragon inn", "85/100"});
    EXPECT_FALSE(stage.mentions("The immortal comes closer"));
    tap("Move on");
    tap("OK");
    tap("OK");  // leaves the special guest
    expect({"The river inn", "Smith", "90/100", "The immortal comes closer: +5"});
}

TEST_F(NewGuests, TheFourthMoveAndTheSecondRoundOfDrinksOfADayCostGold) {
    openTavern("player.tavern.searches, player.tavern.drinks = 3, 1");
    const struct {
        const char *button, *question, *shownPrice;
        uint32_t price;
    } cases[] = {{"Move on", "The way to another tavern costs ", "10 gold", 10},
                 {"Drinks", "A round of drinks costs ", "50 gold", 50}};
    for (const auto& [button, question, shownPrice, price] : cases) {
        G::charInfo.gold = price - 1;
        tap(button);
        expect({question, shownPrice});
        tap("OK");
        expect({"You do not have enough gold"});
        G::charInfo.gold = price;
        tap(button), tap("OK");
        expect({"A special guest sits here.\nDo you want to go on without a talk?"});  // the next question
        tap("Cancel");
        stage.run(4);  // until the refusal has disappeared
    }
}

TEST_F(NewGuests, ARoundOfDrinksBringsNewGuestsToTheSameTavern) {
    openTavern("player.tavern.progress = 85");
    expect({"The dragon inn", "Innkeeper"});
    tap("Drinks");
    tap("OK");
    tap("OK");  // leaves the special guest
    expect({"The dragon inn", "Smith"});
    expect({"100/100"});  // a round brings the immortal closer by 15
}

TEST_F(NewGuests, TheImmortalCannotBeCalledBefore100) {
    openTavern("player.tavern.progress = 99");
    tap("Immortal");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_TavernRequestImmortal>());
}

TEST_F(NewGuests, TheOtherGuestsLeaveWhenTheImmortalComes) {
    openTavern("player.tavern.progress = 105");
    tap("Immortal");
    expect({"5/100"});  // his visit uses up 100
    EXPECT_FALSE(stage.shows("Innkeeper"));
}

TEST_F(NewGuests, NoTalkStartsWithAGuestWhoIsAboutToLeave) {
    openTavern("player.tavern.progress = 100");  // so the player can call the immortal
    stage.tap("Immortal");                       // all other guests leave when he comes
    stage.tap("Innkeeper");
    stage.settle();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_TavernTalkWithNpc>());
}

TEST_F(NewGuests, TheThirdFreeRoundOfDrinksIsNotMarkedAsFree) {
    openTavern();
    G::buildings[0]->level = 290;  // from this level on, three rounds a day are free
    const int allFreeMoves = 6;    // at this level. If one were left, the button "Move on" would be marked, too
    G::s_tavernFreeExpireTime = {.searchesUsed = allFreeMoves, .drinksUsed = 1};
    stage.run(1.1f);  // the marks change once a second
    expect({"free"});
    G::s_tavernFreeExpireTime.drinksUsed = 2;
    stage.run(1.1f);
    EXPECT_FALSE(stage.shows("free"));  // the mark only announces the first two rounds
    tap("Drinks");
    expect({"Do you want to buy a round for new guests? It is free today."});
}

TEST_F(NewGuests, FreeActionsAreMarkedAsFreeEvenIfYesterdaysWereUsedUp) {
    G::s_tavernFreeExpireTime = {.searchesUsed = 6, .drinksUsed = 3};  // what the game still remembers of yesterday
    openTavern();     // the server sends the numbers of today: nothing is used up
    stage.run(1.1f);  // the marks change once a second
    expect({"free"});
}

TEST_F(NewGuests, ThePlayerCannotMoveOnBeforeTheGuestsLoad) {
    const char* const question = "Do you want to go on to the tavern of another city? It is free today.";
    stage.moveServer(2);  // the guests arrive after two seconds
    addToScene(make<CCTarvernDialog>());
    stage.run(0.1f);
    tap("Move on");
    EXPECT_FALSE(stage.shows(question));
    expect({"Innkeeper"});  // the guests are there now
    tap("Move on");
    expect({question});
}

TEST_F(NewGuests, ThePlayerIsAskedAgainIfAMoveToAnotherTavernIsNoLongerFree) {
    dontAskAgain(CostNotice::GuestSearch);  // switches off the question about gold, but not the one about a free move
    openTavern("player.tavern.searches = 2");
    tap("Move on");
    expect({"Do you want to go on to the tavern of another city? It is free today."});
    const Packet_S2C_TavernFreeExpireTime noFreeMoveLeft{.searchesUsed = 3};
    arrives(sends(S_2_C_TAVERN_FREE_EXPIRE_TIME, noFreeMoveLeft));
    tap("OK");
    // The game asks nevertheless, because he has only agreed to a free move.
    expect({"The way to another tavern costs ", "10 gold"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_lookForOtherCity>());
    EXPECT_TRUE(G::isHasCostNotice[CostNotice::GuestSearch]);  // his setting stays the same
}

// The player spends points to raise his generals' attributes. For soldiers, he spends 100 at once.
struct AttributePoints : TavernTest {
    static constexpr CCPoint SpendPoint{400, 50};

    struct Points {
        int leadership = 0, strength = 0, soldiers = 0;
    };
    // Returns a script that gives the player only these points.
    static std::string hasPoints(const Points& points) {
        return "player.tavern.pool = { [7] = " + to_str(points.soldiers) + ", [27] = " + to_str(points.leadership) +
               ", [28] = " + to_str(points.strength) + ", [29] = 0 }";
    }
};

TEST_F(AttributePoints, HoldingTheOkButtonSpendsPointsAgainAndAgain) {
    openTavern(hasPoints({.soldiers = 200}));
    tap("Soldiers 200");
    expect({"Soldiers +100", "Dian Hu"});
    stage.touchDown(SpendPoint);
    stage.run(2);
    stage.touchUp(SpendPoint);
    EXPECT_EQ(general(DianHu).addSoldiers, 200);
}

TEST_F(AttributePoints, ATapOnTheAttributeOffersTheNextOne) {
    const CCPoint attribute{393, 405};
    openTavern(hasPoints({.leadership = 3, .soldiers = 250}));
    tap("Leadership 3");
    expect({"Soldiers +100"});  // the list always begins with the first attribute that has points
    tap(attribute);
    expect({"Leadership +1"});
    tap(SpendPoint);
    EXPECT_EQ(general(DianHu).addLeader, 1);
    expect({"Leadership 2"});  // the points that are left
}

TEST_F(AttributePoints, TheSelectedGeneralStaysSelectedForTheNextAttribute) {
    openTavern(hasPoints({.leadership = 1, .strength = 1}));
    tap("Leadership 1");
    tap("Xun Bai");
    tap(SpendPoint);  // the last point of leadership, so the strength follows
    stage.run(0.4f);  // so that the next tap isn't ignored as a double tap
    tap(SpendPoint);
    EXPECT_EQ(general(XunBai).addLeader, 1);
    EXPECT_EQ(general(XunBai).addStrength, 1);
}

TEST_F(AttributePoints, TheOpenListShowsTheRaisedAttributes) {
    openTavern(hasPoints({.leadership = 9}));
    tap("Leadership 9");
    // The list shows the whole leadership, and the learnt part in brackets.
    for (const uint32_t id : {DianHu, XunBai}) expect({(to_str(general(id).leader) + "(+0)").c_str()});
    stage.tap(SpendPoint);  // for Dian Hu, who is selected at first
    stage.tap("Xun Bai");
    tap(SpendPoint);
    EXPECT_EQ(learntLeadership(), 2);
    for (const uint32_t id : {DianHu, XunBai}) expect({(to_str(general(id).leader + 1) + "(+1)").c_str()});
}

TEST_F(AttributePoints, APointIsSpentEvenIfTheDialogClosesBeforeTheReply) {
    openTavern(hasPoints({.leadership = 9}));
    tap("Leadership 9");
    stage.tap(SpendPoint);
    stage.tap(CloseDialog);
    stage.settle();
    EXPECT_EQ(learntLeadership(), 1);
    expect({"Leadership 8"});
}

TEST_F(AttributePoints, ADoubleTapOnTheLastPointOfAnAttributeSpendsNoOtherPoint) {
    openTavern(hasPoints({.leadership = 1, .strength = 3}));
    tap("Leadership 1");
    stage.tap(SpendPoint);
    stage.run(0.2f);
    tap(SpendPoint);  // the dialog has just switched to the strength
    EXPECT_EQ(G::s_mapGeneralAttAdd, (std::map<int32_t, int32_t>{{TavernStrength, 3}}));
    stage.run(0.3f);
    tap(SpendPoint);  // comes late enough to be meant for the strength
    EXPECT_EQ(G::s_mapGeneralAttAdd[TavernStrength], 2);
    expect({(to_str(general(DianHu).strength + 1) + "(+1)").c_str()});
}

TEST_F(AttributePoints, AnImpatientTapGivesNoPointToAnotherGeneralIfTheSelectedOneCanLearnNoMore) {
    openTavern(hasPoints({.leadership = 3}));
    tap("Leadership 3");
    tap("Xun Bai");
    for (int taps = 0; taps < 3; ++taps) {  // Xun Bai can only learn two points
        stage.tap(SpendPoint);
        stage.run(0.35f);
    }
    EXPECT_EQ(general(XunBai).addLeader, 2);
    EXPECT_EQ(general(DianHu).addLeader, 0);
}

TEST_F(AttributePoints, TheOpenTavernShowsNewPoints) {
    openTavern(hasPoints({.leadership = 3}));
    arrives("grant(FirstTavernPoint, 2)");  // two points of leadership
    expect({"Leadership 5"});
    EXPECT_FALSE(stage.shows("Leadership 3"));
}

// From VIP level 8 on, the game can talk to the guests by itself. The player chooses the teachers, who learns, and how
// many talks there are.
struct AutomaticTalkSettings : TavernTest {
    // Check boxes
    static constexpr CCPoint Drinks{230, 327}, Generals{230, 297}, AllTeachers{230, 267}, FirstTeacher{230, 237};

    const AutoTavernConfig& settings = G::s_autoTavernConfigInfo;

    void openSettings() {
        openTavern("player.vip = 8 sendCharacter()");
        tap("By itself");
    }
    void chooseGuanLie() {
        tap("Choose");
        tap("Guan Lie");
        tap("OK");
    }
    void typeNumberOfTalks(const char* typed) {
        const CCPoint numberOfTalks{400, 250};
        stage.tap(numberOfTalks);
        stage.type(typed);
    }
    void scrollDown() {
        const CCPoint bottom{250, 120}, top{250, 400};
        stage.touchDown(bottom);
        stage.touchMove(top);
        stage.touchUp(top);
        stage.run(2);
    }
};

TEST_F(AutomaticTalkSettings, OpenFromVipLevel8On) {
    openTavern("player.vip = 7 sendCharacter()");
    tap("By itself");
    expect({"Only from VIP level 8 on does the tavern run by itself."});
    G::charInfo.vipLevel = 8;
    tap("By itself");
    expect({"Choose"});
}

TEST_F(AutomaticTalkSettings, OneTapChoosesATeacherOrAllOfThem) {
    openSettings();
    tap(FirstTeacher);
    tap(ClosePanel);
    EXPECT_FALSE(stage.shows("CCAutoTavernDialog"));
    EXPECT_FALSE(stage.shows("All talks are over."));  // none has begun
    EXPECT_EQ(settings.nNpc, std::vector{3});          // the teachers have the ids from 3 to 7
    tap("By itself");
    tap(AllTeachers);
    tap(ClosePanel);
    EXPECT_EQ(settings.nNpc, (std::vector{3, 4, 5, 6, 7}));
}

TEST_F(AutomaticTalkSettings, ThreeTapsASecondTickOneTeacherAfterTheOther) {
    openSettings();
    stage.hasFinger = true;
    for (int row = 0; row < 5; ++row) {
        stage.tap(FirstTeacher - CCPoint{0, 30 * float(row)});
        stage.run(0.23f);
    }
    tap(ClosePanel);
    EXPECT_EQ(settings.nNpc, (std::vector{3, 4, 5, 6, 7}));
}

TEST_F(AutomaticTalkSettings, AChosenGeneralCanBeRemovedAgain) {
    const CCPoint firstChosen{690, 340};
    openSettings();
    tap("Choose");
    tap("Dian Hu");
    tap("Guan Lie");
    EXPECT_EQ(std::ranges::count(stage.texts(), "Dian Hu"), 2);  // in the list of all generals, and among the chosen
    tap("OK");
    expect({"1.Dian Hu", "2.Guan Lie"});
    tap("Choose");
    stage.tap(firstChosen);
    tap("Remove");
    EXPECT_EQ(std::ranges::count(stage.texts(), "Dian Hu"), 1);  // only in the list of all generals
    tap("OK");
    expect({"1.Guan Lie"});
    EXPECT_FALSE(stage.shows("1.Dian Hu"));
    EXPECT_EQ(settings.gList, std::vector{int32_t(GuanLie)});
}

TEST_F(AutomaticTalkSettings, TheNumberOfTalksMustBeFrom1To999) {
    openSettings();
    tap(AllTeachers);
    chooseGuanLie();
    scrollDown();
    tap("Confirm");
    expect({"Say how many talks there are to be."});
    tap("OK");
    typeNumberOfTalks("1000");
    tap("Confirm");
    expect({"A number from 1 to 999, please."});
    tap("OK");
    typeNumberOfTalks("0000000001");  // is 1, although it has more than three digits
    tap("Confirm");
    EXPECT_FALSE(stage.shows("A number from 1 to 999, please."));
    tap("OK");  // begins the talks. They end at once, because Guan Lie has not been reincarnated
    expect({"None of the chosen generals can learn more: Leadership"});
    EXPECT_EQ(settings.count, 0);  // the end of the talks resets the number
}

TEST_F(AutomaticTalkSettings, NeedSomebodyToTalkTo) {
    openSettings();  // at first, only "Other cities" is ticked
    chooseGuanLie();
    scrollDown();
    typeNumberOfTalks("1");
    tap("Confirm");
    expect({"Choose what is to be done."});
}

TEST_F(AutomaticTalkSettings, AreRememberedAfterTheNextLogin) {
    openSettings();
    chooseGuanLie();
    tap(FirstTeacher);
    tap(ClosePanel);
    Until::reached(AnotherRole);  // the player logs out
    EXPECT_TRUE(settings.gList.empty());
    arrives("asks(C_2_S_LOAD_CHAR_INFO)");  // the player logs in again
    EXPECT_EQ(settings.gList, std::vector{int32_t(GuanLie)});
    EXPECT_EQ(settings.nNpc, std::vector{3});  // the id of the first teacher
}

TEST_F(AutomaticTalkSettings, TheReopenedDialogShowsTheLastChoice) {
    openSettings();
    chooseGuanLie();
    for (const CCPoint box : {Drinks, Generals, FirstTeacher}) tap(box);
    tap(ClosePanel);
    tap("By itself");
    expect({"1.Guan Lie"});
    tap(ClosePanel);  // saves what the check boxes show
    EXPECT_TRUE(settings.isDrink && settings.isGeneral);
    EXPECT_EQ(settings.nNpc, std::vector{3});  // the id of the first teacher
}

struct AutomaticTalks : TavernTest {
    // The first teaches one point of leadership, the second two points of strength.
    static constexpr int32_t LeadershipTeacher = 4, StrengthTeacher = 5;

    CCTarvernDialog* tavern = nullptr;

    // `count` in the settings is the number of talks, `gList` has the generals who learn, and `nNpc` the teachers. With
    // `isGeneral`, the player also talks to generals. With `isDrink`, he buys drinks to get new guests.
    void begin(const AutoTavernConfig& settings) {
        tavern = addToScene(make<CCTarvernDialog>());
        G::s_autoTavernConfigInfo = settings;
        tavern->autoTalkWithNPCExt();
    }
    void waitForEnd() {
        for (int i = 0; i < 300 && G::s_autoTavernConfigInfo.count; ++i) stage.run(0.1f);
        stage.run(1);
    }
    int learntStrength() const { return general(DianHu).addStrength + general(XunBai).addStrength; }
};

TEST_F(AutomaticTalks, TheGeneralsLearnFromTheChosenTeachersUntilAllTalksAreOver) {
    begin({.count = 3, .gList = {XunBai, DianHu}, .nNpc = {LeadershipTeacher, StrengthTeacher}});
    waitForEnd();
    expect({"All talks are over."});
    EXPECT_EQ(learntLeadership(), 2);  // from two talks, which bring one point each
    EXPECT_EQ(learntStrength(), 2);    // from the other talk, which brings two points
}

TEST_F(AutomaticTalks, GeneralsInTheTavernTeachNothing) {
    begin({.isGeneral = 1, .count = 2, .gList = {DianHu}});  // talks to generals, but to no teacher
    waitForEnd();
    expect({"All talks are over."});
    EXPECT_EQ(learntLeadership() + learntStrength(), 0);
}

TEST_F(AutomaticTalks, EndWhenNobodyCanLearnMore) {
    // After one reincarnation, Xun Bai can learn two points of strength.
    begin({.count = 9, .gList = {XunBai}, .nNpc = {StrengthTeacher}});
    waitForEnd();
    expect({"None of the chosen generals can learn more: Strength"});
    EXPECT_EQ(learntStrength(), 2);
}

TEST_F(AutomaticTalks, EndWhenThePlayerCannotPayForDrinks) {
    arrives("player.gold = 49 sendCharacter()");           // a round of drinks costs 50
    begin({.isDrink = 1, .count = 1, .gList = {DianHu}});  // he wants to talk to none of the present guests
    waitForEnd();
    expect({"You do not have enough gold"});
}

TEST_F(AutomaticTalks, WaitUntilTheGuestsLoad) {
    stage.moveServer(2);
    begin({.isGeneral = 1, .count = 1, .gList = {DianHu}});
    stage.settle();  // the guests arrive
    stage.run(1);    // the talk begins
    stage.settle();
    expect({"My sword is yours. Send for me."});  // the general Shen Zhou
    EXPECT_FALSE(stage.hasSent<Packet_C2S_lookForOtherCity>()) << "moves on, as if the tavern were empty";
}

TEST_F(AutomaticTalks, TheTavernCannotBeLeftBeforeTheirEnd) {
    begin({.isGeneral = 1, .count = 1, .gList = {DianHu}});
    stage.tap("Leave");
    expect({"The tavern is still running by itself.", "CCTarvernDialog"});
    waitForEnd();
    tap("Leave");
    EXPECT_FALSE(stage.shows("CCTarvernDialog"));
}

// The small panel shows one guest at a time.
struct SmallTavern : TavernTest {
    SmallTavern() { open("TavernTalk"); }
};

TEST_F(SmallTavern, TheButtonToTheLargeTavernAppearsAtLevel10) {
    for (const int level : {9, 10}) {
        closeScreens();
        G::buildings[0]->level = uint16_t(level);
        open("TavernTalk");
        EXPECT_EQ(stage.shows("Tavern"), level == 10);
    }
    tap("Tavern");
    expect({"CCTarvernDialog"});
}

TEST_F(SmallTavern, ATalkUsesUpAFreeOne) {
    G::buildings[0]->level = 11;  // the lowest level for a talk
    expect({"Shen Zhou", "Free talks: 6"});
    tap("Talk");
    expect({"My sword is yours. Send for me.", "Free talks: 5"});
}

TEST_F(SmallTavern, TheSeventhTalkOfADayCosts5Gold) {
    arrives("player.tavern.talks = 6 sendCharacter()");
    expect({"A talk costs 5 gold"});
    G::charInfo.gold = 4;
    tap("Talk");
    tap("OK");
    expect({"You have not enough gold."});
    tap("OK");
    G::charInfo.gold = 5;
    tap("Talk"), tap("OK");
    expect({"My sword is yours. Send for me."});
}

TEST_F(SmallTavern, TheNextGuestCostsGoldAndNeedsAMoment) {
    G::buildings[0]->level = 10;  // the lowest level for another guest
    tap("Next guest");
    expect({"[Shen Zhou]"});  // in the question whether the player wants to leave him
    tap("OK");
    expect({"The next guest costs ", "10 gold"});
    G::charInfo.gold = 9;
    tap("OK");
    expect({"You have not enough gold."});
    tap("OK");
    G::charInfo.gold = 10;
    for (const char* button : {"Next guest", "OK", "OK"}) tap(button);
    EXPECT_FALSE(stage.shows("Shen Zhou"));
    G::buildings[0]->level = 11;
    tap("Talk");
    expect({"Wait for the next guest."});
    stage.run(1.5f);
    expect({"Smith"});
}

struct SecondGuest : SmallTavern {
    // Calls the next guest, and confirms that Shen Zhou leaves and that it costs gold. The smith comes.
    SecondGuest() {
        for (const char* button : {"Next guest", "OK", "OK"}) tap(button);
        stage.run(1.5f);
    }
};

TEST_F(SecondGuest, TheNextGuestCanBeCalledAgainIfTheServerDoesNotReply) {
    lose(stage, C_2_S_FLASH_TAVERN);
    tap("Next guest");
    expect({"The next guest costs ", "10 gold"});
    tap("OK");
    stage.run(Timeout);
    tap("Next guest");
    expect({"The next guest costs ", "10 gold"});
}

TEST_F(SecondGuest, TheStopButtonEndsAutomaticTalks) {
    tap("By itself");
    tap("Most");
    tap("OK");
    EXPECT_TRUE(G::g_autoTalking);
    tap("Stop");
    EXPECT_FALSE(G::g_autoTalking);
    expect({"By itself"});
}

TEST_F(SecondGuest, AutomaticTalksEndAfterTheChosenNumberOfGuests) {
    G::buildings[0]->level = 11;               // the lowest level for a talk
    arrives("player.gold = 20 sendStocks()");  // enough for two guests, who cost 10 each
    tap("By itself");
    tap("Most");
    expect({"20", "2"});              // the price, and the number of guests
    EXPECT_FALSE(stage.shows("10"));  // the price of one guest
    tap("OK");
    EXPECT_TRUE(G::g_autoTalking);
    stage.run(5);
    expect({"Fan Mo", "Send for me, and we ride together."});  // the first guest. The game talks only to generals
    expect({"Singer", "By itself"});                           // the second guest, and the button to begin again
    EXPECT_FALSE(G::g_autoTalking);
    EXPECT_FALSE(stage.shows("You have not enough gold."));
}

}  // namespace
