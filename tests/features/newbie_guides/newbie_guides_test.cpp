#include "net/messages/newbie_guides.h"

#include "engine/Screen.h"
#include "features/newbie_guides/GuideProgress.h"
#include "features/newbie_guides/NewBieGuideLayer.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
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
        std::erase_if(stage.device.answers, [](const auto& one) { return one.first.starts_with("getValuePref"); });
    }

    void visit(const char* scene) {
        open(scene);
        stage.run(2.5f);
    }
    CCNode* guide() { return stage.scene()->getChildByTag(22); }
    void setLevel(int level, int building = 0) {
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
            if (const Screen::Item found = Screen::find(highlight); found.node)
                at = found.middle - CCPoint{found.size.width / 2 - 1, found.size.height / 2 - 1};
        stage.tap(at);
        stage.run(0.4f);
    }
    void followAll() {
        for (int step = 0; step < 30 && guide(); ++step) follow();
    }
    // The guide and the lesson that the beginner has reached
    std::pair<int, int> chain() { return {Guides::chainPlace().guide, Guides::chainPlace().lesson}; }
    static constexpr std::pair FirstBattle{6, 0}, Skipped{7, 0}, Finished{8, 0};

    // Guides that don't belong to the lessons for beginners
    enum {
        OnTheAreaMap = 9,
        AtLevel9 = 12,
        AtLevel3 = 26,
        AtLevel4 = 33,
        TradingHouseAtLevel20 = 54,
        AfterVoyage = 62
    };
    static constexpr const char* Skip = "c212_1.png";
    // Stage 83 of the first campaign starts the guide to the world map.
    void passStage83(int campaign) { G::passNPCId = 83, G::instanceId = campaign; }
};
struct NewcomersGuides : BeginnersGuide {
    NewcomersGuides() : BeginnersGuide("newcomer") {}
};
struct LaterGuides : BeginnersGuide {
    LaterGuides() : BeginnersGuide("veteran") {}
};

TEST_F(BeginnersGuide, LeadsThePlayerToHisFirstVictory) {
    visit("CCMainCtiyScene");
    followAll();
    EXPECT_GT(G::charInfo.silver, 5000u) << "levied";
    EXPECT_EQ(G::mainLevel(), 2);
    EXPECT_EQ(G::generalList.size(), 2u);
    EXPECT_EQ(G::formations.at(1)->places.size(), 2u);
    EXPECT_EQ(chain(), FirstBattle);

    stage.run(2.5f);
    expect({"CCGameCampainSence"});
    followAll();
    ASSERT_TRUE(stage.until([&] { return stage.shows("CCPersonerBattleScene"); }));
    EXPECT_EQ(G::passNPCId, 1);
    for (int second = 0; second < 120 && !stage.shows("BattleResultDialog"); ++second) stage.run(1);
    stage.run(2);
    tap("Leave");
    stage.run(2);
    ASSERT_TRUE(guide());
    followAll();
    EXPECT_EQ(chain(), Finished);

    // Level 3 opens another guide, and the area map has its own guide.
    visit("CCMainCtiyScene");
    EXPECT_FALSE(guide());
    tap("castle_0_1.png");  // the main hall
    tap("Level up");
    stage.run(1);
    ASSERT_TRUE(guide());
    followAll();
    tap(CloseDialog);
    tap("f62.png");  // the way to the area
    stage.run(2.5f);
    expect({"CAreaScene", "NewBieGuideLayer"});
    followAll();
    EXPECT_EQ(chain(), Finished) << "other guides leave the chain alone";
    EXPECT_EQ(stageOf(AtLevel3) + stageOf(OnTheAreaMap), 2);
}

TEST_F(BeginnersGuide, HiresTheGeneralOnlyOnceEvenIfTheAppEndsAtEachStep) {
    // Follows each lesson for 0 steps, then for 1, 2 and so on, and starts the app anew each time.
    for (auto place = chain(); place != Finished; place = chain())
        for (int steps = 0; chain() == place; ++steps) {
            enter("beginner");
            visit("CCMainCtiyScene");
            if (!guide()) visit("CCGameCampainSence");
            ASSERT_TRUE(guide() && steps < 10) << place.first << ' ' << place.second;
            for (int step = 0; step < steps; ++step) follow();
        }
    EXPECT_GT(G::charInfo.silver, 5000u) << "levied";
    EXPECT_EQ(G::mainLevel(), 2);
    EXPECT_EQ(G::generalList.size(), 2u);
    EXPECT_EQ(G::formations.at(1)->places.size(), 2u);
}

