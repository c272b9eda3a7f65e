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
constexpr uint16_t PaysSilver = 1, PaysMerit = 101;  // tasks; the first pays 1000 silver

std::string sendsTasks(const List<Task, uint8_t>& tasks) { return sends(S_2_C_LOAD_NEW_TASK, Tasks{tasks}); }

struct TargetTasks : PlayerTest {
    TargetTasks() { enter("newcomer"); }
    void enterCity() {
        open("CCMainCtiyScene");
        stage.run(1.5f);
    }
};

TEST_F(TargetTasks, ATaskOpensItsScreenAndPaysARewardWhenDone) {
    enterCity();
    const uint32_t merit = G::charInfo.merit;
    tap(TaskIcon);
    tap("Take the reward");
    EXPECT_EQ(stage.lastSent<Claim>().taskId, PaysMerit);
    EXPECT_EQ(G::charInfo.merit, merit + 50);
    EXPECT_FALSE(stage.shows("TargetTaskDialog"));
    expect({"Tactics book*1,Merit*50"});

    tap(TaskIcon);
    tap("A victory");
    expect({"Win a battle in a campaign, and gold will be yours."});
    tap("March");
    expect({"CampaginDialog"});
    EXPECT_FALSE(stage.shows("TargetTaskDialog"));
    Screen::find("CampaginDialog").node->removeFromParent();

    const std::string winsABattle =
        "received(player.link, u32(C_2_S_REQUEST_BATTLE_PVE) .. u8(0) .. u32(1) .. u32(3) .. u8(1) .. u8(0))";
    arrives(winsABattle);
    const uint32_t gold = G::charInfo.gold;
    tap(TaskIcon);
    tap("Take the reward");
    EXPECT_EQ(G::charInfo.gold, gold + 10);

    arrives(sendsTasks({}));
    stage.frame();
    EXPECT_FALSE(stage.shows(TaskIcon));
}

// The list of tasks may arrive while a map opens, or before the answer to a claim.
TEST_F(TargetTasks, TheTaskIconAppearsEvenIfTheTasksArriveWhileTheSceneOpens) {
    for (const char* place : {"CCMainCtiyScene", "CCSeaCityScene"}) {
        arrives(sendsTasks({}));
        open(place);
        arrives(sendsTasks({{.taskId = PaysMerit, .status = 1}, {.taskId = PaysSilver}}));
        stage.run(2);
        EXPECT_TRUE(stage.shows(TaskIcon)) << place;
    }
    stage.server(on(C_2_S_DRAW_NEW_TASK_REWARD,
                    sendsTasks({{.taskId = PaysSilver}}) + sends(S_2_C_DRAW_NEW_TASK_REWARD, PaysMerit)));
    tap(TaskIcon);
    tap("Take the reward");
    ASSERT_EQ(G::targetTask.tasks.size(), 1u);
    expect({TaskIcon});
}

TEST_F(TargetTasks, ARewardCannotBeClaimedAgainEvenIfTheDialogClosesBeforeTheReply) {
    enterCity();
    stage.server(on(C_2_S_DRAW_NEW_TASK_REWARD, sends(S_2_C_DRAW_NEW_TASK_REWARD, PaysMerit)));
    tap(TaskIcon);
    stage.tap("Take the reward");
    stage.tap(CloseDialog);
    stage.settle();
    tap(TaskIcon);
    EXPECT_FALSE(stage.shows("Take the reward"));
}

TEST_F(TargetTasks, ASilverRewardCannotBeClaimedIfTheTreasuryHasNoRoomForIt) {
    open("CCMainCtiyScene",
         "on(C_2_S_DRAW_NEW_TASK_REWARD, function() end) " + sendsTasks({{.taskId = PaysSilver, .status = 1}}));
    stage.run(1.5f);
    tap(TaskIcon);
    const auto most = uint32_t(CCDataUitls::getMaxCoin(G::buildingLevel(Building::Treasury)));
    G::charInfo.silver = most - 999;
    tap("Take the reward");
    expect({"There is no room for the silver"});
    EXPECT_FALSE(stage.hasSent<Claim>());
    G::charInfo.silver = most - 1000;
    tap("Take the reward");
    EXPECT_EQ(stage.lastSent<Claim>().taskId, PaysSilver);
    stage.sent.clear();
    tap("Take the reward");
    EXPECT_FALSE(stage.hasSent<Claim>());
}

TEST_F(TargetTasks, ATaskOpensItsScreenOnlyIfThePlayerMeetsTheRequirements) {
    // Each type of task has its own screen, except for type 2.
    const struct {
        int type, level;
        std::string shown;
    } cases[] = {{2, 30, "TargetTaskDialog"},
                 {10, 30, "CCTrainDialog"},
                 {13, 30, "CCMainCtiyDialog"},
                 {16, 10, "Your main hall must reach level 11"},
                 {16, 11, "CCCropsGroupWorldDialog"},
                 {41, 100, "Needs level 100 and campaign 19"},
                 {42, 20, "Your main hall must pass level 20"},
                 {43, 20, "CCHuntingDialog"},
                 {45, 59, "Your main hall must reach level 60"},
                 {4, 30, "CWorldScene"},
                 {31, 30, "CAreaScene"}};
    for (const auto& [type, level, shown] : cases) {
        CCDirector::shared().replaceScene(make<CCScene>());
        arrives("building(0).level = " + std::to_string(level) + " sendCity()");
        open("TargetTaskDialog");
        static_cast<TargetTaskDialog*>(stage.scene()->getChildByTag(23))->chooseDoTask(type);
        stage.run(1.5f);
        EXPECT_TRUE(stage.shows(shown)) << type;
        EXPECT_EQ(stage.shows("TargetTaskDialog"), type == 2) << type;
    }
}

}  // namespace
