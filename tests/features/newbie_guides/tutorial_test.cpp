#include <set>

#include "config/lookups/progress.h"
#include "engine/Clock.h"
#include "engine/Screen.h"
#include "features/newbie_guides/GuideProgress.h"
#include "features/newbie_guides/SpeakerPanel.h"
#include "net/messages/generals.h"
#include "scenes/MapPicture.h"
#include "state/formations.h"
#include "state/GlobelValue.h"
#include "state/war_fight.h"
#include "support/lose.h"
#include "support/PlayerTest.h"

namespace {

namespace G = GlobelValue;

// The tutorial consists of the guides 1 to 7. Here, a beginner taps what they highlight.
struct Tutorial : PlayerTest {
    static constexpr Guides::Place FirstBattle{6, 0}, Finished{8, 0};
    static constexpr CCPoint Anywhere{5, 5};
    float pause = 0.3f;  // seconds between two taps

    explicit Tutorial(CCSize screen = {800, 480}) : PlayerTest("beginner", screen) { forgetGuides(); }
    // `PlayerTest` pretends that the player has seen all guides. Here, he has seen none.
    void forgetGuides() {
        std::erase_if(stage.device.answers, [](const auto& one) { return one.first.starts_with("getValuePref"); });
    }
    void beginAgain() {
        stage.server("forget('beginner')");
        forgetGuides();
        logIn("beginner");
    }

