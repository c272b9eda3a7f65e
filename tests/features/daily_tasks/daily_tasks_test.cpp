// Tests the tasks against peer/answers/daily_tasks.lua. The newcomer's main building has level 30.

#include "state/daily_tasks.h"

#include "config/game_str.h"
#include "engine/Screen.h"
#include "features/daily_tasks/CCNewDaylyTaskList.h"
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
    // Otherwise, the server offers another main task after each reward.
    static constexpr char NoNewTaskFollows[] = "player.tasksToCome = {} ";

    // "Sharp blades" needs three improved items, and "Drill" a training.
    const std::string FinishedSharpBlades =
        "player.todaysTasks = {Task.Strengthen} player.counts.today = {[Task.Strengthen] = 3} ";
    const std::string FinishedSharpBladesAndNewDrill =
        "player.todaysTasks = {Task.Strengthen, Task.Train} player.counts.today = {[Task.Strengthen] = 3} ";

    // Returns these texts in the order in which they are on the screen, and as often.
    std::vector<std::string> inTheirOrder(std::initializer_list<const char*> texts) {
        std::vector<std::string> found;
        for (const std::string& text : stage.texts())
            if (std::ranges::find(texts, text) != texts.end()) found.push_back(text);
        return found;
    }
    // Taps the place of this button several times, even if another button replaces it.
    void tapTwice(const char* button) { tapAgain(button, 2, 0.25f); }
    void tapThreeTimes(const char* button) { tapAgain(button, 3, 0.35f); }
    void tapAgain(const char* button, int taps, float interval) {
        const CCPoint at = Stage::find(button).middle;
        for (int i = 0; i < taps; ++i) {
            stage.tap(at);
            stage.run(interval);
        }
        stage.settle();
    }
    // Like the "Go" button of the daily task for city battles
    void goToCityBattle() {
        CCNewDaylyTaskList* list = nullptr;
        for (const Screen::Item& item : Screen::items())
            if (auto* found = dynamic_cast<CCNewDaylyTaskList*>(item.node)) list = found;
        ASSERT_TRUE(list);
        list->menuCityBattleEnter();
        stage.run(0.2f);
    }
};

TEST_F(Tasks, FinishedDailyTasksAreListedFirst) {
    open("CCNewDaylyTaskDialog",
         "player.todaysTasks = {Task.Campaign, Task.Levy} "
         "player.counts.today = {[Task.Campaign] = 2, [Task.Levy] = 2}");
    EXPECT_EQ(inTheirOrder({"On campaign", "Taxes"}), (std::vector<std::string>{"Taxes", "On campaign"}));
    expect({"2/2", "2/5"});  // two levies are enough for the taxes, but the other task needs five campaigns
}

TEST_F(Tasks, ADailyTaskShowsItsGoalAndReward) {
    open("CCNewDaylyTaskDialog", "player.todaysTasks = {Task.Levy}");
    expect({"Taxes", "Levy taxes 2 times.", "Reward: Gold*20"});
}

TEST_F(Tasks, AFinishedDailyTaskDisappearsWhenThePlayerTakesItsReward) {
    open("CCNewDaylyTaskDialog", FinishedSharpBlades);
    tap("Take");
    expect({"You get Silver*500"});
    EXPECT_FALSE(stage.shows("Sharp blades"));
}

TEST_F(Tasks, TheRewardOfADailyTaskCanBeDoubledFor20Gold) {
    open("CCNewDaylyTaskDialog", FinishedSharpBlades + "player.gold = 20 sendStocks()");
    tap(DoubleReward);
    expect({Tick});
    tap("Take");
    expect({"You get Silver*1000"});
    EXPECT_EQ(G::charInfo.gold, 0u);
}

