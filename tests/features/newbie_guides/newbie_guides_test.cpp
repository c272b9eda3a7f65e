#include "net/messages/newbie_guides.h"

#include "engine/Screen.h"
#include "features/newbie_guides/GuideProgress.h"
#include "features/newbie_guides/NewBieGuideLayer.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/MyThread.h"
#include "net/Until.h"
#include "state/campaign.h"
#include "state/formations.h"
#include "state/GlobelValue.h"
#include "state/newbie_guides.h"
#include "support/PlayerTest.h"
#include "ui/CCProgress.h"
#include "ui/Openable.h"

namespace {

namespace G = GlobelValue;
using Guides::setStage;
using Guides::stageOf;

struct BeginnersGuide : PlayerTest {
    static constexpr CCPoint Anywhere{5, 5};

    explicit BeginnersGuide(const std::string& name = "beginner") : PlayerTest(name) {
        // `PlayerTest` pretends that the player has seen all guides. Here, he has seen none.
        std::erase_if(stage.device.answers, [](const auto& one) { return one.first.starts_with("getValuePref"); });
    }

    void visit(const char* scene) {
        open(scene);
        stage.run(2.5f);  // until a guide would have begun
    }
    CCNode* guide() { return stage.scene()->getChildByTag(Guides::Tag); }
    void setLevel(int level, int building = Building::Main) {
        arrives("building(" + std::to_string(building) + ").level = " + std::to_string(level) + " sendCity()");
        stage.run(1.6f);
    }
    // Follows one step of the guide: completes its text, and taps the highlight near its lower left corner. Without a
    // highlight, taps anywhere.
    void follow() {
        stage.run(0.15f);
        stage.tap(Anywhere);
        CCPoint at = Anywhere;
        for (const char* highlight : {"UI/QT012_2.png", "UI/QT012_3.png"})
            if (const Screen::Item found = Stage::find(highlight); found.node)
                at = found.middle - CCPoint{found.size.width / 2 - 1, found.size.height / 2 - 1};
        stage.tap(at);
        stage.run(0.4f);
    }
    void followAll() {
        for (int step = 0; step < 30 && guide(); ++step) follow();
    }
    // The lessons for beginners belong to the guides 1 to 7.
    static Guides::Place nextLesson() { return Guides::chainPlace(); }
    static constexpr Guides::Place FirstBattle{6, 0}, Finished{8, 0};
    // The lessons on the first battle need two generals in the formation.
    static void addFighter() { G::formations.at(1)->places.emplace_back(); }

