#include "state/lucky_draws.h"

#include "features/lucky_draws/BoxCounts.h"
#include "hud/AutoRuns.h"
#include "net/messages/activities.h"
#include "net/messages/character.h"
#include "net/messages/events.h"
#include "net/messages/lucky_draws.h"
#include "net/messages/shops.h"
#include "net/messages/special_battle.h"
#include "net/Until.h"
#include "state/Activity.h"
#include "state/event_states.h"
#include "state/events.h"
#include "state/GlobelValue.h"
#include "state/towers_rider.h"
#include "support/PlayerTest.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

struct LuckyDraws : VeteranTest {
    // Replaces the server's reply when a box is opened or the dial is turned. The player wins the food in this slot.
    static std::string winsFood() {
        return on(C_2_S_ACTIVITY_ROTARY_DRAW,
                  sends(S_2_C_ACTIVITY_ROTARY_DRAW, Packet_S2C_ActivityRotaryDraw{.slot = 7}));
    }
    static constexpr CCPoint Chest{220, 80};  // a reward for the gold that the player has spent
    // A slot of the wheel, and the rewards that he can choose for it
    static constexpr CCPoint Slot{350, 360}, FirstReward{230, 340}, SecondReward{350, 340};
    static constexpr char Turn[] = "c300_1.png";
};

TEST_F(LuckyDraws, EachBoxCostsMoreThanTheOneBeforeUpToALimit) {
    G::costgolden = 10, G::costgoldenincrease = 5, G::costlimit = 30;
    G::charInfo.gold = 45;  // enough for three boxes: 10 + 15 + 20
    // The first argument is the number of boxes that the player has already bought.
    EXPECT_EQ(make<CCBuyBox>(0, nullptr)->getTotalPrices(6), 130);
    EXPECT_EQ(make<CCBuyBox>(0, nullptr)->getMaxBox(), 3);
    EXPECT_EQ(make<CCBuyBox>(4, nullptr)->getTotalPrices(1), 30);
    G::costgolden = G::costgoldenincrease = 0;
    EXPECT_EQ(make<CCBuyBox>(0, nullptr)->getMaxBox(), 60000);
}

TEST_F(LuckyDraws, AutomaticOpeningStopsAfterTheChosenNumberOfBoxes) {
    const uint32_t gold = G::charInfo.gold;
    G::g_activitySpinWin.type = Activity::LuckyBox;
    open("LucyDialDialog");
    expect({"X 3", "300"});  // three boxes, and the gold to spend until the next chest opens
    tap("Buy boxes");
    stage.tap("OK");
    tap(Chest);  // before the reply to the purchase
    EXPECT_EQ(G::charInfo.gold, gold - 10);
    expect({"X 5", "290"});  // he has bought one box, and the chest contained another
    tap("Automatic");
    tap("+");  // two boxes instead of one
    tap("OK");
    expect({"Stop"});
    stage.run(3);
    expect({"X 3", "Automatic"});
    EXPECT_EQ(G::spinRewardTextVector.size(), 2u);
}

TEST_F(LuckyDraws, AutomaticOpeningOnTheMapStopsAfterTheChosenNumberOfBoxes) {
    open("LucyDialDialog");
    tap(CloseDialog);
    stage.scene()->addChild(make<AutoRuns>());
    G::s_isAutoOpenBox = true;
    G::s_autoOpenBoxTimes = 2;
    stage.run(1);
    EXPECT_EQ(G::spinRewardTextVector.size(), 2u);
}

TEST_F(LuckyDraws, TheOpenButtonRequestsTheNumberOfBoxesAgainIfTheReplyWasLost) {
    G::g_activitySpinWin.type = Activity::LuckyBox;
    open("LucyDialDialog", "unanswered(C_2_S_ACTIVITY_ROTARY_DRAW_LOAD)");
    stage.run(Timeout);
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
    tap(CloseDialog);
    stage.sent.clear();
    open("NewSevenSpinWinDialog");
    stage.run(1);
    EXPECT_FALSE(stage.hasSent<Packet_C2S_activity_rotary_draw_info>());
}

TEST_F(LuckyDraws, AfterALostReplyAutomaticBoxOpeningResumesWhenTheDialogCloses) {
    stage.server("unanswered { C_2_S_ACTIVITY_ROTARY_DRAW, C_2_S_ACTIVITY_SHAKE }");
    stage.scene()->addChild(make<AutoRuns>());
    G::s_isAutoOpenBox = G::s_isAutoRider = true;
    G::s_autoOpenBoxTimes = G::s_autoRiderTimes = 5;
    stage.run(Timeout);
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
    stage.tap(CloseDialog);
    stage.run(2);
    EXPECT_EQ(G::spinRewardTextVector.size(), 2u);
}