TEST_F(Tasks, ARewardCannotBeDoubledWithTooLittleGold) {
    open("CCNewDaylyTaskDialog", FinishedSharpBlades + "player.doubleReward = 1");
    expect({Tick});         // the player has ticked the box before
    G::charInfo.gold = 19;  // it costs 20
    tap("Take");
    expect({"You do not have enough gold"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_DrawNewDayTaskReward>());
}

TEST_F(Tasks, ThePlayerIsToldIfTheRewardOfADailyTaskIsRefused) {
    const Packet_S2C_DrawNewDayTaskReward refusal{.result = 0};
    open("CCNewDaylyTaskDialog",
         FinishedSharpBlades + on(C_2_S_DRAW_NEW_DAY_TASK_REWARD, sends(S_2_C_DRAW_NEW_DAY_TASK_REWARD, refusal)));
    tap("Take");
    expect({"You cannot take this reward.", "Take"});
}

TEST_F(Tasks, TheGoButtonOfADailyTaskOpensTheScreenWhereItIsDone) {
    const std::string hasDoneNothingToday = "player.counts.today = {} ";
    open("CCNewDaylyTaskDialog", hasDoneNothingToday + "player.todaysTasks = {Task.Levy}");
    tap("Go");
    EXPECT_FALSE(stage.shows("CCNewDaylyTaskDialog"));
    expect({"CCCollectionDialog"});  // the levy
}

TEST_F(Tasks, TheGoButtonOfTheAncientCityEntersIt) {
    logIn("veteran");  // the newcomer's level is too low for this task
    open("CCNewDaylyTaskDialog", "player.todaysTasks = {Task.AncientCity}");
    tap("Go");
    EXPECT_FALSE(stage.shows("CCNewDaylyTaskDialog"));
    EXPECT_TRUE(stage.until([&] { return stage.hasSent<Packet_C2S_AncientCityEnter>(); }));
}

TEST_F(Tasks, TheListOfDailyTasksStaysOpenUntilTheTravelBoardAppears) {
    logIn("veteran");  // the newcomer's level is too low for this task
    open("CCNewDaylyTaskDialog", "player.todaysTasks = {Task.Travel} unanswered(C_2_S_ENTER_TRAVEL_WORLD)");
    tap("Go");
    ASSERT_TRUE(stage.until([&] { return stage.hasSent<Packet_C2S_EnterTravelWorld>(); }));
    expect({"CCNewDaylyTaskDialog"});
    arrives(sends(S_2_C_ENTER_TRAVEL_WORLD, Packet_S2C_EnterTravelWorld{}));
    stage.run(0.2f);
    expect({"CTravelButtonLayer"});   // on the travel board
    CCDirector::shared().popScene();  // leaves the travel board
    stage.run(0.1f);
    EXPECT_FALSE(stage.shows("CCNewDaylyTaskDialog"));
}

TEST_F(Tasks, TheListOfDailyTasksStaysOpenUntilARunningCityBattleAppears) {
    open("CCNewDaylyTaskDialog", "unanswered(C_2_S_CITY_DEFENSE_BATTLE_RE_ENTER)");
    G::s_cityDefenseBattleStatus.state = Packet_S2C_CityDefenseBattleStatus::InBattle;
    goToCityBattle();
    EXPECT_TRUE(stage.hasSent<Packet_C2S_CityDefenseBattleReEnter>());
    expect({"CCNewDaylyTaskDialog"});
    // The player's formation arrives first, and then the battlefield.
    arrives(sends(S_2_C_CITY_DEFENSE_BATTLE_FORMATION, Packet_S2C_CityDefenseBattleFormation{.battleId = 1}));
    stage.run(0.2f);
    expect({"CCNewDaylyTaskDialog"});
    arrives(sends(S_2_C_CITY_DEFENSE_BATTLE_FIELD, Packet_S2C_CityDefenseBattleField{}));
    stage.run(0.2f);
    EXPECT_FALSE(stage.shows("CCNewDaylyTaskDialog"));
}

TEST_F(Tasks, TheListOfDailyTasksClosesAtOnceIfThePlayerIsInNoCityBattle) {
    open("CCNewDaylyTaskDialog");
    G::s_cityDefenseBattleStatus.state = Packet_S2C_CityDefenseBattleStatus::Unknown;  // has heard of no battle
    goToCityBattle();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CityDefenseBattleReEnter>());
    EXPECT_FALSE(stage.shows("CCNewDaylyTaskDialog"));
}

