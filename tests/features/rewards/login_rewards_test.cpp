// Tests the monthly sign-in, the rewards for time online, and the gifts for the first seven days.
#include "net/messages/login_rewards.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "engine/Clock.h"
#include "net/messages/activities.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/events.h"
#include "state/Activity.h"
#include "state/event_details.h"
#include "state/event_states.h"
#include "state/GlobelValue.h"
#include "support/lose.h"
#include "support/PlayerTest.h"

using namespace Protocol;

namespace {

// It is the 10th of a month. Day n brings n x 100 silver. The player has VIP level 3, which doubles the rewards of the
// first seven days. For the other days, he would need level 4.
// The server's settings have a list of rewards for each month. The key "210006" is June 2100.
struct MonthlySignIn : PlayerTest {
    // In `days`, each 'x' is a day on which the player has signed in. The first character is the first day of the
    // month.
    static uint32_t bits(std::string_view days) {
        uint32_t all = 0;
        for (size_t i = 0; i < days.size(); ++i) all |= uint32_t{days[i] == 'x'} << i;
        return all;
    }
    static std::string sendsMonth(std::string_view days, uint32_t today = 10) {
        return sends(S_2_C_LOAD_ACTIVITY_SIGN_INFO,
                     Packet_S2C_LoadActivitySignInfo{.year = 2100,
                                                     .month = 6,
                                                     .today = today,
                                                     .signedDays = bits(days),
                                                     .lastSignedDay = std::min(uint32_t(days.size()), today)});
    }
    // Replaces the server's reply when the player signs in. It contains all days on which he has signed in so far.
    static std::string onSignIn(std::string_view days, uint8_t result = 0) {
        const Packet_S2C_ActivitySignIn reply{.result = result, .signedDays = bits(days)};
        return on(C_2_S_ACTIVITY_SIGN_IN, sends(S_2_C_ACTIVITY_SIGN_IN, reply));
    }
    static constexpr uint8_t Refused = Packet_S2C_ActivitySignIn::Refused;
    // Values for `days`: the player has signed in on each day until yesterday, or until today.
    static constexpr char UntilYesterday[] = "xxxxxxxxx", UntilToday[] = "xxxxxxxxxx";

    // Opens the dialog. `changes` is a script, in which `sendSettings { … }` sends the settings with other values, and
    // `june` is the list of rewards.
    void enter(std::string_view days, const std::string& changes = "") {
        const std::string settings = R"(
            june = {}
            for day = 1, 30 do
                local vipForTwice = day > 7 and 4 or 3
                june[day] = { Silver, 100 * day, vipForTwice }
            end
            function sendSettings(others)
                local vipForMissedDays, goldForMissedDay, mostMissedDays = 3, 20, 3
                local all = { vipLv = vipForMissedDays, vipGold = goldForMissedDay, sginDay = mostMissedDays, ["210006"] = june }
                for key, value in pairs(others) do all[key] = value end
                send(S_2_C_ACTIVITY_INFO, u32(Activity.SignIn), i64(0), i64(0), text(1998, json(all)))
            end
            sendSettings {}
            )";
        open("CCSignInDialog", settings + on(C_2_S_LOAD_ACTIVITY_SIGN_INFO, sendsMonth(days)) + changes);
    }
};

TEST_F(MonthlySignIn, APlayerCanSignInOnlyOnceADay) {
    enter("xx-xx--x");
    expect({"Sign-in rewards of month 6", "Days signed in: 5"});
    stage.server(onSignIn("xx-xx--x-x"));  // the last x is today
    tap("Sign in");
    EXPECT_EQ(stage.lastSent<Packet_C2S_ActivitySignIn>().days, Packet_C2S_ActivitySignIn::Today);
    expect({"You have signed in!", "You receive Silver*1000", "Days signed in: 6"});
    stage.sent.clear();
    tap("Sign in");
    EXPECT_TRUE(stage.sent.empty());
}

TEST_F(MonthlySignIn, AtMostThreeMissedDaysCanBeBought) {
    enter("xx-------");  // seven are missed
    expect({"Missed: 3"});
}

