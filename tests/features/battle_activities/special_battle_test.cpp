// Tests the event in which the player fights for rewards that he chooses himself.
#include "net/messages/special_battle.h"

#include "features/battle_activities/special_battle/CCSpecialBattleActivityDialog.h"
#include "features/battle_activities/special_battle/SpecialBattle.h"
#include "hud/AutoRuns.h"
#include "net/messages/activities.h"
#include "net/messages/character.h"
#include "net/messages/events.h"
#include "state/Activity.h"
#include "state/CCDataUitls.h"
#include "state/event_states.h"
#include "state/GlobelValue.h"
#include "state/lucky_draws.h"
#include "support/lose.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

// A battle costs a battle order. At the beginning, the player has three. After enough battles, he can open boxes with
// more orders. The first box needs three battles, and the second one ten.
//
// Automatic battles continue after the dialog has closed, if the scene has an `AutoRuns`.
struct SpecialBattles : VeteranTest {
    static constexpr const char* NineOrders = "player.boxes = 9";  // a script for `openBattles`
    void openBattles(const std::string& before = "") {
        open("CCSpecialBattleActivityDialog", before);
        stage.run(0.3f);
    }
    // Taps a button, and waits until the dialog shows the result.
    void press(const char* name) {
        tap(name);
        stage.run(0.3f);
    }
    // Starts this number of automatic battles. The dialog suggests one for each battle order that the player has.
    void fight(int battles) {
        press("Fight");
        for (int i = G::g_activityRotaryDrawThirdLoad.unopened; i > battles; --i) tap(Minus);
        press("OK");
    }
    // Returns the displayed number of battle orders, like "X3".
    std::string orders() const {
        for (const std::string& text : stage.texts())
            if (text.starts_with('X')) return text;
        return "";
    }
    // The server counts the battle orders in `player.boxes`.
    std::string ordersAtServer() { return stage.atServer("player.boxes"); }
    // The first box, and two of the ten slots for which the player chooses a reward. A tap on a slot lists its rewards.
    static constexpr CCPoint Box{480, 265}, SeventhSlot{165, 65}, EighthSlot{230, 65}, ThirdReward{480, 350};
    static uint32_t battlesFought() { return G::g_activityRotaryDrawThirdLoad.spent; }
};

// The first battle order costs 10 gold. Each further one costs 5 more than the one before, but at most 30. The player
// has bought two in the next tests, so the next orders cost 20, 25, 30 and 30 gold.
const char* const TwoOrdersBought = "player.specialBattle.bought = 2";

TEST_F(SpecialBattles, ThePlayersGoldLimitsHowManyBattleOrdersHeCanBuy) {
    openBattles(TwoOrdersBought);
    // The next three orders cost 20, 25 and 30 gold, and all others 30.
    for (const auto& [gold, most] : {std::pair{19u, 0}, {74u, 2}, {75u, 3}, {75u + 100 * 30, 103}}) {
        G::charInfo.gold = gold;
        EXPECT_EQ(SpecialBattle::getMaxOrders(), most) << gold;
    }
}

