// Tests the tasks against peer/answers/daily_tasks.lua. The newcomer's main building has level 30.

#include "state/daily_tasks.h"

#include "config/game_str.h"
#include "engine/Screen.h"
#include "features/daily_tasks/CCNewDaylyTaskList.h"
#include "hud/CCGamePublicWidget.h"
#include "net/messages/ancient_city.h"
#include "net/messages/character.h"
#include "net/messages/city_battle.h"
#include "net/messages/daily_tasks.h"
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
    static constexpr char DoubleReward[] = "c206_1.png";  // a box to tick

    // Main tasks. The titles are in the same order: "First steps", "The smithy", "The pass", "Supplies", "An heir" and
    // "The river".
    enum MainTask : uint16_t { FirstSteps = 1, Smithy = 11, Pass, Supplies, Heir, River };
    static TaskInfo offered(MainTask task) { return {.taskId = task, .state = 1}; }
    static TaskInfo accepted(MainTask task) { return {.taskId = task, .state = 2}; }
    static TaskInfo finished(MainTask task) { return {.taskId = task, .finished = 1, .state = 2}; }
    // Replaces the player's main tasks on the server.
    static std::string hasTasks(std::initializer_list<TaskInfo> tasks) {
        std::string rows;
        for (const TaskInfo& task : tasks)
            rows += fillText("{ id = {0}, state = {1}, finished = {2} }, ",
                             {to_str(task.taskId), to_str(task.state), to_str(task.finished)});
        return "player.tasks = { " + rows + "} ";
    }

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
    const uint32_t sharpBlades = 6;
    EXPECT_EQ(stage.lastSent<Packet_C2S_DrawNewDayTaskReward>().taskType, sharpBlades);
    expect({"You get Silver*500"});
    EXPECT_FALSE(stage.shows("Sharp blades"));

    tap(DoubleReward);
    EXPECT_TRUE(stage.shows(Tick));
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
    open("CCNewDaylyTaskDialog", on(C_2_S_DRAW_NEW_DAY_TASK_REWARD,
                                    "local task, isPaid = message:u32(), 0 "
                                    "send(S_2_C_DRAW_NEW_DAY_TASK_REWARD, u32(task), u8(isPaid))"));
    tap("Take");
    expect({"You cannot take this reward."});
    EXPECT_EQ(shown({"Take"}).size(), 2u);  // one for each finished task
}

TEST_F(Tasks, TheGoButtonOfADailyTaskOpensTheScreenWhereItIsDone) {
    enter("veteran");
    add(stage.scene(), make<CCGamePublicWidget>(true))->setTag(CCGamePublicWidget::Tag);
    const auto go = [&](const char* task) {
        open("CCNewDaylyTaskDialog", fillText("player.counts.today = {} player.todaysTasks = { {0} }", {task}));
        tap("Go");
        EXPECT_FALSE(stage.shows("CCNewDaylyTaskDialog"));
    };
    go("Task.Levy");
    expect({"CCCollectionDialog"});
    tap({770, 450});  // closes the levy
    go("Task.AncientCity");
    EXPECT_TRUE(stage.until([&] { return stage.hasSent<Packet_C2S_AncientCityEnter>(); }));
}

TEST_F(Tasks, TheListOfDailyTasksStaysOpenUntilTheTravelBoardAppears) {
    enter("veteran");
    open("CCNewDaylyTaskDialog", "player.todaysTasks = { Task.Travel } unanswered(C_2_S_ENTER_TRAVEL_WORLD)");
    tap("Go");
    ASSERT_TRUE(stage.until([&] { return stage.hasSent<Packet_C2S_EnterTravelWorld>(); }));
    expect({"CCNewDaylyTaskDialog"});
    arrives(sends(S_2_C_ENTER_TRAVEL_WORLD, Packet_S2C_EnterTravelWorld{.leftTimes = 3, .squareDone = 1}));
    stage.run(0.2f);
    expect({"CTravelButtonLayer"});
    CCDirector::shared().popScene();
    stage.run(0.1f);
    EXPECT_FALSE(stage.shows("CCNewDaylyTaskDialog"));
}

TEST_F(Tasks, TheListOfDailyTasksStaysOpenUntilARunningCityBattleAppears) {
    using Battle = Packet_S2C_CityDefenseBattleStatus;
    const struct {
        bool isClassic;
        uint8_t state;
        bool waits;
    } cases[] = {{true, Battle::InBattle, false}, {false, Battle::Unknown, false}, {false, Battle::InBattle, true}};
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
    arrives(sends(S_2_C_CITY_DEFENSE_BATTLE_FORMATION, Packet_S2C_CityDefenseBattleFormation{.battleId = 1}));
    stage.run(0.2f);
    expect({"CCNewDaylyTaskDialog"});
    arrives(sends(S_2_C_CITY_DEFENSE_BATTLE_FIELD, Packet_S2C_CityDefenseBattleField{.end = {60}}));
    stage.run(0.2f);
    EXPECT_FALSE(stage.shows("CCNewDaylyTaskDialog"));
}

TEST_F(Tasks, TheNextMainTaskAppearsWhenAFinishedOneIsRewarded) {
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
}