TEST_F(Tasks, TheClassicVersionOfTheGameDoesNotReturnToACityBattle) {
    open("CCNewDaylyTaskDialog");
    G::s_cityDefenseBattleStatus.state = Packet_S2C_CityDefenseBattleStatus::InBattle;
    G::s_isClassicVersion = true;
    goToCityBattle();
    G::s_isClassicVersion = false;
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CityDefenseBattleReEnter>());
    expect({"CCityBattleEqDialog"});  // the game opens this dialog instead
    EXPECT_FALSE(stage.shows("CCNewDaylyTaskDialog"));
}

TEST_F(Tasks, TheWaitIndicatorIsShownUntilTheMainTasksArrive) {
    Openable::open("CCMainTaskDialog");
    stage.frame();
    expect({"CCProgress"});
    stage.settle();
    expect({"First steps", "The smithy", "Supplies", "The pass"});
}

TEST_F(Tasks, TheFirstMainTaskIsSelected) {
    open("CCMainTaskDialog", hasTasks({accepted(FirstSteps), accepted(Pass)}));
    EXPECT_EQ(inTheirOrder({"First steps"}).size(), 2u);  // in the list, and above the details
    EXPECT_EQ(inTheirOrder({"The pass"}).size(), 1u);
    expect({"Raise the main hall to level 2.", "Silver*1000"});
}

TEST_F(Tasks, TheNextMainTaskAppearsWhenAFinishedOneIsRewarded) {
    const int ferry = 16;
    open("CCMainTaskDialog", hasTasks({finished(FirstSteps)}) + "player.tasksToCome = {" + to_str(ferry) + "}");
    const uint32_t silver = G::charInfo.silver;
    tap("Take");
    EXPECT_EQ(G::charInfo.silver, silver + 1000);  // the reward for "First steps"
    EXPECT_FALSE(stage.shows("First steps"));
    expect({"Silver*1000", "The ferry"});
}

TEST_F(Tasks, AnAcceptedMainTaskCanBeCancelled) {
    open("CCMainTaskDialog", hasTasks({offered(Supplies)}));
    tap("Accept");
    EXPECT_EQ(stage.lastSent<Packet_C2S_AcceptMainTask>().taskId, Supplies);
    EXPECT_EQ(G::taskInfoMap[Supplies].state, accepted(Supplies).state);
    tap("Cancel");
    EXPECT_EQ(stage.lastSent<Packet_C2S_CancelMainTask>().taskId, Supplies);
    EXPECT_EQ(G::taskInfoMap[Supplies].state, offered(Supplies).state);
}

TEST_F(Tasks, AcceptingAMainTaskThatIsAlreadyDoneOffersItsReward) {
    open("CCMainTaskDialog", hasTasks({offered(Supplies)}) + "did(Task.Harvest, 2)");  // this task needs two harvests
    tap("Accept");
    expect({"Take"});
}

// Checks the sample server, on which other tests rely.
TEST_F(Tasks, TheServerOffersNoMoreMainTasksAfterTheLastOne) {
    stage.server(hasTasks({finished(FirstSteps), finished(Smithy)}) + "player.tasksToCome = {" + to_str(Heir) + "}");
    for (const MainTask task : {FirstSteps, Smithy})
        arrives("asks(C_2_S_DRAW_MAIN_TASK_REWARD, u16(" + to_str(int(task)) + "))");
    EXPECT_EQ(stage.atServer("#player.tasks"), "1");  // the second reward has brought no new task
    EXPECT_EQ(stage.atServer("player.tasks[1].id"), to_str(int(Heir)));
}