TEST_F(SpecialBattles, ABattleOrderCannotBeBoughtWithTooLittleGold) {
    openBattles(TwoOrdersBought);
    G::charInfo.gold = 19;  // the third order costs 20
    press("Buy orders");
    press("OK");
    expect({"Not enough gold"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_ActivityRotaryDrawTimes>());
}

TEST_F(SpecialBattles, TheMaxButtonSelectsAsManyBattleOrdersAsThePlayerCanPayFor) {
    openBattles(std::string(TwoOrdersBought) + " player.gold = 75 sendStocks()");
    press("Buy orders");
    press("Max");
    press(Plus);                       // he can't pay for more
    expect({"3 orders for 75 gold"});  // 20 + 25 + 30
    press("OK");
    EXPECT_EQ(orders(), "X6");  // he had three
    EXPECT_EQ(G::charInfo.gold, 0u);
}

TEST_F(SpecialBattles, TheTypedNumberOfBattleOrdersIsBoughtEvenIfTheKeyboardIsStillOpen) {
    openBattles();
    press("Buy orders");
    stage.tap(CCPoint{300, 300});  // the text field
    stage.type("3");
    stage.run(0.1f);
    expect({"3 orders for 45 gold"});  // 10 + 15 + 20
    press("OK");
    EXPECT_EQ(orders(), "X6");  // he had three
}

TEST_F(SpecialBattles, AutomaticBattlesUseUpAllBattleOrdersByDefault) {
    openBattles();
    press("Fight");
    press("OK");
    stage.run(5);
    EXPECT_EQ(orders(), "X0");
    press("Fight");
    expect({"You have no battle orders"});
}

TEST_F(SpecialBattles, AfterThreeBattlesTheFirstBoxCanBeOpened) {
    openBattles();
    expect({"3 more battles to the next box"});
    fight(3);
    stage.run(5);
    expect({"7 more battles to the next box"});  // the second box needs ten
    const char* const fullBox = "c323.png";
    press(fullBox);
    expect({"Battle orders in the box: 1"});
    EXPECT_EQ(orders(), "X1");  // the battles have used up his three orders
}

TEST_F(SpecialBattles, TwoTapsOnABoxOpenItOnlyOnce) {
    // Three battles are enough for the first box. The server doesn't tell yet that the player has emptied it.
    openBattles("player.specialBattle.fought = 3 unanswered(C_2_S_ACTIVITY_ROTARY_DRAW_OPEN_CHEST)");
    for (int i = 0; i < 2; ++i) tap(Box);
    EXPECT_EQ(stage.timesSent<Packet_C2S_ActivityRotaryOpenChest>(), 1);
}

TEST_F(SpecialBattles, TheRewardOfABattleStaysOnTheScreen) {
    const std::string only100Silver = R"(eventDetails[Activity.SpecialBattle] = '{"reward":[{"a":[[1,0,100]]}]}' )",
                      sendsResult = sends(S_2_C_ACTIVITY_ROTARY_DRAW_THIRD, Packet_S2C_ActivityRotaryDrawThird{});
    openBattles(only100Silver + on(C_2_S_ACTIVITY_ROTARY_DRAW_INFO, sendsResult));
    fight(1);
    stage.run(10);  // until the message about it has faded out
    expect({"You obtain Silver*100"});
}

TEST_F(SpecialBattles, TheRulesNameTheContentsOfTheBoxes) {
    openBattles();
    const char* const rules = "c322_1.png";
    press(rules);
    expect({"After 3 battles: 1 orders", "After 10 battles: 2 orders", "Every battle also pays: Merit*50"});
}

TEST_F(SpecialBattles, TheDialogShowsHowLongTheEventLasts) {
    openBattles();
    G::spinEndTime = CCDataUitls::serverTime() + 86400 + 3600;
    stage.run(1);
    expect({"Time left: 1 d 0 h 59 min 59 s"});
}

TEST_F(SpecialBattles, TheStopButtonEndsAutomaticBattlesAfterTheCurrentOne) {
    openBattles();
    press("Fight");
    press("OK");
    press("Stop");
    stage.run(4);
    EXPECT_EQ(orders(), "X2");  // he had three
    expect({"Fight"});
}

TEST_F(SpecialBattles, AutomaticBattlesContinueAfterTheDialogIsClosed) {
    add(stage.scene(), make<AutoRuns>());  // continues automatic battles without the dialog
    openBattles(NineOrders);
    fight(5);
    stage.run(1.2f);
    ASSERT_EQ(battlesFought(), 1u);
    press(CloseDialog);  // also waits until the other battles have ended
    EXPECT_EQ(battlesFought(), 5u);
}

// The game counts automatic battles and automatically opened boxes in the same variable, so only one of them can run.
TEST_F(SpecialBattles, OpeningTheDialogStopsTheAutomaticOpeningOfLuckyBoxes) {
    G::s_isAutoOpenBox = true;
    openBattles();
    EXPECT_FALSE(G::s_isAutoOpenBox);
}

TEST_F(SpecialBattles, AutomaticBattlesContinueOutsideTheDialogEvenIfAnEarlierRequestWasLost) {
    add(stage.scene(), make<AutoRuns>());  // continues automatic battles without the dialog
    // Three battles are left from an earlier visit, and the request for the first one gets lost.
    G::s_isAutoOpenSevenBox = true;
    G::s_autoOpenBoxTimes = 3;
    lose(stage, C_2_S_ACTIVITY_ROTARY_DRAW_INFO);
    stage.run(Timeout);
    openBattles(NineOrders);
    fight(5);            // replaces the battles that were left
    press(CloseDialog);  // also waits until these battles have ended
    EXPECT_EQ(battlesFought(), 5u);
}

TEST_F(SpecialBattles, AFinishedAutomaticBattleIsNotRepeatedAfterTheDialogCloses) {
    openBattles(NineOrders);
    fight(9);
    ASSERT_TRUE(stage.until([] { return battlesFought() == 1; }));
    CCSpecialBattleActivityDialog::pThis->removeFromParent();  // closes the dialog before the next battle starts
    stage.run(0.1f);
    const int battlesLeft = G::s_autoOpenBoxTimes;
    EXPECT_EQ(battlesLeft, 9 - 1);
}

TEST_F(SpecialBattles, ChoosingTheSameRewardAgainSendsNothing) {
    openBattles();
    stage.tap(EighthSlot);
    press("Choose");  // The first reward is already chosen.
    EXPECT_FALSE(stage.hasSent<Packet_C2S_ActivityRotaryDrawThirdCfg>());
}

TEST_F(SpecialBattles, AnotherRewardCanBeChosenForASlot) {
    openBattles();
    stage.tap(EighthSlot);
    stage.tap(ThirdReward);  // 8 gold
    press("Choose");
    expect({"The reward has been changed"});
    const std::array<uint32_t, 10> chosen{0, 0, 0, 0, 0, 0, 0, 2, 0, 0};  // for each slot; 0 is the first reward
    EXPECT_EQ(stage.lastSent<Packet_C2S_ActivityRotaryDrawThirdCfg>().rows, chosen);
    // The game announces this when the player wins the reward of the eighth slot.
    const Reward& announced = G::saveReword.at(7);
    EXPECT_EQ(announced.type, Reward::Gold);
    EXPECT_EQ(announced.count, 8);
}

// The server may have sent a state before it received the player's choice. That state must not undo the choice.
TEST_F(SpecialBattles, TheChosenRewardStaysEvenIfOutdatedDataArrives) {
    openBattles("unanswered(C_2_S_ACTIVITY_ROTARY_DRAW_THIRD_CFG)");
    for (const CCPoint slot : {EighthSlot, SeventhSlot}) {
        stage.tap(slot);
        stage.tap(ThirdReward);
        press("Choose");
        arrives("sendSpecialBattle()");
    }
    const std::array<uint32_t, 10> chosen{0, 0, 0, 0, 0, 0, 2, 2, 0, 0};  // for each slot; 0 is the first reward
    EXPECT_EQ(stage.lastSent<Packet_C2S_ActivityRotaryDrawThirdCfg>().rows, chosen);
}

TEST_F(SpecialBattles, ARewardForEachLevelIsMultipliedByThePlayersLevel) {
    // A reward has three numbers: its type (1 is silver), 1 if the amount is for each of the player's 200 levels, and
    // the amount. The names "a" and "b" decide about the order of the rewards.
    openBattles(R"(eventDetails[Activity.SpecialBattle] = '{"reward":[{"b":[[1,1,100]],"a":[[1,0,100]]}]}')");
    ASSERT_EQ(G::s_sevenSpinReward.at(0).size(), 2u);
    EXPECT_EQ(G::s_sevenSpinReward[0][0].count, 100);
    EXPECT_EQ(G::s_sevenSpinReward[0][1].count, 100 * 200);
}

TEST_F(SpecialBattles, InvalidEntriesInTheDetailsOfTheEventAreIgnored) {
    // A reward has three numbers, and a box has two. So only the reward [1,1,100] is valid.
    openBattles(R"(eventDetails[Activity.SpecialBattle] = '{"reward":[{"a":[7,[1,1,100]]},5],"expend_num":[[5]]}')");
    ASSERT_EQ(G::s_sevenSpinReward.size(), 2u);
    EXPECT_EQ(G::s_sevenSpinReward[0].size(), 1u);
    EXPECT_EQ(G::s_sevenSpinReward[1].size(), 0u);
    expect({"Fight"});
}

TEST_F(SpecialBattles, BattleOrdersAreFreeIfTheirHighestPriceIsZero) {
    openBattles(R"(eventDetails[Activity.SpecialBattle] = '{"costlimit":0}')");
    G::charInfo.gold = 0;
    EXPECT_GT(SpecialBattle::getMaxOrders(), 0);
}

// If the dialog is closed, the game starts the next automatic battle without it, and subtracts the battle order at
// once. The result of this battle may arrive after the dialog has opened again.
TEST_F(SpecialBattles, ABattleStartedOutsideTheDialogDoesNotCostASecondBattleOrder) {
    openBattles();
    const Packet_S2C_ActivityRotaryDrawThird result{};
    arrives(sends(S_2_C_ACTIVITY_ROTARY_DRAW_THIRD, result));
    stage.run(0.3f);
    EXPECT_EQ(orders(), "X3");
}

TEST_F(SpecialBattles, ABattleWithAnUnknownRewardIsIgnored) {
    openBattles();
    const Packet_S2C_ActivityRotaryDrawThird unknown{.slot = 70, .row = 9};  // there are only ten slots
    arrives(sends(S_2_C_ACTIVITY_ROTARY_DRAW_THIRD, unknown));
    stage.run(0.3f);
    expect({"Fight"});
}

TEST_F(SpecialBattles, AutomaticBattlesStopIfTheServerDoesNotReply) {
    openBattles("unanswered(C_2_S_ACTIVITY_ROTARY_DRAW_INFO)");
    press("Fight");
    press("OK");
    expect({"Stop"});
    stage.run(Timeout);
    expect({"Fight"});
}

TEST_F(SpecialBattles, ABattleCostsOneOrderEvenIfTheNewCountArrivesBeforeTheResult) {
    const std::string sendsNewCount = "player.boxes = player.boxes - 1 sendSpecialBattle() ",
                      sendsResult = sends(S_2_C_ACTIVITY_ROTARY_DRAW_THIRD, Packet_S2C_ActivityRotaryDrawThird{});
    openBattles(on(C_2_S_ACTIVITY_ROTARY_DRAW_INFO, sendsNewCount + sendsResult));
    press("Fight");
    press("OK");
    stage.run(6);
    EXPECT_EQ(orders(), "X0");         // he had three, and automatic battles use up all of them
    EXPECT_EQ(ordersAtServer(), "0");  // so he has fought all three battles
}

TEST_F(SpecialBattles, BattleOrdersCannotBeBoughtBeforeTheirPriceHasArrived) {
    const std::string details = stage.atServer("eventDetails[Activity.SpecialBattle]");  // contain the price
    openBattles("unanswered(C_2_S_ACTIVITY_INFO)");
    press("Buy orders");
    EXPECT_FALSE(stage.shows("CCSpecialBattleActivityBuyOrderDialog"));
    arrives(sends(S_2_C_ACTIVITY_INFO, Packet_S2C_ActivityInfo{.type = Activity::SpecialBattle, .text = details}));
    press("Buy orders");
    expect({"CCSpecialBattleActivityBuyOrderDialog"});
}

TEST_F(SpecialBattles, ATapOnTheFightButtonRepeatsLostRequests) {
    lose(stage, C_2_S_ACTIVITY_ROTARY_DRAW_LOAD);
    lose(stage, C_2_S_ACTIVITY_INFO);
    openBattles();
    stage.run(Timeout);
    EXPECT_EQ(orders(), "X0");  // the game doesn't know yet that he has three
    press("Fight");
    EXPECT_EQ(orders(), "X3");
    expect({"3 more battles to the next box"});
}

TEST_F(SpecialBattles, ASecondPurchaseCannotStartBeforeTheReplyToTheFirst) {
    openBattles();
    stage.moveServer(3);
    press("Buy orders");
    stage.tap("OK");
    stage.run(0.5f);
    stage.tap("Buy orders");
    stage.run(0.5f);
    EXPECT_FALSE(stage.shows("CCSpecialBattleActivityBuyOrderDialog"));
}

// During automatic battles, the server sends the number of orders after each battle. This number may still lack the
// orders that the player has just bought.
TEST_F(SpecialBattles, TheOrderCountIsCorrectAfterThePlayerBuysOrdersDuringAutomaticBattles) {
    openBattles();
    press("Fight");
    press("OK");
    stage.moveServer(0.4);
    for (const char* price : {"1 orders for 10 gold", "1 orders for 15 gold"}) {
        // The button works again when the reply to the first purchase has arrived.
        while (!stage.shows("CCSpecialBattleActivityBuyOrderDialog")) stage.tap("Buy orders"), stage.run(0.4f);
        stage.run(1);  // meanwhile, the automatic battles continue
        EXPECT_TRUE(stage.shows(price)) << price;
        stage.tap("OK");
        stage.run(0.4f);
    }
    stage.run(9);
    EXPECT_EQ(orders(), "X" + ordersAtServer());
}

// During automatic battles, a new state arrives after each battle. It must not replace a button while a finger is on
// it.
TEST_F(SpecialBattles, ATapOnABoxOrASlotWorksEvenIfABattleEndsDuringTheTap) {
    openBattles("player.specialBattle.fought = 3");  // enough for the first box
    for (const CCPoint button : {Box, EighthSlot}) {
        stage.touchDown(button);
        stage.frame();
        arrives("sendSpecialBattle()");
        stage.run(0.2f);
        stage.touchUp(button);
    }
    EXPECT_EQ(orders(), "X4");                      // he had three, and the box contained one
    expect({"CCSpecialBattleSelectRewardDialog"});  // lists the rewards for the slot
}

}  // namespace
