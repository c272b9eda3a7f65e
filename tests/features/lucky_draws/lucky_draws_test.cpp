#include "state/lucky_draws.h"

#include "config/game_str.h"
#include "features/lucky_draws/BoxCounts.h"
#include "hud/AutoRuns.h"
#include "net/messages/character.h"
#include "net/messages/events.h"
#include "net/messages/special_battle.h"
#include "state/event_states.h"
#include "state/events.h"
#include "state/GlobelValue.h"
#include "state/towers_rider.h"
#include "state/Until.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct LuckyDraws : VeteranTest {};

TEST_F(LuckyDraws, EachBoxCostsMoreThanTheOneBeforeUpToALimit) {
    G::costgolden = 10, G::costgoldenincrease = 5, G::costlimit = 30;
    G::charInfo.gold = 45;
    EXPECT_EQ(make<CCBuyBox>(0, nullptr)->getTotalPrices(6), 130);
    EXPECT_EQ(make<CCBuyBox>(0, nullptr)->getMaxBox(), 3);
    EXPECT_EQ(make<CCBuyBox>(4, nullptr)->getTotalPrices(1), 30);
    G::costgolden = G::costgoldenincrease = 0;
    EXPECT_EQ(make<CCBuyBox>(0, nullptr)->getMaxBox(), 60000);
}

TEST_F(LuckyDraws, AutomaticOpeningStopsAfterTheChosenNumberOfBoxes) {
    const uint32_t gold = G::charInfo.gold;
    G::g_activitySpinWin.type = 7;
    open("LucyDialDialog");
    expect({"X 3", "300"});
    tap("Buy boxes");
    stage.tap("OK");
    tap(CCPoint{220, 80});  // opens a chest before the purchase is answered
    EXPECT_EQ(G::charInfo.gold, gold - 10);
    expect({"X 5", "290"});
    tap("Automatic");
    tap("+");
    tap("OK");
    expect({"Stop"});
    stage.run(3);
    expect({"X 3", "Automatic"});
    EXPECT_EQ(G::spinRewardTextVector.size(), 2u);
}

TEST_F(LuckyDraws, AutomaticOpeningOnTheMapStopsAfterTheChosenNumberOfBoxes) {
    open("LucyDialDialog");
    tap("c52_1.png");
    stage.scene()->addChild(make<AutoRuns>());
    G::s_isAutoOpenBox = true;
    G::s_autoOpenBoxTimes = 2;
    stage.run(1);
    EXPECT_EQ(G::spinRewardTextVector.size(), 2u);
}

TEST_F(LuckyDraws, TheOpenButtonRequestsTheNumberOfBoxesAgainIfTheReplyWasLost) {
    G::g_activitySpinWin.type = 7;
    open("LucyDialDialog", "unanswered(C_2_S_ACTIVITY_ROTARY_DRAW_LOAD)");
    stage.run(31);
    stage.server("on(C_2_S_ACTIVITY_ROTARY_DRAW_LOAD, function(message) luckyDraw.tell(message:u32()) end)");
    tap("Open");
    EXPECT_FALSE(stage.shows("You have no box left"));
    expect({"X 3"});
}

TEST_F(LuckyDraws, AutomaticOpeningDoesNotOpenTheBoxesOfAnotherDraw) {
    open("SevenSpinWinDialog");
    tap("Automatic");
    tap("+");
    stage.tap("OK");
    stage.run(0.1f);
    tap("c52_1.png");
    stage.sent.clear();
    open("NewSevenSpinWinDialog");
    stage.run(1);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_activity_rotary_draw_info>());
}

TEST_F(LuckyDraws, AfterALostReplyAutomaticBoxOpeningResumesWhenTheDialogCloses) {
    stage.server("unanswered { 717, 834 }");
    stage.scene()->addChild(make<AutoRuns>());
    G::s_isAutoOpenBox = G::s_isAutoRider = true;
    G::s_autoOpenBoxTimes = G::s_autoRiderTimes = 5;
    stage.run(31);
    for (const bool isOpen : {true, false}) {
        stage.sent.clear();
        G::s_isInLucyDialog = G::s_isInRiderDialog = isOpen;
        stage.run(0.1f);
        EXPECT_NE(stage.hasSent<Packet_C2S_ActivityRotaryDraw>(), isOpen);
        EXPECT_NE(stage.hasSent<Packet_C2S_ACTIVITY_SHAKE>(), isOpen);
    }
}

