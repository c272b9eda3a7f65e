#include "net/messages/special_battle.h"

#include "features/battle_activities/special_battle/CCSpecialBattleActivityDialog.h"
#include "features/battle_activities/special_battle/SpecialBattle.h"
#include "hud/AutoRuns.h"
#include "net/messages/character.h"
#include "net/messages/events.h"
#include "state/event_states.h"
#include "state/GlobelValue.h"
#include "state/lucky_draws.h"
#include "support/lose.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct SpecialBattles : VeteranTest {
    void begin(const std::string& before = "") {
        open("CCSpecialBattleActivityDialog", before);
        stage.run(0.3f);
    }
    void press(const char* name) {
        tap(name);
        stage.run(0.3f);
    }
    // Returns the displayed number of orders, like "X3".
    std::string orders() const {
        for (const std::string& text : stage.texts())
            if (text.starts_with('X')) return text;
        return "";
    }
    // The first box, and two of the ten slots for which the player chooses a reward. A tap on a slot lists its rewards.
    static constexpr CCPoint Box{480, 265}, SeventhSlot{165, 65}, EighthSlot{230, 65}, SecondReward{480, 350};
    const Packet_S2C_ActivityRotaryDrawThirdLoad& state = G::g_activityRotaryDrawThirdLoad;
};

TEST_F(SpecialBattles, TheMaxButtonSelectsAsManyBattleOrdersAsThePlayerCanPayFor) {
    begin("player.specialBattle.bought = 2");
    const uint32_t gold = G::charInfo.gold;
    // The next orders cost 20, 25 and 30 gold, and each further one 30.
    for (const auto& [owned, most] : {std::pair{19u, 0}, {70u, 2}, {75u, 3}, {3075u, 103}}) {
        G::charInfo.gold = owned;
        EXPECT_EQ(SpecialBattle::getMaxOrders(), most) << owned;
    }
    G::charInfo.gold = 19;
    press("Buy orders");
    press("OK");
    expect({"Not enough gold"});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_ActivityRotaryDrawTimes>());

    G::charInfo.gold = 75;
    press("Buy orders");
    press("Max");
    press(Plus);
    expect({"3 orders for 75 gold"});
    press("OK");
    EXPECT_EQ(orders(), "X6");
    EXPECT_EQ(G::charInfo.gold, gold - 75);
}

TEST_F(SpecialBattles, TheTypedNumberOfBattleOrdersIsBoughtEvenIfTheKeyboardIsStillOpen) {
    begin("player.specialBattle.bought = 2");
    press("Buy orders");
    stage.tap(CCPoint{300, 300});  // the text field
    stage.type("3");
    press("OK");
    EXPECT_EQ(orders(), "X6");
}

TEST_F(SpecialBattles, AutomaticBattlesUseUpAllBattleOrdersByDefault) {
    begin();
    press("Fight");
    press("OK");
    stage.run(5);
    EXPECT_EQ(orders(), "X0");
    expect({"Fight", "7 more battles to the next box"});
    press("Fight");
    expect({"You have no battle orders"});

    stage.server("unanswered(C_2_S_ACTIVITY_ROTARY_DRAW_OPEN_CHEST, function() player.boxes = player.boxes + 1 end)");
    press("c323.png");  // a full box
    tap(Box);
    arrives("sendSpecialBattle()");
    EXPECT_EQ(state.unopened, 1);
}

TEST_F(SpecialBattles, TheStopButtonEndsAutomaticBattlesAfterTheCurrentOne) {
    begin();
    press("Fight");
    press("OK");
    press("Stop");
    stage.run(4);
    EXPECT_EQ(orders(), "X2");
    expect({"Fight"});
}

TEST_F(SpecialBattles, AutomaticBattlesContinueAfterTheDialogIsClosed) {
    add(stage.scene(), make<AutoRuns>());
    G::s_isAutoOpenBox = true;  // as if lucky boxes were being opened automatically; the dialog must stop that
    begin("player.boxes = 9");
    press("Fight");
    for (int i = 0; i < 4; ++i) tap(Minus);
    press("OK");
    stage.run(1.2f);
    ASSERT_EQ(state.spent, 1u);
    press(CloseDialog);
    stage.run(3);
    EXPECT_EQ(state.spent, 5u);
}

TEST_F(SpecialBattles, AutomaticBattlesContinueOutsideTheDialogEvenIfAnEarlierRequestWasLost) {
    add(stage.scene(), make<AutoRuns>());
    G::s_isAutoOpenSevenBox = true;
    G::s_autoOpenBoxTimes = 3;
    lose(stage, C_2_S_ACTIVITY_ROTARY_DRAW_INFO);
    stage.run(Timeout);
    begin("player.boxes = 9");
    press("Fight");
    for (int i = 0; i < 4; ++i) tap(Minus);
    press("OK");
    press(CloseDialog);
    stage.run(3);
    EXPECT_EQ(state.spent, 5u);
}

TEST_F(SpecialBattles, AFinishedAutomaticBattleIsNotRepeatedAfterTheDialogCloses) {
    begin("player.boxes = 9");
    press("Fight");
    press("OK");
    for (int frame = 0; frame < 200 && state.spent == 0; ++frame) stage.run(0.01f);
    CCSpecialBattleActivityDialog::pThis->removeFromParent();
    stage.run(0.1f);
    EXPECT_EQ(G::s_autoOpenBoxTimes, 8);
}

TEST_F(SpecialBattles, ChoosingTheSameRewardAgainSendsNothing) {
    begin();
    stage.tap(EighthSlot);
    press("Choose");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_ActivityRotaryDrawThirdCfg>());
    stage.tap(EighthSlot);
    stage.tap(SecondReward);
    press("Choose");
    const std::array<uint32_t, 10> chosen{0, 0, 0, 0, 0, 0, 0, 2, 0, 0};
    EXPECT_EQ(stage.lastSent<Packet_C2S_ActivityRotaryDrawThirdCfg>().rows, chosen);
    EXPECT_EQ(G::saveReword.at(7).count, 8);
}

