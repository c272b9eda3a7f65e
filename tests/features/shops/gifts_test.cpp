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
#include "state/event_details.h"
#include "state/events.h"
#include "state/GlobelValue.h"
#include "support/GiftTest.h"

using namespace Protocol;

namespace {

struct Gifts : GiftTest {
    void tapAt(CCPoint at) { GiftTest::tapAt(at.x, at.y); }

    static constexpr CCPoint FirstInvestment{180, 130}, SecondInvestment{390, 130};
    // Rewards for recharges. During the event, the player must have recharged 200 gold for the first, and 600 for the
    // second. The first one has 20,000 silver.
    static constexpr CCPoint FirstReward{210, 270}, SecondReward{430, 270};
    static constexpr CCPoint FirstLoginGift{245, 240};
    // The login gift has 50 silver for each of the player's 200 levels. The double gift has twice as much.
    static constexpr int SilverOfDoubleGift = 2 * 50 * 200;

    // The player copies this text, so that he can paste it.
    void copy(const std::string& text) { stage.device.answers["getClipInfo"] = text.c_str(); }

    // Scripts for the server
    static inline const std::string HasRecharged200 = "player.counts.events[Task.Recharge] = 200",
                                    Recharges5000 = "countRecharge(5000) sendAccount()";
};

TEST_F(Gifts, TheTimeLeftForInvestingFollowsTheServersClock) {
    const int64_t now = Clock::now();
    const std::string plans = GlobelValue::s_investmentInfo.text.str();
    arrives(sends(S_2_C_ACTIVITY_INFO, Packet_S2C_ActivityInfo{Activity::Investment, 0, now + 90, plans}));
    Clock::advance(3600);                     // The player sets the clock of his device an hour ahead.
    GlobelValue::s_serverTimeDeltaT = -3600;  // The server's clock is now an hour behind it.
    open("CCInvestmentDialog");
    tapAndWait("Rules", 1.1f);  // opens a page on which the time left appears after a second
    EXPECT_TRUE(stage.mentions("0 d 0 h 1 min "));
    EXPECT_TRUE(stage.mentions("the smallest brings 150."));
}

TEST_F(Gifts, AnInvestmentInSilverPaysBackSilverOnTheNextDay) {
    arrives("player.investSilver = 500 sendStocks()");
    GlobelValue::s_investmentState = 0;  // The event for investments in gold isn't open.
    addToScene(make<CCInvestmentDialog>(Activity::SilverInvestment));
    tapAt(SecondInvestment);
    expect({"Invest 500 silver in Granaries, to get 800 back?"});
    tapAndWait("OK");
    expect({"It is bought.", "0"});  // The investment has cost all of his silver.
    Clock::advance(86400);
    stage.run(1);
    stage.settle();
    expect({"800"});
    EXPECT_EQ(goldWon(), 0);
}

TEST_F(Gifts, AnInvestmentCannotBeBoughtTwice) {
    open("CCInvestmentDialog");
    expect({"Granaries", "500", "Returns 160%", "Paid back the next day."});
    tapAt(SecondInvestment);
    tapAndWait("OK");
    expect({"Invested"});
    tapAt(SecondInvestment);
    EXPECT_FALSE(stage.shows("CCOKDialog"));  // the question whether to invest
}

TEST_F(Gifts, AnInvestmentOfAnEarlierDayIsMarked) {
    constexpr uint32_t secondInvestment = 1 << 1;  // each investment is a bit
    arrives(sends(S_2_C_INVESTMENT_INFO,
                  Packet_S2C_InvestmentInfo{.kind = Activity::Investment, .state = secondInvestment}));
    open("CCInvestmentDialog");
    expect({"Invested"});
}

TEST_F(Gifts, AnInvestmentInGoldDoesNotMarkTheSameInvestmentInSilver) {
    addToScene(make<CCInvestmentDialog>(Activity::SilverInvestment));
    // While the game waits for the reply to an investment in silver, a late reply for gold arrives.
    const Packet_S2C_BuyInvestment inGold{.kind = Activity::Investment, .isBought = 1};
    stage.server(on(C_2_S_BUY_INVESTMENT, sends(S_2_C_BUY_INVESTMENT, inGold)));
    tapAt(FirstInvestment);
    tapAndWait("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_BuyInvestment>());
    EXPECT_FALSE(stage.shows("Invested"));
}

TEST_F(Gifts, AnInvestmentIsOrderedOnlyOnceEvenIfTheReplyIsLate) {
    open("CCInvestmentDialog");
    tapAt(FirstInvestment);
    stage.moveServer(31);
    stage.tap("OK");
    stage.run(30.5f);  // The game no longer waits for the reply.
    stage.tap(FirstInvestment);
    stage.run(2);
    expect({"Invested"});  // The late reply has arrived before the player confirms.
    stage.tap("OK");
    stage.run(1);
    EXPECT_EQ(stage.timesSent<Packet_C2S_BuyInvestment>(), 1);
}

TEST_F(Gifts, AnInvestmentWhoseReplyWasLostIsMarkedWhenThePlayerTriesAgain) {
    open("CCInvestmentDialog");
    const int secondInvestment = 1 << 1;  // each investment is a bit
    // The server has counted this investment, but the game doesn't know it.
    stage.server("player.goals.invested[Activity.Investment] = " + to_str(secondInvestment));
    EXPECT_FALSE(stage.shows("Invested"));
    tapAt(SecondInvestment);
    tapAndWait("OK");
    expect({"Invested"});
}

TEST_F(Gifts, TheDoubleLoginGiftIsRefusedIfThePlayerHasTooLittleGold) {
    open("CCLoginRewardDialog");
    GlobelValue::charInfo.gold = 99;     // He needs 100.
    GlobelValue::charInfo.vipLevel = 2;  // He also needs level 3, but he is told about the gold.
    tapAndWait("Take x2");
    expect({"You do not own enough gold for this gift."});
    tapAndWait("OK");
    GlobelValue::charInfo.gold = 100;
    tapAndWait("Take x2");
    expect({"This gift needs VIP level 3."});
}

TEST_F(Gifts, TheDoubleLoginGiftBringsEachRewardTwice) {
    open("CCLoginRewardDialog");
    GlobelValue::charInfo.gold = 100;    // just enough
    GlobelValue::charInfo.vipLevel = 3;  // just enough
    tapAndWait("Take x2");
    expect({"You receive Silver*20000", "You receive Merit*200"});  // the single gift has 10000 silver and 100 merit
    EXPECT_EQ(silverWon(), SilverOfDoubleGift);
    EXPECT_FALSE(stage.shows("CCLoginRewardDialog"));  // closes when the gift has arrived
}

TEST_F(Gifts, ASecondLoginGiftOnTheSameDayIsNotAnnounced) {
    const std::string hasTakenTodaysGift = "player.goals.hasLoginGift = true";
    open("CCLoginRewardDialog", hasTakenTodaysGift);
    tapAndWait("Take x1");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_ActivityDailyRewardDraw>());
    EXPECT_FALSE(stage.shows("You receive Silver*0"));
    EXPECT_EQ(silverWon(), 0);
}

// In `json`, "limit" has the gold and the VIP level that the single gift "1" or the double gift "2" needs. Each reward
// has its type, its value and its amount.
std::string sendsLoginGift(const std::string& json) {
    return sends(S_2_C_ACTIVITY_INFO, Packet_S2C_ActivityInfo{.type = Activity::NewLogin, .text = json});
}

TEST_F(Gifts, MaterialsInTheLoginGiftAreListedWithNameAndCount) {
    const std::string threeStarDust = "[24,20,3]";
    arrives(sendsLoginGift(R"({"limit":{"2":[0,0]},"reward":{"1":[)" + threeStarDust + "]}}"));
    open("CCLoginRewardDialog");
    tapAt(FirstLoginGift);
    expect({"Star dust x 6"});  // twice three, because this is the double gift
}

TEST_F(Gifts, TheLoginGiftForThePlayersLevelIsListed) {
    const std::string silver = "[[1,500,1]]", threeStarDust = "[[24,20,3]]";
    // The player has level 200.
    arrives(sendsLoginGift(R"({"limit":{"1":[0,0]},"reward":{"100":)" + silver + R"(,"200":)" + threeStarDust +
                           R"(,"201":)" + silver + "}}"));
    open("CCLoginRewardDialog");
    tapAt(FirstLoginGift);
    expect({"Star dust x 3"});
    EXPECT_FALSE(stage.mentions("Silver"));
}

TEST_F(Gifts, TheListOfTheLoginGiftHasRoomForSevenRewards) {
    const std::string silver = "[1,500,1]", another = "," + silver;
    const std::string sevenRewards = silver + another + another + another + another + another + another;
    arrives(sendsLoginGift(R"({"limit":{"1":[0,0]},"reward":{"1":[)" + sevenRewards + "]}}"));
    open("CCLoginRewardDialog");
    tapAt(FirstLoginGift);
    constexpr float cellWidth = 237;
    constexpr float left = 154, right = 645, bottom = 55;  // the edges of the list
    int cells = 0;
    for (const Screen::Item& item : Stage::items()) {
        if (std::abs(item.size.width - cellWidth) > 0.1f) continue;
        ++cells;
        EXPECT_GE(item.middle.x - item.size.width / 2, left);
        EXPECT_LE(item.middle.x + item.size.width / 2, right);
        EXPECT_GE(item.middle.y - item.size.height / 2, bottom);
    }
    EXPECT_EQ(cells, 7);
}

TEST_F(Gifts, TheLoginGiftArrivesEvenIfItsDialogIsClosedBeforeTheReply) {
    open("CCLoginRewardDialog");
    stage.tap("Take x2");
    stage.tap(CloseDialog);
    stage.settle();
    EXPECT_EQ(silverWon(), SilverOfDoubleGift);
    EXPECT_EQ(GlobelValue::g_NewLoginActivityState, 0);  // The city no longer offers the gift.
}

TEST_F(Gifts, ARechargeRewardIsRefusedIfTooLittleGoldWasRecharged) {
    open("CCChargeRewardLayer", HasRecharged200);
    expect({"Rewards for recharging", "Pay 200 gold", "Pay 600 gold"});
    tapAt(SecondReward);
    tapAndWait("Claim");
    expect({"You have not recharged enough."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_PayActivityDrawReward>());
    tapAndWait(CloseDialog);
    EXPECT_FALSE(stage.shows("Claim"));
}

TEST_F(Gifts, ARechargeRewardCanBeClaimedOnce) {
    open("CCChargeRewardLayer", HasRecharged200);
    tapAt(FirstReward);
    expect({"Silver", "20000", "Red gem"});
    expect({"So far", "200"});  // the recharged gold
    tapAndWait("Claim");
    expect({"The reward is yours."});
    tapAndWait("Claim");
    EXPECT_EQ(stage.timesSent<Packet_C2S_PayActivityDrawReward>(), 1);
    EXPECT_EQ(silverWon(), 20000);
    tapAndWait("Back");
    tapAt(FirstReward);
    EXPECT_FALSE(stage.shows("Back"));  // The page of the claimed reward doesn't open again.
}

TEST_F(Gifts, ARechargeUnlocksARewardInTheOpenDialog) {
    open("CCChargeRewardLayer", HasRecharged200);
    arrives(Recharges5000);
    stage.run(0.5f);
    expect({"5200"});
    tapAt(SecondReward);
    tapAndWait("Claim");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_PayActivityDrawReward>());
}

TEST_F(Gifts, AClaimedRechargeRewardCannotBeOpenedAgainEvenIfItIsClosedBeforeTheReply) {
    open("CCChargeRewardLayer", HasRecharged200);
    tapAt(FirstReward);
    stage.moveServer(0.5);
    stage.tap("Claim");
    stage.run(0.1f);
    stage.tap("Back");
    stage.run(1.5f);
    tapAt(FirstReward);
    EXPECT_FALSE(stage.shows("Back"));  // a button on the page of the reward
}

TEST_F(Gifts, ARewardReopenedBeforeTheReplyCannotBeClaimedTwice) {
    open("CCChargeRewardLayer", HasRecharged200);
    tapAt(FirstReward);
    stage.moveServer(1);
    stage.tap("Claim");
    stage.run(0.1f);
    stage.tap("Back");
    stage.run(0.4f);
    stage.tap(FirstReward);
    stage.run(4);  // The reply arrives.
    tapAndWait("Claim");
    EXPECT_EQ(stage.timesSent<Packet_C2S_PayActivityDrawReward>(), 1);
}

TEST_F(Gifts, ClaimingARewardForASingleRechargeReducesTheClaimsLeft) {
    // The reward for 50 gold can't be claimed, the one for 200 gold three times, and the one for 1000 gold once.
    const Packet_S2C_ActivityPayReward rewards{.rewardText = R"({"50":["1x5"],"200":["1x7"],"1000":["2x9"]})",
                                               .claimText = "(x:200,3|1000,1)"};
    // To confirm a claim, the server sends back the same number as in the request.
    const std::string confirms = "send(S_2_C_ACTIVITY_PAY_REWARD_RECEIVE, u32(message:u32()))";
    open("CCChargeRewardLayerByOne", on(C_2_S_ACTIVITY_PAY_REWARD, sends(S_2_C_ACTIVITY_PAY_REWARD, rewards)) +
                                         on(C_2_S_ACTIVITY_PAY_REWARD_RECEIVE, confirms));
    expect({"x0", "x3", "x1"});
    const CCPoint rewardFor200 = SecondReward;
    tapAt(rewardFor200);
    tapAndWait("Claim");
    tapAndWait("Back");
    expect({"x0", "x2", "x1"});
    EXPECT_FALSE(stage.shows("x3"));
}

TEST_F(Gifts, TheRewardsForAStageOfTheFestivalAreShownAndGranted) {
    open("CCFestivalReward");
    expect({"Dragon halberd", "Gold*50", "Merit*2000"});
    tapAndWait("Take it");
    EXPECT_EQ(goldWon(), 50);
    EXPECT_FALSE(stage.shows("CCFestivalReward"));
}

TEST_F(Gifts, TheFestivalRewardForAStageNotYetReachedCannotBeTaken) {
    for (const int points : {299, 300}) {
        const Packet_S2C_FestivalActivityLoad state{.progress = points, .target = 300};
        open("CCFestivalReward", on(C_2_S_FESTIVAL_ACTIVITY_LOAD, sends(S_2_C_FESTIVAL_ACTIVITY_LOAD, state)));
        tapAndWait("Take it");
        EXPECT_EQ(stage.hasSent<Packet_C2S_FestivalActivityDrawReward>(), points == 300);
        closeScreens();
    }
}

TEST_F(Gifts, TheLastFestivalGiftCanBeOpenedOnlyOnce) {
    open("CCFetisvalDialog", "player.hub.giftsDrawn = 2");  // One gift is left.
    tapAndWait("Open");
    tapAndWait("Open");
    expect({"You receive 150 Merit"});  // the third gift
    EXPECT_EQ(stage.timesSent<Packet_C2S_DrawFestivalGift>(), 1);
}

TEST_F(Gifts, TheFestivalShowsItsNameAndThePlayersPointsAndGifts) {
    constexpr int32_t day = 86400, hour = 3600;
    const Packet_S2C_LoadFestivalInfo festival{
        .name = "Moon festival", .points = 340, .gifts = 3, .remaining = {2 * day + hour + 30}};
    open("CCFetisvalDialog", on(C_2_S_LOAD_FESTIVAL_INFO, sends(S_2_C_LOAD_FESTIVAL_INFO, festival)));
    expect({"Moon festival", "340", "3", "Left: 2 d"});
    EXPECT_TRUE(stage.mentions("1:00:"));  // one hour in addition to the two days
}

TEST_F(Gifts, TheFestivalsBonusesAreShownInWholePercent) {
    const Packet_S2C_LoadFestivalInfo festival{.bonuses = {0.29, 0, 0.125}};
    open("CCFetisvalDialog", on(C_2_S_LOAD_FESTIVAL_INFO, sends(S_2_C_LOAD_FESTIVAL_INFO, festival)));
    // As a floating-point number, 0.29 * 100 is a little less than 29. The screen must still show 29, but 12.5 as 12.
    expect({"29%", "12%"});
}

TEST_F(Gifts, EachDialogHasACloseButton) {
    for (const char* dialog : {"CCInvestmentDialog", "CCChargeRewardLayer", "CCLoginRewardDialog", "CCFestivalReward",
                               "CCGiftDrawDialog", "CCDiscountShopDialog", "CCSuperBusinessDialog"}) {
        open(dialog);
        tapAndWait(CloseDialog);
        EXPECT_FALSE(stage.shows(dialog)) << dialog;
    }
}

TEST_F(Gifts, AGiftCodeCanBeRedeemedOnlyOnce) {
    open("CCPlayerInfoDialog");
    const char* const giftCodes = "f127.png";
    tap(giftCodes);
    copy("WELCOME");  // the sample server gives 100 gold and 500 food for this code
    tap("Paste");
    expect({"The code has been pasted."});
    tap("Redeem");
    expect({"Gold: 100", "Food: 500"});
    tap("Redeem");
    expect({"You have used this code already."});
    EXPECT_EQ(goldWon(), 100);
}

// The message has room for 49 characters. The game cuts a longer code to 40.
TEST_F(Gifts, AGiftCodeOfMoreThan49CharactersIsCut) {
    open("CCGiftDrawDialog");
    for (const auto& [pasted, sent] : {std::pair{49u, 49}, {50u, 40}}) {
        copy(std::string(pasted, 'x'));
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
