#include "engine/Screen.h"
#include "features/trials_tower/CTowerFinishedDialog.h"
#include "net/messages/character.h"
#include "net/messages/trials_tower_entry.h"
#include "state/GlobelValue.h"
#include "state/Reward.h"
#include "state/towers_floors.h"
#include "state/walkthroughs.h"
#include "support/PlayerTest.h"
#include "ui/Openable.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct TrialsTower : VeteranTest {
    ~TrialsTower() override { G::curTowerLayerId = -1; }
    void openWith(int towerOrders, int orders, const std::string& before = "") {
        G::curTowerLayerId = 5;
        open("CCTowerFightDialog", "player.towerOrders, player.orders = " + to_str(towerOrders) + ", " +
                                       to_str(orders) + " sendCharacter() " + before);
    }
    void enterFloor() {
        tap("Enter");
        tap("OK");
    }
    // Opens the dialog after a lost fight. The player has already continued `earlier` times after a defeat.
    void lose(int earlier, int gold) {
        arrives("player.towerRush = { floor = 5, continued = " + to_str(earlier) + " } player.gold = " + to_str(gold) +
                " sendCharacter()");
        addToScene(make<CTowerFinishedDialog>(false, earlier, [this] { ++timesGone; }));
        stage.run(0.1f);
    }
    int timesGone = 0;
};

TEST_F(TrialsTower, AFloorIsPaidWithTowerOrdersIfThePlayerHasEnough) {
    openWith(3, 5);
    enterFloor();
    EXPECT_EQ(stage.lastSent<Packet_C2S_EnterTrialsTower>().floor, 5u);
    EXPECT_EQ(std::pair(G::charInfo.towerOrders, G::charInfo.orders), std::pair(0u, 5u));
    EXPECT_TRUE(G::isFromTowerScene);
}
TEST_F(TrialsTower, AFloorIsPaidWithMilitaryOrdersIfThePlayerHasTooFewTowerOrders) {
    openWith(2, 3);
    tap("Enter");
    expect({"Enter for 3 military orders?"});
    tap("OK");
    EXPECT_EQ(std::pair(G::charInfo.towerOrders, G::charInfo.orders), std::pair(2u, 0u));
}
TEST_F(TrialsTower, TowerAndMilitaryOrdersCannotBeCombinedToEnterAFloor) {
    openWith(2, 2);
    enterFloor();
    expect({"You have not enough orders."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_EnterTrialsTower>());
}
TEST_F(TrialsTower, APlayerWhoWasRefusedEntryToAFloorCanTryAgain) {
    openWith(9, 0, "unanswered(C_2_S_ENTER_TRIALS_TOWER)");
    enterFloor();
    stage.sent.clear();
    enterFloor();
    EXPECT_FALSE(stage.hasSent<Packet_C2S_EnterTrialsTower>());
    arrives(sends(S_2_C_ENTER_TRIALS_TOWER, Packet_S2C_EnterTrialsTower{.result = 1, .floor = 5}));
    stage.run(0.1f);
    EXPECT_FALSE(G::isFromTowerScene);
    enterFloor();
    EXPECT_TRUE(stage.hasSent<Packet_C2S_EnterTrialsTower>());
}
TEST_F(TrialsTower, AFloorOpensEvenIfThePlayerTapsTheCloseButtonBeforeTheReply) {
    openWith(9, 0);
    stage.moveServer(0.5);
    stage.tap("Enter");
    stage.tap("OK");
    stage.run(0.4f);
    stage.tap(CloseDialog);
    stage.settle();
    EXPECT_TRUE(G::isFromTowerScene);
    CCDirector::shared().popScene();
    stage.run(0.4f);
    tap(CloseDialog);
    EXPECT_FALSE(stage.shows("CCTowerFightDialog"));
}
// With two thumbs, a player can open the warehouse above this dialog. From there, he can open the tower again.
TEST_F(TrialsTower, TheSelectedFloorIsEnteredEvenIfAnotherWasSelectedInADialogAbove) {
    openWith(9, 0);
    open("CCTowerFightDialog");
    tap("Floor 116");
    ASSERT_EQ(G::curTowerLayerId, 116);
    tap(CloseDialog);
    enterFloor();
    EXPECT_EQ(stage.lastSent<Packet_C2S_EnterTrialsTower>().floor, 5u);
}
TEST_F(TrialsTower, TheButtonsAskForAFloorIfNoneIsSelected) {
    for (const char* button : {"Enter", "Strategies"}) {
        G::curTowerLayerId = -1;
        Openable::open("CCTowerFightDialog");
        stage.tap(button);
        expect({"Choose a floor first."});
        EXPECT_FALSE(stage.shows("CCTowerGLDialog") || stage.shows("OK"));
        stage.run(5);  // the message disappears
        tap(CloseDialog);
    }
}
TEST_F(TrialsTower, TheOpenTowerDialogIsReloadedWhenTheNextFloorIsUnlocked) {
    openWith(3, 0);
    const Weak<CCNode> first(Screen::find("CCTowerFightDialog").node);
    CCDirector::shared().pushScene(make<CCScene>());
    stage.run(0.1f);
    G::isTowerNextLayer = true;
    CCDirector::shared().popScene();
    stage.run(0.2f);
    EXPECT_FALSE(first);
    expect({"Towers", "Smelt"});
    tap("Strategies");
    EXPECT_EQ(stage.lastSent<Packet_C2S_TowerNpcGuide>().floor, 5u);
}

TEST_F(TrialsTower, ContinuingAfterADefeatCostsGoldFromTheFourthTime) {
    lose(2, 20);
    tap("Go on");
    EXPECT_EQ(std::pair(timesGone, G::charInfo.gold), std::pair(1, 20u));
    lose(3, 20);
    tap("Go on");
    tap("OK");
    EXPECT_EQ(std::pair(timesGone, G::charInfo.gold), std::pair(2, 0u));
    dontAskAgain(CostNotice::TowerRush);
    lose(4, 19);
    tap("Go on");
    expect({"You have not enough gold to go on.", "CTowerFinishedDialog"});
}
TEST_F(TrialsTower, ASecondTapOnTheGoOnButtonSendsNoRequestBeforeTheReply) {
    dontAskAgain(CostNotice::TowerRush);
    lose(3, 100);
    stage.server("unanswered(C_2_S_CONTINUE_RUSH_TOWER)");
    tap("Go on");
    stage.sent.clear();
    tap("Go on");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_ContinueRushTower>());
    arrives("send(S_2_C_CONTINUE_RUSH_TOWER, u8(1))");
    stage.run(0.1f);
    EXPECT_EQ(timesGone, 0);
    tap("Go on");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_ContinueRushTower>());
}
TEST_F(TrialsTower, TheDialogShowsTheRewardsOfAFloorEvenIfTheyWereSentBeforeItOpened) {
    CCScene* below = stage.scene();
    CCDirector::shared().pushScene(make<CCScene>());
    constexpr uint8_t Unknown = 2;
    const Packet_S2C_PassTrialsTowerLayer passed{5, {{Reward::Silver, 700}, {Reward::Souls, 41}, {Unknown, 13}}};
    arrives(sends(S_2_C_PASS_TRIALS_TOWER_LAYER, passed));
    stage.run(0.1f);
    addToScene(make<CTowerFinishedDialog>(true, 0, [this] { ++timesGone; }));
    stage.run(0.1f);
    expect({"700", "41"});
    EXPECT_FALSE(stage.shows("13") || stage.shows("Go on"));
    tap("Leave");
    EXPECT_EQ(std::pair(timesGone, stage.scene()), std::pair(1, below));
}

}  // namespace