TEST_F(MonthlySignIn, APlayerWhoBuysMissedDaysCanStillSignInForToday) {
    enter("xx--xxxxx");
    tap("Missed: 2");
    expect({"Pay 40 gold for 2 missed days?"});
    stage.server(onSignIn(UntilYesterday));
    tap("OK");
    EXPECT_EQ(stage.lastSent<Packet_C2S_ActivitySignIn>().days, Packet_C2S_ActivitySignIn::MissedDays);
    expect({"You receive Silver*600", "You receive Silver*800"});  // twice 300 and twice 400, for the days 3 and 4
    expect({"Missed: 0"});
    tap("Sign in");
    EXPECT_EQ(stage.lastSent<Packet_C2S_ActivitySignIn>().days, Packet_C2S_ActivitySignIn::Today);
}

TEST_F(MonthlySignIn, APlayerCannotSignInAgainIfTheBoughtDaysIncludeToday) {
    enter("xx--xxxxx", onSignIn(UntilToday));
    tap("Missed: 2");
    tap("OK");
    stage.sent.clear();
    tap("Sign in");
    EXPECT_TRUE(stage.sent.empty());
}

TEST_F(MonthlySignIn, TheDialogLoadsTheListOfRewardsIfItIsMissing) {
    stage.settle();  // until the game has loaded the list after the login
    GlobelValue::g_signInActivityRewardInfo.clear();
    open("CCSignInDialog");
    expect({"20000"});  // silver for the seventh day in the sample server's own list
}

// A new month may begin while the game is open.
TEST_F(MonthlySignIn, TheRewardsOfANewMonthAppearEvenIfTheServerSendsThemLate) {
    const std::string onlyMay = "sendSettings { ['210006'] = 5, ['210005'] = june } ";  // 5 isn't a list of rewards
    enter(UntilYesterday, onlyMay + "unanswered(C_2_S_ACTIVITY_INFO)");
    EXPECT_FALSE(stage.shows("1000"));  // the silver for today
    arrives("sendSettings {}");
    stage.run(0.1f);
    expect({"1000"});
    stage.server(onSignIn(UntilToday));
    tap("Sign in");
    expect({"You receive Silver*1000", "Days signed in: 10"});
}

TEST_F(MonthlySignIn, OnTheNextDayThePlayerCanSignInWithoutReopeningTheDialog) {
    enter(UntilToday);
    const uint32_t tomorrow = 11;
    stage.server(on(C_2_S_LOAD_ACTIVITY_SIGN_INFO, sendsMonth(UntilToday, tomorrow)));
    Clock::advance(20 * 3600);  // from nine in the morning to five. A new day begins at four.
    stage.run(2);
    tap("Sign in");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_ActivitySignIn>());
}

TEST_F(MonthlySignIn, TheNumberOfSignedDaysAppearsEvenIfTheReplyIsLate) {
    enter("", "unanswered(C_2_S_LOAD_ACTIVITY_SIGN_INFO)");
    stage.run(Timeout);
    arrives(sendsMonth("xx"));
    stage.run(0.1f);
    expect({"Days signed in: 2"});
}

TEST_F(MonthlySignIn, BuyingMissedDaysNeedsGoldAndVipLevel3) {
    enter("xx--xxxxx");
    GlobelValue::charInfo.gold = 39;  // each day costs 20
    tap("Missed: 2");
    tap("OK");
    expect({"You do not have enough gold."});
    GlobelValue::charInfo.vipLevel = 2;
    tap("Missed: 2");
    expect({"Missed days can be made up from VIP level 3 on."});
    EXPECT_FALSE(stage.hasSent<Packet_C2S_ActivitySignIn>());
    GlobelValue::charInfo.gold = 40;
    GlobelValue::charInfo.vipLevel = 3;
    tap("Missed: 2"), tap("OK");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_ActivitySignIn>());
}

TEST_F(MonthlySignIn, ARefusedSignInShowsNoReward) {
    enter("xx--xxxxx", onSignIn("xx--xxxxx", Refused));
    tap("Sign in");
    expect({"You cannot sign in now.", "Days signed in: 7"});
    for (const std::string& text : stage.texts()) EXPECT_FALSE(text.starts_with("You receive")) << text;
}