TEST_F(Tasks, AnAcceptedMainTaskCanBeCancelled) {
    open("CCMainTaskDialog");
    tap("Supplies");
    expect({"Food*5000"});
    tap("Accept");
    EXPECT_EQ(stage.lastSent<Packet_C2S_AcceptMainTask>().taskId, Supplies);
    EXPECT_EQ(G::taskInfoMap[Supplies].state, 2);
    tap("Supplies");
    tap("Cancel");
    EXPECT_EQ(stage.lastSent<Packet_C2S_CancelMainTask>().taskId, Supplies);
    EXPECT_EQ(G::taskInfoMap[Supplies].state, 1);
}

TEST_F(Tasks, AcceptingAMainTaskThatIsAlreadyDoneOffersItsReward) {
    open("CCMainTaskDialog", hasTasks({offered(Supplies)}) + "did(Task.Harvest, 2)");
    tap("Accept");
    expect({"Take"});
}

TEST_F(Tasks, TheServerOffersNoMoreMainTasksAfterTheLastOne) {
    // The player claims the rewards of his four tasks, but only two new ones can follow.
    arrives(
        "player.tasksToCome = { 14, 15 } for _, task in ipairs(player.tasks) do task.finished = 1 end for _, id in "
        "ipairs { 1, 11, 12, 13 } do received(player.link, u32(C_2_S_DRAW_MAIN_TASK_REWARD) .. u16(id)) end");
    EXPECT_EQ(stage.atServer("#player.tasks"), "2");
}

TEST_F(Tasks, ASilverRewardCannotBeClaimedWithoutRoomForIt) {
    open("CCMainTaskDialog", hasTasks({finished(FirstSteps), finished(Heir)}));
    G::charInfo.silver = 2'000'000'000;
    tap("Take");
    expect({"You have no room for more silver."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_DrawMainTaskReward>());
    tap("An heir");
    tap("Take");
    EXPECT_EQ(stage.lastSent<Packet_C2S_DrawMainTaskReward>().taskId, Heir);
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
    stage.tap("c76_1.png");  // the chest with the reward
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
    open("CCNewDaylyTaskDialog", "player.todaysTasks = { Task.Strengthen, Task.Train }");
    tapTwice("Take");
    expect({"CCNewDaylyTaskDialog"});
    EXPECT_FALSE(stage.shows("Take"));

    open("CCMainTaskDialog", hasTasks({finished(FirstSteps), accepted(Pass), accepted(Heir)}));
    tapTwice("Take");
    open("CCMainTaskDialog", hasTasks({offered(Supplies)}));
    tapTwice("Accept");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CancelMainTask>());
    EXPECT_EQ(G::taskInfoMap[Supplies].state, 2);

    // After "Cancel", the dialog shows another task at once, with the same button.
    open("CCMainTaskDialog", hasTasks({accepted(Smithy), accepted(Pass), accepted(Supplies)}));
    tap("Supplies");
    tapTwice("Cancel");
    EXPECT_EQ(G::taskInfoMap[Supplies].state, 1);
    EXPECT_EQ(G::taskInfoMap[Pass].state, 2);

    open("CCDaylyTaskDialog");
    dontAskAgain(CostNotice::TaskRefresh);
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
    open("CCMainTaskDialog", "player.tasksToCome = {} " + hasTasks({finished(River), accepted(Pass)}));
    take();
    expect({"Cancel"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CancelMainTask>());

    stage.moveServer(0.3);
    open("CCNewDaylyTaskDialog", "player.todaysTasks = { Task.Strengthen, Task.Train }");
    take();
    expect({"CCNewDaylyTaskDialog", "Go"});
}

TEST_F(Tasks, TheNextMainTaskAppearsEvenIfAnotherDialogHasClaimedTheReward) {
    open("CCMainTaskDialog", hasTasks({finished(FirstSteps)}) + "player.tasksToCome = { " + to_str(Heir) + " }");
    tap("Take");
    tap("Accept");
    // Simulates the answer to a claim that this dialog hasn't sent.
    arrives(
        sends(S_2_C_DRAW_MAIN_TASK_REWARD, Packet_S2C_DrawMainTaskReward{.taskId = Heir, .next = {offered(River)}}));
    expect({"The river", "Accept"});
    EXPECT_FALSE(stage.shows("An heir"));

    open("CCNewDaylyTaskDialog");
    tap(DoubleReward);
    stage.server("send(S_2_C_TASK_SELECT_DOUBLE_REWARD, u8(1))");
    tap(DoubleReward);
    EXPECT_FALSE(stage.shows(Tick));
}

TEST_F(Tasks, TheDailyTasksShowNewProgressAfterTheDialogAboveThemCloses) {
    enter("veteran");
    open("CCNewDaylyTaskDialog", "player.todaysTasks = { Task.Event }");
    tap("Go");
    expect({"CCDailyMissionIcon"});
    tap("c340.png");  // the picture of the challenge cup
    expect({"CCChallengeCupDialog"});
    stage.server("did(Task.Event)");
    tap(CloseDialog);
    stage.settle();
    expect({"1/1", "Take"});
}

TEST_F(Tasks, TheSelectedMainTaskStaysSelectedWhenAnotherIsFinished) {
    open("CCMainTaskDialog", hasTasks({offered(Supplies), accepted(Pass), accepted(Heir)}));
    const Packet_S2C_LoadMainTask news{.tasks = {offered(Supplies), accepted(Pass), finished(Heir)}};
    arrives(sends(S_2_C_LOAD_MAIN_TASK, news));
    expect({"Food*5000", "Accept"});
    tap("An heir");
    expect({"Take"});
}

}  // namespace