    static CCNode* guide() { return CCDirector::shared().getRunningScene()->getChildByTag(Guides::Tag); }
    // The player looks at the highlight. Without a guide, he closes dialogs and marches to the campaign.
    CCPoint nextPlace() const {
        std::vector<const char*> places{"UI/QT012_2.png", "UI/QT012_3.png"};
        if (!guide()) {
            places = {"Leave"};
            if (!stage.shows("CCArmyDialog")) places.push_back(CloseDialog);  // this dialog opens the battle
            if (stage.shows("CCMainCtiyScene")) places.push_back("The border fort");
        }
        for (const char* place : places)
            if (const Screen::Item found = Stage::find(place); found.node) return found.middle;
        return Anywhere;
    }
    void tapNext() {
        stage.tap(nextPlace());
        stage.run(stage.shows("CCPersonerBattleScene") ? 1 : pause);
    }
    // Plays until this lesson is the next one.
    void playTo(Guides::Place lesson) {
        const double latest = Clock::steady() + 300;
        while (Guides::chainPlace() != lesson && Clock::steady() < latest) tapNext();
        EXPECT_EQ(Guides::chainPlace(), lesson) << Screen::summary();
    }
    static void expectArmy(const std::string& when = "") {
        constexpr uint32_t zhaoLi = 1, baoNing = 21;
        std::multiset<uint32_t> generals, fighting;
        for (const auto* general : G::generalList) generals.insert(general->generalId);
        for (const auto& place : G::formations.at(1)->places) fighting.insert(place.generalId);
        EXPECT_EQ(generals, (std::multiset{zhaoLi, baoNing})) << when;
        EXPECT_EQ(fighting, (std::multiset{zhaoLi, baoNing})) << when;
    }
};
struct TutorialOnAWideScreen : Tutorial {
    TutorialOnAWideScreen() : Tutorial({2400, 1080}) {}
};

TEST_F(Tutorial, EndsWithAnArmyEvenIfThePlayerTapsBeforeTheServerAnswers) {
    for (const float seconds : {0.f, 0.25f, 0.8f}) {
        beginAgain();
        pause = seconds;
        stage.moveServer(1);
        open("CCMainCtiyScene");
        playTo(FirstBattle);
        stage.settle();
        expectArmy("pause: " + std::to_string(seconds));
    }
}

TEST_F(TutorialOnAWideScreen, EndsWithAnArmyEvenIfASecondFingerRestsOnTheScreen) {
    stage.hasFinger = true;
    open("CCMainCtiyScene");
    stage.touchDown({10, 220}, 1);
    playTo(Finished);
    expectArmy();
}

TEST_F(Tutorial, EndsWithAnArmyEvenIfTheConnectionBreaksAtEachStep) {
    // The server's functions for the game's messages, and for its own. A broken connection loses either of them.
    for (const std::string lost : {"received", "transmit"}) {
        beginAgain();
        open("CCMainCtiyScene");
        std::set<std::string> interrupted;
        for (int taps = 0; taps < 1500 && Guides::chainPlace() != Finished; ++taps) {
            tapNext();
            const std::string speech = guide() ? stage.texts().back() : "";
            const bool isComplete = speech.ends_with(".") || speech.ends_with("!");  // the next tap presses the button
            if (!isComplete || !interrupted.insert(speech).second) continue;
            stage.server("intact = " + lost + " " + lost + " = function() return true end");
            for (int more = 0; more < 10; ++more) tapNext();  // until he notices it
            stage.server(lost + " = intact");
            logIn("beginner");
            open("CCMainCtiyScene");
        }
        EXPECT_EQ(Guides::chainPlace(), Finished) << lost << Screen::summary();
        EXPECT_GT(interrupted.size(), 10u) << lost;  // the tutorial has 25 steps
        expectArmy(lost);
    }
}

TEST_F(Tutorial, EndsWithAnArmyEvenIfTheRequestToHireTheGeneralGetsLost) {
    lose(stage, C_2_S_RECRUIT_GENRAL);
    open("CCMainCtiyScene");
    playTo(FirstBattle);
    expectArmy();
}

// The lesson ends after eight seconds of taps that nothing takes.
TEST_F(Tutorial, ALessonGoesOnIfItsButtonAppearsAfterEightSeconds) {
    const char* const generals = "f59.png";
    Guides::setChainPlace({3, 0});
    open("CCMainCtiyScene");
    stage.run(1);
    const CCPoint place = stage.placeOf(generals);
    CCNode* button = Screen::find(generals).node->getParent();
    button->setVisible(false);
    for (int taps = 0; taps < 8; ++taps) stage.tap(place), stage.run(0.9f);
    stage.run(2);
    button->setVisible(true);
    stage.tap(place);
    stage.run(5);  // until the guide has finished speaking
    expect({"Others are looking for a lord. Tap Recruit."});
}

// Bao Ning is the general whom the player hires in the tutorial.
struct WithoutBaoNing : Tutorial {
    // The real table of guides doesn't say yet what a guide needs.
    static void forgetNeeds() {
        for (const CCXMLData& guide : CCDataTools::getNewBieGuides())
            for (const char* need : {"generals", "fighters", "victories"}) guide.overwrite(need, "");
    }
    ~WithoutBaoNing() override { CCDataTools::getNewBieGuides()[0].restoreTable(); }
};
TEST_F(WithoutBaoNing, TheTutorialStillLeadsToTheFirstVictory) {
    const std::string ignores = "unanswered(C_2_S_RECRUIT_GENRAL)",
                      refuses =
                          "tries = 0 on(C_2_S_RECRUIT_GENRAL, function(message) tries = tries + 1 "
                          "send(S_2_C_CRUITEGENERAL_RES, u8(1), u32(message:u32())) end)";
    for (const bool knowsNeeds : {true, false})
        for (const std::string& server : {ignores, refuses}) {
            beginAgain();
            stage.server(server);
            if (!knowsNeeds) forgetNeeds();
            open("CCMainCtiyScene");
            playTo(Finished);
            // The tutorial asks the player only once more to hire him.
            if (server == refuses) {
                EXPECT_EQ(stage.atServer("tries"), knowsNeeds ? "2" : "1");
            }
        }
}

// In the city, the last guide of the tutorial leads to the campaign. While it is open, the server sends news that open
// dialogs by themselves.
struct NewsDuringAGuide : Tutorial {
    std::vector<const char*> dialogs{"CCMedalGetNotice", "CSupperFirstRechargeDialog", "WarFightReward", "CCOKDialog"};
    NewsDuringAGuide() {
        Guides::setChainPlace({5, 0});
        G::formations.at(1)->places.emplace_back();  // this guide needs two fighters
        open("CCMainCtiyScene");
        stage.run(1);
        arrives(R"(
            on(C_2_S_ACTIVITY_INFO, function()
                send(S_2_C_ACTIVITY_INFO, u32(23), i64(0), i64(0), text(1998, '{"50":{"1":[300]},"lvllimit":30}')) end)
            send(S_2_C_ACTIVITY_DAY, u8(23), text(99, ''), i32(0), i32(0), u32(0))  -- gifts for large recharges
            send(S_2_C_MEDAL_GET, u32(3))
            send(S_2_C_WORLD_CITY_OVER, u32(0), u32(0), u32(0), u32(40))
            send(S_2_C_WORLD_CITY_START))");
        G::s_worldCityPlayerInfo.lordId = 1;  // the player has fought in that war
    }
};
TEST_F(NewsDuringAGuide, WaitForTheEndOfTheGuide) {
    dialogs.push_back("CCDynamicDownloadDialog");
    addToScene(make<MapPicture>("Image/MapBg", "missing", CCSize{}))->improve(true);  // asks before it downloads
    stage.run(3);
    for (const char* dialog : dialogs) EXPECT_FALSE(stage.shows(dialog)) << dialog;
    guide()->removeFromParent();  // as if the player had followed it to its end
    stage.run(3);
    for (const char* dialog : dialogs) EXPECT_TRUE(stage.shows(dialog)) << dialog;
}
TEST_F(NewsDuringAGuide, AppearOnTheNextMapIfTheGuidesLastTapOpensIt) {
    while (guide()) tapNext();
    stage.run(1);
    expect({"CCGameCampainSence"});
    for (const char* dialog : dialogs) EXPECT_TRUE(stage.shows(dialog)) << dialog;
}

// The finger goes down on a highlight, and lifts elsewhere.
struct SlidingFinger : Tutorial {
    void reach(const char* speech) {
        for (int taps = 0; taps < 50 && !stage.shows(speech); ++taps) tapNext();
        expect({speech});
    }
    void slideTo(CCPoint to) {
        stage.touchDown(nextPlace());
        stage.run(0.1f);
        stage.touchMove(to);
        stage.run(0.1f);
        stage.touchUp(to);
        stage.settle();
    }
};
TEST_F(SlidingFinger, DoesNotMoveTheMapAwayFromTheHighlight) {
    open("CCMainCtiyScene");
    reach("All begins in the main hall. Tap it.");
    const char* const mainHall = "castle_0_1.png";
    const CCPoint hall = stage.placeOf(mainHall);
    slideTo(hall + CCPoint{100, 30});
    EXPECT_EQ(stage.placeOf(mainHall), hall);
}
TEST_F(SlidingFinger, DoesNotPressTheButtonBesideTheHighlight) {
    Guides::setChainPlace({3, 0});
    open("CCMainCtiyScene");
    reach("One general makes no army. Tap Generals.");
    slideTo(stage.placeOf("f60.png"));  // the button for quests
    expect({"One general makes no army. Tap Generals."});
    EXPECT_FALSE(stage.shows("CCMainTaskDialog"));
}
// Otherwise the slide and the next tap would count as a double tap, which puts the general in the lines. The next
// lesson would then take him out again.
TEST_F(SlidingFinger, IsNotTheFirstHalfOfADoubleTapOnTheNewGeneral) {
    open("CCMainCtiyScene");
    reach("Choose your new general.");
    const CCPoint general = nextPlace(), beside = general + CCPoint{20, 0};
    stage.touchDown(general);
    stage.touchMove(beside);
    stage.touchUp(beside);
    playTo(FirstBattle);
    expectArmy();
}

// Right after the city has appeared, the player opens his quests.
struct QuestsBeforeTheTutorial : Tutorial {
    static constexpr const char *Quests = "f60.png", *QuestDialog = "CCMainTaskDialog";
    QuestsBeforeTheTutorial() {
        stage.hasFinger = false;  // a longer tap would last until the tutorial begins
        open("CCMainCtiyScene");
        while (!stage.shows("NewBieGuideDialog")) stage.frame();  // it begins the tutorial a tenth of a second later
    }
};
TEST_F(QuestsBeforeTheTutorial, TheTutorialWaitsUntilTheDialogIsClosed) {
    stage.tap(Quests);
    stage.run(2);
    expect({QuestDialog});
    EXPECT_FALSE(guide());
    tap(CloseDialog);
    stage.run(0.2f);
    EXPECT_TRUE(guide());
}
TEST_F(QuestsBeforeTheTutorial, NoDialogOpensIfTheTutorialBeginsBeforeTheFingerLifts) {
    const CCPoint quests = stage.placeOf(Quests);
    stage.touchDown(quests);
    stage.run(0.2f);
    EXPECT_TRUE(guide());
    stage.touchUp(quests);
    stage.settle();
    EXPECT_FALSE(stage.shows(QuestDialog));
}

}  // namespace