TEST_F(Tasks, ASilverRewardCannotBeClaimedWithoutRoomForIt) {
    open("CCMainTaskDialog", hasTasks({finished(FirstSteps), finished(Heir)}));
    G::charInfo.silver = 2'000'000'000;  // the most that a player can have
    tap("Take");
    expect({"You have no room for more silver."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_DrawMainTaskReward>());
    tap("An heir");  // brings gold
    tap("Take");
    EXPECT_EQ(stage.lastSent<Packet_C2S_DrawMainTaskReward>().taskId, Heir);
    expect({"Gold*30"});  // the reward
}

TEST_F(Tasks, OneExchangeOfADailyTaskIsFreeEachDay) {
    open("CCDaylyTaskDialog");
    expect({"Task", "The first sword", "Progress", "1/5"});
    expect({"Free swaps", "1"});
    const uint32_t gold = G::charInfo.gold;
    tap("Exchange");
    expect({"The taxes", "0/1", "Exchange: 10 gold"});  // the new task, and the price of the next exchange
    EXPECT_EQ(G::charInfo.gold, gold);
}

TEST_F(Tasks, ADailyTaskCanBeFinishedAtOnceForGold) {
    open("CCDaylyTaskDialog");
    expect({"1/5"});
    const uint32_t gold = G::charInfo.gold, price = 10;
    tap("Finish");
    expect({"Finish the task at once?", "10 gold"});
    G::charInfo.gold = 10;
    tap("OK");
    expect({"5/5"});
    EXPECT_EQ(G::charInfo.gold, gold - price);
}

TEST_F(Tasks, ADailyTaskCannotBeFinishedAtOnceWithTooLittleGold) {
    open("CCDaylyTaskDialog");
    tap("Finish");
    G::charInfo.gold = 9;  // it costs 10
    tap("OK");
    expect({"You have too little gold."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CompleteTaskImmediately>());
}

TEST_F(Tasks, TheChestOfAFinishedDailyTaskBringsTheRewardAndTheNextTask) {
    const std::string hasFinishedItForGold = "player.dayTask.isPaid = true ";
    open("CCDaylyTaskDialog",
         "local taxes = 3 player.dayTask.id, player.dayTask.goal = taxes, 1 " + hasFinishedItForGold);
    expect({"1/1", "10"});   // ten tasks are left today
    stage.tap("c76_1.png");  // the chest
    stage.run(0.3f);
    expect({"You get [Tactics book]", "You get 2 wolf etchings"});
    expect({"You get Gold*600"});      // 20 for each of the 30 levels of the main building
    expect({"The first sword", "9"});  // the next task, and how many are left now
}

// After the first tap, the button "Go" of the next task appears under the finger.
TEST_F(Tasks, ADoubleTapOnTakeDoesNotGoToTheNextDailyTask) {
    open("CCNewDaylyTaskDialog", FinishedSharpBladesAndNewDrill);
    tapTwice("Take");
    expect({"CCNewDaylyTaskDialog", "Go"});
    EXPECT_FALSE(stage.shows("Take"));
}

TEST_F(Tasks, ADoubleTapOnTakeDoesNotCancelTheNextMainTask) {
    open("CCMainTaskDialog", NoNewTaskFollows + hasTasks({finished(FirstSteps), accepted(Pass)}));
    tapTwice("Take");
    expect({"Cancel"});  // of "The pass"
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CancelMainTask>());
}

TEST_F(Tasks, ADoubleTapOnAcceptDoesNotCancelTheMainTask) {
    open("CCMainTaskDialog", hasTasks({offered(Supplies)}));
    tapTwice("Accept");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_AcceptMainTask>());
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CancelMainTask>());
}

TEST_F(Tasks, ADoubleTapOnCancelDoesNotCancelTheNextMainTask) {
    open("CCMainTaskDialog", hasTasks({accepted(Pass), accepted(Supplies)}));
    tap("Supplies");
    tapTwice("Cancel");
    EXPECT_EQ(stage.timesSent<Packet_C2S_CancelMainTask>(), 1);
    EXPECT_EQ(stage.lastSent<Packet_C2S_CancelMainTask>().taskId, Supplies);
}