TEST_F(LuckyDraws, ClosingTheDialogDuringAutomaticOpeningOpensNoExtraBox) {
    stage.scene()->addChild(make<AutoRuns>());
    open("LucyDialDialog");
    tap("Automatic");
    tap("+");
    stage.tap("OK");
    stage.run(0.05f);
    stage.tap("c52_1.png");
    stage.run(2);
    EXPECT_EQ(G::spinRewardTextVector.size(), 2u);
}

// The server also reports events that are over. They must not change which draw a dialog opens.
TEST_F(LuckyDraws, EachDialogLoadsTheRunningDrawEvenIfAnotherHasEnded) {
    arrives(
        "for _, type in ipairs { 26, 48 } do "
        "send(S_2_C_ACTIVITY_DAY, u8(type), text(99, 'Over'), i32(-1), i32(0), u32(0)) end");
    const std::pair<const char*, uint32_t> draws[] = {
        {"LucyDialDialog", 7}, {"SevenSpinWinDialog", 35}, {"NewSevenSpinWinDialog", 43}};
    for (const auto& [dialog, event] : draws) {
        open(dialog);
        EXPECT_EQ(stage.lastSent<Packet_C2S_ActivityRotaryDrawLoad>().type, event);
        tap("c52_1.png");
    }
}

TEST_F(LuckyDraws, BoxesCannotBeBoughtAgainBeforeTheNewPriceArrives) {
    open("LucyDialDialog");
    stage.tap("Buy boxes");
    stage.tap("OK");
    stage.tap("Buy boxes");
    EXPECT_FALSE(stage.shows("Cancel"));
    stage.settle();
    tap("Buy boxes");
    expect({"15 gold for 1"});
}

TEST_F(LuckyDraws, BoughtBoxesAreAddedEvenIfABoxIsOpenedAtTheSameTime) {
    G::g_activitySpinWin.type = 7;
    open("LucyDialDialog", R"(on(C_2_S_ACTIVITY_ROTARY_DRAW, function()
        player.boxes = player.boxes - 1
        luckyDraw.tell(7)
        send(S_2_C_ACTIVITY_ROTARY_DRAW, u32(0), u32(7))
    end))");
    stage.tap("Open");
    stage.tap("Buy boxes");
    stage.tap("OK");
    stage.settle();
    expect({"X 3"});
}

TEST_F(LuckyDraws, ADoubleTapWhileBuyingBoxesDoesNotOpenOne) {
    G::g_activitySpinWin.type = 7;
    open("LucyDialDialog");
    stage.tap("Buy boxes");
    stage.tap(CCPoint{300, 180});
    stage.run(0.2f);
    stage.tap(CCPoint{300, 180});  // lands on the button "Open", but must not press it
    stage.settle();
    expect({"X 4"});
}

TEST_F(LuckyDraws, ABoxOpenedAutomaticallyOnTheMapAnnouncesOnlyItsOwnReward) {
    stage.scene()->addChild(make<AutoRuns>());
    open("LucyDialDialog",
         "on(C_2_S_ACTIVITY_ROTARY_DRAW, function() "
         "send(S_2_C_ACTIVITY_ROTARY_DRAW, u32(0), u32(7)) end)");
    tap("c52_1.png");
    open("NewSevenSpinWinDialog");
    G::s_isAutoOpenBox = true;
    G::s_autoOpenBoxTimes = 1;
    Reward medal;
    medal.name = "Medal", medal.count = 1;
    G::spinRewardTextVector = {medal};
    tap("c52_1.png");
    expect({"You obtain Food * 300"});
    EXPECT_FALSE(stage.shows("You obtain Medal * 1"));
    EXPECT_EQ(G::spinRotaryDrawLoad.unopened, 2);

    G::s_isAutoOpenBox = true;
    open("NewSevenSpinWinDialog");
    tap("Automatic");
    stage.tap("OK");
    EXPECT_TRUE(G::s_isAutoOpenSevenBox && !G::s_isAutoOpenBox);
}

TEST_F(LuckyDraws, BoughtBoxesAppearEvenIfARewardIsChosenAtTheSameTime) {
    open("SevenSpinWinDialog");
    const CCPoint firstSlot{350, 360}, secondReward{350, 340};
    tap(firstSlot);
    stage.tap(secondReward);
    stage.tap("Choose");
    stage.tap("Buy boxes");
    stage.tap("OK");
    stage.settle();
    expect({"X 4"});
    tap(firstSlot);
    stage.tap(CCPoint{230, 340});
    stage.tap("Choose");
    stage.tap(CCPoint{220, 80});  // opens a chest
    stage.settle();
    expect({"X 5"});
    stage.tap("Buy boxes");
    stage.tap("OK");
    stage.run(0.05f);
    stage.tap(firstSlot);
    EXPECT_FALSE(stage.shows("Choose"));
}