TEST_F(MonthlySignIn, MissedDaysCannotBeBoughtAgainBeforeTheReply) {
    enter("xx---xxxx", "unanswered(C_2_S_ACTIVITY_SIGN_IN)");
    const char* const question = "Pay 60 gold for 3 missed days?";
    tap("Missed: 3");
    expect({question});
    tap("OK");
    tap("Missed: 3");
    EXPECT_FALSE(stage.shows(question));
}

TEST_F(MonthlySignIn, SigningInForTodayCanBeTriedAgainIfTheServerDoesNotReply) {
    enter(UntilYesterday, "unanswered(C_2_S_ACTIVITY_SIGN_IN)");
    tap("Sign in");
    stage.run(Timeout);
    stage.sent.clear();
    tap("Sign in");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_ActivitySignIn>());
}

TEST_F(MonthlySignIn, APlayerWhoBuysMissedDaysAfterAnIgnoredSignInCanStillSignInForToday) {
    enter("xx--xxxxx", "unanswered(C_2_S_ACTIVITY_SIGN_IN)");
    tap("Sign in");
    stage.run(Timeout);
    stage.server(onSignIn(UntilYesterday));
    tap("Missed: 2");
    tap("OK");
    stage.sent.clear();
    tap("Sign in");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_ActivitySignIn>());
}

// The server has counted the first request, although its reply got lost. So it refuses the second one.
TEST_F(MonthlySignIn, ARefusalWithTodaysDateEndsTheSigningIn) {
    enter(UntilYesterday, onSignIn(UntilToday, Refused));
    tap("Sign in");
    stage.sent.clear();
    tap("Sign in");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_ActivitySignIn>());
}

TEST_F(MonthlySignIn, BoughtMissedDaysAreShownAsSignedInEvenIfTheReplyIsLost) {
    enter("xx--xxxxx");
    loseReply(stage, S_2_C_ACTIVITY_SIGN_IN);
    tap("Missed: 2");
    tap("OK");
    stage.server(on(C_2_S_LOAD_ACTIVITY_SIGN_INFO, sendsMonth(UntilYesterday)));
    stage.run(Timeout);
    expect({"Missed: 0", "Days signed in: 9"});
}

TEST_F(MonthlySignIn, TheDialogOpensEvenIfTheListOfRewardsIsMissing) {
    const std::string withoutList = "sendSettings { ['210006'] = 5 } ";
    enter("xx", withoutList + "unanswered(C_2_S_ACTIVITY_INFO)");
    expect({"Days signed in: 0"});  // the dialog only counts days with a reward
}

TEST_F(MonthlySignIn, TheDialogOpensEvenIfTheListOfRewardsIsLongerThanAnyMonth) {
    enter(std::string(32, 'x'), "for day = 31, 40 do june[day] = june[1] end sendSettings {}");
    expect({"Days signed in: 32", "Missed: 0"});  // the server's message has room for 32 days
}

struct OnlineRewards : PlayerTest {
    static std::string sendsStage(uint32_t minutes, uint32_t secondsPassed) {
        const Packet_S2C_OnlineRewardStatus stage{.minutes = minutes, .secondsPassed = secondsPassed};
        return sends(S_2_C_ONLINE_REWARD_STATUS, stage);
    }
    static constexpr uint32_t WaitIsOver = 30 * 60, FiveSecondsLeft = WaitIsOver - 5;  // seconds that have passed
    static constexpr char FiftyGoldAfter30Minutes[] = R"({"30": {"2": [50, 0]}})";
    // Opens the rewards for time online. The current stage lasts 30 minutes. `stages` is JSON, and contains the rewards
    // of each stage by its length in minutes. The keys of the rewards are their types: 2 is gold
    // (state/RewardTypes.inc). "[50, 0]" is an amount of 50. "[50, 1]" is 50 for each level of the main building,
    // here 12.
    void enter(const std::string& stages, uint32_t secondsPassed) {
        GlobelValue::buildings[0]->level = 12;
        arrives(sends(S_2_C_ACTIVITY_INFO, Packet_S2C_ActivityInfo{.type = Activity::OnlineRewards, .text = stages}) +
                sendsStage(30, secondsPassed));
        open("CCOnlineRewardDialog");
    }
    // From now on, the server accepts a claim. Its reply contains the waiting time for the next reward.
    void acceptClaims(uint32_t minutesToNextReward = 60) {
        stage.server(on(C_2_S_DRAW_ONLINE_REWARD,
                        "send(S_2_C_DRAW_ONLINE_REWARD, u32(" + std::to_string(minutesToNextReward) + "))"));
    }
};

