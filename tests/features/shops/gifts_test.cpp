// Tests investments, gift codes, and the gifts for logins, recharges and festivals.
#include <algorithm>

#include "engine/Clock.h"
#include "engine/Keyboard.h"
#include "engine/Screen.h"
#include "features/shops/CCInvestmentDialog.h"
#include "net/messages/activities.h"
#include "net/messages/character.h"
#include "net/messages/goal_rewards.h"
#include "net/messages/hub_events.h"
#include "net/messages/profile.h"
#include "state/Activity.h"
#include "state/events.h"
#include "state/GlobelValue.h"
#include "support/GiftTest.h"

using namespace Protocol;

namespace {

struct Gifts : GiftTest {
    void tapAt(CCPoint at) { GiftTest::tapAt(at.x, at.y); }

    static constexpr CCPoint FirstInvestment{180, 130}, SecondInvestment{390, 130};
    // Rewards for recharges
    static constexpr CCPoint FirstReward{210, 270}, SecondReward{430, 270}, FirstLoginGift{245, 240};
};

// The event has already ended by the device's clock. By the server's clock, 90 seconds are left.
TEST_F(Gifts, TheTimeLeftForInvestingFollowsTheServersClock) {
    arrives(
        "send(S_2_C_ACTIVITY_INFO, u32(Activity.Investment), i64(0), i64(now() - 10), "
        "text(1998, eventDetails[Activity.Investment]))");
    GlobelValue::s_serverTimeDeltaT -= 100;
    open("CCInvestmentDialog");
    press("Rules", 1.1f);
    EXPECT_TRUE(
        std::ranges::any_of(stage.texts(), [](const std::string& text) { return text.starts_with("0 d 0 h 1 min "); }));
    GlobelValue::s_serverTimeDeltaT += 100;
}

TEST_F(Gifts, AnInvestmentInSilverPaysBackSilverOnTheNextDay) {
    addToScene(make<CCInvestmentDialog>(Activity::SilverInvestment), 57);
    tapAt(SecondInvestment);
    expect({"Invest 500 silver in Granaries, to get 800 back?"});
    press("OK");
    expect({"Invested", "4500"});
    EXPECT_EQ(goldWon(), 0);
    tapAt(SecondInvestment);
    EXPECT_FALSE(stage.shows("OK"));
    const Packet_S2C_BuyInvestment other{.kind = Activity::Investment, .isBought = 1};  // not the `SilverInvestment`
    stage.server(on(C_2_S_BUY_INVESTMENT, sends(S_2_C_BUY_INVESTMENT, other)));
    tapAt(FirstInvestment);
    press("OK");
    EXPECT_EQ(std::ranges::count(stage.texts(), "Invested"), 1);
    Clock::advance(86400);
    stage.run(1);
    stage.settle();
    expect({"5300"});
    EXPECT_EQ(goldWon(), 0);
}

TEST_F(Gifts, AnInvestmentIsOrderedOnlyOnceEvenIfTheReplyIsLate) {
    open("CCInvestmentDialog");
    tapAt(FirstInvestment);
    stage.moveServer(31);
    stage.tap("OK");
    stage.run(30.5f);  // the game no longer waits for the reply
    stage.tap(FirstInvestment);
    stage.run(60);  // the late reply arrives before the player confirms
    stage.tap("OK");
    stage.run(1);
    EXPECT_EQ(stage.timesSent<Packet_C2S_BuyInvestment>(), 1);

    stage.moveServer(0);
    // The player also has the second investment, but its reply was lost. Each investment is a bit of this number.
    arrives("player.goals.invested[Activity.Investment] = 3");
    EXPECT_EQ(std::ranges::count(stage.texts(), "Invested"), 1);
    tapAt(SecondInvestment);
    press("OK");
    EXPECT_EQ(std::ranges::count(stage.texts(), "Invested"), 2);
}

TEST_F(Gifts, TheDoubleLoginGiftIsRefusedIfThePlayerHasTooLittleGold) {
    open("CCLoginRewardDialog");
    GlobelValue::charInfo.gold = 99;
    GlobelValue::charInfo.vipLevel = 2;
    press("Take x2");
    expect({"You do not own enough gold for this gift."});
    press("OK");
    GlobelValue::charInfo = before;
    press("Take x2");
    expect({"You receive Silver*20000", "You receive Merit*200"});
    EXPECT_EQ(silverWon(), 20000);
    EXPECT_FALSE(stage.shows("CCLoginRewardDialog"));
    stage.run(6);
    open("CCLoginRewardDialog");
    press("Take x1");  // tries to take a second gift on the same day
    EXPECT_FALSE(stage.shows("You receive Silver*0"));
}

std::string sendsLoginGift(const std::string& json) {
    return sends(S_2_C_ACTIVITY_INFO, Packet_S2C_ActivityInfo{.type = Activity::NewLogin, .text = json});
}

TEST_F(Gifts, MaterialsInTheLoginGiftAreListedWithNameAndCount) {
    arrives(sendsLoginGift(R"({"limit":{"2":[0,0]},"reward":{"1":[[24,20,3]]}})"));
    open("CCLoginRewardDialog");
    tapAt(FirstLoginGift);
    expect({"Star dust x 6"});  // twice three, because this is the double gift
}

TEST_F(Gifts, TheListOfTheLoginGiftHasRoomForSevenRewards) {
    const std::string rewards = "[1,500,1],[1,500,1],[1,500,1],[1,500,1],[1,500,1],[1,500,1],[1,500,1]";
    arrives(sendsLoginGift(R"({"limit":{"1":[0,0]},"reward":{"1":[)" + rewards + "]}}"));
    open("CCLoginRewardDialog");
    tapAt(FirstLoginGift);
    constexpr float cellWidth = 237;
    int cells = 0;
    for (const Screen::Item& item : Screen::items()) {
        if (item.size.width != cellWidth) continue;
        ++cells;
        EXPECT_GE(item.middle.x - item.size.width / 2, 154);
        EXPECT_LE(item.middle.x + item.size.width / 2, 645);
        EXPECT_GE(item.middle.y - item.size.height / 2, 55);
    }
    EXPECT_EQ(cells, 7);
}

TEST_F(Gifts, TheLoginGiftArrivesEvenIfItsDialogIsClosedBeforeTheReply) {
    open("CCLoginRewardDialog");
    stage.tap("Take x2");
    stage.run(0.05f);
    stage.tap(CloseDialog);
    stage.settle();
    EXPECT_EQ(silverWon(), 20000);
    EXPECT_EQ(GlobelValue::g_NewLoginActivityState, 0);
}

TEST_F(Gifts, ARechargeRewardIsRefusedIfTooLittleGoldWasRecharged) {
    open("CCChargeRewardLayer", "player.counts.events[Task.Recharge] = 200");
    tapAt(SecondReward);
    press("Claim");
    expect({"You have not recharged enough."});
    press("Back");
    tapAt(FirstReward);
    press("Claim");
    press("Claim");
    press("Back");
    tapAt(FirstReward);
    EXPECT_FALSE(stage.shows("Back"));
    EXPECT_EQ(stage.timesSent<Packet_C2S_PayActivityDrawReward>(), 1);
    EXPECT_EQ(silverWon(), 20000);
}

TEST_F(Gifts, ARechargeUnlocksARewardInTheOpenDialog) {
    open("CCChargeRewardLayer", "player.counts.events[Task.Recharge] = 200");
    expect({"200"});
    arrives("countRecharge(5000) sendAccount()");
    stage.run(0.5f);
    expect({"5200"});
    tapAt(SecondReward);
    press("Claim");
    EXPECT_FALSE(stage.shows("You have not recharged enough."));
    EXPECT_TRUE(stage.hasSent<Packet_C2S_PayActivityDrawReward>());
}

TEST_F(Gifts, AClaimedRechargeRewardCannotBeOpenedAgainEvenIfItIsClosedBeforeTheReply) {
    open("CCChargeRewardLayer", "player.counts.events[Task.Recharge] = 200");
    tapAt(FirstReward);
    stage.moveServer(0.5);
    stage.tap("Claim");
    stage.run(0.1f);
    stage.tap("Back");
    stage.run(1.5f);
    tapAt(FirstReward);
    EXPECT_FALSE(stage.shows("Back"));
}

TEST_F(Gifts, ARewardReopenedBeforeTheReplyCannotBeClaimedTwice) {
    open("CCChargeRewardLayer", "player.counts.events[Task.Recharge] = 200");
    tapAt(FirstReward);
    stage.moveServer(1);
    stage.tap("Claim");
    stage.run(0.1f);
    stage.tap("Back");
    stage.run(0.4f);
    stage.tap(FirstReward);
    stage.run(4);
    press("Claim");
    EXPECT_EQ(stage.timesSent<Packet_C2S_PayActivityDrawReward>(), 1);
}

TEST_F(Gifts, ClaimingARewardForASingleRechargeReducesTheClaimsLeft) {
    // The reward for 200 gold can be claimed three times, and the one for 1000 gold once.
    const Packet_S2C_ActivityPayReward rewards{.rewardText = R"({"50":["1x5"],"200":["1x7"],"1000":["2x9"]})",
                                               .claimText = "(x:200,3|1000,1)"};
    open("CCChargeRewardLayerByOne",
         on(C_2_S_ACTIVITY_PAY_REWARD, sends(S_2_C_ACTIVITY_PAY_REWARD, rewards)) +
             on(C_2_S_ACTIVITY_PAY_REWARD_RECEIVE, "send(S_2_C_ACTIVITY_PAY_REWARD_RECEIVE, u32(message:u32()))"));
    expect({"x0", "x1", "x3"});
    tapAt(SecondReward);
    press("Claim");
    press("Back");
    expect({"x2"});
    EXPECT_FALSE(stage.shows("x3"));
}

TEST_F(Gifts, TheFestivalRewardForAStageNotYetReachedCannotBeTaken) {
    open("CCFestivalReward");
    expect({"Gold*50", "Merit*2000"});
    press("Take it");
    EXPECT_EQ(goldWon(), 50);
    open("CCFestivalReward");
    press("Take it");  // the next stage has not been reached
    EXPECT_EQ(stage.timesSent<Packet_C2S_FestivalActivityDrawReward>(), 1);
}

TEST_F(Gifts, ASecondTapOpensNoSecondFestivalGift) {
    open("CCFetisvalDialog", "player.hub.giftsDrawn = 2");
    press("Open");
    press("Open");
    expect({"You receive 150 Merit"});
    EXPECT_EQ(stage.timesSent<Packet_C2S_DrawFestivalGift>(), 1);
}

TEST_F(Gifts, TheFestivalsBonusesAreShownInPercent) {
    const Packet_S2C_LoadFestivalInfo festival{.remaining = {99}, .bonuses = {0.29, 0, 0.125}};
    open("CCFetisvalDialog", on(C_2_S_LOAD_FESTIVAL_INFO, sends(S_2_C_LOAD_FESTIVAL_INFO, festival)));
    expect({"29%", "12%"});
}

TEST_F(Gifts, AGiftCodeCanBeRedeemedOnlyOnce) {
    const uint32_t gold = GlobelValue::charInfo.gold;
    open("CCPlayerInfoDialog");
    tap("f127.png");  // opens the dialog for gift codes
    stage.device.answers["getClipInfo"] = "WELCOME";
    tap("Paste");
    tap("Redeem");
    expect({"Gold: 100", "Food: 500"});
    tap("Redeem");
    expect({"You have used this code already."});
    EXPECT_EQ(GlobelValue::charInfo.gold, gold + 100);
    // The message has room for 49 characters. The game cuts a longer code to 40.
    for (const auto& [typed, sent] : {std::pair{49u, 49}, {50u, 40}}) {
        stage.device.answers["getClipInfo"] = std::string(typed, 'x').c_str();
        tap("Paste");
        tap("Redeem");
        EXPECT_EQ(std::ranges::count(stage.lastSent<Packet_C2S_ExternalAccountGiftPay>().code, 'x'), sent);
    }
}

TEST_F(Gifts, TheBlankBeforeATypedGiftCodeIsNotSent) {
    open("CCGiftDrawDialog");
    stage.tap(CCPoint{300, 305});  // the text field, which begins with a blank
    Keyboard::shared().insert("WELCOME");
    tap("Redeem");
    EXPECT_STREQ(stage.lastSent<Packet_C2S_ExternalAccountGiftPay>().code.data(), "WELCOME");
}

}  // namespace
