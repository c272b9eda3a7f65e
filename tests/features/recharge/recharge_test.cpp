// Tests the different ways to pay, and the month cards.

#include "state/recharge.h"

#include <algorithm>
#include <filesystem>

#include "app/CCGameSysTools.h"
#include "app/Settings.h"
#include "engine/Clock.h"
#include "engine/Files.h"
#include "features/recharge/CCRechargeManage.h"
#include "features/recharge/OrderLink.h"
#include "features/recharge/PayChannel.h"
#include "features/recharge/PayMobile.h"
#include "net/messages/activities.h"
#include "net/messages/character.h"
#include "net/MyThread.h"
#include "net/Until.h"
#include "state/event_details.h"
#include "state/GameUserData.h"
#include "state/GlobelValue.h"
#include "state/web.h"
#include "support/BadWeb.h"
#include "support/PlayerTest.h"
#include "web/UserHttp.h"

namespace {

using namespace Protocol;
namespace G = GlobelValue;

// `s_isUserOurPay_to_OtherSDKState` is 1 if the game first asks the player whether he wants to pay. With any other
// value, it opens the payment service of the app store at once.
//
// The phone's application names the ways to pay in its answer to "getChanelPlatFormPay". This is one word, like
// "webpay", or a list with four fields for each way. The first field is the caption of its button.
//
// The game remembers the player's account on each server, even from earlier tests. If a test needs the request for the
// account, it uses another `SERVER_ID`.
struct Paying : VeteranTest {
    Paying() {
        GameUserData::s_vornId = "77";
        GameUserData::s_loginname = MyThread::username = "veteran";
        GameUserData::s_serverInfo = GameServerInfo{{"1"}};
        MyThread::SERVER_ID = "1";
        G::current_chanel_flag = "vorn";
        G::s_isUserOurPay_to_OtherSDKState = 1;
        stage.device.answers["getVornId"] = "known";
    }
    ~Paying() override {
        G::s_isUserOurPay_to_OtherSDKState = 0;
        PayMobile::szcardid = PayMobile::szcardpw = PayMobile::szcardamount = "";
    }