TEST_F(OnlineRewards, ARewardCanBeTakenOnlyAfterItsWaitingTime) {
    enter(FiftyGoldAfter30Minutes, FiveSecondsLeft);
    expect({"Gold*50"});
    tap("Take it");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_DrawOnlineReward>());
    stage.run(6);
    tap("Take it");
    EXPECT_TRUE(stage.hasSent<Packet_C2S_DrawOnlineReward>());
}

TEST_F(OnlineRewards, AfterAClaimTheWaitForTheNextRewardBegins) {
    enter(FiftyGoldAfter30Minutes, WaitIsOver);
    const uint32_t minutesToNextReward = 60;
    acceptClaims(minutesToNextReward);
    tap("Take it");
    expect({"The reward is yours!"});
    EXPECT_NEAR(GlobelValue::onlineRewardStatus.left(), minutesToNextReward * 60, 1);
    stage.run(0.2f);
    EXPECT_FALSE(stage.shows("CCOnlineRewardDialog"));  // an accepted claim closes the dialog
}

TEST_F(OnlineRewards, RewardsShowNameAndAmountInEachFormatThatTheServerUses) {
    const std::pair<std::string, const char*> formats[] = {
        {R"("2": [50, 1])", "Gold*600"},          // 50 for each of the 12 levels
        {R"("6": [18, 3])", "Jade stone*1"},      // item 18. There is always one, whatever the second number.
        {R"("10": [[7, 0], [8, 0]])", "Food*7"},  // two amounts of the same type
        {R"("10": [[7, 0], [8, 0]])", "Food*8"},
        {R"("15": {"id": 9})", "Purple jade*9"},  // the amount of a type without ids
        {R"("24": {"id": 1})", "Oak beam*1"}};    // material 1
    for (const auto& [reward, caption] : formats) {
        enter(R"({"30": {)" + reward + "}}", 0);
        // `expect` ignores some of these captions, because the middle of their wide boxes is outside the screen.
        EXPECT_EQ(std::ranges::count(stage.texts(), caption), 1) << caption;
        tap(CloseDialog);
    }
}

TEST_F(OnlineRewards, InvalidRewardsAreLeftOut) {
    for (const char* stages : {"much", R"({"30": 5})", R"({"30": {"2": [], "3": "much", "6": {"count": 1}}})"}) {
        enter(stages, 0);
        expect({"Gifts for staying online"});  // the title of the dialog
        for (const std::string& text : stage.texts())
            EXPECT_EQ(text.find('*'), std::string::npos) << text;  // a reward looks like "Gold*50"
        tap(CloseDialog);
    }
}

TEST_F(OnlineRewards, TheDialogLoadsTheListOfRewardsIfItIsMissing) {
    stage.settle();  // until the game has loaded the list after the login
    GlobelValue::s_onlineRewardActivityInfo = {};
    open("CCOnlineRewardDialog", sendsStage(30, 0));
    stage.run(0.3f);
    expect({"Gold*20"});  // the reward for 30 minutes in the sample server's own list
}

// On the server, the waiting time may end a moment later. Until then, the server doesn't answer a claim.
TEST_F(OnlineRewards, ThePlayerCanRepeatAClaimThatTheServerHasIgnored) {
    enter(FiftyGoldAfter30Minutes, WaitIsOver);
    stage.server("unanswered(C_2_S_DRAW_ONLINE_REWARD)");
    tap("Take it");
    acceptClaims();
    tap("Take it");
    expect({"The reward is yours!"});
}

