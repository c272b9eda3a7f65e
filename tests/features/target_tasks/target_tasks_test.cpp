#include "engine/Screen.h"
#include "features/target_tasks/TargetTaskDialog.h"
#include "net/messages/character.h"
#include "net/messages/newbie_guides.h"
#include "state/CCDataUitls.h"
#include "state/event_states.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"

namespace {

namespace G = GlobelValue;
using Claim = Protocol::Packet_C2S_DrawNewTaskReward;
using Tasks = Protocol::Packet_S2C_LoadNewTask;
using Task = Tasks::Task;

constexpr char TaskIcon[] = "f150_1.png";
constexpr uint16_t PaysSilver = 1, PaysMerit = 101;  // ids of tasks
constexpr uint8_t GoalReached = 1;                   // the status of a task whose reward can be claimed

std::string sendsTasks(const List<Task, uint8_t>& tasks) { return sends(S_2_C_LOAD_NEW_TASK, Tasks{tasks}); }

// The newcomer has reached the goal of the first task, `PaysMerit`.
struct TargetTasks : PlayerTest {
    TargetTasks() { logIn("newcomer"); }  // a complete login, at which the server sends the tasks
    void enterCity() {
        open("CCMainCtiyScene");
        stage.run(1.5f);
    }
};

TEST_F(TargetTasks, TheRewardForAReachedGoalIsPaidAndAnnounced) {
    enterCity();
    const uint32_t merit = G::charInfo.merit;
    tap(TaskIcon);
    tap("Take the reward");
    EXPECT_EQ(stage.lastSent<Claim>().taskId, PaysMerit);
    expect({"Tactics book*1,Merit*50"});
    EXPECT_EQ(G::charInfo.merit, merit + 50);
    EXPECT_FALSE(stage.shows("TargetTaskDialog"));
}

TEST_F(TargetTasks, AnOpenTaskExplainsItselfAndLeadsToItsScreen) {
    enterCity();
    tap(TaskIcon);
    tap("A victory");
    expect({"A victory", "Win a battle in a campaign, and gold will be yours."});
    EXPECT_FALSE(stage.shows("Take the reward"));  // the explanation has replaced the list of tasks
    tap("March");
    expect({"CampaginDialog"});
    EXPECT_FALSE(stage.shows("TargetTaskDialog"));
}

TEST_F(TargetTasks, ThePlayerCanClaimTheRewardAsSoonAsHeReachesTheGoal) {
    enterCity();
    // His only task is the first victory, whose goal he hasn't reached yet.
    arrives("local firstVictory = 102 player.targets = { { id = firstVictory, status = 0 } }");
    arrives("local winABattle = 1 reachTarget(winABattle)");
    const uint32_t gold = G::charInfo.gold;
    tap(TaskIcon);
    tap("Take the reward");
    EXPECT_EQ(G::charInfo.gold, gold + 10);  // the reward for the first victory
}

TEST_F(TargetTasks, TheTaskIconDisappearsWithTheLastTask) {
    enterCity();
    expect({TaskIcon});
    arrives(sendsTasks({}));
    stage.frame();
    EXPECT_FALSE(stage.shows(TaskIcon));
}

TEST_F(TargetTasks, TheTaskIconDisappearsAfterLevel100) {
    for (const int level : {100, 101}) {
        arrives("building(0).level = " + std::to_string(level) + " sendCity()");  // the main hall
        enterCity();
        EXPECT_EQ(stage.shows(TaskIcon), level == 100);
    }
}

TEST_F(TargetTasks, TheTaskIconAppearsEvenIfTheTasksArriveWhileTheSceneOpens) {
    for (const char* place : {"CCMainCtiyScene", "CCSeaCityScene"}) {
        arrives(sendsTasks({}));
        open(place);
        arrives(sendsTasks({{.taskId = PaysMerit}}));
        stage.run(2);
        EXPECT_TRUE(stage.shows(TaskIcon)) << place;
    }
}

TEST_F(TargetTasks, TheNextTaskIsListedEvenIfItArrivesBeforeTheReplyToAClaim) {
    enterCity();
    stage.server(on(C_2_S_DRAW_NEW_TASK_REWARD,
                    sendsTasks({{.taskId = PaysSilver}}) + sends(S_2_C_DRAW_NEW_TASK_REWARD, PaysMerit)));
    tap(TaskIcon);
    tap("Take the reward");
    tap(TaskIcon);            // the dialog has closed after the claim
    expect({"First steps"});  // the title of this next task
}

TEST_F(TargetTasks, ARewardCannotBeClaimedAgainEvenIfTheDialogClosesBeforeTheReply) {
    enterCity();
    // The server only confirms the claim. It doesn't send the tasks again.
    stage.server(on(C_2_S_DRAW_NEW_TASK_REWARD, sends(S_2_C_DRAW_NEW_TASK_REWARD, PaysMerit)));
    tap(TaskIcon);
    stage.tap("Take the reward");
    stage.tap(CloseDialog);
    stage.settle();
    tap(TaskIcon);
    expect({"A victory"});  // the next task
    EXPECT_FALSE(stage.shows("Take the reward"));
}

TEST_F(TargetTasks, ASilverRewardCannotBeClaimedIfTheTreasuryHasNoRoomForIt) {
    enterCity();
    arrives(sendsTasks({{.taskId = PaysSilver, .status = GoalReached}}));  // the reward is 1000 silver
    tap(TaskIcon);
    const auto most = uint32_t(CCDataUitls::getMaxCoin(G::buildingLevel(Building::Treasury)));
    G::charInfo.silver = most - 999;
    tap("Take the reward");
    expect({"There is no room for the silver"});
    EXPECT_FALSE(stage.hasSent<Claim>());
    G::charInfo.silver = most - 1000;
    tap("Take the reward");
    EXPECT_EQ(stage.lastSent<Claim>().taskId, PaysSilver);
}

TEST_F(TargetTasks, ASecondTapDoesNotClaimTheRewardAgain) {
    enterCity();
    stage.server("unanswered(C_2_S_DRAW_NEW_TASK_REWARD)");
    tap(TaskIcon);
    tap("Take the reward");
    tap("Take the reward");
    EXPECT_EQ(stage.timesSent<Claim>(), 1);
}

TEST_F(TargetTasks, ATaskOpensItsScreenOnlyIfThePlayerMeetsTheRequirements) {
    enum Type {  // of tasks. Each has another screen
        WithoutScreen = 2,
        World = 4,
        Training = 10,
        City = 13,
        Legion = 16,
        Area = 31,
        Caravans = 41,
        Jars,
        Hunt,
        Patrol = 45
    };
    const struct {
        Type type;
        int level;
        std::string shown;
    } cases[] = {{WithoutScreen, 30, "TargetTaskDialog"},
                 {World, 30, "CWorldScene"},
                 {Area, 30, "CAreaScene"},
                 {City, 30, "CCMainCtiyDialog"},
                 {Training, 30, "CCTrainDialog"},
                 {Legion, 10, "Your main hall must reach level 11"},
                 {Legion, 11, "CCCropsGroupWorldDialog"},
                 {Hunt, 20, "CCHuntingDialog"},
                 {Jars, 20, "Your main hall must pass level 20"},
                 {Patrol, 59, "Your main hall must reach level 60"},
                 {Caravans, 100, "Needs level 100 and campaign 19"}};  // the newcomer lacks this campaign
    for (const auto& [type, level, shown] : cases) {
        closeScreens();
        arrives("building(0).level = " + std::to_string(level) + " sendCity()");  // the main hall
        open("TargetTaskDialog");
        // Does the same as a tap on the button of a task of this type.
        dynamic_cast<TargetTaskDialog&>(*Screen::find("TargetTaskDialog").node).chooseDoTask(type);
        stage.run(1.5f);
        EXPECT_TRUE(stage.shows(shown)) << type;
        EXPECT_EQ(stage.shows("TargetTaskDialog"), type == WithoutScreen) << type;
    }
}

}  // namespace
