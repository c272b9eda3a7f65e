// Tests the tasks against peer/answers/daily_tasks.lua. The newcomer's main building has level 30.

#include "state/daily_tasks.h"

#include "engine/Screen.h"
#include "features/daily_tasks/CCNewDaylyTaskList.h"
#include "hud/CCGamePublicWidget.h"
#include "net/messages/ancient_city.h"
#include "net/messages/character.h"
#include "net/messages/overlay.h"
#include "net/messages/travel_board.h"
#include "state/city_battle.h"
#include "state/GlobelValue.h"
#include "state/login.h"
#include "support/PlayerTest.h"
#include "ui/Openable.h"

using namespace Protocol;
namespace G = GlobelValue;

namespace {

struct Tasks : PlayerTest {
    Tasks() { G::isHasCostNotice.clear(); }
    ~Tasks() override { G::isHasCostNotice.clear(); }
    std::vector<std::string> shown(std::initializer_list<const char*> of) {
        std::vector<std::string> found;
        for (const std::string& text : stage.texts())
            if (std::ranges::find(of, text) != of.end()) found.push_back(text);
        return found;
    }
};

TEST_F(Tasks, FinishedDailyTasksAreListedFirst) {
    open("CCNewDaylyTaskDialog");
    EXPECT_EQ(shown({"Taxes", "Sharp blades", "On campaign", "Drill"}),
              (std::vector<std::string>{"Taxes", "Sharp blades", "On campaign", "Drill"}));
    expect({"2/2", "Levy taxes 2 times.", "Reward: Gold*20", "2/5"});
}

TEST_F(Tasks, TheRewardOfADailyTaskCanBeDoubledFor20Gold) {
    open("CCNewDaylyTaskDialog");
    tap("Take");
    EXPECT_EQ(stage.lastSent<Packet_C2S_DrawNewDayTaskReward>().taskType, 6u);
    expect({"You get Silver*500"});
    EXPECT_FALSE(stage.shows("Sharp blades"));

    tap("c206_1.png");
    EXPECT_TRUE(stage.shows("d603.png"));
    G::charInfo.gold = 19;
    stage.sent.clear();
    tap("Take");
    expect({"You do not have enough gold"});
    EXPECT_TRUE(stage.sent.empty());
    G::charInfo.gold = 20;
    tap("Take");
    expect({"You get Gold*40"});
    EXPECT_FALSE(stage.shows("Take"));
}

TEST_F(Tasks, ThePlayerIsToldIfTheRewardOfADailyTaskIsRefused) {
    open("CCNewDaylyTaskDialog",
         "on(C_2_S_DRAW_NEW_DAY_TASK_REWARD, function(message) "
         "send(S_2_C_DRAW_NEW_DAY_TASK_REWARD, u32(message:u32()), u8(0)) end)");
    tap("Take");
    expect({"You cannot take this reward."});
    EXPECT_EQ(shown({"Take"}).size(), 2u);  // one for each finished task
}

TEST_F(Tasks, TheGoButtonOfADailyTaskOpensTheScreenWhereItIsDone) {
    enter("veteran");
    add(stage.scene(), make<CCGamePublicWidget>(true))->setTag(CCGamePublicWidget::Tag);
    const auto go = [&](int taskType) {
        open("CCNewDaylyTaskDialog",
             "player.counts.today = {} player.todaysTasks = { " + std::to_string(taskType) + " }");
        tap("Go");
        EXPECT_FALSE(stage.shows("CCNewDaylyTaskDialog"));
    };
    go(7);
    expect({"CCCollectionDialog"});
    tap({770, 450});  // closes the levy
    go(62);
    EXPECT_TRUE(stage.until([&] { return stage.hasSent<Packet_C2S_AncientCityEnter>(); }));
}

TEST_F(Tasks, TheListOfDailyTasksStaysOpenUntilTheTravelBoardAppears) {
    enter("veteran");
    open("CCNewDaylyTaskDialog", "player.todaysTasks = { 64 } unanswered(C_2_S_ENTER_TRAVEL_WORLD, function() end)");
    tap("Go");
    ASSERT_TRUE(stage.until([&] { return stage.hasSent<Packet_C2S_EnterTravelWorld>(); }));
    expect({"CCNewDaylyTaskDialog"});
    arrives(
        "send(S_2_C_ENTER_TRAVEL_WORLD, u16(0), u32(0), i16(3), u16(0), u32(0), u32(0), u8(1), u32(0), u32(0), u32(0), "
        "u8(0), u8(0))");
    stage.run(0.2f);
    expect({"CTravelButtonLayer"});
    CCDirector::shared().popScene();
    stage.run(0.1f);
    EXPECT_FALSE(stage.shows("CCNewDaylyTaskDialog"));
}

TEST_F(Tasks, TheListOfDailyTasksStaysOpenUntilARunningCityBattleAppears) {
    const struct {
        bool isClassic;
        uint8_t state;
        bool waits;
    } cases[] = {{true, 0, false}, {false, 255, false}, {false, 0, true}};
    for (const auto& [isClassic, state, waits] : cases) {
        CCDirector::shared().replaceScene(make<CCScene>());
        stage.run(0.1f);
        open("CCNewDaylyTaskDialog", "unanswered(C_2_S_CITY_DEFENSE_BATTLE_RE_ENTER)");
        G::s_isClassicVersion = isClassic;
        G::s_cityDefenseBattleStatus.state = state;
        static_cast<CCNewDaylyTaskList*>(Screen::find("CCNewDaylyTaskList").node)->menuCityBattleEnter();
        G::s_isClassicVersion = false;
        stage.run(0.2f);
        EXPECT_EQ(stage.hasSent<Packet_C2S_CityDefenseBattleReEnter>(), waits) << int(state);
        EXPECT_EQ(stage.shows("CCNewDaylyTaskDialog"), waits) << int(state);
    }
    arrives("send(S_2_C_CITY_DEFENSE_BATTLE_FORMATION, u8(0), u32(1), u8(0))");
    stage.run(0.2f);
    expect({"CCNewDaylyTaskDialog"});
    arrives("send(S_2_C_CITY_DEFENSE_BATTLE_FIELD, u8(0):rep(29), u32(60))");
    stage.run(0.2f);
    EXPECT_FALSE(stage.shows("CCNewDaylyTaskDialog"));
}

TEST_F(Tasks, AnAcceptedMainTaskCanBeCancelled) {
    Openable::open("CCMainTaskDialog");
    stage.frame();
    expect({"CCProgress"});
    stage.settle();
    // One of the four titles also appears on the right.
    EXPECT_EQ(shown({"First steps", "The smithy", "Supplies", "The pass"}).size(), 5u);
    expect({"Raise the main hall to level 2.", "Silver*1000"});
    const uint32_t silver = G::charInfo.silver;
    tap("Take");
    EXPECT_EQ(G::charInfo.silver, silver + 1000);
    EXPECT_FALSE(stage.shows("First steps"));
    expect({"The ferry"});  // the next task

    tap("Supplies");
    expect({"Food*5000"});
    tap("Accept");
    EXPECT_EQ(stage.lastSent<Packet_C2S_AcceptMainTask>().taskId, 13);
    EXPECT_EQ(G::taskInfoMap[13].state, 2);
    tap("Supplies");
    tap("Cancel");
    EXPECT_EQ(stage.lastSent<Packet_C2S_CancelMainTask>().taskId, 13);
    EXPECT_EQ(G::taskInfoMap[13].state, 1);
}

TEST_F(Tasks, AcceptingAMainTaskThatIsAlreadyDoneOffersItsReward) {
    open("CCMainTaskDialog", "player.tasks = { { id = 13, state = 1, finished = 0 } } did(Task.Harvest, 2)");
    tap("Accept");
    expect({"Take"});
}

TEST_F(Tasks, TheServerOffersNoMoreMainTasksAfterTheLastOne) {
    arrives(
        "player.tasksToCome = { 14, 15 } for _, task in ipairs(player.tasks) do task.finished = 1 end"
        " for _, id in ipairs { 1, 11, 12, 13 } do "
        "received(player.link, u32(C_2_S_DRAW_MAIN_TASK_REWARD) .. u16(id)) end");
    EXPECT_EQ(stage.atServer("#player.tasks"), "2");
}

TEST_F(Tasks, ASilverRewardCannotBeClaimedWithoutRoomForIt) {
    open("CCMainTaskDialog",
         "player.tasks = { { id = 1, state = 2, finished = 1 }, { id = 14, state = 2, finished = 1 } }");
    G::charInfo.silver = 2'000'000'000;
    tap("Take");
    expect({"You have no room for more silver."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_DrawMainTaskReward>());
    tap("An heir");
    tap("Take");
    EXPECT_EQ(stage.lastSent<Packet_C2S_DrawMainTaskReward>().taskId, 14);
}

TEST_F(Tasks, ADailyTaskCanBeFinishedAtOnceForGold) {
    open("CCDaylyTaskDialog");
    expect({"The first sword", "1/5", "Free swaps"});
    tap("Exchange");
    expect({"The taxes", "0/1", "Exchange: 10 gold"});
    tap("Finish");
    expect({"Finish the task at once?"});
    const uint32_t gold = std::exchange(G::charInfo.gold, 9);
    tap("OK");
    expect({"You have too little gold."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CompleteTaskImmediately>());
    tap("OK");
    G::charInfo.gold = gold;
    tap("Finish");
    tap("OK");
    expect({"1/1"});
    stage.tap(Screen::find("c76_1.png").middle);
    stage.run(0.3f);
    expect({"You get Gold*600", "The first sword", "9"});
}

TEST_F(Tasks, ADoubleTapDoesNotPressAButtonThatAppearsUnderTheFinger) {
    const auto tapTwice = [&](const char* button) {
        const CCPoint at = Screen::find(button).middle;
        stage.tap(at);
        stage.run(0.25f);
        stage.tap(at);
        stage.settle();
    };
    open("CCNewDaylyTaskDialog", "player.todaysTasks = { 6, 10 }");
    tapTwice("Take");
    expect({"CCNewDaylyTaskDialog"});
    EXPECT_FALSE(stage.shows("Take"));

    open("CCMainTaskDialog",
         "player.tasks = { { id = 1, state = 2, finished = 1 }, { id = 12, state = 2, finished = 0 },"
         " { id = 14, state = 2, finished = 0 } }");
    tapTwice("Take");
    open("CCMainTaskDialog", "player.tasks = { { id = 13, state = 1, finished = 0 } }");
    tapTwice("Accept");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CancelMainTask>());
    EXPECT_EQ(G::taskInfoMap[13].state, 2);

    // After "Cancel", the dialog shows another task at once, with the same button.
    open("CCMainTaskDialog",
         "player.tasks = { { id = 11, state = 2, finished = 0 }, { id = 12, state = 2, finished = 0 },"
         " { id = 13, state = 2, finished = 0 } }");
    tap("Supplies");
    tapTwice("Cancel");
    EXPECT_EQ(G::taskInfoMap[13].state, 1);
    EXPECT_EQ(G::taskInfoMap[12].state, 2);

    open("CCDaylyTaskDialog");
    G::isHasCostNotice[CostNotice::TaskRefresh] = true;
    const uint32_t gold = G::charInfo.gold;
    for (int taps = 0; taps < 3; ++taps) stage.tap("Exchange"), stage.run(0.25f);  // only the first exchange is free
    stage.settle();
    EXPECT_EQ(G::charInfo.gold, gold);
}

// The player taps three times. The answer arrives between two of these taps.
TEST_F(Tasks, RepeatedTapsOnTheTakeButtonDoNotPressTheButtonThatReplacesIt) {
    const auto take = [&] {
        const CCPoint at = Screen::find("Take").middle;
        for (int i = 0; i < 3; ++i) {
            stage.tap(at);
            stage.run(0.35f);
        }
        stage.settle();
    };
    stage.moveServer(0.6);
    open("CCMainTaskDialog",
         "player.tasksToCome, player.tasks ="
         " {}, { { id = 15, state = 2, finished = 1 }, { id = 12, state = 2, finished = 0 } }");
    take();
    expect({"Cancel"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CancelMainTask>());

    stage.moveServer(0.3);
    open("CCNewDaylyTaskDialog", "player.todaysTasks = { 6, 10 }");
    take();
    expect({"CCNewDaylyTaskDialog", "Go"});
}

TEST_F(Tasks, TheNextMainTaskAppearsEvenIfAnotherDialogHasClaimedTheReward) {
    open("CCMainTaskDialog", "player.tasks, player.tasksToCome = { { id = 1, state = 2, finished = 1 } }, { 14 }");
    tap("Take");
    tap("Accept");
    // Simulates the answer to a claim that this dialog hasn't sent.
    arrives("send(S_2_C_DRAW_MAIN_TASK_REWARD, u16(14), u8(1), u16(15), u8(0), u8(1))");
    expect({"The river", "Accept"});
    EXPECT_FALSE(stage.shows("An heir"));

    open("CCNewDaylyTaskDialog");
    tap("c206_1.png");
    stage.server("send(S_2_C_TASK_SELECT_DOUBLE_REWARD, u8(1))");
    tap("c206_1.png");
    EXPECT_FALSE(stage.shows("d603.png"));
}

TEST_F(Tasks, TheDailyTasksShowNewProgressAfterTheDialogAboveThemCloses) {
    enter("veteran");
    open("CCNewDaylyTaskDialog", "player.todaysTasks = { 61 }");
    tap("Go");
    expect({"CCDailyMissionIcon"});
    tap("c340.png");
    expect({"CCChallengeCupDialog"});
    stage.server("did(61)");
    tap("c52_1.png");
    stage.settle();
    expect({"1/1", "Take"});
}

TEST_F(Tasks, TheSelectedMainTaskStaysSelectedWhenAnotherIsFinished) {
    open("CCMainTaskDialog",
         "player.tasks = { { id = 13, state = 1, finished = 0 }, { id = 12, state = 2, finished = 0 },"
         " { id = 14, state = 2, finished = 0 } }");
    arrives("send(S_2_C_LOAD_MAIN_TASK, u8(3), u16(13), u8(0), u8(1), u16(12), u8(0), u8(2), u16(14), u8(1), u8(2))");
    expect({"Food*5000", "Accept"});
    tap("An heir");
    expect({"Take"});
}

}  // namespace