TEST_F(LuckyDraws, AutomaticBoxOpeningStillAnnouncesRewardsAfterANewLogin) {
    open("LucyDialDialog",
         "on(C_2_S_ACTIVITY_ROTARY_DRAW, function() "
         "send(S_2_C_ACTIVITY_ROTARY_DRAW, u32(0), u32(7)) end)");
    tap("c52_1.png");
    Until::reached(EachLogin);
    stage.scene()->addChild(make<AutoRuns>());
    G::s_isAutoOpenBox = true;
    G::s_autoOpenBoxTimes = 1;
    stage.settle();
    expect({"You obtain Food * 300"});
}

TEST_F(LuckyDraws, ASecondTapDoesNotTurnTheDialAgain) {
    G::g_activitySpinWin.type = 26;
    open("LucyDialDialog",
         "on(C_2_S_ACTIVITY_ROTARY_DRAW, function() "
         "send(S_2_C_ACTIVITY_ROTARY_DRAW, u32(0), u32(7)) end)");
    tap("c262_1.png");
    tap("c262_1.png");
    stage.run(6.2f);
    expect({"X 2", "Food * 300", "d848_7_2.png"});
}

TEST_F(LuckyDraws, AfterATurnTheWheelAnnouncesTheRewardThatThePlayerChose) {
    open("SevenSpinWinDialog");
    stage.tap(CCPoint{350, 360});
    stage.run(0.4f);  // otherwise the next tap would count as the second half of a double tap
    stage.tap(CCPoint{350, 340});
    tap("Choose");
    EXPECT_EQ(stage.lastSent<Packet_C2S_ActivityRotaryDrawThirdCfg>().rows[0], 1u);
    stage.server("math.random = function() return 1 end");
    tap("c300_1.png");
    stage.run(6.2f);
    expect({"Food * 200", "X 2", "X 50"});
    tap("Points");
    tap("Exchange");
    stage.tap(game_str("comfirm").c_str());
    stage.tap("Exchange");
    EXPECT_FALSE(stage.shows(game_str("comfirm")));
    stage.settle();
    expect({"d915.png"});
    tap("c272_1.png");
    expect({"X 30"});
}

TEST_F(LuckyDraws, ARefusedExchangeOfPointsCanBeTriedAgain) {
    open("CCIntegralShopDialog", R"(player.drawPoints = 500
        on(C_2_S_SHOP_ITEM_INTERGATE_BUY, function() send(S_2_C_SHOP_ITEM_INTERGATE_INFO, u32(0), u32(500), u32(1), u32(1), u32(1), u32(0)) end))");
    for (int i = 0; i < 2; ++i) {
        tap("Exchange");
        EXPECT_TRUE(stage.shows("CCOKDialog")) << i;
        tap(game_str("comfirm").c_str());
    }
}

TEST_F(LuckyDraws, TheLuckyBoxAddsAnExtraReward) {
    open("NewSevenSpinWinDialog", "math.random = function() return 1 end");
    stage.tap(CCPoint{270, 355});
    stage.run(0.8f);
    expect({"Silver * 500", "Merit*50", "X 2"});
}

TEST_F(LuckyDraws, EarlierRewardsAreListedInTheOrderInWhichTheyWereWon) {
    std::vector<std::string> won;
    G::spinRewardTextVector.clear();
    for (const char* name : {"Medal", "Scroll", "Pearl"}) {
        Reward& reward = G::spinRewardTextVector.emplace_back();
        reward.name = name, reward.count = 1;
        won.push_back(reward.caption());
    }
    open("LucyDialDialog");
    for (size_t i = 1; i < won.size(); ++i)
        EXPECT_GT(stage.placeOf(won[i - 1].c_str()).y, stage.placeOf(won[i].c_str()).y) << won[i];
}

TEST_F(LuckyDraws, TheWheelCanBeTurnedAgainAfterAnInvalidSlotFromTheServer) {
    open("SevenSpinWinDialog",
         "player.luckyDraws[35].chosen[1] = 99 on(C_2_S_ACTIVITY_ROTARY_DRAW_INFO, function() "
         "send(S_2_C_ACTIVITY_ROTARY_DRAW_THIRD, u32(77), u32(88), u32(0)) end)");
    for (const char* boxes : {"X 2", "X 1"}) {
        tap("c300_1.png");
        stage.run(6.2f);
        expect({boxes});
    }
}

}  // namespace