// The server may have sent a state before it received the player's choice. That state must not undo the choice.
TEST_F(SpecialBattles, TheChosenRewardStaysEvenIfOutdatedDataArrives) {
    begin("unanswered(C_2_S_ACTIVITY_ROTARY_DRAW_THIRD_CFG)");
    for (const CCPoint slot : {EighthSlot, SeventhSlot}) {
        stage.tap(slot);
        stage.tap(SecondReward);
        press("Choose");
        arrives("sendSpecialBattle()");
    }
    const std::array<uint32_t, 10> chosen{0, 0, 0, 0, 0, 0, 2, 2, 0, 0};
    EXPECT_EQ(stage.lastSent<Packet_C2S_ActivityRotaryDrawThirdCfg>().rows, chosen);
}

TEST_F(SpecialBattles, ABattleStartedOutsideTheDialogDoesNotCostASecondBattleOrder) {
    begin(
        R"(eventDetails[Activity.SpecialBattle] = '{"reward":[{"b":[[1,1,100]],"a":[7,[1,2,100]]},5],"expend_num":[[5]],"costlimit":0}')");
    ASSERT_EQ(G::s_sevenSpinReward.at(0).size(), 2u);
    EXPECT_EQ(G::s_sevenSpinReward[0][0].count, 100);
    EXPECT_EQ(G::s_sevenSpinReward[0][1].count, 20000);  // 100 for each of the player's 200 levels
    EXPECT_GT(SpecialBattle::getMaxOrders(), 0);
    // Simulates the result of a battle that the map's overlay has started. The overlay itself subtracts the order that
    // such a battle costs, so the dialog mustn't subtract another one.
    arrives(sends(S_2_C_ACTIVITY_ROTARY_DRAW_THIRD, Packet_S2C_ActivityRotaryDrawThird{.slot = 70, .row = 9}));
    stage.run(0.3f);
    EXPECT_EQ(orders(), "X3");
    expect({"Fight"});
}

TEST_F(SpecialBattles, AutomaticBattlesStopIfAReplyIsLost) {
    begin("unanswered(C_2_S_ACTIVITY_ROTARY_DRAW_INFO)");
    press("Fight");
    press("OK");
    stage.run(33);
    expect({"Fight"});
}

TEST_F(SpecialBattles, ABattleCostsOneOrderEvenIfTheNewCountArrivesBeforeTheResult) {
    begin(on(C_2_S_ACTIVITY_ROTARY_DRAW_INFO,
             "player.boxes = player.boxes - 1 sendSpecialBattle() " +
                 sends(S_2_C_ACTIVITY_ROTARY_DRAW_THIRD, Packet_S2C_ActivityRotaryDrawThird{})));
    press("Fight");
    press("OK");
    stage.run(6);
    EXPECT_EQ(orders(), "X0");
    EXPECT_EQ(stage.atServer("player.boxes"), "0");
}

TEST_F(SpecialBattles, BattleOrdersCannotBeBoughtBeforeTheirPriceHasArrived) {
    // The details of the event, with the prices, arrive after two seconds.
    begin(R"(on(C_2_S_ACTIVITY_INFO, function(message)
        local type = message:u32()
        after(2, function() send(S_2_C_ACTIVITY_INFO, u32(type), i64(0), i64(now() + 9), text(1998, eventDetails[type])) end)
    end))");
    stage.tap("Buy orders");
    stage.run(0.3f);
    EXPECT_FALSE(stage.shows("CCSpecialBattleActivityBuyOrderDialog"));
    stage.run(2);
    expect({"3 more battles to the next box"});
}

TEST_F(SpecialBattles, ATapOnTheFightButtonRepeatsALostRequest) {
    // The game's first two requests get lost.
    begin(R"(local once, lost = received, 0
        function received()
            lost = lost + 1
            if lost == 2 then received = once end
            return true
        end)");
    stage.run(Timeout);
    press("Fight");
    press("Buy orders");
    expect({"CCSpecialBattleActivityBuyOrderDialog", "3 more battles to the next box"});
}

TEST_F(SpecialBattles, ASecondPurchaseCannotStartBeforeTheReplyToTheFirst) {
    begin();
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
    begin();
    press("Fight");
    press("OK");
    stage.moveServer(0.4);
    for (const char* price : {"1 orders for 10 gold", "1 orders for 15 gold"}) {
        while (!stage.shows("CCSpecialBattleActivityBuyOrderDialog")) stage.tap("Buy orders"), stage.run(0.4f);
        stage.run(1);
        EXPECT_TRUE(stage.shows(price)) << price;
        stage.tap("OK");
        stage.run(0.4f);
    }
    stage.run(9);
    EXPECT_EQ(orders(), "X" + stage.atServer("player.boxes"));
}

// During automatic battles, a new state arrives after each battle. It must not replace a button while a finger is on
// it.
TEST_F(SpecialBattles, ATapOnABoxOpensItEvenIfABattleEndsDuringTheTap) {
    begin("player.specialBattle.fought = 3");
    for (const CCPoint at : {Box, EighthSlot}) {  // the buttons of a box and of a slot
        stage.touchDown(at);
        stage.frame();
        arrives("sendSpecialBattle()");
        stage.run(0.2f);
        stage.touchUp(at);
        stage.run(0.5f);
    }
    EXPECT_EQ(orders(), "X4");
    expect({"CCSpecialBattleSelectRewardDialog"});
}

}  // namespace