    // Guides that don't belong to the lessons for beginners. `stageOf` is 0 until a guide has been shown.
    enum { OnTheAreaMap = 9, AtLevel3 = 26, AtLevel4 = 33, TradingHouseAtLevel140 = 60, AfterVoyage = 62 };
    static constexpr const char* Skip = "c212_1.png";
};
struct NewcomersGuides : BeginnersGuide {
    NewcomersGuides() : BeginnersGuide("newcomer") {}
};
struct LaterGuides : BeginnersGuide {
    LaterGuides() : BeginnersGuide("veteran") {}
};

TEST_F(BeginnersGuide, TeachesThePlayerToRuleHisCityAndLeadsHimToTheCampaign) {
    const uint32_t silver = G::charInfo.silver;
    visit("CCMainCtiyScene");
    followAll();
    EXPECT_GT(G::charInfo.silver, silver);              // the player has levied taxes,
    EXPECT_EQ(G::mainLevel(), 2);                       // raised his main hall,
    EXPECT_EQ(G::generalList.size(), 2u);               // hired a general,
    EXPECT_EQ(G::formations.at(1)->places.size(), 2u);  // and put him into the formation
    EXPECT_EQ(nextLesson(), FirstBattle);
    expect({"CCGameCampainSence"});
}

TEST_F(BeginnersGuide, LeadsThePlayerToHisFirstVictory) {
    Guides::setChainPlace(FirstBattle);
    addFighter();
    visit("CCGameCampainSence");
    followAll();
    ASSERT_TRUE(stage.until([&] { return stage.shows("CCPersonerBattleScene"); }));
    constexpr int firstArmy = 1;
    EXPECT_EQ(G::passNPCId, firstArmy);
    for (int second = 0; second < 120 && !stage.shows("BattleResultDialog"); ++second) stage.run(1);
    tap("Leave");  // the battle
    ASSERT_TRUE(guide());
    followAll();
    EXPECT_EQ(nextLesson(), Finished);
}

TEST_F(BeginnersGuide, OtherGuidesDoNotCountAsLessons) {
    Guides::setChainPlace(Finished);
    setLevel(2);
    visit("CCMainCtiyScene");
    ASSERT_FALSE(guide());
    const char* const mainHall = "castle_0_1.png";
    tap(mainHall);
    tap("Level up");  // to level 3, which has a guide of its own
    stage.run(1);
    ASSERT_TRUE(guide());
    followAll();
    EXPECT_EQ(stageOf(AtLevel3), 1);
    EXPECT_EQ(nextLesson(), Finished);
}

TEST_F(BeginnersGuide, TheAreaMapHasItsOwnGuide) {
    setLevel(3);            // the button to the area appears at this level
    setStage(AtLevel3, 1);  // so that this guide doesn't begin in the city
    visit("CCMainCtiyScene");
    const char* const wayToTheArea = "f62.png";
    tap(wayToTheArea);
    stage.run(2.5f);
    expect({"CAreaScene", "NewBieGuideLayer"});
    followAll();
    EXPECT_EQ(stageOf(OnTheAreaMap), 1);
}

TEST_F(BeginnersGuide, TheFirstVisitToTheWorldAndToTheFieldsIsExplained) {
    setLevel(4);  // the map of the world opens at this level
    visit("CWorldScene");
    stage.tap(Anywhere);  // completes the text
    expect({"This is the world. Three countries fight for its cities."});
    visit("CResourceScene");
    stage.tap(Anywhere);
    expect({"Fields and mines yield to whoever holds them."});
}

TEST_F(BeginnersGuide, TheDeviceStoresTheProgressOfEachRoleSeparately) {
    MyThread::username = "beginner";
    MyThread::SERVER_ID = "12";
    visit("CCMainCtiyScene");
    EXPECT_TRUE(stage.device.wasCalled("initPreferences(beginner, 12)"));
}

TEST_F(BeginnersGuide, HiresTheGeneralOnlyOnceEvenIfTheAppEndsAtEachStep) {
    const uint32_t silver = G::charInfo.silver;
    // Follows each lesson for 0 steps, then for 1, 2 and so on, and starts the app anew each time.
    for (Guides::Place lesson = nextLesson(); lesson != Finished; lesson = nextLesson())
        for (int steps = 0; nextLesson() == lesson; ++steps) {
            logIn("beginner");
            visit("CCMainCtiyScene");
            if (!guide()) visit("CCGameCampainSence");  // the last lessons begin there
            ASSERT_TRUE(guide() && steps < 10) << lesson.guide << ' ' << lesson.lesson;
            for (int step = 0; step < steps; ++step) follow();
        }
    EXPECT_EQ(G::generalList.size(), 2u);  // the player had one general before
    EXPECT_EQ(G::formations.at(1)->places.size(), 2u);
    EXPECT_EQ(G::mainLevel(), 2);           // the main hall was raised only once, too
    EXPECT_GT(G::charInfo.silver, silver);  // the taxes have been levied
}

TEST_F(BeginnersGuide, WelcomesThePlayerAgainIfTheConnectionWasLostDuringTheWelcome) {
    for (int visits = 0; visits < 2; ++visits) {
        visit("CCMainCtiyScene");  // after a lost connection, the game opens the city again
        stage.tap(Anywhere);       // completes the text
        expect({"Xun Bai", "Welcome to your city, my lord. Let me show you how it is ruled."});
    }
}

TEST_F(BeginnersGuide, BeginsEvenIfTheBuildingsArriveAfterTheCityHasOpened) {
    forget(G::buildings);
    visit("CCMainCtiyScene");
    EXPECT_FALSE(guide());
    arrives("sendCity()");
    stage.run(0.2f);
    EXPECT_TRUE(guide());
}

TEST_F(BeginnersGuide, DoesNotContinueForAnAdvancedPlayer) {
    constexpr Guides::Place hiringAGeneral{3, 0};
    for (const char* player : {"beginner", "veteran"}) {
        logIn(player);
        Guides::setChainPlace(hiringAGeneral);  // as if he had stopped before this lesson
        visit("CCMainCtiyScene");
        EXPECT_EQ(guide() != nullptr, player == std::string("beginner"));
    }
}

// After a lost connection, the player returns to the city. The lessons on his first battle must wait until he is on the
// campaign's map.
TEST_F(BeginnersGuide, TheLessonsOnTheFirstBattleStartOnTheCampaignMapNotInTheCity) {
    const Guides::Place lessons[] = {FirstBattle, {7, 0}, {7, 1}, {7, 2}};  // the guides 6 and 7
    addFighter();
    for (const Guides::Place lesson : lessons) {
        Guides::setChainPlace(lesson);
        visit("CCMainCtiyScene");
        EXPECT_FALSE(guide()) << lesson.guide << ' ' << lesson.lesson;
        visit("CCGameCampainSence");
        EXPECT_TRUE(guide()) << lesson.guide << ' ' << lesson.lesson;
    }
}

TEST_F(BeginnersGuide, AfterTwoLostBattlesNoLessonDemandsAnotherAttack) {
    addFighter();
    for (const bool demandsAttack : {true, false}) {
        Guides::setChainPlace({7, 0});  // the lesson after the first battle
        visit("CCGameCampainSence");
        stage.tap(Anywhere);  // completes the text
        EXPECT_EQ(stage.shows("These guards bar the road. Tap them."), demandsAttack);
        EXPECT_EQ(guide() != nullptr, demandsAttack);
    }
}

TEST_F(BeginnersGuide, TapsBesideTheHighlightAreIgnored) {
    visit("CCMainCtiyScene");
    follow();  // the welcome. The next step highlights the main hall.
    const CCPoint hall = Stage::find("UI/QT012_2.png").middle, generalsButton{437, 53};
    // The first tap comes while the guide talks. The third is in the highlight's right part, which ignores taps.
    for (const CCPoint at : {hall, generalsButton, hall + CCPoint{25, 0}}) {
        stage.tap(at);
        stage.run(0.6f);
        expect({"All begins in the main hall. Tap it."});
        EXPECT_FALSE(stage.shows("CCMainCtiyDialog") || stage.shows("CCGeneralDialog"));
    }
    stage.tap(hall - CCPoint{25, 0});
    expect({"CCMainCtiyDialog"});
}

TEST_F(BeginnersGuide, TheSkipButtonEndsAllLessons) {
    visit("CCMainCtiyScene");
    tap(Skip);
    tap("OK");
    EXPECT_FALSE(guide());
    const int lastGuide = 7;
    EXPECT_EQ(nextLesson(), (Guides::Place{lastGuide, 0}));  // stays here, although this guide won't appear again
    // All seven guides count as shown. The game also marks the number 0, which no guide has.
    for (int ident = 0; ident <= lastGuide; ++ident) EXPECT_EQ(stageOf(ident), 1) << ident;
    EXPECT_EQ(stageOf(lastGuide + 1), 0);  // this guide isn't for beginners
    visit("CCGameCampainSence");
    EXPECT_FALSE(guide());
}

TEST_F(BeginnersGuide, TheLessonsContinueIfThePlayerCancelsTheSkipping) {
    visit("CCMainCtiyScene");
    tap(Skip);
    tap("Cancel");
    EXPECT_TRUE(guide());
}

TEST_F(LaterGuides, TheGuideForALevelAppearsOnlyOnce) {
    setLevel(3);
    visit("CCMainCtiyScene");
    EXPECT_TRUE(guide());
    EXPECT_EQ(stageOf(AtLevel3), 1);
    visit("CCMainCtiyScene");
    EXPECT_FALSE(guide());
}

TEST_F(LaterGuides, NoGuideAppearsAtALevelWithoutOne) {
    setLevel(30);
    visit("CCMainCtiyScene");
    EXPECT_FALSE(guide());
}

TEST_F(LaterGuides, TheGuideForTheNextLevelWaitsUntilTheFirstHasEnded) {
    setLevel(3);
    visit("CCMainCtiyScene");
    setLevel(4);
    EXPECT_EQ(stageOf(AtLevel4), 0);
    guide()->removeFromParent();  // as if the player had followed it to its end
    stage.run(0.6f);
    EXPECT_EQ(stageOf(AtLevel4), 1);
}

TEST_F(LaterGuides, NewLevelsStartTheirGuidesEvenIfThePlayerStaysInTheCity) {
    // Levels of the main building, and the guides that they start
    constexpr std::pair<int, int> guides[] = {{9, 12},  {10, 44}, {11, 13}, {14, 14}, {16, 27}, {20, 45},  {25, 16},
                                              {35, 19}, {40, 20}, {45, 21}, {55, 22}, {60, 23}, {110, 46}, {120, 17}};
    setLevel(8);
    visit("CCMainCtiyScene");
    for (const auto& [level, ident] : guides) {
        EXPECT_EQ(stageOf(ident), 0) << level;
        setLevel(level);
        ASSERT_TRUE(guide()) << level;
        EXPECT_EQ(stageOf(ident), 1) << level;
        guide()->removeFromParent();  // as if the player had followed it to its end
    }
}

// A victory over army 83 of the first campaign starts a guide with three lessons. The first two begin on the campaign's
// map, and the last one on the map of the world.
struct GuideToTheWorldMap : LaterGuides {
    // As if the player had just watched his victory over this army.
    static void beatArmy83(int campaign) { G::passNPCId = 83, G::instanceId = campaign; }
    // The two values that the device stores about this guide
    using Progress = std::pair<int, int>;
    static Progress progress() { return {stageOf(Guides::ToTheWorld), stageOf(Guides::ToTheWorldStage)}; }
    static constexpr Progress AfterTheFirstLesson{2, 1}, AfterAllLessons{3, 2};
};

TEST_F(GuideToTheWorldMap, BeginsAfterAVictoryInTheFirstCampaign) {
    visit("CCGameCampainSence");
    beatArmy83(1);
    stage.run(0.6f);
    follow();
    expect({"CCGeneralDialog"});  // the first lesson is about the generals
    follow();
    EXPECT_EQ(progress(), AfterTheFirstLesson);
    follow();  // the second lesson leads to the map of the world
    stage.run(2.5f);
    expect({"CWorldScene", "NewBieGuideLayer"});
    followAll();
    EXPECT_EQ(progress(), AfterAllLessons);
}

TEST_F(GuideToTheWorldMap, OpensTheMenuThatHasTheHighlightedButtons) {
    visit("CCGameCampainSence");
    const char* const closeTheMenu = "f49_1.png";
    tap(closeTheMenu);
    beatArmy83(1);
    stage.run(1.5f);
    follow();
    expect({"CCGeneralDialog"});
}

TEST_F(GuideToTheWorldMap, ItsSecondLessonWaitsForTheLevelThatOpensTheWorldMap) {
    setStage(Guides::ToTheWorld, AfterTheFirstLesson.first);
    setStage(Guides::ToTheWorldStage, AfterTheFirstLesson.second);
    setLevel(3);
    visit("CCGameCampainSence");
    EXPECT_FALSE(guide());
    setLevel(4);
    EXPECT_TRUE(guide());
}

TEST_F(GuideToTheWorldMap, DoesNotBeginAfterAVictoryInAnotherCampaign) {
    visit("CCGameCampainSence");
    beatArmy83(2);
    stage.run(0.6f);
    EXPECT_FALSE(guide());
}

TEST_F(GuideToTheWorldMap, DoesNotBeginBecauseOfThePreviousPlayersVictory) {
    beatArmy83(1);
    logIn("veteran");
    visit("CCGameCampainSence");
    EXPECT_FALSE(guide());
}

TEST_F(GuideToTheWorldMap, DoesNotBeginIfAnAdvancedPlayerLogsInOnANewPhone) {
    stage.server("local campaign, army = 1, 83 table.insert(player.passed[campaign], army)");
    logIn("veteran");
    visit("CCGameCampainSence");
    EXPECT_FALSE(guide());
}

TEST_F(GuideToTheWorldMap, NeverContinuesAfterThePlayerHasSkippedIt) {
    setStage(Guides::ToTheWorld, AfterTheFirstLesson.first);
    setStage(Guides::ToTheWorldStage, AfterTheFirstLesson.second);
    visit("CCGameCampainSence");
    tap(Skip);
    tap("OK");
    for (const char* scene : {"CCGameCampainSence", "CWorldScene"}) {
        visit(scene);
        EXPECT_FALSE(guide()) << scene;
    }
}

TEST_F(NewcomersGuides, VictoriesOverTheSampleWorldsArmiesBringTheirGuides) {
    constexpr struct {
        int campaign, army;
        const char* advice;
    } victories[] = {
        {1, 73, "Well fought. Merit pays for the training of your generals."},
        {1, 75, "A beaten general is ready to serve you. Look for him among the recruits."},
        {1, 77, "Give your generals the weapons that you have won."},
        {1, 79, "An army that you have beaten can be fought again for its spoils."},
        {1, 82, "More generals are ready to serve you. Make room for them in your lines."},
        {19, 547, "The caravans travel for you now. They bring etchings."},
        {1, 83, "The campaign is won. Look at your army."},
    };
    visit("CCGameCampainSence");
    for (const auto& [campaign, army, advice] : victories) {
        arrives("passArmy(" + std::to_string(campaign) + ", " + std::to_string(army) + ")");
        stage.run(0.6f);
        stage.tap(Anywhere);  // completes the text
        expect({advice});
        stage.tap(Anywhere);  // ends the guide
    }
}

TEST_F(NewcomersGuides, TheGuideToTheWorldMapBeginsAgainIfTheAppEndsDuringItsFirstLesson) {
    visit("CCGameCampainSence");
    GuideToTheWorldMap::beatArmy83(1);
    stage.run(0.6f);
    // At first, the app ends after so few steps that the first lesson isn't finished. The third time, the player
    // follows the guide into the second lesson, which leads to the map of the world.
    for (const int steps : {0, 1, 3}) {
        logIn("newcomer");
        visit("CCGameCampainSence");
        ASSERT_TRUE(guide());
        for (int step = 0; step < steps; ++step) follow();
    }
    stage.run(2.5f);
    expect({"CWorldScene", "NewBieGuideLayer"});
}

TEST_F(NewcomersGuides, TheGuideToTheWorldMapBeginsEvenIfTheAppEndedDuringTheReplayOfTheVictory) {
    stage.server("local campaign, army = 1, 83 table.insert(player.passed[campaign], army)");
    logIn("newcomer");
    visit("CCGameCampainSence");
    stage.tap(Anywhere);                                  // completes the text
    expect({"The campaign is won. Look at your army."});  // this guide's first lesson. The second one opens the map
}

// The harbour opens at level 130. Its guide has three stages: in the city, in the harbour and on the map for sea trade.
struct HarbourGuides : LaterGuides {
    HarbourGuides() {
        using namespace Building;
        for (const int building : {NavalSchool, TradingHouse, Shipyard, SeaAcademy}) setLevel(1, building);
    }
};

TEST_F(HarbourGuides, LeadThePlayerFromTheCityToTheMapForSeaTrade) {
    setLevel(130);  // the guide to the harbour begins at this level
    visit("CCMainCtiyScene");
    followAll();
    EXPECT_EQ(stageOf(Guides::Harbour), 1);
    visit("CCSeaCityScene");
    followAll();
    EXPECT_EQ(stageOf(Guides::Harbour), 2);
    visit("CCSeaTradeSence");
    stage.tap(Anywhere);  // completes the text
    expect({"Choose a cargo, and beware of pirates."});
    stage.tap(Anywhere);
    EXPECT_EQ(stageOf(Guides::Harbour), 3);
}

TEST_F(HarbourGuides, AnotherOneBeginsWhenThePlayerReturnsFromSea) {
    setStage(Guides::Harbour, 3);  // as if he had seen the guide on the map for sea trade
    visit("CCSeaCityScene");
    EXPECT_TRUE(guide());
    EXPECT_EQ(stageOf(AfterVoyage), 1);
}

TEST_F(HarbourGuides, TheTradingHouseHasItsLastGuideAtLevel140) {
    visit("CCSeaCityScene");
    EXPECT_FALSE(guide());
    setLevel(140, Building::TradingHouse);
    EXPECT_TRUE(guide());
    EXPECT_EQ(stageOf(TradingHouseAtLevel140), 1);
}

// The older kind of guide stores its progress on the server. Here, the player has finished the guides 1 to 4, and guide
// 5 begins. It highlights the way to the campaign.
struct OlderGuide : BeginnersGuide {
    enum { LastPlayed = -1, IsFinished = -1 };  // a key and a value of `tutorialMap`
    static constexpr CCPoint WayToTheCampaign{760, 450}, GeneralsButton{437, 53};
    OlderGuide() {
        setStage(1, 1);  // so that the newer kind doesn't begin
        visit("CCMainCtiyScene");
        G::tutorialMap = {{LastPlayed, 5}, {1, IsFinished}, {2, IsFinished}, {3, IsFinished}, {4, IsFinished}, {5, 0}};
        open("CCNewPlayerGuideLayer");
        stage.run(2);
    }
    // Touches the highlight, but lifts the finger elsewhere. So the guide ends, but the player stays in the city.
    void touchHighlight() {
        stage.touchDown(WayToTheCampaign);
        stage.touchMove({400, 300});
        stage.touchUp({400, 300});
        stage.frame();
    }
};

TEST_F(OlderGuide, TapsBesideTheHighlightAreIgnored) {
    // The guide has finished speaking. "Tap to go on" means a tap on the highlight.
    expect({"Bandits hold the border fort. Let us march!", "Tap to go on"});
    stage.tap(GeneralsButton);
    EXPECT_FALSE(stage.shows("CCGeneralDialog"));
    EXPECT_FALSE(stage.hasSent<Protocol::Packet_C2S_UpdateTutorialStep>());
}

TEST_F(OlderGuide, TellsTheServerWhichGuideWasPlayedLast) {
    touchHighlight();
    const auto last = stage.lastSent<Protocol::Packet_C2S_UpdateTutorialStep>();
    EXPECT_EQ(last.tutorialKey, uint8_t(LastPlayed));
    EXPECT_EQ(last.tutorialValue, 5);  // the guide that the player has just finished
    EXPECT_EQ(G::tutorialMap[5], IsFinished);
}

TEST_F(OlderGuide, TheNextUnfinishedGuideBeginsWhenTheWaitIndicatorDisappears) {
    touchHighlight();
    G::tutorialMap.erase(2);     // guide 2, about the main hall, counts as unfinished again
    CCProgress::openProgress();  // as if a screen were loading its data
    stage.run(1);
    EXPECT_FALSE(stage.shows("SpeakerPanel"));
    CCProgress::closeProgress();
    stage.run(4);
    expect({"All begins in the main hall. Tap it."});
}

}  // namespace