// The server also reports events that are over. They must not change which draw a dialog opens.
TEST_F(LuckyDraws, EachDialogLoadsTheRunningDrawEvenIfAnotherHasEnded) {
    for (const uint8_t type : {Activity::LuckyWheel, Activity::SpecialBattle})
        arrives(
            sends(S_2_C_ACTIVITY_DAY, Packet_S2C_ActivityDay{.type = type, .name = "Over", .status = uint32_t(-1)}));
    const std::pair<const char*, uint32_t> draws[] = {{"LucyDialDialog", Activity::LuckyBox},
                                                      {"SevenSpinWinDialog", Activity::SevenDayWheel},
                                                      {"NewSevenSpinWinDialog", Activity::NewSevenDayWheel}};
    for (const auto& [dialog, event] : draws) {
        open(dialog);
        EXPECT_EQ(stage.lastSent<Packet_C2S_ActivityRotaryDrawLoad>().type, event);
        tap(CloseDialog);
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
    G::g_activitySpinWin.type = Activity::LuckyBox;
    // The server sends the number of boxes that are left before the reply.
    open("LucyDialDialog", on(C_2_S_ACTIVITY_ROTARY_DRAW,
                              "player.boxes = player.boxes - 1 luckyDraw.tell(Activity.LuckyBox) " +
                                  sends(S_2_C_ACTIVITY_ROTARY_DRAW, Packet_S2C_ActivityRotaryDraw{.slot = 7})));
    stage.tap("Open");
    stage.tap("Buy boxes");
    stage.tap("OK");
    stage.settle();
    expect({"X 3"});
}

TEST_F(LuckyDraws, ADoubleTapWhileBuyingBoxesDoesNotOpenOne) {
    G::g_activitySpinWin.type = Activity::LuckyBox;
    open("LucyDialDialog");
    stage.tap("Buy boxes");
    const CCPoint confirm = stage.placeOf("OK");
    stage.tap(confirm);
    stage.run(0.2f);
    stage.tap(confirm);  // lands on the button "Open", but must not press it
    stage.settle();
    expect({"X 4"});
}

TEST_F(LuckyDraws, ABoxOpenedAutomaticallyOnTheMapAnnouncesOnlyItsOwnReward) {
    stage.scene()->addChild(make<AutoRuns>());
    open("LucyDialDialog", winsFood());
    tap(CloseDialog);
    open("NewSevenSpinWinDialog");
    G::s_isAutoOpenBox = true;
    G::s_autoOpenBoxTimes = 1;
    Reward medal;
    medal.name = "Medal", medal.count = 1;
    G::spinRewardTextVector = {medal};
    tap(CloseDialog);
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
    tap(Slot);
    stage.tap(SecondReward);
    stage.tap("Choose");
    stage.tap("Buy boxes");
    stage.tap("OK");
    stage.settle();
    expect({"X 4"});
    tap(Slot);
    stage.tap(FirstReward);
    stage.tap("Choose");
    stage.tap(Chest);
    stage.settle();
    expect({"X 5"});
    stage.tap("Buy boxes");
    stage.tap("OK");
    stage.run(0.05f);
    stage.tap(Slot);
    EXPECT_FALSE(stage.shows("Choose"));
}

TEST_F(LuckyDraws, AutomaticBoxOpeningStillAnnouncesRewardsAfterANewLogin) {
    open("LucyDialDialog", winsFood());
    tap(CloseDialog);
    Until::reached(EachLogin);
    stage.scene()->addChild(make<AutoRuns>());
    G::s_isAutoOpenBox = true;
    G::s_autoOpenBoxTimes = 1;
    stage.settle();
    expect({"You obtain Food * 300"});
}

TEST_F(LuckyDraws, ASecondTapDoesNotTurnTheDialAgain) {
    G::g_activitySpinWin.type = Activity::LuckyWheel;
    open("LucyDialDialog", winsFood());
    const char* const dial = "c262_1.png";
    tap(dial);
    tap(dial);
    stage.run(6.2f);
    expect({"X 2", "Food * 300", "d848_7_2.png"});  // slot 7 shines
}

TEST_F(LuckyDraws, AfterATurnTheWheelAnnouncesTheRewardThatThePlayerChose) {
    open("SevenSpinWinDialog");
    stage.tap(Slot);
    stage.run(0.4f);  // otherwise the next tap would count as the second half of a double tap
    stage.tap(SecondReward);
    tap("Choose");
    EXPECT_EQ(stage.lastSent<Packet_C2S_ActivityRotaryDrawThirdCfg>().rows[0], 1u);
    stage.server("math.random = function() return 1 end");
    tap(Turn);
    stage.run(6.2f);
    expect({"Food * 200", "X 2", "X 50"});
    tap("Points");
    tap("Exchange");
    stage.tap("OK");
    stage.tap("Exchange");
    EXPECT_FALSE(stage.shows("OK"));
    stage.settle();
    expect({"d915.png"});  // the mark of something that is sold out
    tap(ClosePanel);
    expect({"X 30"});
}

TEST_F(LuckyDraws, ARefusedExchangeOfPointsCanBeTriedAgain) {
    const Packet_S2C_ShopItemIntergateInfo stillForSale{.points = 500, .items = {{.ident = 1, .amount = 1}}};
    open("CCIntegralShopDialog", "player.drawPoints = 500 " + on(C_2_S_SHOP_ITEM_INTERGATE_BUY,
                                                                 sends(S_2_C_SHOP_ITEM_INTERGATE_INFO, stillForSale)));
    for (int i = 0; i < 2; ++i) {
        tap("Exchange");
        EXPECT_TRUE(stage.shows("CCOKDialog")) << i;
        tap("OK");
    }
}

TEST_F(LuckyDraws, TheLuckyBoxAddsAnExtraReward) {
    open("NewSevenSpinWinDialog", "math.random = function() return 1 end");
    stage.tap(CCPoint{270, 355});  // the box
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
         "player.luckyDraws[Activity.SevenDayWheel].chosen[1] = 99 " +
             on(C_2_S_ACTIVITY_ROTARY_DRAW_INFO,
                sends(S_2_C_ACTIVITY_ROTARY_DRAW_THIRD, Packet_S2C_ActivityRotaryDrawThird{.slot = 77, .row = 88})));
    for (const char* boxes : {"X 2", "X 1"}) {
        tap(Turn);
        stage.run(6.2f);
        expect({boxes});
    }
}

}  // namespace
