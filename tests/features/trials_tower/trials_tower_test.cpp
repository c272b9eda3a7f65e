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

// In this dialog, the player selects a floor of the trials tower, and enters it for three orders.
struct TrialsTower : VeteranTest {
    ~TrialsTower() override { G::curTowerLayerId = -1; }
    struct Orders {
        int ofTower = 9, military = 9;
    };
    static constexpr int SelectedFloor = 5;
    // Opens the dialog for a player with these orders. `SelectedFloor` is selected.
    void openTower(Orders orders, const std::string& before = "") {
        G::curTowerLayerId = SelectedFloor;
        open("CCTowerFightDialog", "player.towerOrders, player.orders = " + to_str(orders.ofTower) + ", " +
                                       to_str(orders.military) + " sendCharacter() " + before);
    }
    void enterFloor() {
        tap("Enter");
        tap("OK");
    }
    static constexpr const char* Floor = "CTowerLayer";  // the screen of a floor
};

TEST_F(TrialsTower, AFloorIsPaidWithTowerOrdersIfThePlayerHasEnough) {
    openTower({.ofTower = 3, .military = 4});  // a floor costs three orders
    tap("Enter");
    expect({"Enter for 3 tower orders?"});
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_EnterTrialsTower>().floor, SelectedFloor);
    expect({Floor});
    EXPECT_EQ(G::charInfo.towerOrders, 0u);
    EXPECT_EQ(G::charInfo.orders, 4u);
}
TEST_F(TrialsTower, AFloorIsPaidWithMilitaryOrdersIfThePlayerHasTooFewTowerOrders) {
    openTower({.ofTower = 2, .military = 3});
    tap("Enter");
    expect({"Enter for 3 military orders?"});
    tap("OK");
    EXPECT_EQ(G::charInfo.towerOrders, 2u);
    EXPECT_EQ(G::charInfo.orders, 0u);
}
TEST_F(TrialsTower, TowerAndMilitaryOrdersCannotBeCombinedToEnterAFloor) {
    openTower({.ofTower = 2, .military = 2});  // a floor costs three orders of the same kind
    enterFloor();
    expect({"You have not enough orders."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_EnterTrialsTower>());
}
TEST_F(TrialsTower, APlayerWhoWasRefusedEntryToAFloorCanTryAgain) {
    const Packet_S2C_EnterTrialsTower refusal{.result = 1, .floor = SelectedFloor};
    openTower({}, on(C_2_S_ENTER_TRIALS_TOWER, sends(S_2_C_ENTER_TRIALS_TOWER, refusal)));
    enterFloor();
    EXPECT_FALSE(stage.shows(Floor));
    enterFloor();
    EXPECT_EQ(stage.timesSent<Packet_C2S_EnterTrialsTower>(), 2);
}
TEST_F(TrialsTower, ASecondAttemptToEnterAFloorWaitsForTheReplyToTheFirst) {
    openTower({}, "unanswered(C_2_S_ENTER_TRIALS_TOWER)");
    enterFloor();
    enterFloor();
    EXPECT_EQ(stage.timesSent<Packet_C2S_EnterTrialsTower>(), 1);
}
TEST_F(TrialsTower, AFloorOpensEvenIfThePlayerTapsTheCloseButtonBeforeTheReply) {
    openTower({});
    stage.moveServer(0.5);
    stage.tap("Enter");
    stage.tap("OK");
    stage.run(0.4f);
    stage.tap(CloseDialog);
    stage.settle();
    expect({Floor});
}
TEST_F(TrialsTower, TheDialogCanBeClosedAfterAVisitToAFloor) {
    openTower({});
    enterFloor();
    CCDirector::shared().popScene();  // leaves the floor
    stage.run(0.4f);
    tap(CloseDialog);
    EXPECT_FALSE(stage.shows("CCTowerFightDialog"));
}
// With two thumbs, a player can open the warehouse above this dialog. From there, he can open the tower again.
TEST_F(TrialsTower, TheSelectedFloorIsEnteredEvenIfAnotherWasSelectedInADialogAbove) {
    openTower({});
    open("CCTowerFightDialog");
    tap("Floor 116");
    ASSERT_EQ(G::curTowerLayerId, 116);
    tap(CloseDialog);
    enterFloor();
    EXPECT_EQ(stage.lastSent<Packet_C2S_EnterTrialsTower>().floor, SelectedFloor);
}
TEST_F(TrialsTower, TheButtonsAskForAFloorIfNoneIsSelected) {
    const std::pair<const char*, const char*> buttons[] = {{"Enter", "Enter for 3 tower orders?"},
                                                           {"Strategies", "CCTowerGLDialog"}};
    for (const auto& [button, opens] : buttons) {
        G::curTowerLayerId = -1;  // no floor
        Openable::open("CCTowerFightDialog");
        stage.tap(button);  // before the list of floors arrives, which selects one
        expect({"Choose a floor first."});
        EXPECT_FALSE(stage.shows(opens));
        stage.run(5);  // the message disappears
        tap(CloseDialog);
    }
}
TEST_F(TrialsTower, TheOpenDialogIsReplacedWhenTheNextFloorIsUnlocked) {
    openTower({});
    const Weak<CCNode> first(Screen::find("CCTowerFightDialog").node);
    // The player passes a floor on another screen, and returns.
    CCDirector::shared().pushScene(make<CCScene>());
    stage.run(0.1f);
    arrives(sends(S_2_C_PASS_TRIALS_TOWER_LAYER, Packet_S2C_PassTrialsTowerLayer{.floor = SelectedFloor}));
    CCDirector::shared().popScene();
    stage.run(0.2f);
    EXPECT_FALSE(first);                                // the old dialog no longer exists
    expect({"CCTowerFightDialog", "Towers", "Smelt"});  // the new dialog has the same tabs as the first
    tap("Strategies");
    EXPECT_EQ(stage.lastSent<Packet_C2S_TowerNpcGuide>().floor, SelectedFloor);  // the same floor is still selected
}

// Shows the result of a fight on a floor. After a defeat, the player can go on three times for free, and then for 20
// gold.
struct TowerResult : VeteranTest {
    int timesClosed = 0;  // how often the dialog has reported that it closes
    struct Player {
        int continuations = 0, gold = 0;  // how often he has gone on after earlier defeats, and the gold that he has
    };
    void openAfterDefeat(Player player) {
        arrives("player.towerRush = { floor = 5, continued = " + to_str(player.continuations) +
                " } player.gold = " + to_str(player.gold) + " sendCharacter()");
        addToScene(make<CTowerFinishedDialog>(false, player.continuations, [this] { ++timesClosed; }));
        stage.run(0.1f);
    }
    void openAfterVictory() {
        addToScene(make<CTowerFinishedDialog>(true, 0, [this] { ++timesClosed; }));
        stage.run(0.1f);
    }
};

TEST_F(TowerResult, TheThirdContinuationIsFree) {
    openAfterDefeat({.continuations = 2, .gold = 20});
    tap("Go on");
    EXPECT_EQ(timesClosed, 1);
    EXPECT_FALSE(stage.shows("CTowerFinishedDialog"));
    EXPECT_EQ(G::charInfo.gold, 20u);
}
TEST_F(TowerResult, TheFourthContinuationCosts20Gold) {
    openAfterDefeat({.continuations = 3, .gold = 20});
    tap("Go on");
    tap("OK");
    EXPECT_EQ(timesClosed, 1);
    EXPECT_EQ(G::charInfo.gold, 0u);
}
TEST_F(TowerResult, TheDialogStaysOpenIfThePlayerLacksGoldToGoOn) {
    openAfterDefeat({.continuations = 3, .gold = 19});  // this continuation costs 20 gold
    tap("Go on");
    tap("OK");
    expect({"You have not enough gold to go on.", "CTowerFinishedDialog"});
}
TEST_F(TowerResult, ASecondTapOnTheGoOnButtonSendsNoRequestBeforeTheReply) {
    openAfterDefeat({});
    stage.server("unanswered(C_2_S_CONTINUE_RUSH_TOWER)");
    tap("Go on");
    tap("Go on");
    EXPECT_EQ(stage.timesSent<Packet_C2S_ContinueRushTower>(), 1);
}
TEST_F(TowerResult, ThePlayerCanTryAgainToGoOnIfTheServerRefuses) {
    openAfterDefeat({});
    const Packet_S2C_ContinueRushTower refusal{.result = 1};
    stage.server(on(C_2_S_CONTINUE_RUSH_TOWER, sends(S_2_C_CONTINUE_RUSH_TOWER, refusal)));
    tap("Go on");
    EXPECT_EQ(timesClosed, 0);
    tap("Go on");
    EXPECT_EQ(stage.timesSent<Packet_C2S_ContinueRushTower>(), 2);
}
TEST_F(TowerResult, TheRewardsOfAFloorAreShownEvenIfTheyWereSentBeforeTheDialogOpened) {
    // The dialog has room for two rewards, so it leaves the third one out.
    const Packet_S2C_PassTrialsTowerLayer passed{
        .floor = 5, .rewards = {{Reward::Silver, 700}, {Reward::Souls, 41}, {Reward::Gold, 13}}};
    arrives(sends(S_2_C_PASS_TRIALS_TOWER_LAYER, passed));
    openAfterVictory();
    expect({"Silver", "700", "Soul points", "41"});
    EXPECT_FALSE(stage.shows("13"));
}
TEST_F(TowerResult, AfterAVictoryThePlayerCanOnlyLeave) {
    CCScene* const belowTheFloor = stage.scene();
    CCDirector::shared().pushScene(make<CCScene>());  // stands for the floor
    stage.run(0.1f);
    openAfterVictory();
    EXPECT_FALSE(stage.shows("Go on"));
    tap("Leave");
    EXPECT_EQ(timesClosed, 1);
    EXPECT_EQ(stage.scene(), belowTheFloor);
}

}  // namespace