    void pay(const char* mode, const Purchase& purchase = {}) {
        stage.device.calls.clear();
        stage.device.answers["getChanelPlatFormPay"] = mode;
        CCRechargeManage::recharge(purchase);
        stage.run(0.3f);
        tap("OK");
    }
    std::vector<std::string> links() const {
        std::vector<std::string> all;
        for (const std::string& call : stage.device.calls)
            if (call.starts_with("toPay(")) all.push_back(call.substr(6, call.size() - 7));
        return all;
    }
    // Opens the link like a browser. Returns how much gold the player has received.
    uint32_t follow(const std::string& link, std::vector<std::string> headers = {}) {
        const uint32_t before = G::charInfo.gold;
        Transfer::start({"GET", link, std::move(headers), ""}, [](const WebReply&) {});
        stage.run(0.3f);
        return G::charInfo.gold - before;
    }
    // Carries out the orders that the game has passed to the phone's application.
    void carryOutOrders() {
        for (const std::string& link : links()) follow(link);
        const struct {
            std::string call;
            size_t server, login, amount, type;  // the places of the arguments; 9 if the call has no such argument
        } services[] = {{"payFromSdk(", 1, 2, 5, 4},
                        {"openPaySdk(", 1, 0, 3, 4},
                        {"useOtherPaySDK(", 1, 2, 9, 9},
                        {"pay_tamselSdk(", 1, 0, 9, 9}};
        const auto calls = std::exchange(stage.device.calls, {});
        for (const std::string& call : calls)
            for (const auto& service : services) {
                if (!call.starts_with(service.call)) continue;
                auto values = CCDataTools::mySplit(CCDataTools::trim(call.substr(service.call.size())), ',');
                values.back().pop_back();  // the bracket
                values.resize(10, "0");
                const std::string &server = values[service.server], &login = values[service.login],
                                  &amount = values[service.amount], &type = values[service.type];
                const std::string sign = CCGameSysTools::getMD5String(server + login + amount + type +
                                                                      Settings::get("card_pay_signing_key"));
                follow(Settings::get("web_pay_address") + "/channel/pay?server_id=" + server + "&login_name=" + login +
                       "&amount=" + amount + "&paytype=" + type + "&sign=" + sign);
            }
    }
    void typeCard(const char* number, const char* password) {
        const CCPoint numberField{430, 265}, passwordField{430, 215};
        stage.tap(numberField);
        stage.type(number);
        stage.tap(passwordField);
        stage.type(password);
    }
    // How often the game has requested the daily reward of a month card
    int claims() const { return stage.timesSent(C_2_S_MONTH_CARD_DRAW_REWARD); }
    // Tells the game when the player's month cards end, in seconds from now. He has never bought those without a time.
    static std::string sendsCards(std::optional<int> first, std::optional<int> second = {}) {
        const auto end = [](std::optional<int> left) { return left ? int32_t(Clock::now() + *left) : 0; };
        const Packet_S2C_MonthCardInfo cards{.endTime1 = end(first), .endTime2 = end(second)};
        return sends(S_2_C_MONTH_CARD_INFO, cards) + " ";
    }
    static constexpr int Day = 86400;
    static constexpr CCPoint Submit{400, 55}, AmountBox{430, 315}, LeftCard{230, 65}, RightCard{570, 65};
};

TEST_F(Paying, TheAppStoresPaymentOpensWithoutAConfirmationDialog) {
    G::s_isUserOurPay_to_OtherSDKState = 2;
    CCRechargeManage::recharge();
    EXPECT_FALSE(stage.shows("CCOKDialog"));
    EXPECT_TRUE(stage.device.wasCalled("payFromSdk(77, 1, veteran, veteran, 0, 0)"));
}

TEST_F(Paying, EachPaymentServiceReceivesAccountAndServerInItsOwnFormat) {
    stage.server("page('/mobilepay/logincheck', function() return { status = 1, data = 'asked' } end)");
    MyThread::SERVER_ID = "6";
    GameUserData::s_serverInfo = GameServerInfo{{"12"}};
    const struct {
        const char *mode, *channel;
        Purchase purchase;
        const char* call;
    } cases[] = {
        {"other_sdk", "tamselSdk", {}, "pay_tamselSdk(veteran, 6, veteran)"},
        {"other_sdk", "zarvotg", {}, "useOtherPaySDK(known, 6, veteran)"},
        {"other_sdk", "vorn", {.asksWebForAccount = true}, "useOtherPaySDK(asked, 6, veteran)"},
        {"webpay", "KEPdumalzarvo", {}, "openPaySdk(veteran,12,veteran)"},
        {"", "zarvotg", {.monthCardType = 2, .price = 68}, "openPaySdk(veteran,12,veteran,68,2)"},
    };
    for (const auto& [mode, channel, purchase, call] : cases) {
        G::current_chanel_flag = channel;
        pay(mode, purchase);
        EXPECT_TRUE(stage.device.wasCalled(call)) << call;
        EXPECT_TRUE(links().empty()) << call;
    }
}

TEST_F(Paying, AGuestPaysUnderHisLoginNameBecauseHeHasNoAccount) {
    stage.server("page('/mobilepay/logincheck', function() return { status = 1, data = '' } end)");
    pay("other_sdk", {.asksWebForAccount = true});
    EXPECT_TRUE(stage.device.wasCalled("useOtherPaySDK(veteran, 1, veteran)"));
}

TEST_F(Paying, MonthCardsCanBeBoughtOnlyWithPaymentMethodsThatDeliverThem) {
    const char* const choice = "Link,9,0,web,Card,0,1,szfmobile,Wallet,3,1,alimobile";
    const struct {
        const char *mode, *channel, *choice;
        uint32_t gold;
        bool sellsMonthCards;
    } ways[] = {
        {"the app store's service", "vorn", "", 1000, true},
        {"webpay", "vorn", "", 1000, true},
        {"other_sdk", "vorn", "", 1000, false},
        {"other_sdk", "tamselSdk", "", 1000, false},
        {"webpay", "zarvotg", "", 1000, true},
        {choice, "vorn", "Link", 1000, true},
        {choice, "tandro", "Link", 1000, true},
        {choice, "vorn", "Card", 300, false},
        {choice, "vorn", "Wallet", 300, false},
        {"Card,0,1,szfmobile", "vorn", "Card", 300, false},
    };
    const struct {
        CCPoint button;
        uint32_t gold;
    } monthCards[] = {{LeftCard, 300}, {RightCard, 680}};
    int cards = 0;
    for (const auto& way : ways) {
        SCOPED_TRACE(way.mode + std::string(" ") + way.channel + " " + way.choice);
        const bool asksFirst = way.mode != ways[0].mode;
        G::s_isUserOurPay_to_OtherSDKState = asksFirst;
        G::current_chanel_flag = way.channel;
        stage.device.answers["getChanelPlatFormPay"] = way.mode;
        // Chooses the way to pay, if the game offers it, and fills in the form. Returns the gold that the player gets.
        const auto pay = [&] {
            const uint32_t before = G::charInfo.gold;
            if (asksFirst) tap("OK");
            if (*way.choice && stage.shows(way.choice)) tap(way.choice);
            if (stage.shows("Card number")) typeCard(std::to_string(++cards).c_str(), "secret");
            if (stage.shows("PayMobile")) tap(Submit), tap(CloseDialog);
            if (stage.shows("PayChannel")) tap(CloseDialog);
            carryOutOrders();
            return G::charInfo.gold - before;
        };
        CCRechargeManage::recharge();
        stage.run(0.3f);
        EXPECT_EQ(pay(), way.gold);

        for (const auto& card : monthCards) {
            arrives("player.monthCards = { { ends = 0 }, { ends = 0 } } " + sendsCards({}));
            open("CCMonthCardDialog");
            tap(card.button);
            tap("OK");
            EXPECT_EQ(pay(), way.sellsMonthCards ? card.gold : 0);
            EXPECT_EQ(CCRechargeManage::monthCardLeft(1) > 0, way.sellsMonthCards && card.gold == 300);
            EXPECT_EQ(CCRechargeManage::monthCardLeft(2) > 0, way.sellsMonthCards && card.gold == 680);
            if (stage.shows("CCMonthCardDialog")) tap(CloseDialog);
            stage.run(2);
        }
    }
}

// The connection breaks while the game still asks for the account, and the player logs in again as somebody else.
TEST_F(Paying, AnUnfinishedPaymentIsDroppedWhenAnotherPlayerLogsIn) {
    stage.device.answers["getChanelPlatFormPay"] = "other_sdk";
    const auto pressRecharge = [this] {
        CCRechargeManage::recharge({.asksWebForAccount = true});
        stage.run(0.3f);
        const CCPoint ok = stage.placeOf("OK");
        stage.touchDown(ok), stage.touchUp(ok);
    };
    MyThread::SERVER_ID = "8";
    pressRecharge();
    CCDirector::shared().purge();  // closes all screens
    CCDirector::shared().runScene(make<CCScene>());
    MyThread::username = "newcomer";
    stage.frame();
    pressRecharge();
    stage.run(1);
    std::vector<std::string> orders;
    for (const std::string& call : stage.device.calls)
        if (call.starts_with("useOtherPaySDK(")) orders.push_back(call);
    EXPECT_EQ(orders, std::vector<std::string>{"useOtherPaySDK(newcomer, 8, newcomer)"});
}

TEST_F(Paying, TheLinkToThePaymentPageIsSignedBeforeItsValuesAreEscaped) {
    GameUserData::s_vornId = "a/b c";
    MyThread::SERVER_ID = "5";
    const std::string time = std::to_string(Clock::now());
    pay("webpay");
    const std::string sign = CCGameSysTools::getMD5String("a/b cveteranveterankep1" + time + "vornandroid" +
                                                          Settings::get("web_pay_signing_key"));
    ASSERT_EQ(links(), std::vector{Settings::get("web_pay_address") +
                                   "/Mobpay/index/serverid/1/gameid/kep/username/a%2Fb%20c/login_name/veteran"
                                   "/role_name/veteran/agent/vorn/client/android/time/" +
                                   time + "/sign/" + sign});
    EXPECT_EQ(follow(links()[0]), 1000u);
    EXPECT_EQ(G::accinfo.vipLevel, 10);
}

TEST_F(Paying, PaymentLinksContainAccountAmountAndSignature) {
    stage.device.answers["getVornPw"] = "p&w!";
    const auto link = [](const std::string& agent, const std::string& rest, const std::string& words) {
        return Settings::get("web_pay_address") + "/mobilepay/order?agent=" + agent + "&game=kep&server_id=1" + rest +
               "&sign=" + CCGameSysTools::getMD5String(agent + "kep1" + words + Settings::get("card_pay_signing_key"));
    };
    EXPECT_EQ(OrderLink::ofChannel("", "9", -1),
              link("vorn", "&username=veteran&login_name=veteran&amount=100&paytype=vorn&cardtype=9",
                   "veteranveteran100vorn9") +
                  "&month_card_type=-1");
    EXPECT_EQ(
        OrderLink::ofAmount("30", "alimobile"),
        link("vorn", "&username=veteran&login_name=veteran&amount=30&paytype=alimobile", "veteranveteran30alimobile"));
    G::current_chanel_flag = "tandro";
    const std::string withPassword =
        link("tandro", "&username=77&login_name=veteran&amount=100&paytype=tandro&cardtype=9&privatefield=p%26w!",
             "77veteran100tandro9p&w!");
    EXPECT_EQ(OrderLink::ofChannel("77", "9", -1), withPassword);
    EXPECT_EQ(OrderLink::ofChannel("77", "9", 2), withPassword + "&month_card_type=2");
    EXPECT_EQ(follow(withPassword), 1000u);
}

// If the connection breaks before the answer, Java's web client may repeat the request by itself. The order number is
// then the same, and the player must get the gold only once.
TEST_F(Paying, APaymentWithARepeatedOrderNumberBringsGoldOnlyOnce) {
    const std::string link = OrderLink::ofAmount("30", "alimobile");
    EXPECT_EQ(follow(link, {"Order: 1"}), 300u);
    EXPECT_EQ(follow(link, {"Order: 1"}), 0u);
    EXPECT_EQ(follow(link, {"Order: 2"}), 300u);
}

TEST_F(Paying, APhoneCardCannotPayTwiceEvenAfterTheSampleServerRestarts) {
    const auto payByCard = [this](const std::string& server) {
        const uint32_t gold = G::charInfo.gold;
        int32_t result = -1;
        UserHttp::payMobile(server, "veteran", "veteran", "30", 0, "1234", "secret",
                            [&](int32_t code) { result = code; });
        stage.run(0.3f);
        EXPECT_EQ(result == UserHttp::Done, G::charInfo.gold == gold + 300);
        return result;
    };
    EXPECT_EQ(payByCard("2"), UserHttp::Failed);  // he has no role there
    EXPECT_EQ(payByCard("1"), UserHttp::Done);
    stage.restartServer();
    enter("veteran");
    EXPECT_EQ(payByCard("1"), UserHttp::Failed);
}

TEST_F(Paying, ADoubleTapOnAPaymentMethodOpensOnlyOneLink) {
    stage.server("page('/mobilepay/amountlist', function() return '', {}, -1 end)");
    MyThread::SERVER_ID = "7";
    pay("Link,9,0,web,Card,0,1,lost,Idle,1,2,x,Half,1");  // the last way to pay is incomplete
    EXPECT_FALSE(stage.shows("Half"));
    tap("Idle");
    tap("Card");
    EXPECT_FALSE(stage.shows("PayMobile"));
    const CCPoint link = stage.placeOf("Link");
    for (int i = 0; i < 2; ++i) stage.touchDown(link), stage.touchUp(link);
    stage.run(0.3f);
    EXPECT_FALSE(stage.shows("PayChannel"));
    EXPECT_EQ(links().size(), 1u);
}

TEST_F(Paying, ADoubleTapSubmitsAPhoneCardOnlyOnce) {
    pay("Card,0,1,szfmobile");
    tap("Card");
    stage.tap(Submit);
    expect({"Please enter the card number", "30 coins : 300 gold"});
    stage.tap(AmountBox);
    tap("50 coins : 500 gold");
    EXPECT_FALSE(stage.shows("PayList1"));
    typeCard("12&34", "secret");
    const uint32_t gold = G::charInfo.gold;
    stage.asked.clear();
    for (int i = 0; i < 2; ++i) stage.touchDown(Submit), stage.touchUp(Submit);
    stage.run(0.3f);
    EXPECT_EQ(stage.asked.size(), 1u);
    EXPECT_EQ(G::charInfo.gold, gold + 500);
    expect({"Bought"});

    tap(CloseDialog);
    open("PayMobile");
    expect({"12&34", "******", "50 coins : 500 gold"});
    stage.tap(Submit);
    stage.run(0.3f);
    expect({"The order was not accepted"});
}

// The answer to the first try gets lost, or the player closes the game before it comes.
TEST_F(Paying, AfterALostReplyTheNextTryWarnsThatThePhoneCardMayBeUsedUp) {
    const std::string storage = testing::TempDir() + "cards/";
    std::filesystem::create_directories(storage);
    Files::setStorage(storage);
    const auto submit = [&](const char* number) {
        PayMobile::szcardid = PayMobile::szcardpw = "";  // the game starts anew
        addToScene(make<PayMobile>(0, "[30,300]"));
        typeCard(number, "secret");
        const uint32_t gold = G::charInfo.gold;
        tap(Submit);
        stage.run(2);
        return G::charInfo.gold - gold;
    };
    const char* const used = "This card may have been used. Check your gold.";
    {
        const BadWeb lost("/mobilepay/order", BadWeb::Silence);
        EXPECT_EQ(submit("1234567"), 300u);
        EXPECT_FALSE(stage.shows("The order was not accepted"));
    }
    EXPECT_EQ(submit("1234567"), 0u);
    expect({used});
    {
        const BadWeb lost("/mobilepay/order", BadWeb::Silence);
        std::filesystem::create_directory(storage + "sentcards.part");  // the disk is full
        EXPECT_EQ(submit("7654321"), 300u);
    }
    EXPECT_EQ(submit("7654321"), 0u);
    EXPECT_FALSE(stage.shows("The order was not accepted"));
    std::filesystem::remove(storage + "sentcards.part");
    // Cards that the service has clearly refused are not remembered.
    for (int i = 0; i < 2; ++i) {
        submit("0000777");
        expect({"The order was not accepted"});
    }
    const std::string saved = Files::readAt(storage + "sentcards").value_or("");
    EXPECT_FALSE(saved.empty());
    EXPECT_EQ(saved.find("1234567"), std::string::npos);
    Files::setStorage("");
    std::filesystem::remove_all(storage);
}

TEST_F(Paying, TheSuccessMessageForAPhoneCardAppearsEvenIfItsFormIsClosed) {
    CCNode* form = addToScene(make<PayMobile>(0, "[30,300]"));
    typeCard("12345", "secret");
    stage.touchDown(Submit), stage.touchUp(Submit);
    form->removeFromParent();
    stage.run(0.3f);
    expect({"Bought"});
}

TEST_F(Paying, PayingByWalletOpensALinkForTheShownAmount) {
    addToScene(make<PayMobile>(3, "no list, 30, 300"));
    stage.tap(Submit);
    EXPECT_TRUE(links().empty());
    tap(CloseDialog);
    addToScene(make<PayMobile>(3, R"({"a":1,"data":[{"rmb":"20","gold":"200"},{"rmb":"9"}]})"));
    expect({"20 coins : 200 gold"});
    EXPECT_FALSE(stage.shows("Card number"));
    stage.tap(AmountBox);
    stage.run(0.1f);
    stage.tap(Submit);  // closes the open list, and also sends the order
    EXPECT_FALSE(stage.shows("PayList1"));
    ASSERT_EQ(links().size(), 1u);
    EXPECT_EQ(follow(links()[0]), 200u);
}

TEST_F(Paying, AfterAnEmptyReplyTheAmountsToPayAreRequestedAgain) {
    for (const char* amounts : {"", "[30,300]"}) {
        stage.server("page('/mobilepay/amountlist', function() return '" + std::string(amounts) + "' end)");
        pay("Card,0,1,emptied");
        const CCPoint card = stage.placeOf("Card");
        stage.touchDown(card), stage.touchUp(card);
        EXPECT_TRUE(stage.shows("CCProgress"));
        stage.run(0.3f);
        EXPECT_FALSE(stage.shows("CCProgress"));
        EXPECT_EQ(stage.shows("30 coins : 300 gold"), *amounts != 0);
        tap(CloseDialog);
    }
}

TEST_F(Paying, SeveralQuickTapsPlaceOnlyOneOrder) {
    const auto keepTapping = [&](CCPoint at) {
        for (const float pause : {0.1f, 0.2f, 0.6f, 0.1f}) stage.touchDown(at), stage.touchUp(at), stage.run(pause);
    };
    addToScene(make<PayMobile>(3, "[30,300]"));
    keepTapping(Submit);
    EXPECT_EQ(links().size(), 1u);
    tap(CloseDialog);

    addToScene(make<PayMobile>(0, "[30,300]"));
    typeCard("1234", "secret");
    keepTapping(Submit);
    expect({"Bought"});
    tap(CloseDialog);

    G::s_isUserOurPay_to_OtherSDKState = 0;
    open("CVIPPay");
    keepTapping(stage.placeOf("Recharge"));
    EXPECT_EQ(std::ranges::count(stage.device.calls, "payFromSdk(77, 1, veteran, veteran, 0, 0)"), 1);
}

TEST_F(Paying, TapsWhileAPaymentServiceOpensDoNotOrderAgain) {
    int orders = 0;
    const auto answerSlowly = [&orders](const Java::Call& call) -> std::optional<Java::Value> {
        if (call.method == "getChanelPlatFormPay") return std::string("webpay");
        if (call.method != "payFromSdk" && call.method != "toPay") return std::nullopt;
        ++orders;
        Clock::advance(3);
        return Java::Value();
    };
    addToScene(make<PayMobile>(3, "[30,300]"));
    Java::answerWith(answerSlowly);
    for (int i = 0; i < 3; ++i) stage.touchDown(Submit), stage.touchUp(Submit);
    EXPECT_EQ(orders, 1);

    CCRechargeManage::recharge();
    stage.run(0.5f);
    const CCPoint ok = stage.placeOf("OK");
    for (int i = 0; i < 3; ++i) stage.touchDown(ok), stage.touchUp(ok), CCRechargeManage::recharge();
    EXPECT_EQ(orders, 2);

    G::s_isUserOurPay_to_OtherSDKState = 0;
    for (int i = 0; i < 3; ++i) CCRechargeManage::recharge();
    EXPECT_EQ(orders, 3);
}

TEST_F(Paying, ADoubleTapClaimsAMonthCardsDailyRewardOnce) {
    stage.device.answers["getChanelPlatFormPay"] = "webpay";
    open("CCMonthCardDialog");
    stage.tap(RightCard);
    expect({"Buy the golden card for 68 coins?"});
    tap("OK");
    tap("OK");
    EXPECT_FALSE(stage.shows("CCMonthCardDialog"));
    ASSERT_EQ(links().size(), 1u);
    EXPECT_TRUE(links()[0].ends_with("/month_card_type/2"));
    EXPECT_EQ(follow(links()[0]), 680u);

    stage.run(2);
    open("CCMonthCardDialog");
    expect({"29 days left", "Not active"});
    const uint32_t gold = G::charInfo.gold;
    for (int i = 0; i < 2; ++i) stage.touchDown(RightCard), stage.touchUp(RightCard);
    stage.run(0.3f);
    EXPECT_EQ(claims(), 1);
    EXPECT_EQ(G::charInfo.gold, gold + 250);
    expect({"You receive Red gem*1"});
    tap("Claim");
    expect({"You have had today's rewards"});
}

TEST_F(Paying, TheAppStoreGetsTheMonthCardsTypeAndPrice) {
    G::s_isUserOurPay_to_OtherSDKState = 0;
    open("CCMonthCardDialog");
    stage.tap(LeftCard);
    tap("OK");
    EXPECT_TRUE(stage.device.wasCalled("payFromSdk(77, 1, veteran, veteran, 1, 30)"));
    expect({"CCMonthCardDialog"});
}

TEST_F(Paying, TheMonthCardDialogShowsTheDaysLeftEvenIfTheyArriveLate) {
    G::s_activityMonthCardInfo = {};
    open("CCMonthCardDialog");
    stage.run(0.1f);
    expect({"300", "680"});
    arrives(sendsCards(3 * Day + 60));
    stage.run(0.1f);
    expect({"3 days left", "Claim", "Buy"});
}

TEST_F(Paying, AMonthCardThatRunsOutCanBeBoughtAgainAtOnce) {
    arrives(sendsCards(60, 3 * Day));
    open("CCMonthCardDialog");
    Clock::advance(61);
    stage.run(0.2f);
    stage.tap(LeftCard);
    expect({"Buy the silver card for 30 coins?", "Not active", "2 days left"});
}

TEST_F(Paying, AMonthCardCannotBeBoughtBeforeItsPriceArrives) {
    G::s_activityMonthCardInfo.text = std::string("{}");
    open("CCMonthCardDialog");
    stage.tap(LeftCard);
    stage.run(0.5f);
    EXPECT_FALSE(stage.shows("CCOKDialog"));
    stage.tap(LeftCard);
    expect({"Buy the silver card for 30 coins?"});
}

TEST_F(Paying, AMonthCardsRewardCanBeClaimedAgainAfterARefusal) {
    arrives("unanswered(C_2_S_MONTH_CARD_DRAW_REWARD) " + sendsCards(500));
    // Only the last reward of the first card is valid.
    G::s_activityMonthCardInfo.text = std::string(R"({"1":{"reward":[[6,16],7,[6,16,"x"],[6,1,3]]},"2":5})");
    open("CCMonthCardDialog");
    expect({"0 days left", "Bronze sword*3"});
    tap("Claim");
    const std::string refuses = "send(S_2_C_MONTH_CARD_DRAW_REWARD, u32(3))";
    const std::string paysFirstCard = "send(S_2_C_MONTH_CARD_DRAW_REWARD, u32(1))";
    arrives(refuses);
    stage.run(11);
    tap("Claim");
    EXPECT_EQ(claims(), 2);
    tap(CloseDialog);
    arrives(paysFirstCard);
    EXPECT_EQ(G::s_monthCardInfo.drawState1, 1u);
    EXPECT_EQ(G::s_monthCardInfo.drawState2, 0u);
}

TEST_F(Paying, ThePurchaseOfAMonthCardStopsIfTheCardBecomesActiveMeanwhile) {
    const auto cardComes = [this](int days) {
        stage.run(0.4f);
        arrives(sendsCards(days * Day));
        stage.run(0.4f);
    };
    stage.device.answers["getChanelPlatFormPay"] = "webpay";
    for (const int boxes : {1, 2}) {
        cardComes(0);
        open("CCMonthCardDialog");
        stage.tap(LeftCard);
        if (boxes == 2) tap("OK");
        cardComes(30);
        tap("OK");
        EXPECT_FALSE(stage.shows("OK"));
        EXPECT_TRUE(links().empty());
        expect({"Claim"});
        tap(CloseDialog);
    }
    stage.device.answers["getChanelPlatFormPay"] = "Link,9,0,web";
    cardComes(0);
    open("CCMonthCardDialog");
    stage.tap(LeftCard);
    tap("OK");
    tap("OK");
    cardComes(30);
    tap("Link");
    EXPECT_TRUE(links().empty());

    // The card arrives while the game requests the account, which it doesn't know yet on this server.
    MyThread::SERVER_ID = "9";
    cardComes(0);
    open("CCMonthCardDialog");
    stage.tap(LeftCard);
    tap("OK");
    tap("OK");
    const CCPoint link = stage.placeOf("Link");
    stage.touchDown(link), stage.touchUp(link);
    G::s_monthCardInfo.endTime1 = int32_t(Clock::now() + 86400);
    stage.run(0.5f);
    EXPECT_FALSE(stage.shows("PayChannel"));
    EXPECT_TRUE(links().empty());
}

TEST_F(Paying, TwoMonthCardsClaimedQuicklyBothShowTheirRewards) {
    arrives("local ends = now() + Day player.monthCards = { { ends = ends }, { ends = ends } } " +
            sendsCards(Day, Day));
    open("CCMonthCardDialog");
    stage.tap(LeftCard);
    stage.run(0.05f);
    stage.tap(RightCard);
    stage.run(2);
    for (const char* gold : {"You receive Gold*100", "You receive Gold*250"})
        EXPECT_EQ(std::ranges::count(stage.texts(), gold), 1);
}

TEST_F(Paying, AMonthCardsRewardCanBeClaimedAgainOnTheNextDay) {
    arrives("player.monthCards[1].ends = now() + 3 * Day " + sendsCards(3 * Day));
    open("CCMonthCardDialog");
    tap("Claim");
    stage.run(5);
    tap("Claim");
    expect({"You have had today's rewards"});
    Clock::advance(20 * 3600);
    stage.run(5);
    tap("Claim");
    expect({"You receive Gold*100"});
    EXPECT_FALSE(stage.shows("You have had today's rewards"));
}

TEST_F(Paying, AnotherRoleDoesNotInheritTheMonthCards) {
    const Packet_S2C_BuyVipRewardGift levels1And2{.bought = 0b110};
    arrives(sendsCards(3 * Day) + sends(S_2_C_BUY_VIP_REWARD_GIFT, levels1And2));
    Until::reached(AnotherRole);
    open("CCMonthCardDialog");
    EXPECT_FALSE(stage.shows("Claim"));
    EXPECT_EQ(G::s_buyVipRewardGift.bought, 0u);
}

}  // namespace