TEST_F(Tasks, QuickTapsOnExchangeDoNotSpendGold) {
    open("CCDaylyTaskDialog");
    dontAskAgain(CostNotice::TaskRefresh);  // otherwise a question would come before the second exchange
    const uint32_t gold = G::charInfo.gold;
    for (int taps = 0; taps < 3; ++taps) {
        stage.tap("Exchange");  // only the first exchange is free
        stage.run(0.25f);
    }
    stage.settle();
    EXPECT_EQ(G::charInfo.gold, gold);
}

TEST_F(Tasks, ThreeTapsOnTakeDoNotCancelTheNextMainTaskEvenIfTheReplyArrivesBetweenThem) {
    stage.moveServer(0.6);  // the reply arrives between the second and the third tap
    open("CCMainTaskDialog", NoNewTaskFollows + hasTasks({finished(River), accepted(Pass)}));
    tapThreeTimes("Take");
    expect({"Cancel"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_CancelMainTask>());
}

TEST_F(Tasks, ThreeTapsOnTakeDoNotGoToTheNextDailyTaskEvenIfTheReplyArrivesBetweenThem) {
    stage.moveServer(0.3);  // the reply arrives between the first and the second tap
    open("CCNewDaylyTaskDialog", FinishedSharpBladesAndNewDrill);
    tapThreeTimes("Take");
    expect({"CCNewDaylyTaskDialog", "Go"});
    EXPECT_FALSE(stage.shows("Take"));
}

TEST_F(Tasks, TheNextMainTaskAppearsEvenIfAnotherDialogHasClaimedTheReward) {
    open("CCMainTaskDialog", hasTasks({accepted(Heir)}));
    // The reply to a claim that this dialog hasn't sent
    arrives(
        sends(S_2_C_DRAW_MAIN_TASK_REWARD, Packet_S2C_DrawMainTaskReward{.taskId = Heir, .next = {offered(River)}}));
    expect({"The river", "Accept"});
    EXPECT_FALSE(stage.shows("An heir"));
}

TEST_F(Tasks, TheBoxForDoubleRewardsCanBeClearedEvenIfTheServerSendsItsStateAgain) {
    open("CCNewDaylyTaskDialog");
    tap(DoubleReward);
    expect({Tick});
    // This message arrives just before the reply to the second tap.
    stage.server(sends(S_2_C_TASK_SELECT_DOUBLE_REWARD, Packet_S2C_SelectTaskDoubleReward{.doubleReward = 1}));
    tap(DoubleReward);
    EXPECT_FALSE(stage.shows(Tick));
}

TEST_F(Tasks, TheDailyTasksShowNewProgressAfterTheDialogAboveThemCloses) {
    logIn("veteran");  // the newcomer's level is too low for this task
    open("CCNewDaylyTaskDialog", "player.todaysTasks = {Task.Event}");
    tap("Go");
    expect({"CCDailyMissionIcon"});  // the list of events
    tap("c340.png");                 // the challenge cup
    expect({"CCChallengeCupDialog"});
    stage.server("did(Task.Event)");  // the player takes part, which finishes the task
    tap(CloseDialog);
    expect({"1/1", "Take"});
}

TEST_F(Tasks, TheSelectedMainTaskStaysSelectedWhenAnotherIsFinished) {
    open("CCMainTaskDialog", hasTasks({offered(Supplies), accepted(Pass), accepted(Heir)}));
    const Packet_S2C_LoadMainTask news{.tasks = {offered(Supplies), accepted(Pass), finished(Heir)}};
    arrives(sends(S_2_C_LOAD_MAIN_TASK, news));
    expect({"Food*5000", "Accept"});  // the details of "Supplies"
    tap("An heir");                   // is finished now
    expect({"Take"});
}

}  // namespace