TEST_F(BeginnersGuide, WelcomesThePlayerAgainIfTheConnectionWasLostDuringTheWelcome) {
    for (int visits = 0; visits < 2; ++visits) {
        visit("CCMainCtiyScene");
        stage.tap(Anywhere);
        expect({"Welcome to your city, my lord. Let me show you how it is ruled."});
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
    visit("CCMainCtiyScene");
    enter("veteran");
    Guides::setChainPlace({3, 0});
    visit("CCMainCtiyScene");
    EXPECT_FALSE(guide());
}

// After a lost connection, the player returns to the city. The guides for his first battle must wait until he is on the
// campaign's map. The last one also tells a story there.
TEST_F(BeginnersGuide, TheLessonsOnTheFirstBattleStartOnTheCampaignMapNotInTheCity) {
    for (const Guides::Place lesson : {Guides::Place{6, 0}, {7, 0}, {7, 1}, {7, 2}}) {
        Guides::setChainPlace(lesson);
        visit("CCMainCtiyScene");
        EXPECT_FALSE(guide()) << lesson.guide << ' ' << lesson.lesson;
        visit("CCGameCampainSence");
        EXPECT_TRUE(guide()) << lesson.guide << ' ' << lesson.lesson;
    }
}

TEST_F(BeginnersGuide, TapsBesideTheHighlightAreIgnored) {
    visit("CCMainCtiyScene");
    follow();
    const CCPoint hall = Screen::find("UI/QT012_2.png").middle;
    // The first tap comes while the guide talks. The second is beside the highlight. The third is in the highlight's
    // right part, which ignores taps.
    for (const CCPoint at : {hall, CCPoint{437, 53}, hall + CCPoint{25, 0}}) {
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
    tap("Cancel");
    ASSERT_TRUE(guide());
    tap(Skip);
    tap("OK");
    EXPECT_EQ(chain(), Skipped);
    for (int key = 0; key <= 8; ++key) EXPECT_EQ(stageOf(key), key < 8) << key;
    visit("CCGameCampainSence");
    EXPECT_FALSE(guide());
}

TEST_F(LaterGuides, TheGuideForALevelAppearsOnlyOnce) {
    setLevel(30);
    visit("CCMainCtiyScene");
    EXPECT_FALSE(guide());
    setLevel(3);
    visit("CCMainCtiyScene");
    EXPECT_EQ(stageOf(AtLevel3), 1);
    setLevel(4);
    EXPECT_EQ(stageOf(AtLevel4), 0) << "the first is still there";
    guide()->removeFromParent();
    stage.run(0.6f);
    EXPECT_EQ(stageOf(AtLevel4), 1);
    visit("CCMainCtiyScene");
    EXPECT_FALSE(guide());
    setLevel(9);
    EXPECT_EQ(stageOf(AtLevel9), 1);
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
        guide()->removeFromParent();
    }
}

TEST_F(LaterGuides, AVictoryInTheFirstCampaignStartsTheGuideToTheWorldMap) {
    visit("CCGameCampainSence");
    passStage83(2);
    stage.run(0.6f);
    EXPECT_FALSE(guide());
    passStage83(1);
    stage.run(0.6f);
    follow();
    expect({"CCGeneralDialog"});
    follow();
    // After the first lesson, and below after all of them
    EXPECT_EQ(std::pair(stageOf(Guides::ToTheWorld), stageOf(Guides::ToTheWorldStage)), std::pair(2, 1));
    follow();
    stage.run(2.5f);
    expect({"CWorldScene", "NewBieGuideLayer"});
    followAll();
    EXPECT_EQ(std::pair(stageOf(Guides::ToTheWorld), stageOf(Guides::ToTheWorldStage)), std::pair(3, 2));
}

TEST_F(NewcomersGuides, TheGuideToTheWorldMapBeginsAgainIfTheAppEndsDuringItsFirstLesson) {
    visit("CCGameCampainSence");
    passStage83(1);
    stage.run(0.6f);
    for (const int steps : {0, 1, 3}) {  // the third step belongs to the second lesson
        enter("newcomer");
        visit("CCGameCampainSence");
        ASSERT_TRUE(guide());
        for (int step = 0; step < steps; ++step) follow();
    }
    stage.run(2.5f);
    expect({"CWorldScene", "NewBieGuideLayer"});
}

TEST_F(NewcomersGuides, TheGuideToTheWorldMapBeginsEvenIfTheAppEndedDuringTheReplayOfTheVictory) {
    stage.server("table.insert(player.passed[1], 83)");
    enter("newcomer");
    visit("CCGameCampainSence");
    stage.tap({5, 5});  // completes the speech
    expect({"The campaign is won. Look at your army."});
}

TEST_F(LaterGuides, TheSkipButtonEndsTheGuideToTheWorldMapForGood) {
    // as if the player had just finished the first lesson
    setStage(Guides::ToTheWorld, 2);
    setStage(Guides::ToTheWorldStage, 1);
    visit("CCGameCampainSence");
    tap(Skip);
    tap("OK");
    for (const char* scene : {"CCGameCampainSence", "CWorldScene"}) {
        visit(scene);
        EXPECT_FALSE(guide()) << scene;
    }
}

TEST_F(LaterGuides, ThePreviousPlayersVictoryStartsNoGuideForTheNextPlayer) {
    passStage83(1);
    enter("veteran");
    visit("CCGameCampainSence");
    EXPECT_FALSE(guide());
}

TEST_F(LaterGuides, TheGuideForTheHarbourContinuesOnTheMapForSeaTrade) {
    using namespace Building;
    for (const int building : {NavalSchool, TradingHouse, Shipyard, SeaAcademy}) setLevel(1, building);
    setLevel(130);
    visit("CCMainCtiyScene");
    followAll();
    EXPECT_EQ(stageOf(Guides::Harbour), 1);
    visit("CCSeaCityScene");
    for (int step = 0; step < 3; ++step) follow();
    EXPECT_FALSE(guide());
    EXPECT_EQ(stageOf(Guides::Harbour), 2);
    visit("CCSeaTradeSence");
    stage.tap(Anywhere);
    expect({"Choose a cargo, and beware of pirates."});
    stage.tap(Anywhere);
    EXPECT_EQ(stageOf(Guides::Harbour), 3);
    visit("CCSeaCityScene");
    followAll();
    EXPECT_EQ(stageOf(AfterVoyage), 1);
    setLevel(20, TradingHouse);
    EXPECT_TRUE(guide());
    EXPECT_EQ(stageOf(TradingHouseAtLevel20), 1);
}

TEST_F(BeginnersGuide, TheOlderKindOfGuideTellsTheServerWhichGuideWasPlayedLast) {
    setStage(1, 1);
    visit("CCMainCtiyScene");
    // The guide 5 was played last (-1). The guides 1 to 4 are finished.
    G::tutorialMap = {{-1, 5}, {1, -1}, {2, -1}, {3, -1}, {4, -1}, {5, 0}};
    open("CCNewPlayerGuideLayer");
    stage.run(2);
    expect({"Bandits hold the border fort. Let us march!", "Tap to go on"});
    stage.tap({437, 53});  // the button for the generals
    EXPECT_FALSE(stage.shows("CCGeneralDialog"));
    EXPECT_FALSE(stage.hasSent<Protocol::Packet_C2S_UpdateTutorialStep>());

    stage.touchDown({760, 450});
    stage.touchMove({400, 300});
    stage.touchUp({400, 300});
    stage.frame();
    const auto last = stage.lastSent<Protocol::Packet_C2S_UpdateTutorialStep>();
    EXPECT_EQ(std::pair(int(last.tutorialKey), int(last.tutorialValue)), std::pair(255, 5));  // 255 means -1
    EXPECT_EQ(G::tutorialMap[5], -1);
    G::tutorialMap.erase(2);  // guide 2 counts as unfinished again, so it begins next in the city
    stage.run(1);
    EXPECT_FALSE(stage.shows("SpeakerPanel"));
    CCProgress::closeProgress();
    stage.run(4);
    expect({"All begins in the main hall. Tap it."});
}

}  // namespace
