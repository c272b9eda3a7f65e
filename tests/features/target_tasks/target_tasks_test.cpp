#include "app/CCDataUitls.h"
#include "engine/Screen.h"
#include "features/target_tasks/TargetTaskDialog.h"
#include "net/messages/character.h"
#include "net/messages/newbie_guides.h"
#include "state/event_states.h"
#include "state/GlobelValue.h"
#include "support/PlayerTest.h"

namespace {

namespace G = GlobelValue;
using Claim = Protocol::Packet_C2S_DrawNewTaskReward;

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
    tap("f150_1.png");
    tap("Take the reward");
    EXPECT_EQ(stage.lastSent<Claim>().taskId, 101);
    EXPECT_EQ(G::charInfo.merit, merit + 50);
    EXPECT_FALSE(stage.shows("TargetTaskDialog"));
    expect({"Tactics book*1,Merit*50"});

    tap("f150_1.png");
    tap("A victory");
    expect({"Win a battle in a campaign, and gold will be yours."});
    tap("March");
    expect({"CampaginDialog"});
    EXPECT_FALSE(stage.shows("TargetTaskDialog"));
    Screen::find("CampaginDialog").node->removeFromParent();

    // wins a battle
    arrives("received(player.link, u32(C_2_S_REQUEST_BATTLE_PVE) .. u8(0) .. u32(1) .. u32(3) .. u8(1) .. u8(0))");
    const uint32_t gold = G::charInfo.gold;
    tap("f150_1.png");
    tap("Take the reward");
    EXPECT_EQ(G::charInfo.gold, gold + 10);

    arrives("send(S_2_C_LOAD_NEW_TASK, u8(0))");
    stage.frame();
    EXPECT_FALSE(stage.shows("f150_1.png"));
}

// The list of tasks may arrive while a map opens, or before the answer to a claim.
TEST_F(TargetTasks, TheTaskIconAppearsEvenIfTheTasksArriveWhileTheSceneOpens) {
    for (const char* place : {"CCMainCtiyScene", "CCSeaCityScene"}) {
        arrives("send(S_2_C_LOAD_NEW_TASK, u8(0))");
        open(place);
        arrives("send(S_2_C_LOAD_NEW_TASK, u8(2), u16(101), u8(1), u16(1), u8(0))");
        stage.run(2);
        EXPECT_TRUE(stage.shows("f150_1.png")) << place;
    }
    stage.server(
        "on(C_2_S_DRAW_NEW_TASK_REWARD, function() send(S_2_C_LOAD_NEW_TASK, u8(1), u16(1), u8(0)) "
        "send(S_2_C_DRAW_NEW_TASK_REWARD, u16(101)) end)");
    tap("f150_1.png");
    tap("Take the reward");
    ASSERT_EQ(G::targetTask.tasks.size(), 1u);
    expect({"f150_1.png"});
}

TEST_F(TargetTasks, ARewardCannotBeClaimedAgainEvenIfTheDialogClosesBeforeTheReply) {
    enterCity();
    stage.server("on(C_2_S_DRAW_NEW_TASK_REWARD, function() send(S_2_C_DRAW_NEW_TASK_REWARD, u16(101)) end)");
    tap("f150_1.png");
    stage.tap("Take the reward");
    stage.tap("c52_1.png");
    stage.settle();
    tap("f150_1.png");
    EXPECT_FALSE(stage.shows("Take the reward"));
}

TEST_F(TargetTasks, ASilverRewardCannotBeClaimedIfTheTreasuryHasNoRoomForIt) {
    // Task 1 pays 1000 silver.
    open("CCMainCtiyScene",
         "on(C_2_S_DRAW_NEW_TASK_REWARD, function() end) "
         "send(S_2_C_LOAD_NEW_TASK, u8(1), u16(1), u8(1))");
    stage.run(1.5f);
    tap("f150_1.png");
    const auto most = uint32_t(CCDataUitls::getMaxCoin(G::buildingLevel(Building::Treasury)));
    G::charInfo.silver = most - 999;
    tap("Take the reward");
    expect({"There is no room for the silver"});
    EXPECT_FALSE(stage.hasSent<Claim>());
    G::charInfo.silver = most - 1000;
    tap("Take the reward");
    EXPECT_EQ(stage.lastSent<Claim>().taskId, 1);
    stage.sent.clear();
    tap("Take the reward");
    EXPECT_FALSE(stage.hasSent<Claim>());
}

TEST_F(TargetTasks, ATaskOpensItsScreenOnlyIfThePlayerMeetsTheRequirements) {
    const struct {
        int type, level;
        std::string shown;
    } cases[] = {{2, 30, "TargetTaskDialog"},
                 {10, 30, "CCTrainDialog"},
                 {13, 30, "CCMainCtiyDialog"},
                 {16, 10, game_str("targettask.tips11")},
                 {16, 11, "CCCropsGroupWorldDialog"},
                 {41, 100, game_str("targettask.tips100")},
                 {42, 20, game_str("targettask.tips20")},
                 {43, 20, "CCHuntingDialog"},
                 {45, 59, game_str("targettask.tips60")},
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