TEST_F(OnlineRewards, TheOpenDialogShowsTheNextRewardWhenTheServerAnnouncesIt) {
    const char* const oneGoldAfter5MinutesAnd50After30 = R"({"5": {"2": [1, 0]}, "30": {"2": [50, 0]}})";
    enter(oneGoldAfter5MinutesAnd50After30, WaitIsOver);
    expect({"Gold*50"});
    arrives(sendsStage(5, 0));  // after the last reward, the first one follows again
    stage.run(0.1f);
    expect({"Gold*1"});
    tap("Take it");
    EXPECT_FALSE(stage.hasSent<Packet_C2S_DrawOnlineReward>()) << "its five minutes have only begun";
}

struct SevenDayGifts : PlayerTest {
    // `days` are the days that the player has reached.
    void enter(const List<SevenDaysLoginRewardInfo, int16_t>& days) {
        arrives(sends(S_2_C_SEVEN_DAYS_LOGIN_REWARD_INFO, Packet_S2C_SevenDaysLoginRewardInfo{days}));
        open("CCSevenLoginDialog");
    }
    auto count(const char* text) { return std::ranges::count(stage.texts(), text); }
    static constexpr CCPoint FirstDaysSilver{125, 195};
    static inline const std::string acceptsDay3 =
        on(C_2_S_GET_SEVEN_DAYS_LOGIN_REWARD,
           sends(S_2_C_GET_SEVEN_DAYS_LOGIN_REWARD, Packet_S2C_GetSevenDaysLoginReward{.day = 3}));
};

TEST_F(SevenDayGifts, TakingAGiftMarksItAsTaken) {
    enter({{.day = 1, .isTaken = 1}, {.day = 2, .isTaken = 1}, {.day = 3}});
    EXPECT_EQ(count("Taken"), 2);
    EXPECT_EQ(count("Take"), 1);
    EXPECT_EQ(count("Not yet"), 4);
    stage.server(acceptsDay3);
    tap("Take");
    expect({"You receive Training order*1。"});  // the sentence ends with a Chinese full stop
    EXPECT_EQ(count("Taken"), 3);
    EXPECT_EQ(count("Take"), 0);
}

TEST_F(SevenDayGifts, AGiftCannotBeTakenTwice) {
    enter({{.day = 1, .isTaken = 1}, {.day = 2, .isTaken = 1}, {.day = 3}});
    stage.server(acceptsDay3);
    const CCPoint button = stage.placeOf("Take");
    tap(button);
    tap(button);
    EXPECT_EQ(stage.lastSent<Packet_C2S_GetSevenDaysLoginReward>().day, 3u);
    EXPECT_EQ(stage.timesSent<Packet_C2S_GetSevenDaysLoginReward>(), 1);
}

TEST_F(SevenDayGifts, OnTheSecondDayASecondGiftIsOffered) {
    open("CCSevenLoginDialog");  // the player has already taken the gift of the first day
    EXPECT_EQ(count("Taken"), 1);
    EXPECT_EQ(count("Take"), 1);
}

TEST_F(SevenDayGifts, HoldingAFingerOnAGiftDescribesIt) {
    enter({});
    const CCPoint trainingOrder{125, 25}, general{75, 330};
    const std::pair<CCPoint, const char*> gifts[] = {
        {FirstDaysSilver, "Silver*30000"}, {trainingOrder, "Merchants pay well for it."}, {general, "Archer"}};
    for (const auto& [at, description] : gifts) {
        stage.touchDown(at);
        stage.run(0.1f);
        EXPECT_TRUE(stage.shows(description)) << description;
        stage.touchUp(at);
        stage.run(0.1f);
        EXPECT_FALSE(stage.shows(description)) << description;
    }
}

TEST_F(SevenDayGifts, TheNameOfAGiftClosesWithTheDialogEvenIfAFingerStillRestsOnTheGift) {
    enter({});
    stage.touchDown(FirstDaysSilver);
    stage.run(0.1f);
    expect({"Silver*30000"});
    const CCPoint close = stage.placeOf(CloseDialog);
    const int secondFinger = 1;
    stage.touchDown(close, secondFinger);
    stage.touchUp(close, secondFinger);
    EXPECT_FALSE(stage.shows("CCSevenLoginDialog"));
    EXPECT_FALSE(stage.shows("Silver*30000"));
}

}  // namespace
